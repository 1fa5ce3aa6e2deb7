#pragma once
// The player's settings: one document, kept on the device and on the server.
//
//   Option::Current().Game.TextSpeed                        // to read
//   auto edited = Option::Current().Clone();                // to change: a copy, which the server accepts first
//   co_await SyncOptionUseCase::SendOptionAsync(edited);
#include "engine/core/Record.h"
#include "foundation/ScreenMask.h"
#include "live/stage/LiveStageOption.h"

// Which drawn or won cards are sold at once.
ENUMERATION(AutoSellType, int32_t, Off = 0, Bronze = 1, SilverOrUnder = 2, Recommend = 3)

struct GameOption {
  RECORD(GameOption, Engine::NoBase)
  FIELD(TextSpeed, int32_t) = 2;                  // of the story player
  FIELD(AutoSell, int32_t) = 3;                   // AutoSellType
  FIELD(Orientation, int32_t) = 0;                // 0 follows the device, 1 and 2 are fixed to the left and right
  FIELD(MaskColor, int32_t) = 0;
  FIELD(AutoLockBorder, int32_t) = 4;             // cards of a higher rarity are locked when they come
  FIELD(IsConfirmAutoLive, bool) = true;
  FIELD(IsConfirmPracticeLive, bool) = true;
  FIELD_HIDDEN(UserName, std::string);            // while the option screen edits it
  RECORD_END
  void SetAdditionalDefaultValues(int32_t version) {
    if (version <= 1) AutoSell = 0;
  }
  void ApplyOrientation() const;
  void ApplyMaskColor() const;
};

struct SoundOption {
  RECORD(SoundOption, Engine::NoBase)
  FIELD(BgmVolume, float) = 0.5f;
  FIELD(SEVolume, float) = 0.5f;
  FIELD(VoiceVolume, float) = 0.5f;
  FIELD(LiveStartVoice, bool) = true;             // an idol says something when a live begins
  RECORD_END
};

struct NotificationOption {
  MEMBER_ENUMERATION(RequestType, int32_t, All = 0, Friend = 1, Off = 2)      // whose calls for help are told
  RECORD(NotificationOption, Engine::NoBase)
  FIELD(Recovery, bool) = true;
  FIELD(RaidRequest, int32_t) = 0;                // RequestType
  FIELD(Greeting, bool) = true;
  FIELD(GachaChance, bool) = true;
  FIELD(LoginBonus, bool) = true;
  RECORD_END
  void SetAdditionalDefaultValues(int32_t version);
};

struct Option {
  static constexpr int32_t CurrentVersion = 5;
  static constexpr float InitialVolume = 0.5f;
  MEMBER_ENUMERATION(TextSpeed, int32_t, Slow = 0, Normal = 1, Fast = 2, VeryFast = 3)

  RECORD(Option, Engine::NoBase)
  FIELD(Version, int32_t) = CurrentVersion;
  FIELD(Game, GameOption);
  FIELD(Sound, SoundOption);
  FIELD(LiveStage, LiveStageOption);
  FIELD(LiveStageReplay, LiveStageOption);
  FIELD(LiveStageAuto, LiveStageOption);
  FIELD(Notification, NotificationOption);
  RECORD_END

  static Option& Current();                       // the one that is in force
  static Option CreateOptionFromLocal();          // as stored, brought to the present version
  void Save();
  Option Clone() const;
  void ApplyImmediately() const;
  void ApplyVolumes(bool isLiveStageBgm) const;   // with the music of lives or of everywhere else
};
