// One fight against a boss: how it stands, and everybody who takes part in it.
#include "Raid.h"
#include "battle/prebattle/ItemBoostGauge.h"
#include "cards/CardMaster.h"
#include "cards/CardTypeMaster.h"
#include "events/core/EventSceneBase.h"
#include "foundation/SceneManager.h"
#include "foundation/Timers.h"
#include "foundation/Utility.h"
#include "foundation/text/Format.h"
#include "friends/FriendRelationButton.h"
#include "net/SceneRequest.h"
#include "player/profile/PlayerInfoModel.h"
#include "storage/resources/ResourceManager.h"
#include "ui/lists/ScrollList.h"
#include "ui/widgets/NumberViews.h"

namespace Raids {

using namespace ovo::Event::Raid;

// One row of the list of participants. The relation is copied out of the server's data because it
// can change while the screen is open.
struct RaidBattleParticipantListData : IFlexibleSizeListData {
  RaidBattleParticipantListData(const NetworkModel::RaidBattleParticipant& participant, int64_t discoveryUserId)
    : Relation(static_cast<RelationType>(participant.relationType)),
      IsDiscoverer(participant.userId == discoveryUserId),
      Participant(participant) {}
  // Read this one and not Participant.relationType, which keeps the value of the reply after a
  // friend request has been sent.
  RelationType Relation;
  bool IsDiscoverer;
  NetworkModel::RaidBattleParticipant Participant;
};

// Shows one participant at a time. The clicks are subscribed once in onCreate and look up the data
// when they happen, so they follow the row when it is given another participant.
class RaidBattleParticipantNode : public ScrollListNodeBase {
  COMPONENT(RaidBattleParticipantNode, ScrollListNodeBase)
  FIELD(profileCardIcon, Ref<RawImage>);
  FIELD(userName, Ref<Text>);
  FIELD(userLevel, Ref<Text>);
  FIELD(discoveryIcon, Ref<Object>);
  FIELD(friendIcon, Ref<Object>);
  FIELD(givenTotalDamage, Ref<Text>);
  FIELD(friendNum, Ref<Text>);
  FIELD(friendRequestButton, Ref<Button>);
  FIELD(friendRequestLabel, Ref<Text>);
  FIELD(userDetailButton, Ref<Button>);
  RECORD_END
  void onCreate() override {
    friendRequestButton->Clicked().Subscribe(*this, [this] { Forget(RequestAsync()); });
    userDetailButton->Clicked().Subscribe(*this, [this] {
      // Taken at the click and not at the subscription, when the row may have had other data or
      // none.
      auto id = Data<RaidBattleParticipantListData>()->Participant.userId;
      SceneManager::Instance().LoadScene(Scene::PlayerInfo, std::make_shared<PlayerInfoLoadParameter>(id));
    });
  }
  void UpdateData() override {
    auto data = Data<RaidBattleParticipantListData>();
    if (!data) return;
    auto& who = data->Participant;
    if (auto card = CardMaster::GetOrDefault(who.profileCardId))
      ResourceManager::Instance().LoadTexture(*profileCardIcon, card->GetCardFaceFileName());
    userName->SetText(who.userName);
    userLevel->SetText(std::to_string(who.level));
    givenTotalDamage->SetText(std::to_string(who.givenTotalDamage));
    friendNum->SetText(Format("{0}/{1}", who.currentFriendNum, who.maxFriendNum));
    discoveryIcon->SetActive(data->IsDiscoverer);
    auto relation = data->Relation;
    bool isMyself = relation == RelationType::Myself, isFriend = relation == RelationType::Friend;
    userDetailButton->Host().SetActive(!isMyself);
    friendIcon->SetActive(isFriend);
    // Hidden for the player and for friends. For other relations it is seen, but it can be pressed
    // only when there is none yet; otherwise its label names the relation, such as a request that
    // is already under way.
    friendRequestButton->Host().SetActive(!isMyself && !isFriend);
    friendRequestButton->SetInteractable(relation == RelationType::NoRelation);
    friendRequestLabel->SetText(relation == RelationType::NoRelation ? "フレンド申請" : RelationName(relation));
  }
  // Meanwhile the row may have come to show somebody else.
  Task<> RequestAsync() {
    // Holds the entry itself across the wait. Asking the row for its data afterwards could mark
    // the wrong participant as requested.
    auto data = std::static_pointer_cast<RaidBattleParticipantListData>(Data<RaidBattleParticipantListData>()->shared_from_this());
    // When the request does not go through, the relation stays and the button can be pressed
    // again.
    if (!co_await FriendRequestUseCase::RequestAsync(data->Participant.userId)) co_return;
    data->Relation = RelationType::Requesting;
    // Redraws from what the row shows now. If that is another participant, the new relation is
    // seen when the entry next comes into a row.
    UpdateData();
  }
};

// Shows the boss and whether it can still be fought. That is settled once from the reply, and
// afterwards only the countdown and the battle button follow the clock.
class RaidBossInfoManager : public Component {
  COMPONENT(RaidBossInfoManager, Component)
  FIELD(character, Ref<RawImage>);
  FIELD(limitTimerObject, Ref<Object>);
  FIELD(limitTimeView, Ref<TimeView>);
  FIELD(raidBossName, Ref<Text>);
  FIELD(raidBossLevel, Ref<Text>);
  FIELD(raidBossType, Ref<Text>);
  FIELD(winCountObject, Ref<Object>);
  FIELD(winCount, Ref<Text>);
  FIELD(hpBar, Ref<Slider>);
  FIELD(hpText, Ref<Text>);
  FIELD(winIcon, Ref<Object>);
  FIELD(loseIcon, Ref<Object>);
  FIELD(specialBossIcons, std::vector<Ref<Object>>);
  FIELD(battleButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(const NetworkModel::RaidBossInfo& boss, int64_t battleId) {
    // The fight is open only while there is time and at least 1 hit point left; reaching endTime
    // exactly already counts as over.
    bool isTimeOver = Orrery::Common::Utility::GetUnixTime() >= boss.endTime, isBeaten = boss.nowHp < 1, isOpen = !isTimeOver && !isBeaten;
    auto party = RaidBossPartyMaster::GetByPK(boss.raidBossPartyId);
    // Outside the check below, so that an unknown party turns the signs off as well.
    ShowSign(specialBossIcons, party ? party->BossType : 0);
    if (party) {
      ResourceManager::Instance().LoadTexture(*character, party->GetBossImageFileName());
      auto type = CardTypeMaster::GetByPK(party->PartyType);
      raidBossName->SetText(party->PartyName);
      raidBossLevel->SetText(std::to_string(party->BossLevel));
      raidBossType->SetText(type ? type->TypeName : "");
    }
    // The callback uses this component, which owns the timer in a member, so the timer does not
    // outlive what it draws on.
    timer.emplace(boss.endTime, [this](int64_t seconds) {
      limitTimeView->Render(seconds);
      // The time may run out while the screen is open. The button then stays in view but can no
      // longer be pressed.
      if (seconds <= 0) battleButton->SetInteractable(false);
    });
    timer->StartTimer();
    // Host() gives a reference, so its address is taken to make the three elements the same
    // pointer type.
    for (auto object : {limitTimerObject.Get(), winCountObject.Get(), &battleButton->Host()}) object->SetActive(isOpen);
    winCount->SetText(std::to_string(boss.winCount));
    hpBar->Set(HpRateOf(boss));
    hpText->SetText(Format("{0}/{1}", boss.nowHp, boss.maxHp));
    winIcon->SetActive(isBeaten);
    // A beaten boss stays a win after its time is over: with 0 hit points and endTime passed only
    // the win icon shows. While the fight is open neither does.
    loseIcon->SetActive(!isBeaten && isTimeOver);
    battleButton->Clicked().Subscribe(*this, [battleId] { GoToBattle(battleId); });
  }

private:
  // Optional because the end time is known only in Initialize, which builds the timer in place.
  std::optional<EndTimeTimer> timer;
};

// Loads one fight by the id in its parameter and shares the reply out between the boss panel and
// the list of participants.
class RaidBattleDetailManager : public EventSceneBase {
  COMPONENT(RaidBattleDetailManager, EventSceneBase)
  FIELD(participants, Ref<ovo::ScrollList>);
  FIELD(raidBossInfoManager, Ref<RaidBossInfoManager>);
  FIELD(participantNum, Ref<Text>);
  FIELD(raidGaugePresenter, Ref<ovo::Component::ItemBoostGaugePresenter>);
  RECORD_END
  std::optional<std::string> backgroundByFileName() const override { return backgroundName; }

