// All bosses that concern the player: met, asked for, being fought, won and lost.
#include "Raid.h"
#include "battle/prebattle/ItemBoostGauge.h"
#include "device/information/ImagePagePopup.h"
#include "events/core/EventDataStore.h"
#include "events/core/EventSceneBase.h"
#include "events/core/top/EventTopReturner.h"
#include "foundation/InputBlocker.h"
#include "foundation/SceneManager.h"
#include "foundation/TimeUtility.h"
#include "foundation/Timers.h"
#include "foundation/text/Format.h"
#include "home/Hooks.h"
#include "net/EventNetworkService.h"
#include "net/SceneRequest.h"
#include "storage/SaveManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/lists/SceneTabScrollList.h"
#include "ui/popups/PopupCreator.h"
#include "ui/sorting/SortFilterPopup.h"
#include "ui/widgets/NumberViews.h"

namespace Raids {

using namespace ovo::Event::Raid;
using Bosses = std::vector<std::shared_ptr<RaidBossInfoListData>>;

// ---- one of the lists

struct RaidBossCategoryData : ISceneTabListData {
  explicit RaidBossCategoryData(const NetworkModel::TabCategoryForRaidBossList& tab)
    : Category(static_cast<RaidBossCategory>(tab.category)) {
    for (auto& boss : tab.raidBossInfoList) List.push_back(std::make_shared<RaidBossInfoListData>(boss, Category));
    // A limit below 1 means none, and the bare count is shown. Otherwise the count is cut to the
    // limit, so 25 bosses with a limit of 20 are told as 20 of 20, though the list still holds all
    // 25.
    int64_t count = std::ssize(List), most = tab.maxRaidBossInfoNum;
    RaidBossInfoNumLabel = most < 1 ? std::to_string(count) : CountOf(std::min(count, most), most);
  }
  std::string ButtonLabel() const override {
    switch (Category) {
      case RaidBossCategory::Discovery: return "発見";
      case RaidBossCategory::Help: return "応援要請";
      case RaidBossCategory::Battle: return "バトル中";
      case RaidBossCategory::Win: return "勝利履歴";
      case RaidBossCategory::Lose: return "敗北履歴";
      default: return {};
    }
  }
  std::string HeaderLabel() const override { return {}; }
  int Order() const override { return 0; }
  RaidBossCategory Category;
  Bosses List;
  std::string RaidBossInfoNumLabel;
  bool IsHistory() const { return Category == RaidBossCategory::Win || Category == RaidBossCategory::Lose; }
  // Only lists in which something can still be done call for attention; the history never does.
  bool IsShowNotify() const { return !IsHistory() && !List.empty(); }
  bool CanReload() const { return Category == RaidBossCategory::Help || Category == RaidBossCategory::Battle; }
  Bosses GetSortedBossInfoDataList() const {
    auto sorted = List;
    // The history stays in the order in which the server sent it. Sorting works on a copy, so List
    // keeps that order too.
    if (!IsHistory()) RaidListSort().Sort(sorted);
    return sorted;
  }
};

class RaidBossListSceneTabNodeView : public ovo::SceneTabNodeView {
  COMPONENT(RaidBossListSceneTabNodeView, ovo::SceneTabNodeView)
  FIELD(notifyIcon, Ref<Object>);
  FIELD(raidBossNumText, Ref<Text>);        // that of the open one stands above the list
  RECORD_END
  void UpdateData() override {
    SceneTabNodeView::UpdateData();
    auto tab = Data<RaidBossCategoryData>();
    if (!tab) return;
    notifyIcon->SetActive(tab->IsShowNotify());
    // The open tab hides its own number because the scene writes the same label above the list.
    raidBossNumText->Host().SetActive(!tab->IsSelected);
    raidBossNumText->SetText(tab->RaidBossInfoNumLabel);
  }
};

// One row of the list. The buttons are connected once in onCreate, while UpdateData fills in
// whichever boss the row has at the moment.
class RaidBossInfoNode : public ScrollListNodeBase {
  COMPONENT(RaidBossInfoNode, ScrollListNodeBase)
  FIELD(raidBossIcon, Ref<RawImage>);
  FIELD(specialBossIcons, std::vector<Ref<Object>>);
  FIELD(raidBossName, Ref<Text>);
  FIELD(raidBossLevel, Ref<Text>);
  FIELD(winIcon, Ref<Object>);
  FIELD(loseIcon, Ref<Object>);
  FIELD(limitTimerObject, Ref<Object>);
  FIELD(limitTimeView, Ref<TimeView>);
  FIELD(endTime, Ref<Text>);
  FIELD(hpBar, Ref<Slider>);
  FIELD(hpText, Ref<Text>);
  FIELD(discovererName, Ref<Text>);
  FIELD(friendIcon, Ref<Object>);
  FIELD(battleDetailButton, Ref<Button>);
  FIELD(battleButton, Ref<Button>);
  RECORD_END
  void onCreate() override {
    // The boss is looked up at the click and not captured, so the button follows the row when its
    // data changes.
    battleButton->Clicked().Subscribe(*this, [this] { GoToBattle(Data<RaidBossInfoListData>()->RaidBossInfo.raidBossBattleId); });
    battleDetailButton->Clicked().Subscribe(*this, [this] {
      SceneManager::Instance().LoadScene(Scene::RaidBattleDetail,
        std::make_shared<RaidBattleDetailLoadParameter>(Data<RaidBossInfoListData>()->RaidBossInfo.raidBossBattleId));
    });
  }
  void UpdateData() override {
    auto boss = Data<RaidBossInfoListData>();
    if (!boss) return;
    auto& info = boss->RaidBossInfo;
    // History rows show the result and the date of the end; the others show the time left and the
    // battle button.
    bool isOver = boss->IsBattleHistory();
    ResourceManager::Instance().LoadTexture(*raidBossIcon, boss->BossIconFileName);
    ShowSign(specialBossIcons, boss->BossType);
    raidBossName->SetText(boss->BossName);
    raidBossLevel->SetText(boss->BossLevel);
    winIcon->SetActive(isOver && boss->IsWin());
    loseIcon->SetActive(isOver && !boss->IsWin());
    endTime->Host().SetActive(isOver);
    endTime->SetText(TimeUtility::UnixTimeToDateString(info.endTime, DateFormatType::WithoutDayOfWeekAndSeconds));
    limitTimerObject->SetActive(!isOver);
    battleButton->Host().SetActive(!isOver);
    // Set before the timer starts, because the timer only ever turns the button off.
    battleButton->SetInteractable(!boss->IsTimeLimit);
    // The old timer goes first. Otherwise a row that changes from a running boss to a finished one
    // would go on counting for the former.
    timer.reset();
    if (!isOver) {
      // The row may stay on the screen while the time runs out, so the button is closed from here
      // without waiting for a new list.
      timer.emplace(info.endTime, [this](int64_t seconds) {
        limitTimeView->Render(seconds);
        if (seconds <= 0) battleButton->SetInteractable(false);
      });
      timer->StartTimer();
    }
    hpBar->Set(boss->BossHpPercentage);
    hpText->SetText(Format("{0}/{1}", info.nowHp, info.maxHp));
    discovererName->SetText(boss->DiscoveryUserName);
    friendIcon->SetActive(info.isFriend);
    battleDetailButton->Host().SetActive(!boss->IsDiscovery());
  }
  // Belongs to the row, since its callback uses the row; it is empty for finished battles.
  std::optional<EndTimeTimer> timer;
};

// ---- the screen

class RaidListSortPopup : public SortFilterPopup {
  // Adds nothing of its own; the type is what CreatePopupAsync is asked for.
  COMPONENT(RaidListSortPopup, SortFilterPopup)
  RECORD_END
};

// The screen with its tabs and the list of the open one. LoadAsync asks the server and passes the
// reply to Show, which rebuilds the categories and ends in Open. Choosing a tab, a new order or a
// reload also ends in Open, so that is the one place where tabs, list, number and reload button
// are brought into line.
class RaidBossListScene : public EventSceneBase {
  COMPONENT(RaidBossListScene, EventSceneBase)
  FIELD(tabs, Ref<ovo::SceneTabScrollList>);
  FIELD(bosses, Ref<ovo::ScrollList>);
  FIELD(raidBossInfoNum, Ref<Text>);
  FIELD(sortButton, Ref<Button>);
  FIELD(sortLabel, Ref<Text>);
  FIELD(reloadButton, Ref<Button>);
  FIELD(raidBossSearchButton, Ref<Button>);
  FIELD(raidGaugePresenter, Ref<ovo::Component::ItemBoostGaugePresenter>);
  FIELD(eventTopReturner, Ref<EventTopReturner>);
  RECORD_END
  std::optional<std::string> backgroundByFileName() const override { return backgroundName; }

