/*
 * Works out whether something locked is open, and shows the player what is still to be done for
 * it. Create turns one row of the conditions into a model with text, button and state,
 * CreateModelGroups gathers the models by group, and IsReleased and the popup both work from these
 * groups. A tap in the popup leads to another scene or, for an item, asks whether to use it;
 * agreeing to that makes the popup's result true. The states come from local repositories, so
 * ShowAsync brings episodes and songs up to date first. At start the entry points are put into
 * Hooks for other screens.
 */
#include "ReleaseConditions.h"
#include "battle/BattleLoadParameters.h"
#include "cards/CardMaster.h"
#include "cards/Character.h"
#include "cards/Intimate.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "home/Hooks.h"
#include "live/stage/LiveRecord.h"
#include "live/stage/MusicMasters.h"
#include "live/stage/SongSelectLoadParameter.h"
#include "map/Hooks.h"
#include "player/ItemMaster.h"
#include "player/Player.h"
#include "player/RewardData.h"
#include "storage/resources/ResourceManager.h"
#include "story/browser/EpisodeTypes.h"
#include "story/data/ScenarioRequests.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "ui/skin/Toast.h"

namespace ovo {

using MessageManager::GetMessage;

// Stops at a condition that points to a row its table does not have. ShowAsync catches the
// exception and shows a hint instead; IsReleased lets it through to its caller.
template<class Row> static const Row& Known(const Row* row, const ReleaseConditionMaster& master) {
  if (!row) throw std::invalid_argument(Format("condition {0}: there is no {1}", master.Id, master.ConditionId));
  return *row;
}

// Names the item, how many of it are used and what they open. The text is empty for anything but a
// song or an episode, and also when the row of that one is missing.
std::string ReleaseConditionModel::ReleaseConfirmMessage() const {
  auto item = ItemMaster::GetByPK(Master->ConditionId);
  std::string name = item ? item->ItemName : "";
  if (Master->ReleaseType == ReleaseType::Music)
    if (auto song = LiveMusicMaster::GetByPK(Master->ReleaseId))
      return GetMessage(MessageID::MusicReleaseConfirmUseItem, name, Master->ConditionNum, song->MusicName);
  if (Master->ReleaseType == ReleaseType::Scenario)
    if (auto episode = ScenarioMaster::GetByPK(Master->ReleaseId))
      return GetMessage(MessageID::ScenarioReleaseConfirmUseItem, name, Master->ConditionNum, episode->Title);
  return {};
}

namespace ReleaseConditionModelCreator {

// A legend's battle among the conditions of the battles themselves would ask about itself without end: it counts as not met.
static bool IsBattleStageOpen(const ReleaseConditionMaster& asking) {
  if (asking.ReleaseType == ReleaseType::Function && asking.ReleaseId == ReleaseConditionMaster::BattleStageReleaseId) return false;
  // This leads back into Create for the conditions of the battles. Should one of those be a legend
  // too, it carries the release id tested above, so the circle ends there after one round.
  return IsReleased(ReleaseType::Function, ReleaseConditionMaster::BattleStageReleaseId);
}

// The model keeps a pointer to the row, not a copy, so the row must outlive it. Fields that a case
// does not set keep their defaults.
ReleaseConditionModel Create(const ReleaseConditionMaster& master) {
  ReleaseConditionModel model{.Master = &master};
  bool isEpisode = master.ReleaseType == ReleaseType::Scenario;
  switch (master.ConditionType) {
    case ConditionType::Map:
      model.ButtonLabel = GetMessage(MessageID::ButtonLabelConfirmMap);
      model.IsTapableButton = false;
      return model;
    case ConditionType::Scenario: {
      auto& episode = Known(ScenarioMaster::GetByPK(master.ConditionId), master);
      auto state = ScenarioRepository::Instance().GetByScenarioId(episode.ScenarioId);
      model.IconImageName = RewardTypeExtension::GetIconFileName(RewardType::Episode);
      model.ConditionMessage = "「" + episode.ScenarioName() + "」を読む";
      model.ButtonLabel = GetMessage(MessageID::ButtonLabelEpisode);
      // An episode without a stored state counts as unread.
      model.IsAchieved = state && state->HasRead;
      return model;
    }
    case ConditionType::Item: {
      auto& item = Known(ItemMaster::GetByPK(master.ConditionId), master);
      model.OwnNum = Player::Instance().GetItemNum(static_cast<ItemID>(item.ItemId));
      model.IconImageName = RewardData(RewardType::Item, item.ItemId, 1).IconFileName();
      model.ConditionMessage = item.ItemName + "を使う";
      model.ButtonLabel = GetMessage(MessageID::ButtonLabelUse);
      // Owning enough makes the condition releasable, not achieved, for the item has yet to be
      // given. With 3 owned and 5 asked for it is neither.
      model.IsReleasable = model.OwnNum >= master.ConditionNum;
      return model;
    }
    case ConditionType::IntimateMax: {
      auto& card = Known(CardMaster::GetByPK(master.ConditionId), master);
      model.IconImageName = card.GetCardFaceFileName();
      if (isEpisode) model.ConditionMessage = GetMessage(MessageID::ScenarioReleaseIntimate, card.CardName);
      model.ButtonLabel = GetMessage(MessageID::ButtonLabelSongSelect);
      model.IsAchieved = IntimateModelService::GetIntimateModel(&card).IsIntimateMax();
      return model;
    }
    case ConditionType::AuraLv: {
      auto& idol = Known(CharacterMaster::GetByPK(master.ConditionId), master);
      auto record = Character::CharacterRepository::Instance().Get(idol.CharacterId);
      auto segment = CharacterSegmentMaster::GetByPK(idol.SegmentId);
      // A missing segment only leaves its name blank in the text, whereas a missing idol has
      // already thrown above.
      if (isEpisode)
        model.ConditionMessage =
          GetMessage(MessageID::ScenarioReleaseAuraLv, idol.CharacterName, segment ? segment->AuraLevelName : "", master.ConditionNum);
      model.ButtonLabel = GetMessage(MessageID::ButtonLabelSongSelect);
      // An idol without a record counts as level 0.
      model.IsAchieved = (record ? record->AuraLevel : 0) >= master.ConditionNum;
      return model;
    }
    case ConditionType::LegendBoss: {
      // Here ConditionNum is no amount to reach: together with ConditionId it picks out the boss.
      auto& boss = Known(CardBattleEnemyMaster::GetLegendBoss(master.ConditionId, master.ConditionNum), master);
      model.ConditionMessage = GetMessage(MessageID::ReleaseConditionLegendBoss, boss.Name, boss.Level);
      // The way to the legend leads through the battles, so as long as these are locked the button
      // is dead and the caution says why.
      model.IsTapableButton = IsBattleStageOpen(master);
      if (!model.IsTapableButton) model.CautionMessage = GetMessage(MessageID::ReleaseConditionLegendBossCaution);
      model.ButtonLabel = GetMessage(MessageID::ButtonLabelStageBattle);
      return model;
    }
    case ConditionType::Music: {
      auto& song = Known(LiveMusicMaster::GetByPK(master.ConditionId), master);
      model.IconImageName = song.JacketName();
      model.ConditionMessage = GetMessage(MessageID::ReleaseConditionMusic, song.MusicName, master.ConditionNum);
      model.ButtonLabel = GetMessage(MessageID::ButtonLabelSongSelect);
      model.IsAchieved = LiveRecordRepository::Instance().GetTotalClearCount(song.MusicId) >= master.ConditionNum;
      return model;
    }
    default:
      // Event points (Eplive) end up here as well. The exception leaves ShowAsync without groups,
      // and Hint then finds the words for them.
      throw std::invalid_argument(
        Format("{0}は定義されていないReleaseConditionMaster.Conditionです", static_cast<int32_t>(master.ConditionType)));
  }
}

std::vector<Group> CreateModelGroups(ReleaseType type, int32_t id) {
  std::vector<Group> groups;
  for (auto row : ReleaseConditionMaster::GetByReleaseTypeAndReleaseId(type, id)) {
    // Groups keep the order in which they first appear: rows of the groups 1, 2, 1 become two
    // groups, the first with two models. A new group gets its first model in the same statement,
    // so front() finds one in each group on later rounds.
    auto known = std::ranges::find_if(groups, [&](auto& group) { return group.front().Master->GroupId == row->GroupId; });
    (known == groups.end() ? groups.emplace_back() : *known).push_back(Create(*row));
  }
  return groups;
}

bool IsReleased(ReleaseType type, int32_t id) {
  // One group that is wholly met is enough. Where there are no rows there is no group either, and
  // any_of over nothing is false.
  return std::ranges::any_of(
    CreateModelGroups(type, id), [](auto& group) { return std::ranges::all_of(group, &ReleaseConditionModel::IsAchieved); });
}

}

// ---- the way there

static Task<bool> AskToUseItemAsync(ReleaseConditionModel model) {
  DevuValueChangeModel change(
    model.OwnNum, model.ConsumedOwnNum(), RewardData(RewardType::Item, model.Master->ConditionId, 1).MiniIconFileName());
  // True is no more than the player's consent; nothing is spent here.
  co_return co_await DevuPopupCreator::ResourceUsePopupAsync(model.ReleaseConfirmMessage(), change);
}

static void GoToSongs(std::shared_ptr<SongSelectLoadParameter> parameter = {}) {
  auto& scenes = SceneManager::Instance();
  // On the song screen itself a toast takes the place of loading it again, and the parameter with
  // the wanted song is dropped.
  if (scenes.IsCurrentScene(Scene::SongSelect)) Toast::Show(GetMessage("SongsAreHere"_text), "note");
  else scenes.LoadScene(Scene::SongSelect, std::move(parameter));
}

// The model is taken by value because a coroutine may outlive the caller's object while it waits.
Task<bool> ReleaseCondition::ReleaseConditionPopupUseCase::SelectAsync(ReleaseConditionModel model) {
  auto& scenes = SceneManager::Instance();
  auto& master = *model.Master;
  switch (master.ConditionType) {
    case ConditionType::Scenario:
      scenes.LoadScene(
        Scene::Episode, std::make_shared<Episode::EpisodeSceneLoadParameter>(int64_t{master.ConditionId}, 0), {.forceReload = true});
      break;
    // The one case that can end in true. The others lead elsewhere and reach the false at the end,
    // since going there has not opened anything yet.
    case ConditionType::Item: co_return co_await AskToUseItemAsync(model);
    case ConditionType::IntimateMax:
    case ConditionType::AuraLv: GoToSongs(); break;
    case ConditionType::LegendBoss:
      scenes.LoadScene(Scene::BattleStageSelect, std::make_shared<BattleStageSelectLoadParameter>(BattleStageType::LegendBoss));
      break;
    case ConditionType::Music: GoToSongs(std::make_shared<SongSelectLoadParameter>(ChartCategory::Normal, master.ConditionId)); break;
    default: break;
  }
  co_return false;
}

// ---- the popup

ReleaseConditionNodeModel::ReleaseConditionNodeModel(ReleaseConditionModelCreator::Group group) : ModelList(std::move(group)) {}

float ReleaseConditionNodeModel::NodeSize() const {
  // Must match what render builds, a line before each row but the first: three rows take the
  // padding, three base heights and two lines. The list must not be empty, as size() - 1 would
  // wrap round to a huge number; CreateModelGroups makes no empty groups.
  return PaddingAxisY + NodeBaseHeight + static_cast<float>(ModelList.size() - 1) * (NodeBaseHeight + BorderLineHeight);
}

void ReleaseConditionNodeView::Render(const ReleaseConditionModel& model, std::function<void()> onTap) {
  iconImage->Host().SetActive(!model.IconImageName.empty());
  if (!model.IconImageName.empty()) ResourceManager::Instance().LoadTexture(*iconImage, model.IconImageName);
  conditionText->SetText(model.ConditionMessage);
  cautionText->Host().SetActive(!model.CautionMessage.empty());
  cautionText->SetText(model.CautionMessage);
  achievementIcon->SetActive(model.IsAchieved);
  // A condition that is met shows its mark in place of the button.
  button->Host().SetActive(!model.IsAchieved);
  button->SetInteractable(model.IsTapableButton);
  buttonLabelText->SetText(model.ButtonLabel);
  button->Clicked().Subscribe(*this, std::move(onTap));
}

void ReleaseConditionNodePresenter::render(IFlexibleSizeListData& data) {
  // The list hands over its general type; a node of another kind would make the cast throw.
  auto& models = dynamic_cast<ReleaseConditionNodeModel&>(data).ModelList;
  auto popup = GetAbove<ReleaseConditionPopup>();
  for (size_t i = 0; i < models.size(); ++i) {
    if (i) borderLineBase->Clone(borderLineBase->Parent())->SetActive(true);
    // The view in the layout serves as a pattern: each model gets a copy beside it, switched on by
    // hand in case the pattern is off. Both patterns are hidden only after the last copy.
    auto row = viewBase->Host().Clone(viewBase->Host().Parent());
    row->SetActive(true);
    // The lambda holds its own copy of the model, since a tap comes long after this loop. Nobody
    // waits for the task it starts.
    row->Get<ReleaseConditionNodeView>()->Render(models[i], [popup, model = models[i]] { Forget(popup->SelectAsync(model)); });
  }
  viewBase->Host().SetActive(false);
  borderLineBase->SetActive(false);
}

void ReleaseConditionPopup::Initialize(std::vector<ReleaseConditionModelCreator::Group> groups) {
  descriptionText->SetText(
    GetMessage(groups.size() > 1 ? MessageID::MultipleReleaseConditionDescription : MessageID::SingleReleaseConditionDescription));
  std::vector<std::shared_ptr<ReleaseConditionNodeModel>> nodes;
  float height = 0, spacing = 8;
  // Each node adds its height and a gap, so there is one gap too many at the end, taken off below.
  // Nodes of 100 and 60 add up to 176 and need 168.
  for (auto& group : groups)
    height += nodes.emplace_back(std::make_shared<ReleaseConditionNodeModel>(std::move(group)))->NodeSize() + spacing;
  auto most = scrollList->Host().Size().y;
  // What surrounds the list keeps its height, and the list shrinks to its content but does not
  // outgrow its space. A window of 600 with a list of 400 and 168 of content becomes 368 high;
  // with more than 400 it stays as it is and the list scrolls.
  window->SetHeight(window->Size().y - most + std::min(height - spacing, most));
  scrollList->MakeList(nodes);
}

Task<> ReleaseConditionPopup::SelectAsync(ReleaseConditionModel model) {
  // A refusal or a change of scene sets no result here.
  if (co_await ReleaseCondition::ReleaseConditionPopupUseCase::SelectAsync(std::move(model))) setResultValue(true);
}

// Where no button leads there, a word has to do.
static std::string Hint(ReleaseType type, int32_t id) {
  // Looks at the rows themselves, because Create makes no model for event points.
  for (auto row : ReleaseConditionMaster::GetByReleaseTypeAndReleaseId(type, id))
    if (row->ConditionType == ConditionType::Eplive) return GetMessage("OpensWithEventPoints"_text, row->ConditionNum);
  return GetMessage(MessageID::ScenarioReleaseConditionMessage);
}

Task<bool> ShowReleaseConditionPopupUseCase::ShowAsync(ReleaseType type, int32_t id) {
  // Create judges by what has been read and cleared, so both must be fresh. If the episodes fail,
  // the songs are not asked for, and the answer is false without a popup.
  if (!co_await Episode::SyncScenarioUseCase::SyncScenarioAsync() || !co_await SyncMusicUseCase::SyncMusicAsync()) co_return false;
  std::vector<ReleaseConditionModelCreator::Group> groups;
  try {
    // One condition that cannot be shown discards all groups, even sound ones: the assignment does
    // not happen and groups stays empty.
    groups = ReleaseConditionModelCreator::CreateModelGroups(type, id);
  } catch (const std::invalid_argument& error) { LogWarning("{}", error.what()); }
  if (groups.empty()) {
    // The hint is not waited for, so whoever asked gets the false at once while it is still open.
    Forget(DevuPopupCreator::OkPopupAsync(Hint(type, id)));
    co_return false;
  }
  auto popup = co_await PopupCreator::CreatePopupAsync<ReleaseConditionPopup>();
  popup->Initialize(std::move(groups));
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

// The battles are an ordinary function among the release conditions, so their three hooks merely
// fix the type and id, or refresh the episodes.
AT_START {
  Hooks::showReleaseConditions = ShowReleaseConditionPopupUseCase::ShowAsync;
  static constexpr auto battles = ReleaseConditionMaster::BattleStageReleaseId;
  Hooks::refreshBattleStage = Episode::SyncScenarioUseCase::SyncScenarioAsync;
  Hooks::isBattleStageOpen = [] { return ReleaseConditionModelCreator::IsReleased(ReleaseType::Function, battles); };
  Hooks::explainBattleStage = [] { Forget(ShowReleaseConditionPopupUseCase::ShowAsync(ReleaseType::Function, battles)); };
}

DEFINE_COMPONENT(ReleaseConditionNodeView)
DEFINE_COMPONENT(ReleaseConditionNodePresenter)
DEFINE_COMPONENT(ReleaseConditionPopup)

}
