// After a battle against a raid boss: both kinds of points, what they have reached, and what can still be done about her.
#include "RaidHelp.h"
#include "battle/prebattle/ItemBoostGauge.h"
#include "battle/result/BattleLog.h"
#include "battle/result/BattleResultPhase.h"
#include "device/characters/StandingIdol.h"
#include "events/core/top/EventTopReturner.h"
#include "events/board/RaidMasters.h"
#include "foundation/SceneManager.h"
#include "foundation/text/RichTextExtension.h"
#include "player/Player.h"
#include "player/ResultRewards.h"
#include "units/Types.h"

namespace ovo::Event::Raid {

// Only a view: the presenter below hands it the numbers once. Which text shows which number
// depends on position alone, so the order of the texts in the two lists must match the order of
// the values in Render.
class RaidResultView : public Engine::Component {
  COMPONENT(RaidResultView, Engine::Component)
  FIELD(winObject, Ref<Object>);
  FIELD(loseObject, Ref<Object>);
  FIELD(raidPoints, std::vector<Ref<Text>>);    // earned; for finding her, for taking part, for the most damage
  FIELD(eventPoints, std::vector<Ref<Text>>);   // earned; for finding her, for the final blow; all there are now
  FIELD(winCountText, Ref<Text>);
  RECORD_END
public:
  void Render(bool isWin, const NetworkModel::RaidPointReward& raid, const NetworkModel::RaidEventPointReward& event) {
    winObject->SetActive(isWin);
    loseObject->SetActive(!isWin);
    // A new kind of points belongs at the end of these lists. Put in the middle, it would shift
    // every later number into its neighbour's text.
    Write(raidPoints, {raid.totalRaidPoint, raid.discoveryPoint, raid.participantPoint, raid.mvpPoint});
    Write(eventPoints, {event.getEventPoint, event.discoveryPoint, event.finalBlowPoint, event.totalEventPoint});
    RichTextExtension::SetText(*winCountText, event.winCount);
  }

private:
  // Goes as far as the shorter of the two lists. With three texts and four values, the fourth
  // value is not shown; with five texts, the fifth keeps whatever it had.
  static void Write(const std::vector<Ref<Text>>& texts, std::initializer_list<int64_t> values) {
    for (size_t i = 0; i < std::min(texts.size(), values.size()); ++i) RichTextExtension::SetText(*texts[i], values.begin()[i]);
  }
};

}

namespace ovo::Battle {

// The part of the result that shows points, money and rewards. Read fills everything in and
// answers whether there is anything to show; ShowAsync only plays the animations, so it relies on
// Read having come first.
class RaidResultEventPointPresenter : public BattleResultPhaseBase {
  COMPONENT(RaidResultEventPointPresenter, BattleResultPhaseBase)
  FIELD(view, Ref<LiveResultViewBase>);
  FIELD(idol, Ref<StandingIdol>);
  FIELD(raidResultView, Ref<Event::Raid::RaidResultView>);
  FIELD(expText, Ref<Text>);
  FIELD(moneyText, Ref<Text>);
  FIELD(rewards, Ref<ResultRewardPanel>);
  FIELD(battleLogButton, Ref<Button>);
  RECORD_END
public:
  LiveResultViewBase* View() const override { return view.Get(); }

  bool Read(const BattleLoadParameter& newBattle) override {
    // Kept in the member, because the battle log button needs it long after Read has returned.
    response = newBattle.Response;
    auto& event = response->eventInfo;
    // Without event points this part has nothing to say. Raid points may be missing, though, and
    // are then replaced by a default reward below.
    if (!event || !event->raidResultInfo || !event->raidResultInfo->eventPointReward) return false;
    auto& result = *event->raidResultInfo;
    raidResultView->Render(newBattle.IsWin(), result.raidPointReward.value_or(NetworkModel::RaidPointReward{}), *result.eventPointReward);
    auto reward = response->reward.value_or(NetworkModel::BattleResultReward{});
    RichTextExtension::SetText(*expText, int64_t{reward.earnedExp});
    RichTextExtension::SetText(*moneyText, int64_t{reward.earnedMoney});
    rewards->Initialize(NewRewards(event->eventPointInfo));
    idol->Show(FaceOf(Player::Instance().GetBattleUnit()).get());
    idol->Feel(newBattle.IsWin() ? IdolFeeling::Laugh : IdolFeeling::Sad);
    // The battle is a part of the response, so both are handed over together and nothing is
    // copied.
    battleLogButton->Clicked().Subscribe(*this, [this] { Forget(BattleLogPopup::OpenAsync({response, &*response->battle})); });
    return true;
  }

