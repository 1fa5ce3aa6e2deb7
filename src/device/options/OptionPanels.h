/*
 * Defines the pages behind the option tabs and the category that ties each to its tab and section.
 * OptionManager sees them as OptionPanel: it calls Initialize once the settings exist and Save
 * whenever the rows must be written back. Simple pages find their section inside the Option they
 * are given, while live pages must be told theirs first. A live page is made of an outer panel
 * with volumes and buttons and two inner panels, all working on the same LiveStageOption. The
 * section pointers are borrowed and own nothing.
 */
#pragma once
// The pages of the option screen: each fills its rows from a section of the options and writes them back.
#include "Option.h"
#include "OptionItems.h"
#include "foundation/Scene.h"
#include "ui/widgets/TabListMenu.h"

// The numbers are also positions in OptionManager's groups, the menu entries and their
// descriptions. A new or moved value means reordering all of them: 3 must be the replay page
// everywhere.
ENUMERATION(OptionCategory, int32_t, Game = 0, Sound = 1, LiveStage = 2, LiveStageReplay = 3, LiveStageAuto = 4, Notification = 5)

class OptionManager;

class OptionPanel : public Component {
  ABSTRACT_COMPONENT(OptionPanel, Component)
public:
  // OptionManager finds panels by this value. For live pages SetOptionAndCategory overwrites it at
  // run time.
  FIELD(Category, OptionCategory) = OptionCategory::Game;
  RECORD_END
  virtual void Initialize(Option& option) = 0;         // which outlives the panel's use
  // Needs Initialize first and may run many times, before a send as well as before a scene change.
  // It fills the section and sends nothing.
  virtual void Save() = 0;
};

class OptionGamePanel : public OptionPanel {
  DECLARE_COMPONENT(OptionGamePanel, OptionPanel)
  FIELD(userName, Ref<OptionItemName>);
  FIELD(textSpeed, Ref<OptionItemToggleButton>);
  FIELD(autoSell, Ref<OptionAutoSellButton>);
  FIELD(autoLockBorder, Ref<OptionItemAutoCardLock>);
  // Shown while at least one of the next two rows is.
  FIELD(screenHeading, Ref<Object>);
  FIELD(orientation, Ref<OptionItemToggleButton>);
  FIELD(maskColor, Ref<OptionItemToggleButton>);
  FIELD(autoLiveConfirm, Ref<OptionItemOnOff>);
  FIELD(practiceLiveConfirm, Ref<OptionItemOnOff>);
  RECORD_END
public:
  void Initialize(Option& option) override;
  void Save() override;

private:
  // Null until Initialize; Save uses it without a test.
  GameOption* option = nullptr;
};

class OptionSoundPanel : public OptionPanel {
  DECLARE_COMPONENT(OptionSoundPanel, OptionPanel)
  FIELD(bgm, Ref<OptionItemVolume>);
  FIELD(se, Ref<OptionItemVolume>);
  FIELD(voice, Ref<OptionItemVolume>);
  // Sets the three volumes back, but not liveStartVoice.
  FIELD(reset, Ref<Button>);
  FIELD(liveStartVoice, Ref<OptionItemOnOff>);
  RECORD_END
public:
  void Initialize(Option& option) override;
  void Save() override;
  // Public because OptionManager calls it on a change of tab, besides the sliders.
  void ChangeSoundVolume();

private:
  SoundOption* option = nullptr;
};

class OptionNotificationPanel : public OptionPanel {
  DECLARE_COMPONENT(OptionNotificationPanel, OptionPanel)
  FIELD(recovery, Ref<OptionItemOnOff>);
  FIELD(request, Ref<OptionItemToggleButton>);
  FIELD(greeting, Ref<OptionItemOnOff>);
  FIELD(gacha, Ref<OptionItemOnOff>);
  FIELD(loginBonus, Ref<OptionItemOnOff>);
  RECORD_END
public:
  void Initialize(Option& option) override;
  void Save() override;

private:
  NotificationOption* option = nullptr;
};

// ---- lives: one set of settings for normal ones, one for replays, one for automatic play

class OptionLiveStagePanelBase : public OptionPanel {
  ABSTRACT_COMPONENT(OptionLiveStagePanelBase, OptionPanel)
  RECORD_END
public:
  // Call this before Initialize. It lets one panel serve different sections: in the replay popup
  // the normal live panel is given LiveStageReplay. The section is kept by address, so it must
  // outlive the panel's use.
  void SetOptionAndCategory(LiveStageOption& section, OptionCategory category) {
    option = &section;
    Category = category;
  }

protected:
  LiveStageOption* option = nullptr;
};

