// Cue sheets, and the sound in them.
#include "Fuzz.h"
#include "engine/sound/CueSheet.h"

void Try(ByteView data) {
  auto sheet = CueSheet::Parse(data);
  if (!sheet) return;
  for (auto& cue : sheet->Cues()) {
    auto stream = OpenCue(sheet, cue);
    int16_t heard[2 * 960];
    // The buffer has room for 960 samples on two channels. Five reads at most keep long sounds
    // short, and a cue that cannot be opened is passed over.
    for (int i = 0; stream && i < 5; ++i) stream->Read(heard, 960);
  }
}
std::vector<Bytes> Seeds() {
  ByteWriter writer;
  writer.Append(AsBytes("PCUE"));
  writer.Write(uint16_t{1});
  writer.Write(uint16_t{0});
  writer.Write(uint32_t{1});
  // The literal is split because a hex escape takes every hex digit that follows: "\x01a" would be
  // one character.
  writer.Append(AsBytes("\x01"
                        "a"));
  writer.Write(int32_t{0});
  writer.Append(AsBytes("\x01"
                        "b"));
  writer.Write(1.f);
  writer.Write(uint64_t{960});
  writer.Write(uint64_t{0});
  writer.Write(uint64_t{0});
  writer.Write(uint16_t{0});
  writer.Write(uint32_t{1});
  writer.Write(uint16_t{3});
  writer.Append(AsBytes("\xfc\xff\xfe"));
  return {writer.data};
}
