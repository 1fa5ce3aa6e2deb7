/*
 * Runs the option screen and its two popups. OptionScene takes or builds the parameter that owns
 * the edited settings, hands it to OptionManager::Initialize and then builds the tab menu, whose
 * choices come back through Activate to SwitchPanel. The panels point into that parameter's
 * settings, so the manager holds on to it, and row values get there through each panel's Save,
 * which runs before sending and before the state is kept for a scene change. The story popup does
 * without the manager and moves its four rows itself.
 */
#include "OptionManager.h"
#include "SyncOptionUseCase.h"
#include "cards/CharacterVoice.h"
#include "device/sound/SoundManager.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/Hooks.h"
#include "foundation/SceneManager.h"
#include "player/Player.h"
#include "ui/skin/Icon.h"

OptionLoadParameter::OptionLoadParameter(OptionCategory category, std::function<void()> onChangeScene, OpenEventType eventType,
  std::optional<std::string> bgmByName, bool showReplayTab)
  : CategoryLocation(category),
    EventType(eventType),
    BgmByName(std::move(bgmByName)),
    ShowReplayTab(showReplayTab),
    Option(::Option::Current().Clone()),
    OnChangeScene(std::move(onChangeScene)) {
  // The name starts out as the player's present one, so saveAsync sees a difference only when the
  // name row was edited.
  Option.Game.UserName = Player::Instance().UserStatus.userName;
}

// ---- the pages together

void OptionManager::SetIsChanged(bool value) {
  isChanged = value;
  // The save button can be pressed only while something is unsaved.
  saveButton->SetInteractable(value);
}

void OptionManager::Initialize(
  std::shared_ptr<OptionLoadParameter> p, std::function<void()> closeAction, bool isPopup, bool onlyForReplay) {
  param = std::move(p);
  auto& option = param->Option;
  IsEvent = param->EventType != OpenEventType::None;
  // For replays alone the normal live panel moves into the replay slot. Below it then gets the
  // LiveStageReplay section and category, and the LiveStage line is skipped because its reference
  // is empty.
  if (onlyForReplay) {
    liveStageReplayPanel = liveStagePanel.Get();
    liveStagePanel = nullptr;
    if (auto title = Host().FindBelow("Title"))
      if (auto text = title->GetBelow<Text>(InactiveToo)) text->SetText(MessageManager::GetMessage(MessageID::OptionLiveStageReplay));
  }

  backButton->Clicked().Subscribe(*this, closeAction);
  if (!isPopup) ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*backButton);      // a popup sees to the key itself
  // A popup closes once its save is accepted; the full screen passes an empty function and stays
  // open.
  saveButton->Clicked().Subscribe(
    *this, [this, close = isPopup ? closeAction : std::function<void()>()] { Forget(saveAsync(this, close)); });

  // Live panels read their section from a member, not from the argument of Initialize, so these
  // three lines must come before the loop that initializes the panels.
  if (liveStagePanel) liveStagePanel->SetOptionAndCategory(option.LiveStage, OptionCategory::LiveStage);
  if (liveStageReplayPanel) liveStageReplayPanel->SetOptionAndCategory(option.LiveStageReplay, OptionCategory::LiveStageReplay);
  if (liveStageAutoPanel) liveStageAutoPanel->SetOptionAndCategory(option.LiveStageAuto, OptionCategory::LiveStageAuto);
  for (auto& panel : groups) panel->Initialize(option);
  // A lone page is never chosen through a tab, so the scroll view gets its content here.
  if (groups.size() == 1) scrollRect->content = &groups.front()->Host();
  CurrentCategory = param->CategoryLocation;
  SwitchSoundVolume();
  // Listens only after the rows are filled. The next line then sets the flag from the parameter,
  // so a screen that comes back with unsaved edits can still save them.
  for (auto item : view->GetAllBelow<OptionChangeableItem>(InactiveToo)) item->OnItemValueChange.Add([this] { SetIsChanged(true); }, this);
  SetIsChanged(param->IsChanged);

  auto& sound = SoundManager::Instance();
  // Kept as a member so that the sounds OptionSoundChecker plays stay held as long as the manager;
  // the voice number has to match the one in its cue names.
  checks = {sound.LoadCueSheet(CueSheetType::LiveSE, -1), sound.LoadCueSheet(CueSheetType::mypage, VoiceCheckId),
    CharacterVoiceUseCase::LoadCueSheet(CharacterVoiceUseCase::Find(VoiceCheckId, CharacterVoiceType::LiveSkill))};
}

// A live that was begun from here has its own sounds and volumes by now.
static bool IsLiveOn() { return SceneManager::Instance().IsCurrentScene(Scene::LiveStage); }