  Task<> LoadAsync() override {
    auto parameter = SceneManager::Instance().LoadParameter<RaidBossListSceneLoadParameter>();
    // Called from home, the player has not come by the event's top, where all screens hear of it and its rules are told.
    if (parameter && EventDataStore::Instance().EventType() != OpenEventType::Raid)
      top = co_await ovo::Network::EventNetworkService::ConnectEventTopAsync(parameter->EventId, false);
    // Filled only on the way from home, so a player who came through the event's top keeps the
    // music already set.
    if (top) SaveManager::SetString(SaveKey::EventBgm, top->eventTopBgm);
    Show(co_await Ask<NetworkModel::ResRaidList>(), parameter ? parameter->Category : RaidBossCategory::None);
    co_await raidGaugePresenter->InitializeAsync(ItemID::RaidBoostItem);
    // The parameter may be missing; then the event is the one the store knows.
    eventTopReturner->Initialize(parameter ? parameter->EventId : EventDataStore::Instance().EventId(), OpenEventType::Raid);
    sortLabel->SetText(RaidListSort().Primary.CurrentStateText());
    tabs->OnSelectTab().Subscribe(*this, [this](auto* tab) { Open(dynamic_cast<RaidBossCategoryData&>(*tab).Category); });
    sortButton->Clicked().Subscribe(*this, [this] { Forget(ChooseOrderAsync()); });
    reloadButton->Clicked().Subscribe(*this, [this] { Forget(ReloadAsync()); });
    raidBossSearchButton->Clicked().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::ScoutSelect); });
  }
  void OnEntered() override {
    // The list has just been fetched, so the reload button starts with its pause.
    Forget(RestAsync());
    if (top && top->isShowRule)
      Forget(ImagePagePopupUseCase::ShowAndWaitHideEventRulePopupAsync(
        EventDataStore::Instance().EventId(), top->numRule, static_cast<int>(top->initialRulePage)));
  }

  // Replaces all the categories, so pointers to the old ones no longer belong to the tabs. The
  // wanted category comes by value and outlives that change.
  void Show(const NetworkModel::ResRaidList& reply, RaidBossCategory wanted) {
    backgroundName = reply.backgroundName;
    categories.clear();
    for (auto& tab : reply.tabCategoryList) categories.push_back(std::make_shared<RaidBossCategoryData>(tab));
    Open(wanted == RaidBossCategory::None ? FirstCategory() : wanted);
  }
  RaidBossCategory FirstCategory() const {
    using enum RaidBossCategory;
    // The order here is the order of urgency, not that of the tabs. If nobody asks for help and
    // nothing is newly found but two battles are running, Battle is opened. When all lists are
    // empty, it is Discovery.
    for (auto category : {Help, Discovery, Battle, Win, Lose})
      for (auto& tab : categories)
        if (tab->Category == category && !tab->List.empty()) return category;
    return Discovery;
  }
  // A list that the server does not tell of: its first one.
  void Open(RaidBossCategory category) {
    // Hidden first, so that it also stays hidden when there are no categories and the method ends
    // early.
    reloadButton->Host().SetActive(false);
    if (categories.empty()) return bosses->MakeList(Bosses());
    auto found = std::ranges::find(categories, category, &RaidBossCategoryData::Category);
    current = found == categories.end() ? categories.front() : *found;
    // Has to come before MakeList, as the tabs read it to decide whether to show their number.
    for (auto& tab : categories) tab->IsSelected = tab == current;
    tabs->MakeList(categories);
    bosses->SetNoElementsMessage(MessageManager::GetMessage(current->IsHistory() ? "NoRaidBattleHistory"_text : MessageID::NoRaidBoss));
    bosses->MakeList(current->GetSortedBossInfoDataList());
    raidBossInfoNum->SetText(current->RaidBossInfoNumLabel);
    reloadButton->Host().SetActive(current->CanReload());
  }

  Task<> ChooseOrderAsync() {
    RaidListSort sort;
    auto popup = co_await PopupCreator::CreatePopupAsync<RaidListSortPopup>();
    // The popup gets pointers into the local sort, which lives in this coroutine until the popup
    // is closed and the label is written.
    popup->Edit(
      sort, {&sort.Primary.SortGroupModel, &sort.Primary.AscDescModel, &sort.Secondary.SortGroupModel, &sort.Secondary.AscDescModel});
    // Closed without a choice, the label and the list stay as they are.
    if (!co_await popup->ShowAndWaitHidePopupAsync()) co_return;
    sortLabel->SetText(sort.Primary.CurrentStateText());
    // Opening the same category again sorts its list anew, without asking the server.
    if (current) Open(current->Category);
  }
  Task<> ReloadAsync() {
    InputBlock block;
    // Not awaited: the pause runs beside the request, so a slow reply does not make it longer. It
    // begins before the reply, because Show may hide the button.
    Forget(RestAsync());
    // Without a reply the old lists stay. With one, the same category is opened again if it is
    // still there.
    if (auto reply = co_await Orrery::Network::FetchAsync<NetworkModel::ResRaidList>()) Show(*reply, current->Category);
  }
  // So that nobody asks all the time.
  Task<> RestAsync() {
    // A hidden button needs no pause, for instance when the open list cannot be reloaded.
    if (!reloadButton->Host().IsActive()) co_return;
    reloadButton->SetInteractable(false);
    co_await Delay(3);
    reloadButton->SetInteractable(true);
  }
  // Set only when the player comes from home; being empty also keeps the rules from being shown.
  std::optional<NetworkModel::ResEventTop> top;
  std::string backgroundName;
  std::vector<std::shared_ptr<RaidBossCategoryData>> categories;
  // Shared with categories; null until a reply has brought at least one.
  std::shared_ptr<RaidBossCategoryData> current;
};

// Lets home open this scene at the calls for help without knowing its parameter type.
AT_START {
  Hooks::raidHelpParameter = [](int32_t eventId) {
    return std::make_shared<RaidBossListSceneLoadParameter>(eventId, RaidBossCategory::Help);
  };
}

}
