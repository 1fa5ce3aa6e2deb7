/*
 * Looks up the colours of idols and of their groups in the loaded assets. An unknown idol or a
 * missing asset ends in the clear colour, whose zero alpha tells callers that there is none.
 */
#include "CharacterData.h"
#include "storage/SystemConfigMaster.h"
#include "ui/skin/Theme.h"

static constexpr Color clear{0, 0, 0, 0};

std::string CharacterData::GetDescriptionForDownload(int32_t characterId) const {
  // The id is used as given; unlike the colour lookups, this one doesn't turn a variant into her
  // original.
  auto found = elements.find(characterId);
  return found == elements.end() ? std::string() : found->second.description;
}

Color CharacterData::ColorOf(int32_t characterId, const Colors& exceptions) const {
  int32_t id = CompatibleMaster::ConvertToOriginalId(characterId);
  // Exceptions are keyed by the original's id and win over the base colour.
  if (auto exception = exceptions.find(id); exception != exceptions.end()) return exception->second;
  auto found = elements.find(id);
  return found == elements.end() ? clear : found->second.baseColor;
}

Color CharacterData::GetLiveResultLeaderBackgroundColor(int32_t characterId) const {
  auto found = elements.find(CompatibleMaster::ConvertToOriginalId(characterId));
  return found == elements.end() ? clear : found->second.liveResultLeaderBackgroundColor;
}

void WearColorOf(int64_t characterId, Theme& theme, float seconds) {
  auto colors = CharacterData::Load();
  auto color = colors ? colors->GetLiveDialogCutinColor(static_cast<int32_t>(characterId)) : clear;
  // Zero alpha leaves the theme untouched.
  if (color.a > 0) theme.SetMain(color, seconds);
}

Color IdolSegmentTheme::Get(IdolSegmentType type) {
  auto theme = Load();
  if (!theme) return clear;
  auto found = theme->presets.find(type);
  // A group without a preset borrows that of Tamsel, if there is one.
  if (found == theme->presets.end()) found = theme->presets.find(IdolSegmentType::Tamsel);
  return found == theme->presets.end() ? clear : found->second;
}

DEFINE_COMPONENT(CharacterData)
DEFINE_COMPONENT(IdolSegmentTheme)
