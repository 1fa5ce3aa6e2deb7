// Scripts of stories, read and followed to their end by whoever always gives the last answer.
#include "Fuzz.h"
#include "story/script/AdvScript.h"

void Try(ByteView data) {
  auto script = AdvScriptJsonModel::Read({reinterpret_cast<const char*>(data.data()), data.size()});
  if (!script) return;
  size_t length = 0;
  for (auto& page : script->Pages) {
    // Counts up to and including CharaSlotCount, one number more than that count, so Chara is also
    // asked at the edge; a null answer is skipped.
    for (size_t slot = 0; slot <= AdvPageJsonModel::CharaSlotCount; ++slot)
      if (auto chara = page.Chara(slot)) length += chara->BodyFileName().size() + chara->HasFace();
    if (page.Speaker() && page.TextArea) page.TextArea->ReplaceGeneralManagerNameToUserName("PLAYER");
    // Subtracting the smaller of the two times keeps the difference from going below zero when the
    // start lies after the end.
    if (page.InlineMovie)
      for (auto& music : page.InlineMovie->BgmInfo)
        length += music.MaxVolumeEndTime() - std::min(music.MaxVolumeEndTime(), music.MaxVolumeStartTime());
    length += page.IsLeftOut() + page.HasInlineMovie() + page.HasSeenText();
  }
  // The volatile copy keeps the optimiser from dropping the sums, and with them the calls being
  // tried.
  volatile size_t kept = length;
  static_cast<void>(kept);
}
std::vector<Bytes> Seeds() {
  // The music ends at 5 but fades out over 9, so the fade is longer than the piece.
  return {CopyBytes(AsBytes(
    R"({"ScriptVersion":1,"Pages":[{"Charas":[null,{"FileName":"adv_chara_001_03_02","IsSpeaker":true,"Layer":-1}],"TextArea":{"Name":"PLAYER","Dialogue":"a\r\n"},)"
    R"("Choices":[{"Group":1,"Number":2,"Label":"b"}],"InlineMovie":{"FileName":"m","BgmInfo":[{"BgmFileName":"x","EndTimeMilSec":5,"FadeOutTimeMilSec":9}]}}]})"))};
}
