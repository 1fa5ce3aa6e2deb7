// Questionnaires, check-ins, and what is pushed to the player.
#include "net/messages/Questionnaire.h"
#include "player/Types.h"
#include "server/Calendar.h"
#include "server/Events.h"
#include "server/Gachas.h"
#include "server/People.h"
#include "server/Presents.h"
#include "server/Pushes.h"
#include "engine/crypt/Encoding.h"
#include <algorithm>
#include <fmt/format.h>

namespace Server {

using namespace NetworkModel;

// Hands out a questionnaire with its reward, rewards check-ins, and picks what is pushed to the
// player. Each part keeps in the player's state what has already happened: the answers given, the
// places of today, the hints told today. That state is asked before anything is given, so a
// repeated request brings no second reward and a hint comes once a day.
static constexpr int32_t openQuestionnaire = 1;
static constexpr int64_t thanks = 1000;         // money for a questionnaire; its reply brings nothing by itself

OPERATION(ResQuestionnaire) {
  // Leaves the answer without questions if this one isn't open or was answered before.
  if (asked.id != openQuestionnaire || call.State<Questionnaires>().answers.contains(asked.id)) return;
  answer.questions = {{.id = 1,
                        .content = "ポモロで、いちばん楽しみなのは？",
                        .max = 1,
                        .min = 1,
                        .options = {"ライブ", "エピソード", "アイドルとの毎日", "着せかえ"}},
    {.id = 2,
      .content = "どんな曲がすきですか？",
      .min = 1,
      .options = {"元気な曲", "かわいい曲", "かっこいい曲", "しっとりした曲", "ふしぎな曲"}},
    {.id = 3, .content = "アイドルたちに、ひとことどうぞ！", .maxLength = 100}};
  answer.rewards = {{.rewardType = static_cast<int64_t>(RewardType::Money), .rewardNum = thanks}};
}

// Rewarded once, however often it arrives.
OPERATION(ResQuestionnaireAnswer) {
  auto& answers = call.State<Questionnaires>().answers;
  auto id = asked.id;
  if (id != openQuestionnaire) throw Refusal{QuestionnaireIsClosed};
  // A repeated answer ends without a refusal, so sending it again does no harm; the first one is
  // kept.
  if (answers.contains(id)) return;
  answers[id] = asked.json;
  SendPresent(call, RewardType::Money, 0, thanks, "アンケートに答えてくれたお礼です。");
}

// Where the player has been today, to about a kilometre.
struct CheckIns {
  RECORD(CheckIns, Engine::NoBase)
  FIELD(day, int64_t) = 0;
  FIELD(daysBefore, std::vector<int64_t>);
  FIELD(places, std::vector<std::string>);
  RECORD_END
};

OPERATION(ResGeolocationResult) {
  constexpr size_t mostPlaces = 5;
  constexpr int64_t money = 500;
  auto& today = call.State<CheckIns>();
  // The list of places belongs to one day. It is emptied when a new day begins, which also frees
  // the daily limit.
  if (BeginDay(DayOf(call.Now()), today.day, today.daysBefore)) today.places.clear();
  // Two decimals make nearby positions the same text: 35.6812 and 139.7671 become "35.68 139.77".
  auto place = fmt::format("{:.2f} {:.2f}", asked.latitude, asked.longitude);
  // The same place again and a sixth place on one day are refused alike.
  if (std::ranges::count(today.places, place) > 0 || today.places.size() >= mostPlaces) throw Refusal{CheckedInToday};
  today.places.push_back(place);
  answer.rewardPopupList.push_back({.title = "チェックイン",
    .description = "近くまで来てくれて、ありがとう！",
    .rewardList = {{.rewardType = static_cast<int32_t>(RewardType::Money), .rewardNum = money}},
    .shareInfo = SnsShareNetworkModel{.message = "ポモロでチェックインしたよ！"}});
  GiveOrSend(call, RewardType::Money, 0, money, answer.acquisition.emplace(), "チェックインのお礼です。");
}

Option SettingsOf(Call& call) {
  auto& kept = call.State<SavedOptions>().json;
  if (kept.empty()) return {};
  // The settings may be kept as Base64 or as plain JSON. What can't be decoded is parsed as it
  // stands, and what doesn't fit gives the default settings.
  auto plain = Engine::FromBase64(kept);
  return Engine::Json::ParseIfFits<Option>(plain ? Engine::AsText(*plain) : std::string_view(kept)).value_or(Option());
}

// What she was told already.
struct Pushes {
  RECORD(Pushes, Engine::NoBase)
  FIELD(draws, Tally);
  FIELD(help, Tally);
  RECORD_END
};

// One at a time: it lies over a part of the screen.
std::vector<Orrery::Network::TickerInfo> PushesFor(Call& call) {
  auto wanted = SettingsOf(call).Notification;
  auto& told = call.State<Pushes>();
  // Asking also marks the day as used. It must therefore stand last in the conditions below, or a
  // hint that is switched off or has no occasion would use up its day.
  auto isFirstToday = [&](Tally& tally) {
    if (tally.In(Period::Day, call.Now())) return false;
    tally.Add(Period::Day, call.Now());
    return true;
  };
  using enum NotificationOption::RequestType;
  if (wanted.GachaChance && FreeDraws(call) && isFirstToday(told.draws)) return {{"無料でひけるオーディションがあるよ！"}};
  auto calls = static_cast<NotificationOption::RequestType>(wanted.RaidRequest);
  if (calls != Off && IsHelpWantedInRaid(call, calls == Friend) && isFirstToday(told.help)) return {{"レイドの応援要請が届いているよ！"}};
  // Tell also moves its own mark forward, so it is called even if greetings are unwanted:
  // switching them on later doesn't bring up old ones. When a hint above returned first, Tell
  // wasn't reached and the greetings wait for the next call.
  auto greetings = Friends::Of(call).Tell();      // of which there are some every day
  return wanted.Greeting ? greetings : std::vector<Orrery::Network::TickerInfo>();
}

}
