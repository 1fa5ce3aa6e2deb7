// The whole state of a player, as the client fetches it at login.
#include "net/messages/Sync.h"
#include "server/Events.h"
#include "server/Growth.h"
#include "server/Shops.h"
#include "server/State.h"

namespace Server {

using namespace NetworkModel;

// status refers to the player's kept state, so the defaults filled in here stay there and are not
// only sent. They come before the answer is filled and before the greeting below reads the name
// and level.
OPERATION(ResSyncOther) {
  auto& status = call.State<UserStatus>();
  status.userId = call.Me().id;
  if (status.userName.empty()) status.userName = "あなた";
  if (status.userCode.empty()) status.userCode = std::to_string(call.Me().id);
  status.level = std::max<int64_t>(status.level, 1);
  // A maximum of zero marks a status that was never filled in: the player then starts with 100 of
  // 100. Once the maximum is set, later calls leave the charisma to Recover.
  if (status.maxCharisma == 0) status.charisma = status.maxCharisma = 100;
  if (status.maxCardNum == 0) status.maxCardNum = 300;
  Recover(status, call.Now());
  answer.userStatus = status;
  answer.charismaRecoverySecond = charismaRecoverySeconds;

  auto& cards = call.State<Cards>();
  answer.userCardIntimate = cards.intimates;
  answer.userStockCardList = cards.stock;
  for (auto& potential : cards.potentials) ShareStar(potential);                // stars of players who began when forms had one gauge
  answer.userCardPotential = cards.potentials;
  answer.userPointList = cards.points;
  // Only the ids come from the kept map; what is sent for each is what Meet returns for it.
  for (auto& [id, card] : cards.acquired) answer.acquiredCardList[id] = cards.Meet(id);

  auto& items = call.State<Items>();
  answer.userItemList = items.items;
  answer.userDressList = items.dresses;
  answer.userOrnamentList = items.ornaments;
  answer.userHonorList = items.honors;

  auto& units = call.State<Units>();
  // Whoever has no unit gets number 1 with all three roles. TakeRoles only moves roles between
  // units, so each role needs a holder from the beginning.
  if (units.units.empty()) {
    auto& unit = units.units.emplace_back();
    unit.userUnitId = 1;
    unit.unitName = "ユニット1";
    unit.unitFlg =
      static_cast<int64_t>(UnitFlag::Battle) | static_cast<int64_t>(UnitFlag::Appeal) | static_cast<int64_t>(UnitFlag::Defense);
  }
  answer.userUnitList = units.units;
  answer.userMedleyUnitList = units.medley;

  answer.shopRewards = OnSale(call);
  answer.auraStatus = call.State<Idols>().total;
  for (auto& [id, idol] : CountIdols(call)) answer.auraCharacterList.push_back(idol);
  answer.downloadConfig = DownloadFrom(call);
  // A player whose data was moved is greeted by name and level, anybody else by the plain terms.
  answer.termInfo = {.description = call.State<Server::Account>().hasMoved
      ? fmt::format(
          "「{}」（LEVEL {}）のデータを引き継ぎました！\n\n利用規約も、もう一度ご確認ください。\n楽しく遊ぶこと。ほかのユーザーに思いやりをもつこと。",
          status.userName, status.level)
      : "ポモロをはじめる前に、利用規約をお読みください。\n\n楽しく遊ぶこと。ほかのユーザーに思いやりをもつこと。\nそれだけです。",
    .revisionDescription = "利用規約が新しくなりました。",
    .revision = 1,
    .url = call.request.address + "webview/terms"};
}

OPERATION(ResSyncOption) { answer.json = call.State<SavedOptions>().json; }
OPERATION(ResSyncCard) { answer.userCardList = call.State<Cards>().owned; }
OPERATION(ResSyncEvent) { answer.statusBonusInfo = StatusBonusAt(call.Now()); }

PAGE(Terms, "webview/terms") {
  return "<!doctype html><meta charset=utf-8><title>利用規約</title><body style='font-family:sans-serif;margin:2em'>"
         "<h1>利用規約</h1><p>楽しく遊ぶこと。ほかのユーザーに思いやりをもつこと。それだけです。</p>";
}

}
