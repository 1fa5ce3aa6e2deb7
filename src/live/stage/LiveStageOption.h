#pragma once
// The player's settings of a live. The options keep three of them: for normal lives, for replays and for automatic play.
#include "engine/core/Record.h"
#include "LiveTypes.h"

struct LiveStageOption {
  MEMBER_ENUMERATION(Display, int32_t, Score = 1, Tension = 2, Combo = 4, DoubleLine = 8, SkillName = 16, All = 31)
  MEMBER_ENUMERATION(Effect, int32_t, Skill = 1, Live = 2, Tap = 4, Spectrum = 8, Dialog = 16, AndroidDefault = 23, All = 31)
  MEMBER_ENUMERATION(Highlight, int32_t, Sky = 1, Long = 2, All = 3)
  MEMBER_ENUMERATION(PauseTapType, int32_t, Single = 0, Double = 1)
  MEMBER_ENUMERATION(CoopLiveDisplay, int32_t, Count = 1, SynchronizeGauge = 2, StartDisplay = 4, ReadyDisplay = 8, SuccessDisplay = 16,
    MeteorsMission = 32, All = 63)
  MEMBER_ENUMERATION(CoopLiveEffect, int32_t, Lane = 1, MeteorsTime = 2, All = 3)
  static constexpr int32_t DefaultSpeed = 10, DefaultNoteScale = 10;
  static constexpr float DefaultSkyAlpha = 0.75f, DefaultBGAlpha = 0, DefaultLaneAlpha = 0.85f;

  RECORD(LiveStageOption, Engine::NoBase)
  FIELD(Speed, int32_t) = DefaultSpeed;
  FIELD(CalibrationExponential, int32_t) = 0;           // tenths of a step, see Calibration.h
  FIELD(Displays, int32_t) = 31;                        // bits of Display
  FIELD(Effects, int32_t) = 23;                         // bits of Effect
  FIELD(GuideLine, int32_t) = 2;                        // lines a measure; 3 stands for 4
  FIELD(Mirror, bool) = false;
  FIELD(NoteType, int32_t) = 0;                         // the skin of the notes
  FIELD(NoteScale, int32_t) = DefaultNoteScale;         // tenths
  FIELD(SkyAlpha, float) = DefaultSkyAlpha;
  FIELD(Highlights, int32_t) = 3;                       // bits of Highlight
  FIELD(PauseTap, PauseTapType) = PauseTapType::Single;
  FIELD(CoopLiveDisplays, int32_t) = 63;
  FIELD(CoopLiveEffects, int32_t) = 3;
  FIELD(CoopLiveFilterAlpha, float) = 0;                // in place of BGAlpha and LaneAlpha in co-op lives
  FIELD(CoopLiveLaneAlpha, float) = 0.85f;
  FIELD(SDColor, int32_t) = 2;                          // 2: the song's own
  FIELD(PriorChara, bool) = false;
  FIELD(BGColor, int32_t) = 0;
  FIELD(BGAlpha, float) = DefaultBGAlpha;
  FIELD(MVColor, int32_t) = 1;
  FIELD(LaneAlpha, float) = DefaultLaneAlpha;
  FIELD(Volume, float) = 0.5f;
  FIELD(SEVolume, float) = 0.5f;
  FIELD(TapSEVolume, float) = 0.5f;
  FIELD(VoiceVolume, float) = 0.5f;
  FIELD(TapSEType, int32_t) = 0;
  FIELD(FullComboVoice, bool) = true;
  RECORD_END

  float DisplayTime() const { return 25.f / static_cast<float>(Speed + 5); }     // seconds that a note is seen before its time
  bool ContainsDisplay(Display flag) const { return Displays & static_cast<int32_t>(flag); }
  bool ContainsEffect(Effect flag) const { return Effects & static_cast<int32_t>(flag); }
  bool ContainsHighlight(Highlight flag) const { return Highlights & static_cast<int32_t>(flag); }
  bool ContainsCoopLiveDisplay(CoopLiveDisplay flag) const { return CoopLiveDisplays & static_cast<int32_t>(flag); }
  bool ContainsCoopLiveEffect(CoopLiveEffect flag) const { return CoopLiveEffects & static_cast<int32_t>(flag); }
  LiveStageOption Clone() const { return *this; }
  void SetAdditionalDefaultValues(int32_t version) {
    if (version < 1) Effects |= static_cast<int32_t>(Effect::Dialog);
  }
};
