/*
 * Lets the player choose who comes along to a live and passes the choice on through LiveChoice.
 * LoadAsync fetches the guests, sorts them for the chosen song and fills the list. A tap fades the
 * other rows, then reaches Choose, which keeps the guest and loads the unit selection. In the
 * tutorial the first guest is taken without asking. LiveChoice must already hold the song, since
 * sorting, the music and the background all come from its chart.
 */
#include "GuestSelectScene.h"
#include "cards/CardTypeMaster.h"
#include "foundation/ButtonExtension.h"
#include "foundation/InputBlocker.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "live/stage/LiveChoice.h"
#include "net/SceneRequest.h"
#include "player/profile/PlayerInfoModel.h"
#include "net/TutorialManager.h"
#include "storage/Session.h"

// ---- a guest

int GuestModel::SuitingLeaders(MusicType musicType) const {
  auto suits = [musicType](auto& card) {
    // The card's type and the song's are different enumerations, so they are compared by name.
    // Empty places among the leaders don't count.
    return card && card->CardMaster() &&
      NameOf(ovo::CardTypeUtility::CardTypeIdToLiveCardType(static_cast<int64_t>(card->CardTypeModel().MainTypeModel.Type))) ==
      NameOf(musicType);
  };
  return static_cast<int>(std::ranges::count_if(LeaderCardList, suits));
}

void GuestModel::SetSession() const {
  // The choice is read, changed and kept as a whole, so the song and whatever else it holds
  // survive.
  auto choice = LiveChoice::Now();
  choice.Guest = profile;
  choice.Keep();
  Session::Set(SessionKey::IsShownFriendRequest, false);
}

// ---- a row

void GuestSelectScrollListNode::onCreate() {
  profileButton->Clicked().Subscribe(*this, [this] {
    auto item = Data<GuestSelectScrollListData>();
    if (!item || !item->GuestData.UserId()) return;              // nobody whom the server knows
    SceneManager::Instance().LoadScene(Scene::PlayerInfo, std::make_shared<PlayerInfoLoadParameter>(item->GuestData.UserId()));
  });
  // One handler for tap and long tap on each icon. It looks up the row's data when it runs,
  // because the node may show another guest by then.
  auto showSkills = [this] {
    if (auto item = Data<GuestSelectScrollListData>())
      LiveSkillPopup::CreateInstance(item->GuestData.LeaderCardList, item->MusicType, false);
  };
  for (auto& icon : icons) {
    auto button = icon->Get<Button>();
    button->Clicked().Subscribe(*this, showSkills);
    ButtonExtension::OnLongTapAsObservable(*button, 500).Subscribe(*this, showSkills);
  }
}

void GuestSelectScrollListNode::UpdateData() {
  auto item = Data<GuestSelectScrollListData>();
  if (!item) return;
  auto& guest = item->GuestData;
  guestName->SetText(guest.UserName());
  unitName->SetText(guest.UnitName());
  level->SetText(Format("Lv.{0,3}", guest.Level()));
  friendPointPlate->SetActive(guest.FriendPoint() != 0 && !LiveChoice::Now().Chart.IsLegacy());
  // 10 gives +10 and any other number +20. For 0 the text is set too, but its plate is hidden.
  friendPoint->SetText(guest.FriendPoint() == 10 ? "+10" : "+20");
  friendIcon->SetActive(guest.IsFriend);
  honors->SetData(guest.HonorInfoList());
  idol->Show(guest.LeaderCardList.empty() ? nullptr : guest.LeaderCardList.front().get());
  for (size_t i = 0; i < icons.size(); ++i) {
    // A guest with fewer leaders than there are icons gets null for the rest, which keeps the
    // index within the list.
    auto card = i < guest.LeaderCardList.size() ? guest.LeaderCardList[i] : nullptr;
    icons[i]->SetData(card, false, item->MusicType);
    auto type = card && card->CardMaster()
      ? NameOf(ovo::CardTypeUtility::CardTypeIdToLiveCardType(static_cast<int64_t>(card->CardTypeModel().MainTypeModel.Type)))
      : "";
    suits[i]->SetActive(type == NameOf(item->MusicType));
  }
}

