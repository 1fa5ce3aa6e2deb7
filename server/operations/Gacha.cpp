// Gachas. Rates that are shown and rates that are drawn by are the same ones.
#include "net/messages/Gacha.h"
#include "server/Campaigns.h"
#include "server/Events.h"
#include "server/Gachas.h"
#include "server/Growth.h"
#include "server/Luck.h"
#include "server/Missions.h"
#include "server/Pages.h"
#include "server/Presents.h"
#include "server/Pushes.h"
#include "server/WorldTable.h"
#include "cards/CardMaster.h"
#include "cards/CharacterMaster.h"
#include "engine/crypt/Encoding.h"
#include "gacha/BuffMaster.h"
#include <algorithm>
#include <fmt/format.h>
#include <set>

namespace Server::GachaDraws {

using namespace NetworkModel;
using enum RewardType;

// Draws cards by lot and tells the client about the odds. A named list of rates gives each rarity
// its share, and ChancesOf spreads it over single cards, both for the tables and for the draw.
// OffersAt gathers the offers of the moment, and Describe shows them with the player's state. An
// order goes through Find, Ordered, payment, DrawCards and Receive; then gauge, steps and wheel
// move on, and the offer is described anew. A newcomer's first draw is shown and remembered, and
// SendFirstDraw sends it later.
struct RarityRate {
  RECORD(RarityRate, Engine::NoBase)
  FIELD(rarity, Rarity) = Rarity::None;
  FIELD(rate, int64_t) = 0;
  RECORD_END
};
using Rates = std::vector<RarityRate>;
struct GachaRates {
  RECORD(GachaRates, Engine::NoBase)
  FIELD(name, std::string);
  FIELD(rates, Rates);
  RECORD_END
};
// The order of the rows matters to those who use them: the first is taken for the most common
// rarity and the last for the rarest.
const Rates& RatesOf(const std::string& name) {
  return RowWhere<GachaRates>([&](auto& one) { return one.name == name; }).rates;
}
// While a chance is running: twice as many of the rarest, at the cost of the most common.
Rates InChance(Rates rates) {
  // What the rarest gains the most common loses, so the sum stays: 70, 27 and 3 become 67, 27 and
  // 6. If the most common has less than the rarest, it gives all it has and ends at 0. The list
  // must not be empty, since both ends are read before its size is looked at.
  auto more = std::min(rates.back().rate, rates.front().rate);
  if (rates.size() > 1) {
    rates.back().rate += more;
    rates.front().rate -= more;
  }
  return rates;
}

ENUMERATION(Place, int32_t, Button, Ticket, Daily)
struct GachaProduct {
  RECORD(GachaProduct, Engine::NoBase)
  FIELD(gacha, int64_t) = 0;
  FIELD(place, Place) = Place::Button;
  FIELD(id, int64_t) = 0;
  FIELD(draws, int64_t) = 1;
  // The price of one order, not of one card. A count of 0 makes it free.
  FIELD(price, Thing);
  FIELD(last, std::string);                     // rates from which the last card comes; none: the same as for the others
  FIELD(isChosen, bool) = false;                // the last card is the one that the player chooses
  FIELD(most, int) = 1;                         // that can be ordered at once
  FIELD(isDaily, bool) = false;                 // once a day
  FIELD(isAtNoon, bool) = false;                // for an hour, in place of the first one
  FIELD(newcomers, int64_t) = 0;                // so many of a player's first cards are such as she doesn't have
  RECORD_END
};

ENUMERATION(Kind, int32_t, Normal, Caravan, Select, Roulette)
struct GachaOffer {
  RECORD(GachaOffer, Engine::NoBase)
  FIELD(id, int64_t) = 0;
  FIELD(kind, Kind) = Kind::Normal;
  // Names the list for the ordinary cards, and for the last one as well if the product names none
  // of its own.
  FIELD(rates, std::string);
  // They share half of their rarity's rate, except in a Select, where they are the ones to choose
  // from. A full gauge offers the same list.
  FIELD(featured, std::vector<int64_t>);
  FIELD(hasSteps, bool) = false;                // the buttons follow each other
  FIELD(fillsGauge, bool) = false;              // and a full one brings a card of one's choice
  FIELD(hasChances, bool) = false;              // on Sundays
  FIELD(isFirst, bool) = false;                 // for those who have just begun, and nobody else
  FIELD(name, std::string);
  FIELD(description, std::string);
  RECORD_END
  std::vector<GachaProduct> buttons, tickets, daily;
  std::optional<int64_t> end;                   // none: it is always there
};

// Those of the birthdays are the same for every idol.
constexpr int64_t ofBirthdays = 100;
// The id of the products comes apart from the offer's own, so that all birthdays can share one
// set. Products keep the order of the table, on which steps and the caravan's buttons rely,
// because they are picked by index.
GachaOffer WithProducts(GachaOffer offer, int64_t gacha) {
  for (auto& product : TableOf<GachaProduct>())
    if (product.gacha == gacha)
      (product.place == Place::Button ? offer.buttons : product.place == Place::Ticket ? offer.tickets : offer.daily).push_back(product);
  return offer;
}
const std::vector<GachaOffer>& Always() {
  // Put together once and kept. Offers that come and go are added by OffersAt to a copy.
  static const auto offers = [] {
    auto all = TableOf<GachaOffer>();
    for (auto& offer : all) offer = WithProducts(offer, offer.id);
    return all;
  }();
  return offers;
}
// Both sides must agree: who is at the first draw sees the first offer alone, and everybody else
// sees the others.
bool IsOpen(Call& call, const GachaOffer& offer) { return offer.isFirst == IsAtFirstDraw(call); }

// The only place to meet the card that shows an idol on her birthday.
GachaOffer BirthdayOf(const CharacterMaster& idol) {
  // Idol 12 gets offer 112 and card 1207. With an id of its own, each birthday also has its own
  // state in Gachas.
  GachaOffer offer{.id = ofBirthdays + idol.CharacterId,
    .rates = "birthday",
    .featured = {idol.CharacterId * 100 + 7},
    .name = idol.FirstName + "のお誕生日オーディション",
    .description = fmt::format(
      "{}月{}日は、{}の誕生日！バースデーカードに会えるのは、前後三日のあいだだけ。", idol.BirthMonth, idol.Birthday, idol.FirstName)};
  return WithProducts(offer, ofBirthdays);
}
// Starts from a copy of the lasting offers and puts in a birthday while its party goes on. The
// insertion behind the first one needs at least one lasting offer.
std::vector<GachaOffer> OffersAt(int64_t now) {
  auto offers = Always();
  for (auto& idol : CharacterMaster::Load())
    if (auto party = BirthdayPartyOf(idol, now)) {
      // Seen at once, but the first one is what the screen opens with.
      offers.insert(offers.begin() + 1, BirthdayOf(idol))->end = party->end;
    }
  return offers;
}

constexpr int64_t gaugeSize = 100, slots = 4, wishId = 109, enoughOfOne = 3;
// Not from the table: it takes the place of an offer's products while the gauge is full. One draw
// that is chosen means that its single card is the last one, and so the chosen one. Its id tells
// the lottery to empty the gauge rather than fill it.
const GachaProduct wish{.id = wishId, .price = {ZenithCoin, 0, 0}, .isChosen = true};

struct GachaState {
  RECORD(GachaState, Engine::NoBase)
  FIELD(step, int64_t) = 1;
  // May go beyond the size: ten cards at 95 make 105, and the wish takes off 100, so 5 stay for
  // the next time.
  FIELD(gauge, int64_t) = 0;
  FIELD(buffs, std::vector<int32_t>);           // won on the wheel
  FIELD(newcomers, int64_t) = 0;                // whom her first draws have brought
  using Tallies = Engine::OrderedMap<int64_t, Tally>;
  FIELD(used, Tallies);                         // by product
  RECORD_END
};
struct Gachas {
  RECORD(Gachas, Engine::NoBase)
  using States = Engine::OrderedMap<int64_t, GachaState>;
  FIELD(states, States);                        // by gacha
  RECORD_END
};

struct GachaStep {
  RECORD(GachaStep, Engine::NoBase)
  FIELD(bonus, Thing);                          // the extra one's is for the whole round
  FIELD(words, std::string);
  RECORD_END
};
// The extra step is the last row of the table: with 6 rows it is step 6, and LastStep is 5.
int64_t ExtraStep() { return std::ssize(TableOf<GachaStep>()); }
int64_t LastStep() { return ExtraStep() - 1; }
std::string NameOfStep(int64_t step) { return step == ExtraStep() ? "StepEx" : fmt::format("Step{}", step); }

// Serves as an answer to two questions: a value means that a chance is running, and it also says
// until when.
std::optional<int64_t> ChanceEnd(const GachaOffer& offer, int64_t now) { return offer.hasChances ? ChanceEndAt(now) : std::nullopt; }
bool HasWish(const GachaOffer& offer, const GachaState& state) { return offer.fillsGauge && state.gauge >= gaugeSize; }

// ---- chances

struct Chance {
  const CardMaster* card;
  int64_t rate;
  bool isFeatured;
};

// Lists the cards that can come, with their rates, in the order of the rarities and then of the
// master. A rarity without cards adds nothing, so its rate is missing from the sum.
std::vector<Chance> ChancesOf(const GachaOffer& offer, const Rates& rates) {
  std::vector<Chance> chances;
  for (auto [rarity, rate] : rates) {
    auto first = chances.size();
    int64_t featured = 0;
    for (auto& card : CardMaster::Load()) {
      auto role = static_cast<CardRole>(card.Role);
      // Stock cards come in a caravan alone, and not with the roles StarLessonPartner or Normal.
      // Other cards need a character and some attack.
      bool isGuest = card.IsStock() ? offer.kind == Kind::Caravan && role != CardRole::StarLessonPartner && role != CardRole::Normal
                                    : card.CharacterId > 0 && card.MaxAttack > 0;
      if (card.Rarity() != rarity || !isGuest || card.IsNft() || card.CardId == CardMaster::ZeroProfileCardID) continue;
      // In a Select the featured ones are those to choose from, so they get no larger share here.
      bool isFeatured = std::ranges::count(offer.featured, card.CardId) > 0 && offer.kind != Kind::Select;
      if (CardRarityExtention::IsBirthdayColor(rarity) && !isFeatured) continue;          // only one has her birthday
      chances.push_back({&card, 0, isFeatured});
      featured += isFeatured;
    }
    // Half of a rarity belongs to those who are featured; what a division leaves goes to the first ones.
    auto others = std::ssize(chances) - static_cast<int64_t>(first) - featured;
    // Both halves add up to the whole even for an odd rate: 3001 is split into 1500 and 1501. If
    // one of the groups is empty, the other gets everything.
    auto share = [&, rate = rate](bool isFeatured) {
      return others == 0 || featured == 0 ? rate : isFeatured ? rate / 2 : rate - rate / 2;
    };
    // One counter for the others and one for the featured, with isFeatured as the index.
    int64_t seen[2]{};
    for (size_t i = first; i < chances.size(); ++i) {
      auto& chance = chances[i];
      auto count = chance.isFeatured ? featured : others;
      // With 1501 for three cards, each gets 500 and the first one more: 501, 500, 500. Nothing is
      // lost, so the cards of a rarity add up to its rate exactly. The count can't be 0, as this
      // card belongs to the group itself.
      chance.rate = share(chance.isFeatured) / count + (seen[chance.isFeatured]++ < share(chance.isFeatured) % count);
    }
  }
  return chances;
}

// By which a card is known: new and featured ones, those who come around a birthday alone, and those who are stronger in this round's
// battles.
int64_t MarksOf(int64_t cardId, bool isFeatured, const StatusBonusNetworkModel& bonus) {
  // Bits that are put together: a featured birthday card has 1, 8 and 2, which makes 11, and 15 if
  // it is also strong in this round. A card without a row gets no limited mark.
  constexpr int64_t isNew = 1, isLimited = 2, isStrong = 4, standsOut = 8;
  auto card = CardMaster::GetByPK(cardId);
  return (isFeatured ? isNew | standsOut : 0) | (card && CardRarityExtention::IsBirthdayColor(card->Rarity()) ? isLimited : 0) |
    (bonus.card.contains(static_cast<int32_t>(cardId)) ? isStrong : 0);
}

// Those whom the player hasn't met, as long as there are any. They share what the others would have had.
std::vector<Chance> Newcomers(std::vector<Chance> chances, const std::set<int64_t>& met) {
  auto isKnown = [&](auto& chance) { return met.contains(chance.card->CardId); };
  // When everybody is known, the list goes back with its rates untouched. The same happens to an
  // empty one, so front below is safe to use on what remains.
  if (std::ranges::all_of(chances, isKnown)) return chances;
  std::erase_if(chances, isKnown);
  // The rates are scaled to a sum of 100'000: from 300 and 600 come 33333 and 66666, and the
  // missing 1 goes to the first card. With nobody met this changes no proportion beyond rounding,
  // so Table can pass every list through here.
  int64_t all = 0, rest = 100'000;
  for (auto& chance : chances) all += chance.rate;
  for (auto& chance : chances) rest -= chance.rate = chance.rate * 100'000 / all;
  chances.front().rate += rest;
  return chances;
}
std::set<int64_t> MetBy(Call& call) {
  std::set<int64_t> met;
  // Goes by what was once acquired, not by what is owned now, so a card that has been sold still
  // counts as met.
  for (auto& [card, state] : call.State<Cards>().acquired) met.insert(card);
  return met;
}

GachaDetailStepNetworkModel Table(Call& call, const GachaOffer& offer, const Rates& rates, std::string description) {
  auto bonus = StatusBonusAt(call.Now());
  GachaDetailStepNetworkModel table{.description = std::move(description)};
  // Just the first offer shows its table without the cards the player has; for others the empty
  // set leaves everybody in.
  auto met = offer.isFirst ? MetBy(call) : std::set<int64_t>();
  auto usual = Newcomers(ChancesOf(offer, rates), met);
  auto lucky = offer.hasChances ? Newcomers(ChancesOf(offer, InChance(rates)), met) : usual;                        // the same cards
  // Both lists are read by the same index. That works because InChance alters rates and not
  // rarities: a rarity that falls to 0 still lists its cards, in the same places.
  for (size_t i = 0; i < usual.size(); ++i) {
    auto& [card, rate, featured] = usual[i];
    auto& rarity = table.rates[card->RarityId];
    rarity.rate += rate;
    rarity.chanceRate += lucky[i].rate;
    rarity.details.push_back(
      {.cardId = card->CardId, .rate = rate, .chanceRate = lucky[i].rate, .tag = MarksOf(card->CardId, featured, bonus)});
  }
  return table;
}

// True from 12:00 to 12:59: the third hour of a day in UTC plus 9 gives 12.
bool IsNoon(int64_t now) { return (now / 3600 + 9) % 24 == 12; }           // in Japan

// ---- what the client is told

std::string PromiseOf(const GachaProduct& product) {
  // The order decides: a wish is free as well as chosen, and is announced as chosen.
  if (product.isChosen) return "gacha_balloon_chosen.png";
  if (product.price.count == 0) return "gacha_balloon_free.png";
  if (product.last.empty()) return "";
  return product.last == "platinum" ? "gacha_balloon_platinum.png" : "gacha_balloon_gold.png";
}

GachaProductNetworkModel Describe(Call& call, const GachaProduct& product, GachaState& state) {
  GachaProductNetworkModel shown{.productId = product.id, .draws = product.draws};
  shown.detail = GachaConsumeResourceNetworkModel{
    .type = static_cast<int64_t>(product.price.type), .id = product.price.id, .amount = product.price.count};
  shown.addition = PromiseOf(product);
  if (product.most > 1) shown.availableOrderAmount = product.most;
  // Before today's draw the time is the start of today, which has already passed; after it, the
  // end of the day, when the next one is free.
  if (product.isDaily)
    shown.threshold = static_cast<int32_t>(
      state.used[product.id].In(Period::Day, call.Now()) ? EndOf(Period::Day, call.Now()) : StartOfDay(DayOf(call.Now())));
  return shown;
}

// A card of one's choice, more luck, or the step that everybody waits for.
bool IsRecommended(Call& call, const GachaOffer& offer) {
  auto& state = call.State<Gachas>().states[offer.id];
  // A stepped offer is recommended at its last step and at the extra one after it.
  return HasWish(offer, state) || ChanceEnd(offer, call.Now()) || (offer.hasSteps && state.step >= LastStep());
}

using Shown = std::vector<GachaProductNetworkModel>;
Shown DescribeAll(Call& call, const std::vector<GachaProduct>& products, GachaState& state) {
  Shown shown;
  for (auto& product : products) shown.push_back(Describe(call, product, state));
  return shown;
}

// Its pictures, how long it is there, and whom one may meet.
GachaInfoNetworkModel Introduce(Call& call, const GachaOffer& offer) {
  GachaInfoNetworkModel info{.gachaId = offer.id, .name = offer.name, .description = offer.description};
  // The first offer uses the pictures of number 1, whatever its own id is.
  auto look = offer.isFirst ? 1 : offer.id;
  info.menu = fmt::format("gacha_banner_{:03}.jpg", look);
  info.logo = fmt::format("gacha_logo_{:03}.png", look);
  info.background = fmt::format("gacha_visual_{:03}.jpg", look);
  if (offer.kind == Kind::Select) info.subInfoImage = fmt::format("gacha_guests_{:03}.png", offer.id);
  info.endTime = offer.end;
  info.chanceEndTime = ChanceEnd(offer, call.Now());
  info.showRecommendBadge = IsRecommended(call, offer);
  auto bonus = StatusBonusAt(call.Now());
  for (auto card : offer.featured) info.features.push_back({.cardId = card, .tag = MarksOf(card, true, bonus)});
  return info;
}

void ShowGauge(const GachaState& state, GachaInfoNetworkModel& info) {
  auto& gauge = info.dreamInfo.emplace();
  // Shown as full at most: a gauge of 105 appears as 100, and the surplus stays in the state.
  gauge.current = static_cast<int32_t>(std::min(state.gauge, gaugeSize));
  gauge.max = gaugeSize;
  // Taken over from info, so Introduce has to have filled in features and logo before.
  gauge.features = info.features;
  gauge.logos = {info.logo};
}

// Of a gacha with steps there is only the button of the next one.
Shown ShowStep(Call& call, const GachaOffer& offer, GachaState& state, GachaInfoNetworkModel& info) {
  // Steps and buttons go together by position. at throws if the table has fewer buttons than
  // steps.
  auto& now = offer.buttons.at(state.step - 1);
  auto button = Describe(call, now, state);
  // Names the step after this one. With six steps, 5 leads to 6, and 6 leads back to 1.
  button.attentionMessage = fmt::format("次は、{}です。", NameOfStep(state.step % ExtraStep() + 1));
  info.step = GachaStepInfoNetworkModel{.current = state.step,
    .last = LastStep(),
    .ex = ExtraStep(),
    .description = TableOf<GachaStep>()[state.step - 1].words,
    .color = state.step - 1,
    .stepupProductIds = {static_cast<int32_t>(now.id)}};
  return {button};
}

NormalGachaInfoNetworkModel NormalGacha(Call& call, const GachaOffer& offer, GachaState& state, Shown buttons) {
  NormalGachaInfoNetworkModel normal;
  if (!offer.tickets.empty()) normal.ticket = DescribeAll(call, offer.tickets, state);
  if (!offer.daily.empty()) normal.dailyDiscount = DescribeAll(call, offer.daily, state);
  // When the first button is the daily one, its time moves to the partition, and the button loses
  // its own so that it isn't told twice. Describe sets that time for daily products, so it is
  // there to be read.
  if (auto& first = offer.buttons[0]; first.isDaily) {
    bool isOver = state.used[first.id].In(Period::Day, call.Now()) > 0;
    normal.partition = GachaPartitionInfoNetworkModel{.threshold = *buttons[0].threshold,
      .current = 1,
      .header = isOver ? "次の無料オーディション" : "きょうの無料オーディション",
      .description = isOver ? "日本の朝4時に、また無料です。" : "まだ引けます。"};
    // Must come after the partition has copied the value.
    buttons[0].threshold.reset();
  }
  normal.button = std::move(buttons);
  return normal;
}

// What is free today comes first, alone.
UpToMaxTimesGachaInfoNetworkModel CaravanGacha(Call& call, const GachaOffer& offer, GachaState& state, const Shown& buttons) {
  struct Way {
    size_t button;
    int32_t campaign;
  };
  // Positions in offer.buttons, followed by the campaign type to tell. A caravan therefore needs
  // three buttons in this order: the usual one, the daily one, the one at noon.
  constexpr Way usual{0, 0}, daily{1, 2}, atNoon{2, 3};
  bool isFree = !state.used[offer.buttons[daily.button].id].In(Period::Day, call.Now());
  // The free draw goes before noon: as long as it is unused, the noon button isn't shown, even
  // during that hour.
  auto [button, campaign] = isFree ? daily : IsNoon(call.Now()) ? atNoon : usual;
  return {.button = {buttons[button]}, .isUnion = isFree, .campaignType = campaign};
}

// The buffs won so far, and those still to be won: whatever the master has and the board doesn't.
RouletteBonusInfoNetworkModel WheelOf(const GachaState& state, const std::string& logo) {
  RouletteBonusInfoNetworkModel wheel{.slots = slots, .logo = logo, .buffIds = state.buffs};
  for (auto& buff : BuffMaster::Load())
    if (!std::ranges::count(state.buffs, buff.BuffId)) wheel.gettableBuffIds.push_back(buff.BuffId);
  return wheel;
}

GachaInfoNetworkModel Describe(Call& call, const GachaOffer& offer) {
  auto& state = call.State<Gachas>().states[offer.id];
  auto info = Introduce(call, offer);
  if (offer.fillsGauge) ShowGauge(state, info);
  // A full gauge hides the offer's own buttons and leaves the wish alone. Ordered makes the same
  // choice, and the two have to stay in step, or the client would show a button that is refused.
  if (HasWish(offer, state)) {
    info.select = SelectGachaInfoNetworkModel{.button = {Describe(call, wish, state)}, .cardIds = offer.featured};
    return info;
  }
  // ShowStep also writes info.step, besides giving back the single button.
  auto buttons = offer.hasSteps ? ShowStep(call, offer, state, info) : DescribeAll(call, offer.buttons, state);
  switch (offer.kind) {
    case Kind::Normal: info.normal = NormalGacha(call, offer, state, std::move(buttons)); break;
    case Kind::Caravan: info.caravan = CaravanGacha(call, offer, state, buttons); break;
    case Kind::Select:
      info.select = SelectGachaInfoNetworkModel{
        .button = std::move(buttons), .ticket = DescribeAll(call, offer.tickets, state), .cardIds = offer.featured};
      break;
    case Kind::Roulette: {
      auto& roulette = info.roulette.emplace();
      roulette.button = std::move(buttons);
      roulette.info = WheelOf(state, info.logo);
    }
  }
  return info;
}

std::vector<GachaOwnResourceNetworkModel> Holdings(Call& call) {
  std::vector<GachaOwnResourceNetworkModel> held;
  for (auto type : {ZenithCoin, PaidCoin}) AddHolding(call, held, static_cast<int64_t>(type), 0);
  // Looks at the offers of the moment without asking whether they are open to this player, and at
  // tickets and daily products as well as buttons.
  for (auto& offer : OffersAt(call.Now()))
    for (auto list : {&offer.buttons, &offer.tickets, &offer.daily})
      for (auto& product : *list) AddHolding(call, held, static_cast<int64_t>(product.price.type), product.price.id);
  return held;
}

// Gives back a copy, because callers pass in the temporary list from OffersAt. A birthday that is
// over is no longer in that list, and so is refused as out of time.
GachaOffer Find(const std::vector<GachaOffer>& offers, int64_t id) {
  auto found = std::ranges::find(offers, id, &GachaOffer::id);
  if (found == offers.end()) throw Refusal{TimeOverExceptionCode};
  return *found;
}

// ---- drawing

const GachaProduct& Ordered(Call& call, const ReqGachaLottery& asked, const GachaOffer& offer, GachaState& state) {
  // Pointers into the offer or to the wish: the product that is returned lives no longer than the
  // offer, so the caller must keep it.
  std::vector<const GachaProduct*> open;
  if (HasWish(offer, state)) open = {&wish};
  else if (offer.hasSteps) open = {&offer.buttons.at(state.step - 1)};
  else
    for (auto list : {&offer.buttons, &offer.tickets, &offer.daily})
      for (auto& product : *list)
        if (!product.isAtNoon || IsNoon(call.Now())) open.push_back(&product);
  auto found = std::ranges::find(open, asked.button, [](auto product) { return product->id; });
  // The client says which step it has on its screen. An order sent twice, or from an old screen,
  // names a step that has already gone by and isn't charged for the next one.
  if (found == open.end() || (offer.hasSteps && asked.step != state.step)) throw Refusal{GachaHasChanged};
  auto& product = **found;
  if (asked.amount < 1 || asked.amount > product.most) throw Refusal{CannotDrawSoMany};
  // Describe shows a daily product even when it has been used, so it has to be refused here.
  if (product.isDaily && state.used[product.id].In(Period::Day, call.Now())) throw Refusal{DrawnToday};
  // The choice must be one of the featured; another card id, or none, is refused before payment.
  if (product.isChosen && !std::ranges::count(offer.featured, asked.selected)) throw Refusal{NoIdolIsChosen};
  return product;
}

// `lowest` is what it may be taken for until the letter is opened.
struct Guest {
  const CardMaster* card;
  Rarity lowest;
};
// As long as there is anybody else.
void LeaveOut(std::vector<Chance>& chances, int32_t idol) {
  auto isSomebodyElse = [&](auto& chance) { return chance.card->CharacterId != idol; };
  // If the idol is the only one left, the list stays as it is, so it doesn't become empty by this.
  if (std::ranges::any_of(chances, isSomebodyElse)) std::erase_if(chances, std::not_fn(isSomebodyElse));
}
std::vector<Guest> DrawCards(const GachaOffer& offer, const GachaProduct& product, int64_t amount, bool isLucky, const CardMaster* chosen,
  int64_t newcomers = 0, std::set<int64_t> met = {}) {
  auto chancesOf = [&](const Rates& rates) { return ChancesOf(offer, isLucky ? InChance(rates) : rates); };
  // Without rates of its own, the last card draws from a copy of the ordinary list. A running
  // chance applies to both lists.
  auto chances = chancesOf(RatesOf(offer.rates)), last = product.last.empty() ? chances : chancesOf(RatesOf(product.last));
  if (chances.empty() || last.empty()) throw Refusal{TimeOverExceptionCode};
  if (product.isChosen && !chosen) throw Refusal{NoIdolIsChosen};
  std::vector<Guest> guests;
  // The last one is drawn first: her list may be short, and none of its cards is to be gone by then.
  for (int64_t order = 0; order < amount; ++order)
    for (int64_t i = product.draws; i >= 1; --i) {
      // i counts down from the number of draws, so the first pass of an order is its last card.
      bool isLast = i == product.draws;
      auto& open = isLast ? last : chances;
      // The chosen card isn't drawn and takes nothing from the count of newcomers. The count may
      // fall below 0, which then simply means no more of them.
      if (isLast && product.isChosen) guests.push_back({chosen, chosen->Rarity()});
      else
        guests.push_back({Draw(newcomers-- > 0 ? Newcomers(open, met) : open, &Chance::rate).card,
          RatesOf(isLast && !product.last.empty() ? product.last : offer.rates).front().rarity});
      // Noted at once, so two newcomers of the same order aren't the same card while there is
      // still another to meet.
      met.insert(guests.back().card->CardId);
      if (offer.isFirst)
        for (auto list : {&chances, &last}) LeaveOut(*list, guests.back().card->CharacterId);
    }
  // Turns the list so that the last card stands last again. Two orders of three are drawn as L1,
  // b, a, L2, d, c and come out as c, d, L2, a, b, L1: each order still ends with its own.
  std::ranges::reverse(guests);
  return guests;
}

// What the player lets go at once.
bool IsSoldAtOnce(Call& call, const CardMaster& card) {
  // Stock is kept, and so is everything as long as the player has saved no options, so that no
  // default setting sells a card.
  if (card.IsStock() || call.State<SavedOptions>().json.empty()) return false;
  switch (static_cast<AutoSellType>(SettingsOf(call).Game.AutoSell)) {
    case AutoSellType::Bronze: return CardRarityExtention::IsBronzeColor(card.Rarity());
    case AutoSellType::SilverOrUnder: return card.Rarity() < Rarity::Gold;
    case AutoSellType::Recommend:                // those of whom there are enough for every lesson
      return card.Rarity() < Rarity::Gold &&
        std::ranges::count(call.State<Cards>().owned, card.CardId, &UserCardNetworkModel::cardId) >= enoughOfOne;
    default: return false;
  }
}

auto& Announce(Call& call, const Guest& guest, ResGachaLottery& answer) {
  auto& won = answer.winnings.emplace_back();
  won.cardId = guest.card->CardId;
  won.amount = 1;
  won.money = -1;
  // Asks what has been acquired so far, so this has to run before the card is given or sold.
  won.newFlg = !call.State<Cards>().acquired.contains(won.cardId);
  // The lowest rarity of the list it was drawn from, or its own if that is lower still.
  won.minRarity = static_cast<int32_t>(std::min(guest.lowest, guest.card->Rarity()));
  return won;
}

// `tooMany`: what goes to the present box, by card.
void Receive(Call& call, const Guest& guest, Proceeds& proceeds, std::map<int64_t, int64_t>& tooMany, ResGachaLottery& answer) {
  // Comes first, because both selling and giving make the card a known one, and the mark for new
  // cards would be lost.
  auto& won = Announce(call, guest, answer);
  auto& card = *guest.card;
  // The value fits the message directly: -1 for a card that was kept, otherwise the money it
  // brought.
  won.money = SellAtOnce(call, card, proceeds, *answer.acquisition);
  if (won.money >= 0) return;
  if (card.IsStock() && RoomFor(call, Card, card.CardId) < 1) ++tooMany[card.CardId];
  else GiveWithRoom(call, Card, card.CardId, 1, *answer.acquisition);
}

std::vector<Guest> DrawFirst(Call& call, const GachaOffer& offer, const GachaProduct& product) {
  return DrawCards(offer, product, 1, false, nullptr, product.newcomers, MetBy(call));
}

// Shown, not given: the player keeps them when she likes them, and draws anew when she doesn't.
void ShowFirstDraw(Call& call, const GachaOffer& offer, const GachaProduct& product, ResGachaLottery& answer) {
  // Nothing is paid, counted or given here; just the card ids are remembered. A further draw
  // replaces them, so the latest ones are those that SendFirstDraw finds.
  auto& shown = call.State<TutorialDraw>().cards;
  shown.clear();
  for (auto& guest : DrawFirst(call, offer, product)) {
    shown.push_back(guest.card->CardId);
    Announce(call, guest, answer);
  }
  GoTo(call, TutorialId::GachaResult);
  answer.gachaInfo = Describe(call, offer);
  answer.resourceList = Holdings(call);
}

void GiveFreebie(Call& call, RewardType type, int64_t id, int64_t count, Acquisition& gains, std::vector<FreebieNetworkModel>& list) {
  GiveOrSend(call, type, id, count, gains, "オーディションのおまけです。");
  list.push_back({.rewardType = static_cast<int64_t>(type), .rewardId = id, .amount = count});
}

// The stamps of this round: those of the steps so far, and one for all of them.
BonusBoxInfoNetworkModel StampCard(int64_t step) {
  BonusBoxInfoNetworkModel card{.stepNum = step, .message = "ステップアップ・ボーナス"};
  auto add = [&](const Thing& bonus, int64_t at, int64_t type, std::string message) {
    auto& item = card.bonusList.emplace_back();
    item.itemType = static_cast<int64_t>(bonus.type);
    item.itemId = bonus.id;
    item.itemNum = bonus.count;
    item.type = type;
    // At step 3 the stamps 1 to 3 are there, and just the third is new. The lottery gives exactly
    // what is marked as new here, so this test also decides what is paid out.
    item.isGet = step >= at;
    item.isNew = step == at;
    item.message = std::move(message);
  };
  auto& steps = TableOf<GachaStep>();
  for (int64_t i = 1; i <= LastStep(); ++i) add(steps[i - 1].bonus, i, 1, fmt::format("Step{}のボーナスです。", i));
  // The extra row's bonus is tied to the last regular step. Reaching that one therefore brings two
  // new stamps: its own and the one for the round.
  add(steps.back().bonus, LastStep(), 2, "ぜんぶのステップを上がったお祝いです。");
  return card;
}

OPERATION(ResGachaTop) {
  for (auto& offer : OffersAt(call.Now())) {
    if (!IsOpen(call, offer)) continue;
    answer.gachaList.push_back(Describe(call, offer));
    // If several offers have a chance, the end of the last one in the list is told.
    if (auto end = answer.gachaList.back().chanceEndTime) answer.chanceEndTime = end;
  }
  answer.resourceList = Holdings(call);
  answer.bgm = "bgm_system_006";
}

OPERATION(ResGachaDetail) {
  auto offer = Find(OffersAt(call.Now()), asked.gacha);
  for (size_t i = 0; i < offer.buttons.size(); ++i) {
    auto& product = offer.buttons[i];
    // With steps, each button has its own tables under its step; without them, the buttons share
    // the tables under 1.
    auto& step = answer.rateInfo[offer.hasSteps ? static_cast<int64_t>(i) + 1 : 1];
    // The cards that come from the ordinary list: of 10 draws with a special last one, 9. The
    // bracket is a bool and counts as 1.
    auto normal = product.draws - (!product.last.empty() || product.isChosen);
    // Shared buttons would repeat the same table, so it is added just while the list is empty.
    if (step.empty() && normal > 0)
      step.push_back(Table(call, offer, RatesOf(offer.rates), product.last.empty() ? "1人ずつ" : fmt::format("{}人めまで", normal)));
    if (!product.last.empty()) step.push_back(Table(call, offer, RatesOf(product.last), fmt::format("{}人め", product.draws)));
  }
  for (auto& ticket : offer.tickets)
    if (!ticket.last.empty()) answer.rateInfo[1].push_back(Table(call, offer, RatesOf(ticket.last), "チケット"));
  // Told as long as some of the promised newcomers are still to come. The notes for the first
  // offer and for a Select are set further down and replace this one.
  if (auto& first = offer.buttons.front(); call.State<Gachas>().states[offer.id].newcomers < first.newcomers)
    answer.caution = GachaCautionNetworkModel{
      .rates = {fmt::format("このオーディションで会うはじめの{}人は、まだ持っていないカードになります。", first.newcomers)}};
  if (offer.hasSteps)
    for (int64_t i = 1; i <= ExtraStep(); ++i) answer.stepImages.push_back(fmt::format("gacha_step_{:03}_{}", offer.id, i));
  if (offer.isFirst) answer.caution = GachaCautionNetworkModel{.rates = {"10人とも、ちがうアイドルの、まだ持っていないカードです。"}};
  if (offer.kind == Kind::Select) answer.caution = GachaCautionNetworkModel{.rates = {"最後のひとりは、選んだアイドルになります。"}};
}

OPERATION(ResGachaLottery) {
  // The copy has to live to the end of the operation, since product points into it.
  auto offer = Find(OffersAt(call.Now()), asked.gacha);
  if (!IsOpen(call, offer)) throw Refusal{TimeOverExceptionCode};
  auto& state = call.State<Gachas>().states[offer.id];
  auto& product = Ordered(call, asked, offer, state);
  // The first draw leaves here, before payment, tallies and gauge.
  if (offer.isFirst) return ShowFirstDraw(call, offer, product, answer);
  auto amount = asked.amount;
  // The client takes an item that pays out of its own list.
  Pay(call, product.price.type, product.price.id, product.price.count * amount);
  auto& gains = answer.acquisition.emplace();
  // Told after the payment, and before the cards add their own gains.
  Tell(call, gains);

  // Read once and used for the draw too, so the luck the client is told of is the luck it was
  // drawn with.
  answer.chanceEndTime = ChanceEnd(offer, call.Now());
  // Of 20 promised newcomers, 15 already given and ten cards drawn, 5 remain. The clamp keeps the
  // number between 0 and the cards of this order, so what isn't used stays for the next one.
  auto newcomers = std::clamp<int64_t>(product.newcomers - state.newcomers, 0, amount * product.draws);
  state.newcomers += newcomers;
  Proceeds proceeds;
  std::map<int64_t, int64_t> tooMany;
  for (auto& guest :
    DrawCards(offer, product, amount, answer.chanceEndTime.has_value(), CardMaster::GetByPK(asked.selected), newcomers, MetBy(call)))
    Receive(call, guest, proceeds, tooMany, answer);
  // Cards that found no room are sent by kind, so three of the same make one present.
  for (auto [card, count] : tooMany) SendPresent(call, Card, card, count, "スカウトしたときに、持ちきれなかった分です。");
  // Cards sold at once are paid for together, after the last one has been received.
  PayOut(call, proceeds, gains);
  auto drawn = std::ssize(answer.winnings);
  call.State<Deeds>().draws += drawn;
  // Counts orders and not cards; a daily product is used up by the first.
  state.used[product.id].Add(Period::Day, call.Now(), amount);
  // One for each card drawn, except for draws with friend points and for the wish, which cost
  // nothing that would earn it.
  if (product.price.type != FriendPoint && product.id != wishId) GiveFreebie(call, Item, 64, drawn, gains, answer.freebies);

  // Subtracted and not set to 0, so that a surplus stays. The wish itself doesn't fill the gauge.
  if (product.id == wishId) state.gauge -= gaugeSize;
  else if (offer.fillsGauge) state.gauge += drawn;
  if (offer.hasSteps) {
    if (state.step <= LastStep()) answer.bonusBoxInfo = {StampCard(state.step)};               // full by then
    for (auto& box : answer.bonusBoxInfo)
      for (auto& bonus : box.bonusList)
        if (bonus.isNew)
          GiveOrSend(call, static_cast<RewardType>(bonus.itemType), bonus.itemId, bonus.itemNum, gains, "ステップアップ・ボーナスです。");
    // Moves on after the stamps have been given, as they belong to the step just paid for. From
    // the extra step it goes back to 1.
    state.step = state.step % ExtraStep() + 1;
  }
  if (offer.kind == Kind::Roulette) {
    // The board pays before the wheel turns, so a buff starts to pay with the order after the one
    // that won it.
    for (auto id : state.buffs)
      if (auto buff = BuffMaster::GetByPK(id))
        GiveFreebie(call, static_cast<RewardType>(buff->EffectType), buff->EffectKind, buff->Effect, gains, answer.buffFreebies);
    std::vector<int32_t> open;
    for (auto& buff : BuffMaster::Load())
      if (!std::ranges::count(state.buffs, buff.BuffId)) open.push_back(buff.BuffId);
    // With four slots, the first four orders win a buff each; the fifth is paid by all four, wins
    // nothing and clears the board; the sixth begins anew.
    if (std::ssize(state.buffs) >= slots) state.buffs.clear();                // the board was full: a new one
    else if (!open.empty()) {
      answer.rouletteResult = open[Luck().Range(int64_t{0}, std::ssize(open))];
      state.buffs.push_back(*answer.rouletteResult);
    }
  }
  // Described after the state has changed, so the client already gets the next step, the new gauge
  // and the new board.
  answer.gachaInfo = Describe(call, offer);
  answer.resourceList = Holdings(call);
}

PAGE(GachaInfo, "webview/gacha/info") {
  auto id = call.request.Text("viewGacha");
  auto offers = OffersAt(call.Now());
  // Compared as text, so an id that isn't a number is simply not found.
  auto offer = std::ranges::find(offers, id, [](auto& offer) { return std::to_string(offer.id); });
  if (offer == offers.end()) throw Refusal{TimeOverExceptionCode};
  // The page can be read without a known player. IsKnown is asked first, so in that case no state
  // is looked up and the note on the rates is shown.
  auto text = fmt::format("<p>{}</p><h2>決まりごと</h2><ul>", offer->description);
  // With a full gauge there is no list: the player chooses.
  if (!call.IsKnown() || !HasWish(*offer, call.State<Gachas>().states[offer->id]))
    text += "<li>出会えるアイドルと確率は「確率一覧」のとおりです。";
  if (offer->hasSteps) {
    for (int64_t step = 1; step <= ExtraStep(); ++step)
      text += fmt::format("<li>{}: {}", NameOfStep(step), TableOf<GachaStep>()[step - 1].words);
    text += "<li>StepExのあとは、またStep1に戻ります。";
  }
  if (offer->fillsGauge)
    text += fmt::format("<li>ひとりと出会うたびに、ドリームゲージが1ふえます。{}になると、好きなアイドルをひとり選べます。", gaugeSize);
  if (offer->hasChances) text += "<li>日曜の朝4時から月曜の朝4時まで（日本時間）は、いちばんめずらしいアイドルの確率が2倍になります。";
  if (offer->kind == Kind::Select)
    text += "<li>最後のひとりは、選んだアイドルになります。<li>チケットでは、プラチナのアイドルひとりに会えます。";
  if (offer->kind == Kind::Roulette)
    text += fmt::format(
      "<li>ルーレットでは、まだ当たっていないおまけが、どれも同じ確率で当たります。"
      "<li>当たったおまけは、そのあとのオーディションのたびにもらえます。<li>{}つそろうと、次のオーディションのあと新しい盤になります。",
      slots);
  return Html(offer->name, text + "<li>所属アイドルがいっぱいのときは、先に空きをつくってください。</ul>");
}

}

