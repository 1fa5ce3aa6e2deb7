#pragma once
// A questionnaire of the server as the player walks through it: a beginning that names the rewards, a page for each
// question, an end that sends all answers at once.
#include "net/messages/Questionnaire.h"
#include "ui/lists/ListData.h"

ENUMERATION(QuestionnaireType, int32_t, Description = 0, Choice = 1, InputField = 2)
ENUMERATION(QuestionnairePageType, int32_t, Start = 0, Question = 1, End = 2)

struct QuestionnaireChoicePageOptionListData : IListData {
  std::string OptionString;
};

struct QuestionnaireChoiceModel {
  std::vector<std::shared_ptr<QuestionnaireChoicePageOptionListData>> OptionList;
  int32_t SelectCountMax = 0, SelectCountMin = 0;
  std::string NoticeString;
  bool HasOptions = false;                             // whether the server sent any
  bool IsSingleSelect() const { return SelectCountMin == 1 && SelectCountMax == 1; }
  bool IsMultiSelect() const { return SelectCountMax >= 2 && SelectCountMax >= SelectCountMin; }
  int32_t SelectedCount() const;
  bool IsEnableSelectCount() const { return SelectCountMin <= SelectedCount() && SelectedCount() <= SelectCountMax; }
  void Deselect() {
    for (auto& option : OptionList) option->IsSelected = false;
  }
};

struct QuestionnaireInputFieldModel {
  int32_t MaxInputCharacterCount = 0;
  std::string NoticeString, AnswerString;
};

struct QuestionnairePageModel {
  std::optional<int32_t> QuestionId;
  QuestionnairePageType PageType = QuestionnairePageType::Question;
  ::QuestionnaireType QuestionnaireType = ::QuestionnaireType::Description;
  std::string Description, Content, Notice;
  QuestionnaireChoiceModel ChoiceModel;
  QuestionnaireInputFieldModel InputFieldModel;
  bool IsQuestionnaireTypeChoice() const { return QuestionnaireType == ::QuestionnaireType::Choice; }
  bool IsSingleSelect() const { return IsQuestionnaireTypeChoice() && ChoiceModel.IsSingleSelect(); }
};

class QuestionnaireModel {
public:
  QuestionnaireModel(const NetworkModel::ResQuestionnaire& res, int32_t questionnaireId);
  int32_t QuestionnaireId;
  std::vector<QuestionnairePageModel> PageList;
  int32_t QuestionPageCountMax;
  QuestionnairePageModel& CurrentPageModel() { return PageList.at(currentPageIndex); }
  bool IsStartPageIndex() const { return currentPageIndex == 0; }
  bool IsEndPageIndex() const { return currentPageIndex + 1 == static_cast<int32_t>(PageList.size()); }
  void Move(int32_t step);
  // A question that is answered with one choice is answered anew each time; others keep what was chosen.
  // On: the tapped option changes what is chosen. Returns whether that moves on to the next page.
  bool Choose(int32_t option);
  Json Answers() const;                                // by question: chosen numbers, or a text

private:
  int32_t currentPageIndex = 0;
};
