/*
 * Lets the player edit the sorting and filtering of a card list, and save or load presets of it.
 * Edit hands the models to the base popup; the overload for owned cards also keeps a pointer to
 * the model, which presets and the suggested direction work on, so the model has to outlive the
 * popup's use of it. In the preset popup, a PresetRow asks for confirmation and publishes its
 * index, which travels through the popup's result back to OpenPresetsAsync.
 */
#include "UserCardSortFilterPopup.h"
#include "foundation/text/MessageManager.h"
#include "net/ApiClient.h"
#include "net/messages/Account.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"

void UserCardSortFilterPopup::Edit(UserCardSortFilterModel& edited, SortFilterTab tab) {
  model = &edited;
  isFirstOrder = edited.SortModel.IsDefault();
  auto& sort = edited.SortModel;
  auto& filter = edited.FilterModel;
  SortFilterPopup::Edit(edited,
    {&sort.SortGroupModel, &sort.AscDescModel, &filter.MainTypeFilterModel.Options, &filter.RarityFilterModel.Options,
      &filter.LiveSkillFilterModel.Options, &filter.OtherFilterModel.Options},
    tab);
}

void UserCardSortFilterPopup::Edit(ListSetting& choice, CardSortGroup& sort, CardFilterGroup& filter, SortFilterTab tab) {
  model = nullptr;
  // Hidden because OpenPresetsAsync uses model without a null check, and here it is null.
  presetButton->Host().SetActive(false);
  SortFilterPopup::Edit(choice,
    {&sort.SortGroupModel, &sort.AscDescModel, &filter.TypeFilter.Options, &filter.RarityFilter.Options, &filter.LiveSkillFilter.Options,
      &filter.OtherFilter.Options},
    tab);
}

void UserCardSortFilterPopup::initialize() {
  SortFilterPopup::initialize();
  presetButton->Clicked().Subscribe(*this, [this] { Forget(OpenPresetsAsync()); });
  groups.front()->OnValueChanged().Subscribe(*this, [this] { SuggestDirection(); });
}

// Whoever leaves the first order for an amount looks for the most of it.
void UserCardSortFilterPopup::SuggestDirection() {
  // Leaves the direction alone for cards without a model, for a list that was not in its default
  // order, and once the direction counts as changed.
  if (!model || !isFirstOrder || model->SortModel.AscDescModel.IsChanged()) return;
  model->SortModel.AscDescModel.Select(static_cast<int32_t>(model->SortModel.IsByAmount() ? AscDescType::Desc : AscDescType::Asc));
  Render();
}

Task<> UserCardSortFilterPopup::OpenPresetsAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<PresetPopup>();
  auto [index, isSave] = co_await popup->ShowAndWaitHidePopupAsync();
  // Index 0 is the empty result: no preset was decided on.
  if (!index) co_return;
  if (isSave) model->SavePreset(index);
  else model->LoadPreset(index);
  // A loaded preset may bring another order, so whether a direction may still be suggested is
  // judged afresh.
  isFirstOrder = model->SortModel.IsDefault();
  Render();
}

// ---- presets

void PresetPopup::initialize() {
  for (int32_t i = 1; i <= UserCardSortFilterModel::MaxPresetNum; ++i) {
    // Rows are copies of rowBase under the same parent, switched on one by one so that they show
    // even if rowBase itself is inactive.
    auto row = rowBase->Host().Clone(rowBase->Host().Parent())->Get<PresetRow>();
    row->Host().SetActive(true);
    row->Initialize(i);
    row->OnDecided().Subscribe(*this, [this](PresetData data) { setResultValue(data); });
  }
}

static std::string PresetNameKey(int32_t presetIndex) { return "PresetName" + std::to_string(presetIndex); }
std::string PresetRow::DefaultName() const { return MessageManager::GetMessage(MessageID::Preset) + std::to_string(presetIndex); }
std::string PresetRow::Name() const { return SaveManager::GetString(PresetNameKey(presetIndex), DefaultName()); }

void PresetRow::Initialize(int32_t index) {
  // Set before Name is called, as the settings key and the default name are both built from it.
  presetIndex = index;
  number->SetText(std::to_string(index));
  nameField->Initialize(Name());
  nameField->onEndEdit.Add([this](const std::string& text) {
    // Leaving the field without a change costs no request.
    if (text != Name()) Forget(RenameAsync(text));
  });
  saveButton->Clicked().Subscribe(*this, [this] { Forget(DecideAsync(MessageID::PresetSaveConfirm, true)); });
  loadButton->Clicked().Subscribe(*this, [this] { Forget(DecideAsync(MessageID::PresetLoadConfirm, false)); });
}

// The server has the last word on what a name may be.
Task<> PresetRow::RenameAsync(std::string text) {
  auto request = Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResValidateString>({.text = text});
  if (auto [isError, reply] = co_await request->ConnectAsync(); !isError) {
    // A default name is not stored, so it goes on following the message text. What is stored is
    // the server's reply, not what was typed.
    if (reply->resultText == DefaultName()) SaveManager::DeleteKey(PresetNameKey(presetIndex));
    else SaveManager::SetString(PresetNameKey(presetIndex), reply->resultText);
  }
  // Shows the accepted name or, after an error, puts the former one back.
  nameField->SetText(Name());
}

Task<> PresetRow::DecideAsync(MessageID question, bool isSave) {
  // Asks with the name in the field; on a no, nothing is published and the preset popup gets no
  // result from this row.
  if (co_await DevuPopupCreator::YesNoPopupAsync(MessageManager::GetMessage(question, nameField->GetText())))
    onDecided.Publish({.PresetIndex = presetIndex, .IsSave = isSave});
}

DEFINE_COMPONENT(UserCardSortFilterPopup)
DEFINE_COMPONENT(PresetRow)
DEFINE_COMPONENT(PresetPopup)
