/*
 * Lists the keys under which SaveManager keeps its values. SaveManager::Key turns an entry into
 * its name with NameOf, and that text, not the number, is what the store and the cache look up.
 * Some entries serve as the beginning of longer keys, such as CheckedHelpForcePopup followed by
 * two ids.
 */
#pragma once
// Names of everything that is kept on the device. The names are the keys: never rename one.
#include "engine/core/Enumeration.h"

// SaveData keeps the account under the plain texts "pid" and "id", so an entry with one of these
// names would share its value. Key adds a suffix without a separator, while PreferenceKeyModel
// puts an underscore between: a new name must not equal such a joined key either.
ENUMERATION(SaveKey, int32_t, rev, masterRev, FirstViewFlag, subRev, downloadrev, masterDownloadRev, DownloadCount, DownloadSize,
  TrackedFirstDownload, imageRev, DownloadedZipFiles, paradeMatchStatus, liveStageStatus, songSelectStatus, FavoriteChart,
  LiveBackgroundMode, LiveOpenedMusicIds, SongSelectSideMenuOpen, cardLocked, UnitEditIsAura, CharacterSelectFilter, OrnamentSelectFilter,
  ReplayFileNameVersion, BackgroundID, UpdateInfoCheckVersion, ShowedBattleOpen, message, greetingMessage, option, EventEndTime,
  EventBackGroundName, EventBgm, JackEventFirstShow, JackEventInfo, JackBattleStatus, BoostCoefficient, BoostFixMax, ItemUseNum,
  ScoutPageId, LastSelectScoutBoard, LastMapType, ScoutBoardNewFlag, RaidPageId, RaidLastSelectScoutBoard, RaidVersionOpen,
  TermsConfirmedRevision, TermsAgreedRevision, MedleyLiveBackGroundMode, MedleyDifficulty, CoopLiveBackgroundMode,
  CoopLiveDisableConfirmCheckedEndTime, StampPanelPageIndex, StampPanelTabCategory, StampIdsHistory, StampVoiceEnable, ErrorLogHolder,
  CheckedForcePopupIds, CheckedScenarioForcePopupIds, Filter, FilterSaveVersion, Sort, AdvVoicePlay, AdvPlayMode, RepairResource,
  CheckedHelpForcePopup, SaleCoinEndTime, NewEventBonusCardIds, GachaBannerNewFlag, ShopProductLastDisplayTime,
  ChallengeCampaingMissionNewFlag, VsliveDisableConfirmCheckedEndTime, VsliveSelectedMusicIds, VsliveIsRandom, ExpirableSaveData,
  TutorialMainResourceDownloadCompleteFlag, IdolSelectLessonFilter, CheckedDateForceEpisodeInterruptionPopup, PresetScriptVersion,
  RaidRequestFreeButtonSelected, masterDigest, UnseenDraw)
