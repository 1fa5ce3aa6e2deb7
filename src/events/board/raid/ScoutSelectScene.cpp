// The raid's map: cities on a large picture, each with a board; pages and versions at its edge.
#include "Raid.h"
#include "battle/prebattle/ItemBoostGauge.h"
#include "events/core/top/EventLogo.h"
#include "events/core/top/EventTopReturner.h"
#include "foundation/InputBlocker.h"
#include "foundation/NewReturner.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "map/MapMasters.h"
#include "map/story/CityMap.h"
#include "net/SceneRequest.h"
#include "storage/SaveManager.h"
#include "storage/Session.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

namespace Raids {

using namespace ovo::Event::Raid;

// One city on the map, cloned from cityBase for each board of the shown page. Tapping it opens its
// board.
class RaidCity : public Component {
  COMPONENT(RaidCity, Component)
  FIELD(cityIcon, Ref<RawImage>);
  FIELD(button, Ref<Button>);
  FIELD(boardName, Ref<Text>);
  FIELD(boardNameBackImage, Ref<Panel>);
  FIELD(rareBoardColor, Color);
  FIELD(clearCountText, Ref<Text>);
  FIELD(chara, Ref<RawImage>);                  // of a rare area
  RECORD_END
public:
  // A rare board hides until it opens.
  void Initialize(const RaidBoardMaster& master, const NetworkModel::ScoutMapBoard& board) {
    // Without a city master the clone keeps the position and the icon of its template.
    if (auto city = CityMaster::GetByPK(master.CityId)) {
      Host().SetAnchoredPosition(Vec2{city->PositionX, city->PositionY});
      ResourceManager::Instance().LoadTexture(*cityIcon, city->GetIconName());
    }
    chara->Host().SetActive(master.ShowIconFlg);
    if (master.ShowIconFlg) ResourceManager::Instance().LoadTexture(*chara, master.GetBoardImageName());
    // Nothing is set for ordinary boards: each city is a fresh clone, so it still has the
    // template's colour.
    if (master.RareFlg) boardNameBackImage->SetColor(rareBoardColor);
    boardName->SetText(master.BoardName);
    clearCountText->SetText(Format("{0}/{1}", board.clearCount, master.SquareNum));
    button->SetInteractable(board.canSelect);
    button->Clicked().Subscribe(*this,
      [id = master.BoardId] { SceneManager::Instance().LoadScene(Scene::ScoutBoard, std::make_shared<RaidBoardLoadParameter>(id)); });
    // Hidden only if the board is rare and cannot be chosen. An ordinary closed board stays
    // visible with a dead button, and a rare one appears as soon as canSelect is true.
    Host().SetActive(board.canSelect || !master.RareFlg);
  }
};

// A version, or one of its pages.
class RaidMapTab : public Component {
  COMPONENT(RaidMapTab, Component)
  FIELD(button, Ref<Button>);
  FIELD(label, Ref<Text>);
  FIELD(marks, std::vector<Ref<Object>>);       // new, cleared
  FIELD(lockButton, Ref<Button>);               // says how it opens
  RECORD_END
public:
  // Compared directly with the status number in the server's reply, so the values must not be
  // changed. Pages use only Locked or 0, and 0 shows neither lock nor mark.
  enum Status { Locked = 1, New = 2, Cleared = 3 };              // of versions
  void Initialize(std::string name, std::string description, int64_t status, std::function<void()> onTap) {
    // The tab is a clone of a template that LoadAsync has switched off, so it has to be switched
    // on here.
    Host().SetActive(true);
    label->SetText(std::move(name));
    marks[0]->SetActive(status == New);
    marks[1]->SetActive(status == Cleared);
    lockButton->Host().SetActive(status == Locked);
    lockButton->Clicked().Subscribe(*this, [description] { Forget(DevuPopupCreator::OkPopupAsync(description)); });
    button->Clicked().Subscribe(*this, std::move(onTap));
  }
  // The chosen tab is the one that cannot be tapped.
  void Select(bool isSelected) { button->SetInteractable(!isSelected); }
};

class ScoutSelectScene : public SceneBase {
  COMPONENT(ScoutSelectScene, SceneBase)
  FIELD(returner, Ref<NewReturner>);
  FIELD(map, Ref<Map::CityBackground>);
  FIELD(cityBase, Ref<RaidCity>);
  FIELD(versionBase, Ref<RaidMapTab>);
  FIELD(pageBase, Ref<RaidMapTab>);
  FIELD(raidGaugePresenter, Ref<ovo::Component::ItemBoostGaugePresenter>);
  FIELD(raidEventLogo, Ref<RawImage>);
  FIELD(eventTimer, Ref<ovo::Event::EventDeadlineTimer>);
  FIELD(ordinalNum, Ref<EventOrdinalNumber>);
  FIELD(eventTopReturner, Ref<EventTopReturner>);
  FIELD(raidRequestButton, Ref<Button>);
  FIELD(rareAreaAnimation, Ref<Object>);
  RECORD_END
  BgmID bgm() const override { return BgmID::Raid; }
  bool hasTriangles() const override { return false; }

