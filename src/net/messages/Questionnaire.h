/*
 * Describes how questionnaires are fetched and answered, and how a check-in at a place is sent and
 * rewarded. The id sent to fetch the questions is sent again with the answers, which travel as one
 * encoded string and not as records. A check-in sends a position and gets back popups with their
 * rewards.
 */
#pragma once
// Questionnaires and check-ins at places.
#include "Acquisition.h"
#include "Message.h"
#include "Reward.h"

namespace NetworkModel {

struct QuestionNetworkModel {
  RECORD(QuestionNetworkModel, NoBase)
  FIELD(id, int32_t) = 0;
  FIELD(content, std::string);
  // Test whether it is present, not its value: a length of 0 would still mark free text.
  FIELD(maxLength, std::optional<int32_t>);  // present: free text
  FIELD(max, std::optional<int32_t>);
  FIELD(min, std::optional<int32_t>);
  FIELD(options, std::vector<std::string>);
  RECORD_END
};

struct ReqQuestionnaire {
  RECORD(ReqQuestionnaire, NoBase)
  FIELD(id, int32_t) = 0;
  RECORD_END
};
struct ResQuestionnaire : BaseResponse {
  RESPONSE(ResQuestionnaire, BaseResponse, "questionnaire")
  using Takes = ReqQuestionnaire;
  FIELD(questions, std::vector<QuestionNetworkModel>);
  FIELD(rewards, std::vector<ResRewardData>);
  RECORD_END
};

struct ReqQuestionnaireAnswer {
  RECORD(ReqQuestionnaireAnswer, NoBase)
  FIELD(id, int32_t) = 0;
  // Encoded after it has been written as JSON: an empty object {} travels as e30=.
  FIELD(json, std::string);  // in Base64
  RECORD_END
};
struct ResQuestionnaireAnswer : BaseResponse {
  DEED(ResQuestionnaireAnswer, BaseResponse, "questionnaire/answer")
  using Takes = ReqQuestionnaireAnswer;
  RECORD_END
};

struct SnsShareNetworkModel {
  RECORD(SnsShareNetworkModel, NoBase)
  FIELD(message, std::string);
  FIELD(imageUrl, std::string);
  RECORD_END
};

struct RewardPopupData {
  RECORD(RewardPopupData, NoBase)
  FIELD(title, std::string);
  FIELD(description, std::string);
  FIELD(rewardList, std::vector<RewardItem>);
  FIELD(shareInfo, std::optional<SnsShareNetworkModel>);
  RECORD_END
};

// A float holds about seven digits; near longitude 139 its steps are some 0.000015 degrees, less
// than two metres. The default 0, 0 is a real position too, so it cannot stand for an unknown one.
struct ReqGeolocationResult {
  RECORD(ReqGeolocationResult, NoBase)
  FIELD(latitude, float) = 0;
  FIELD(longitude, float) = 0;
  RECORD_END
};
struct ResGeolocationResult : BaseResponse {
  DEED(ResGeolocationResult, BaseResponse, "geolocation/result")
  using Takes = ReqGeolocationResult;
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(rewardPopupList, std::vector<RewardPopupData>);
  RECORD_END
};

}

DECLARE_RECORD(ResQuestionnaire)
DECLARE_RECORD(ResQuestionnaireAnswer)
DECLARE_RECORD(ResGeolocationResult)
