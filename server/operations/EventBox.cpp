// The box from which an event's points buy rewards.
#include "cards/CardMaster.h"
#include "foundation/Sounds.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/StringExtension.h"
#include "net/messages/EventBox.h"
#include "player/RewardData.h"
#include "server/Events.h"
#include "server/Gachas.h"
#include "server/Luck.h"
#include "server/Pages.h"
#include "server/Presents.h"
#include "server/WorldTable.h"
#include <fmt/format.h>

namespace Server {

using namespace NetworkModel;

// One draw gives `count` of the reward, and `stock` says how many such draws a full box holds. The
// order matters: the first entry is the marked prize, and using it up is what allows a reset.
struct BoxPrize {
  RECORD(BoxPrize, Engine::NoBase)
  FIELD(type, RewardType) = RewardType::None;
  FIELD(id, int64_t) = 0;
  FIELD(count, int64_t) = 0;
  FIELD(stock, int32_t) = 0;
  RECORD_END
};

// An idol's cards, another's in each event; in place of the great one the event's own title, for those who do not have it.
static std::vector<BoxPrize> ContentOf(const Event& event, const EventProgress& progress) {
  // A copy, so that the swaps below leave the shared table alone. They keep the table's stock,
  // which lets StockOf count without knowing the event.
  auto content = TableOf<BoxPrize>();
  // Event 14 gives (2 + 1) * 100 = 300, so its great card is 304 and the lesser one 302. Where a
  // card does not exist, the table's own prize stays.
  int64_t cards = (event.Id() % 12 + 1) * 100;
  if (progress.titleInBox) content.front() = {RewardType::Honor, progress.titleInBox, 1, content.front().stock};
  else if (CardMaster::GetByPK(cards + 4)) content.front() = {RewardType::Card, cards + 4, 1, content.front().stock};
  if (CardMaster::GetByPK(cards + 2)) content.back() = {RewardType::Card, cards + 2, 1, content.back().stock};
  return content;
}

// An empty list of counters stands for a full box. With titleInBox at 0, ContentOf puts the card,
// not the title, in front of the next one.
static void RefillBox(EventProgress& progress) {
  progress.box.clear();
  progress.titleInBox = 0;
  ++progress.boxes;
}

static int64_t StockOf(const EventProgress& progress) {
  auto& content = TableOf<BoxPrize>();
  int64_t stock = 0;
  // The counters are missing until the first draw, and a missing one counts as nothing drawn. That
  // is also why BoxOf can ask for StockOf({}) to get the size of a full box.
  for (size_t i = 0; i < content.size(); ++i) stock += content[i].stock - (i < progress.box.size() ? progress.box[i] : 0);
  return stock;
}

static EventBoxDetailNetworkModel BoxOf(const Call& call, const Event& event, const EventProgress& progress) {
  EventBoxDetailNetworkModel box{.unitPrice = boxPrice,
    .banner = fmt::format("home_banner_event_{:03}.jpg", event.Id()),
    .url = fmt::format("webview/event/box?eventId={}", event.Id()),
    .loop = progress.boxes + 1,
    .currentStock = StockOf(progress),
    .maxStock = StockOf({})};
  auto best = ContentOf(event, progress)[0];
  box.marked.emplace() = {.rewardType = static_cast<int64_t>(best.type), .rewardId = best.id, .rewardNum = best.count, .rareFlg = true};
  box.resetTarget = box.marked;
  // Looks at the marked prize alone; others may still be in the box. The test for an empty list
  // guards the index before the first draw.
  box.canReset = !progress.box.empty() && progress.box[0] >= best.stock;
  box.endTime = RoundAt(event, call.Now()).next;
  return box;
}

OPERATION(ResEventBoxMain) {
  auto& event = AskedFor(call, asked.eventId);
  auto& progress = CatchUp(call, event);
  // ResEventBoxResult refuses to draw until this is set, so the box has to be opened first.
  progress.hasSeenBox = true;
  answer.eventTopBgm = std::string(BgmIDExtension::GetBgmName(BgmID::MyPage));
  answer.consumableEventPoint = progress.purse;
  answer.eventBoxDetail = BoxOf(call, event, progress);
}

PAGE(BoxLineup, "webview/event/box") {
  auto& event = FindEvent(StringExtension::ToLong(call.request.Text("eventId")).value_or(0));
  auto& progress = CatchUp(call, event);
  std::string lines;
  auto contents = ContentOf(event, progress);
  for (size_t i = 0; i < contents.size(); ++i) {
    auto& [type, id, count, stock] = contents[i];
    lines += fmt::format("<li>{} × {}　残り {}/{}", RewardData(type, id, count).Name(), NumberExtension::ToCommaString(count),
      stock - (i < progress.box.size() ? progress.box[i] : 0), stock);
  }
  return Html("BOXの中身", "<ul>" + lines + "</ul><a href='game:close:'>ゲームに戻る</a>");
}

OPERATION(ResEventBoxReset) {
  auto& event = AskedFor(call, asked.eventId);
  auto& progress = CatchUp(call, event);
  if (!BoxOf(call, event, progress).canReset) throw Refusal{BoxStays};
  RefillBox(progress);
  answer.consumableEventPoint = progress.purse;
  answer.eventBoxDetail = BoxOf(call, event, progress);
}

OPERATION(ResEventBoxResult) {
  auto& event = AskedFor(call, asked.eventId);
  auto& progress = CatchUp(call, event);
  if (!progress.hasSeenBox) {                   // what she looks at was the last round's
    Refusal isOver{TimeOverExceptionCode};
    isOver.message = "このBOXの受付は終わりました。";
    throw isOver;
  }
  auto count = asked.continueNum;
  // Never more than is left, so the search in the loop below always ends on a prize.
  if (count <= 0 || count > StockOf(progress)) throw Refusal{NotEnoughInBox};
  PayPoints(call, event, count * boxPrice);
  auto contents = ContentOf(event, progress);
  // One counter for each prize. Those already there keep their value, new ones start at 0.
  progress.box.resize(contents.size());
  auto& gains = answer.acquisition.emplace();
  Proceeds proceeds;
  for (int64_t i = 0; i < count; ++i) {
    // Each remaining piece has its own place, so the odds follow what is left and must be counted
    // again after every draw. With 1, 3 and 10 left, place 5 passes the first (4 remain) and the
    // second (1 remains) and lands on the third.
    auto place = Luck().Range(int64_t{0}, StockOf(progress));
    size_t drawn = 0;
    while (place >= contents[drawn].stock - progress.box[drawn]) {
      place -= contents[drawn].stock - progress.box[drawn];
      ++drawn;
    }
    ++progress.box[drawn];
    auto& content = contents[drawn];
    // Asked before the card is handed out, while `acquired` does not yet reflect this draw.
    bool isNew = content.type == RewardType::Card && !call.State<Cards>().acquired.contains(static_cast<int32_t>(content.id));
    auto card = content.type == RewardType::Card ? CardMaster::GetByPK(content.id) : nullptr;
    // A negative amount means that nothing was sold, and the prize itself is given. Prizes other
    // than cards take that way too.
    auto money = card ? SellAtOnce(call, *card, proceeds, gains) : -1;
    if (money < 0) GiveOrSend(call, content.type, content.id, content.count, gains, "BOXの賞品です。");
    answer.getRewardList.push_back({.rewardType = static_cast<int64_t>(content.type),
      .rewardId = content.id,
      .rewardNum = content.count,
      .money = money,
      .newFlg = isNew});
    if (drawn == 0) answer.getMarked = ResetTargetNetworkModel{static_cast<int64_t>(content.type), content.id, content.count};
  }
  PayOut(call, proceeds, gains);
  // An emptied box is replaced at once, before the answer is made, so the player already sees the
  // next one.
  if (StockOf(progress) == 0) RefillBox(progress);
  answer.consumableEventPoint = progress.purse;
  answer.eventBoxDetail = BoxOf(call, event, progress);
}

}
