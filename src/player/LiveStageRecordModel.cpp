/*
 * Writes a player's record counts into the texts of a template, coloured by count and number of
 * songs.
 */
#include "LiveStageRecordModel.h"
#include "foundation/text/OvoColor.h"
#include "foundation/text/RichTextExtension.h"

void LiveStageRecordPresenter::Initialize(const LiveStageRecordModel& model) {
  for (auto& [type, text] : recordTextList) {
    // A kind the model lacks is written as 0, so the template's own text does not remain.
    auto found = model.LiveStageRecordDictionary.find(type);
    int64_t count = found == model.LiveStageRecordDictionary.end() ? 0 : found->second;
    RichTextExtension::SetText(*text, count);
    text->SetColor(
      OvoColorUtility::GetCountTextColor(count, model.MaxMusicCount, OvoColor::LiveStageRecordText, OvoColor::LiveStageRecordMax));
  }
}

DEFINE_COMPONENT(LiveStageRecordPresenter)
