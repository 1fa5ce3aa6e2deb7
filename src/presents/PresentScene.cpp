// What has been sent to the player: to be received, and cards also to be sold unseen.
#include "PresentDestination.h"
#include "PresentViews.h"
#include "cards/detail/CardDetailPopup.h"
#include "device/analytics/AttributionUseCase.h"
#include "foundation/SceneManager.h"
#include "foundation/text/NumberExtension.h"
#include "idols/CardSellConfirmPopup.h"
#include "net/SceneRequest.h"
#include "player/Player.h"
#include "player/RewardPopups.h"
#include "storage/Session.h"
#include "storage/SystemConfigMaster.h"
#include "ui/lists/GridScrollList.h"
#include "ui/lists/ListManagerBase.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/skin/Badge.h"
#include "ui/widgets/ClearMessage.h"
#include "ui/widgets/TabListSceneBase.h"

namespace Presents {

// Found again by the next visit.
struct BoxStatus {
  PresentBoxSceneType Box = PresentBoxSceneType::Normal;
  PresentBoxCategory Tab = PresentBoxCategory::All;
  // One for each box, by the number of the box.
  std::array<bool, 2> IsAsc{};
  int64_t DormitoryId = 0;                      // where cards go; 0: the main roster
};
// That the key exists at all is what tells a later visit from the first one.
const Session::Key<BoxStatus> lastStatus{"PresentBoxStatus"};

// LoadAsync fills both boxes. Changing tab, box, order or filter leads to Show, which lists anew
// and then calls Render for everything around the list. Changes that touch only the selection go
// straight to RenderSelection. The presents are shared between the boxes and the list, so their
// selection marks are the single record of what is chosen.
class PresentScene : public TabListSceneBase {
  COMPONENT(PresentScene, TabListSceneBase)
  FIELD(list, Ref<GridScrollList>);
  FIELD(alert, Ref<TextAlert>);
  FIELD(info, Ref<PresentInfo>);
  FIELD(titleText, Ref<Text>);
  FIELD(attentionText, Ref<Text>);
  FIELD(boxTabs, std::vector<Ref<Toggle>>);
  FIELD(interimNotify, Ref<Text>);
  FIELD(presentNumText, Ref<Text>);
  FIELD(order, Ref<Button>);
  FIELD(orderText, Ref<Text>);
  FIELD(otherFilter, Ref<Button>);
  FIELD(otherFilterText, Ref<Text>);
  FIELD(cardSortFilter, Ref<PresentSortFilter>);
  FIELD(destination, Ref<PresentDestination>);
  FIELD(selectAllButton, Ref<SelectAllButton>);
  FIELD(selectedNumText, Ref<Text>);
  FIELD(receive, Ref<Button>);
  FIELD(receiveAll, Ref<Button>);               // in its place while nothing is selected
  FIELD(sell, Ref<Button>);
  RECORD_END
public:
  // Open to PresentNode, which calls it when the time of a present runs out.
  void RenderSelection();

private:
  bool hasCover() const override { return true; }
  Task<> LoadAsync() override;
  void Activate(TabListMenuNode& node) override;
  void Subscribe();

  PresentBox& BoxOf(PresentBoxSceneType type) { return boxes[static_cast<size_t>(type)]; }
  PresentBox& Box() { return BoxOf(status.Box); }
  bool IsSale() const { return status.Tab == PresentBoxCategory::Sell; }
  void ChangeBox(PresentBoxSceneType type);
  void Show(int first = 0);                     // from that one on
  int FirstSeen() const;
  void Render();
  void RenderSorting();
  // Has to follow each change of the status, or the next visit finds the old one.
  void Keep() { Session::Set(lastStatus, status); }

  std::string WhyNot(const PresentListData& present);
  void Tap(int index);
  void ShowDetail(int index);
  void SelectAll(bool isSelect);
  void SelectWhatFits(const PresentBox::Items& presents);       // the first ones first
  PresentBox::Items Selected() const;           // of those that are seen

  void Receive(bool isAll = false);
  void ReceiveAll();
  Task<> SendAsync(bool isSale, bool isAll = false);
  void Update(const NetworkModel::ResPresentResult& reply);
  Task<> SellAsync();
  Task<> FilterOthersAsync();
  Task<> ChangeDestinationAsync();

