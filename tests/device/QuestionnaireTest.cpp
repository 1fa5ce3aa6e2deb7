/*
 * Checks the questionnaire popup from its start page to the answers that reach the server. The
 * model makes a page of each question and decides whether it takes one choice, several, or text.
 * The popup leads through these pages, keeps what was chosen while the player goes back and forth,
 * and sends everything together at the end. Leaving early asks first and sends nothing.
 */
#include "tests/support/AtClient.h"
#include "device/questionnaire/QuestionnairePopup.h"

using NetworkModel::QuestionNetworkModel, NetworkModel::ResQuestionnaire;

struct QuestionnaireTest : AtClient {
  // Opening, closing and requests block the input, so the wait ends when the player could act
  // again. The extra 0.6 seconds let movements come to rest.
  void Settle() {
    EXPECT_TRUE(App::PlayUntil([] { return !InputBlocker::Instance().IsBlocking(); }));
    App::Play(0.6);
  }
  // One question of each kind. The last has an option as well, but its maxLength makes it a
  // question for text.
  const ResQuestionnaire questions{
    .questions = {{.id = 11, .content = "すきなアイドルは？", .max = 1, .min = 1, .options = {"花", "月", "星"}},
      {.id = 12, .content = "どこで遊びますか？", .max = 2, .min = 1, .options = {"家", "電車", "学校"}},
      {.id = 13, .content = "ひとことどうぞ", .maxLength = 100, .options = {"x"}}},
    .rewards = {{.rewardType = static_cast<int64_t>(RewardType::Money), .rewardNum = 500}}};
};

TEST_F(QuestionnaireTest, TellsHowManyCanBeChosen) {
  struct Case {
    std::optional<int32_t> max, min, maxLength;
    const char* notice;
    bool single, multi;
  };
  // A missing max means as many as there are options, hence the 3 in the third notice. With min
  // and max both 1 a single choice is made. A maxLength overrides the notice for choices and makes
  // the page one for text, even though IsMultiSelect still follows max.
  for (auto& [max, min, maxLength, notice, single, multi] : std::vector<Case>{{1, 1, {}, "1つ選んでください", true, false},
         {{}, 1, {}, "1つ以上選んでください", false, true}, {{}, 0, {}, "3つまで選べます", false, true},
         {2, 1, {}, "1つ以上2つまで選べます", false, true}, {2, 1, 100, "100文字まで入力できます", false, true}}) {
    QuestionnaireModel model({.questions = {{.id = 1, .maxLength = maxLength, .max = max, .min = min, .options = {"a", "b", "c"}}}}, 5);
    // Page 0 is the start page, so the first question is at 1.
    auto& page = model.PageList.at(1);
    EXPECT_EQ(page.Notice, notice);
    EXPECT_EQ(page.ChoiceModel.IsSingleSelect(), single);
    EXPECT_EQ(page.ChoiceModel.IsMultiSelect(), multi);
    EXPECT_EQ(page.IsQuestionnaireTypeChoice(), !maxLength);
  }
}

TEST_F(QuestionnaireTest, IsAnsweredPageByPage) {
  int answered = 0;
  // Not waited for, since the popup ends only after the steps below have been played.
  Forget(QuestionnairePopup::ShowAndWaitHideAsync(questions, 1, [&] { ++answered; }));
  Settle();
  Shot("questionnaire-start");
  EXPECT_TRUE(Walks::Shows("500"));
  Tap("Next");
  App::Play(0.5);
  EXPECT_TRUE(Walks::Shows("11 / 3"));
  auto tap = [&](std::string_view option) {
    for (auto node : ObjectWorld::FindAll<QuestionnaireChoicePageOptionListNode>())
      if (node->GetBelow<Text>()->GetText() == option) node->Get<Button>()->Press();
    App::Play(0.3);
  };
  tap("月");                                                         // one choice leads on
  EXPECT_TRUE(Walks::Shows("どこで遊びますか？"));
  // Without a choice the min of 1 isn't reached, so the player can't go on.
  EXPECT_FALSE(ObjectWorld::FindObject("Next")->Get<Button>()->IsInteractable());
  // At most two may be chosen. 家 and 学校 fill the page, so 電車 is refused; 家 is then taken back and
  // chosen again. What remains is 0 and 2, written in the order of the options and not of the
  // taps.
  for (auto option : {"家", "学校", "電車", "家", "家"}) tap(option);
  Shot("questionnaire-choice");
  Tap("Prev");
  App::Play(0.3);
  EXPECT_FALSE(Walks::Shows("次へ"));
  // Replaces the 月 chosen before and leads on by itself to the second question, whose choices are
  // still there, so Next is open at once.
  tap("星");
  Tap("Next");
  App::Play(0.3);
  ObjectWorld::Find<InputFieldEvent>()->UpdateText("たのしい");
  Shot("questionnaire-text");
  Tap("Next");
  App::Play(0.3);
  // The first sending fails. The button of the popup that tells of it sends again, and only the
  // second round may report the answers as given.
  server.faults.Add("questionnaire/answer", Server::Fault::Status);
  Tap("Send");
  for (int arrived : {0, 1}) {                                      // the answers are sent until they have arrived
    Settle();
    EXPECT_EQ(answered, arrived);
    ASSERT_TRUE(ObjectWorld::Find<DevuPopup>());
    ObjectWorld::Find<DevuPopup>()->GetBelow<Button>()->Press();
    Settle();
  }
  EXPECT_FALSE(ObjectWorld::Find<QuestionnairePopup>());
  EXPECT_EQ(*requests.back().Find("id"), "1");
  // Choices are sent as lists of positions counted from 0, text as a string, each under the id of
  // its question.
  EXPECT_EQ(Orrery::Common::Utility::DecodeBase64Text(*requests.back().Find("json")),
    R"({"Answers":{"11":[2],"12":[0,2],"13":"\u305f\u306e\u3057\u3044"}})");
}

TEST_F(QuestionnaireTest, LeavingIsConfirmed) {
  Forget(QuestionnairePopup::ShowAndWaitHideAsync(questions, 1, {}));
  Settle();
  // The buttons stand with Yes first, so 1 is No. No has to leave the questionnaire open, or there
  // would be nothing to close in the second round.
  for (int answer : {1, 0}) {                                       // No, then Yes
    Tap("Close");
    Settle();
    ObjectWorld::Find<DevuPopup>()->GetAllBelow<Button>().at(answer)->Press();
    Settle();
    EXPECT_EQ(ObjectWorld::Find<QuestionnairePopup>() != nullptr, answer == 1);
  }
  EXPECT_TRUE(requests.empty());
}
