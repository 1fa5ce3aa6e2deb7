// Start, title, new accounts, transfers, login.
#include "cards/CardMaster.h"
#include "engine/crypt/Cipher.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "foundation/BuildSettings.h"
#include "foundation/text/StringExtension.h"
#include "net/messages/Account.h"
#include "server/State.h"
#include <set>

namespace Server {

using namespace Engine;
using namespace NetworkModel;

OPERATION(ResInspection) {
  answer.url = call.request.address;
  answer.downloadConfig = DownloadFrom(call);
}

OPERATION(ResTitleTop) {}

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
  auto& player = call.server.players.Create(call.server.content.NewPlayer());
  auto& account = player.Get<Server::Account>();
  account.uuid = NewUuid();
  account.tutorialStep = call.server.content.Plan().tutorialStart;
  SendSecret(account.uuid, answer);
  answer.tpid = player.id;
}

OPERATION(ResSetupComp) { call.State<Server::Account>().isActive = true; }

// A player may move to another device with the id and a password set there. After some wrong ones in a row there is one
// guess in ten minutes.
OPERATION(ResFirstInheriting) {
  int64_t id = -1;
  ReadText(TypeOf<int64_t>(), &id, asked.id);
  auto player = call.server.players.Find(id);
  auto& guesses = call.server.guesses[player ? id : -1];       // whoever tries numbers at random waits, too
  if (guesses.count >= 5 && call.Now() < guesses.last + 600)
    throw Refusal{1003, "まちがいが続いたので、10分たってから、もう一度お試しください。"};
  if (!player || !player->Get<Server::Account>().IsTransferPassword(asked.password)) {
    guesses = {guesses.count + 1, call.Now()};
    throw Refusal{1001, "IDまたはパスワードが違います。"};
  }
  guesses = {};
  SendSecret(player->Get<Server::Account>().uuid, answer);
  answer.pid = player->id;
  answer.requestId = call.Now();
}

OPERATION(ResInheritingComp) {}

OPERATION(ResLoginIndex) {
  auto& account = call.State<Server::Account>();
  if (!account.isActive)
    throw SessionEnd{GeneralError::InvalidAccount, "アカウントの登録が完了していません。はじめからプレイしてください。"};
  if (account.startsAnew) throw Refusal{999999999, "はじめからプレイしてください。"};
  if (asked.inheriting) account.transferPassword.clear();      // not before the new device has the account for certain
  Recover(call.State<UserStatus>(), call.Now());
}

// Only the secret stays: it signs the answer, which may be asked for again, and nobody else gets the number.
OPERATION(ResPlayerPurge) {
  auto uuid = call.State<Server::Account>().uuid;
  call.Me().Clear();
  call.State<Server::Account>().uuid = uuid;
}

OPERATION(ResRegistDeviceToken) {}
OPERATION(ResErrorLog) {}
OPERATION(ResValidateString) { answer.resultText = asked.text; }

// The client leaves it to the server what a name may be.
static void Rename(Call& call, const std::string& wish) {
  auto name = Written(wish, 12);
  if (StringExtension::IsNullOrWhiteSpace(name)) throw Refusal{1002, "名前を入力してください。"};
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

// The first unit: the strongest card of each idol, nine at most.
static UserUnitNetworkModel FirstUnit(Call& call) {
  std::vector<std::pair<const CardMaster*, int64_t>> cards;
  for (auto& card : call.State<Server::Cards>().owned)
    if (auto row = CardMaster::GetByPK(card.cardId)) cards.push_back({row, card.userCardId});
  std::ranges::sort(cards, std::greater(), [](auto& card) { return std::pair(card.first->MaxAttack, -card.second); });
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
  if (!IsAtFirstDraw(call) || drawn.empty()) throw Refusal{1170, "いまは、このガチャを引けません。"};
  for (auto card : drawn) Give(call, RewardType::Card, card, 1, answer.acquisition ? *answer.acquisition : answer.acquisition.emplace());
  answer.userUnit = FirstUnit(call);
  auto& units = call.State<Units>().units;
  std::erase_if(units, [&](auto& unit) { return unit.userUnitId == answer.userUnit->userUnitId; });
  units.insert(units.begin(), *answer.userUnit);
  GoTo(call, TutorialId::SongRelease);
}

// Whoever has nothing on her device yet gets all of it at once, as any player does.
OPERATION(ResTutorialSkip) {
  if (StepOf(call) <= TutorialId::TutorialResourceDownload) return EndTutorial(call);
  call.State<Server::Account>().skipsTutorial = true;
  GoTo(call, TutorialId::MainResourceDownload);
}
OPERATION(ResTutorialEnd) { EndTutorial(call); }

}