  // BoxOf uses the type as the index, so the order here must match the numbers of
  // PresentBoxSceneType.
  std::array<PresentBox, 2> boxes{PresentBox(PresentBoxSceneType::Normal), PresentBox(PresentBoxSceneType::Interim)};
  BoxStatus status;
  // The indices that the list reports count in this one, so its order must not change without a
  // new MakeList.
  PresentBox::Items shown;
};

// A node may be given another present later. What belongs to the present is set in Bind, what can
// change while it is shown is set on each update.
class PresentNode : public ScrollListNodeBase {
  COMPONENT(PresentNode, ScrollListNodeBase)
  FIELD(icon, Ref<RewardIconWithAmount>);
  FIELD(selectCovers, std::vector<Ref<Object>>);
  FIELD(nameText, Ref<Text>);                    // gives way to the time that is left
  FIELD(timer, Ref<InterimPresentTimer>);
  RECORD_END
  void UpdateData() override {
    auto present = Data<PresentListData>();
    if (!present) return;
    // RenderSelection updates all nodes at every tap. Binding only when the present is another one
    // keeps the timer from starting over each time.
    if (bound.get() != present) Bind(*present);
    icon->SetGrayOut(present->IsExpired());
    for (auto& cover : selectCovers) cover->SetActive(present->IsChosen());
  }
  void Bind(const PresentListData& present) {
    // Holding the present keeps its address taken, so a later one cannot be mistaken for it in the
    // comparison above.
    bound = present.shared_from_this();
    icon->SetData(present.Reward);
    nameText->SetText(present.Reward.Name());
    nameText->Host().SetActive(!present.Deadline);
    // The timer may still be running for the present that the node showed before.
    timer->StopTime();
    timer->Host().SetActive(present.Deadline.has_value());
    if (!present.Deadline) return;
    // One whose time was up before needs no word of it.
    std::function<void()> onFinish = [this] { GetAbove<PresentScene>()->RenderSelection(); };
    timer->SetLimit(*present.Deadline - Orrery::Common::Utility::GetUnixTime(), present.IsExpired() ? nullptr : onFinish);
  }
  std::shared_ptr<const IListData> bound;       // not its id: each box has its own numbers
};

// ---- what is seen

Task<> PresentScene::LoadAsync() {
  // Must be asked before Keep below creates the key.
  bool isFirstVisit = !Session::HasKey(lastStatus);
  status = Session::GetValue(lastStatus);
  // A visit never begins in the sell tab.
  if (IsSale()) status.Tab = PresentBoxCategory::All;
  auto reply = co_await Ask<NetworkModel::ResPresentBox>({.destinationDormitoryId = status.DormitoryId});
  auto rooms = (co_await Ask<NetworkModel::ResDormitoryList>()).dormitoryInfoList;
  // The server's answer goes before the remembered dormitory. Initialize may drop either to the
  // main roster, so the id is read back on the next line.
  destination->Initialize({rooms.begin(), rooms.end()}, reply.dormitoryInfo ? reply.dormitoryInfo->userDormitoryId : status.DormitoryId);
  status.DormitoryId = destination->DormitoryId();
  if (reply.userStatus) Player::Instance().CopyUserStatus(*reply.userStatus);
  BoxOf(PresentBoxSceneType::Normal).Add(reply.userPresentList);
  BoxOf(PresentBoxSceneType::Interim).Add(reply.interimPresentList);
  for (size_t i = 0; i < boxes.size(); ++i) boxes[i].IsAsc = status.IsAsc[i];
  // An empty interim box is never opened. One with something in it opens on the first visit, while
  // later visits return to the box that was last open.
  if (reply.interimPresentList.empty()) status.Box = PresentBoxSceneType::Normal;
  else if (isFirstVisit) status.Box = PresentBoxSceneType::Interim;
  Keep();
  info->Initialize();
  Subscribe();
  // The number of the tab is its place in the menu, and Activate turns it back the same way.
  co_await initialize(Row(4, std::make_shared<TabListMenuData>()), static_cast<int>(status.Tab));
}

void PresentScene::Subscribe() {
  list->AddNodeTapEvent([this](int index) { Tap(index); });
  list->context().OnLongTapped.Add([this](int index) { ShowDetail(index); });
  for (size_t i = 0; i < boxTabs.size(); ++i)
    boxTabs[i]->onValueChanged.Add(*this, [this, i](bool isOn) {
      // A switch between the boxes also turns the other toggle off, which must not change the box
      // again.
      if (isOn) ChangeBox(static_cast<PresentBoxSceneType>(i));
    });
  order->Clicked().Subscribe(*this, [this] {
    // Flips the order of this box and remembers it in one step. It has to come before Show, which
    // sorts by it.
    status.IsAsc[static_cast<size_t>(status.Box)] = Box().IsAsc ^= true;
    Keep();
    Show();
  });
  otherFilter->Clicked().Subscribe(*this, [this] { Forget(FilterOthersAsync()); });
  cardSortFilter->OnFilterChanged().Subscribe(*this, [this] { Show(); });
  selectAllButton->OnClickedSelectAllButton().Subscribe(*this, [this](bool isSelect) { SelectAll(isSelect); });
  receive->Clicked().Subscribe(*this, [this] { Receive(); });
  receiveAll->Clicked().Subscribe(*this, [this] { ReceiveAll(); });
  sell->Clicked().Subscribe(*this, [this] { Forget(SellAsync()); });
  destination->onChosen = [this] { return ChangeDestinationAsync(); };
}

void PresentScene::Activate(TabListMenuNode& node) {
  TabListSceneBase::Activate(node);
  auto tab = static_cast<PresentBoxCategory>(node.Index);
  // IsSale still speaks of the old tab here, so the status is changed only afterwards. The
  // selection is dropped on the way into or out of selling, since selling does not check for room.
  // Between the other tabs it stays.
  if (IsSale() != (tab == PresentBoxCategory::Sell)) Box().DeselectAll();
  status.Tab = tab;
  Keep();
  Show();
}

void PresentScene::ChangeBox(PresentBoxSceneType type) {
  // Comes before the change, because Box follows the status. A request names a single box, so
  // nothing may stay chosen in the one that is left.
  Box().DeselectAll();
  status.Box = type;
  Keep();
  Show();
}

// Builds the list from the box again. Whatever changes the content, the order or the filter must
// end here, or the list and its indices show the old state.
void PresentScene::Show(int first) {
  info->Hide();
  shown = Box().Listed(status.Tab);
  auto warning = MessageManager::GetMessage(MessageID::NoPresentWarning);
  if (Box().IsFiltered(status.Tab)) warning += "\n" + MessageManager::GetMessage(MessageID::FilterOnOffConfirm);
  list->SetNoElementsMessage(warning);
  list->MakeList(shown, first);
  Render();
}

// The lowest index among the nodes whose bottom edge is still below the top of the view. A node
// 100 high at -200 ends at 300: it counts while the list is scrolled to 250, but no longer at 300.
// Without such a node the answer is the size of the list.
int PresentScene::FirstSeen() const {
  int first = static_cast<int>(shown.size());
  for (auto& node : list->NodeList())
    if (node->Host().Size().y - node->Host().AnchoredPosition().y > list->RectPosition()) first = std::min(first, node->DataId);
  return first;
}

void PresentScene::Render() {
  bool isInterim = Box().IsInterim;
  titleText->SetText(MessageManager::GetMessage(isInterim ? MessageID::InterimPresentBoxTitle : MessageID::ButtonLabelPresentBox) +
    (IsSale() ? MessageManager::GetMessage(MessageID::PresentBoxSellModeTitle) : ""));
  attentionText->SetText(MessageManager::GetMessage(IsSale() ? MessageID::PresentBoxSellModeAttention
      : isInterim                                            ? MessageID::InterimPresentBoxAttention
                                                             : MessageID::PresentBoxAttention));
  auto waiting = BoxOf(PresentBoxSceneType::Interim).Count();
  // Set silently, as an event from here would lead through ChangeBox and Show back into Render.
  boxTabs[0]->SetSilently(!isInterim);
  boxTabs[1]->SetSilently(isInterim);
  // The interim toggle stays usable while its own box is open, even after the last present has
  // left it.
  boxTabs[1]->SetInteractable(isInterim || waiting > 0);
  ShowInBadge(*interimNotify, isInterim ? 0 : waiting);
  auto most = GetValue(ConfigDefinition::MaxPresentNum);
  // The interim box shows only its number. The normal one is coloured from the limit on, so 100 of
  // 100 already stands out.
  presentNumText->SetText(isInterim
      ? std::to_string(waiting)
      : NumberExtension::ToStringWithColorTag(Box().Count(), Box().Count() >= most, OvoColor::TextOwnNumOverflow) + "/" +
        std::to_string(most));

  destination->Render(!IsSale());
  sell->Host().SetActive(IsSale());
  RenderSorting();
  RenderSelection();
}

void PresentScene::RenderSorting() {
  auto& box = Box();
  bool isCards = IsSale() || status.Tab == PresentBoxCategory::Card;
  // Card tabs bring their own sorting, so the button for the order by date shows only on the other
  // two.
  cardSortFilter->Host().SetActive(isCards);
  if (isCards) cardSortFilter->Show(IsSale() ? box.Sale : box.Cards);
  order->Host().SetActive(!isCards);
  // Ascending means the nearest deadline first in the interim box, but the oldest present first in
  // the normal one.
  orderText->SetText(box.IsInterim ? (box.IsAsc ? "期限近い順" : "期限遠い順") : box.IsAsc ? "古い順" : "新しい順");
  otherFilter->Host().SetActive(status.Tab == PresentBoxCategory::Other);
  otherFilter->Select(!box.Others.IsDefault());
  otherFilterText->SetText(box.Others.CurrentStateText());
}

Task<> PresentScene::FilterOthersAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<PresentOtherFilterPopup>();
  auto& filter = Box().Others;
  popup->Edit(filter, {&filter.Kinds.Options, &filter.Items.Options}, SortFilterTab::Filter);
  if (co_await popup->ShowAndWaitHidePopupAsync()) Show();
}