  Task<> LoadAsync() override {
    // A remembered board goes before the map, and nothing of the map is loaded then.
    // RaidBoardScene forgets its board when it leaves, which is what lets the player arrive here.
    if (auto last = RaidBoardLoadParameter::LoadLastParameter()) co_return SceneManager::Instance().Redirect(Scene::ScoutBoard, last);
    reply = co_await Ask<NetworkModel::ResRaidMap>();
    co_await map->InitializeAsync("raid_map.jpg");
    co_await raidGaugePresenter->InitializeAsync(ItemID::RaidBoostItem);
    ShowEvent();
    returner->SetBackActionFix([] { ReturnTo(Scene::RaidTop); });
    raidRequestButton->Host().SetActive(reply.hasRaidRequest);
    raidRequestButton->Clicked().Subscribe(*this, [] { GoToBossList(RaidBossCategory::Help); });
    // The templates are hidden before the first clone is made; AddVersion, OpenVersion and
    // ShowPage copy them later.
    for (auto base : {&cityBase->Host(), &versionBase->Host(), &pageBase->Host()}) base->SetActive(false);
    for (auto& version : reply.versions) AddVersion(version);
    if (auto page = FirstPage()) ShowPage(*page);
  }
  void ShowEvent() {
    auto& event = EventDataStore::Instance();
    // The store may hold an event of another type or none. Then the logo's parent is hidden, while
    // the lines below still fill in their values.
    raidEventLogo->Host().Parent()->SetActive(event.EventType() == OpenEventType::Raid);         // else nothing is known of it
    eventTopReturner->Initialize(event.EventId(), OpenEventType::Raid);
    ResourceManager::Instance().LoadTexture(*raidEventLogo, Format("event_logo_{0:D3}.png", event.EventId()));
    ordinalNum->Render(event.EventOpenTimes());
    eventTimer->Initialize(event.EventEndTime().value_or(0));
    eventTimer->StartTimer();
  }
  void OnEntered() override { Forget(GreetAsync()); }

  // ---- pages

