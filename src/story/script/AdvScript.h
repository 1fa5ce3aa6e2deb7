#pragma once
// The script of an episode: pages, each of which tells all that is seen and heard on it. What a page does not name goes away.
//
//   auto script = co_await AdvScriptJsonModel::CreateInstanceAsync(*ScenarioMaster::GetByPK(1001));
//
// Scripts come from outside. What does not fit in one is left out, and the rest is played.
#include "engine/core/Record.h"
#include "foundation/Basics.h"

struct ScenarioMaster;
ENUMERATION(SystemAdvId, int32_t, OpeningMovie = 1)

struct AdvMovieJsonModel {
  RECORD(AdvMovieJsonModel, NoBase)
  FIELD(FileName, std::string);
  RECORD_END
};

// Music that starts and ends while a movie runs, in milliseconds of the movie.
struct AdvBgmInMovieJsonModel {
  RECORD(AdvBgmInMovieJsonModel, NoBase)
  FIELD(BgmFileName, std::string);
  FIELD(StartTimeMilSec, uint32_t) = 0;
  FIELD(EndTimeMilSec, std::optional<uint32_t>);          // it is silent by then; none: it goes on to the movie's end
  FIELD(FadeInTimeMilSec, uint32_t) = 0;
  FIELD(FadeOutTimeMilSec, uint32_t) = 0;
  RECORD_END
  uint32_t MaxVolumeStartTime() const { return Sum(StartTimeMilSec, FadeInTimeMilSec); }
  uint32_t MaxVolumeEndTime() const { return EndTimeMilSec ? *EndTimeMilSec - std::min(*EndTimeMilSec, FadeOutTimeMilSec) : UINT32_MAX; }

private:
  static uint32_t Sum(uint32_t a, uint32_t b) { return a > UINT32_MAX - b ? UINT32_MAX : a + b; }
};

struct AdvInlineMovieJsonModel : AdvMovieJsonModel {
  RECORD(AdvInlineMovieJsonModel, AdvMovieJsonModel)
  FIELD(IsBlocking, bool) = false;                        // the page waits for its end
  FIELD(IsLoop, bool) = false;
  FIELD(VideoVoiceFileName, std::string);                 // a cue, and a script with what is said in the movie
  FIELD(BgmInfo, std::vector<AdvBgmInMovieJsonModel>);
  RECORD_END
};

struct AdvBackgroundJsonModel {
  RECORD(AdvBackgroundJsonModel, NoBase)
  FIELD(FileName, std::string);
  FIELD(CrossFadeToFileName, std::string);
  FIELD(Color, std::string);                              // "#ff0000"; white when it is none
  RECORD_END
};

struct AdvCharaJsonModel {
  RECORD(AdvCharaJsonModel, NoBase)
  FIELD(FileName, std::string);                           // "adv_chara_001_03", or with a face "adv_chara_001_03_02"; with a posture
                                                          // "adv_chara_001_03-plead_02": the face is the same
  FIELD(Mouth, int32_t) = 0;                              // that of another face, by its number; 0: of the same
  FIELD(FadeInSpeed, float) = 0;
  FIELD(FadeOutSpeed, float) = 0;
  FIELD(SlideIn, float) = 0;
  FIELD(SlideOut, float) = 0;
  FIELD(IsTremble, bool) = false;
  FIELD(IsFront, bool) = false;
  FIELD(Layer, int32_t) = 0;                              // 0: the one where she is
  FIELD(IsSpeaker, bool) = false;
  FIELD(IsShadow, bool) = false;
  FIELD(IsNoise, bool) = false;
  RECORD_END
  bool HasFace() const;
  std::string BodyFileName() const;
  std::string FaceFileName() const;
  float ShadowFlag() const { return IsShadow ? 1 : 0; }
  float NoiseFlag() const { return IsNoise ? 1 : 0; }
};

struct AdvEffectJsonModel {
  MEMBER_ENUMERATION(PlayMode, int32_t, Once = 0, RePlay = 1)
  RECORD(AdvEffectJsonModel, NoBase)
  FIELD(Name, std::string);                               // "adv_shake", or one that is downloaded
  FIELD(SameEffectContinuousPlayMode, int32_t) = 0;       // PlayMode, when it is still seen from the page before
  RECORD_END
};

