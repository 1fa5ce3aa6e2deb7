// What a screen foretells is what the server gives: to a newcomer, to somebody who has played for a month, and to whoever has every card.
#include "tests/support/AtScreen.h"
#include "tests/support/EveryDay.h"
#include "tests/support/SongNotes.h"
#include "cards/CharacterMaster.h"
#include "cards/EventIdolMasters.h"
#include "events/core/EventDataStore.h"
#include "foundation/text/MessageManager.h"
#include "lessons/CardViews.h"
#include "lessons/LessonPresenter.h"
#include "live/scene/LiveResultLoadParameter.h"
#include "live/select/EventLiveKind.h"
#include "live/stage/LiveChoice.h"
#include "live/stage/LiveStagePlayStatus.h"
#include "live/stage/SongSelectLoadParameter.h"
#include "net/messages/DamageRace.h"
#include "net/messages/Raid.h"
#include "server/Calendar.h"
#include "server/Events.h"
#include "server/WorldTable.h"

namespace Promises {

using namespace NetworkModel;

// Compares what the screens promise about points, strength and lessons with what the server then
// does. The fixture's constructor shapes one of three players before the game is opened, and every
// TEST_P runs once for each of them. For lives, the screens are walked up to the choice of a unit,
// Foretold reads the promised bonus there, and Sing sends the same choice straight to the server.
// The screen and the request share LiveChoice::Now, so the choice must have been made on the
// screen before either is called.
enum class Who { Newcomer, Regular, Collector };
// Indexed by the value of Who, so the names must keep its order. GoogleTest puts them into the
// names of the tests, where they have to be unique and free of spaces.
static std::string NameOfPlayer(const testing::TestParamInfo<Who>& who) {
  static constexpr const char* names[]{"Newcomer", "Regular", "Collector"};
  return names[static_cast<size_t>(who.param)];
}

struct PromisesTest : AtScreen, testing::WithParamInterface<Who> {
  PromisesTest() {
    // Plays days 0 to 27 and moves the clock on after each, so this player starts 28 * 86400
    // seconds later than the others.
    if (GetParam() == Who::Regular)
      for (int day = 0; day < 28; ++day, time += 86400) EveryDay::Play(*this);
    auto& me = *server.players.Find(id);
    // Adds each card of characters 1 to 12 that isn't stock, on top of what the player has
    // already.
    if (GetParam() == Who::Collector)
      for (auto& card : CardMaster::Load())
        if (!card.IsStock() && card.CharacterId <= 12) me.Get<Server::Cards>().Add(card.CardId, time);
    auto& status = me.Get<UserStatus>();
    status.charisma = status.maxCharisma = 500;
    // Taken after the Regular's days have moved the clock, so that it is the day on which the test
    // begins.
    me.Get<Server::Deeds>().lastDay = Server::DayOf(time);
    server.players.Save();
    // What depends on whether a table has been downloaded.
    for (auto& name : {EpliveBonusCharacterMaster::fileName(), CharacterMaster::fileName(), CompatibleMaster::fileName()})
      Files::Write(OvoSystem::Resource::LocalPath::Instance().MasterDir() + name, "-");
  }
  // Waits for the scene and for free input together, as a scene can be current while touches are
  // still blocked. A failure lists the texts on the screen, which shows where the game got stuck
  // instead.
  void Arrive(Scene scene) {
    ASSERT_TRUE(App::PlayUntil([=] { return SceneManager::Instance().IsCurrentScene(scene) && Startup::IsInputFree(); }, 15))
      << NameOf(scene) << testing::PrintToString(Walks::Texts());
    App::Play(1);
  }
  // For scenes that are loaded directly. Where a tap changes the scene, Arrive alone is enough.
  void Go(Scene scene, SceneParameter parameter = {}) {
    SceneManager::Instance().LoadScene(scene, std::move(parameter));
    Arrive(scene);
  }
  // Gifts of points may lie over the top page, one after another, and would catch the taps meant
  // for it; they are closed until none is left.
  void GoToTop(OpenEventType type) {
    Go(OpenEventTypeExtension::GetEventTopScene(type),
      OpenEventTypeExtension::GetEventTopLoadParameter(type, static_cast<int32_t>(type), false));
    while (Walks::Has("GiveLivePointPopup")) Tap("GiveLivePointPopup/OK", 1.5);
  }
  static std::string TextOf(std::string_view name) { return Walks::Find(name).Get<Text>()->GetText(); }