  // The one that was looked at last, as long as it is open.
  std::optional<int64_t> FirstPage() const {
    // The saved page counts only if it is in this reply and not locked. Otherwise the first page
    // of the first version is taken.
    auto saved = SaveManager::GetInt(SaveKey::RaidPageId, 0);
    for (auto& version : reply.versions)
      for (auto& page : version.pages)
        if (page.pageId == saved && !page.isLock) return saved;
    // Both lists are checked because front on an empty one is undefined; with no page at all the
    // map stays without cities.
    if (reply.versions.empty() || reply.versions.front().pages.empty()) return std::nullopt;
    return reply.versions.front().pages.front().pageId;
  }
  // The clone goes under the same parent as its template and so joins the other tabs.
  static Ref<RaidMapTab> AddTab(RaidMapTab& base) { return base.Host().Clone(base.Host().Parent())->Get<RaidMapTab>(); }
  void AddVersion(const NetworkModel::StoryVersion& version) {
    if (version.pages.empty()) return;
    auto master = RaidVersionMaster::GetByPK(version.versionId);
    auto first = RaidPageMaster::GetByPK(version.pages.front().pageId);
    auto tab = AddTab(*versionBase);
    // The tap handler keeps its own copy of the version. A single page is shown at once. With
    // several, page id 0 opens their tabs with none chosen, and the cities of the page shown
    // before stay until one is tapped.
    tab->Initialize(master ? master->VersionName : "", first ? first->Description : "", version.status, [this, version] {
      if (version.pages.size() == 1) ShowPage(version.pages.front().pageId);
      else OpenVersion(version.versionId, 0);
    });
    versions.emplace_back(version.versionId, tab);
  }
  // Its pages; none of them is marked before one is chosen.
  void OpenVersion(int64_t versionId, int64_t pageId) {
    for (auto& [id, tab] : versions) tab->Select(id == versionId);
    // The old page tabs go before the early return below, so that changing to a version with a
    // single page leaves none behind.
    for (auto& page : pages) page->Host().Destroy();
    pages.clear();
    auto version = std::ranges::find(reply.versions, versionId, &NetworkModel::StoryVersion::versionId);
    if (version == reply.versions.end() || version->pages.size() < 2) return;
    for (auto& page : version->pages) {
      auto master = RaidPageMaster::GetByPK(page.pageId);
      auto tab = AddTab(*pageBase);
      tab->Initialize(master ? master->PageName : "", master ? master->Description : "", page.isLock ? RaidMapTab::Locked : 0,
        [this, id = page.pageId] { ShowPage(id); });
      tab->Select(page.pageId == pageId);
      pages.push_back(tab);
    }
  }
  void ShowPage(int64_t pageId) {
    auto page = RaidPageMaster::GetByPK(pageId);
    if (!page) return;
    // Also called when the page was reached by its version's tab or from the saved id, so version
    // and page tabs agree with the cities in each case.
    OpenVersion(page->VersionId, pageId);
    SaveManager::SetInt(SaveKey::RaidPageId, page->PageId);
    for (auto& city : cities) city->Host().Destroy();
    cities.clear();
    std::vector<Vec2> open;
    for (auto& board : reply.scoutMapBoards) {
      auto master = RaidBoardMaster::GetByPK(board.boardId);
      // The reply lists the boards of all pages together; those of other pages, and those without
      // a master, are passed over.
      if (!master || master->PageId != pageId) continue;
      Ref city = cityBase->Host().Clone(cityBase->Host().Parent())->Get<RaidCity>();
      city->Initialize(*master, board);
      cities.push_back(city);
      // Read after Initialize, which moves the city to its place.
      if (board.canSelect) open.push_back(city->Host().AnchoredPosition());
    }
    // With exactly one open city the map turns to it. With none, or with two or more, there is no
    // single target and the default position is used.
    map->FocusCity(open.size() == 1 ? open.front() : Vec2());
  }

  // ---- what is new

  Task<> GreetAsync() {
    // Taken out of the session, so the animation plays once for the step that opened the area and
    // not on each visit.
    if (Session::Take(SessionKey::RaidOpenRareArea)) {
      // Limited to this block: input is free again before the popup below, which has to be tapped
      // away.
      InputBlock block;
      rareAreaAnimation->SetActive(true);
      co_await Delay(2.2f);
      rareAreaAnimation->SetActive(false);
    }
    // Without a saved value version 1 counts as known and is not announced. If 2 and 3 are both
    // new, this visit announces the first match in the list, say 2, and the next one finds 3,
    // since 3 > 2.
    auto known = SaveManager::GetInt(SaveKey::RaidVersionOpen, 1);
    auto fresh =
      std::ranges::find_if(reply.versions, [=](auto& version) { return version.status == RaidMapTab::New && version.versionId > known; });
    if (fresh == reply.versions.end()) co_return;
    // Saved before the popup is awaited, so leaving the game while it is open does not bring it
    // again.
    SaveManager::SetInt(SaveKey::RaidVersionOpen, static_cast<int32_t>(fresh->versionId));
    SaveManager::Save();
    auto master = RaidVersionMaster::GetByPK(fresh->versionId);
    co_await DevuPopupCreator::OkPopupAsync(MessageManager::GetMessage(MessageID::RaidVersionOpen, master ? master->VersionName : ""));
  }

  NetworkModel::ResRaidMap reply;
  // Tabs of versions, with their ids, stay as long as the scene; those of pages are rebuilt by
  // OpenVersion, and the cities by ShowPage.
  std::vector<std::pair<int64_t, Ref<RaidMapTab>>> versions;
  std::vector<Ref<RaidMapTab>> pages;
  std::vector<Ref<RaidCity>> cities;
};

}
