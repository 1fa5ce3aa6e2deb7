/*
 * Chooses which cut-in shows while a song runs and has its pictures, cue sheets and face positions
 * loaded beforehand. InitSkillAsync sorts the cards by kind and fills the sprites that PlaySkill
 * looks up by the same keys. InitDialogAsync picks talks the unit can hold, fetches missing sound
 * files, prepares the lines and drops talks that cannot be played. PlayDialog goes through the
 * remaining ones in turn and queues requests that come in meanwhile. While a dialog runs, skills
 * bring up no cut-in.
 */
#include "LiveStageCutinManager.h"
#include "cards/CharacterData.h"
#include "device/characters/LivingIdol.h"
#include "device/sound/SoundManager.h"
#include "foundation/SequenceExtension.h"
#include "storage/download/BulkResourceDownloader.h"
#include "storage/resources/ResourceManager.h"

using CharacterVoiceUseCase::Find;
using OvoSystem::Resource::BulkResourceDownloader;
using namespace SequenceExtension;

namespace LiveStage::Main {

static int32_t ArtistOf(const CardMaster& card) {
  // The third parameter serves as key and as part of the file name for unit pictures, so cards
  // with the same value share one. Without it the key is 0.
  auto skill = card.LiveSkillMemberMaster();
  return skill && skill->Params.size() > 2 ? skill->Params[2] : 0;
}

LiveStageCutinManager::Kind LiveStageCutinManager::KindOf(const CardMaster& card) const {
  auto acting = skills->SkillsOf(card);
  // Unit is asked first, so a card with both bonuses counts as Unit. The skills must have been set
  // by InitSkillAsync.
  if (std::ranges::any_of(acting, &LiveMemberSkillEffectModel::HasUnitBonus)) return Kind::Unit;
  return std::ranges::any_of(acting, &LiveMemberSkillEffectModel::HasLeaderBonus) ? Kind::Leader : Kind::Character;
}

// ---- skills

Task<> LiveStageCutinManager::CacheAsync(Kind kind, int32_t key, std::string fileName, CancelToken token) {
  auto sprite = co_await LoadPictureAsync(std::move(fileName), std::move(token));
  // A picture that is missing still gets an entry, a null one. PlaySkill then finds it and the
  // cut-in runs without that image.
  sprites[static_cast<size_t>(kind)][key] = std::move(sprite);
}

Task<> LiveStageCutinManager::InitSkillAsync(
  LiveStageCardModel cardModel, const SkillManager& skillManager, bool newIsShowingSkills, CancelToken token) {
  skills = &skillManager;
  isShowingSkills = newIsShowingSkills;
  if (!isShowingSkills) co_return;
  std::vector<Task<>> loading;
  for (auto& [cardId, surfaceId] : cardModel.CardIdToSurfaceCardIdMap()) {
    auto card = CardMaster::GetByPK(cardId), surface = CardMaster::GetByPK(surfaceId);
    if (!card) continue;
    auto kind = KindOf(*card);
    if (kind == Kind::Unit) loading.push_back(CacheAsync(kind, ArtistOf(*card), fmt::format("unit_cutin_{}.png", ArtistOf(*card)), token));
    else if (kind == Kind::Leader)
      loading.push_back(CacheAsync(kind, cardId, fmt::format("leader_bonus_cutin_{:05}.png", surfaceId), token));
    else if (surface) {
      figures[cardId] = surface->GetStandUpIllustFileName();
      loading.push_back(CacheAsync(kind, cardId, figures[cardId], token));
    }
  }
  loading.push_back(FacePositions::LoadAsync());
  auto unit = ExceptNull(cardModel.UnitCardMasterList);
  // The last cut-in is the right one. Of two, index 0 is left and index 1 right; after
  // LeaveOutLeft the single one has 1 < 1 and is right.
  for (size_t i = 0; i < skillCutins.size(); ++i)
    loading.push_back(skillCutins[i]->InitializeAsync(unit, i + 1 < skillCutins.size(), token));
  co_await WhenAll(std::move(loading));
  for (auto card : unit) voices.push_back(CharacterVoiceUseCase::LoadCueSheet(Find(card->CharacterId, CharacterVoiceType::LiveSkill)));
}

void LiveStageCutinManager::PlaySkill(const CardMaster& card) {
  if (!isShowingSkills) return;
  // Counted before the dialog check, so skills that go unseen take their turn as well: with two
  // sides, number 0 is left, 1 may fall into a dialog, and 2 is left again.
  int32_t number = skillCount++;
  if (IsPlayingDialog()) return;
  CharacterVoiceUseCase::PlayVoice(Find(card.CharacterId, CharacterVoiceType::LiveSkill));
  auto kind = KindOf(card);
  auto& known = sprites[static_cast<size_t>(kind)];
  auto sprite = known.find(kind == Kind::Unit ? ArtistOf(card) : card.CardId);
  if (sprite == known.end()) return;
  if (kind == Kind::Character) return skillCutins[number % skillCutins.size()]->Play(card, sprite->second, figures[card.CardId]);
  (kind == Kind::Unit ? unitCutin : leaderBonusCutin)->Play(sprite->second);
}

// ---- dialogs

std::optional<DialogCharaData> LiveStageCutinManager::createCharaData(const CharacterVoiceMaster& line, const std::string& cueSheetName) {
  auto sheet = SoundManager::Instance().LoadCueSheet(cueSheetName);
  if (!sheet) return {};
  voices.push_back(sheet);
  // A cue that is not found counts as 0 seconds and is raised to MinVoiceLength, as is a short
  // one: 1.4 becomes 2, while 3.2 stays.
  auto cue = sheet->Find(line.FileName);
  auto colors = CharacterData::Load();
  Color color = colors ? colors->GetLiveDialogCutinColor(line.CharacterId) : Color();
  // A deeper shade: more colour, a little less light.
  float value = std::max({color.r, color.g, color.b});
  // Each part moves away from the brightest one by a fifth, then loses 5%. For (1, 0.5, 0.5) that
  // is 0.95 and (1 - 0.6) * 0.95 = 0.38. A part of 0 would fall below zero, hence the clamp.
  auto deeper = [&](float part) { return std::clamp((value - (value - part) * 1.2f) * 0.95f, 0.f, 1.f); };
  return DialogCharaData{.CharacterId = line.CharacterId,
    .VoiceCueName = line.FileName,
    .voiceLength = std::max(cue ? static_cast<float>(cue->LengthMilliseconds()) / 1000 : 0, LiveStageCutinDialog::MinVoiceLength),
    .BackgroundColor = color,
    .SubColor = {deeper(color.r), deeper(color.g), deeper(color.b)}};
}

// Leaves it without lines when it cannot be played.
Task<> LiveStageCutinManager::createDialogDataAsync(size_t index, std::vector<const CardMaster*> cards, CancelToken token) {
  // This reference is held across the waits below, so dialogDatas must not grow or shrink
  // meanwhile. InitDialogAsync adds the entries before it starts these tasks and erases after they
  // are done.
  auto& dialog = dialogDatas[index];
  auto sheet = dialog.Master->CueSheetName();
  for (auto line : dialog.Master->Lines())
    if (auto data = line ? createCharaData(*line, sheet) : std::nullopt) dialog.CharaDatas.push_back(std::move(*data));
  std::map<int32_t, const CardMaster*> chosen;
  for (auto& line : dialog.CharaDatas) {
    // One card is drawn per character and dialog, so she looks the same in all her lines there.
    // The unit must hold a card of hers.
    auto& card = chosen[line.CharacterId];
    if (!card) card = RandomPickup(Where(cards, [&](auto* other) { return other && other->CharacterId == line.CharacterId; }));
    line.Rarity = card->Rarity();
    line.CharaSprite = co_await LoadPictureAsync(card->GetStandUpIllustFileName(), token);
  }
  // Comes before the duration, which must count just the lines that will be spoken.
  std::erase_if(dialog.CharaDatas, [](auto& line) { return !line.CharaSprite; });
  dialog.LongSlideDuration = LiveStageCutinDialog::DurationOf(dialog.CharaDatas);
}

Task<> LiveStageCutinManager::loadCharaNameTextureAsync(int32_t characterId, CancelToken token) {
  auto name = co_await LoadPictureAsync(fmt::format("livedialog_name_{:02}.png", characterId), std::move(token));
  for (auto& dialog : dialogDatas)
    for (auto& line : dialog.CharaDatas)
      if (line.CharacterId == characterId) line.CharaNameSprite = name;
}

Task<> LiveStageCutinManager::InitDialogAsync(std::vector<const CardMaster*> unit, int32_t maxPlayableCount, CancelToken token) {
  std::vector<const LiveDialogMaster*> candidates;
  for (auto& row : LiveDialogMaster::Load())
    if (row.IsSatisfy(unit)) candidates.push_back(&row);
  if (candidates.empty()) co_return DestroyDialog();
  Random::Shared().Shuffle(candidates);
  // Shuffled first, so the cut leaves a random choice. The max matters: a negative count cast to
  // size_t would be huge and keep them all.
  candidates.resize(std::min(candidates.size(), static_cast<size_t>(std::max(maxPlayableCount, 0))));

  std::vector<std::string> missing;
  for (auto row : candidates) {
    auto sheet = row->CueSheetName();
    if (!ResourceManager::Instance().FileExists(sheet + ".acb")) missing.push_back(sheet + ".acb");
  }
  if (!missing.empty()) co_await BulkResourceDownloader::DownloadSilentlyAsync(std::move(missing));

  std::vector<Task<>> preparing;
  for (auto row : candidates) dialogDatas.emplace_back().Master = row;
  for (size_t i = 0; i < dialogDatas.size(); ++i) preparing.push_back(createDialogDataAsync(i, unit, token));
  co_await WhenAll(std::move(preparing));
  std::set<int32_t> speakers;
  for (auto& dialog : dialogDatas)
    for (auto& line : dialog.CharaDatas) speakers.insert(line.CharacterId);
  preparing.clear();
  for (int32_t id : speakers) preparing.push_back(loadCharaNameTextureAsync(id, token));
  co_await WhenAll(std::move(preparing));

  // It takes two, each with her name.
  std::erase_if(dialogDatas, [](auto& dialog) {
    // Empty is tested first because lines[0] is read below. Two different speakers are what
    // LiveStageCutinDialog::Play relies on.
    auto& lines = dialog.CharaDatas;
    return lines.empty() || std::ranges::any_of(lines, [](auto& line) { return !line.CharaNameSprite; }) ||
      std::ranges::all_of(lines, [&](auto& line) { return line.CharacterId == lines[0].CharacterId; });
  });
}

void LiveStageCutinManager::PlayDialog() {
  if (dialogDatas.empty()) return;
  if (dialogCutin->IsPlaying()) {
    ++dialogQueueCount;
    return;
  }
  // The listener is called once the dialog is idle again, so a queued request starts the next one
  // directly. With two dialogs and three requests the order is 0, 1, 0.
  dialogCutin->Play(dialogDatas[dialogIndex], [this] {
    dialogIndex = (dialogIndex + 1) % dialogDatas.size();
    if (dialogQueueCount == 0) return;
    --dialogQueueCount;
    PlayDialog();
  });
}

void LiveStageCutinManager::StopDialog() {
  if (dialogDatas.empty() || !dialogCutin) return;
  dialogQueueCount = 0;
  dialogCutin->Stop();
}

}

DEFINE_COMPONENT(LiveStage::Main::LiveStageCutinManager)