// Draws as an order would, but for nobody: no payment, no state, no newcomers. It looks through
// the lasting offers, so birthdays aren't found, and since no card is chosen, a product that needs
// one is refused.
std::vector<int64_t> Server::DrawGacha(int64_t gacha, size_t button, int64_t times, bool isLucky) {
  using namespace GachaDraws;
  auto offer = Find(Always(), gacha);
  std::vector<int64_t> cards;
  for (auto& guest : DrawCards(offer, offer.buttons.at(button), times, isLucky, nullptr)) cards.push_back(guest.card->CardId);
  return cards;
}

int64_t Server::SellAtOnce(Call& call, const CardMaster& card, Proceeds& proceeds, NetworkModel::Acquisition& gains) {
  if (!GachaDraws::IsSoldAtOnce(call, card)) return -1;
  // A sold card is still acquired, so it counts as met and isn't new the next time.
  Acquire(call, card.CardId, gains);
  auto& money = proceeds[{RewardType::Money, 0}];
  auto before = money;
  AddPrice(proceeds, card, 1);
  // The proceeds may hold money from earlier cards, so the price is the difference: from 500 to
  // 800 it is 300.
  return money - before;
}

void Server::SendFirstDraw(Call& call) {
  using namespace GachaDraws;
  // Taken out of the state while they are read, so these cards aren't left there to be sent again.
  auto cards = std::exchange(call.State<TutorialDraw>().cards, {});
  // Who has drawn nothing yet gets a draw now, by the same rules. This needs an offer in the table
  // that is marked as the first, with at least one button.
  if (cards.empty()) {
    auto& offer = *std::ranges::find(Always(), true, &GachaOffer::isFirst);
    for (auto& guest : DrawFirst(call, offer, offer.buttons.front())) cards.push_back(guest.card->CardId);
  }
  for (auto card : cards) SendPresent(call, RewardType::Card, card, 1, "はじめてのオーディションに来てくれたアイドルです。");
}