// ---- the list

void GuestSelectScrollList::OnStart() {
  AddNodeTapEvent([this](int dataId) { Forget(ChooseAsync(dataId)); });
}
void GuestSelectScrollList::ResetNodeAlpha() {
  for (auto& node : NodeList())
    if (auto guest = dynamic_cast<GuestSelectScrollListNode*>(node.Get())) guest->ResetNodeAlpha();
}
Task<> GuestSelectScrollList::ChooseAsync(int dataId) {
  {
    // Holds off input until the last fade is over. The inner braces end the block before the tap
    // is published, so whoever hears of it isn't blocked.
    InputBlock block;
    std::vector<Task<>> fading;
    for (auto& node : NodeList())
      if (auto guest = dynamic_cast<GuestSelectScrollListNode*>(node.Get()); guest && guest->DataId != dataId)
        fading.push_back(guest->PlayFadeOutAnimationAsync());
    for (auto& fade : fading) co_await fade;
  }
  tapped.Publish(dataId);
}

// ---- the scene

GuestSelectScene::Guests GuestSelectScene::Sorted(const std::vector<NetworkModel::GuestProfileNetworkModel>& guests, MusicType musicType) {
  struct Place {
    int suiting;
    int64_t points;
    // Counts down from 0, as the sort is descending and std::ranges::sort doesn't keep equals in
    // order. With A (1 suiting, 10 points), B (2, 0) and C (1, 10) the keys are (1, 10, 0), (2, 0,
    // -1) and (1, 10, -2), which gives B, A, C.
    ptrdiff_t order;
    std::shared_ptr<GuestSelectScrollListData> data;
  };
  std::vector<Place> places;
  for (auto& guest : guests) {
    auto data = std::make_shared<GuestSelectScrollListData>(GuestModel(guest), musicType);
    places.push_back({data->GuestData.SuitingLeaders(musicType), guest.friendPoint, -std::ssize(places), data});
  }
  std::ranges::sort(places, std::greater(),
    [](auto& place) { return std::tuple(place.suiting, place.points, place.order); });      // equals as the server has them
  Guests sorted;
  for (auto& place : places) sorted.push_back(std::move(place.data));
  return sorted;
}

Task<> GuestSelectScene::LoadAsync() {
  auto chart = LiveChoice::WithSong().Chart;
  auto reply = co_await Ask<NetworkModel::ResLiveStageGuest>();
  chartBgmName = chart.BgmName();
  songBGFileName = chart.GetBGName();
  chartInfo->Render(chart);
  message->SetText(reply.message);
  // Somebody always comes along.
  if (reply.guestList.empty())
    if (auto usual = Json::Parse<NetworkModel::ResLiveStageGuest>(usualGuests)) reply.guestList = std::move(usual->guestList);
  guests = Sorted(reply.guestList, chart.Type());
  if (TutorialManager::Instance().InTutorial()) {          // who suits her first song comes along by herself
    // The guests are sorted by now, so the front one has the most suiting leaders. The list below
    // isn't filled on this path.
    guests.front()->GuestData.SetSession();
    co_return SceneManager::Instance().Redirect(Scene::LiveStageUnitSelect);
  }
  list->MakeList(guests);
  list->OnTapNode().Subscribe(*this, [this](int index) { Choose(index); });
}

void GuestSelectScene::Choose(int index) {
  // The index is the tapped row's place in guests, so the list must be made from that same vector,
  // in the same order.
  guests[index]->GuestData.SetSession();
  // If the next scene doesn't load, the faded rows have to come back. The list is captured by
  // itself and tested, as it may be gone when this runs.
  SceneManager::Instance().OnAbortLoad([list = list] {
    if (list) list->ResetNodeAlpha();
  });
  SceneManager::Instance().LoadScene(Scene::LiveStageUnitSelect);
}

DEFINE_COMPONENT(GuestSelectScrollListNode)
DEFINE_COMPONENT(GuestSelectScrollList)
DEFINE_COMPONENT(GuestSelectScene)
