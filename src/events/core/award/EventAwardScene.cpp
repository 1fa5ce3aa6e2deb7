/*
 * Runs the award screen: it loads the player's status for an event, builds the categories of both
 * tabs from it and shows the list of the chosen one. A tap on a tab or category goes through
 * Select, which resets the paging option and starts UpdateAsync; that fetches a list and hands it
 * to Show. Paging and jumping go through TurnToAsync instead, which replaces the list only once a
 * new one has come. The members current, option and shown tie these steps together. On the way to
 * a profile they are packed into the back parameter, from which LoadAsync restores the place.
 */
#include "EventAwardScene.h"
#include "EventAwardPopups.h"
#include "cards/ProfilePotential.h"
#include "foundation/SceneManager.h"
#include "foundation/text/StringExtension.h"
#include "net/SceneRequest.h"
#include "player/profile/PlayerInfoModel.h"
#include "ui/popups/PopupCreator.h"

namespace ovo::Event {

// ---- rows

void RankImage::SetRankImage(int64_t rank) {
  // The number of colours decides who wears a crown. With three of them rank 3 takes
  // crownColors[2], while rank 4 gets the suffix. Rank 0 is no place and reads "-".
  bool isTop = rank >= 1 && rank <= std::ssize(crownColors);
  crown->Host().SetActive(isTop);
  if (isTop) crown->SetColor(crownColors[rank - 1]);
  suffix->SetActive(!isTop);
  rankText->SetText(rank < 1 ? "-" : std::to_string(rank));
}

void UserRankingNodeView::UpdateData() {
  auto row = Data<UserRankingListData>();
  if (!row) return;
  auto& user = row->Participant;
  rank->SetRankImage(user.rank);
  if (auto card = CardMaster::GetOrDefault(user.profileCardId)) profileCard->SetData(card, ProfilePotential(*card, user));
  else profileCard->Clear();
  userName->SetText(user.userName);
  level->SetText(MessageManager::GetMessage(MessageID::UserLevel, user.level));
  score->SetText(row->ScoreLabel);
  updateTime->SetText(user.updateTime);
  honorPanel->SetData(user.honorInfoList);
  // S is 1, so the badge appears from 2 (A) on and stays hidden for 0 and 1.
  idolClass->SetActive(user.idolClass > static_cast<int64_t>(IdolClass::S));
  idolClassText->SetText(NameOf(static_cast<IdolClass>(user.idolClass)));
  mine->SetActive(user.userId == Player::Instance().UserStatus.userId);
}

// One copy of the template for each item, in their order.
template<class View, class Items, class Fill> static void ShowEach(
  std::vector<Ref<View>>& views, View& base, const Items& items, Fill fill) {
  // The template only serves for cloning and stays hidden. Views are added but never removed:
  // after a row with 3 items, one with 1 item hides the other two copies and a later row uses them
  // again. Clones are switched on explicitly below.
  base.Host().SetActive(false);
  while (views.size() < items.size()) views.push_back(base.Host().Clone(base.Host().Parent())->template Get<View>());
  for (size_t i = 0; i < views.size(); ++i) {
    views[i]->Host().SetActive(i < items.size());
    if (i < items.size()) fill(*views[i], items[i]);
  }
}

void EventRankingRewardNodeView::UpdateData() {
  auto row = Data<EventRankingRewardListData>();
  if (!row) return;
  auto& reward = row->Reward;
  // A reward tied to an idol class shows the class in place of the range of ranks.
  rankAreaText->SetText(
    reward.idolClass > 0 ? "クラス" + std::string(NameOf(static_cast<IdolClass>(reward.idolClass))) : row->RankAreaLabel);
  currentBorderText->SetText(row->BorderLabel);
  ShowEach(
    honorRewardViewList, *honorRewardBase, reward.honorInfoList, [](auto& view, auto& honor) { view.SetData(HonorInfoModel(honor)); });
  ShowEach(rewardItemViewList, *rewardItemNodeBase, reward.eventRewardItemList, [](auto& view, auto& item) {
    view.SetData(RewardData(item), StringExtension::IsNullOrWhiteSpace(item.description) ? "" : "\n" + item.description);
  });
  // The node may have served a row with more or fewer rewards, so all three heights are set anew
  // from the present row.
  honorsParent->SetHeight(row->HonorInfoSize());
  rewardItemsParent->SetHeight(row->RewardInfoSize());
  Host().SetHeight(row->NodeSize());
}

void EventRewardNodeView::UpdateData() {
  auto row = Data<EventRewardListData>();
  if (!row) return;
  reward->SetData(row->RewardData);
  requiredScore->SetText(row->RequiredScoreString);
  achieved->SetActive(row->IsAchieved);
}

// ---- the screen

void EventStatusView::Render(EventStanding* standing) {
  // An empty TopLabel hides the panel although a standing exists, as for RareBossInfo.
  Host().SetActive(standing && !standing->TopLabel.empty());
  if (!standing) return;
  topLabelText->SetText(standing->TopLabel);
  topValueText->SetText(standing->Current().TopValue);
  bottomLabelText->SetText(standing->BottomLabel);
  bottomValueText->SetText(standing->Current().BottomValue);
}

// The order matters: the request needs the event from the parameter, the categories need the
// status, and the selection must stand before UpdateAsync fetches for it.
Task<> EventAwardScene::LoadAsync() {
  auto given = SceneManager::Instance().LoadParameter<EventAwardSceneLoadParameter>();
  if (!given || given->EventType == OpenEventType::None) throw std::runtime_error("the awards were opened without an event");
  parameter = *given;
  auto reply = co_await Ask<NetworkModel::ResEventStatus>({.eventId = parameter.EventId});
  auto& back = parameter.BackFrom;
  // Coming back reuses the status from before the profile was opened, because its standings
  // remember which song or boss was selected. The categories are still built from the new reply.
  status = back ? back->PlayerEventStatus : std::make_shared<EventStatusModel>(reply);
  using enum EventAwardSceneType;
  categories = {MakeCategories(Rewards, reply.rewardCategories, parameter.EventId, status),
    MakeCategories(Ranking, reply.rankingCategories, parameter.EventId, status)};

  auto& all = categories[static_cast<size_t>(back ? back->Tab : parameter.SceneType)];
  auto first = !back ? all.begin() : std::ranges::find(all, back->Category, [](auto& category) { return category->Kind.Number; });
  // An empty tab, or a category that is no longer there, leaves current null; the screen then
  // shows the message instead of a list.
  if (first != all.end()) (current = *first)->IsSelected = true;
  // Has to be set before UpdateAsync passes option to the fetch. The next Select clears it again.
  if (back) option.PickupUserId = back->UserId;
  Listen();
  ShowTab(parameter.SceneType);
  co_await UpdateAsync();
}

void EventAwardScene::Listen() {
  for (size_t i = 0; i < tabs.size(); ++i) {
    auto tab = static_cast<EventAwardSceneType>(i);
    tabs[i]->SetSilently(tab == parameter.SceneType);
    tabs[i]->onValueChanged.Add(*this, [this, tab](bool isOn) {
      // The toggle that goes off is ignored, so a change of tab selects once, through the one that
      // goes on.
      if (!isOn) return;
      ShowTab(tab);
      auto& all = categories[static_cast<size_t>(tab)];
      // A tab without categories leaves the former category current.
      if (!all.empty()) Select(all.front());
    });
  }
  // The list hands out a plain pointer; shared_from_this turns it back into shared ownership for
  // current. The cast holds because ShowTab fills this list with award categories alone.
  categoryList->OnSelectTab().Subscribe(
    *this, [this](ISceneTabListData* tab) { Select(std::static_pointer_cast<EventAwardCategoryModel>(tab->shared_from_this())); });
  selectButton->Clicked().Subscribe(*this, [this] { Forget(SelectTargetAsync()); });
  // Page is called at the time of the click, so it counts from the option that Show stored last.
  previousButton->Clicked().Subscribe(*this, [this] { Forget(TurnToAsync(option.Page(-1))); });
  nextButton->Clicked().Subscribe(*this, [this] { Forget(TurnToAsync(option.Page(1))); });
  jumpFilterButton->Clicked().Subscribe(*this, [this] { Forget(JumpAsync()); });
  auto& players = *lists[static_cast<size_t>(EventAwardScrollListModel::Type::UserRanking)];
  players.AddNodeTapEvent(
    [this, &players](int index) { GoToProfile(dynamic_cast<UserRankingListData&>(players.ListData()[index]).Participant.userId); });
}

void EventAwardScene::ShowTab(EventAwardSceneType tab) {
  // Kept in the parameter because GoToProfile copies it for the way back.
  parameter.SceneType = tab;
  categoryList->MakeList(categories[static_cast<size_t>(tab)]);
}

void EventAwardScene::Select(std::shared_ptr<EventAwardCategoryModel> category) {
  // Cleared before the new one is set, so choosing the current category again still ends with it
  // selected.
  if (current) current->IsSelected = false;
  current = std::move(category);
  current->IsSelected = true;
  // Page and player belong to the category being left.
  option = {};
  categoryList->UpdateAllNode();
  Forget(UpdateAsync());
}

void EventAwardScene::UpdateView() {
  auto standing = current ? current->Standing() : nullptr;
  auto label = standing ? standing->SelectButtonLabel() : "";
  headerText->SetText(current ? current->HeaderLabel() : "");
  statusView->Render(standing);
  selectButton->Host().SetActive(!label.empty());
  // With a single entry the button may still show FixedLabel, but then it only informs and can't
  // be pressed.
  selectButton->SetInteractable(standing && standing->IsExistsMultiple());
  selectText->SetText(label);
}

void EventAwardScene::Show(List list) {
  shown = std::move(list);
  bool isEmpty = !shown || shown->DataList.IsEmpty();
  // When there is nothing to show, the type is one past the last index. With 3 lists it is 3,
  // which equals none of 0 to 2, so the loop hides them all.
  auto type = isEmpty ? lists.size() : static_cast<size_t>(shown->ScrollListType);
  for (size_t i = 0; i < lists.size(); ++i) lists[i]->Host().SetActive(i == type);
  noListMessage->SetActive(isEmpty);
  bool isOfPlayers = !isEmpty && shown->ScrollListType == EventAwardScrollListModel::Type::UserRanking;
  pageView->SetActive(isOfPlayers);
  if (isOfPlayers) {
    // Takes over the option that came with the list, so that the next turn starts from the page
    // really shown.
    option = shown->Option;
    previousButton->SetInteractable(shown->IsExistsPreviousData);
    nextButton->SetInteractable(shown->IsExistsNextData);
  }
  if (!isEmpty) lists[type]->MakeList(shown->DataList, shown->FirstPickupId);
  UpdateView();
}

Task<> EventAwardScene::UpdateAsync() {
  // Header and standing change at once, before the fetch; Show draws them again afterwards.
  UpdateView();
  for (auto& list : lists) list->Host().SetActive(false);        // that of another category; there may come none
  noListMessage->SetActive(false);
  auto list = current ? co_await FetchListAsync(current, option) : std::nullopt;
  // Only a category that has a list to fetch counts as failed here; for others an absent list is
  // normal.
  if (current && current->Kind.List && !list) {
    current->IsSelected = false;                 // it can be tapped again
    categoryList->UpdateAllNode();
  }
  Show(std::move(list));
}

Task<> EventAwardScene::TurnToAsync(EventRankingOptionModel page) {
  // The page is passed as an argument and option changes only in Show. After a failed fetch,
  // previous and next therefore still count from the page on view.
  if (auto list = co_await FetchListAsync(current, page)) Show(std::move(list));
}

Task<> EventAwardScene::JumpAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<RankingJumpPopup>();
  // Needs a list in shown, whose borders and option the popup copies.
  popup->Initialize(*shown);
  if (auto page = co_await popup->ShowAndWaitHidePopupAsync()) co_await TurnToAsync(*page);
}

