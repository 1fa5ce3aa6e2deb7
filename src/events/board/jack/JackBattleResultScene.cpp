/*
 * Shows how a media jack battle ended, in two steps, and then goes back to the map. The manager
 * takes the finished battle from BattleLoadParameter::Current and hands one shared reply to both
 * panels. First the score panel counts up the points and drops the mark for won or lost; after a
 * tap it is hidden and the reward panel counts experience and money, lays out the items and
 * reports a level up. The panels are played one after the other, and further taps lead back to the
 * map.
 */
#include "JackSceneBase.h"
#include "JackTeams.h"
#include "battle/BattleLoadParameters.h"
#include "battle/result/BattleLog.h"
#include "cards/detail/CardDetailPopup.h"
#include "device/characters/StandingIdol.h"
#include "events/board/JackMasters.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/RichTextExtension.h"
#include "live/result/LiveResultPhase.h"
#include "live/stage/ConsumeResource.h"
#include "player/LevelUp.h"
#include "player/Player.h"
#include "player/ResultRewards.h"
#include "units/Types.h"

// How the battle went for the site, and what it was worth.
class JackBattleResultScore : public Component {
  COMPONENT(JackBattleResultScore, Component)
  FIELD(numberUpdateStartTween, Ref<FrameTween>);
  FIELD(resultMarkTween, Ref<FrameTween>);
  FIELD(pointStrings, std::vector<Ref<Text>>);  // points won and their sum, then those for bosses
  FIELD(resultMarks, std::vector<Ref<Object>>); // won, lost
  FIELD(straightWins, Ref<Text>);               // its parent is the plate
  FIELD(site, Ref<JackTeamColors>);
  FIELD(siteName, Ref<Text>);
  RECORD_END
public:
  Task<> PlayAsync(std::shared_ptr<NetworkModel::ResJackBattleUserResult> result, bool isWin) {
    // The texts are set to 0 before the panel is switched on, so no old number is seen ahead of
    // the count.
    for (auto& text : pointStrings) text->SetText("0");
    // A site without a master row gets an empty name and does not count as normal.
    auto master = JackSiteMaster::GetByPK(result->siteId);
    bool isNormal = master && master->Type == static_cast<int32_t>(JackSiteMaster::Kind::Normal);
    site->SetTeam(result->teamId);
    siteName->SetText(master ? master->Name() : "");
    resultMarks[0]->SetActive(isWin);
    resultMarks[1]->SetActive(!isWin);
    // The plate for straight wins needs both a normal site and a victory; a lost battle there
    // hides it.
    straightWins->Host().Parent()->SetActive(isNormal && isWin);
    RichTextExtension::SetText(*straightWins, result->straightWins);
    Host().SetActive(true);
    resultMarkTween->Initialize();
    co_await numberUpdateStartTween->StartTweenAsync();
    // Matched to pointStrings by position, so the order here must follow that of the texts, and
    // there may be no more than four of them.
    int64_t numbers[]{result->getEventPoint, result->numEventPoint, result->getGuerrillaPoint, result->numGuerrillaPoint};
    // The counts are started without waiting, so the mark comes down while the numbers still run.
    for (size_t i = 0; i < pointStrings.size(); ++i) Forget(ResultParts::CountUpAsync(pointStrings[i], 0, numbers[i], {}));
    co_await resultMarkTween->StartTweenAsync();
    PlaySE(isWin ? SE::BattleWin : SE::BattleLose);
  }
  // Both tweens run back together, but only the one for the numbers is awaited.
  Task<> HideAsync() {
    resultMarkTween->StartReverseTween();
    co_await numberUpdateStartTween->StartReverseTweenAsync();
  }
};

