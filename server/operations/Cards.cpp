// Single owned cards, idols and their mails.
#include "cards/CardMaster.h"
#include "cards/UserCard.h"
#include "foundation/text/Format.h"
#include "net/messages/CardBattle.h"
#include "net/messages/Friend.h"
#include "net/messages/UnitEdit.h"
#include "server/Growth.h"
#include "server/HomePlan.h"
#include "server/Letters.h"

namespace Server {

using namespace NetworkModel;

// Changes and sells the player's cards and answers the screens for idols and their mails. Owned
// cards lie in two places, the main list and the rooms of the dormitories, so listing and selling
// have to go through both. Handlers that need one certain card get it from CardOf, which refuses
// when it is gone, while locking passes over ids that it can't find. Mails and idols share one
// state: ResMail fills and shows the mails, ResMailRead clears their marks, and ResIdolTop tells
// whether one is still unread.
OPERATION(ResCardLock) {
  for (auto& info : asked.json.lockInfos)
    for (int64_t id : info.list)
      if (auto card = FindCard(call, id)) {
        // Any type other than Lock unlocks the card.
        card->isLocked = info.type == static_cast<int32_t>(CardLockStateRequestData::LockType::Lock);
        answer.userCardList.push_back(*card);
      }
}

OPERATION(ResCardIds) {
  for (auto& card : call.State<Cards>().owned) answer.userCardIds.push_back(card.userCardId);
  for (auto& room : call.State<Dormitories>().list)
    for (auto& card : room.cards) answer.userCardIds.push_back(card.userCardId);
}

static UserCardNetworkModel& CardOf(Call& call, int64_t userCardId) {
  if (auto card = FindCard(call, userCardId)) return *card;
  throw Refusal{CardIsGone};
}

// An evolved card may show the picture that it had before.
OPERATION(ResCardSurface) {
  auto& card = CardOf(call, asked.userCardId);
  auto evolution = EvolutionMaster::GetByEvolutionCardId(card.cardId);
  if (!evolution) throw Refusal{CardHasOneSurface};
  // Switches between two pictures, and no stored choice counts as the card's own. If card 20
  // evolved from card 10, an empty value or 20 becomes 10, and 10 becomes 20.
  card.surfaceCardId = card.surfaceCardId.value_or(card.cardId) == card.cardId ? evolution->BaseCardId : card.cardId;
  answer.userCard = card;
}

// The leader skill of battles, chosen for all copies of the card.
OPERATION(ResCardSkill) {
  auto& owned = CardOf(call, asked.userCardId);
  Card::UserCard card(owned, PotentialOf(call, owned.cardId), false);
  auto& skills = card.SkillModel().UserCardBattleLeaderSkill;
  auto skill = asked.skillId, id = static_cast<int32_t>(owned.cardId);
  if (!skill && !skills.SkillModels.empty()) skill = skills.SkillModels.front().SkillId;          // none was chosen before
  // A card without leader skills ends here too: the choice stays 0 and the search in the empty
  // list finds nothing.
  if (!skills.IsReleased || std::ranges::find(skills.SkillModels, skill, &ovo::BattleLeaderSkillModel::SkillId) == skills.SkillModels.end())
    throw Refusal{SkillIsLocked};
  // Kept under the card's id and not under that of the single copy, which is why one choice serves
  // them all.
  call.State<Cards>().acquired[id].leaderSkillId = skill;
  answer.acquiredCardList[id].leaderSkillId = skill;
}

// The client takes what is sold out of its own lists.
OPERATION(ResCardSell) {
  auto& gains = answer.acquisition.emplace();
  Proceeds proceeds;
  if (asked.useUserStockCardInfo) {
    for (auto& sold : asked.useUserStockCardInfo->userStockCardList) {
      auto card = CardMaster::GetByPK(sold.cardId);
      if (!card || !card->IsStock() || sold.useNum <= 0) throw Refusal{CardCannotBeSold};
      Pay(call, RewardType::Card, sold.cardId, sold.useNum);
      AddPrice(proceeds, *card, sold.useNum);
    }
  }
  for (auto id : asked.useUserCardId.value_or(std::vector<int64_t>())) {
    auto& card = CardOf(call, id);
    auto master = CardMaster::GetByPK(card.cardId);
    // Checked for each card just before it goes. A card without a master row passes as long as it
    // is neither locked nor in a unit, but it adds nothing to the proceeds.
    if (card.isLocked || IsInUnit(call, id) || (master && master->IsNft())) throw Refusal{CardIsStillNeeded};
    if (master) AddPrice(proceeds, *master, 1);
    auto isSold = [id](auto& owned) { return owned.userCardId == id; };
    auto& cards = call.State<Cards>();
    // Keeps the highest id on record after its card is gone: selling card 41 while lastId is 40
    // raises it to 41.
    cards.lastId = std::max(cards.lastId, id);
    // The reference from CardOf must not be used after this, as erasing moves or destroys the
    // cards in the list. The price has been added before for that reason.
    std::erase_if(cards.owned, isSold);
    for (auto& room : call.State<Dormitories>().list) std::erase_if(room.cards, isSold);
  }
  // Both kinds of sale gather in the same proceeds, so they are paid out once, after the last card
  // has passed its checks.
  PayOut(call, proceeds, gains);
  Tell(call, gains);
}

// The large picture, to be fetched by itself.
OPERATION(ResImage) {
  if (!CardMaster::GetByPK(asked.cardId)) throw Refusal{CardIsUnknown};
  // The id is filled up to five digits, so card 123 gives card_l_00123.jpg.
  answer.imgPath = DownloadFrom(call).baseUrl + ImagePathOf(Format("card_l_{0:D5}.jpg", asked.cardId));
}

OPERATION(ResProfileCardEdit) {
  if (!CardMaster::GetByPK(asked.cardId)) throw Refusal{CardIsGone};
  call.State<UserStatus>().profileCardId = asked.cardId;
}

// ---- idols

// Whoever stands on the player's profile looks after the idols' room, dressed for a lesson.
OPERATION(ResIdolTop) {
  // There may be no host. Then the picture stays unset and only the greeting and the closing line
  // are spoken; with a host, up to three of her lines come between them.
  auto host = ProfileIdol(call);
  if (host) answer.characterImage = Format("adv_chara_{0:D3}_04-guide.png", host->CharacterId);
  answer.dialogs = {"いらっしゃい！　きょうは、だれのレッスンですか？"};
  if (host)
    for (auto* line : host->CardMessageMasterList())
      if (answer.dialogs.size() < 4) answer.dialogs.push_back(line->Message);
  answer.dialogs.push_back("ユニットの組みかえも、ここからできますよ。");
  answer.characterNotify = std::ranges::count(call.State<Idols>().mails, true, &MailNetworkModel::unread) > 0;
}

OPERATION(ResLibraryMain) {
  auto& idols = call.State<Idols>().list;
  for (auto& [id, idol] : idols)
    if (idol.acquiredCardKinds.value_or(0) > 0) answer.libraryCharacterList.push_back({.characterId = id});
  answer.userLibraryNum = std::ssize(answer.libraryCharacterList);
  answer.totalLibraryNum = static_cast<int64_t>(idols.size());
}

struct Trainings {
  RECORD(Trainings, Engine::NoBase)
  FIELD(last, int64_t) = 0;
  RECORD_END
};
// Counts up before it answers, so the first id is 1 and 0 is not handed out.
OPERATION(ResAuraTrainingStart) { answer.trainingPlayId = ++call.State<Trainings>().last; }

OPERATION(ResCharacter) {
  answer.list = CountIdols(call);
  answer.status = call.State<Idols>().total;
}

OPERATION(ResMail) {
  // Runs before the list is copied, so that letters it brings are in this same answer.
  BringLetters(call);
  answer.list = call.State<Idols>().mails;
}

OPERATION(ResMailRead) {
  for (auto& mail : call.State<Idols>().mails)
    if (std::ranges::count(asked.mails, mail.mailId)) mail.unread = false;
}

}
