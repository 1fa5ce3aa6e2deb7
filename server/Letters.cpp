/*
 * Puts the letters of the built world into the player's mails once their occasion has come.
 * BringLetters goes through the whole list on each call, and the mails already there tell it which
 * ones to leave out.
 */
#include "Letters.h"
#include "Calendar.h"
#include "cards/CharacterMaster.h"

namespace Server {

using namespace NetworkModel;

MailNetworkModel Letter::Sent(int64_t now) const {
  return {.mailId = id, .characterId = idol, .subject = subject, .body = body, .unread = true, .createTime = now};
}

static bool IsTimeFor(const Letter& letter, const CharacterNetworkModel& idol, int64_t now) {
  switch (letter.occasion) {
    case LetterOccasion::Start: return true;
    case LetterOccasion::Live: return idol.auraPoint.value_or(0) > 0;
    case LetterOccasion::Level: return idol.auraLevel.value_or(0) >= letter.level;
    case LetterOccasion::Birthday: {
      // Holds on the day itself only: a birthday without a call waits for the next year.
      auto row = CharacterMaster::GetByPK(letter.idol);
      return row && NextAnniversary(row->BirthMonth, row->Birthday, now) == DateOf(now);
    }
  }
  return false;
}

void BringLetters(Call& call) {
  auto& idols = call.State<Idols>();
  auto written = call.server.content.ReadAs<Letters>("letters.json");
  // The count starts anew on each call and takes in letters whose time has not come.
  for (auto& [id, idol] : idols.list) idol.mails = 0;
  for (auto& letter : written.list) {
    auto idol = idols.list.find(letter.idol);
    if (idol == idols.list.end()) continue;
    ++*idol->second.mails;
    if (std::ranges::count(idols.mails, letter.id, &MailNetworkModel::mailId) || !IsTimeFor(letter, idol->second, call.Now())) continue;
    idols.mails.push_back(letter.Sent(call.Now()));
  }
}

}
