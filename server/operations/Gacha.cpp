// Gachas. What is on offer stands in the table below; rates that are shown and rates that are drawn by are the same ones.
#include "net/messages/Gacha.h"
#include "server/Calendar.h"
#include "server/Events.h"
#include "server/Gachas.h"
#include "server/Luck.h"
#include "server/Missions.h"
#include "server/Pages.h"
#include "server/Presents.h"
#include "server/Pushes.h"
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

// Of 100,000 cards, how many have which rarity.
using Rates = std::vector<std::pair<Rarity, int64_t>>;
const Rates audition{{Rarity::Silver, 70'000}, {Rarity::Gold, 21'000}, {Rarity::GoldPlus, 6'000}, {Rarity::Platinum, 3'000}};
const Rates gold{{Rarity::Gold, 70'000}, {Rarity::GoldPlus, 20'000}, {Rarity::Platinum, 10'000}};
const Rates platinum{{Rarity::Platinum, 100'000}};
const Rates birthday{{Rarity::Silver, 70'000}, {Rarity::Gold, 20'000}, {Rarity::GoldPlus, 6'000}, {Rarity::Birthday, 4'000}};
const Rates birthdayGold{{Rarity::Gold, 65'000}, {Rarity::GoldPlus, 20'000}, {Rarity::Birthday, 15'000}};
const Rates neighbours{{Rarity::Bronze, 60'000}, {Rarity::Silver, 39'000}, {Rarity::Gold, 1'000}};
// While a chance is running: twice as many of the rarest, at the cost of the most common.
Rates InChance(Rates rates) {
  auto more = std::min(rates.back().second, rates.front().second);
  if (rates.size() > 1) {
    rates.back().second += more;
    rates.front().second -= more;
  }
  return rates;
}

struct Product {
  int64_t id, draws;
  RewardType type;
  int64_t resource, price;
  const Rates* last = nullptr;                  // from which the last card comes; none: from the same as the others
  bool isChosen = false;                        // the last card is the one that the player chooses
  int most = 1;                                 // that can be ordered at once
  bool isDaily = false;                         // once a day
  int64_t newcomers = 0;                        // so many of a player's first cards are such as she doesn't have
};

enum class Kind { Normal, Caravan, Select, Roulette };
struct Offer {
  int64_t id;
  std::string name, description;
  Kind kind;
  const Rates* rates;
  std::vector<Product> buttons, tickets, daily;
  std::vector<int64_t> featured;
  bool hasSteps = false;                        // the buttons follow each other
  bool fillsGauge = false;                      // and a full one brings a card of one's choice
  bool hasChances = false;                      // whoever meets many has more luck for a while
  bool isFirst = false;                         // for those who have just begun, and nobody else
  std::optional<int64_t> end = std::nullopt;    // none: with the month, when all begin anew
};

// As they stand in the list: what is free is seen at once by whoever comes because of it.
const std::vector<Offer> always{
  {1, "きらめきオーディション", "あたらしい仲間に会える、いつものオーディション。11人まとめて会うと、ひとりはゴールド以上！", Kind::Normal,
    &audition, {{101, 1, ZenithCoin, 0, 250}, {102, 11, ZenithCoin, 0, 2500, &gold}}, {{103, 1, Item, 63, 1, nullptr, false, 10, false, 5}},
    {{104, 1, PaidCoin, 0, 60, nullptr, false, 1, true}}, {105, 505, 905}, false, true, true},
  {6, "まいにちオーディション", "一日一回、無料！", Kind::Normal, &audition, {{601, 1, ZenithCoin, 0, 0, nullptr, false, 1, true}}, {}, {},
    {1205}},
  {2, "ステップアップ・オーディション", "Step3は、プラチナのアイドルがかならずひとり！\nそのあとのStepExでは、もうひとり！", Kind::Normal,
    &audition,
    {{201, 5, ZenithCoin, 0, 800}, {202, 11, ZenithCoin, 0, 2000, &gold}, {203, 11, ZenithCoin, 0, 2500, &platinum},
      {204, 1, ZenithCoin, 0, 500, &platinum}},
    {}, {}, {705, 605}, true},
  {3, "えらべるオーディション", "最後のひとりは、あなたが選んだアイドル。", Kind::Select, &audition,
    {{301, 11, ZenithCoin, 0, 5000, nullptr, true}}, {{302, 1, Item, 54, 1, &platinum}}, {},
    {105, 205, 305, 405, 505, 605, 705, 805, 905, 1005, 1105, 1205}},
  {4, "くるくるルーレット・オーディション", "オーディションのたびにルーレットが回り、おまけがふえていきます。", Kind::Roulette, &audition,
    {{401, 11, ZenithCoin, 0, 2500, &gold}}, {}, {}, {1105, 205}},
  {5, "ごきんじょスカウト", "フレンドPで、ご近所さんをスカウト！\n一日一回、5人まで無料！", Kind::Caravan, &neighbours,
    {{501, 1, FriendPoint, 0, 100, nullptr, false, 100}, {502, 5, FriendPoint, 0, 0, nullptr, false, 1, true}}, {}, {}, {}},
  {7, "はじめてのオーディション", "あたらしい姿の10人に会いにいこう！\n気に入るまで、何度でも無料だよ。", Kind::Normal, &audition,
    {{701, 10, ZenithCoin, 0, 0, &platinum, false, 1, false, 10}}, {}, {}, {105, 505, 905}, false, false, false, true},
};

bool IsOpen(Call& call, const Offer& offer) { return offer.isFirst == IsAtFirstDraw(call); }

// The only place to meet the card that shows an idol on her birthday.
Offer BirthdayOf(const CharacterMaster& idol) {
  return {100 + idol.CharacterId, idol.FirstName + "のお誕生日オーディション",
    fmt::format(
      "{}月{}日は、{}の誕生日！バースデーカードに会えるのは、前後三日のあいだだけ。", idol.BirthMonth, idol.Birthday, idol.FirstName),
    Kind::Normal, &birthday, {{801, 1, ZenithCoin, 0, 250}, {802, 11, ZenithCoin, 0, 2500, &birthdayGold}}, {{803, 1, Item, 63, 1}}, {},
    {idol.CharacterId * 100 + 7}};
}
std::vector<Offer> OffersAt(int64_t now) {
  constexpr std::chrono::days around{3};
  auto offers = always;
  for (auto& idol : CharacterMaster::Load()) {
    if (!idol.IsDressable()) continue;
    auto day = NextAnniversary(idol.BirthMonth, idol.Birthday, now - std::chrono::seconds(around).count());
    if (day > DateOf(now) + around) continue;
    offers.push_back(BirthdayOf(idol));
    offers.back().end = StartOfDay((day + around).time_since_epoch().count() + 1);
  }
  return offers;
}

constexpr int64_t gaugeSize = 100, slots = 4, wishId = 109, chanceSeconds = 600, enoughOfOne = 3;
const Product wish{wishId, 1, ZenithCoin, 0, 0, nullptr, true};

struct GachaState {
  RECORD(GachaState, Engine::NoBase)
  FIELD(step, int64_t) = 1;
  FIELD(gauge, int64_t) = 0;
  FIELD(chanceEnd, int64_t) = 0;
  FIELD(buffs, std::vector<int32_t>);           // won on the wheel
  FIELD(newcomers, int64_t) = 0;                // whom her first tickets have brought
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

// What a step-up gacha brings for each step, and for the last one besides.
const Thing stepBonuses[]{{Item, 4, 1}, {Item, 64, 10}, {Item, 63, 1}}, lastBonus{Item, 53, 1};
constexpr const char* stepWords[]{"はじめは5人、おためし価格！", "11人まとめて、ひとりはゴールド以上！",
  "プラチナのアイドルが、かならずひとり！", "ここまで来たあなたに、プラチナをもうひとり！"};
constexpr int64_t lastStep = std::size(stepBonuses), extraStep = lastStep + 1;
std::string NameOfStep(int64_t step) { return step == extraStep ? "StepEx" : fmt::format("Step{}", step); }

std::optional<int64_t> ChanceEnd(Call& call, const GachaState& state) {
  return state.chanceEnd > call.Now() ? std::optional(state.chanceEnd) : std::nullopt;
}
bool HasWish(const Offer& offer, const GachaState& state) { return offer.fillsGauge && state.gauge >= gaugeSize; }

// ---- chances

struct Chance {
  const CardMaster* card;
  int64_t rate;
  bool isFeatured;
};

std::vector<Chance> ChancesOf(const Offer& offer, const Rates& rates) {
  std::vector<Chance> chances;
  for (auto [rarity, rate] : rates) {
    auto first = chances.size();
    int64_t featured = 0;
    for (auto& card : CardMaster::Load()) {
      auto role = static_cast<CardRole>(card.Role);
      bool isGuest = card.IsStock() ? offer.kind == Kind::Caravan && role != CardRole::StarLessonPartner && role != CardRole::Normal
                                    : card.CharacterId > 0 && card.MaxAttack > 0;
      if (card.Rarity() != rarity || !isGuest || card.IsNft() || card.CardId == CardMaster::ZeroProfileCardID) continue;
      bool isFeatured = std::ranges::count(offer.featured, card.CardId) > 0 && offer.kind != Kind::Select;
      if (CardRarityExtention::IsBirthdayColor(rarity) && !isFeatured) continue;          // only one has her birthday
      chances.push_back({&card, 0, isFeatured});
      featured += isFeatured;
    }
    // Half of a rarity belongs to those who are featured; what a division leaves goes to the first ones.
    auto others = std::ssize(chances) - static_cast<int64_t>(first) - featured;
    auto share = [&, rate = rate](bool isFeatured) {
      return others == 0 || featured == 0 ? rate : isFeatured ? rate / 2 : rate - rate / 2;
    };
    int64_t seen[2]{};
    for (size_t i = first; i < chances.size(); ++i) {
      auto& chance = chances[i];
      auto count = chance.isFeatured ? featured : others;
      chance.rate = share(chance.isFeatured) / count + (seen[chance.isFeatured]++ < share(chance.isFeatured) % count);
    }
  }
  return chances;
}

// By which a card is known: new and featured ones, those who come around a birthday alone, and those who are stronger in this round's
// battles.
int64_t MarksOf(int64_t cardId, bool isFeatured, const StatusBonusNetworkModel& bonus) {
  constexpr int64_t isNew = 1, isLimited = 2, isStrong = 4, standsOut = 8;
  auto card = CardMaster::GetByPK(cardId);
  return (isFeatured ? isNew | standsOut : 0) | (card && CardRarityExtention::IsBirthdayColor(card->Rarity()) ? isLimited : 0) |
    (bonus.card.contains(static_cast<int32_t>(cardId)) ? isStrong : 0);
}

// Those whom the player hasn't met, as long as there are any. They share what the others would have had.
std::vector<Chance> Newcomers(std::vector<Chance> chances, const std::set<int64_t>& met) {
  auto isKnown = [&](auto& chance) { return met.contains(chance.card->CardId); };
  if (std::ranges::all_of(chances, isKnown)) return chances;
  std::erase_if(chances, isKnown);
  int64_t all = 0, rest = 100'000;
  for (auto& chance : chances) all += chance.rate;
  for (auto& chance : chances) rest -= chance.rate = chance.rate * 100'000 / all;
  chances.front().rate += rest;
  return chances;
}
std::set<int64_t> MetBy(Call& call) {
  std::set<int64_t> met;
  for (auto& [card, state] : call.State<Cards>().acquired) met.insert(card);
  return met;
}

GachaDetailStepNetworkModel Table(Call& call, const Offer& offer, const Rates& rates, std::string description) {
  auto bonus = StatusBonusAt(call.Now());
  GachaDetailStepNetworkModel table{.description = std::move(description)};
  auto met = offer.isFirst ? MetBy(call) : std::set<int64_t>();
  auto usual = Newcomers(ChancesOf(offer, rates), met);
  auto lucky = offer.hasChances ? Newcomers(ChancesOf(offer, InChance(rates)), met) : usual;                        // the same cards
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

// ---- what the client is told

std::string PromiseOf(const Product& product) {
  if (product.isChosen) return "gacha_balloon_chosen.png";
  if (product.price == 0) return "gacha_balloon_free.png";
  if (!product.last) return "";
  return product.last == &platinum ? "gacha_balloon_platinum.png" : "gacha_balloon_gold.png";
}

GachaProductNetworkModel Describe(Call& call, const Product& product, GachaState& state) {
  GachaProductNetworkModel shown{.productId = product.id, .draws = product.draws};
  shown.detail =
    GachaConsumeResourceNetworkModel{.type = static_cast<int64_t>(product.type), .id = product.resource, .amount = product.price};
  shown.addition = PromiseOf(product);
  if (product.most > 1) shown.availableOrderAmount = product.most;
  if (product.isDaily)
    shown.threshold = static_cast<int32_t>(
      state.used[product.id].In(Period::Day, call.Now()) ? EndOf(Period::Day, call.Now()) : StartOfDay(DayOf(call.Now())));
  return shown;
}

// A card of one's choice, more luck, or the step that everybody waits for.
bool IsRecommended(Call& call, const Offer& offer) {
  auto& state = call.State<Gachas>().states[offer.id];
  return HasWish(offer, state) || ChanceEnd(call, state) || (offer.hasSteps && state.step >= lastStep);
}

GachaInfoNetworkModel Describe(Call& call, const Offer& offer) {
  auto& state = call.State<Gachas>().states[offer.id];
  auto products = [&](const std::vector<Product>& list) {
    std::vector<GachaProductNetworkModel> shown;
    for (auto& product : list) shown.push_back(Describe(call, product, state));
    return shown;
  };
  GachaInfoNetworkModel info{.gachaId = offer.id, .name = offer.name, .description = offer.description};
  auto look = offer.isFirst ? 1 : offer.id;
  info.menu = fmt::format("gacha_banner_{:03}.jpg", look);
  info.logo = fmt::format("gacha_logo_{:03}.png", look);
  info.background = fmt::format("gacha_visual_{:03}.jpg", look);
  if (offer.kind == Kind::Select) info.subInfoImage = fmt::format("gacha_guests_{:03}.png", offer.id);
  if (!offer.isFirst) info.endTime = offer.end.value_or(EndOf(Period::Month, call.Now()));
  info.chanceEndTime = ChanceEnd(call, state);
  info.showRecommendBadge = IsRecommended(call, offer);
  auto bonus = StatusBonusAt(call.Now());
  for (auto card : offer.featured) info.features.push_back({.cardId = card, .tag = MarksOf(card, true, bonus)});
  if (offer.fillsGauge) {
    auto& gauge = info.dreamInfo.emplace();
    gauge.current = static_cast<int32_t>(std::min(state.gauge, gaugeSize));
    gauge.max = gaugeSize;
    gauge.features = info.features;
    gauge.logos = {info.logo};
  }

  if (HasWish(offer, state)) {
    info.select = SelectGachaInfoNetworkModel{.button = {Describe(call, wish, state)}, .cardIds = offer.featured};
    return info;
  }
  auto buttons = products(offer.buttons);
  if (offer.hasSteps) {
    auto& now = offer.buttons[state.step - 1];
    buttons = {Describe(call, now, state)};
    buttons[0].attentionMessage = fmt::format("次は、{}です。", NameOfStep(state.step % extraStep + 1));
    info.step = GachaStepInfoNetworkModel{.current = state.step,
      .last = lastStep,
      .ex = extraStep,
      .description = stepWords[state.step - 1],
      .color = state.step - 1,
      .stepupProductIds = {static_cast<int32_t>(now.id)}};
  }
  switch (offer.kind) {
    case Kind::Normal: {
      auto& normal = info.normal.emplace();
      if (!offer.tickets.empty()) normal.ticket = products(offer.tickets);
      if (!offer.daily.empty()) normal.dailyDiscount = products(offer.daily);
      if (auto& first = offer.buttons[0]; first.isDaily) {
        bool isOver = state.used[first.id].In(Period::Day, call.Now()) > 0;
        normal.partition = GachaPartitionInfoNetworkModel{.threshold = *buttons[0].threshold,
          .current = 1,
          .header = isOver ? "つぎの無料オーディション" : "きょうの無料オーディション",
          .description = isOver ? "朝4時に、また無料になります。" : "まだ引けます。"};
        buttons[0].threshold.reset();
      }
      normal.button = std::move(buttons);
      break;
    }
    case Kind::Caravan: {
      // What is free today comes first, alone.
      constexpr int32_t usual = 0, daily = 2;
      bool isFree = !state.used[offer.buttons[1].id].In(Period::Day, call.Now());
      info.caravan =
        UpToMaxTimesGachaInfoNetworkModel{.button = {buttons[isFree]}, .isUnion = isFree, .campaignType = isFree ? daily : usual};
      break;
    }
    case Kind::Select:
      info.select = SelectGachaInfoNetworkModel{.button = std::move(buttons), .ticket = products(offer.tickets), .cardIds = offer.featured};
      break;
    case Kind::Roulette: {
      auto& wheel = info.roulette.emplace();
      wheel.button = std::move(buttons);
      wheel.info = RouletteBonusInfoNetworkModel{.slots = slots, .logo = info.logo, .buffIds = state.buffs};
      for (auto& buff : BuffMaster::Load())
        if (!std::ranges::count(state.buffs, buff.BuffId)) wheel.info->gettableBuffIds.push_back(buff.BuffId);
    }
  }
  return info;
}

std::vector<GachaOwnResourceNetworkModel> Holdings(Call& call) {
  std::vector<GachaOwnResourceNetworkModel> held;
  for (auto type : {ZenithCoin, PaidCoin}) AddHolding(call, held, static_cast<int64_t>(type), 0);
  for (auto& offer : OffersAt(call.Now()))
    for (auto list : {&offer.buttons, &offer.tickets, &offer.daily})
      for (auto& product : *list) AddHolding(call, held, static_cast<int64_t>(product.type), product.resource);
  return held;
}

Offer Find(const std::vector<Offer>& offers, int64_t id) {
  auto found = std::ranges::find(offers, id, &Offer::id);
  if (found == offers.end()) throw Refusal{TimeOverExceptionCode};
  return *found;
}

// ---- drawing

const Product& Ordered(Call& call, const ReqGachaLottery& asked, const Offer& offer, GachaState& state) {
  std::vector<const Product*> open;
  if (HasWish(offer, state)) open = {&wish};
  else if (offer.hasSteps) open = {&offer.buttons[state.step - 1]};
  else
    for (auto list : {&offer.buttons, &offer.tickets, &offer.daily})
      for (auto& product : *list) open.push_back(&product);
  auto found = std::ranges::find(open, asked.button, [](auto product) { return product->id; });
  if (found == open.end() || (offer.hasSteps && asked.step != state.step)) throw Refusal{GachaHasChanged};
  auto& product = **found;
  if (asked.amount < 1 || asked.amount > product.most) throw Refusal{CannotDrawSoMany};
  if (product.isDaily && state.used[product.id].In(Period::Day, call.Now())) throw Refusal{DrawnToday};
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
  if (std::ranges::any_of(chances, isSomebodyElse)) std::erase_if(chances, std::not_fn(isSomebodyElse));
}
std::vector<Guest> DrawCards(const Offer& offer, const Product& product, int64_t amount, bool isLucky, const CardMaster* chosen,
  int64_t newcomers = 0, std::set<int64_t> met = {}) {
  auto chancesOf = [&](const Rates& rates) { return ChancesOf(offer, isLucky ? InChance(rates) : rates); };
  auto chances = chancesOf(*offer.rates), last = product.last ? chancesOf(*product.last) : chances;
  if (chances.empty() || last.empty()) throw Refusal{TimeOverExceptionCode};
  if (product.isChosen && !chosen) throw Refusal{NoIdolIsChosen};
  std::vector<Guest> guests;
  // Who comes last is found first: of the others there are enough.
  for (int64_t order = 0; order < amount; ++order)
    for (int64_t i = product.draws; i >= 1; --i) {
      bool isLast = i == product.draws;
      auto& open = isLast ? last : chances;
      if (isLast && product.isChosen) guests.push_back({chosen, chosen->Rarity()});
      else
        guests.push_back({Draw(newcomers-- > 0 ? Newcomers(open, met) : open, &Chance::rate).card,
          (isLast && product.last ? product.last : offer.rates)->front().first});
      met.insert(guests.back().card->CardId);
      if (offer.isFirst)
        for (auto list : {&chances, &last}) LeaveOut(*list, guests.back().card->CharacterId);
    }
  std::ranges::reverse(guests);
  return guests;
}

// What the player lets go at once.
bool IsSoldAtOnce(Call& call, const CardMaster& card) {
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
  won.newFlg = !call.State<Cards>().acquired.contains(won.cardId);
  won.minRarity = static_cast<int32_t>(std::min(guest.lowest, guest.card->Rarity()));
  return won;
}

void Receive(Call& call, const Guest& guest, ResGachaLottery& answer) {
  auto& won = Announce(call, guest, answer);
  auto& card = *guest.card;
  won.money = SellAtOnce(call, card, *answer.acquisition);
  if (won.money < 0) GiveWithRoom(call, Card, card.CardId, 1, *answer.acquisition);
}

// Shown, not given: the player keeps them when she likes them, and draws anew when she doesn't.
void ShowFirstDraw(Call& call, const Offer& offer, const Product& product, ResGachaLottery& answer) {
  auto& shown = call.State<TutorialDraw>().cards;
  shown.clear();
  for (auto& guest : DrawCards(offer, product, 1, false, nullptr, product.newcomers, MetBy(call))) {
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
    item.isGet = step >= at;
    item.isNew = step == at;
    item.message = std::move(message);
  };
  auto last = std::ssize(stepBonuses);
  for (int64_t i = 1; i <= last; ++i) add(stepBonuses[i - 1], i, 1, fmt::format("Step{}のボーナスです。", i));
  add(lastBonus, last, 2, "ぜんぶのステップを上がったお祝いです。");
  return card;
}

OPERATION(ResGachaTop) {
  for (auto& offer : OffersAt(call.Now())) {
    if (!IsOpen(call, offer)) continue;
    answer.gachaList.push_back(Describe(call, offer));
    if (auto end = answer.gachaList.back().chanceEndTime) answer.chanceEndTime = end;
  }
  answer.resourceList = Holdings(call);
  answer.bgm = "bgm_system_006";
}

OPERATION(ResGachaDetail) {
  auto offer = Find(OffersAt(call.Now()), asked.gacha);
  for (size_t i = 0; i < offer.buttons.size(); ++i) {
    auto& product = offer.buttons[i];
    auto& step = answer.rateInfo[offer.hasSteps ? static_cast<int64_t>(i) + 1 : 1];
    auto normal = product.draws - (product.last || product.isChosen);
    if (step.empty() && normal > 0)
      step.push_back(Table(call, offer, *offer.rates, product.last ? fmt::format("{}人めまで", normal) : "1人ずつ"));
    if (product.last) step.push_back(Table(call, offer, *product.last, fmt::format("{}人め", product.draws)));
  }
  for (auto& ticket : offer.tickets) {
    if (ticket.last) answer.rateInfo[1].push_back(Table(call, offer, *ticket.last, "チケット"));
    if (call.State<Gachas>().states[offer.id].newcomers < ticket.newcomers)
      answer.caution = GachaCautionNetworkModel{
        .rates = {fmt::format("チケットでは、はじめの{}人は、まだ持っていないカードになります。", ticket.newcomers)}};
  }
  if (offer.hasSteps)
    for (int64_t i = 1; i <= lastStep; ++i) answer.stepImages.push_back(fmt::format("gacha_step_{:03}_{}", offer.id, i));
  if (offer.isFirst) answer.caution = GachaCautionNetworkModel{.rates = {"10人とも、ちがうアイドルの、まだ持っていないカードです。"}};
  if (offer.kind == Kind::Select) answer.caution = GachaCautionNetworkModel{.rates = {"最後のひとりは、えらんだアイドルになります。"}};
}

OPERATION(ResGachaLottery) {
  auto offer = Find(OffersAt(call.Now()), asked.gacha);
  if (!IsOpen(call, offer)) throw Refusal{TimeOverExceptionCode};
  auto& state = call.State<Gachas>().states[offer.id];
  auto& product = Ordered(call, asked, offer, state);
  if (offer.isFirst) return ShowFirstDraw(call, offer, product, answer);
  auto amount = asked.amount;
  // The client takes an item that pays out of its own list.
  Pay(call, product.type, product.resource, product.price * amount);
  auto& gains = answer.acquisition.emplace();
  Tell(call, gains);

  bool isLucky = ChanceEnd(call, state).has_value();
  auto newcomers = std::clamp<int64_t>(product.newcomers - state.newcomers, 0, amount);
  state.newcomers += newcomers;
  for (auto& guest : DrawCards(offer, product, amount, isLucky, CardMaster::GetByPK(asked.selected), newcomers, MetBy(call)))
    Receive(call, guest, answer);
  auto drawn = std::ssize(answer.winnings);
  call.State<Deeds>().draws += drawn;
  state.used[product.id].Add(Period::Day, call.Now(), amount);
  if (product.type != FriendPoint && product.id != wishId) GiveFreebie(call, Item, 64, drawn, gains, answer.freebies);

  if (product.id == wishId) state.gauge -= gaugeSize;
  else if (offer.fillsGauge) state.gauge += drawn;
  if (offer.hasChances && drawn > 10 && !isLucky) state.chanceEnd = call.Now() + chanceSeconds;
  answer.chanceEndTime = ChanceEnd(call, state);
  if (offer.hasSteps) {
    if (state.step <= lastStep) answer.bonusBoxInfo = {StampCard(state.step)};               // full by then
    for (auto& box : answer.bonusBoxInfo)
      for (auto& bonus : box.bonusList)
        if (bonus.isNew)
          GiveOrSend(call, static_cast<RewardType>(bonus.itemType), bonus.itemId, bonus.itemNum, gains, "ステップアップ・ボーナスです。");
    state.step = state.step % extraStep + 1;
  }
  if (offer.kind == Kind::Roulette) {
    for (auto id : state.buffs)
      if (auto buff = BuffMaster::GetByPK(id))
        GiveFreebie(call, static_cast<RewardType>(buff->EffectType), buff->EffectKind, buff->Effect, gains, answer.buffFreebies);
    std::vector<int32_t> open;
    for (auto& buff : BuffMaster::Load())
      if (!std::ranges::count(state.buffs, buff.BuffId)) open.push_back(buff.BuffId);
    if (std::ssize(state.buffs) >= slots) state.buffs.clear();                // the board was full: a new one
    else if (!open.empty()) {
      answer.rouletteResult = open[Luck().Range(int64_t{0}, std::ssize(open))];
      state.buffs.push_back(*answer.rouletteResult);
    }
  }
  answer.gachaInfo = Describe(call, offer);
  answer.resourceList = Holdings(call);
}

PAGE(GachaInfo, "webview/gacha/info") {
  auto id = call.request.Text("viewGacha");
  auto offers = OffersAt(call.Now());
  auto offer = std::ranges::find(offers, id, [](auto& offer) { return std::to_string(offer.id); });
  if (offer == offers.end()) throw Refusal{TimeOverExceptionCode};
  std::string text =
    fmt::format("<p>{}</p><h2>決まりごと</h2><ul><li>出会えるアイドルと確率は「確率一覧」のとおりです。", offer->description);
  if (offer->hasSteps) {
    for (int64_t step = 1; step <= extraStep; ++step) text += fmt::format("<li>{}: {}", NameOfStep(step), stepWords[step - 1]);
    text += "<li>StepExのあとは、またStep1に戻ります。";
  }
  if (offer->fillsGauge)
    text += fmt::format("<li>ひとりと出会うたびに、ドリームゲージが1ふえます。{}になると、好きなアイドルをひとり選べます。", gaugeSize);
  if (offer->hasChances)
    text += fmt::format("<li>11人まとめて出会うと、{}分のあいだ、いちばんめずらしいアイドルの確率が2倍になります。", chanceSeconds / 60);
  if (offer->kind == Kind::Select)
    text += "<li>最後のひとりは、選んだアイドルになります。<li>チケットでは、プラチナのアイドルひとりに会えます。";
  if (offer->kind == Kind::Roulette)
    text += fmt::format(
      "<li>ルーレットで当たったおまけは、そのあとのオーディションのたびにもらえます。<li>{}つそろうと、つぎのオーディションのあと新しい盤になります。",
      slots);
  return Html(offer->name, text + "<li>所属アイドルがいっぱいのときは、先に空きをつくってください。</ul>");
}

}

std::vector<int64_t> Server::DrawGacha(int64_t gacha, size_t button, int64_t times, bool isLucky) {
  using namespace GachaDraws;
  auto offer = Find(always, gacha);
  std::vector<int64_t> cards;
  for (auto& guest : DrawCards(offer, offer.buttons.at(button), times, isLucky, nullptr)) cards.push_back(guest.card->CardId);
  return cards;
}

int64_t Server::SellAtOnce(Call& call, const CardMaster& card, NetworkModel::Acquisition& gains) {
  if (!GachaDraws::IsSoldAtOnce(call, card)) return -1;
  auto money = call.State<NetworkModel::UserStatus>().money;
  Acquire(call, card.CardId, gains);
  PayOut(call, card, 1, gains);
  return call.State<NetworkModel::UserStatus>().money - money;
}

int32_t Server::FreeDraws(Call& call) {
  using namespace GachaDraws;
  int32_t left = 0;
  for (auto& offer : OffersAt(call.Now()))
    for (auto& product : offer.buttons)
      if (product.isDaily && product.price == 0)
        left += !call.State<Gachas>().states[offer.id].used[product.id].In(Period::Day, call.Now());
  return left;
}

bool Server::HasRecommendedGacha(Call& call) {
  using namespace GachaDraws;
  return std::ranges::any_of(OffersAt(call.Now()), [&](auto& offer) { return IsOpen(call, offer) && IsRecommended(call, offer); });
}
