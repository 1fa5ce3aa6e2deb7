/*
 * Asks whether a tutorial draw is to be kept and carries out the answer. Redraw starts another
 * draw without waiting for it; GoNext first has the server confirm and brings the player's data up
 * to date. If that gets no reply, the caller is told ClosePopup, so that it doesn't move on.
 */
#include "TutorialRedraw.h"
#include "net/ApiClient.h"
#include "net/messages/Account.h"
#include "player/Player.h"
#include "ui/popups/PopupCreator.h"

using Popup::TutorialGachaRedrawPopup;
using enum Popup::TutorialGachaRedrawPopupReturnValue;

void TutorialGachaRedrawPopup::Initialize() {
  for (auto& [button, answer] : {std::pair(redrawButton, Redraw), {goNextButton, GoNext}, {closeButton, ClosePopup}})
    button->Clicked().Subscribe(*this, [this, answer] { setResultValue(answer); });
}

static Task<bool> KeepAsync(const ovo::Gacha::GachaDrawModel& draw) {
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResTutorialGacha>();
  request->DoRetry = true;                      // they may be hers already: only the same request brings the answer
  auto reply = (co_await request->ConnectAsync()).model;
  if (!reply) co_return false;
  if (reply->acquisition) reply->acquisition->ReceiveData();
  auto& player = Player::Instance();
  auto& price = draw.ProductModel.Resource.RewardData;
  // The price is taken off the local stock: 50 for one and 10 of them make 500. Resources of the
  // user status are left alone here.
  if (!RewardTypeExtension::IsUserStatusResource(price.Type))
    player.ConsumeResource(price.Type, price.Id, price.Num * draw.ProductExecuteNum);
  if (reply->userUnit) player.UpdateUnitList({*reply->userUnit});
  co_return true;
}

Task<Popup::TutorialGachaRedrawPopupReturnValue> RedrawTutorialGachaUseCase::ConfirmAndRedrawAsync(ovo::Gacha::GachaDrawModel drawModel) {
  auto popup = co_await PopupCreator::CreatePopupAsync<TutorialGachaRedrawPopup>();
  popup->Initialize();
  auto answer = co_await popup->ShowAndWaitHidePopupAsync();
  // The model is moved away on this branch only; KeepAsync still needs it on the other.
  if (answer == Redraw) Forget(ovo::Gacha::DrawGachaUseCase::StartGachaAsync(std::move(drawModel)));
  else if (answer == GoNext && !co_await KeepAsync(drawModel)) co_return ClosePopup;
  co_return answer;
}

DEFINE_COMPONENT(Popup::TutorialGachaRedrawPopup)
