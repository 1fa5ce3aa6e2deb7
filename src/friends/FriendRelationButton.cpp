/*
 * Changes what another player is to this one, behind questions that must be answered yes. The use
 * cases ask, send and confirm, and tell by their result whether anything changed. The button picks
 * the use case by the relation it last received. Only after a success does Changed redraw the
 * button and publish the new relation, so a refusal or a failed request leaves everything as it
 * was. UpdateData must have supplied the user, the request number and the relation before a click
 * can do anything.
 */
#include "FriendRelationButton.h"
#include "net/ApiClient.h"
#include "net/SceneRequest.h"
#include "net/messages/Friend.h"
#include "ui/popups/DevuPopupCreator.h"

std::string_view RelationName(RelationType relation) {
  switch (relation) {
    case RelationType::Friend: return "フレンド";
    case RelationType::Requesting: return "申請中";
    case RelationType::Receiving: return "申請あり";
    default: return {};
  }
}

namespace Relations {

using namespace DevuPopupCreator;

// True when the reply is no error; what else it says is dropped.
template<class T> static Task<bool> SendAsync(typename T::Takes asked) {
  co_return !(co_await Orrery::Network::ApiClient::Instance().MakeRequest<T>(asked)->ConnectAsync()).isError;
}

static Task<bool> ConfirmAsync(MessageID question) { return YesNoPopupAsync(MessageManager::GetMessage(question)); }

// Asks, does it and says so.
template<class T> static Task<bool> ConfirmAndSendAsync(MessageID question, typename T::Takes asked, MessageID result) {
  // The order of the two conditions matters: nothing is sent unless the question was answered yes.
  // False stands for both a no and a failed request, and in either case the closing popup is left
  // out.
  if (!co_await ConfirmAsync(question) || !co_await SendAsync<T>(std::move(asked))) co_return false;
  co_await OkPopupAsync(result);
  co_return true;
}

}

// ---- asking

Task<std::optional<std::vector<int64_t>>> FriendRequestUseCase::RequestAsync(std::vector<int64_t> userIds) {
  if (!co_await Relations::ConfirmAsync(MessageID::FriendRequestConfirm)) co_return std::nullopt;
  // Here the reply itself is needed for its request numbers, so this can't go through
  // ConfirmAndSendAsync, which only gives a bool.
  auto reply = co_await Orrery::Network::FetchAsync<NetworkModel::ResFriendRequest>({.userId = std::move(userIds)});
  if (!reply) co_return std::nullopt;
  co_await DevuPopupCreator::OkPopupAsync(MessageID::FriendSearchRequestResult);
  std::vector<int64_t> ids;
  for (auto& request : reply->requestList) ids.push_back(request.friendRequestId);
  co_return ids;
}

Task<std::optional<int64_t>> FriendRequestUseCase::RequestAsync(int64_t userId) {
  auto ids = co_await RequestAsync(std::vector{userId});
  if (!ids) co_return std::nullopt;
  // A reply without numbers gives 0 and not nullopt, because the request did go through and the
  // caller still has to show it as made.
  co_return ids->empty() ? 0 : ids->front();
}

Task<bool> FriendRequestUseCase::CancelRequestAsync(std::vector<int64_t> requestIds) {
  // The numbers are moved into the message, which the coroutine takes by value, so they last until
  // the reply is there.
  return Relations::ConfirmAndSendAsync<NetworkModel::ResRequestCancel>(
    MessageID::FriendRequestCancelConfirm, {.friendRequestId = std::move(requestIds)}, MessageID::FriendRequestCancel);
}

// ---- answering

Task<std::optional<FriendRespondUseCase::RespondType>> FriendRespondUseCase::RespondAsync(int64_t requestId) {
  using Answer = DevuPopup::ButtonType;
  auto popup = co_await DevuPopupCreator::CreateInstanceAsync();
  popup->UpdateTitle(MessageID::ButtonLabelConfirm);
  popup->AddText(MessageID::FriendPermitRequest, DevuConfigPreset::CommonPopupNormalTextConfig);
  popup->AddDevuButton(MessageID::ButtonLabelPermitRequest, {.designType = DevuPopup::Design::DefaultBlue, .buttonType = Answer::Primary});
  popup->AddDevuButton(MessageID::ButtonLabelRejectRequest, {.buttonType = Answer::Secondary});
  popup->AddCommonButton(DevuCommonButtonType::Cancel);
  auto answer = co_await popup->ShowAndWaitHidePopupAsync();
  std::vector ids{requestId};
  // Either button leads to a second question inside the call. A no there, a failed request, and
  // Cancel, which matches neither button, all end in nullopt.
  if (answer == Answer::Primary && co_await PermitRequestAsync(ids)) co_return RespondType::Permit;
  if (answer == Answer::Secondary && co_await RejectRequestAsync(ids)) co_return RespondType::Reject;
  co_return std::nullopt;
}

