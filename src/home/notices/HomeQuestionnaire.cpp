/*
 * Shows the questionnaire banner and, on a click, fetches the questions, opens the popup and waits
 * until it is hidden. After an answer the scene is loaded again; without one the voice is started
 * again.
 */
#include "HomeQuestionnaire.h"
#include "device/questionnaire/QuestionnairePopup.h"
#include "foundation/SceneManager.h"
#include "home/HomeIdol.h"
#include "net/ApiClient.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Home {

Task<> HomeQuestionnairePresenter::InitializeAsync(std::optional<QuestionnaireInfoModel> info) {
  banner->SetActive(info.has_value());
  if (!info) co_return;
  // Subscribed before the picture is awaited, so the button does not depend on the download. The
  // id is copied because info ends with this coroutine.
  questionnaireButton->Clicked().Subscribe(*this, [this, id = info->QuestionnaireId] { Forget(ConnectQuestionnaireAsync(id)); });
  bannerImage->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(info->BannerImageFileName));
}

Task<> HomeQuestionnairePresenter::ConnectQuestionnaireAsync(int32_t questionnaireId) {
  using namespace Orrery::Network;
  auto [isError, questions] =
    co_await ApiClient::Instance().MakeRequest<NetworkModel::ResQuestionnaire>({.id = questionnaireId})->ConnectAsync();
  if (isError || !questions || questions->questions.empty()) co_return;
  // Stopped only once there are questions, so a failed or empty reply leaves the voice alone.
  HomeCharacterVoiceUseCase::StopVoice();
  bool isAnswered = false;
  // The callback can hold isAnswered by reference because this coroutine waits here until the
  // popup is hidden.
  co_await QuestionnairePopup::ShowAndWaitHideAsync(*questions, questionnaireId, [&] { isAnswered = true; });
  if (isAnswered) SceneManager::Instance().Reload();           // the thanks lie in the present box
  else HomeCharacterVoiceUseCase::PlayVoice();
}

}

DEFINE_COMPONENT(ovo::Home::HomeQuestionnairePresenter)