// What the player takes home.
class JackBattleResultReward : public Component {
  COMPONENT(JackBattleResultReward, Component)
  FIELD(exp, Ref<Text>);
  FIELD(money, Ref<Text>);
  FIELD(content, Ref<Object>);                  // icons stand here
  FIELD(noListMessage, Ref<Object>);
  FIELD(numberUpdateStartTween, Ref<FrameTween>);
  RECORD_END
public:
  // Needs a battle that has a result; LoadAsync of the scene turns others away.
  Task<> PlayAsync(std::shared_ptr<NetworkModel::ResJackBattleUserResult> result) {
    auto& outcome = *result->battle->result;
    for (auto text : {&exp, &money}) (*text)->SetText("0");
    noListMessage->SetActive(outcome.rewardItemList.empty());
    Host().SetActive(true);
    co_await numberUpdateStartTween->StartTweenAsync();
    // A battle without a reward counts up to the values of a default Reward.
    auto reward = outcome.reward.value_or(NetworkModel::Reward{});
    // Experience and money run together, and the items wait until both have ended.
    co_await WhenAll(ResultParts::CountUpAsync(exp, 0, reward.rewardExp, {}), ResultParts::CountUpAsync(money, 0, reward.rewardMoney, {}));
    co_await ShowItemsAsync(outcome.rewardItemList);
    // Comes last, so that the popup does not cover icons that are still growing or turning.
    if (outcome.levelUpInfo) co_await LevelUpUseCase::ShowPopupAsync(LevelUpInfoModel(*outcome.levelUpInfo));
  }

private:
  // Rare cards come first and turn over when all is there; all others stand as they were won.
  Task<> ShowItemsAsync(std::vector<NetworkModel::RewardItem> items) {
    std::vector<ResultRewardData> rewards;
    for (auto& item : items) rewards.push_back({RewardData(item), item.rareFlg, item.newFlg, item.isSell});
    // The partition is stable. Won as plain 1, rare A, plain 2, rare B, the row reads rare A, rare
    // B, plain 1, plain 2. Cards up to SilverS count as plain here, as does whatever is no card.
    std::ranges::stable_partition(rewards, [](auto& reward) {
      auto card = reward.RewardData.CardMaster();
      return card && card->RarityId > static_cast<int>(Rarity::SilverS);
    });
    std::vector<Ref<StandUpIcon>> cards;
    std::vector<Ref<Object>> icons;
    for (auto& reward : rewards) {
      auto card = reward.RewardData.CardMaster();
      auto place = Object::Create("Place", content.Get());       // the row places by size, and the icon still grows
      // Cards of any rarity take the card layout and are gathered in cards to be turned over;
      // other items get a reward icon.
      auto icon = Layouts::Create(card ? "Jack/WonCard" : "Reward/Result", place);
      place->SetSizeDelta(icon->SizeDelta());
      icon->SetScale(0);
      icons.emplace_back(icon);
      if (card) {
        auto number = icon->FindChild("Number");
        // The number is hidden for a single card and shown from two on.
        number->SetActive(reward.RewardData.Num > 1);
        number->GetBelow<Text>(InactiveToo)->SetText(NumberExtension::ToAmountString(reward.RewardData.Num));
        // Only the pointer to the master row is captured, so that row has to outlive the icon.
        icon->Get<Button>()->Clicked().Subscribe(*this, [card] { Popup::CardDetailPopup::Open({{*card, false, false}}); });
        cards.emplace_back(icon->GetBelow<StandUpIcon>());
        // Awaited while the icon still has scale 0, so that setting up the card is not seen.
        co_await cards.back()->SetCardAsync(*card);
      } else icon->Get<ResultRewardIcon>()->SetData(reward);
    }
    // The row is shrunk to fit but not enlarged: a width of 1000 in a room of 800 gives a scale of
    // 0.8, while a width of 600 is left as it is.
    float width = MeasureLayout(*content).preferred.x, room = content->Size().x;
    if (width > room) content->SetScale(room / width);
    // Each icon waits for the one before it, so the time grows with the number of items. The cards
    // turn over in the same way, after the last icon has grown.
    for (auto& icon : icons) co_await Tween::Scale(*icon, 1, 0.25f).SetEase(Ease::OutBack);
    for (auto& card : cards) co_await card->RevealAsync();
  }
};

class JackBattleResultManager : public JackSceneBase {
  COMPONENT(JackBattleResultManager, JackSceneBase)
  FIELD(header, Ref<JackTeamColors>);
  FIELD(character, Ref<StandingIdol>);
  FIELD(boostCoefficientText, Ref<Text>);       // its parent is the plate
  FIELD(score, Ref<JackBattleResultScore>);
  FIELD(reward, Ref<JackBattleResultReward>);
  FIELD(battleLogButton, Ref<Button>);
  FIELD(tapToNext, Ref<Button>);
  RECORD_END

  Task<> LoadAsync() override {
    parameter = BattleLoadParameter::Current();
    // Has to come before the cast below, which checks nothing at run time and would take a reply
    // of another kind of battle as it is.
    if (parameter->BattleType != BattleStageType::Jack || !parameter->Battle().result)
      throw std::runtime_error("this was no battle of the media jack");
    result = std::static_pointer_cast<NetworkModel::ResJackBattleUserResult>(parameter->Response);
    header->SetTeam(result->teamId);
    character->Show(FaceOf(Player::Instance().GetBattleUnit()).get());
    character->Feel(parameter->IsWin() ? IdolFeeling::Laugh : IdolFeeling::Sad);
    ShowBoost();
    battleLogButton->Clicked().Subscribe(*this, [this] { Forget(BattleLogPopup::OpenAsync({parameter->Response, &parameter->Battle()})); });
    return {};
  }

  // Battles with bosses earn no points for further ones: that is how they are told from the others.
  void ShowBoost() {
    // With 0 points earned the boost is named after guerrilla points; with 30 earned it is named
    // after charisma.
    auto resource = result->getGuerrillaPoint == 0 ? ConsumeResourceType::GuerrillaPoint : ConsumeResourceType::Charisma;
    auto coefficient = ConsumeResourceTypeExtension::GetCoefficient(resource, ConsumeSituation::Jack);
    auto name = ConsumeResourceTypeExtension::GetResourceName(resource);
    boostCoefficientText->SetText(MessageManager::GetMessage(MessageID::LiveResultBoost, name, coefficient));
    // A coefficient of 1 changes nothing, so the plate is seen from 2 on.
    boostCoefficientText->Host().Parent()->SetActive(coefficient > 1);
  }

  void OnEntered() override { Forget(ShowAsync()); }
  // The order matters: the score stays until the tap, the log button goes before the rewards come,
  // and the score is hidden before the reward panel is switched on.
  Task<> ShowAsync() {
    co_await score->PlayAsync(result, parameter->IsWin());
    co_await WaitTapAsync(tapToNext);
    battleLogButton->Host().Destroy();
    co_await score->HideAsync();
    co_await reward->PlayAsync(result);
    for (;;) {                                  // a map that does not open is tried again
      co_await WaitTapAsync(tapToNext);
      // The site goes along, so the map is told where the battle was. If this scene is still here
      // once loading has ended, the loop waits for another tap.
      SceneManager::Instance().BackTo(Scene::JackMap, std::make_shared<JackMapLoadParameter>(result->siteId));
      co_await WaitUntil([] { return !SceneManager::Instance().IsLoadingScene(); });
    }
  }

  std::optional<std::string> bgmByName() const override { return std::string(BgmIDExtension::GetBgmName(BgmID::MyPage)); }
  std::optional<std::string> backgroundByFileName() const override { return std::string(JackMapBlurFileName); }

  std::shared_ptr<BattleLoadParameter> parameter;
  std::shared_ptr<NetworkModel::ResJackBattleUserResult> result;
};
