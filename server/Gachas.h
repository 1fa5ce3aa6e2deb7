#pragma once
// What others need to know of the gachas.
#include "cards/CardMaster.h"
#include "State.h"

struct CharacterMaster;

namespace Server {

// The money for a card that the player lets go as soon as she comes, to be paid out with the rest of it; -1: she stays.
int64_t SellAtOnce(Call& call, const CardMaster& card, Proceeds& proceeds, NetworkModel::Acquisition& gains);
void SendFirstDraw(Call& call);                 // to whoever skips it, as presents: those whom she has seen last, or ten whom she hasn't
int32_t FreeDraws(Call& call);                  // that cost nothing and are left today
bool HasRecommendedGacha(Call& call);           // more than usual can be had somewhere
// Some days around an idol's birthday: the audition where the card of that day can be met.
struct BirthdayParty {
  int64_t gacha, start, end;
};
std::optional<BirthdayParty> BirthdayPartyOf(const CharacterMaster& idol, int64_t now);
// Whom so many taps on a gacha's button bring; `isLucky` while a chance is running.
std::vector<int64_t> DrawGacha(int64_t gacha, size_t button, int64_t times, bool isLucky);

}
