#pragma once
// The spoken lines of the idols: one list for the sound, the tables and the cue sheets.
#include "../music/Sound.h"
#include <string>
#include <vector>

namespace World {

// The bits by which the game asks for a line.
enum class VoiceUse {
  Title = 0,
  MyPageDefault = 2,
  MyPageBirthday = 3,          // in its place on one day of the year
  MyPageTap = 4,
  MyPageTimer = 8,
  LiveResultS = 1024,
  LiveResult = 2048,
  LiveStart = 4096,
  LiveSkill = 8192,
  FullCombo = 16384,
  LiveDialog = 32768,
  GiftHall = 65536,
  GiftThanks = 131072
};

struct VoiceLine {
  int idol = 0;
  VoiceUse use = VoiceUse::Title;
  int dialog = 0;              // talks between two idols share a number
  std::string text, kana;
  std::string sheet, cue;
  std::string recording;       // its file; several cues may share one
};

std::vector<VoiceLine> VoiceLines(const std::filesystem::path& world);
// What is said aloud in stories; each story's sheet holds its own.
std::vector<VoiceLine> StoryLines(const std::filesystem::path& world);
// Four of them speak from the stamps of the chat: sheet Stamp_005 for the fifth idol.
std::vector<VoiceLine> StampLines(const std::filesystem::path& world);
// Who presents the episodes of an event speaks lines that she has anyway.
std::vector<VoiceLine> NavigatorLines(const std::filesystem::path& world);

class Speaker {
public:
  explicit Speaker(const std::filesystem::path& world);
  Sound Speak(const VoiceLine& line) const;

private:
  struct Timbre {
    std::string variant;
    float size, breath, bright;
    int pitch, speed;
  };
  std::vector<Timbre> timbres;   // by idol
};

}