Task<bool> FriendRespondUseCase::PermitRequestAsync(std::vector<int64_t> requestIds) {
  return Relations::ConfirmAndSendAsync<NetworkModel::ResRequestConsent>(
    MessageID::LastFriendRequestConfirm, {.friendRequestId = std::move(requestIds)}, MessageID::FriendRequestPermitted);
}
Task<bool> FriendRespondUseCase::RejectRequestAsync(std::vector<int64_t> requestIds) {
  return Relations::ConfirmAndSendAsync<NetworkModel::ResRequestRefusal>(
    MessageID::LastFriendRequestReject, {.friendRequestId = std::move(requestIds)}, MessageID::FriendRequestReject);
}

// ---- parting

Task<bool> FriendRemoveUseCase::RemoveAsync(int64_t userId) {
  // Letting a friend go takes two questions, this one and the LastConfirm below; a no to either
  // sends nothing.
  if (!co_await Relations::ConfirmAsync(MessageID::FriendReleaseConfirm)) co_return false;
  co_return co_await Relations::ConfirmAndSendAsync<NetworkModel::ResFriendRelease>(
    MessageID::LastConfirm, {.userId = userId}, MessageID::FriendReleaseComplete);
}

// ---- the button

void FriendRelationButton::OnCreate() {
  button->Clicked().Subscribe(*this, [this] { Forget(ChangeAsync()); });
}

void FriendRelationButton::UpdateData(
  int64_t newUserId, std::optional<int64_t> newRequestId, RelationType relation, int64_t currentFriendNum, int64_t maxFriendNum) {
  userId = newUserId;
  requestId = newRequestId;
  relationType = relation;
  // The images stand in the order of RelationType's numbers. A relation beyond the last image
  // turns all of them off.
  for (size_t i = 0; i < images.size(); ++i) images[i]->SetActive(i == static_cast<size_t>(relation));
  // The limit only matters for strangers: with 50 of 50 friends a stranger can't be asked, while a
  // friend with 50 of 50 can still be let go.
  button->SetInteractable(relation != RelationType::NoRelation || currentFriendNum < maxFriendNum);
}

// Until her row is filled anew, whom she has just let go is not asked again.
void FriendRelationButton::Changed(RelationType relation, std::optional<int64_t> newRequestId) {
  // With 0 and 0 the test 0 < 0 fails, which disables the button for NoRelation; the other
  // relations ignore the numbers. The button is brought up to date before publishing, so
  // subscribers find it in its new state.
  UpdateData(userId, newRequestId, relation, 0, 0);
  onRelationChange.Publish({relation, newRequestId});
}

Task<> FriendRelationButton::ChangeAsync() {
  // Myself, which is also the value before the first UpdateData, falls through to the default, and
  // the click does nothing.
  switch (relationType) {
    case RelationType::NoRelation:
      if (auto asked = co_await FriendRequestUseCase::RequestAsync(userId)) Changed(RelationType::Requesting, asked);
      co_return;
    case RelationType::Friend:
      if (co_await FriendRemoveUseCase::RemoveAsync(userId)) Changed(RelationType::NoRelation);
      co_return;
    case RelationType::Requesting:
      // Without a request number there is nothing to cancel, and no question is asked.
      if (requestId && co_await FriendRequestUseCase::CancelRequestAsync({*requestId})) Changed(RelationType::NoRelation);
      co_return;
    case RelationType::Receiving:
      if (!requestId) co_return;
      if (auto answer = co_await FriendRespondUseCase::RespondAsync(*requestId))
        Changed(answer == FriendRespondUseCase::RespondType::Permit ? RelationType::Friend : RelationType::NoRelation);
      co_return;
    default: co_return;
  }
}

DEFINE_COMPONENT(FriendRelationButton)
