#include "BattleLog.h"
#include "battle/BattleLoadParameters.h"
#include "battle/LegendStory.h"
#include "cards/detail/CardDetailPopup.h"
#include "foundation/SceneManager.h"
#include "live/result/Hooks.h"
#include "live/result/RewardPhase.h"
#include "live/stage/ConsumeResource.h"
#include "player/Player.h"
#include "player/StatusViews.h"
#include "presents/campaigns/TrainingCampaign.h"
#include "units/Types.h"

// What the battle has brought. A tap shows all of it at once.
class BattleResultRewardPresenter : public Component {
  COMPONENT(BattleResultRewardPresenter, Component)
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
  static constexpr size_t RewardListNodeShowMaxCount = 7;

  // The player's gains count from here on; the gauge still shows what was before.
  void Initialize(std::shared_ptr<BattleLoadParameter> newParameter) {
    parameter = std::move(newParameter);
    auto& response = *parameter->Response;
    auto& player = Player::Instance().UserStatus;
    LiveResultUserStatusModel status{.PrevLevel = player.level, .PrevExp = player.exp, .PrevSubExp = player.subExp};
    if (auto& gains = response.acquisition) {
      status.AfterUserStatus = gains->userStatus;
      if (gains->levelUpInfo) status.LevelUpInfoModel.emplace(*gains->levelUpInfo);
      gains->ReceiveData();
    }
    levelGauge->Initialize(status);
    ShowLeader();
    for (auto* text : {&exp, &money}) (*text)->SetText("0");
    marks[0]->SetActive(parameter->IsWin());
    marks[1]->SetActive(!parameter->IsWin());
    ShowBoost(parameter->Battle().result ? parameter->Battle().result->boostCoefficient : 1);
    MakeList(response.reward ? ResultRewardData::ListOf(response.reward->rewardList) : std::vector<ResultRewardData>());
    trainingCampaignIconList->Host().SetActive(!response.trainingCampaignList.empty());
    if (!response.trainingCampaignList.empty())
      trainingCampaignIconList->MakeList(ovo::TrainingCampaignModel::ListOf(response.trainingCampaignList));
    battleLogButton->Clicked().Subscribe(*this, [this] { Forget(BattleLogPopup::OpenAsync({parameter->Response, &parameter->Battle()})); });
    for (auto* tween : {&charaTween, &pointRewardTween, &resultMarkTween, &itemRewardTween}) (*tween)->Initialize();
  }

  Task<> ShowAsync() {
    auto& reward = parameter->Response->reward;
    int32_t earnedExp = reward ? reward->earnedExp : 0;
    co_await ResultParts::PlayInAsync(charaTween, source);
    co_await ResultParts::PlayInAsync(pointRewardTween, source);
    co_await WhenAll(ResultParts::PlayInAsync(resultMarkTween, source), ResultParts::CountUpAsync(exp, 0, earnedExp, source),
      ResultParts::CountUpAsync(money, 0, reward ? reward->earnedMoney : 0, source),
      levelGauge->StartLevelAndGaugeAnimationAsync(earnedExp, source));
    co_await ResultParts::PlayInAsync(itemRewardTween, source);
    co_await levelGauge->PlayLevelUpAnimationIfNeed();
  }
  void SkipAnimation() { source.Cancel(); }

private:
  void ShowLeader() {
    auto place = Player::Instance().GetBattleUnit().GetLeader(UnitGroupId::First);
    auto card = place ? place->UserCard() : nullptr;
    idol->Show(card.get());
    idol->Get<LivingIdol>()->Feel(parameter->IsWin() ? IdolFeeling::Laugh : IdolFeeling::Sad);
  }

  void ShowBoost(int64_t coefficient) {
    auto name = MessageManager::GetMessage(MessageID::Boost, ConsumeResourceTypeExtension::GetResourceName(ConsumeResourceType::Charisma));
    boostNumText->Host().Parent()->SetActive(coefficient > 1);
    boostNumText->SetText(MessageManager::GetMessage(MessageID::LiveResultBoost, name, coefficient));
  }

