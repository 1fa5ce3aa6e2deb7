#pragma once
// Makes cue sheets of sound files: anything that FFmpeg reads. Opus files keep their packets, the rest is encoded.
#include <cstdint>
#include <string>
#include <vector>

namespace Engine {

struct CueSource {
  std::string name;
  std::string file;
  int32_t number = -1;
  std::string category;
  float volume = 1;
  double loopStart = 0, loopEnd = 0;   // seconds; exact to the sample
  int bitrate = 0;                     // 0: by the number of channels
};

// Throws std::runtime_error that names the file. With `wavePath` the sound lies in a file of its own.
void WriteCueSheet(const std::vector<CueSource>& cues, const std::string& path, const std::string& wavePath = {});

// The same from a text file, one cue a line: its name, a sound file beside the text, then any settings:
//
//   # the title screen
//   bgm_title_default  title.opus   loop=2.5..62.5  category=music
//   se_001             tap.wav      number=1  volume=0.8  bitrate=64000
//
// The loop points are seconds.
std::vector<CueSource> ReadCueList(const std::string& path);

}