  // In percent of the points that the live brings without any bonus.
  int64_t Foretold() {
    // The notes are written for the difficulty chosen just now, so this has to come before Start
    // is tapped.
    WriteNotes(LiveChoice::Now().Chart.Difficulty());
    Tap("Start", 1.5);
    auto total = TextOf("EventBoostSelectPopup/Total/Value");
    // The popup is left without starting the live, so the screen stays where it is and Foretold
    // can be called again.
    Tap("EventBoostSelectPopup/CloseButton", 1);
    // Drops whatever stands before the first digit, then turns the factor into percent: 1.5
    // becomes 150. It is rounded because 1.15 * 100 is a little less than 115 in floating point
    // and would be cut to 114.
    return std::lround(std::stod(total.substr(total.find_first_of("0123456789"))) * 100);
  }
  // Starts and finishes a live by two requests, without playing it in the game. The result needs
  // the playId from the start, and its notes add up to the total: 60 + 40 = 100.
  ResLiveResult Sing(OpenEventType event) {
    auto choice = LiveChoice::Now();
    ReqLiveStageStart start{.chartId = choice.Chart.chartId,
      .guestUserId = choice.Guest ? choice.Guest->userId : 0,
      .unitId = choice.Unit.userUnitId,
      .eventType = static_cast<int32_t>(event)};
    // A medley isn't a single chart, so the difficulty is sent in place of the chart's id.
    if (choice.Chart.IsMedley()) {
      start.chartId.reset();
      start.difficulty = static_cast<int32_t>(choice.Chart.Difficulty());
    }
    if (event == OpenEventType::Medlive) start.unitId.reset();
    auto play = Ask<ResLiveStageStart>(start).playId;
    return Ask<ResLiveResult>({.play = play, .result = 1, .score = 60'000, .combo = 100, .notes = {60, 40, 0, 0, 0}, .totalNotes = 100});
  }
};
INSTANTIATE_TEST_SUITE_P(Players, PromisesTest, testing::Values(Who::Newcomer, Who::Regular, Who::Collector), NameOfPlayer);

TEST_P(PromisesTest, LivesBringThePointsThatArePromisedBeforeThem) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  int sung = 0;
  for (auto& event : Server::TableOf<Server::Event>())
    for (auto& item : EnumOf<ChartCategory>().Items()) {
      using enum ChartCategory;
      auto category = static_cast<ChartCategory>(item.value);
      // Leaves out the pairs of event and category that have no live, and Medlive, which has a
      // test of its own because its way through the screens differs.
      if (!EventLiveKind::Find(event.type, category) || event.type == OpenEventType::Medlive) continue;
      if (category == Limited || category == GalamedleyGuerrillaMedley) continue;             // there are none today
      SCOPED_TRACE(event.name + " " + std::string(item.name));
      ASSERT_NO_FATAL_FAILURE(GoToTop(event.type));
      // A normal medley is opened without a song; the other categories begin with song 12.
      ASSERT_NO_FATAL_FAILURE(Go(Scene::SongSelect,
        std::make_shared<SongSelectLoadParameter>(category, category == NormalMedley ? std::nullopt : std::optional<int64_t>(12))));
      Tap("Decide", 1.5);
      if (Walks::Shows("いいえ")) {              // the song's video would have to be fetched first
        Tap("\"いいえ\"", 1);
        Tap("Decide", 1.5);
      }
      ASSERT_NO_FATAL_FAILURE(Arrive(Scene::GuestSelect));
      Tap("Guest#1");
      ASSERT_NO_FATAL_FAILURE(Arrive(Scene::LiveStageUnitSelect));
      // The second round starts from whatever the first live has changed on the server, and the
      // promise has to hold again.
      for (int time : {1, 2}) {
        auto foretold = Foretold();
        auto points = *Sing(event.type).eventInfo->eventPointInfo;
        // Multiplied before it is divided, and cut to whole points: 33 basic points at 150 percent
        // are 4950 / 100 = 49.
        EXPECT_EQ(points.earned, points.basic * foretold / 100) << time;
      }
      ++sung;
    }
  // Keeps the test from passing when the conditions above skip more than they should.
  EXPECT_EQ(sung, 8);
}

// The second medley is promised by the result of the first.
TEST_P(PromisesTest, MedleysBringThePointsThatArePromisedBeforeThem) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  ASSERT_NO_FATAL_FAILURE(GoToTop(OpenEventType::Medlive));
  Tap("Side/Unit");
  ASSERT_NO_FATAL_FAILURE(Arrive(Scene::MedleyUnitEdit));
  Tap("Auto");
  Tap("Row/Atk");
  Tap("Save");
  ASSERT_NO_FATAL_FAILURE(Arrive(Scene::MedleyTop));
  Tap("Play");
  for (int time : {1, 2}) {
    ASSERT_NO_FATAL_FAILURE(Arrive(Scene::MedleySongConfirm));
    Tap("Play", 1.5);
    if (Walks::Shows("いいえ")) {
      Tap("\"いいえ\"", 1);
      Tap("Play", 1.5);
    }
    ASSERT_NO_FATAL_FAILURE(Arrive(Scene::MedleyUnitConfirm));
    auto foretold = Foretold();
    auto result = Sing(OpenEventType::Medlive);
    auto& points = *result.eventInfo->eventPointInfo;
    EXPECT_EQ(points.earned, points.basic * foretold / 100) << time;
    // No further medley follows whose promise would depend on this result.
    if (time == 2) break;
    // The game hasn't played this live itself, so its status and a made-up score are supplied, and
    // the server's real answer is put into the parameter of the result scene.
    LiveStagePlayStatus::Start(LiveChoice::Now(), LiveSituation::Medlive, 0, ConsumeResourceType::Charisma);
    auto parameter = std::make_shared<LiveResultLoadParameter>(
      LiveStagePlayResultModel(LiveStage::ScoreModel(1, 2), LiveStage::ComboModel({}, 1), {}), 100);
    parameter->SetLiveResultResponse(result);
    ASSERT_NO_FATAL_FAILURE(Go(Scene::LiveResult, parameter));
    // Not waited for here, as the next round begins by arriving at this scene.
    SceneManager::Instance().LoadScene(Scene::MedleySongConfirm);
  }
}

// Where bonus idols are listed, they fight, and are as much stronger as it says there; also when the next round begins while the
// game is open.
TEST_P(PromisesTest, BonusIdolsAreAsStrongAsTheirListSays) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  for (int round : {1, 2}) {
    int fought = 0;
    for (auto& event : Server::TableOf<Server::Event>()) {
      SCOPED_TRACE(event.name + " " + std::to_string(round));
      for (int visit : {1, 2}) {                 // the game knows the event then
        if (visit == 2) ASSERT_NO_FATAL_FAILURE(Go(Scene::Item));
        ASSERT_NO_FATAL_FAILURE(GoToTop(event.type));
      }
      // Events without a list of bonus idols promise nothing here and aren't counted as fought.
      if (!Walks::Has("Menu/Bonus")) continue;
      // The game hears of the battle before, which it hasn't fought itself.
      auto& me = *server.players.Find(id);
      ovo::IntimateModelService::UpdateIntimateRepositoryModels(me.Get<Server::Cards>().intimates);
      Character::CharacterRepository::Instance().Update(me.Get<Server::Idols>().list);
      auto unit = std::ranges::find_if(me.Get<Server::Units>().units, &UserUnitNetworkModel::IsBattle);
      // Must hold before the unit is dereferenced below.
      ASSERT_NE(unit, me.Get<Server::Units>().units.end());
      // Attack with the event's bonus, by group and position, noted before the battle is asked
      // for.
      std::map<std::pair<int64_t, int64_t>, int64_t> shown;
      for (auto& place : unit->ActiveList()) {
        auto card = ovo::UserCardModelService::GetUserCard(place.userCardId);
        shown[{place.group, place.position}] = card->GetAtk() + card->GetEventAtkBonus();
      }
      // Stays empty for any event type but the two below, which then fails the assertion. For a
      // raid the first boss found in any tab is fought, and the check for an earlier battle keeps
      // it to one.
      std::optional<BattleResult> battle;
      if (event.type == OpenEventType::Dmgrace) battle = Ask<ResDmgraceResult>().battle;
      if (event.type == OpenEventType::Raid)
        for (auto& tab : Ask<ResRaidList>().tabCategoryList)
          for (auto& boss : tab.raidBossInfoList)
            if (!battle) battle = Ask<ResRaidBattleResult>({.raidBossBattleId = boss.raidBossBattleId}).battle;
      ASSERT_TRUE(battle) << "nobody fights here";
      ++fought;
      for (auto& [place, atk] : shown) {
        // Groups and positions count from 1, the lists from 0: group 2, position 3 is
        // teamList[1].cardList[2].
        auto& fighting =
          battle->playerUnit->teamList.at(static_cast<size_t>(place.first - 1)).cardList.at(static_cast<size_t>(place.second - 1));
        EXPECT_EQ(fighting.baseAtk, atk) << fighting.cardId;
      }
    }
    // Both the race and the raid must have been fought in each round.
    EXPECT_EQ(fought, 2);
    // Moves the clock by 14 days while the game stays open, so the second round has to be noticed
    // without a restart.
    time += 14 * 86400;
  }
}

