// The home screen: who stands there before which background, what is new, and what is going on.
#include "net/messages/BadgeIconType.h"
#include "server/Campaigns.h"
#include "server/EventLives.h"
#include "server/EventRankings.h"
#include "server/Gachas.h"
#include "server/HomePlan.h"
#include "server/Letters.h"
#include "server/MediaJack.h"
#include "server/Missions.h"
#include "server/Novelties.h"
#include "server/Pages.h"
#include "server/People.h"
#include "server/Presents.h"
#include "server/Rooms.h"
#include "server/Pushes.h"
#include "server/Shops.h"
#include "server/Songs.h"
#include "server/Stories.h"
#include "cards/CardMaster.h"
#include "cards/CharacterMaster.h"
#include "player/ItemMaster.h"
#include "player/RewardData.h"
#include "ui/lists/BannerCarousel.h"

namespace Server {

using namespace NetworkModel;

// What the player chose to see there.
struct HomeChoice {
  RECORD(HomeChoice, Engine::NoBase)
  FIELD(cardId, int32_t) = 0;                  // 0: the one on the player's profile
  FIELD(backgroundId, int32_t) = 2;
  FIELD(showCover, bool) = true;
  FIELD(showSpeech, bool) = true;
  FIELD(illustId, std::optional<int32_t>);
  FIELD(showIllustCover, bool) = true;
  FIELD(selectType, int32_t) = 1;              // 2: the illustration
  FIELD(isForced, bool) = false;               // has been shown what everybody is shown
  FIELD(news, Tally);
  FIELD(film, int32_t) = 0;                    // the year whose greeting she has seen
  using Counts = Engine::OrderedMap<int64_t, int64_t>;
  FIELD(told, Counts);                         // what the list of news has shown, by its kind
  RECORD_END
};

const CardMaster* ProfileIdol(Call& call) {
  auto card = CardMaster::GetOrDefault(call.State<UserStatus>().profileCardId);
  return card && !card->CharacterId ? CardMaster::GetByPK(CardMaster::ZeroProfileCardID) : card;
}

int32_t& CardAtHome(Call& call) { return call.State<HomeChoice>().cardId; }

static BackgroundCharaInfoNetworkModel IdolOf(Call& call, const HomePlan& plan) {
  auto& choice = call.State<HomeChoice>();
  BackgroundCharaInfoNetworkModel idol{.backgroundId = choice.backgroundId, .showCover = choice.showCover, .showSpeech = choice.showSpeech};
  auto chosen = CardMaster::GetByPK(choice.cardId);
  int32_t own = chosen && !chosen->CharacterId ? 0 : choice.cardId;            // a thing receives nobody
  if (auto host = ProfileIdol(call); host || own) idol.cardId = own ? own : host->CardId;
  if (auto lines = plan.voices.find(idol.cardId); lines != plan.voices.end()) idol.charaVoiceIds = lines->second;
  auto card = CardMaster::GetByPK(idol.cardId);
  auto who = card ? CharacterMaster::GetByPK(card->CharacterId) : nullptr;
  if (who && who->BirthMonth && NextAnniversary(who->BirthMonth, who->Birthday, call.Now()) == DateOf(call.Now()))
    if (auto lines = plan.birthdayVoices.find(who->CharacterId); lines != plan.birthdayVoices.end()) idol.charaVoiceIds = lines->second;
  return idol;
}

static std::optional<BackgroundIllustInfoNetworkModel> IllustrationOf(const HomeChoice& choice) {
  if (!choice.illustId) return std::nullopt;
  return BackgroundIllustInfoNetworkModel{.illustId = *choice.illustId, .showIllustCover = choice.showIllustCover};
}

struct Fading {
  int64_t end;
  std::string_view where;
  RewardData what;
};
// Presents for which the box has no room, and items that are good until the end of the month. The next one first.
static std::vector<Fading> ExpireSoon(Call& call) {
  constexpr int64_t soon = 3 * 86400;
  std::vector<Fading> all;
  auto add = [&](int64_t end, std::string_view where, const RewardData& what) {
    if (end > call.Now() && end - call.Now() <= soon) all.push_back({end, where, what});
  };
  for (auto& present : call.State<Presents>().waiting)
    add(present.receiveDeadline, "一時保管BOXの", {present.presentType, present.presentId, present.presentNum});
  for (auto& item : call.State<Items>().items)
    if (auto row = ItemMaster::GetByPK(item.itemId); row && row->ExpirationFlg && item.itemNum > 0)
      add(EndOf(Period::Month, call.Now()), "", {RewardType::Item, item.itemId, item.itemNum});
  std::ranges::stable_sort(all, {}, &Fading::end);
  return all;
}

PAGE(WhatExpiresSoon, "webview/interim") {
  if (!IsFromPlayer(call, "")) return Html("期限の近いアイテム", "<p>ゲームのメニューから、もう一度ひらいてください。</p>");
  std::string list;
  for (auto& [end, where, what] : ExpireSoon(call))
    list += fmt::format("<li>{}{} ×{}<br>{}まで", where, what.Name(), what.Num, DateText(end));
  return Html("期限の近いアイテム", list.empty() ? "<p>期限の近いアイテムはありません。</p>" : "<ul>" + list + "</ul>");
}

// What waits for the player, and where. The numbers are those of the texts that tell it.
static std::vector<NewInformationNetworkModel> NewsFor(Call& call) {
  std::vector<NewInformationNetworkModel> news;
  auto tell = [&](int64_t type, int64_t count, std::string page = {}) {
    if (count > 0) news.push_back({.infoType = type, .infoParam = std::to_string(count), .url = std::move(page)});
  };
  auto& items = call.State<Items>();
  auto& friends = Friends::Of(call);
  tell(2, friends.News() - friends.Unread());
  tell(5, friends.Unread());
  tell(11, PresentsToTake(call));
  tell(17, std::ssize(ExpireSoon(call)), "webview/interim");
  tell(12, FreeDraws(call));
  tell(9, items.Count(53));
  tell(10, items.Count(54));
  tell(13, items.Count(65));
  return news;
}

// Tickets may be kept for good: what the list has shown is marked only when there is more of it.
static bool HasUntoldNews(Call& call) {
  auto& told = call.State<HomeChoice>().told;
  HomeChoice::Counts still;
  bool isMore = false;
  for (auto& item : NewsFor(call)) {
    int64_t count = std::stoll(item.infoParam), before = told[item.infoType];
    isMore |= count > before;
    still[item.infoType] = std::min(count, before);
  }
  told = still;
  return isMore;
}

// What comes into view by itself: the New Year's film, the news of a new month, the main story for whoever has not begun it, whose
// birthday it is, and this week's idol while there is something to read of her. On the first day there is enough to see.
static void ShowNews(Call& call, HomeChoice& choice, ResHome& answer) {
  bool isNewMonth = !choice.news.In(Period::Month, call.Now());
  if (isNewMonth) choice.news.Add(Period::Month, call.Now());
  if (call.State<Deeds>().days <= 1) return;
  auto& stories = call.State<Stories>();
  bool isNew = call.State<Deeds>().days == 2 && !call.State<Server::Account>().hasMoved;
  auto episode = isNew ? FirstEpisodeFor(stories) : BirthdayEpisodeFor(stories, call.Now());
  if (!episode) episode = EpisodeNewsFor(stories, call.Now());
  std::chrono::year_month_day today(DateOf(call.Now()));
  auto year = static_cast<int>(today.year());
  bool isNewYear = today == today.year() / 1 / 1 && std::exchange(choice.film, year) != year;
  if (!isNewMonth && !episode && !isNewYear) return;
  auto& shown = answer.forceInfo ? *answer.forceInfo : answer.forceInfo.emplace();
  shown.showWebview |= isNewMonth;
  if (isNewYear) shown.movie = "newyear.mp4";
  if (!shown.scenarioInfo) shown.scenarioInfo = episode;
}

// The event played last of those whose stamina is filling up: the player is told when it is full.
static std::optional<EventInfo> EventLeft(Call& call) {
  const Event* last = nullptr;
  int64_t playedAt = 0;
  for (auto& [id, kept] : call.State<Events>().progress) {
    auto& event = FindEvent(id);
    auto& progress = CatchUp(call, event);
    if (progress.stamina >= event.stamina || IsOver(event, call.Now()) || progress.pointsAt < playedAt) continue;
    last = &event;
    playedAt = progress.pointsAt;
  }
  return last ? std::optional(InfoOf(call, *last)) : std::nullopt;
}

static void ShowBackground(Call& call, const HomePlan& plan, ResHome& answer) {
  auto& choice = call.State<HomeChoice>();
  auto& background = answer.backgroundInfo.emplace();
  if (choice.selectType == 2) background.illustInfo = IllustrationOf(choice);
  if (!background.illustInfo) background.charaInfo = IdolOf(call, plan);
}

// Those of this month, and of campaigns that the player has not finished. Birthdays come second, for their few days.
static void ShowBanners(Call& call, const HomePlan& plan, ResHome& answer) {
  auto month = static_cast<int32_t>(static_cast<unsigned>(MonthOf(call.Now()).month()));
  for (auto& banner : plan.banners) {
    if (IsCampaignDone(call, banner.campaign) || (banner.month && banner.month != month)) continue;
    auto& shown = answer.bannerList.emplace_back();
    shown.imgPath = banner.image;
    shown.sceneName = banner.scene;
    shown.url = banner.url;
    if (banner.campaign) shown.campaignId = banner.campaign;
    shown.endTime = banner.month ? std::optional(EndOf(Period::Month, call.Now())) : EndOfCampaign(banner.campaign, call.Now());
  }
  for (auto& idol : CharacterMaster::Load())
    if (auto party = BirthdayPartyOf(idol, call.Now()))
      answer.bannerList.insert(answer.bannerList.begin() + !answer.bannerList.empty(),
        {.imgPath = fmt::format("home_banner_gacha_{}.jpg", party->gacha),
          .endTime = party->end,
          .sceneName = fmt::format("Gacha,{}", party->gacha)});
}

static void ShowEvents(Call& call, ResHome& answer) {
  answer.eventBannerList = EventBanners(call.Now());
  call.State<Events>().shown = 0;
  answer.eventInfo = EventLeft(call);
  answer.hasRaidRequest |= IsHelpWantedInRaid(call);
}

// Whoever has a name is not asked for one, nor is anybody for the second time: a new device doesn't know of the first.
static void TellNotices(Call& call, const HomePlan& plan) {
  bool isNameless = call.State<UserStatus>().userName == "あなた" && !call.State<Server::Account>().hasMoved;
  std::ranges::copy_if(
    plan.notices, std::back_inserter(call.notices), [=](auto& notice) { return notice.sceneName != "PlayerInfo,0" || isNameless; });
}

// What is told once waits until she stays: neither in the tutorial nor on the way to her login bonus does she see it.
static void TellOnce(Call& call, bool staysHere, ResHome& answer) {
  auto& choice = call.State<HomeChoice>();
  if (!staysHere || std::exchange(choice.isForced, true)) answer.forceInfo.reset();
  if (!staysHere) return;
  ShowNews(call, choice, answer);
  for (auto& notice : {LeaveTogether(call), LeaveAgainst(call), TellResults(call), JackEvent::AnnounceResults(call)})
    if (notice) call.notices.push_back(*notice);
}

static void ShowSkips(Call& call, ResHome& answer) {
  auto& songs = call.State<Songs>();
  if (!songs.HasCleared()) return;
  songs.BeginDay(call.Now());
  answer.liveSkipInfo = LiveSkipInfoNetworkModel{.skipCount = static_cast<int32_t>(songs.SkipsLeft()),
    .liveResourceInfo = skipPrice,
    .eventType = static_cast<int32_t>(EventAtHome(call))};
}

// What the world says of everybody goes before what is counted here.
static void ShowBadges(Call& call, bool staysHere, ResHome& answer) {
  auto show = [&](BadgeIconType badge, int64_t amount) {
    auto key = static_cast<int32_t>(badge);
    if (!answer.badgeIdAmountMap.contains(key)) answer.badgeIdAmountMap[key] = static_cast<int32_t>(amount);
  };
  auto count = [&](BadgeIconType badge, int64_t amount) {
    if (amount) show(badge, amount);
  };
  auto mark = [&](BadgeIconType badge, bool isNew) {
    if (isNew) show(badge, 0);
  };
  count(BadgeIconType::Idol, std::ranges::count(call.State<Idols>().mails, true, &MailNetworkModel::unread));
  count(BadgeIconType::Friend, Friends::Of(call).News());
  count(BadgeIconType::Mission, MissionsToTake(call));
  count(BadgeIconType::Present, PresentsToTake(call));
  mark(BadgeIconType::News, staysHere && HasNews(call));
  mark(BadgeIconType::NewInfo, HasUntoldNews(call));
  mark(BadgeIconType::Shop, HasNewGoods(call));
  mark(BadgeIconType::DressShop, HasNewDresses(call));
  mark(BadgeIconType::SaleCoin, HasFirstOffer(call));
  mark(BadgeIconType::PlayerInfo, HasNewHonors(call));
  mark(BadgeIconType::BattleStage, HasNewLegends(call));
  mark(BadgeIconType::LiveStage, !CampaignsOf(call.Now()).empty());
}

static std::optional<GachaBadgeNetworkModel> GachaBadgeFor(Call& call) {
  if (auto draws = FreeDraws(call)) return GachaBadgeNetworkModel{.type = static_cast<int32_t>(GachaBadgeType::Free), .param = draws};
  if (HasRecommendedGacha(call)) return GachaBadgeNetworkModel{.type = static_cast<int32_t>(GachaBadgeType::Recommend)};
  return std::nullopt;
}

OPERATION(ResHome) {
  auto plan = HomePlan::Read(call.server.content);
  answer = plan.forAll;
  auto& status = call.State<UserStatus>();
  Recover(status, call.Now());
  bool isBeginner = StepOf(call) != TutorialId::TutorialEnd;
  if (!isBeginner) {
    GreetOnNewDay(call, plan, answer);
    answer.giftHallEntryInfo = InviteToGiftHalls(call.Now());
  }
  bool staysHere = !isBeginner && answer.loginBonusList.empty();

  ShowBackground(call, plan, answer);
  ShowBanners(call, plan, answer);
  ShowEvents(call, answer);
  if (!call.State<Questionnaires>().answers.contains(1)) answer.questionnaireInfo = {.id = 1, .image = "home_banner_005.jpg"};
  if (asked.subRev == answer.subRev) answer.deleteList.clear();
  TellNotices(call, plan);
  TellOnce(call, staysHere, answer);
  Engine::CopyFields(answer.userStatus.emplace(), status);             // with what has just come back

  answer.episodeBadge = EpisodeBadgeFor(call.State<Stories>(), call.Now());
  ShowSkips(call, answer);
  if (!answer.beginnerMission) answer.beginnerMission = NextBeginnerMission(call);
  BringLetters(call);
  if (staysHere) call.news = PushesFor(call);
  ShowBadges(call, staysHere, answer);
  if (!answer.gachaBadge) answer.gachaBadge = GachaBadgeFor(call);
}

OPERATION(ResHomeInformation) {
  answer.informationList = NewsFor(call);
  for (auto& item : answer.informationList) call.State<HomeChoice>().told[item.infoType] = std::stoll(item.infoParam);
  answer.seesMore = true;
}

OPERATION(ResHomeCustom) {
  auto plan = HomePlan::Read(call.server.content);
  auto& choice = call.State<HomeChoice>();
  answer.backgroundInfo = CustomBackgroundInfoNetworkModel{
    .charaInfo = IdolOf(call, plan), .illustInfo = IllustrationOf(choice), .selectType = choice.selectType};
  answer.backgroundIds = plan.backgrounds;
  answer.illustIds = plan.illustrations;
}

OPERATION(ResHomeCustomResult) {
  auto plan = HomePlan::Read(call.server.content);
  auto& choice = call.State<HomeChoice>();
  auto pick = [](std::optional<int32_t> id, auto& offered) {
    if (!id || std::ranges::find(offered, *id) == offered.end()) throw Refusal{NotForHome};
    return *id;
  };
  if (asked.illustId) {
    choice.selectType = 2;
    choice.illustId = pick(asked.illustId, plan.illustrations);
    choice.showIllustCover = asked.showIllustCover.value_or(0);
    return;
  }
  auto card = asked.cardId ? CardMaster::GetByPK(*asked.cardId) : nullptr;
  CharacterNetworkModel idol{.characterId = card ? card->CharacterId : 0};
  CountCards(call.State<Cards>(), idol);
  choice.selectType = 1;
  choice.cardId = pick(asked.cardId, *idol.acquiredFacialImageIds);
  choice.backgroundId = pick(asked.backgroundId, plan.backgrounds);
  choice.showCover = asked.showCover.value_or(0);
  choice.showSpeech = asked.showSpeech.value_or(0);
}

}