// ---- what is selected

PresentBox::Items PresentScene::Selected() const {
  // Presents chosen on another tab are left out, and so they are neither sent nor sold from here.
  PresentBox::Items selected;
  std::ranges::copy_if(shown, std::back_inserter(selected), [](auto& present) { return present->IsChosen(); });
  return selected;
}

void PresentScene::RenderSelection() {
  auto selected = Selected();
  // The number covers the whole box, while the buttons below follow only what is seen. Three
  // chosen under the cards still count as 3 under the others, where the button for receiving
  // everything is offered.
  selectedNumText->SetText(std::to_string(Box().SelectedNum()) + "/" + std::to_string(PresentBox::SelectableNum()));
  selectAllButton->SetStateToCheck(selected.empty() || selected.size() < shown.size());
  selectAllButton->Host().Get<Button>()->SetInteractable(!shown.empty());
  receive->SetInteractable(!selected.empty());
  // For an empty list all_of is true, so the plain button stays in view, and it cannot be pressed.
  bool isAll = selected.empty() && !IsSale() && !std::ranges::all_of(shown, [](auto& present) { return present->IsExpired(); });
  receive->Host().SetActive(!isAll);
  receiveAll->Host().SetActive(isAll);
  sell->SetInteractable(!selected.empty());
  list->UpdateAllNode();
}

