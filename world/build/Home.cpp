// What the server says of the home screen.
#include "Tables.h"
#include "cards/CharacterVoice.h"
#include "server/HomePlan.h"

namespace World {

std::string MakeHomePlan(const Tables& tables) {
  Server::HomePlan plan;
  for (auto& card : tables.cast.cards) for (auto type : {CharacterVoiceType::MyPageDefault, CharacterVoiceType::MyPageTap, CharacterVoiceType::MyPageTimer})
    for (auto line : CharacterVoiceMaster::FindAll(card.idol, type)) plan.voices[card.id].push_back(line->CharacterVoiceId);
  plan.banners = ReadGrid<Server::HomeBanner>(tables.world / "tables/HomeBanner.txt");
  for (int id = 1; id <= 14; ++id) plan.backgrounds.push_back(id);
  return Engine::Json::Stringify(plan);
}

}