// Holds the rows for speed, timing and notes. It fills no section by itself; the outer panel
// passes one in.
class OptionLiveStagePanelBasic : public OptionLiveStagePanelBase {
  DECLARE_COMPONENT(OptionLiveStagePanelBasic, OptionLiveStagePanelBase)
  FIELD(speed, Ref<OptionItemPlusMinus>);
  FIELD(speedResetButton, Ref<Button>);
  FIELD(calibration, Ref<OptionItemPlusMinusCalibrationValue>);
  FIELD(calibrationResetButton, Ref<Button>);
  FIELD(displays, Ref<OptionItemFlags>);
  FIELD(effects, Ref<OptionItemFlags>);
  FIELD(guideLine, Ref<OptionItemToggleButton>);
  FIELD(mirror, Ref<OptionItemOnOff>);
  // May report a negative value, which Save takes as no choice.
  FIELD(noteType, Ref<OptionLiveStageNoteType>);
  FIELD(noteScale, Ref<OptionItemPlusMinus>);
  FIELD(noteScaleResetButton, Ref<Button>);
  FIELD(skyAlpha, Ref<OptionItemVolume>);
  FIELD(skyAlphaResetButton, Ref<Button>);
  FIELD(highlights, Ref<OptionItemFlags>);
  FIELD(pauseTap, Ref<OptionItemToggleButton>);
  RECORD_END
public:
  void Initialize(Option& option) override;
  void Save() override;
};

// Covers fields of the section that the basic panel does not touch, so neither overwrites the
// other on Save.
class OptionLiveStagePanelMode : public OptionLiveStagePanelBase {
  DECLARE_COMPONENT(OptionLiveStagePanelMode, OptionLiveStagePanelBase)
  FIELD(coopLiveDisplays, Ref<OptionItemFlags>);
  FIELD(coopLiveEffects, Ref<OptionItemFlags>);
  FIELD(coopLiveFilterAlpha, Ref<OptionItemVolume>);
  FIELD(resetCoopLiveFilterAlpha, Ref<Button>);
  FIELD(coopLiveLaneAlpha, Ref<OptionItemVolume>);
  FIELD(resetCoopLiveLaneAlpha, Ref<Button>);
  FIELD(sdColor, Ref<OptionItemToggleButton>);
  FIELD(priorChara, Ref<OptionItemOnOff>);
  FIELD(mvColor, Ref<OptionItemToggleButton>);
  FIELD(laneAlpha, Ref<OptionItemVolume>);
  FIELD(resetLaneAlpha, Ref<Button>);
  FIELD(bgColor, Ref<OptionItemToggleButton>);
  FIELD(bgAlpha, Ref<OptionItemVolume>);
  FIELD(resetBgAlpha, Ref<Button>);
  RECORD_END
public:
  void Initialize(Option& option) override;
  void Save() override;
};

class OptionLiveStagePanel : public OptionLiveStagePanelBase {
  DECLARE_COMPONENT(OptionLiveStagePanel, OptionLiveStagePanelBase)
public:
  using ObjectsByCategory = OrderedMap<OptionCategory, std::vector<Ref<Object>>>;
private:
  // Where it is absent, the page simply has no inner tabs to react to.
  FIELD(tabManager, OptionalRef<TabManager>);                            // stands above the scrolling page
  FIELD(basicPanel, Ref<OptionLiveStagePanelBasic>);
  FIELD(modePanel, Ref<OptionLiveStagePanelMode>);
  FIELD(calibration, Ref<OptionItemPlusMinusCalibrationValue>);          // the basic panel's
  FIELD(autoCalibration, Ref<Button>);
  FIELD(goTestLive, Ref<Button>);
  FIELD(buttonRow, Ref<Object>);                                         // of these two
  FIELD(volume, Ref<OptionItemVolume>);
  FIELD(seVolume, Ref<OptionItemVolume>);
  FIELD(tapSeVolume, Ref<OptionItemVolume>);
  FIELD(voiceVolume, Ref<OptionItemVolume>);
  // Resets the four volumes together; the tap sound type and the full combo voice keep their
  // values.
  FIELD(reset, Ref<Button>);
  FIELD(tapSeType, Ref<OptionItemSeType>);
  FIELD(fullComboVoice, Ref<OptionItemOnOff>);
  // Hidden outside co-op; in co-op they are left as they are, not switched on.
  FIELD(activeOnCoopObjects, std::vector<Ref<Object>>);
  FIELD(inactiveOnCoopObjects, std::vector<Ref<Object>>);
  // Initialize also switches on the objects listed under other categories, so their state in the
  // layout does not last.
  FIELD(categoryInactiveObjects, ObjectsByCategory);                     // hidden on that tab
  RECORD_END
public:
  void Initialize(Option& option) override;
  void Save() override;
  void ChangeSoundVolume();
  // Goes to the row on the screen, not to the stored section, so it needs no Save first.
  void PlayTap() { tapSeType->Play("TapPerfect"); }

private:
  void SetUpCalibration();
  void SetUpTestLive();
  void ShowForCoop();
};