// The index is both a position in `groups` and an OptionCategory value, so the groups must stand
// in the order of that enumeration: 2 shows groups.at(2) and, of the three toggles, only
// liveStageToggle.
void OptionManager::SwitchPanel(int panelIndex) {
  CurrentCategory = static_cast<OptionCategory>(panelIndex);
  for (auto& panel : groups) panel->Host().SetActive(false);
  auto& shown = groups.at(panelIndex)->Host();
  scrollRect->content = &shown;
  shown.SetActive(true);
  ScrollToTop();
  SwitchSoundVolume();
  for (auto [toggle, category] : {std::pair(liveStageToggle.Get(), OptionCategory::LiveStage),
         {liveStageReplayToggle.Get(), OptionCategory::LiveStageReplay}, {liveStageAutoToggle.Get(), OptionCategory::LiveStageAuto}})
    if (toggle) toggle->SetActive(category == CurrentCategory);
}

void OptionManager::ScrollToTop() {
  // Stopped first, or a page still gliding could move on from the top.
  scrollRect->StopMovement();
  scrollRect->SetNormalizedPosition({0, 1});
}

// Gives null both when no panel has the category and when the one found is of another class;
// callers use that to ask whether the current tab is a live page.
template<class Panel> Panel* OptionManager::FirstPanel(OptionCategory category) const {
  for (auto& panel : groups)
    if (panel->Category == category) return dynamic_cast<Panel*>(panel.Get());
  return nullptr;
}

// Takes the volumes from the sliders as they stand. On Notification the cast to a live panel
// fails, so the sound page's sliders count; with neither page there, nothing changes.
void OptionManager::SwitchSoundVolume() {
  if (auto live = FirstPanel<OptionLiveStagePanel>(CurrentCategory)) live->ChangeSoundVolume();
  else if (auto sound = FirstPanel<OptionSoundPanel>(OptionCategory::Sound)) sound->ChangeSoundVolume();
}

void OptionManager::PlayTap() {
  if (auto live = FirstPanel<OptionLiveStagePanel>(CurrentCategory)) live->PlayTap();
}

// Rows, tab and flag must all be in the parameter before OnChangeScene runs, since that callback
// may pass the parameter on for the way back. Nothing is sent.
void OptionManager::SetSceneBackAction() {
  for (auto& panel : groups) panel->Save();
  param->CategoryLocation = CurrentCategory;
  param->IsChanged = isChanged;
  if (param->OnChangeScene) param->OnChangeScene();
}

// Once sent it ends, also when the screen has gone.
Task<> OptionManager::saveAsync(Ref<OptionManager> self, std::function<void()> closeAction) {
  for (auto& panel : self->groups) panel->Save();
  auto& option = self->param->Option;
  std::optional<std::string> userName;
  // An empty userName tells the use case that the name was not edited.
  if (option.Game.UserName != Player::Instance().UserStatus.userName) userName = option.Game.UserName;
  // The screen may be destroyed during the wait, so `self` is tested before use. After a refusal
  // the flag stays set and the save button usable.
  if (!co_await SyncOptionUseCase::SendOptionAsync(option, userName) || !self) co_return;
  self->SetIsChanged(false);
  if (closeAction) closeAction();
}

// ---- the scene

Task<> OptionScene::LoadAsync() {
  auto& scenes = SceneManager::Instance();
  optionLoadParam = scenes.LoadParameter<OptionLoadParameter>();
  if (!optionLoadParam) {
    optionLoadParam =
      std::make_shared<OptionLoadParameter>(OptionCategory::Game, std::function<void()>(), OpenEventType::None, std::nullopt, false);
    // The parameter owns this function, so a shared pointer captured here would keep both alive
    // for ever; hence the weak one.
    optionLoadParam->OnChangeScene = [kept = std::weak_ptr(optionLoadParam)] { SceneManager::Instance().ChangeBackParameter(kept.lock()); };
  }
  optionManager->Initialize(optionLoadParam, [] { SceneManager::Instance().Back(); }, false, false);

  Row items;
  // Entry i stands for category i, so `descriptions` must follow the enumeration's order as well.
  for (size_t i = 0; i < descriptions.size(); ++i) {
    auto item = std::make_shared<OptionMenu>();
    item->Category = static_cast<OptionCategory>(i);
    item->description = descriptions[i];
    items.push_back(std::move(item));
  }
  // Needs CurrentCategory, which optionManager->Initialize has just taken from the parameter.
  co_await initialize(std::move(items), static_cast<int>(optionManager->CurrentCategory));
  // The node is hidden rather than removed, so the indices of the later tabs still match their
  // categories.
  if (!optionLoadParam->ShowReplayTab) menu->Nodes.at(static_cast<size_t>(OptionCategory::LiveStageReplay))->Host().SetActive(false);
  homeButton->Host().SetActive(!Hooks::inTutorial());
  homeButton->Clicked().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::Home); });
}

void OptionScene::Activate(TabListMenuNode& node) {
  optionManager->SwitchPanel(node.Index);
  title->SetText(menu->LabelAt(node.Index));
  caption->SetText(descriptions.at(node.Index));
  TabListSceneBase::Activate(node);
}

