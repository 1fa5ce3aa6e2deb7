/*
 * Shows a button for a running campaign, opens its missions on a click and refreshes the badge
 * when they are closed.
 */
#include "CampaignMissionButton.h"
#include "ChallengeCampaignPopup.h"

namespace ovo {

void Component::CampaignMissionButton::Initialize(std::optional<ChallengeCampaignInfo> info) {
  Host().SetActive(info.has_value());
  if (!info) return;
  // The id is copied, as info ends with this call.
  button->Clicked().Subscribe(*this, [this, id = info->Id] { Forget(ShowAsync(this, id)); });
  notifyIcon->RenderAmount(static_cast<int32_t>(info->Badge));
}

// What is left when it is closed. A mission may have led to another screen.
Task<> Component::CampaignMissionButton::ShowAsync(Ref<CampaignMissionButton> self, int64_t campaignId) {
  auto popup = co_await CreateChallengeCampaignMissionPopupUseCase::CreateInstanceAsync(campaignId);
  if (!popup) co_return;
  auto model = popup->Model();
  co_await popup->ShowAndWaitHidePopupAsync();
  // The Ref is tested because the button may be gone after the wait.
  if (self) self->notifyIcon->RenderAmount(model->BatchReceiveCount());
}

}

DEFINE_COMPONENT(ovo::Component::CampaignMissionButton)