Task<> EventAwardScene::SelectTargetAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<RankingTargetPopup>();
  popup->Initialize(*current->Standing());
  int chosen = co_await popup->ShowAndWaitHidePopupAsync();
  if (chosen < 0) co_return;
  // Written before UpdateAsync, since the status view and the button label read the selected
  // entry.
  current->Standing()->Selected = static_cast<size_t>(chosen);
  co_await UpdateAsync();
}

// Whoever comes back from there finds that player's page.
void EventAwardScene::GoToProfile(int64_t userId) {
  auto back = std::make_shared<EventAwardSceneLoadParameter>(parameter);
  // The status travels along as a shared pointer, which keeps the selections alive while this
  // scene is gone.
  back->BackFrom = {userId, current->Kind.Tab, current->Kind.Number, status};
  SceneManager::Instance().ChangeBackParameter(back);
  SceneManager::Instance().LoadScene(Scene::PlayerInfo, std::make_shared<PlayerInfoLoadParameter>(userId));
}

}

DEFINE_COMPONENT(ovo::Event::RankImage)
DEFINE_COMPONENT(ovo::Event::UserRankingNodeView)
DEFINE_COMPONENT(ovo::Event::EventRankingRewardNodeView)
DEFINE_COMPONENT(ovo::Event::EventRewardNodeView)
DEFINE_COMPONENT(ovo::Event::EventStatusView)
DEFINE_COMPONENT(ovo::Event::EventAwardScene)