int32_t Server::FreeDraws(Call& call) {
  using namespace GachaDraws;
  // Counts daily buttons with a price of 0 that haven't been used today; a daily one that costs
  // something isn't free, and tickets aren't looked at.
  int32_t left = 0;
  for (auto& offer : OffersAt(call.Now()))
    for (auto& product : offer.buttons)
      if (product.isDaily && product.price.count == 0)
        left += !call.State<Gachas>().states[offer.id].used[product.id].In(Period::Day, call.Now());
  return left;
}

std::optional<Server::BirthdayParty> Server::BirthdayPartyOf(const CharacterMaster& idol, int64_t now) {
  constexpr std::chrono::days around{3};
  if (!IsResident(idol)) return std::nullopt;
  // Searched from three days ago, so that a birthday just past is found and not the one in the
  // next year.
  auto day = NextAnniversary(idol.BirthMonth, idol.Birthday, now - std::chrono::seconds(around).count());
  if (day > DateOf(now) + around) return std::nullopt;
  // A birthday on day 100 has its party from the start of day 97 to the start of day 104: the day
  // itself and three whole days on either side.
  auto number = day.time_since_epoch().count();
  return BirthdayParty{
    GachaDraws::ofBirthdays + idol.CharacterId, StartOfDay(number - around.count()), StartOfDay(number + around.count() + 1)};
}

bool Server::HasRecommendedGacha(Call& call) {
  using namespace GachaDraws;
  // Offers that aren't open to this player don't count, however lucky they are.
  return std::ranges::any_of(OffersAt(call.Now()), [&](auto& offer) { return IsOpen(call, offer) && IsRecommended(call, offer); });
}
