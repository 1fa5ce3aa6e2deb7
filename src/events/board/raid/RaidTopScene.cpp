// A raid's top: what is going on, the points that wait to be collected, and the ways to the map and to the bosses.
#include "Raid.h"
#include "battle/prebattle/ItemBoostGauge.h"
#include "events/core/EventBoxGachaLoadParameter.h"
#include "events/core/top/EventTopScene.h"
#include "events/core/top/NextRewardPanel.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/RichTextExtension.h"
#include "net/SceneRequest.h"
#include "player/Player.h"
#include "storage/SaveManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"
#include "units/edit/UnitEditLoadParameter.h"

namespace Raids {

using namespace ovo::Event::Raid;

// ---- points that battles have earned

// True when the next ones are to follow.
class RaidPointGetPopup : public ValuePopupBase<RaidPointGetPopup, bool> {
  // One round of collecting: shows what a single battle earned, or that nothing waits, and hands
  // back through its result whether CollectAsync should ask for another.
  COMPONENT(RaidPointGetPopup, ValuePopupBase<RaidPointGetPopup, bool>)
  FIELD(pointGetFrame, Ref<Object>);
  FIELD(noPointFrame, Ref<Object>);
  FIELD(raidPointIcon, Ref<RawImage>);
  FIELD(pointTexts, std::vector<Ref<Text>>);    // all of them; for finding, for taking part, for the most damage
  FIELD(totalPointText, Ref<Text>);
  FIELD(nextGetButton, Ref<Button>);
  FIELD(boxGachaButton, Ref<Button>);
  RECORD_END
public:
  // A reply without newRaidPointInfo is a normal case: the total is still shown, the frame for "no
  // points" replaces the other one, and the four single values are left alone. Both buttons are
  // wired before that early exit, so the way to the box works in either case.
  void Initialize(int32_t eventId, const NetworkModel::ResRaidPointGet& reply) {
    auto& points = reply.newRaidPointInfo;
    pointGetFrame->SetActive(points.has_value());
    noPointFrame->SetActive(!points);
    totalPointText->SetText(
      MessageManager::GetMessage(MessageID::RaidTotalRaidPoint, NumberExtension::ToCommaString(reply.totalRaidPoint)));
    // Needs points in this reply as well as more to come; a reply without points therefore ends
    // the chain even if canGetNextPoint were set.
    nextGetButton->SetInteractable(points && reply.canGetNextPoint);
    nextGetButton->Clicked().Subscribe(*this, [this] { setResultValue(true); });
    boxGachaButton->Host().SetActive(reply.isGachaReady);
    boxGachaButton->Clicked().Subscribe(*this, [eventId] {
      SceneManager::Instance().LoadScene(Scene::EventBoxGacha, std::make_shared<EventBoxGachaLoadParameter>(OpenEventType::Raid, eventId));
    });
    if (!points) return;
    ResourceManager::Instance().LoadTexture(*raidPointIcon, RewardTypeExtension::GetIconFileName(RewardType::RaidPoint));
    // The order must match that of pointTexts: the sum first, then discovery, participation and
    // most damage.
    int64_t values[]{points->getPoint, points->discoveryPoint, points->participantPoint, points->mvpPoint};
    // The shorter of the two lists sets the limit, so a layout with only three texts shows the
    // first three values and leaves out mvpPoint instead of reading past the end.
    for (size_t i = 0; i < std::min(pointTexts.size(), std::size(values)); ++i)
      RichTextExtension::SetText(*pointTexts[i], values[i], {.hasComma = true});
  }
};

// Shows the raid points on the top scene and runs the collecting. It knows nothing of the box
// gacha; the scene hears of each new total through onPointGet.
class RaidTopPointGetInfo : public Component {
  COMPONENT(RaidTopPointGetInfo, Component)
  FIELD(raidPointText, Ref<Text>);
  FIELD(raidPointReceiveButton, Ref<Button>);
  FIELD(raidPointReceiveNotify, Ref<Object>);
  RECORD_END
public:
  void Initialize(int32_t newEventId, int64_t raidPoint, bool canGetPoint, std::function<void(int64_t raidPoint)> newOnPointGet) {
    eventId = newEventId;
    onPointGet = std::move(newOnPointGet);
    Show(raidPoint, canGetPoint);
    raidPointReceiveButton->Clicked().Subscribe(*this, [this] { Forget(CollectAsync()); });
  }

private:
  void Show(int64_t points, bool canGetPoint) {
    RichTextExtension::SetText(*raidPointText, points, {.hasComma = true});
    raidPointReceiveNotify->SetActive(canGetPoint);
  }
  // Those of one battle after the other.
  Task<> CollectAsync() {
    // Each turn is one request and one popup. It goes on only when the popup's result is true,
    // which its next button sets; with three battles waiting, the player taps through up to three
    // popups.
    for (bool goesOn = true; goesOn;) {
      auto reply = co_await Ask<NetworkModel::ResRaidPointGet>();
      auto popup = co_await PopupCreator::CreatePopupAsync<RaidPointGetPopup>();
      popup->Initialize(eventId, reply);
      // The total and the mark behind the popup, and the scene by way of onPointGet, are brought
      // up to date before the popup is awaited. Whoever leaves from the popup to the box has left
      // nothing undone here.
      Show(reply.totalRaidPoint, reply.canGetNextPoint);
      onPointGet(reply.totalRaidPoint);
      goesOn = co_await popup->ShowAndWaitHidePopupAsync();
    }
  }
  int32_t eventId = 0;
  std::function<void(int64_t)> onPointGet;
};

// ---- bosses that are about

class RaidTopRaidBossStatusPanel : public Component {
  COMPONENT(RaidTopRaidBossStatusPanel, Component)
  FIELD(discoveryNum, Ref<Text>);
  FIELD(battleNum, Ref<Text>);
  FIELD(helpNum, Ref<Text>);
  FIELD(discoveryNotify, Ref<Object>);
  FIELD(battleNotify, Ref<Object>);
  FIELD(helpNotify, Ref<Button>);
  RECORD_END
public:
  // Marks are shown from a count of one upwards; with a count of zero the number stays and only
  // the mark goes.
  void Initialize(const NetworkModel::RaidInfoNetworkModel& status) {
    discoveryNum->SetText(CountOf(status.discoveryCount, status.maxDiscoveryCount));
    battleNum->SetText(CountOf(status.battleCount, status.maxBattleCount));
    RichTextExtension::SetText(*helpNum, status.helpCount);
    discoveryNotify->SetActive(status.discoveryCount > 0);
    battleNotify->SetActive(status.battleCount > 0);
    // This mark is a button as well, so its whole object is hidden, and with it the shortcut to
    // the calls for help.
    helpNotify->Host().SetActive(status.helpCount > 0);
    helpNotify->Clicked().Subscribe(*this, [] { GoToBossList(RaidBossCategory::Help); });
  }
};

// ---- the scene

class RaidTopScene : public ovo::Event::EventTopSceneBase {
  COMPONENT(RaidTopScene, ovo::Event::EventTopSceneBase)
  FIELD(nextReward, Ref<NextReward>);
  FIELD(pointGet, Ref<RaidTopPointGetInfo>);
  FIELD(raidBossStatusPanel, Ref<RaidTopRaidBossStatusPanel>);
  FIELD(raidBossSearchButton, Ref<Button>);
  FIELD(raidBossListButton, Ref<Button>);
  FIELD(unitEditButton, Ref<Button>);
  FIELD(raidGaugePresenter, Ref<ovo::Component::ItemBoostGaugePresenter>);
  RECORD_END

