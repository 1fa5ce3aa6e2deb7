#pragma once
// The vocabulary of lives. The numbers stand in charts, replays, requests and settings.
#include "player/Types.h"

// ---- which live
ENUMERATION(LiveSituation, int32_t, None = 0, Normal = 1, Replay = 2, Test = 3, Legacy = 4, Pvp = 5, Medlive = 6, GalaliveEventSong = 7,
  GalaliveNewSong = 8, GalamedleyMedley = 9, GalamedleyEventSong = 10, GalamedleyGuerrilla = 11, LiveFestaNormalSong = 12,
  LiveFestaLimitedSong = 13, Eplive = 14, CoopLive = 15, QstLiveNormalSong = 16, QstLiveEventSong = 17, GalamedleyNormalSong = 18,
  Vslive = 19, Advlive = 20, VsliveBlitz = 21)
// What shows behind the notes: the music video, the animated characters, a still image, the co-op stage.
ENUMERATION(LiveBackgroundMode, int32_t, MV = 0, SD = 1, Light = 2, CoopLive = 3)
ENUMERATION(LiveColor, int32_t, White = 0, Black = 1, Default = 2, CoopLive = 3)
ENUMERATION(LiveResultType, int32_t, Success = 1, Failure = 2, Stop = 3)
ENUMERATION(ResultSendTiming, int32_t, InLiveScene = 0, InResultScene = 1, Nothing = 2)
ENUMERATION(CancelActionType, int32_t, SendCancel = 0, MoveSceneOnly = 1, Invalid = 2)

// ---- which chart
ENUMERATION(Difficulty, int32_t, None = 0, Easy = 1, Normal = 2, Hard = 3, Expert = 4, Legend = 5, Another = 8, Variety = 9)
ENUMERATION(ChartCategory, int32_t, None = 0, Normal = 1, NormalMedley = 2, GalaliveEventSong = 6, GalaliveNewSong = 7,
  GalamedleyEventSong = 9, CoopLive = 10, QstLive = 11, GalamedleyGuerrillaMedley = 12, Vslive = 13, Limited = 14, Tutorial = 99)
ENUMERATION(ChartOpenType, int32_t, Released = 0, Releasable = 1, Lock = 2)
ENUMERATION(ChartFileType, int32_t, Normal = 0, Legacy = 1, Medley = 2)
ENUMERATION(MusicType, int32_t, Dummy = 0, Vocal = 1, Variety = 2, Model = 4, Player = 8, Dancer = 16, NoType = 32, All = 63)

// ---- notes and how they were hit
ENUMERATION(NoteType, int32_t, Tap = 0, Skill = 1, LongStart = 2, SkyLongStart = 3, LongMiddle = 4, SkyLongMiddle = 5, LongEnd = 6,
  SkyLongEnd = 7, LongEndFlick = 8, Flick = 9, Max = 10)
ENUMERATION(NoteSkinType, int32_t, Tap = 0, Skill = 1, Flick = 2, Long = 3, LongLine = 4, Sky = 5, SkyLine = 6)
// None: nothing to judge yet.
ENUMERATION(Evaluation, int32_t, Perfect = 0, Great = 1, Good = 2, Bad = 3, Miss = 4, None = 5)
namespace EvaluationExtension {
constexpr bool IsConnected(Evaluation evaluation) { return evaluation < Evaluation::Bad; }      // keeps the combo
}

// What a resource is spent on: the boost is remembered for each.
ENUMERATION(ConsumeSituation, int32_t, None = 0, ScoutBattle = 1, Jack = 2, LiveStage = 3, Medlive = 4, GalaliveEventSong = 5,
  GalaliveNewSong = 6, GalamedleyMedley = 7, GalamedleyEventSong = 8, Eplive = 9, CoopLive = 10, QstLiveNormalSong = 11,
  QstLiveEventSong = 12, GalamedleyNormalSong = 13, GalamedleyGuerrilla = 14, Vslive = 15, Dmgrace = 16)

// ---- what a live reaches
ENUMERATION(ScoreRank, int32_t, D = 0, C = 1, B = 2, A = 3, S = 4)
ENUMERATION(ComboStatus, int32_t, FullPerfect = 0, FullCombo = 1, Normal = 2)
ENUMERATION(ScoreDeltaType, int32_t, Normal = 0, ScoreUp = 1, ScoreUpPerfect = 2)
ENUMERATION(AchieveType, int32_t, Score = 0, Combo = 1, Clear = 2)
ENUMERATION(AchieveRank, int32_t, None = 0, C = 1, B = 2, A = 3, S = 4)
ENUMERATION(ClearState, int32_t, None = 0, Clear = 1, FullCombo = 2, FullPerfect = 3)
