// The halls where idols are given presents, one for each. They are open all year, and on her birthday there is always a cake to give.
#include "server/Calendar.h"
#include "server/Growth.h"
#include "server/Missions.h"
#include "server/Pages.h"
#include "server/Presents.h"
#include "server/WorldTable.h"
#include "cards/CardMaster.h"
#include "cards/CharacterMaster.h"
#include "cards/CharacterVoice.h"
#include "player/RewardData.h"
#include <algorithm>
#include <fmt/format.h>

namespace Server {

using namespace NetworkModel;

// Sells birthday cakes to idols for money and gives something back for each. The rows of
// HallThanks drive it: their number is the limit for one idol and one birthday, and their order
// decides what each cake brings. The count of cakes given lies in the player's state, and both the
// invitation check and the hall itself compare it with CakesBy. A gift is checked, paid, answered
// with its return and counted, and then the hall is described anew with the raised count.
struct GiftHalls {
  RECORD(GiftHalls, Engine::NoBase)
  using Parties = Engine::OrderedMap<std::string, int64_t>;
  FIELD(gifts, Parties);                        // by idol and year: "7-2027"
  RECORD_END
};

static constexpr int64_t giftPrice = 2000, cake = 110, candleTitle = 10401;

// One row for each cake, in the order of giving: row 0 answers the first. Adding a row also raises
// the limit.
struct HallThanks {
  RECORD(HallThanks, Engine::NoBase)
  FIELD(thanks, Thing);
  RECORD_END
};

static std::chrono::sys_days NextBirthday(const CharacterMaster& idol, int64_t now) {
  return NextAnniversary(idol.BirthMonth, idol.Birthday, now);
}

// The year is that of the coming birthday, not of today. For idol 7, born on 10 May, the key is
// "7-2027" up to that day and "7-2028" from the next, so the count begins again at zero. The
// reference leads into the player's state: raising it is what records a gift.
static int64_t& GiftsTo(Call& call, const CharacterMaster& idol) {
  std::chrono::year_month_day party(NextBirthday(idol, call.Now()));
  return call.State<GiftHalls>().gifts[fmt::format("{}-{}", idol.CharacterId, static_cast<int>(party.year()))];
}

// One of them is kept for the day itself.
static int64_t CakesBy(int64_t now, const CharacterMaster& idol) {
  // The comparison counts as 1 on every other day: ten rows allow nine cakes before the birthday
  // and ten on it.
  return std::ssize(TableOf<HallThanks>()) - (NextBirthday(idol, now) != DateOf(now));
}

std::optional<int32_t> HallForGifts(Call& call) {
  auto idol = CharacterMaster::Find([&](auto& one) { return IsResident(one) && GiftsTo(call, one) < CakesBy(call.Now(), one); });
  return idol ? std::optional(idol->CharacterId) : std::nullopt;
}

GiftHallEntryInfoNetworkModel InviteToGiftHalls(int64_t now) {
  std::vector<std::pair<std::chrono::sys_days, int32_t>> parties;
  for (auto& idol : CharacterMaster::Load())
    if (IsResident(idol)) parties.emplace_back(NextBirthday(idol, now), idol.CharacterId);
  // Pairs sort by day first and then by id, so idols who share a birthday keep a fixed order.
  std::ranges::sort(parties);
  parties.resize(std::min<size_t>(parties.size(), 2));
  GiftHallEntryPopupNetworkModel choice{.title = "お誕生日会", .col = 2};
  for (auto& [day, idol] : parties) {
    choice.hallInfos.push_back({.hallId = static_cast<uint64_t>(idol), .buttonImage = fmt::format("gifthall_{:03}.jpg", idol)});
    auto& host = *CharacterMaster::GetByPK(idol);
    choice.message +=
      fmt::format("{}{}（{}月{}日）", choice.message.empty() ? "" : "と", host.CharacterName, host.BirthMonth, host.Birthday);
  }
  choice.message = "次のお誕生日会は、" + choice.message + "です。\nどちらへ行きますか？";
  return {.banner = "gifthall_banner.jpg", .popupInfo = std::move(choice)};
}

static const CharacterMaster& HostOf(const ReqGiftHall& asked) {
  auto idol = CharacterMaster::GetByPK(static_cast<int32_t>(asked.hallId));
  // The hall's number comes from the request, so an unknown idol or one who isn't a resident is
  // refused here, before any count is touched.
  if (!idol || !IsResident(*idol)) throw Refusal{GiftHallIsClosed};
  return *idol;
}

static void Describe(Call& call, const CharacterMaster& idol, IGiftHallResponse& answer) {
  auto given = GiftsTo(call, idol);
  answer.bgm = "bgm_002";
  answer.bgImage = "gifthall_bg.jpg";
  answer.charaImageInfo =
    GiftHallCharacterImageInfoNetworkModel{.fileName = CardMaster::GetStandUpIllustFileName(idol.CharacterId * 100 + 5)};
  for (auto line : CharacterVoiceMaster::FindAll(idol.CharacterId, partyLine)) answer.charaVoiceIds.push_back(line->CharacterVoiceId);
  answer.ownResources.push_back(Holding(call, RewardType::Money, 0));
  answer.shareMessage = idol.CharacterName + "のお誕生日会に来ました！ #ポモロ";
  // Without giftInfo the answer offers no cake. Everything above is filled in even when the limit
  // is reached.
  if (given >= CakesBy(call.Now(), idol)) return;
  auto& gift = answer.giftInfo.emplace();
  gift.itemId = cake;
  gift.current = static_cast<int32_t>(given);
  gift.max = static_cast<int32_t>(TableOf<HallThanks>().size());
  gift.confirmMessage = idol.CharacterName + "に、お誕生日のケーキを贈りますか？";
  gift.description = "贈るたびに、お返しのプレゼントがもらえます。\n最後のひとつは、お誕生日の朝4時から贈れます。";
  gift.price = ResourceInfo{.type = static_cast<int64_t>(RewardType::Money), .amount = giftPrice};
  gift.url = "webview/gifthall";
}

OPERATION(ResGiftHallIndex) { Describe(call, HostOf(asked), answer); }

// Her first line is for the first cake, the others follow each other.
static std::optional<int64_t> ThanksFor(const CharacterMaster& idol, int64_t cakes) {
  auto lines = CharacterVoiceMaster::FindAll(idol.CharacterId, thanksLine);
  if (lines.empty()) return std::nullopt;
  auto others = std::ssize(lines) - 1;
  return lines[cakes > 1 && others ? 1 + (cakes - 2) % others : 0]->CharacterVoiceId;
}

OPERATION(ResGiftHallGift) {
  auto& idol = HostOf(asked);
  auto& given = GiftsTo(call, idol);
  // This must come before the payment, and it also keeps the row taken below within the table.
  if (given >= CakesBy(call.Now(), idol)) throw Refusal{EnoughGifts};
  auto& gains = answer.acquisition.emplace();
  Pay(call, RewardType::Money, 0, giftPrice, &gains);
  auto giveBack = [&](const Thing& thing) {
    GiveOrSend(call, thing.type, thing.id, thing.count, gains, "贈り物のお返しです。");
    answer.rewards.push_back({.type = static_cast<int64_t>(thing.type), .id = thing.id, .amount = thing.count});
  };
  // The old count picks the row and is then raised, so everything after this line sees the new
  // one.
  giveBack(TableOf<HallThanks>()[given++].thanks);
  // Nobody is told beforehand what the first party that one stays at to the end brings.
  if (given == std::ssize(TableOf<HallThanks>()) &&
    !std::ranges::count(call.State<Items>().honors, candleTitle, &HonorInfoNetworkModel::honorId))
    giveBack({RewardType::Honor, candleTitle, 1});
  ++call.State<Deeds>().gifts;
  answer.thanksVoiceId = ThanksFor(idol, given);
  Describe(call, idol, answer);
}

PAGE(GiftsInReturn, "webview/gifthall") {
  std::string list;
  for (int number = 0; auto& [thanks] : TableOf<HallThanks>())
    list += fmt::format("<li>{}回目： {} ×{}", ++number, RewardData(thanks.type, thanks.id, thanks.count).Name(), thanks.count);
  // Added after the last entry, whose list item is still open, so the note belongs to the last
  // cake alone.
  list += "（お誕生日の朝4時から）";
  return Html("お返しの贈り物", "<ul>" + list + "</ul>");
}

}