// What keeps it from being chosen.
std::string PresentScene::WhyNot(const PresentListData& present) {
  // Called after HasRoomFor has refused. In a sale the number selected is the only possible
  // reason, otherwise it is checked first, and what remains is the limit on owning.
  if (IsSale() || Box().SelectedNum() >= PresentBox::SelectableNum())
    return MessageManager::GetMessage(MessageID::PresentBoxSellSelectFull);
  return MessageManager::GetMessage("OwnedMost"_text, present.IsIdol() ? "アイドル" : present.Reward.Name());
}

void PresentScene::Tap(int index) {
  auto& present = *shown.at(index);
  if (present.IsExpired()) return;
  if (present.IsSelected) info->Hide();
  else info->Show(present.Reward.Name(), present.Message);
  // A chosen present can always be given back. HasRoomFor is asked only for one not yet chosen,
  // because it would count a chosen one twice.
  if (present.IsSelected || Box().HasRoomFor(present, status.Tab, destination->Chosen())) present.IsSelected ^= true;
  else if (auto node = list->FindNode(index)) alert->Show(WhyNot(present), node->Host());
  RenderSelection();
}

// A card's page leafs through all cards that are listed.
void PresentScene::ShowDetail(int index) {
  auto& held = shown.at(index);
  if (!held->Card) return Forget(RewardDetailPopupUseCase::ShowAsync(held->Reward));
  Popup::CardDetailPopup::Cards cards;
  int first = 0;
  for (auto& present : shown) {
    // The index has to count cards only. In a list of an item and two cards, holding the last one
    // gives 1, not 2.
    if (present == held) first = static_cast<int>(cards.size());
    if (present->Card) cards.emplace_back(*present->Card, present->SparkleTime, present->CardLevel);
  }
  Popup::CardDetailPopup::Open(std::move(cards), first, {.CannotMoveScene = true});
}