void OptionScene::OnDestroy() {
  // Goes back to the saved volumes, not those of the edited copy, unless a live is running or the
  // sound manager is already gone.
  if (SoundManager::Existing() && !IsLiveOn()) Option::Current().ApplyVolumes(false);
}

// ---- popups

void OptionLiveStagePopup::initialize() {
  setCloseButton(false);
  OnClose.Add([] { Option::Current().ApplyVolumes(true); });
}

Task<> OptionLiveStagePopup::ShowForReplaysAsync() {
  auto popup = co_await CreateInstanceFromTemplateRootComponentAsync();
  // Each opening makes a new parameter and so a fresh copy; edits left unsaved last time do not
  // return.
  popup->manager->Initialize(
    std::make_shared<OptionLoadParameter>(OptionCategory::LiveStageReplay), [popup] { popup->Hide(); }, true, true);
  popup->Show();
  co_await popup->WaitHidePopupAsync();
}

void OptionEpisodePopup::initialize() {
  setCloseButton(false);
  auto& option = Option::Current();
  // What was only tried out is forgotten, and the saved volumes are heard again.
  OnClose.Add([this] {
    // Current() is asked again at closing, because a save may have come in between.
    Option::Current().ApplyVolumes(false);
    if (onBgmVolume) onBgmVolume(Option::Current().Sound.BgmVolume);
  });
  textSpeed->Initialize(option.Game.TextSpeed);
  bgm->Initialize(option.Sound.BgmVolume);
  se->Initialize(option.Sound.SEVolume);
  voice->Initialize(option.Sound.VoiceVolume);
  for (auto item : {bgm, se, voice}) item->OnValueChange.Add([this](float) { ChangeSoundVolume(); }, this);
  reset->Clicked().Subscribe(*this, [this] {
    for (auto item : {bgm, se, voice}) item->SetValue(Option::InitialVolume);
  });
  backButton->Clicked().Subscribe(*this, [this] { Hide(); });
  saveButton->Clicked().Subscribe(*this, [this] { Forget(saveAsync(this)); });
  voices = SoundManager::Instance().LoadCueSheet(CueSheetType::mypage, OptionManager::VoiceCheckId);
}

void OptionEpisodePopup::ChangeSoundVolume() {
  // There is no tap slider here, so -1 stands in the place where the live page passes its tap
  // volume.
  SoundManager::Instance().SetVolume(bgm->Value(), se->Value(), voice->Value(), -1);
  if (onBgmVolume) onBgmVolume(bgm->Value());
}

Task<> OptionEpisodePopup::saveAsync(Ref<OptionEpisodePopup> self) {
  // Starts from all the current settings and changes four, so the rest are sent as they were. A
  // refusal leaves the popup open with its values.
  auto option = Option::Current().Clone();
  option.Game.TextSpeed = self->textSpeed->Value();
  option.Sound.BgmVolume = self->bgm->Value();
  option.Sound.SEVolume = self->se->Value();
  option.Sound.VoiceVolume = self->voice->Value();
  if (co_await SyncOptionUseCase::SendOptionAsync(option) && self) self->Hide();
}

Task<> OptionEpisodePopup::ShowForEpisodeAsync(std::function<void(float)> onBgmVolume) {
  auto popup = co_await CreateInstanceFromTemplateRootComponentAsync();
  popup->onBgmVolume = std::move(onBgmVolume);
  popup->Show();
  co_await popup->WaitHidePopupAsync();
}

// ---- how loud is it?

void OptionSoundChecker::OnPointerDown(const PointerEvent&) {
  // Voices start on the press, effects on the release. Stopping the last voice keeps repeated
  // presses from overlapping. With VoiceCheckId 4 the cue is vo_liveskill_004_000_001 for lives
  // and vo_mypage_004_000_002 otherwise.
  if (soundType != Type::Voice) return;
  auto& sound = SoundManager::Instance();
  sound.StopVoice();
  sound.PlayVoice(
    fmt::format("vo_{}_{:03}_000_{}", forLiveCheck ? "liveskill" : "mypage", OptionManager::VoiceCheckId, forLiveCheck ? "001" : "002"), 0,
    {});
}

void OptionSoundChecker::OnPointerUp(const PointerEvent&) {
  if (soundType != Type::SE) return;
  SoundManager::Instance().StopSE();
  if (!forLiveCheck) return PlaySE(SE::ButtonTap);
  // Goes through the manager, since the tap sound belongs to whichever live page is shown.
  if (auto manager = GetAbove<OptionManager>()) manager->PlayTap();
}

DEFINE_COMPONENT(OptionManager)
DEFINE_COMPONENT(OptionScene)
DEFINE_COMPONENT(OptionLiveStagePopup)
DEFINE_COMPONENT(OptionEpisodePopup)
DEFINE_COMPONENT(OptionSoundChecker)
