// What greets the player: the gift of the day, and what the server says of the home screen.
#include "Tables.h"
#include "cards/CharacterVoice.h"
#include "player/Types.h"
#include "presents/LoginBonusMaster.h"
#include "server/HomePlan.h"
#include "world/art/Art.h"
#include "world/art/LoginSheets.h"
#include "world/help/HelpPages.h"
#include "world/voices/Voices.h"

namespace World {

// The number of an idol is that of her login bonus.
struct LoginGift {
  RECORD(LoginGift, Engine::NoBase)
  FIELD(idol, int32_t) = 0;
  FIELD(day, int32_t) = 0;
  FIELD(type, RewardType) = RewardType::None;
  FIELD(id, int32_t) = 0;
  FIELD(count, int32_t) = 0;
  // Where this is "-", the row adds another gift to a day that already has its words, so it gets
  // no place on the sheet and no words of its own.
  FIELD(words, std::string);                    // "-": more of a day that has been spoken of
  RECORD_END
  bool IsMore() const { return words == "-"; }
  bool IsBirthday() const { return idol > 100; }
};
struct Birthday {
  RECORD(Birthday, Engine::NoBase)
  FIELD(idol, int32_t) = 0;
  FIELD(words, std::string);
  RECORD_END
};

// Those of the weeks, and then the birthdays, whose bonuses are numbered from 101.
static std::vector<LoginGift> LoginGifts(const Tables& tables) {
  auto gifts = Engine::ReadGrid<LoginGift>(tables.world / "tables/LoginBonus.txt");
  for (auto& birthday : Engine::ReadGrid<Birthday>(tables.world / "tables/Birthday.txt")) {
    // Each birthday becomes two gifts on day 1 of bonus 100 + idol: idol 4 gets bonus 104, with
    // three of item 10 here and 50 ZenithCoin from the same record, changed below.
    LoginGift cake{.idol = 100 + birthday.idol, .day = 1, .type = RewardType::Item, .id = 10, .count = 3, .words = birthday.words};
    gifts.push_back(cake);
    cake.type = RewardType::ZenithCoin;
    cake.id = 0;
    cake.count = 50;
    cake.words = "-";
    gifts.push_back(cake);
  }
  return gifts;
}

void AddLoginBonuses(Tables& tables) {
  std::vector<LoginBonusCoordinateMaster> days;
  std::vector<LoginBonusDetailMaster> gifts;
  for (auto& gift : LoginGifts(tables)) {
    // The id is taken before the row is added, so ids run from 1 without gaps.
    gifts.push_back({.LoginBonusDetailId = static_cast<int32_t>(gifts.size()) + 1,
      .LoginBonusId = gift.idol,
      .BonusDay = gift.day,
      .RewardType = static_cast<int32_t>(gift.type),
      .RewardId = gift.id,
      .RewardNum = gift.count});
    // A further gift of the same day keeps its detail row but gets no coordinate row. A birthday
    // thus ends with two details and one place.
    if (gift.IsMore()) continue;
    auto place = gift.IsBirthday() ? Art::BirthdaySlot() : Art::LoginSlot(gift.day);
    days.push_back({.LoginBonusCoordinateId = static_cast<int32_t>(days.size()) + 1,
      .LoginBonusId = gift.idol,
      .BonusDay = gift.day,
      .SheetId = 1,
      .X = static_cast<int32_t>(place.x),
      .Y = static_cast<int32_t>(place.y)});
  }
  tables.Add(std::move(days));
  tables.Add(std::move(gifts));
}

std::string MakeHomePlan(const Tables& tables) {
  Server::HomePlan plan;
  auto addVoices = [&](int card, int idol) {
    // This runs once for each card, so an idol with several cards comes by repeatedly. Emptying
    // her birthday list first keeps the same lines from piling up in it.
    auto& birthday = plan.birthdayVoices[idol] = {};
    for (auto type : {CharacterVoiceType::MyPageDefault, CharacterVoiceType::MyPageTap, CharacterVoiceType::MyPageTimer})
      for (auto line : CharacterVoiceMaster::FindAll(idol, type)) {
        // Birthday lines go to the idol's birthday list alone, ordinary MyPageDefault lines to the
        // card alone, and tap and timer lines to both. On the birthday list her usual greeting is
        // therefore replaced, while the rest stays.
        bool isBirthday = line->Type == static_cast<int32_t>(VoiceUse::MyPageBirthday);
        if (!isBirthday) plan.voices[card].push_back(line->CharacterVoiceId);
        if (isBirthday || type != CharacterVoiceType::MyPageDefault) birthday.push_back(line->CharacterVoiceId);
      }
  };
  for (auto& card : tables.cast.cards) addVoices(card.id, card.idol);
  for (auto* idol : tables.cast.Singers()) addVoices(StarCardOf(idol->id), idol->id);
  for (auto& gift : LoginGifts(tables)) {
    auto& week = plan.loginWeeks[gift.idol];
    // The remainder leads both kinds of bonus back to the idol: 4 and 104 both give 4. This holds
    // while idol numbers stay below 100.
    auto& idol = tables.cast.Get(gift.idol % 100);
    // What follows the first space is used as the name. Without a space, find gives npos, and
    // adding 1 wraps to 0, so the whole name is kept.
    week.name = idol.name.substr(idol.name.find(' ') + 1) + (gift.IsBirthday() ? "の誕生日" : "からの贈り物");
    if (gift.IsBirthday()) week.date = idol.birthday;
    if (!gift.IsMore()) week.words.push_back(gift.words);
  }
  plan.banners = Engine::ReadGrid<Server::HomeBanner>(tables.world / "tables/HomeBanner.txt");
  plan.notices.push_back({.id = 1,
    .title = "ようこそ、ポモロへ！",
    .description = "十二人のアイドルが、あなたを待っていました。\nお名前を、教えてくれませんか？",
    .imgPath = "home_banner_004.jpg",
    .sceneName = "PlayerInfo,0",
    .label = "名前を決める"});
  for (auto& page : ReadHelpPages(tables.world))
    if (auto version = std::to_string(page.set); page.IsNews()) {
      auto& news = plan.forAll.updateInfo;
      // A new set number starts a fresh record, so the count begins anew. Pages of one set must
      // stand together, and the last news set read is the one that remains.
      if (!news || news->version != version) news.emplace().version = version;             // the latest one
      ++news->pageCount;
    }
  for (int id = 1; id <= 14; ++id) plan.backgrounds.push_back(id);
  for (int i = 0; i < IllustrationCount; ++i) plan.illustrations.push_back(FirstIllustration + i);
  return Engine::Json::Stringify(plan);
}

}