// Her friendship and her talents go along, and some talents help only at a high level.
TEST_P(PromisesTest, ASpecialLessonLeadsWhereItsPopupSays) {
  // All that the lesson needs is put into the player's data and saved before the game is opened.
  auto& cards = Me().Get<Server::Cards>();
  auto card = cards.Add(205, time).userCardId;
  auto& group = *CardMaster::GetByPK(205);
  // An entry that the player already has for this group would stand beside the new one, so it is
  // removed first.
  std::erase_if(cards.potentials, [&](auto& one) { return one.cardGroupId == group.GroupId; });
  auto& potential = cards.potentials.emplace_back();
  potential.cardGroupId = group.GroupId;
  // Fills every gauge of the card to the points it needs, so that its talents count in the
  // figures.
  for (auto content : CardPotentialContentMaster::GetByCardId(205))
    potential.potentialList.push_back(
      {.gaugeId = content->GaugeId, .potential = CardPotentialGaugeMaster::GetByPK(content->GaugeId)->NecessaryPoint});
  for (auto& row : CardStockMaster::Load())
    if (row.Role == static_cast<int32_t>(CardRole::SpecialLessonJoker)) cards.stock.emplace_back(row.CardId, 100);
  server.players.Save();
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolSelect));
  ASSERT_NO_FATAL_FAILURE(Go(Scene::LessonSelect, std::make_shared<ovo::Idol::LessonSelectSceneLoadParameter>(card, LessonType::Special)));
  Tap("Use#2", 1.5);
  // Read before Start is tapped, while the popup is still there.
  auto outlook = TextOf("SpecialLessonConfirmPopup/Outlook"), atk = TextOf("SpecialLessonConfirmPopup/Atk/After");
  Tap("SpecialLessonConfirmPopup/Start", 2);
  // A copy, since its experience is changed below only to work out the outlook.
  auto evolved = *server.players.Find(id)->Get<Server::Cards>().Find(card);
  EXPECT_EQ(evolved.cardId, 206);
  // Captures evolved by reference: called again after a change, it gives the figures of the
  // changed card.
  auto figures = [&] {
    ovo::UserCardModelService::UpdateUserCardModel(card, evolved);
    return ovo::Idol::CardFigures(*ovo::UserCardModelService::GetUserCard(card));
  };
  EXPECT_EQ(atk, std::to_string(figures().Atk));
  // The outlook speaks of the card at its highest level, so the experience is set very high before
  // the figures are taken again.
  evolved.exp = 100'000'000;
  auto grown = figures();
  EXPECT_EQ(outlook, MessageManager::GetMessage("SpecialLessonOutlook"_text, grown.MaxLevel, grown.Atk, grown.Hp));
}