  Task<> LoadAsync() override {
    auto parameter = SceneManager::Instance().LoadParameter<RaidBattleDetailLoadParameter>();
    // There is no fight to fall back on, so a missing parameter ends the load before a request is
    // made.
    if (!parameter) throw std::runtime_error("no fight to show");
    auto id = parameter->RaidBossBattleId;
    auto reply = co_await Ask<NetworkModel::ResRaidBattleDetail>({.raidBossBattleId = id});
    // Tested before the reply is used, because the boss is dereferenced at the end of the load.
    if (!reply.raidBossInfo) throw std::runtime_error("the fight is unknown");
    backgroundName = reply.backgroundName;
    co_await raidGaugePresenter->InitializeAsync(ItemID::RaidBoostItem);
    std::vector<std::shared_ptr<RaidBattleParticipantListData>> list;
    for (auto& who : reply.raidBattleParticipantInfoList)
      list.push_back(std::make_shared<RaidBattleParticipantListData>(who, reply.discoveryUserId));
    // Brings the discoverer to the top and leaves the others in the server's order: with C as the
    // discoverer, A, B, C, D becomes C, A, B, D.
    std::ranges::stable_partition(list, &RaidBattleParticipantListData::IsDiscoverer);
    // The size has to be read before the list is moved away in the next line.
    participantNum->SetText(std::to_string(list.size()));
    participants->MakeList(std::move(list));
    raidBossInfoManager->Initialize(*reply.raidBossInfo, id);
  }
  // Copied out of the reply, which ends with LoadAsync, so that backgroundByFileName can still
  // return it.
  std::string backgroundName;
};

}