void PresentScene::SelectAll(bool isSelect) {
  info->Hide();
  if (isSelect) SelectWhatFits(shown);
  else
    for (auto& present : shown) present->IsSelected = false;
  RenderSelection();
  // Has to come after RenderSelection, which sets the same button by comparing the numbers.
  selectAllButton->SetStateToCheck(!isSelect || Box().SelectedNum() == 0);  // also when not all of them could be
}

void PresentScene::SelectWhatFits(const PresentBox::Items& presents) {
  auto place = destination->Chosen();
  // Each one taken counts against the next, so the order of the list decides who gets the last
  // places. Those already chosen keep theirs.
  for (auto& present : presents)
    if (!present->IsChosen() && !present->IsExpired()) present->IsSelected = Box().HasRoomFor(*present, status.Tab, place);
}

// ---- receiving and selling

void PresentScene::Receive(bool isAll) {
  AttributionUseCase::SendMyPage("PresentGet");
  Forget(SendAsync(false, isAll));
}

// Not all of them may fit: what would be gone first comes first, however they are listed.
void PresentScene::ReceiveAll() {
  // A copy is sorted, as the list's indices still refer to the order of the original.
  auto soonest = shown;
  // Presents without a deadline are equal to each other, so the stable sort leaves them in the
  // order of the list.
  std::ranges::stable_sort(soonest, {}, [](auto& present) { return present->Deadline; });
  SelectWhatFits(soonest);
  RenderSelection();
  // Presents chosen by now are sent. If not even one could be chosen, the reason given is that of
  // the first in the list.
  if (!Selected().empty()) Receive(true);
  else if (!shown.empty()) alert->Show(WhyNot(*shown.front()), receiveAll->Host());
}

