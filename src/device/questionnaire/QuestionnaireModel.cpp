/*
 * Turns the server's questionnaire into a list of pages and keeps the player's place and answers
 * in it. The constructor builds every page up front. After that Move changes the current page,
 * Choose alters the options on it, and Answers reads all pages into one Json. Options are held by
 * shared pointer, so a list that displays them sees the same selection that is counted and sent
 * here.
 */
#include "QuestionnaireModel.h"
#include "foundation/text/MessageManager.h"
#include "foundation/text/NumberExtension.h"
#include "player/RewardData.h"

using MessageManager::GetMessage;

int32_t QuestionnaireChoiceModel::SelectedCount() const {
  return static_cast<int32_t>(std::ranges::count_if(OptionList, [](auto& option) { return option->IsSelected; }));
}

// The order of the tests matters, as an earlier match hides the later ones. With five options, 2
// to 2 gives the fixed notice, 0 to 3 the optional one, 2 to 5 names only the minimum, and 2 to 3
// names both.
static std::string ChoiceNotice(int32_t min, int32_t max, int32_t count) {
  if (min == max) return GetMessage(MessageID::SelectableOptionFixedNotice, min);
  if (min == 0) return GetMessage(MessageID::SelectableOptionOptionalNotice, max);
  if (max == count) return GetMessage(MessageID::SelectableOptionAboveMinNotice, min);
  return GetMessage(MessageID::SelectableOptionMinMaxNotice, min, max);
}

static QuestionnairePageModel QuestionPage(const NetworkModel::QuestionNetworkModel& question) {
  QuestionnairePageModel page{.QuestionId = question.id,
    .QuestionnaireType = question.maxLength ? QuestionnaireType::InputField : QuestionnaireType::Choice,
    .Content = question.content};
  auto& choice = page.ChoiceModel;
  for (auto& text : question.options) {
    choice.OptionList.push_back(std::make_shared<QuestionnaireChoicePageOptionListData>());
    choice.OptionList.back()->OptionString = text;
  }
  auto count = static_cast<int32_t>(question.options.size());
  choice.HasOptions = count > 0;
  // Without limits from the server, anything from no option to all of them may be chosen.
  choice.SelectCountMax = question.max.value_or(count);
  choice.SelectCountMin = question.min.value_or(0);
  choice.NoticeString = ChoiceNotice(choice.SelectCountMin, choice.SelectCountMax, count);
  auto& input = page.InputFieldModel;
  input.MaxInputCharacterCount = question.maxLength.value_or(0);
  input.NoticeString = GetMessage(MessageID::MaxInputCharacterCountNotice, input.MaxInputCharacterCount);
  page.Notice = page.IsQuestionnaireTypeChoice() ? choice.NoticeString : input.NoticeString;
  return page;
}

QuestionnaireModel::QuestionnaireModel(const NetworkModel::ResQuestionnaire& res, int32_t questionnaireId)
  : QuestionnaireId(questionnaireId), QuestionPageCountMax(static_cast<int32_t>(res.questions.size())) {
  std::string rewards;
  for (auto& reward : res.rewards) {
    // The break goes before each reward but the first, so the text has no empty line at its end.
    if (!rewards.empty()) rewards += '\n';
    rewards += "「" + RewardData(static_cast<RewardType>(reward.rewardType), reward.rewardId, reward.rewardNum).Name() + " " +
      GetMessage(MessageID::SongSelectDecideWithImage, NumberExtension::ToCommaString(reward.rewardNum)) + "」";
  }
  PageList.push_back({.PageType = QuestionnairePageType::Start, .Description = GetMessage(MessageID::QuestionnaireStart, rewards)});
  for (auto& question : res.questions) PageList.push_back(QuestionPage(question));
  PageList.push_back({.PageType = QuestionnairePageType::End, .Description = GetMessage(MessageID::QuestionnaireEnd, rewards)});
}

void QuestionnaireModel::Move(int32_t step) {
  // Start and End are always in the list, so the upper bound is at least 1 and a step past either
  // end stays where it is.
  currentPageIndex = std::clamp(currentPageIndex + step, 0, static_cast<int32_t>(PageList.size()) - 1);
  if (CurrentPageModel().IsSingleSelect()) CurrentPageModel().ChoiceModel.Deselect();
}

bool QuestionnaireModel::Choose(int32_t option) {
  auto& page = CurrentPageModel();
  auto& choice = page.ChoiceModel;
  if (!page.IsQuestionnaireTypeChoice() || option < 0 || option >= static_cast<int32_t>(choice.OptionList.size())) return false;
  auto& chosen = choice.OptionList[option]->IsSelected;
  if (choice.IsSingleSelect()) return chosen = true;
  // A chosen option can always be given up, but a new one needs room: with a maximum of 3 and
  // three chosen, a fourth tap changes nothing.
  if (choice.IsMultiSelect() && (chosen || choice.SelectedCount() < choice.SelectCountMax)) chosen = !chosen;
  return false;
}

Json QuestionnaireModel::Answers() const {
  Json::Map answers;
  for (auto& page : PageList) {
    // Start and End carry no question id and so send nothing.
    if (!page.QuestionId) continue;
    Json answer;
    if (!page.IsQuestionnaireTypeChoice()) answer = page.InputFieldModel.AnswerString;
    else if (page.ChoiceModel.HasOptions) {
      // Starting from an empty list keeps "nothing chosen" a list. Numbers count from 0: the first
      // and third option give [0, 2].
      answer = Json::List{};
      for (int32_t number = 0; auto& option : page.ChoiceModel.OptionList) {
        if (option->IsSelected) answer.Add(number);
        ++number;
      }
    }
    answers[std::to_string(*page.QuestionId)] = answer;
  }
  return Json::Map{{"Answers", answers}};
}
