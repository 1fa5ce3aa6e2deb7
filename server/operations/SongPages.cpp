// What the server shows about a song: what its idols tell of it, and where it can be had.
#include "foundation/text/StringExtension.h"
#include "live/stage/MusicMasters.h"
#include "cards/CharacterMaster.h"
#include "server/Pages.h"
#include "server/SongPlan.h"
#include "server/State.h"
#include <fmt/format.h>

namespace Server {

// Builds three HTML pages about a song from its master row. Two read the song's number from the
// last part of the request path and share Introduce, which lists what the plan's idols say and
// ends with the link the page hands in; the third reads the musicId parameter and offers the audio
// file. Text that is no number becomes 0, and a song that isn't found ends the request with a
// Refusal.
static const LiveMusicMaster& SongOf(std::string_view number) {
  auto song = LiveMusicMaster::GetByPK(StringExtension::ToInt(number).value_or(0));
  if (!song) throw Refusal{NetworkModel::SongIsUnknown};
  return *song;
}

// Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole path is taken.
static const LiveMusicMaster& SongAtEndOf(std::string_view path) { return SongOf(path.substr(path.rfind('/') + 1)); }

// What its idols say of it, and the way on.
static std::string Introduce(Call& call, const LiveMusicMaster& song, std::string_view link) {
  std::string lines;
  auto plan = SongPlan::Read(call.server.content);
  for (auto& talk : plan.talk[song.MusicId]) {
    auto idol = CharacterMaster::GetByPK(talk.idol);
    // Idol 7 gets mail_icon_007.png; one without a master row still speaks, under an empty name.
    lines += fmt::format("<li><img src='{}share/mail_icon_{:03}.png' style='width:5em'><span><b>{}</b><br>{}</span>",
      DownloadFrom(call).baseUrl, talk.idol, idol ? idol->CharacterName : "", talk.words);
  }
  return Html(song.MusicName, lines.append(link));
}

PAGE(MusicIntroduction, "webview/music/introduction") {
  return Introduce(call, SongAtEndOf(call.request.path), "<a href='game:close:'>ゲームにもどる</a>");
}
PAGE(NewSong, "webview/music/new") {
  auto& song = SongAtEndOf(call.request.path);
  return Introduce(call, song, fmt::format("<a href='game:sceneto:SongSelect,1,{}'>この曲をうたう</a>", song.MusicId));
}

// Opened in the player's own browser.
PAGE(MusicShop, "site/song") {
  auto& song = SongOf(call.request.Text("musicId"));
  auto file = fmt::format("{}share/song_{:03}.opus", DownloadFrom(call).baseUrl, song.MusicId);
  return Html(song.MusicName,
    fmt::format("<p>{}</p><audio controls src='{}'></audio><p>お代はいりません。どうぞ、お持ちください。</p>"
                "<a href='{}' download='{}.opus'>この曲をダウンロードする</a>",
      song.SongArtistName(), file, file, song.MusicName));
}

}