  Task<> ShowAsync() override {
    SetActiveView(true);                        // what is hidden has no animations
    view->InitializeAnimation();
    co_await view->playAllShowTweensAsync(source);
  }

private:
  // Those whose border this battle has passed.
  static std::vector<RewardData> NewRewards(const std::optional<NetworkModel::EventPointInfoNetworkModel>& points) {
    std::vector<RewardData> rewards;
    // The total already includes what was earned, so the difference is what she had before. With a
    // total of 1200 and 300 earned, borders from 901 to 1200 count: 900 was reached earlier, and
    // 1201 is still ahead. Without points the list stays empty.
    if (points)
      for (auto& reward : RaidPointRewardMaster::GetAllRewards())
        if (reward.Border > points->total - points->earned && reward.Border <= points->total) rewards.push_back(reward.RewardData);
    return rewards;
  }
  std::shared_ptr<const NetworkModel::ResCardBattleResult> response;
};

// The buttons around the parts of the result. Initialize prepares them all once, and ShowButtons
// then decides for each transition which of them can be seen.
class RaidResultFrontPresenter : public BattleResultFrontBase {
  COMPONENT(RaidResultFrontPresenter, BattleResultFrontBase)
  FIELD(raidGaugePresenter, Ref<ovo::Component::ItemBoostGaugePresenter>);
  FIELD(eventTopReturner, Ref<EventTopReturner>);
  FIELD(raidRequestButton, Ref<RaidRequestButton>);
  FIELD(escapeButton, Ref<Button>);
  FIELD(scoutButton, Ref<Button>);
  FIELD(continueButton, Ref<Button>);
  FIELD(raidBossListButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(std::shared_ptr<BattleLoadParameter> newBattle, std::function<void(Command)> onCommand) override {
    // This has to come first: newBattle is moved away here, and everything after it reads the
    // battle member instead.
    BattleResultFrontBase::Initialize(std::move(newBattle), std::move(onCommand));
    auto& event = battle->Response->eventInfo;
    if (event && event->raidResultInfo) result = *event->raidResultInfo;
    // The number is known only for a battle loaded as a raid battle; otherwise it stays 0. It must
    // be found before the request button below, which is given its value at once.
    if (auto raid = std::dynamic_pointer_cast<RaidBattleLoadParameter>(battle)) raidBossBattleId = raid->RaidBossBattleId;
    eventTopReturner->Initialize(event ? event->eventId : 0, OpenEventType::Raid);
    raidRequestButton->Initialize(raidBossBattleId, result.requestedType, result.canRequest, result.hasFriend);
    Forget(raidGaugePresenter->InitializeAsync(ItemID::RaidBoostItem));
    auto& scenes = SceneManager::Instance();
    // The capture refers to the manager itself, not to the local name, so it still holds when this
    // method is over.
    continueButton->Clicked().Subscribe(*this, [&scenes] { scenes.Back(); });
    raidBossListButton->Clicked().Subscribe(*this, [&scenes] { scenes.BackTo(Scene::RaidBossList); });
    scoutButton->Clicked().Subscribe(*this, [&scenes] { scenes.BackTo(Scene::ScoutSelect); });
    // Unlike the request button, this reads the number at the time of the click.
    escapeButton->Clicked().Subscribe(*this, [this] { Forget(RaidBattleUseCase::EscapeRaidBossAsync(raidBossBattleId)); });
  }

protected:
  void ShowButtons(const BattleResultTransitionModel& transition) override {
    bool isFirst = transition.IsCurrentFirstTransition(), isLast = transition.IsCurrentLastTransition();
    raidRequestButton->Host().SetActive(isLast && result.canRequest);
    eventTopReturner->Host().SetActive(isLast);
    // The gauge stays through all the parts but this one.
    raidGaugePresenter->Host().SetActive(transition.CurrentTransition() != BattleResultUiType::AuraStatus);
    Show(continueButton, isLast && result.canContinue);
    // Running away is offered only beside the raid points and only after a defeat.
    Show(escapeButton, transition.CurrentTransition() == BattleResultUiType::RaidPoint && !battle->IsWin());
    // These two stand at both ends of the result and are hidden in between, while the request, the
    // way to the top and continuing wait for the last part.
    Show(scoutButton, isFirst || isLast);
    Show(raidBossListButton, isFirst || isLast);
  }

private:
  NetworkModel::RaidResultInfo result;
  int64_t raidBossBattleId = 0;
};

}
