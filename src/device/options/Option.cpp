/*
 * Holds the one settings document in force and moves it between JSON in the save data and the
 * parts of the game that use it. Loading fills gaps left by older documents and stores the
 * upgraded result; the hooks set at start let other folders read single settings without knowing
 * Option.
 */
#include "Option.h"
#include "cards/Hooks.h"
#include "device/Device.h"
#include "device/Hooks.h"
#include "device/sound/SoundManager.h"
#include "engine/json/Json.h"
#include "storage/Hooks.h"
#include "storage/SaveManager.h"

void GameOption::ApplyOrientation() const {
  constexpr ScreenOrientation orientations[] = {
    ScreenOrientation::AutoRotation, ScreenOrientation::LandscapeLeft, ScreenOrientation::LandscapeRight};
  // Clamped because the stored number serves as an array index.
  Hooks::orientScreen(orientations[std::clamp(Orientation, 0, 2)]);
}
void GameOption::ApplyMaskColor() const { ScreenMask::Instance().Render(MaskColor == 1 ? ::MaskColor::Black : ::MaskColor::White); }

// The steps add up: a document of version 1 gets all of these values, one of version 3 only
// LoginBonus.
void NotificationOption::SetAdditionalDefaultValues(int32_t version) {
  if (version <= 1) {
    RaidRequest = 0;
    Greeting = GachaChance = true;
  }
  if (version <= 4) LoginBonus = true;
}

static Option& Document() {
  static Option option = Option::CreateOptionFromLocal();
  return option;
}
Option& Option::Current() { return Document(); }

Option Option::CreateOptionFromLocal() {
  if (!SaveManager::HasKey(SaveKey::option)) return {};
  auto text = SaveManager::GetString(SaveKey::option, "");
  std::optional<Option> stored;
  try {
    stored = Json::Parse<Option>(text);
  } catch (const JsonError& error) { LogWarning("the stored options cannot be read: {}", error.what()); }
  // Unreadable text counts like none: the game goes on with defaults, and the stored text stays
  // until the next Save.
  if (!stored) return {};
  // Older documents had one set of live settings for all three modes. The copies must precede the
  // Save below, which writes all three keys and so would fix the defaults in place.
  if (!Json::HasKey("LiveStageReplay", text)) stored->LiveStageReplay = stored->LiveStage;
  if (!Json::HasKey("LiveStageAuto", text)) stored->LiveStageAuto = stored->LiveStage;
  if (auto version = stored->Version; version < CurrentVersion) {
    stored->Game.SetAdditionalDefaultValues(version);
    for (auto section : {&stored->LiveStage, &stored->LiveStageReplay, &stored->LiveStageAuto})
      section->SetAdditionalDefaultValues(version);
    stored->Notification.SetAdditionalDefaultValues(version);
    stored->Save();
  }
  return *stored;
}

void Option::Save() {
  // Marks the document as upgraded, so that the steps for older versions do not run again and undo
  // the player's choices.
  Version = CurrentVersion;
  SaveManager::SetString(SaveKey::option, Json::Stringify(*this, {.unicodeEscapes = true}));
  SaveManager::Save();
}

Option Option::Clone() const {
  auto copy = *this;
  copy.Version = CurrentVersion;
  return copy;
}

static SoundVolumes VolumesOf(const Option& option) {
  return {option.Sound.BgmVolume, option.Sound.SEVolume, option.Sound.VoiceVolume, option.LiveStage.Volume, option.LiveStage.TapSEVolume};
}
void Option::ApplyVolumes(bool isLiveStageBgm) const { SoundManager::Instance().SetAllVolumes(VolumesOf(*this), isLiveStageBgm); }

void Option::ApplyImmediately() const {
  Game.ApplyOrientation();
  Game.ApplyMaskColor();
  ApplyVolumes(false);
}

// The hooks ask Current() at each call and so see later changes. The one for defaults replaces the
// document in memory and returns its JSON, but does not write it to the save data.
AT_START {
  Document() = Option::CreateOptionFromLocal();
  Hooks::storedVolumes = [] { return VolumesOf(Option::Current()); };
  // A new game begins with new settings.
  Hooks::defaultOptions = [] { return Json::Stringify(Document() = Option(), {.unicodeEscapes = true}); };
  Hooks::autoLockBorder = [] { return Option::Current().Game.AutoLockBorder; };
  Hooks::isLiveStartVoiceOn = [] { return Option::Current().Sound.LiveStartVoice; };
}
