/*
 * Shows the outcome of a battle with the experience, money and items it brought. Read keeps the
 * response and notes the player's level and experience before the gains arrive. InitializeAsync
 * then fills in what does not move: leader, win or loss mark, boost, item icons and campaign
 * icons. ShowAsync plays the rest in sequence, with the gauge climbing from the noted values.
 */
#include "BattleLog.h"
#include "BattleResultPhase.h"
#include "live/result/RewardPhase.h"
#include "live/stage/ConsumeResource.h"
#include "player/Player.h"
#include "presents/campaigns/TrainingCampaign.h"
#include "units/Types.h"

// What the battle has brought. A tap shows all of it at once.
class BattleResultRewardPresenter : public BattleResultPhaseBase {
  COMPONENT(BattleResultRewardPresenter, BattleResultPhaseBase)
  FIELD(view, Ref<LiveResultViewBase>);
  FIELD(idol, Ref<StandingIdol>);
  FIELD(charaTween, Ref<FrameTween>);
  FIELD(pointRewardTween, Ref<FrameTween>);
  FIELD(levelGauge, Ref<ResultUserLevelGauge>);
  FIELD(exp, Ref<Text>);
  FIELD(money, Ref<Text>);
  FIELD(resultMarkTween, Ref<FrameTween>);
  FIELD(marks, std::vector<Ref<Object>>);       // won, lost
  FIELD(boostNumText, Ref<Text>);               // its parent is the plate
  FIELD(itemRewardTween, Ref<FrameTween>);
  FIELD(content, Ref<Object>);                  // icons stand here
  FIELD(arrow, Ref<Object>);
  FIELD(noListMessage, Ref<Object>);
  FIELD(trainingCampaignIconList, Ref<ovo::Component::TrainingCampaignIconList>);
  FIELD(battleLogButton, Ref<Button>);
  RECORD_END
public:
  // With 7 rewards the arrow stays hidden; from the eighth on it appears.
  static constexpr size_t RewardListNodeShowMaxCount = 7;
  static constexpr float EmptyListHeight = 66;  // one line

  LiveResultViewBase* View() const override { return view.Get(); }

  bool Read(const BattleLoadParameter& newBattle) override {
    response = newBattle.Response;
    isWin = newBattle.IsWin();
    auto& player = Player::Instance().UserStatus;
    // Copied as plain values, because ShowAsync hands them to the gauge only after the player's
    // status has taken in the gains.
    status = {.PrevLevel = player.level, .PrevExp = player.exp, .PrevSubExp = player.subExp};
    // Without an acquisition the status after the battle keeps its default.
    if (auto& gains = response->acquisition) status.AfterUserStatus = gains->userStatus;
    // This screen accepts any battle, so it stays even when there is no reward at all.
    return true;
  }

  Task<> InitializeAsync() override {
    ShowLeader();
    // The marks stand in a fixed order, and exactly one of the first two is visible.
    marks[0]->SetActive(isWin);
    marks[1]->SetActive(!isWin);
    auto& battle = *response->battle;
    // A battle without a result counts as unboosted: the coefficient 1 hides the plate.
    ShowBoost(battle.result ? battle.result->boostCoefficient : 1);
    MakeList(response->reward ? ResultRewardData::ListOf(response->reward->rewardList) : std::vector<ResultRewardData>());
    trainingCampaignIconList->Host().SetActive(!response->trainingCampaignList.empty());
    if (!response->trainingCampaignList.empty())
      trainingCampaignIconList->MakeList(ovo::TrainingCampaignModel::ListOf(response->trainingCampaignList));
    // The owning response goes along with the pointer to the battle inside it, so that the owner
    // stays with its part.
    battleLogButton->Clicked().Subscribe(*this, [this] { Forget(BattleLogPopup::OpenAsync({response, &*response->battle})); });
    return {};
  }

  Task<> ShowAsync() override {
    // Gauge and zeros are set before the view is switched on, so that it does not appear with
    // other numbers first.
    levelGauge->Initialize(status);
    for (auto* text : {&exp, &money}) (*text)->SetText("0");
    SetActiveView(true);
    view->InitializeAnimation();
    auto& reward = response->reward;
    // A missing reward counts up to 0 instead of stopping the animation.
    int32_t earnedExp = reward ? reward->earnedExp : 0;
    co_await ResultParts::PlayInAsync(charaTween, source);
    co_await ResultParts::PlayInAsync(pointRewardTween, source);
    // Mark, both numbers and the gauge run side by side. The item list waits until the slowest of
    // them is done.
    co_await WhenAll(ResultParts::PlayInAsync(resultMarkTween, source), ResultParts::CountUpAsync(exp, 0, earnedExp, source),
      ResultParts::CountUpAsync(money, 0, reward ? reward->earnedMoney : 0, source),
      levelGauge->StartLevelAndGaugeAnimationAsync(earnedExp, source));
    co_await ResultParts::PlayInAsync(itemRewardTween, source);
  }

private:
  void ShowLeader() {
    idol->Show(FaceOf(Player::Instance().GetBattleUnit()).get());
    idol->Feel(isWin ? IdolFeeling::Laugh : IdolFeeling::Sad);
  }

  void ShowBoost(int64_t coefficient) {
    auto name = ConsumeResourceTypeExtension::GetResourceName(ConsumeResourceType::Charisma);
    // Only the plate's visibility depends on the coefficient; the text is set in either case.
    boostNumText->Host().Parent()->SetActive(coefficient > 1);
    boostNumText->SetText(MessageManager::GetMessage(MessageID::LiveResultBoost, name, coefficient));
  }

  void MakeList(std::vector<ResultRewardData> rewards) {
    noListMessage->SetActive(rewards.empty());
    // Only an empty list changes the height, to make room for the message alone; otherwise the
    // layout's own height stays.
    if (rewards.empty()) itemRewardTween->Host().SetHeight(EmptyListHeight);
    arrow->SetActive(rewards.size() > RewardListNodeShowMaxCount);
    ResultParts::ShowRewards(std::move(rewards), "Reward/Result", *content);
  }

  std::shared_ptr<const NetworkModel::ResCardBattleResult> response;
  LiveResultUserStatusModel status;
  bool isWin = false;
};
