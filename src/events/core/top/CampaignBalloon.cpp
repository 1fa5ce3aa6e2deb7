/*
 * Keeps the balloon hidden until its picture has loaded, then shows it and lets it hover; without
 * campaign info it returns while still hidden.
 */
#include "CampaignBalloon.h"
#include "device/pages/WebView.h"
#include "storage/resources/ResourceManager.h"

Task<> CampaignBalloon::InitializeAsync(std::optional<NetworkModel::CampaignInfo> campaignInfo) {
  Host().SetActive(false);
  if (!campaignInfo) co_return;
  button->Clicked().Subscribe(*this, [url = campaignInfo->url] { WebViewOpener::Open(url, ""); });
  buttonImage->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(campaignInfo->imageFileName));
  Host().SetActive(true);
  hoverer->StartHover();
}

DEFINE_COMPONENT(CampaignBalloon)
