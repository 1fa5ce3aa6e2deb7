// Questionnaires and check-ins.
#include "net/messages/Questionnaire.h"
#include "player/Types.h"
#include "server/Presents.h"

namespace Server {

using namespace NetworkModel;

static constexpr int64_t thanks = 1000;         // money for a questionnaire; its reply brings nothing by itself

OPERATION(ResQuestionnaire) {
  if (call.State<Questionnaires>().answers.contains(asked.id)) return;
  answer.questions = {{.id = 1,
                        .content = "ポモロで、いちばん楽しみなのは？",
                        .max = 1,
                        .min = 1,
                        .options = {"ライブ", "エピソード", "アイドルとの毎日", "着せかえ"}},
    {.id = 2,
      .content = "どんな曲がすきですか？",
      .min = 1,
      .options = {"元気な曲", "かわいい曲", "かっこいい曲", "しっとりした曲", "ふしぎな曲"}},
    {.id = 3, .content = "アイドルたちに、ひとことどうぞ！", .maxLength = 100}};
  answer.rewards = {{.rewardType = static_cast<int64_t>(RewardType::Money), .rewardNum = thanks}};
}

// Rewarded once, however often it arrives.
OPERATION(ResQuestionnaireAnswer) {
  auto& answers = call.State<Questionnaires>().answers;
  auto id = asked.id;
  if (answers.contains(id)) return;
  answers[id] = asked.json;
  SendPresent(call, RewardType::Money, 0, thanks, "アンケートに答えてくれたお礼です。");
}

OPERATION(ResGeolocationResult) {
  answer.rewardPopupList.push_back({.title = "チェックイン",
    .description = "近くまで来てくれて、ありがとう！",
    .rewardList = {{.rewardType = static_cast<int32_t>(RewardType::Money), .rewardNum = 500}},
    .shareInfo = SnsShareNetworkModel{.message = "ポモロでチェックインしたよ！"}});
  auto& status = call.State<UserStatus>();
  status.money += 500;
  Engine::CopyFields(answer.acquisition.emplace().userStatus.emplace(), status);
}

}
