/*
 * Lists, renames, buys and extends dormitories and moves cards between them. Each use case sends
 * its request first and changes local state only after a good answer, so a failure leaves
 * everything as it was. DormitoryModel caches card lists by dormitory id, while the player's own
 * cards live in UserCardModelService and are addressed as TamselRequestDormitoryId. Most results
 * use nullopt or false for failure, and for purchases also for a refusal by the player.
 */
#include "Dormitory.h"
#include "Player.h"
#include "Hooks.h"
#include "RewardData.h"
#include "foundation/text/MessageManager.h"
#include "net/ApiClient.h"
#include "ui/popups/DevuPopupCreator.h"

using Orrery::Network::ApiClient;

namespace ovo {

using Engine::Task, Idol::DormitoryInfoModel, Idol::DormitoryModel;
using CardList = DormitoryModel::CardList;

// ---- models

DormitoryInfoModel::DormitoryInfoModel()
  : DormitoryName(MessageManager::GetMessage(MessageID::ButtonLabelTamSel)),
    CardNum(UserCardUtility::GetUserCardNum()),
    CardMaxNum(Player::Instance().UserStatus.maxCardNum) {}

// Points into DormitoryInfoList, so the pointer must not be kept when that list is replaced or
// grows. Null if the id is unknown.
DormitoryInfoModel* DormitoryModel::GetDormitoryInfo(int64_t userDormitoryId) {
  auto found = std::ranges::find(DormitoryInfoList, userDormitoryId, &DormitoryInfoModel::UserDormitoryId);
  return found == DormitoryInfoList.end() ? nullptr : &*found;
}

// Null means that the list has not been loaded; a dormitory known to be empty gives a pointer to
// an empty list. The callers rely on that difference.
const CardList* DormitoryModel::GetDormitoryCardList(int64_t userDormitoryId) const {
  auto found = cards.find(userDormitoryId);
  return found == cards.end() ? nullptr : &found->second;
}

// Swaps the new view into a list that is already loaded. For a dormitory not loaded it does
// nothing, as the next fetch brings the current card anyway.
void DormitoryModel::UpdateCard(int64_t userDormitoryId, UserCardModelService::View card) {
  if (auto found = cards.find(userDormitoryId); found != cards.end())
    for (auto& known : found->second)
      if (UserCardUtility::Equal(*known, *card)) known = card;
}

// Returns a new list in the same order and leaves the given one alone: cards 11, 12, 13 without 12
// give 11, 13. Ids that are not in the list are ignored.
static CardList Without(const CardList& list, const std::vector<int64_t>& userCardIds) {
  CardList rest;
  std::ranges::copy_if(list, std::back_inserter(rest), [&](auto& card) { return std::ranges::count(userCardIds, card->UserCardId) == 0; });
  return rest;
}

// ---- requests

Task<std::optional<std::vector<DormitoryInfoModel>>> GetDormitoryInfoModelListUseCase::GetDormitoryInfoModelListAsync() {
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResDormitoryList>()->ConnectAsync();
  // An empty vector is a valid answer; nullopt stands for failure alone.
  if (answer.isError || !answer.model) co_return std::nullopt;
  auto& list = answer.model->dormitoryInfoList;
  co_return std::vector<DormitoryInfoModel>(list.begin(), list.end());
}

// The model is held by reference across the request, so it has to outlive the task.
Task<std::optional<CardList>> GetDormitoryCardListUseCase::GetDormitoryCardListAsync(DormitoryModel& model, int64_t userDormitoryId) {
  // A list loaded once is returned as a copy without a request, even when it is empty. The caller
  // may change its copy without touching the cache.
  if (auto known = model.GetDormitoryCardList(userDormitoryId)) co_return *known;
  auto answer =
    co_await ApiClient::Instance().MakeRequest<NetworkModel::ResDormitoryMain>({.userDormitoryId = userDormitoryId})->ConnectAsync();
  if (answer.isError || !answer.model) co_return std::nullopt;
  CardList list;
  for (auto& card : answer.model->dormitoryCardList) list.push_back(std::make_shared<UserCardModel>(card));
  // Stored after a good answer only, so a failed fetch is tried again at the next call.
  model.UpdateDormitoryCardList(userDormitoryId, list);
  co_return list;
}

// Reports whether the server accepted the name and leaves DormitoryName in info as it is. info is
// last read while the request is built, not after the answer.
Task<bool> RenameDormitoryUseCase::RenameDormitoryAsync(const DormitoryInfoModel* info, std::string newName) {
  if (!info) co_return false;
  auto answer = co_await ApiClient::Instance()
                  .MakeRequest<NetworkModel::ResDormitoryRename>({.userDormitoryId = info->UserDormitoryId, .name = newName})
                  ->ConnectAsync();
  co_return !answer.isError && answer.model;
}

// Asks the player before coins are spent. Hooks::confirmCoin takes the question over when it is
// set; otherwise a popup shows the coins before and after, such as 500 and 300 for a price of 200.
// It is not a coroutine itself, so info is read before it returns.
static Task<bool> MaySpendAsync(const DormitoryInfoModel& info, MessageID question) {
  auto text = MessageManager::GetMessage(question, info.Price, info.DormitoryName);
  if (Hooks::confirmCoin) return Hooks::confirmCoin(static_cast<int32_t>(info.Price), std::move(text));
  auto coin = Player::Instance().UserStatus.coin;
  return DevuPopupCreator::ResourceUsePopupAsync(
    std::move(text), {coin, coin - info.Price, RewardTypeExtension::GetMiniIconFileName(RewardType::ZenithCoin)});
}

Task<std::optional<NetworkModel::ResDormitoryAdd>> BuyDormitoryUseCase::BuyDormitoryAsync(const DormitoryInfoModel& info) {
  // Taken before the first wait, so info is no longer needed once the player has answered.
  auto id = info.UserDormitoryId;
  // A refusal gives nullopt just like an error, so the caller cannot tell them apart.
  if (!co_await MaySpendAsync(info, MessageID::DormitoryBuyConfirm)) co_return std::nullopt;
  // The request field is spelled userDormitoryID here, unlike userDormitoryId in the other
  // requests.
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResDormitoryAdd>({.userDormitoryID = id})->ConnectAsync();
  if (answer.isError) co_return std::nullopt;
  co_return answer.model;
}

void BuyDormitoryUseCase::ShowBuyDormitorySuccessPopup(const DormitoryInfoModel& info) {
  // Shown without waiting for it to close. The text is made first, so info may go away while the
  // popup is open.
  Engine::Forget(DevuPopupCreator::OkPopupAsync(MessageManager::GetMessage(MessageID::DormitoryBuyResult, info.DormitoryName)));
}

// info is written after the waits, so it has to stay valid until the task ends; a reload of
// DormitoryInfoList in between would leave it dangling.
Task<bool> ExtendDormitoryUseCase::ExtendAsync(DormitoryInfoModel* info) {
  if (!info) co_return false;
  // The player's own card space is not extended by this request but with an item, so the shop
  // opens instead. The result is false because nothing has been extended here, even if the player
  // buys the item.
  if (info->IsTamsel()) {
    co_await Hooks::openShop(RewardType::Item, static_cast<int64_t>(ItemID::CardExtension));
    co_return false;
  }
  if (!co_await MaySpendAsync(*info, MessageID::DormitoryExtendConfirm)) co_return false;
  auto answer = co_await ApiClient::Instance()
                  .MakeRequest<NetworkModel::ResDormitoryExtend>({.userDormitoryId = info->UserDormitoryId})
                  ->ConnectAsync();
  if (answer.isError || !answer.model) co_return false;
  // The answer brings both the new limit and the price of the next extension; with the old price
  // kept, the next question would show a wrong sum.
  info->CardMaxNum = answer.model->maxNum;
  info->Price = answer.model->price;
  // Takes over the coins after payment. Without a status in the answer the player's figures stay
  // as they are.
  if (answer.model->userStatus) Player::Instance().CopyUserStatus(*answer.model->userStatus);
  Engine::Forget(DevuPopupCreator::OkPopupAsync(MessageManager::GetMessage(MessageID::DormitoryExtendResult, info->DormitoryName)));
  co_return true;
}

// Sends the ids, then takes the cards out of the source and puts them into the target. movingCards
// is passed by value because it is needed again after the wait.
Task<bool> MoveCardsDormitoryUseCase::MoveCardsAsync(DormitoryModel& model, int64_t fromId, int64_t toId, CardList movingCards) {
  std::vector<int64_t> ids;
  for (auto& card : movingCards) ids.push_back(card->UserCardId);
  auto answer = co_await ApiClient::Instance()
                  .MakeRequest<NetworkModel::ResDormitoryMove>({.from = fromId, .to = toId, .userCardId = ids})
                  ->ConnectAsync();
  if (answer.isError || !answer.model) co_return false;
  // Without their records the cards would be gone from both places.
  if (toId == TamselRequestDormitoryId && answer.model->userCardList.empty()) co_return false;

  // Signed, to fit the arithmetic on CardNum. Moving 3 cards from a dormitory with 20 to one with
  // 5 leaves 17 and 8.
  auto count = std::ssize(movingCards);
  if (fromId == TamselRequestDormitoryId) UserCardModelService::RemoveUserCards(ids);
  else {
    // A list that was not loaded is left unloaded, and a later fetch brings it complete. The count
    // is kept separately, since it is known even without the list.
    if (auto known = model.GetDormitoryCardList(fromId)) model.UpdateDormitoryCardList(fromId, Without(*known, ids));
    if (auto info = model.GetDormitoryInfo(fromId)) info->CardNum -= count;
  }
  // Uses the records from the answer and not movingCards, as the check above made sure that they
  // came.
  if (toId == TamselRequestDormitoryId) UserCardModelService::BulkUpdateUserCardModelList(answer.model->userCardList);
  else {
    // Storing a list made of movingCards alone for an unloaded dormitory would make it look loaded
    // and hide its other cards.
    if (auto known = model.GetDormitoryCardList(toId)) {
      // Works on a copy, because known points at the very list that the update replaces.
      auto list = *known;
      list.insert(list.end(), movingCards.begin(), movingCards.end());
      model.UpdateDormitoryCardList(toId, std::move(list));
    }
    if (auto info = model.GetDormitoryInfo(toId)) info->CardNum += count;
  }
  Engine::Forget(DevuPopupCreator::OkPopupAsync(MessageID::CardsMove));
  co_return true;
}

// Gives the list as it would be without these cards. No request to remove them is sent and the
// stored list keeps them, though a dormitory not yet loaded is fetched and cached on the way.
// Nullopt if that fetch fails.
Task<std::optional<CardList>> DormitoryUtility::RemoveDormitoryCardAsync(
  DormitoryModel& model, int64_t userDormitoryId, std::vector<int64_t> removeUserCardIdList) {
  auto list = co_await GetDormitoryCardListUseCase::GetDormitoryCardListAsync(model, userDormitoryId);
  if (!list) co_return std::nullopt;
  co_return Without(*list, removeUserCardIdList);
}

}