// Sends what is chosen on this tab, then brings the boxes and the list up to date. Selling ends
// there, receiving goes on to show the rewards.
Task<> PresentScene::SendAsync(bool isSale, bool isAll) {
  info->Hide();
  // These pointers keep the presents alive after Update has taken them out of the box, as their
  // rewards are still to be shown.
  auto chosen = Selected();
  // The latest ids of both boxes go along, whichever is open, since the reply can bring additions
  // to either.
  NetworkModel::ReqPresentResult asked{.latestUserPresentId = BoxOf(PresentBoxSceneType::Normal).LatestUserPresentId(),
    .latestInterimUserPresentId = BoxOf(PresentBoxSceneType::Interim).LatestUserPresentId(),
    .sceneType = static_cast<int32_t>(status.Box),
    .cardDestinationId = status.DormitoryId,
    .sellFlg = isSale};
  for (auto& present : chosen) asked.userPresentId.push_back(present->UserPresentId);
  auto [isError, reply] =
    co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResPresentResult>(asked)->ConnectAsync();
  // After an error nothing has been touched yet: the presents are still chosen and can be sent
  // again.
  if (isError || !reply) co_return;
  if (reply->acquisition) {
    reply->acquisition->ReceiveData();
    // The dormitory must know its new cards before Show and the count of what is left ask it for
    // room.
    destination->Receive(std::ssize(reply->acquisition->dormitoryUserCardList));
  }
  // Has to be read before Show, which replaces the list that it measures.
  int first = FirstSeen();
  // What the server did not take goes back to unselected along with the rest.
  Box().DeselectAll();
  Update(*reply);
  Show(first);
  if (isSale) co_return;

  std::vector<RewardData> received;
  // Only what the server confirms is shown: of three asked for and two in its answer, two rewards
  // appear.
  for (auto& present : chosen)
    if (std::ranges::count(reply->userPresentIdList, present->UserPresentId)) received.push_back(present->Reward);
  // A message from the server goes before the usual one.
  if (!received.empty() && reply->resultMessage.empty()) reply->resultMessage = MessageManager::GetMessage("PresentReceived"_text);
  // Who wanted everything is told of what she has no room for.
  auto left = std::ranges::count_if(
    shown, [this](auto& present) { return !present->IsExpired() && !Box().HasRoomFor(*present, status.Tab, destination->Chosen()); });
  // Nothing is chosen at this point, so the number counts the presents that would not fit even
  // alone.
  if (isAll && left > 0) reply->resultMessage += "\n" + MessageManager::GetMessage("PresentsStay"_text, left);
  co_await AcquiredRewardsPopup::ShowAndWaitHideAsync(received, MessageManager::GetMessage(MessageID::ReceiveResult), reply->resultMessage);
}

// What left the box, what moved up from the other one, and what has come meanwhile.
void PresentScene::Update(const NetworkModel::ResPresentResult& reply) {
  auto& normal = BoxOf(PresentBoxSceneType::Normal);
  auto& interim = BoxOf(PresentBoxSceneType::Interim);
  Box().Remove(reply.userPresentIdList);
  std::vector<int64_t> moved;
  // A present that moves has an id in each box: this one takes it out of the interim box, and Add
  // stores it in the normal one under the other.
  for (auto& present : reply.movedPresentList) moved.push_back(present.interimUserPresentId);
  interim.Remove(moved);
  normal.Add(reply.movedPresentList);
  normal.Add(reply.additionalPresentList);
  interim.Add(reply.additionalInterimPresentList);
}

static Task<> SayProtectedAsync() {
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  popup->AddText(MessageID::SellAutoLockRarityError);
  popup->AddDevuButton(MessageID::ButtonLabelOption, {.buttonType = DevuPopup::ButtonType::Primary});
  if (co_await popup->ShowAndWaitHidePopupAsync() == DevuPopup::ButtonType::Primary) SceneManager::Instance().LoadScene(Scene::Option);
}

Task<> PresentScene::SellAsync() {
  // Presents with the same card are added up: one with 1 and one with 2 become a single entry of
  // 3. The sell tab lists only presents with a card, so no key is null.
  Engine::OrderedMap<const CardMaster*, int64_t> counts;
  for (auto& present : Selected()) counts[present->Card] += present->Reward.Num;
  // A single protected card stops the whole sale before the popup opens, and the selection stays
  // as it was.
  for (auto& [card, count] : counts)
    if (ovo::CardUtility::IsAutoLock(card->CardId)) co_return co_await SayProtectedAsync();
  auto popup = co_await PopupCreator::CreatePopupAsync<CardSellConfirmPopup>();
  popup->SetData(CardSellConfirmPopupViewModel(counts));
  // Without a confirmation nothing is sent, and the cards stay chosen.
  if (co_await popup->ShowAndWaitHidePopupAsync()) co_await SendAsync(true);
}

// What has no room in the new place is no longer chosen.
Task<> PresentScene::ChangeDestinationAsync() {
  // Later requests take the destination from the status, so it must follow the player's choice
  // first.
  status.DormitoryId = destination->DormitoryId();
  Keep();
  // Selling takes no place, so its selection is left alone.
  bool isTrimmed = !IsSale() && Box().Trim(shown, status.Tab, destination->Chosen());
  // Drawn before the warning, so the player already sees behind it what is still chosen.
  Render();
  if (isTrimmed) co_await DevuPopupCreator::OkPopupAsync(MessageID::CardDestinationChangeWarning);
}

}
