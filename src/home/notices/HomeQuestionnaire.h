#pragma once
// The banner that invites to a questionnaire, until it was answered.
#include "home/HomeModel.h"

namespace ovo::Home {

class HomeQuestionnairePresenter : public Engine::Component {
  DECLARE_COMPONENT(HomeQuestionnairePresenter, Component)
  FIELD(banner, Ref<Object>);
  FIELD(questionnaireButton, Ref<Button>);
  FIELD(bannerImage, Ref<RawImage>);
  RECORD_END
public:
  Task<> InitializeAsync(std::optional<QuestionnaireInfoModel> info);

private:
  Task<> ConnectQuestionnaireAsync(int32_t questionnaireId);
};

}