  Task<> LoadAsync() override {
    // Has to come first: event, which everything below reads, is there only once this has
    // finished.
    auto reply = co_await LoadEventAsync();
    co_await nextReward->InitializeAsync(*event);
    // Missing parts of the reply are replaced by default models, so that the panels can be filled
    // without asking each time whether a value is there.
    auto status = reply.raidInfo.value_or(NetworkModel::RaidInfoNetworkModel{});
    auto box = reply.eventGachaInfo.value_or(NetworkModel::EventGachaInfo{});
    // The price is copied into the callback because box is gone by the time points are collected.
    // A price of zero would mean a division by zero, so the count is then left as it was. In whole
    // numbers, 1250 points at a price of 100 give a count of 12.
    pointGet->Initialize(event->EventId, box.gachaPoint, status.canGetPoint, [this, price = box.price](int64_t raidPoint) {
      if (price > 0) sideMenu->UpdateGachaPlayableCount(raidPoint / price);
    });
    raidBossStatusPanel->Initialize(status);
    co_await OpenAsync();
  }

  // Once it has ended there is only something to look at.
  Task<> OpenAsync() {
    for (auto button : {&raidBossSearchButton, &raidBossListButton, &unitEditButton}) (*button)->SetInteractable(event->IsOpening);
    raidGaugePresenter->Host().SetActive(event->IsOpening);
    // After the end neither the taps are wired nor the gauge set up, which is why both were
    // disabled or hidden just above.
    if (!event->IsOpening) co_return;
    raidBossSearchButton->Clicked().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::ScoutSelect); });
    raidBossListButton->Clicked().Subscribe(*this, [] { GoToBossList(); });
    unitEditButton->Clicked().Subscribe(
      *this, [] { SceneManager::Instance().LoadScene(Scene::UnitEdit, std::make_shared<UnitEditLoadParameter>(UnitEditType::Battle)); });
    co_await raidGaugePresenter->InitializeAsync(ItemID::RaidBoostItem);
  }

  // What is remembered of the last raid's map means nothing in the next one.
  void OnEntered() override {
    EventTopSceneBase::OnEntered();
    // Goes by the end time, so that the clearing happens on the first view of a raid and not on
    // each return to this scene.
    if (!Player::Instance().IsEventFirstView(OpenEventType::Raid, event->EndTime)) return;
    // ScoutSelectScene compares version ids with RaidVersionOpen. Were a 5 left over from the last
    // raid, a new version 2 would count as known and never be announced. Likewise an old
    // RaidPageId could choose the map's first page.
    for (auto key : {SaveKey::RaidPageId, SaveKey::RaidLastSelectScoutBoard, SaveKey::RaidVersionOpen}) SaveManager::DeleteKey(key);
    SaveManager::Save();
  }
};

}
