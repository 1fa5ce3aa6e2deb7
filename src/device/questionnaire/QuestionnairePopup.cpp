/*
 * Shows a QuestionnaireModel page by page and sends its answers. Taps go to the model first and
 * the view is then drawn from it, wholly by Render after a page change, or by RenderButtons and
 * the list's nodes after a choice. ShowAndWaitHideAsync is the way in: it creates the popup, fills
 * it, and returns once it is hidden.
 */
#include "QuestionnairePopup.h"
#include "foundation/ImageExtensions.h"
#include "foundation/Utility.h"
#include "foundation/Ids.h"
#include "foundation/text/Format.h"
#include "net/ApiClient.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

using Orrery::Network::ApiClient;

void QuestionnaireChoicePageOptionListNode::UpdateData() {
  auto option = Data<QuestionnaireChoicePageOptionListData>();
  // A node may be updated while it has no option to show.
  if (!option) return;
  optionText->SetText(option->OptionString);
  checkMarkObject->SetActive(option->IsSelected);
  backgroundImage->SetColor(option->IsSelected ? selectedColor : Color());
  // The marks repeat when options outnumber them: with four colors, DataId 5 takes the one at
  // index 1. Each of the three lists needs at least one entry, since the remainder is taken by its
  // size.
  print->SetColor(colors[DataId % colors.size()]);
  sign->SetName(signs[DataId % signs.size()]);
  who->SetPicture(LittleIdolPicture(static_cast<size_t>(idols[DataId % idols.size()]), "happy"));
}

Task<> QuestionnairePopup::InitializeAsync(QuestionnaireModel questionnaire) {
  // Lives until this coroutine ends, so the block also covers the waits for the textures below.
  InputBlock block;
  // Must come before the handlers and Render, which use the model without asking whether it is
  // there.
  model = std::move(questionnaire);
  auto on = [this](Button& button, auto act) { button.Clicked().Subscribe(*this, act); };
  on(*prevButton, [this] { Move(-1); });
  on(*nextButton, [this] { Move(1); });
  on(*sendAnswerButton, [this] { Forget(SendAsync()); });
  optionList->AddNodeTapEvent([this](int option) { Choose(option); });
  // Each change is stored at once in the current page, so Move needs no saving step before it
  // leaves.
  answerInputField->onValueChanged.Add(
    [this](const std::string& text) { model->CurrentPageModel().InputFieldModel.AnswerString = text; }, this);
  // Drawn before the pictures are awaited, as text and buttons need none of them.
  Render();
  for (int32_t character = 0; auto& idol : idols)
    idol->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(LittleIdolPicture(++character, "happy")));
  auto texture = co_await ResourceManager::Instance().LoadTextureAsync(BackgroundMaster::GetFileName(BackgroundId::HarrowZenithMap));
  if (texture) background->SetSprite(Texture2DExtension::ToSprite(std::move(texture)));
}

void QuestionnairePopup::Move(int32_t step) {
  model->Move(step);
  Render();
}

void QuestionnairePopup::Render() {
  auto& page = model->CurrentPageModel();
  // The objects in `pages` must stand in the order of the enum: description 0, choice 1, input 2.
  for (size_t i = 0; i < pages.size(); ++i) pages[i]->SetActive(i == static_cast<size_t>(page.QuestionnaireType));
  pageCountObject->SetActive(page.QuestionId.has_value());
  if (page.QuestionId) pageCountText->SetText(fmt::format("{} / {}", *page.QuestionId, model->QuestionPageCountMax));
  descriptionText->SetText(page.Description);
  for (auto& text : questionTexts) text->SetText(page.Content);
  for (auto& text : noticeTexts) text->SetText(page.Notice);
  if (page.IsQuestionnaireTypeChoice()) optionList->MakeList(page.ChoiceModel.OptionList);
  if (page.QuestionnaireType == QuestionnaireType::InputField)
    answerInputField->Initialize(std::string(page.InputFieldModel.AnswerString), page.InputFieldModel.MaxInputCharacterCount);
  RenderButtons();
}

// Next opens only while the number of chosen options is within the limits: for 2 to 3, one chosen
// keeps it shut and a second opens it. Text pages can be left at any time, even empty.
void QuestionnairePopup::RenderButtons() {
  auto& page = model->CurrentPageModel();
  bool isEnd = model->IsEndPageIndex();
  prevButton->Host().SetActive(!model->IsStartPageIndex());
  nextButton->Host().SetActive(!isEnd && !page.IsSingleSelect());                   // one choice leads on by itself
  sendAnswerButton->Host().SetActive(isEnd);
  nextButton->SetInteractable(
    !page.IsQuestionnaireTypeChoice() || (page.ChoiceModel.IsMultiSelect() && page.ChoiceModel.IsEnableSelectCount()));
}

void QuestionnairePopup::Choose(int32_t option) {
  // Move draws the whole new page, so only a choice that stays here needs the refresh below.
  if (model->Choose(option)) return Move(1);
  optionList->UpdateAllNode();
  RenderButtons();
}

Task<> QuestionnairePopup::LeaveAsync() {
  if (co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(MessageID::QuestionnaireCancelConfirm))) co_await HideAsync();
}

Task<> QuestionnairePopup::SendAsync() {
  auto request = ApiClient::Instance().MakeRequest<NetworkModel::ResQuestionnaireAnswer>(
    {.id = model->QuestionnaireId, .json = Orrery::Common::Utility::ToBase64Json(model->Answers())});
  // After an error the popup stays open with its answers, so the player can send again.
  if ((co_await request->ConnectAsync()).isError) co_return;
  // Published before the message is confirmed, so the caller hears of the answers while the popup
  // is still open.
  finished.Publish();
  co_await DevuPopupCreator::OkPopupAsync(
    MessageID::QuestionnaireSendAnswerCompleted, MessageManager::GetMessage(MessageID::ButtonLabelConfirm));
  co_await HideAsync();
}

Task<> QuestionnairePopup::ShowAndWaitHideAsync(NetworkModel::ResQuestionnaire questions, int32_t id, std::function<void()> onAnswered) {
  auto popup = co_await PopupCreator::CreatePopupAsync<QuestionnairePopup>();
  co_await popup->InitializeAsync(QuestionnaireModel(questions, id));
  // Subscribed before the popup is shown, so that sending cannot happen unheard.
  popup->OnFinishedQuestionnaire().Subscribe(*popup, [onAnswered] {
    if (onAnswered) onAnswered();
  });
  co_await popup->ShowAndWaitHidePopupAsync();
}

DEFINE_COMPONENT(QuestionnaireChoicePageOptionListNode)
DEFINE_COMPONENT(QuestionnairePopup)