struct AdvFilterJsonModel {
  RECORD(AdvFilterJsonModel, NoBase)
  FIELD(Name, std::string);
  RECORD_END
};

struct AdvTitleJsonModel {
  RECORD(AdvTitleJsonModel, NoBase)
  FIELD(EpisodeNumberFileName, std::string);
  FIELD(EpisodeNameFileName, std::string);
  RECORD_END
};

struct AdvSubTitleJsonModel {
  RECORD(AdvSubTitleJsonModel, NoBase)
  FIELD(EpisodeNumber, std::string);
  FIELD(EpisodeName, std::string);
  RECORD_END
};

struct AdvSubTitleSingleJsonModel {
  RECORD(AdvSubTitleSingleJsonModel, NoBase)
  FIELD(EpisodeName, std::string);
  RECORD_END
};

struct AdvSeJsonModel {
  RECORD(AdvSeJsonModel, NoBase)
  FIELD(SeFileName, std::string);
  FIELD(Se2FileName, std::string);
  FIELD(LoopSeFileName, std::string);                     // sounds as long as the pages name it
  FIELD(IsStopSe, bool) = false;
  RECORD_END
};

struct AdvSoundJsonModel {
  RECORD(AdvSoundJsonModel, NoBase)
  FIELD(BgmFileName, std::string);
  FIELD(VoiceFileName, std::string);
  FIELD(Se, std::optional<AdvSeJsonModel>);
  RECORD_END
};

struct AdvItemJsonModel {
  RECORD(AdvItemJsonModel, NoBase)
  FIELD(FileName, std::string);                           // without its extension
  FIELD(PositionX, float) = 0;
  RECORD_END
};

struct AdvTextAreaJsonModel {
  RECORD(AdvTextAreaJsonModel, NoBase)
  FIELD(Name, std::string);
  FIELD(Dialogue, std::string);
  RECORD_END
  void ReplaceGeneralManagerNameToUserName(std::string_view userName);
};

struct AdvChoiceJsonModel {
  RECORD(AdvChoiceJsonModel, NoBase)
  FIELD(Group, int32_t) = 0;
  FIELD(Number, int32_t) = 0;
  FIELD(Label, std::string);
  RECORD_END
  bool IsSelected = false;                                // the player's answer, and all that follows from it
  bool IsSame(const AdvChoiceJsonModel& other) const { return Group == other.Group && Number == other.Number; }
};

struct AdvMoveSceneCommandJsonModel {
  RECORD(AdvMoveSceneCommandJsonModel, NoBase)
  FIELD(Command, std::string);                            // where to, as the jump command "sceneto" has it
  RECORD_END
};

struct AdvPageJsonModel {
  static constexpr size_t CharaSlotCount = 13;
  RECORD(AdvPageJsonModel, NoBase)
  FIELD(Movie, std::optional<AdvMovieJsonModel>);         // over everything, before the page
  FIELD(InlineMovie, std::optional<AdvInlineMovieJsonModel>);
  FIELD(BackGround, std::optional<AdvBackgroundJsonModel>);
  FIELD(Charas, std::vector<std::optional<AdvCharaJsonModel>>);                      // by their places
  FIELD(Effect, std::optional<AdvEffectJsonModel>);
  FIELD(Filter, std::optional<AdvFilterJsonModel>);
  FIELD(Title, std::optional<AdvTitleJsonModel>);
  FIELD(SubTitle, std::optional<AdvSubTitleJsonModel>);
  FIELD(SubTitleSingle, std::optional<AdvSubTitleSingleJsonModel>);
  FIELD(Sound, std::optional<AdvSoundJsonModel>);
  FIELD(Item, std::optional<AdvItemJsonModel>);
  FIELD(TextArea, std::optional<AdvTextAreaJsonModel>);
  FIELD(Choices, std::vector<AdvChoiceJsonModel>);        // the page ends with one of these
  FIELD(ChoiceGroup, std::optional<AdvChoiceJsonModel>);  // the page belongs to this answer
  FIELD(AutoMoveFrame, int32_t) = 0;                      // above 0: goes on without a tap
  FIELD(CommandModel, std::optional<AdvMoveSceneCommandJsonModel>);
  RECORD_END

