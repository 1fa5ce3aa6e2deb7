// Charts, read and then played to their end.
#include "Fuzz.h"
#include "live/stage/AutoPlayer.h"

void Try(ByteView data) {
  try {
    ChartInformation chart(data, 1, 120);
    // back() below needs at least one note.
    if (chart.NoteDatas.empty()) return;
    // Plays one second past the last note but at most 30 seconds, about 1000 frames, so a note
    // with a huge time cannot stall the run.
    float end = std::min(chart.NoteDatas.back().TapTime + 1, 30.f);
    Live::Play play({.Chart = chart, .Atk = 1000, .Tension = 300});
    Live::AutoPlayer player(play, 0.8f);
    Touches fingers;
    for (float time = 0; time < end; time += 0.03f) {
      player.Play(fingers, time);
      play.Update(time, fingers.NextFrame(0.03f));
    }
    chart.SetSpan(1, 5);
    chart.ChangeSkillNoteCount(9);
  } catch (const ChartError&) {}
}
std::vector<Bytes> Seeds() {
  return {{96, 24, 0x42, 0x09, 0, 0xF0, 0xB4, 0, 0xE8, 0x32, 24, 0x42, 2, 24, 0x63, 4, 7, 24, 0x42, 6, 0, 0x82, 3, 24, 0x82, 5, 24, 0x82, 7,
    9, 2, 0, 9, 2, 1}};
}
