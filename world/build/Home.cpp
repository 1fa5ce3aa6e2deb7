// What the server says of the home screen.
#include "Tables.h"
#include "cards/CharacterVoice.h"
#include "server/HomePlan.h"

namespace World {

std::string MakeHomePlan(const Tables& tables) {
  Server::HomePlan plan;
  for (auto& card : tables.cast.cards)
    for (auto type : {CharacterVoiceType::MyPageDefault, CharacterVoiceType::MyPageTap, CharacterVoiceType::MyPageTimer})
      for (auto line : CharacterVoiceMaster::FindAll(card.idol, type)) plan.voices[card.id].push_back(line->CharacterVoiceId);
  plan.banners = ReadGrid<Server::HomeBanner>(tables.world / "tables/HomeBanner.txt");
  plan.notices.push_back({.id = 1,
    .title = "ようこそ、ポモロへ！",
    .description = "十二人のアイドルが、あなたを待っていました。\nまずは一曲、いっせーのっ！で歌ってみませんか？",
    .imgPath = "home_banner_004.jpg",
    .sceneName = "SongSelect",
    .label = "ライブへ"});
  for (int id = 1; id <= 14; ++id) plan.backgrounds.push_back(id);
  return Engine::Json::Stringify(plan);
}

}