  void MakeList(std::vector<ResultRewardData> rewards) {
    noListMessage->SetActive(rewards.empty());
    arrow->SetActive(rewards.size() > RewardListNodeShowMaxCount);
    std::ranges::sort(rewards, {}, [](auto& reward) { return std::pair(!reward.RareFlg, reward.Order()); });
    auto cards = std::make_shared<Popup::CardDetailPopup::Cards>();
    for (auto& reward : rewards) {
      auto card = reward.RewardData.CardMaster();
      auto onDetail =
        card ? [cards, index = static_cast<int>(cards->size())] { Popup::CardDetailPopup::Open(*cards, index); } : std::function<void()>();
      if (card) cards->emplace_back(*card, false, false);
      Layouts::Create("Reward/Result", content.Get())->Get<ResultRewardIcon>()->SetData(reward, onDetail);
    }
  }

  std::shared_ptr<BattleLoadParameter> parameter;
  CancelSource source;
};

class BattleResultScene : public SceneBase {
  COMPONENT(BattleResultScene, SceneBase)
  FIELD(reward, Ref<BattleResultRewardPresenter>);
  FIELD(tapArea, Ref<Button>);
  FIELD(underButtons, Ref<CanvasGroup>);
  FIELD(charismaGauge, Ref<ovo::Component::CharismaGauge>);
  FIELD(continueButton, Ref<Button>);
  FIELD(battleButton, Ref<Button>);             // once more, after a defeat
  FIELD(mypageButton, Ref<Button>);
  FIELD(battleSelectButton, Ref<Button>);
  FIELD(lessonButton, Ref<Button>);
  FIELD(gachaButton, Ref<Button>);
  RECORD_END

  Task<> LoadAsync() override {
    parameter = BattleLoadParameter::Current();
    reward->Initialize(parameter);
    underButtons->Host().SetActive(false);
    charismaGauge->Initialize();
    tapArea->Clicked().Subscribe(*this, [this] { reward->SkipAnimation(); });
    for (auto* button : {&continueButton, &battleButton}) (*button)->Clicked().Subscribe(*this, [this] { Continue(); });
    LeadTo(mypageButton, Scene::Home);
    LeadTo(battleSelectButton, Scene::BattleStageSelect);
    LeadTo(lessonButton, Scene::IdolSelect);
    LeadTo(gachaButton, Scene::Gacha);
    return {};
  }
  void LeadTo(const Ref<Button>& button, Scene scene) {
    button->Clicked().Subscribe(*this, [scene] { SceneManager::Instance().LoadScene(scene); });
  }
  void OnEntered() override { Forget(ShowAsync()); }

  Task<> ShowAsync() {
    if (parameter->IsWin() && IsLegend()) co_await PlayLegendStoryAsync(parameter->AreaId, false);
    co_await reward->ShowAsync();
    ShowUnderButtons();
    for (auto release : std::vector(parameter->Response->featureReleases)) co_await Hooks::showFeatureRelease(release);
  }

  void ShowUnderButtons() {
    bool isWin = parameter->IsWin();
    underButtons->Host().SetActive(true);
    continueButton->Host().SetActive(CanContinue());
    battleSelectButton->Host().SetActive(isWin);
    for (auto* button : {&lessonButton, &gachaButton, &battleButton}) (*button)->Host().SetActive(!isWin);
  }

  // A legend goes on for as long as there are levels.
  bool CanContinue() const {
    if (!parameter->IsWin() || !IsLegend()) return parameter->IsWin();
    auto& progress = parameter->Response->legendBossProgressList;
    auto area = progress.find(parameter->AreaId);
    return area != progress.end() && area->second.wins < CardBattleEnemyMaster::GetMaxLevel(parameter->AreaId);
  }
  void Continue() {
    if (!IsLegend()) return SceneManager::Instance().Back();
    SceneManager::Instance().Back(
      std::make_shared<LegendPreBossBattleLoadParameter>(parameter->AreaId, parameter->NextLevel + (parameter->IsWin() ? 1 : 0)));
  }

  bool IsLegend() const { return parameter->BattleType == BattleStageType::LegendBoss; }
  std::shared_ptr<BattleLoadParameter> parameter;
};