// From whichever tab a song is taken.
TEST_P(PromisesTest, EverySongOfTheListCountsForTheRace) {
  time = Server::StartOfDay(Server::DayOf(1'799'150'000)) + 8 * 3600;        // a season has just begun: some songs are only lent
  // Only the request matters here, made before the first live; its answer isn't used.
  Ask<ResDmgraceResult>();
  std::set<int32_t> sung;
  for (auto& [song, charts] : Ask<ResLiveStageMain>().music)
    for (auto category : charts.begin()->second.categories)
      if (auto kind = static_cast<ChartCategory>(category);
        (kind == ChartCategory::Normal || kind == ChartCategory::Limited) && sung.insert(category).second) {
        auto chart = ChartUtility::CreateChartId(song, static_cast<Difficulty>(charts.begin()->first), kind);
        auto result = Ask<ResLiveResult>(
          {.play = Ask<ResLiveStageStart>({.chartId = chart, .unitId = 1}).playId, .result = 1, .score = 1, .notes = {9}});
        EXPECT_TRUE(result.eventInfo && result.eventInfo->eventPointInfo->earned > 0) << category;
      }
  // Fails when the list offers only one of the two categories, which the loop alone wouldn't
  // notice.
  EXPECT_EQ(sung.size(), 2u);
}

// Besides the cards that a round favours for themselves.
TEST_P(PromisesTest, RarerCardsOfBonusIdolsGainNoLess) {
  ovo::Event::StatusBonusModel bonus(Ask<ResSyncEvent>().statusBonusInfo);
  for (int32_t idol : bonus.CharacterBonus.IdList) {
    // Sorted by rarity, so that the loop below goes upwards. Of several cards with the same rarity
    // the last in the table counts.
    std::map<int32_t, float> byRarity;
    for (auto& card : CardMaster::Load())
      if (card.CharacterId == idol && !card.IsStock() && !bonus.CardBonusTable.contains(card.CardId))
        byRarity[card.RarityId] = bonus.GetEventAtkBonusPercentage(card, false);
    // Equal steps are allowed: 10, 10, 20 passes, while 20, 10 fails at the second.
    for (float least = 0; auto [rarity, percent] : byRarity) {
      EXPECT_GE(percent, least) << "idol " << idol << ", rarity " << rarity;
      least = percent;
    }
  }
}

}
