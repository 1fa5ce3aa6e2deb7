/*
 * Asks the server to change or list owned cards and idols, and brings the local state into line
 * with its answers. Each call awaits its answer, gives up on a failure before it touches anything
 * local, then updates the store and reads the cards back from it. Cards of a dormitory skip the
 * store and are built from the answer alone. Locking goes through one sender that splits long
 * lists.
 */
#include "CardRequests.h"
#include "Character.h"
#include "device/Hooks.h"
#include "foundation/Utility.h"
#include "net/ApiClient.h"
#include "net/messages/CardBattle.h"
#include "net/messages/Friend.h"
#include "net/messages/Sync.h"
#include "player/Player.h"
#include "storage/SaveManager.h"

using Orrery::Network::ApiClient;

namespace Card {

namespace LockCardUseCase {

using Records = std::vector<NetworkModel::UserCardNetworkModel>;

// In pieces, one after the other; the first that fails ends it.
static Task<std::optional<Records>> Send(LockStates states, bool isFirst = false, bool doRetry = false) {
  // 1200 states go out as 500, 500 and 200. Without states there is no request, and the result is
  // an empty list, which callers can tell from the nullopt of a failure.
  Records changed;
  for (size_t at = 0; at < states.size(); at += SendSizeAtOnce) {
    LockStates piece(states.begin() + at, states.begin() + std::min(at + SendSizeAtOnce, states.size()));
    // The flag is the same for each piece of a run, so isFirst does not single out the first
    // piece.
    auto request =
      ApiClient::Instance().MakeRequest<NetworkModel::ResCardLock>({.initFlag = isFirst ? 1 : 0, .json = CardLockStateRequestData(piece)});
    request->DoRetry = doRetry;
    auto answer = co_await request->ConnectAsync();
    // What earlier pieces brought back is dropped too, so a caller gets all the changed cards or
    // none.
    if (answer.isError || !answer.model) co_return std::nullopt;
    auto& cards = answer.model->userCardList;
    changed.insert(changed.end(), cards.begin(), cards.end());
  }
  co_return changed;
}

Task<std::optional<std::vector<CardRecord>>> LockCardsAsync(LockStates states, std::optional<int64_t> dormitoryId) {
  auto changed = co_await Send(std::move(states));
  if (!changed) co_return std::nullopt;
  // The store must take the answer before the loop below, which reads the cards back from it by
  // id.
  if (!dormitoryId) ovo::UserCardModelService::BulkUpdateUserCardModelList(*changed);
  std::vector<CardRecord> cards;
  for (auto& card : *changed)
    cards.push_back(dormitoryId ? std::make_shared<UserCardModel>(card) : ovo::UserCardModelService::GetUserCardModel(card.userCardId));
  co_return cards;
}

Task<CardRecord> LockCardAsync(int64_t userCardId, bool doLock, std::optional<int64_t> dormitoryId) {
  auto cards = co_await LockCardsAsync({{userCardId, doLock}}, dormitoryId);
  // An answer can succeed and still hold no card, and front() needs one.
  if (!cards || cards->empty()) co_return nullptr;
  co_return dormitoryId ? cards->front() : ovo::UserCardModelService::GetUserCardModel(userCardId);
}

Task<bool> SendAllCardLockStateAsync(bool doRetry) {
  auto request = ApiClient::Instance().MakeRequest<NetworkModel::ResCardIds>();
  request->DoRetry = doRetry;
  auto answer = co_await request->ConnectAsync();
  if (answer.isError || !answer.model) co_return false;
  LockStates states;
  // A card without a saved key counts as locked, through the default of 1.
  for (int64_t id : answer.model->userCardIds) states.emplace_back(id, SaveManager::GetInt({SaveKey::cardLocked, id}, 1) > 0);
  if (!co_await Send(states, true, doRetry)) co_return false;
  // The keys are removed only once all pieces were accepted, so after a failure they are still
  // there for another try. Send got a copy of the states, which is why they can be walked again
  // here.
  for (auto& [id, locked] : states) SaveManager::DeleteKey({SaveKey::cardLocked, id});
  SaveManager::Save();
  co_return true;
}

}

Task<CardRecord> SwitchCardSurfaceUseCase::SwitchCardSurfaceAsync(int64_t userCardId, std::optional<int64_t> dormitoryId) {
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResCardSurface>({.userCardId = userCardId})->ConnectAsync();
  if (answer.isError || !answer.model || !answer.model->userCard) co_return nullptr;
  if (dormitoryId) co_return std::make_shared<UserCardModel>(*answer.model->userCard);
  ovo::UserCardModelService::UpdateUserCardModel(userCardId, *answer.model->userCard);
  co_return ovo::UserCardModelService::GetUserCardModel(userCardId);
}

Task<bool> ProfileCardUseCase::ChangeAsync(int64_t cardId) {
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResProfileCardEdit>({.cardId = cardId})->ConnectAsync();
  // The model is not read here, so only the error flag decides.
  if (answer.isError) co_return false;
  Player::Instance().UserStatus.ChangeProfileCard(cardId);
  auto card = CardMaster::GetByPK(cardId);
  // Without a row for the card or its idol the tag is skipped, and the change still counts as
  // done.
  if (auto idol = card ? card->CharacterMaster() : nullptr) Hooks::tagPush("FavoriteIdol", idol->CharacterName);
  co_return true;
}

Task<bool> SyncCardUseCase::SyncCardAsync(bool doRetry) {
  auto request = ApiClient::Instance().MakeRequest<NetworkModel::ResSyncCard>();
  request->DoRetry = doRetry;
  auto answer = co_await request->ConnectAsync();
  if (answer.isError || !answer.model) co_return false;
  ovo::UserCardModelService::BulkUpdateUserCardModelList(answer.model->userCardList);
  co_return true;
}

}

Task<bool> Character::CharacterRepository::FetchAsync() {
  auto answer = co_await ApiClient::Instance().MakeRequest<NetworkModel::ResCharacter>()->ConnectAsync();
  if (!answer.model) co_return false;
  Update(answer.model->list);
  // The status is optional in the answer; when it is absent the aura is not updated.
  if (answer.model->status) UpdateAuraStatus(*answer.model->status);
  co_return true;
}
