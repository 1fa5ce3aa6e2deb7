#pragma once
// How one story is played, and the bookmark with which it survives a change of the scene.
#include "foundation/text/MessageID.h"
#include "story/script/AdvScript.h"
#include <array>

namespace ovo::Adv {

ENUMERATION(AdvPlayMode, int32_t, Normal = 0, Auto = 1, FastForward = 2)

struct AdvOption {
  static constexpr int DialogMaxRow = 3;
  AdvOption();

  bool IsUnread = true;                         // the log tells only what has been seen
  bool HasBgm = true;                           // has its own music, and brings back that of before
  bool IsPlayVoice = true;
  std::string OriginalBgm;                      // what sounded when the options were made
  std::string CueSheetName;                     // of the voices; empty: nobody is heard
  MessageID SkipMessage = MessageID::ScenarioSkipConfirmWithRecollection;
  std::function<void()> OnFinish;               // once
  bool IsBetweenSteps = false;                  // of a screen that goes on afterwards, also when the player only left a bookmark
  bool IsAutoDestroy = true;
  bool ShowSkipOnly = false;                    // no menu, and no question
  bool IsFullScreen = false;

  // What a page waits longer by itself for one, two and three lines of text.
  const std::array<int32_t, DialogMaxRow>& GetAdditionalAutoFrames();

private:
  std::optional<std::array<int32_t, DialogMaxRow>> additionalAutoFrames;
};
using AdvOptionRef = std::shared_ptr<AdvOption>;

// Set where a script leads to another screen; the story scene goes on from there.
struct BookMarkData {
  static constexpr int32_t BookmarkPageOffsetIndex = 1;
  std::string ScriptName;                       // of a script that is no episode
  std::optional<int32_t> ScenarioId;
  int32_t BookMarkPage = 0;                     // counted from 1
  AdvOptionRef Option;
  std::vector<AdvChoiceJsonModel> Answers;      // as the player has given them

  static BookMarkData Create(const AdvScriptJsonModel& episode, int32_t bookMark, AdvOptionRef option);
  Task<AdvScript> LoadScriptAsync() const;      // none when there is no such one any more
};

}
