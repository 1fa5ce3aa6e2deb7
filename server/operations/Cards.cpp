// Single owned cards, idols and their mails.
#include "net/messages/CardBattle.h"
#include "net/messages/Friend.h"
#include "server/State.h"

namespace Server {

using namespace NetworkModel;

struct CardLocks {
  RECORD(CardLocks, Engine::NoBase)
  FIELD(type, int32_t) = 0;                    // 1: lock, 2: unlock
  FIELD(list, std::vector<int64_t>);
  RECORD_END
};
struct CardLockChange {
  RECORD(CardLockChange, Engine::NoBase)
  FIELD(lockInfos, std::vector<CardLocks>);
  RECORD_END
};

OPERATION(ResCardLock) {
  auto& cards = call.State<Cards>();
  auto change = call.Document<CardLockChange>("json");
  if (!change) throw Refusal{1100, "ロックするアイドルがわかりません。"};
  for (auto& info : change->lockInfos) for (int64_t id : info.list) if (auto card = cards.Find(id)) {
    card->isLocked = info.type == 1;
    answer.userCardList.push_back(*card);
  }
}

OPERATION(ResCardIds) { for (auto& card : call.State<Cards>().owned) answer.userCardIds.push_back(card.userCardId); }

OPERATION(ResProfileCardEdit) { call.State<UserStatus>().profileCardId = call.Integer("cardId"); }

// ---- idols

OPERATION(ResCharacter) {
  auto& idols = call.State<Idols>();
  answer.list = idols.list;
  answer.status = idols.total;
}

OPERATION(ResMail) { answer.list = call.State<Idols>().mails; }

OPERATION(ResMailRead) {
  auto ids = "," + call.Text("mails") + ",";
  for (auto& mail : call.State<Idols>().mails) if (ids.find("," + std::to_string(mail.mailId) + ",") != ids.npos) mail.unread = false;
}

}
