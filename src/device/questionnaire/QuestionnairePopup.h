/*
 * Declares the questionnaire popup and the list node that draws one option of a choice question.
 * The popup owns the model, while the nodes read options out of it through the list data they
 * share. A tap reaches the popup rather than the node, which only redraws itself in UpdateData.
 */
#pragma once
#include "QuestionnaireModel.h"
#include "engine/scene/text/Text.h"
#include "foundation/InputFieldEvent.h"
#include "ui/lists/GridScrollList.h"
#include "ui/popups/PopupCreator.h"
#include "ui/skin/Icon.h"
#include "ui/widgets/DownloadedPictures.h"

class QuestionnaireChoicePageOptionListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(QuestionnaireChoicePageOptionListNode, ScrollListNodeBase)
  FIELD(backgroundImage, Ref<Graphic>);
  FIELD(checkMarkObject, Ref<Object>);
  FIELD(optionText, Ref<Text>);
  FIELD(selectedColor, Color);
  // Answers are told apart by these, one after the other.
  FIELD(print, Ref<Panel>);
  FIELD(sign, Ref<Icon>);
  FIELD(who, Ref<PaintedSign>);
  // These three are picked from by the node's DataId and start over when they run out, so their
  // lengths may differ, but none may be empty.
  FIELD(colors, std::vector<Color>);
  FIELD(signs, std::vector<std::string>);
  FIELD(idols, std::vector<int32_t>);
  RECORD_END
public:
  void UpdateData() override;
};

class QuestionnairePopup : public PopupBase<QuestionnairePopup> {
  DECLARE_COMPONENT(QuestionnairePopup, PopupBase<QuestionnairePopup>)
  FIELD(prevButton, Ref<Button>);
  FIELD(nextButton, Ref<Button>);
  FIELD(sendAnswerButton, Ref<Button>);
  FIELD(background, Ref<Image>);
  FIELD(pageCountObject, Ref<Object>);
  FIELD(pageCountText, Ref<Text>);
  FIELD(pages, std::vector<Ref<Object>>);              // by QuestionnaireType
  FIELD(descriptionText, Ref<Text>);
  FIELD(idols, std::vector<Ref<RawImage>>);            // who asks
  FIELD(questionTexts, std::vector<Ref<Text>>);        // of the choices and of the text
  FIELD(noticeTexts, std::vector<Ref<Text>>);
  FIELD(optionList, Ref<GridScrollList>);
  FIELD(answerInputField, Ref<InputFieldEvent>);
  RECORD_END
public:
  Task<> InitializeAsync(QuestionnaireModel questionnaire);
  Stream<> OnFinishedQuestionnaire() { return finished.AsStream(); }      // once the answers have arrived
  // Until it is closed.
  static Task<> ShowAndWaitHideAsync(NetworkModel::ResQuestionnaire questions, int32_t id, std::function<void()> onAnswered);

protected:
  PopupBaseModel createPopupBaseModel() const override { return {.IsPlayAnimation = false, .IsAdjustSafeArea = false}; }
  void onTapBackground() override { Forget(LeaveAsync()); }              // asks before the answers are lost

private:
  void Render();
  // Apart from Render because a tap on an option changes the buttons but neither the page nor its
  // list.
  void RenderButtons();
  void Move(int32_t step);
  void Choose(int32_t option);
  Task<> LeaveAsync();
  Task<> SendAsync();
  // Empty until InitializeAsync has run; Render, Move, Choose and SendAsync all rely on it.
  std::optional<QuestionnaireModel> model;
  // Fires only after a send without error, not when the player leaves early.
  Subject<> finished;
};