  int32_t PageIndex = 0;                                  // counted from 1
  bool IsInlineMovieLog = false;                          // said in a movie; seen only when the player goes back to it

  std::vector<std::string> PictureNames() const;          // as they are loaded
  bool IsShowTitlePage() const { return Title || SubTitle || SubTitleSingle; }
  bool HasSeenText() const { return TextArea && !IsShowTitlePage(); }            // a title stands alone
  bool HasInlineMovie() const { return InlineMovie && !InlineMovie->VideoVoiceFileName.empty(); }
  bool IsLeftOut() const { return ChoiceGroup && !ChoiceGroup->IsSelected; }
  const AdvCharaJsonModel* Chara(size_t slot) const { return slot < Charas.size() && Charas[slot] ? &*Charas[slot] : nullptr; }
  const AdvCharaJsonModel* Speaker() const;

  void SetTextArea(AdvTextAreaJsonModel textArea) { TextArea = std::move(textArea); }
  void SetVoice(std::string voiceFileName) { HeardSound().VoiceFileName = std::move(voiceFileName); }
  void SetBgm(std::string bgmFileName) { HeardSound().BgmFileName = std::move(bgmFileName); }
  void IfExpandCharaArray() { Charas.resize(Charas.empty() ? 0 : std::max(Charas.size(), CharaSlotCount)); }

private:
  AdvSoundJsonModel& HeardSound() { return Sound ? *Sound : Sound.emplace(); }
};

struct AdvScriptJsonModel;
using AdvScript = std::shared_ptr<AdvScriptJsonModel>;      // its pages stay where they are

struct AdvScriptJsonModel {
  static constexpr int32_t CurrentScriptVersion = 1;
  RECORD(AdvScriptJsonModel, NoBase)
  FIELD(ScriptVersion, std::optional<int32_t>);
  FIELD(Pages, std::vector<AdvPageJsonModel>);
  RECORD_END

  std::string AdvScriptName;                              // of one that was asked for by its name
  std::string VoiceCueSheetName, VoiceName;
  bool WithVoice = false;                                 // the voice is among what it needs
  const ::ScenarioMaster* ScenarioMaster = nullptr;       // the episode that it is, if any

  // None when there is no such script.
  static Task<AdvScript> CreateInstanceAsync(const ::ScenarioMaster& scenarioMaster);
  static Task<AdvScript> CreateInstanceAsync(SystemAdvId id);
  static Task<AdvScript> CreateInstanceAsync(std::string advScript);
  static Task<AdvScript> CreateInstanceFromAcbAsync(std::string acbName);        // a page for every voice in the sheet
  static std::optional<AdvScriptJsonModel> Read(std::string_view text);          // none when that is no script at all

  // ---- the files that it needs
  bool HasResource() const;                               // all but the voice
  bool IsDownloadedVoice() const;
  int64_t NeedToDownloadResourceSize() const;             // 0 also when nobody knows
  int64_t NeedToDownloadVoiceSize() const;
  int64_t NeedToDownloadTotalSize() const { return NeedToDownloadResourceSize() + NeedToDownloadVoiceSize(); }
  std::vector<std::string> GetAllFileList() const;
  std::vector<std::string> GetShortFileList(bool isIncludeVoice) const;          // those that are not here
  const std::vector<std::string>& ResourceFileNameList() const { return resourceFileNameList; }

  bool ExitsCommandPage() const;                          // it leads to other screens on its way

private:
  static Task<AdvScript> LoadAsync(std::string fileName);
  Task<> ListResourcesAsync();
  void Prepare();
  std::vector<std::string> resourceFileNameList;
};

// The scripts that come with the game.
namespace SystemAdvIdExtension {
std::string GetScriptName(SystemAdvId id, bool withExtension);
inline std::string GetVoiceFileName(SystemAdvId id) { return GetScriptName(id, false) + ".acb"; }
inline std::string GetVoiceCueSheetName(SystemAdvId id) { return GetScriptName(id, false); }
}
