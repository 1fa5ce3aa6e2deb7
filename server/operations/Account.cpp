// Start, title, new accounts, transfers, login.
#include "cards/CardMaster.h"
#include "engine/crypt/Cipher.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "foundation/BuildSettings.h"
#include "foundation/text/StringExtension.h"
#include "net/messages/Account.h"
#include "server/Calendar.h"
#include "server/Gachas.h"
#include "server/HomePlan.h"
#include "server/Missions.h"
#include "server/Presents.h"
#include <set>

namespace Server {

using namespace Engine;
using namespace NetworkModel;

OPERATION(ResInspection) {
  answer.url = call.request.address;
  answer.downloadConfig = DownloadFrom(call);
}

// The last days of the year look and sound like winter.
OPERATION(ResTitleTop) {
  std::chrono::year_month_day today(DateOf(call.Now()));
  if (today.month() != std::chrono::December || today.day() < std::chrono::day(20)) return;
  answer.background = "title_winter.jpg";
  answer.logo = "logo_winter.png";
  answer.bgm = "bgm_adv_gentle";
  answer.titleCall = {.acb = "BuiltIn", .cue = "vo_mt_020"};
}

// The secret travels enciphered, in hexadecimal digits.
template<class Response> static void SendSecret(const std::string& uuid, Response& answer) {
  auto plain = CopyBytes(AsBytes(uuid));
  plain.resize((plain.size() + 7) / 8 * 8);
  auto iv = RandomBytes(8);
  answer.ivs = ToHex(iv);
  answer.eud = ToHex(Encrypt(CipherKind::TripleDes, AsBytes(Orrery::BuildSettings::Get().accountKey), iv, plain, Padding::None).value());
}

static std::string NewUuid() {
  auto bytes = RandomBytes(16);
  bytes[6] = (bytes[6] & 0x0f) | 0x40;
  bytes[8] = (bytes[8] & 0x3f) | 0x80;
  auto hex = ToHex(bytes);
  for (int position : {20, 16, 12, 8}) hex.insert(position, "-");
  return hex;
}

OPERATION(ResFirstSetup) {
  auto& machine = call.request.from;
  if (!machine.empty()) {
    if (call.server.beginnings.AreOver(machine, call.Now())) throw Refusal{TooManyNewPlayers};
    call.server.beginnings.Add(machine, call.Now());
  }
  auto& player = call.server.players.Create(call.server.content.NewPlayer());
  auto& account = player.Get<Server::Account>();
  account.uuid = NewUuid();
  account.tutorialStep = call.server.content.Plan().tutorialStart;
  for (auto& mail : player.Get<Idols>().mails) mail.createTime = call.Now();
  if (!machine.empty()) account.waitsSince = call.Now();
  SendSecret(account.uuid, answer);
  answer.tpid = player.id;
}

OPERATION(ResSetupComp) { call.State<Server::Account>().isActive = true; }

// A player may move to another device with the id and a password set there.
OPERATION(ResFirstInheriting) {
  int64_t id = -1;
  ReadText(TypeOf<int64_t>(), &id, asked.id);
  auto player = call.server.players.Find(id);
  auto& guesses = call.server.guesses;         // by machine, not by player: nobody else locks the owner out
  auto& machine = call.request.from;
  if (guesses.AreOver(machine, call.Now())) throw Refusal{TooManyPasswords};
  if (!player || !player->Get<Server::Account>().IsTransferPassword(asked.password)) {
    guesses.Add(machine, call.Now());
    throw Refusal{PasswordIsWrong};
  }
  auto& next = player->Get<Server::Account>().nextUuid;
  if (next.empty()) next = NewUuid();
  SendSecret(next, answer);
  answer.pid = player->id;
  answer.requestId = call.Now();
}

OPERATION(ResInheritingComp) {}

// 374 is the computer's players' card; until they had one, it was a card of ちより's, and whoever owns that keeps it.
static void KeepCardOfOldNumber(Call& call) {
  constexpr int32_t before = 374, now = 309;
  auto keep = [](auto& id) {
    if (id == before) id = now;
  };
  auto keepAll = [&](std::vector<UserCardNetworkModel>& cards) {
    for (auto& card : cards) {
      keep(card.cardId);
      if (card.surfaceCardId) keep(*card.surfaceCardId);
    }
  };
  auto& cards = call.State<Cards>();
  keepAll(cards.owned);
  for (auto& room : call.State<Dormitories>().list) keepAll(room.cards);
  for (auto& group : cards.intimates) keep(group.cardGroupId);
  for (auto& group : cards.potentials) keep(group.cardGroupId);
  if (auto met = cards.acquired.find(before); met != cards.acquired.end()) {
    auto card = met->second;
    cards.acquired.erase(before);
    cards.acquired[now] = card;
    if (auto idol = call.State<Idols>().list.find(now / 100); idol != call.State<Idols>().list.end()) CountCards(cards, idol->second);
  }
  keep(call.State<UserStatus>().profileCardId);
  keep(CardAtHome(call));
  auto& presents = call.State<Presents>();
  auto keepPresents = [&](auto& list) {
    for (auto& present : list)
      if (present.presentType == static_cast<int64_t>(RewardType::Card)) keep(present.presentId);
  };
  keepPresents(presents.box);
  keepPresents(presents.waiting);
  keepPresents(presents.late);
  // Out of the present box she had the wrong one.
  if (auto held = std::ranges::find(cards.stock, before, &UserStockCardNetworkModel::cardId); held != cards.stock.end()) {
    if (held->num > 0) SendPresent(call, RewardType::Card, now, held->num, "ロボピプキンと入れかわっていた、ちよりのカードです。");
    cards.stock.erase(held);
  }
}

OPERATION(ResLoginIndex) {
  auto& account = call.State<Server::Account>();
  if (account.startsAnew) throw Refusal{DeleteSaveDataErrorCode};
  if (!account.isActive) throw SessionEnd{ErrorCode::InvalidAccount, "アカウントの登録が完了していません。はじめからプレイしてください。"};
  account.waitsSince = 0;
  if (asked.inheriting) {
    account.transferPassword.clear();            // not before the new device has the account for certain
    account.hasMoved = true;
  }
  Recover(call.State<UserStatus>(), call.Now());
  KeepCardOfOldNumber(call);
  GiveMissionTitles(call);
}

// Only the secret stays: it signs the answer, which may be asked for again, and nobody else gets the number. A device that has
// missed the answer begins anew at its next login.
OPERATION(ResPlayerPurge) {
  auto uuid = call.State<Server::Account>().uuid;
  call.Me().Clear();
  call.State<Server::Account>() = {.uuid = uuid, .startsAnew = true};
}

OPERATION(ResRegistDeviceToken) {}
OPERATION(ResErrorLog) {
  std::string all;
  for (auto& log : asked.logs) all += (all.empty() ? "" : "\n") + UnescapeUrl(log).substr(0, 10'000);
  if (!all.empty()) call.server.letters.Put(call.Now(), call.Me().id, all);
}
OPERATION(ResValidateString) {
  answer.resultText = Written(asked.text, 20);
  if (StringExtension::IsNullOrWhiteSpace(asked.text)) throw Refusal{NameIsMissing};
}

// The client leaves it to the server what a name may be.
static void Rename(Call& call, const std::string& wish) {
  auto name = Written(wish, 12);
  if (StringExtension::IsNullOrWhiteSpace(name)) throw Refusal{NameIsMissing};
  call.State<UserStatus>().userName = name;
}

OPERATION(ResOptionResult) {
  call.State<Server::SavedOptions>().json = asked.json;
  if (asked.userName) Rename(call, *asked.userName);
}

// ---- tutorial: each request ends its step

TutorialId StepOf(Call& call) { return static_cast<TutorialId>(call.State<Server::Account>().tutorialStep); }
void GoTo(Call& call, TutorialId step) {
  if (auto now = StepOf(call); now != TutorialId::TutorialEnd && now < step)
    call.State<Server::Account>().tutorialStep = static_cast<int32_t>(step);
}
static void EndTutorial(Call& call) {
  call.State<Server::Account>().tutorialStep = 0;
  call.State<TutorialDraw>().cards.clear();
}

OPERATION(ResTutorialDownload) {
  if (StepOf(call) == TutorialId::TutorialResourceDownload) GoTo(call, TutorialId::PrologueADV);
  else if (StepOf(call) == TutorialId::MainResourceDownload) {
    if (call.State<Server::Account>().skipsTutorial) EndTutorial(call);
    else GoTo(call, TutorialId::MainResourceDownloadEnd);
  }
}
OPERATION(ResTutorialPlayerName) {
  Rename(call, asked.content);
  GoTo(call, TutorialId::SelectTypeADV);
}

// The first unit: one card of each idol, nine at most. Those just drawn come first, then the strongest.
static UserUnitNetworkModel FirstUnit(Call& call, const std::vector<int64_t>& drawn) {
  std::vector<std::pair<const CardMaster*, int64_t>> cards;
  for (auto& card : call.State<Server::Cards>().owned)
    if (auto row = CardMaster::GetByPK(card.cardId)) cards.push_back({row, card.userCardId});
  std::ranges::sort(cards, std::greater(),
    [&](auto& card) { return std::tuple(std::ranges::count(drawn, card.first->CardId) > 0, card.first->MaxAttack, -card.second); });
  UserUnitNetworkModel unit;
  unit.userUnitId = 1;
  unit.unitName = "ユニット1";
  unit.unitFlg = static_cast<int64_t>(UnitFlag::Battle) | static_cast<int64_t>(UnitFlag::Appeal) | static_cast<int64_t>(UnitFlag::Defense);
  std::set<int32_t> idols;
  for (auto& [row, id] : cards)
    if (idols.size() < 9 && idols.insert(row->CharacterId).second) {
      auto& place = unit.unitCardList.emplace_back();
      auto number = std::ssize(unit.unitCardList) - 1;
      place.group = number / 3 + 1;
      place.position = number % 3 + 1;
      place.userCardId = id;
    }
  return unit;
}

OPERATION(ResTutorialGacha) {
  auto drawn = std::exchange(call.State<TutorialDraw>().cards, {});
  if (!IsAtFirstDraw(call) || drawn.empty()) throw Refusal{FirstDrawIsOver};
  for (auto card : drawn) Give(call, RewardType::Card, card, 1, answer.acquisition ? *answer.acquisition : answer.acquisition.emplace());
  answer.userUnit = FirstUnit(call, drawn);
  auto& units = call.State<Units>().units;
  std::erase_if(units, [&](auto& unit) { return unit.userUnitId == answer.userUnit->userUnitId; });
  units.insert(units.begin(), *answer.userUnit);
  GoTo(call, TutorialId::SongRelease);
}

// Whoever has nothing on her device yet gets all of it at once, as any player does.
OPERATION(ResTutorialSkip) {
  if (StepOf(call) != TutorialId::TutorialEnd && StepOf(call) <= TutorialId::GachaResult) SendFirstDraw(call);
  if (StepOf(call) <= TutorialId::TutorialResourceDownload) return EndTutorial(call);
  call.State<Server::Account>().skipsTutorial = true;
  GoTo(call, TutorialId::MainResourceDownload);
}
OPERATION(ResTutorialEnd) { EndTutorial(call); }

}
