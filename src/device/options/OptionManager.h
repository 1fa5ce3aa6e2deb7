#pragma once
// The option screen edits a copy. Only what the server has accepted becomes the player's settings; until then volumes are
// heard as they stand on the screen, and leaving brings the saved ones back.
//
//   SceneManager::Instance().LoadScene(Scene::Option, std::make_shared<OptionLoadParameter>(OptionCategory::LiveStage));
#include "OptionPanels.h"
#include "device/sound/SoundManager.h"
#include "player/Types.h"
#include "ui/popups/BasePopUp.h"
#include "ui/widgets/TabListSceneBase.h"

struct OptionLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(OptionLoadParameter, ISceneLoadParameter)
  FIELD(CategoryLocation, OptionCategory) = OptionCategory::Game;        // the tab that is shown first
  FIELD(EventType, OpenEventType) = OpenEventType::None;                 // of the screen that opened it
  FIELD(BgmByName, std::optional<std::string>);                          // the music that goes on
  FIELD(ShowReplayTab, bool) = true;
  RECORD_END
  explicit OptionLoadParameter(OptionCategory category = OptionCategory::Game, std::function<void()> onChangeScene = {},
    OpenEventType eventType = OpenEventType::None, std::optional<std::string> bgmByName = {}, bool showReplayTab = true);
  ::Option Option;                                                       // what is edited
  bool IsChanged = false;
  std::function<void()> OnChangeScene;
};

class OptionManager : public Component {
  DECLARE_COMPONENT(OptionManager, Component)
  FIELD(groups, std::vector<Ref<OptionPanel>>);                          // by category
  FIELD(liveStagePanel, OptionalRef<OptionLiveStagePanel>);
  FIELD(liveStageReplayPanel, OptionalRef<OptionLiveStagePanel>);
  FIELD(liveStageAutoPanel, OptionalRef<OptionLiveStagePanel>);
  FIELD(backButton, Ref<Button>);
  FIELD(saveButton, Ref<Button>);
  FIELD(view, Ref<Object>);
  FIELD(scrollRect, Ref<ScrollView>);
  FIELD(liveStageToggle, OptionalRef<Object>);                           // each shown only on its tab
  FIELD(liveStageReplayToggle, OptionalRef<Object>);
  FIELD(liveStageAutoToggle, OptionalRef<Object>);
  RECORD_END
public:
  static constexpr int VoiceCheckId = 4;                                 // whose voice tells how loud voices are
  OptionCategory CurrentCategory = OptionCategory::Game;
  bool IsEvent = false;
  bool IsChanged() const { return isChanged; }
  void SetIsChanged(bool value);

  void Initialize(std::shared_ptr<OptionLoadParameter> p, std::function<void()> closeAction, bool isPopup, bool onlyForReplay);
  void SwitchPanel(int panelIndex);
  void ScrollToTop();
  void SwitchSoundVolume();
  void SetSceneBackAction();                                             // the screen comes back as it is now
  void PlayTap();                                                        // as the shown lives would

private:
  static Task<> saveAsync(Ref<OptionManager> self, std::function<void()> closeAction);
  template<class Panel> Panel* FirstPanel(OptionCategory category) const;
  std::shared_ptr<OptionLoadParameter> param;
  std::vector<SoundManager::Sheet> checks;                   // what tells how loud it is
  bool isChanged = false;
};

struct OptionMenu : TabListMenuData {
  OptionCategory Category = OptionCategory::Game;
};

class OptionScene : public TabListSceneBase {
  DECLARE_COMPONENT(OptionScene, TabListSceneBase)
  FIELD(optionManager, Ref<OptionManager>);
  FIELD(title, Ref<Text>);                                               // of the page
  FIELD(caption, Ref<Text>);
  FIELD(homeButton, Ref<Button>);
  FIELD(descriptions, std::vector<std::string>);
  RECORD_END
  std::optional<std::string> bgmByName() const override { return optionLoadParam ? optionLoadParam->BgmByName : std::nullopt; }
  std::shared_ptr<OptionLoadParameter> optionLoadParam;
  Task<> LoadAsync() override;
  void OnEntered() override { optionManager->SwitchSoundVolume(); }

public:
  void Activate(TabListMenuNode& node) override;
  void OnDestroy() override;
};

// The settings of replays alone, over the record of lives.
class OptionLiveStagePopup : public FlatPopup<OptionLiveStagePopup> {
  DECLARE_COMPONENT(OptionLiveStagePopup, FlatPopup<OptionLiveStagePopup>)
  FIELD(manager, Ref<OptionManager>);
  RECORD_END
public:
  static Task<> ShowForReplaysAsync();

protected:
  void initialize() override;
};

// What matters while a story is read.
class OptionEpisodePopup : public FlatPopup<OptionEpisodePopup> {
  DECLARE_COMPONENT(OptionEpisodePopup, FlatPopup<OptionEpisodePopup>)
  FIELD(textSpeed, Ref<OptionItemToggleButton>);
  FIELD(bgm, Ref<OptionItemVolume>);
  FIELD(se, Ref<OptionItemVolume>);
  FIELD(voice, Ref<OptionItemVolume>);
  FIELD(reset, Ref<Button>);
  FIELD(backButton, Ref<Button>);
  FIELD(saveButton, Ref<Button>);
  RECORD_END
public:
  // The story's own music follows its slider through `onBgmVolume`.
  static Task<> ShowForEpisodeAsync(std::function<void(float)> onBgmVolume = {});

protected:
  void initialize() override;

private:
  void ChangeSoundVolume();
  static Task<> saveAsync(Ref<OptionEpisodePopup> self);
  std::function<void(float)> onBgmVolume;
  SoundManager::Sheet voices;
};

// Buttons that let one hear how loud it is.
class OptionSoundChecker : public Component, public IPointerDown, public IPointerUp {
public:
  MEMBER_ENUMERATION(Type, int32_t, SE = 0, Voice = 1)
  DECLARE_COMPONENT(OptionSoundChecker, Component)
  FIELD(forLiveCheck, bool) = false;
  FIELD(soundType, Type) = Type::SE;
  RECORD_END
public:
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
};
