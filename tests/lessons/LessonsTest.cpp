// Lessons: what the player is shown before she pays is what she gets, and nobody is given away by mistake.
#include "tests/support/AtScreen.h"
#include "engine/core/Random.h"
#include "cards/lists/CardIconList.h"
#include "lessons/CardViews.h"
#include "lessons/LessonPresenter.h"
#include "lessons/LessonRequests.h"
#include "player/Player.h"
#include "ui/widgets/Ticker.h"

using namespace Lessons;
using ovo::Idol::CardFigures;
namespace Requests = ovo::Network::LessonNetworkService;

// The lesson helpers Feed, Evolve, Produce and BecomeStar share one course: build the lesson model
// from the client's record, choose what to spend, note the forecast, send the request, then
// compare the result with the forecast. They return false without sending anything if the card
// cannot take the lesson or nothing was chosen, so a test can count the lessons that took place.
struct LessonsTest : AtScreen {
  // Cards at every stage of their growth, and plenty of all that lessons use up.
  void OwnMany(int count) {
    auto& player = Me();
    auto& cards = player.Get<Server::Cards>();
    cards.owned.clear();
    cards.stock.clear();
    // Unit slots refer to owned cards by id, so they are emptied together with the cards;
    // otherwise they would name cards that are gone.
    for (auto& unit : player.Get<Server::Units>().units) unit.unitCardList.clear();
    for (auto& row : CardStockMaster::Load())
      if (!std::ranges::count(cards.stock, row.CardId, &NetworkModel::UserStockCardNetworkModel::cardId))
        cards.stock.emplace_back(row.CardId, 100'000);
    for (int i = 0; i < count; ++i) {
      auto& row = tables.cast.cards[Any(std::ssize(tables.cast.cards))];
      auto& card = cards.Add(row.id, now + i);
      // One time in three the gauge gets 150, otherwise a multiple of ten from 0 to 150, so 150
      // comes up far more often than the other values.
      for (int gauge = 0; gauge < 4; ++gauge) card.sparkleExpList.push_back(Any(3) ? Any(16) * 10 : 150);
      Card::UserCard seen(card);
      // The draw reaches a quarter past the maximum: with a maximum of 1000 it gives 0 to 1250.
      // The model is built after the sparkle list is filled, so the maximum is that of the
      // finished card.
      card.exp = Any(seen.BasicStatusModel().MaxAccumulateExp * 5 / 4 + 1);
      // The drawn number is replaced by what the model makes of it, and the level comes from a
      // model built after that. In this order the stored exp and level agree with each other.
      card.exp = Card::UserCard(card).BasicStatusModel().AccumulateExp;
      card.level = Card::UserCard(card).BasicStatusModel().Level;
      Server::Request request;
      Server::Call call(server, request, &player);
      auto group = CardMaster::GetByPK(row.id)->GroupId;
      // Cards of one group share one intimate record. The first card of a group creates it and its
      // rarity decides the gauges; later copies find it and leave it as it is.
      if (!std::ranges::count(cards.intimates, group, &NetworkModel::IntimateNetworkModel::cardGroupId)) {
        auto& intimate = cards.intimates.emplace_back();
        intimate.cardGroupId = group;
        for (auto gauge : IntimateRarityMaster::GetIntimateGaugeMastersByRarity(CardMaster::GetByPK(row.id)->RarityId))
          intimate.intimateGaugeList.push_back({.intimateGaugeId = gauge->Id, .intimatePoint = Any(gauge->MaxIntimatePoint + 1)});
      }
    }
    for (int item : {92, 101, 102, 103, 104, 105}) player.Get<Server::Items>().Change(item, 90);
    player.Get<NetworkModel::UserStatus>().money = 900'000'000;
    // Callers run this before Open. What changes on the server afterwards does not reach the
    // client by itself, which ALessonThatDoesNotTakePlaceChangesNothing makes use of.
    server.players.Save();
  }
  // Turns a task with a result into one without, which Done can poll. The result is written
  // through the pointer when the awaited task ends, so the variable behind it must live until
  // then.
  static Task<> Keep(Task<bool> task, bool* result) { *result = co_await task; }
  // Plays the app until the task has finished, with a limit of 10 seconds. If time runs out the
  // expectation fails and the result stays false, so true means that the request finished and
  // reported success.
  static bool Done(Task<bool> task) {
    bool result = false;
    auto kept = Keep(std::move(task), &result);
    EXPECT_TRUE(App::PlayUntil([&] { return kept.IsDone(); }, 10));
    return result;
  }
  // About half of the materials are left alone; the others get 0 up to their maximum, but no more
  // than 40. With 100,000 usable that is 0 to 40, with 3 usable it is 0 to 3. The maxima are not
  // worked out again between two choices, so the caller must run Update afterwards, and it may
  // turn out that nothing was chosen.
  void ChooseSome(LessonMaterials& materials) {
    for (auto& item : materials.Items)
      if (Any(2)) item->SetUseNum(Any(std::min<int64_t>(item->MaxUsableNum, 40) + 1));
  }
  static Record RecordOf(int64_t id) { return ovo::UserCardModelService::GetUserCardModel(id); }
  // At the device and at the server.
  void ExpectCard(int64_t id, const CardFigures& promised) {
    CardFigures seen(*ovo::UserCardModelService::GetUserCard(id));
    EXPECT_EQ(std::tie(seen.Level, seen.MaxLevel, seen.Atk, seen.Hp, seen.Progress),
      std::tie(promised.Level, promised.MaxLevel, promised.Atk, promised.Hp, promised.Progress));
    auto& kept = *server.players.Find(this->id)->Get<Server::Cards>().Find(id);
    EXPECT_EQ(kept.level, promised.Level);
    // The promised figures that are compared hold no exp or card id, so for these two the server
    // is checked against the client's record instead.
    EXPECT_EQ(kept.exp, RecordOf(id)->Exp);
    EXPECT_EQ(kept.cardId, RecordOf(id)->CardId);
  }
  // Serves the lessons that are paid with stock cards. Connect gets the card's id and the numbers
  // used by material id, and must return a Task<bool>.
  template<class Model, class Connect> bool Feed(int64_t card, Connect connect) {
    Model lesson;
    lesson.UpdateUserCard(RecordOf(card));
    if (lesson.IsMax(*lesson.Base)) return false;
    if (Any(2)) lesson.SelectRecommend();
    else ChooseSome(lesson.Materials);
    lesson.Update();
    auto used = lesson.Materials.UseNums();
    if (used.empty()) return false;
    // Copied before the request, because the model is given the changed card further down and its
    // forecast would then no longer be the one the player saw.
    CardFigures promised(*lesson.Forecast);
    auto first = used.begin()->first;
    // The first material stands for the rest: if 100,000 are owned and 12 are used, 99,988 must be
    // left, both in the client's stock and in the list of the model that goes on being used.
    auto left = ovo::UserStockCardModelService::GetUserStockCardOwnedNum(first) - used.begin()->second;
    EXPECT_TRUE(Done(connect(card, used)));
    ExpectCard(card, promised);
    EXPECT_EQ(ovo::UserStockCardModelService::GetUserStockCardOwnedNum(first), left);
    lesson.UpdateUserCard(RecordOf(card));      // the screen goes on with it
    EXPECT_EQ((*std::ranges::find(lesson.Materials.Items, first, &LessonMaterial::Id))->OwnedNum, left);
    return true;
  }
  bool Evolve(int64_t card) {
    SpecialLessonModel lesson;
    lesson.UpdateUserCard(RecordOf(card));
    if (!lesson.Evolved) return false;
    CardFigures promised(*lesson.Evolved);
    // The request names this last partner by card id and sets IsUseStockCard, so the price is paid
    // from stock and not with an owned card. EveryForecastComesTrue needs that, since it collects
    // the ids of the owned cards beforehand.
    auto& letters = *lesson.PartnerList.back();
    EXPECT_TRUE(Done(Requests::ConnectSpecialLessonAsync(card,
      {.ConsumeAmountDictionary = {{letters.CardMaster->CardId, letters.RequiredNum}},
        .CardId = letters.CardMaster->CardId,
        .IsUseStockCard = true})));
    ExpectCard(card, promised);
    return true;
  }
  bool Produce(int64_t card) {
    // Many cards draw on the same five items over many rounds, so they are supplied again on each
    // call. The server is changed first and its count is then handed to the client, which keeps
    // both sides equal.
    for (int item : {101, 102, 103, 104, 105}) {
      server.players.Find(id)->Get<Server::Items>().Change(item, 90);
      Player::Instance().UpdateItem(item, server.players.Find(id)->Get<Server::Items>().Count(item));
    }
    ItemProduceLessonModel lesson;
    lesson.UpdateUserCard(RecordOf(card));
    if (!lesson.IsExistCanLessonGauge()) return false;
    if (Any(2)) lesson.SelectRecommendOfAll();
    else {
      // The search result is dereferenced without a check; this relies on IsExistCanLessonGauge
      // having just confirmed that there is such a gauge.
      auto open = std::ranges::find_if(lesson.GaugeList, &ItemProduceGauge::CanLesson);
      lesson.SelectedGaugeId = (*open)->GaugeId;
      // Update is needed twice: here for the newly selected gauge, before the maxima of its items
      // are read, and again after the numbers are set, before the forecasts are read.
      lesson.Update();
      for (auto& item : lesson.Materials.Of(*lesson.SelectedGaugeId)) item->SetUseNum(Any(item->MaxUsableNum + 1));
      lesson.Update();
    }
    std::vector<NetworkModel::PotentialGaugeConsumeInfoBase> used;
    for (auto& item : lesson.Materials.Items)
      if (item->UseNum) used.push_back(NetworkModel::PotentialItemConsumeInfo(item->GaugeId, item->Id, item->UseNum));
    if (used.empty()) return false;
    // Items are expected to change attack and hit points but neither level nor progress, so the
    // promise starts from the present card and just those two figures are replaced. Main type and
    // gauges are forecast separately and compared after the usual check.
    CardFigures promised(*lesson.Base);
    promised.Atk = lesson.ForecastAtk();
    promised.Hp = lesson.ForecastHp();
    auto type = lesson.ForecastMainType();
    auto gauges = lesson.ForecastGauges();
    EXPECT_TRUE(Done(Requests::ConnectItemProduceAsync(card, used)));
    ExpectCard(card, promised);
    Card::UserCard after(RecordOf(card));
    EXPECT_EQ(after.CardTypeModel().MainTypeModel.Type, type);
    for (auto& gauge : gauges)
      EXPECT_EQ(after.PotentialModel().GetGauge(gauge.GaugeId)->CurrentPotentialNum, gauge.IncreasedPotentialNum());
    return true;
  }
  bool BecomeStar(int64_t card) {
    StarLessonModel lesson;
    lesson.UpdateUserCard(RecordOf(card));
    if (!lesson.IsViewable() || !lesson.IsAllAchievedCondition() || !lesson.Resources.IsEnoughAll()) return false;
    CardFigures promised(*lesson.Base);
    // This model's bonuses are added to the present figures by hand; level, maximum level and
    // progress must stay the same. The money left is also worked out before the request, while the
    // player's old amount is still there.
    promised.Atk += lesson.Gauge()->BonusAtk;
    promised.Hp += lesson.Gauge()->BonusHp;
    auto money = Player::Instance().UserStatus.money - lesson.Resources.NecessaryMoney;
    EXPECT_TRUE(Done(Requests::ConnectStarLessonAsync(
      card, lesson.Gauge()->GaugeId, lesson.Resources.StockCardMaster->CardId, lesson.Resources.NecessaryCardNum)));
    ExpectCard(card, promised);
    EXPECT_TRUE(ovo::UserCardModelService::GetUserCard(card)->IsStarRarity());
    EXPECT_EQ(Player::Instance().UserStatus.money, money);
    return true;
  }
  // Since the end itself is left out, callers add 1 where a maximum may be reached, and Any(2) is
  // the toss of a coin.
  int64_t Any(int64_t end) { return random.Range(int64_t{0}, end); }         // below it
  // The fixed seed repeats the same choices on every run, so a failure can be reproduced. Each
  // test has its own fixture and begins the sequence anew; adding or removing a draw changes all
  // that follow it.
  Random random{7};
};

TEST_F(LessonsTest, EveryForecastComesTrue) {
  OwnMany(60);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolSelect));
  std::array<int, 5> taken{};
  std::vector<int64_t> ids;
  // The ids are collected first because the lessons change the records, and each helper looks its
  // card up again by id.
  for (auto& card : ovo::UserCardModelService::GetUserCardModelList()) ids.push_back(card->UserCardId);
  for (int64_t card : ids) {
    SCOPED_TRACE(RecordOf(card)->CardId);
    for (int round = 0; round < 12; ++round) {
      taken[0] += Feed<GroupLessonModel>(card, Requests::ConnectGroupLessonAsync);
      taken[1] += Feed<IdolSparkleLessonModel>(card, Requests::ConnectSparkleLessonAsync);
      taken[2] += Produce(card);
      // The card is raised for six rounds, evolves at the end of round 5, and is raised further in
      // its new form. The star lesson is tried in rounds 9 to 11, when its conditions have had
      // time to be met.
      if (round == 5) taken[3] += Evolve(card);
      if (round > 8) taken[4] += BecomeStar(card);
    }
    // A failed expectation does not stop the test by itself. After the first card with a failure
    // the remaining ones are skipped, and the trace names the card id it had at the start.
    if (HasFailure()) break;
  }
  // Each kind of lesson must have taken place at least five times. Without this the test would
  // also pass if the helpers kept returning false and no forecast was ever tried.
  for (int count : taken) EXPECT_GT(count, 4);
}

TEST_F(LessonsTest, ALessonThatDoesNotTakePlaceChangesNothing) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolSelect));
  Tap("Decide", 2);
  auto level = [] { return Walks::Find("GroupLesson/Level/After").Get<Text>()->GetText(); };
  Tap("GroupLesson/Recommend", 0.5);
  auto promised = level();
  Tap("GroupLesson/Decide", 1.5);
  Tap("\"キャンセル\"", 1.5);
  EXPECT_EQ(level(), promised);

  // The client still believes it has the stock, so it sends the lesson and it is the server that
  // refuses. The old stock is kept to be put back for the last part.
  auto stock = std::exchange(Me().Get<Server::Cards>().stock, {});           // spent on another device
  server.players.Save();
  Tap("GroupLesson/Decide", 1.5);
  Tap("OK", 1.5);
  EXPECT_TRUE(Walks::Shows("足りません"));
  Tap("OK", 1.5);
  EXPECT_EQ(level(), promised);
  EXPECT_TRUE(Ticker::IsEnabled());

  // The back key shows what has come of it, and leaves the animation, not the screen.
  Me().Get<Server::Cards>().stock = stock;
  server.players.Save();
  Tap("GroupLesson/Decide", 1.5);
  Tap("OK", 1);
  // The first press of the back key must wait until input is taken again, or it would be lost.
  ASSERT_TRUE(App::PlayUntil(Startup::IsInputFree, 10));
  for (double seconds : {0.5, 3.0, 0.5}) {      // past the beginning; nothing before the result is there; away
    EXPECT_FALSE(Ticker::IsEnabled());
    program.GetWindow().Press(Key::Escape);
    App::Play(seconds);
  }
  EXPECT_TRUE(Ticker::IsEnabled());
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::LessonSelect));
  // The level promised as the one after the lesson is now shown as the one before the next.
  EXPECT_EQ(Walks::Find("GroupLesson/Level/Before").Get<Text>()->GetText(), promised);
}

TEST_F(LessonsTest, WhatIsHeldOpensItsCardOnce) {
  auto hold = [&](std::string_view name) {
    auto& shown = Walks::Find(name);
    auto bounds = shown.Bounds();
    auto& fingers = program.GetWindow().Fingers();
    // The middle of the bounds is taken in the object's own coordinates and then turned into a
    // pixel: x -50 with width 100 gives 0.
    auto at = Pointer::ToPixel(shown.ToWorld({bounds.x + bounds.width / 2, bounds.y + bounds.height / 2, 0}), &shown);
    fingers.Down(1, at);
    App::Play(0.7);
    EXPECT_TRUE(Walks::Has("CardDetailPopup")) << name;
    // The popup is already open while the finger is down. Letting go must not count as a tap that
    // opens a second one, which would still be there after Close.
    fingers.Up(1, at);
    App::Play(1);
    Tap("CardDetailPopup/Close", 1);
    EXPECT_FALSE(Walks::Has("CardDetailPopup")) << name;
  };
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolSelect));
  hold("Chosen/Picture");
  Tap("Decide", 2);
  hold("GroupLesson/Owned#1");                   // anywhere on the row of a material
  Tap("GroupLesson/Owned#1", 1.5);
  EXPECT_TRUE(Walks::Has("CardDetailPopup"));
}

TEST_F(LessonsTest, ItemsShowTheCardAsSheIsAndAsSheWillBe) {
  auto& card = Me().Get<Server::Cards>().Add(204, now);
  // The card is brought to its highest exp and the level that belongs to it, while its gauges are
  // left untouched. That is why G1 shows 0 and a lock before, and is full and unlocked after.
  card.exp = Card::UserCard(card).BasicStatusModel().MaxAccumulateExp;
  card.level = Card::UserCard(card).BasicStatusModel().Level;
  auto cardId = card.userCardId;
  for (int item : {101, 102, 103, 104, 105}) Me().Get<Server::Items>().Change(item, 90);
  server.players.Save();
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolSelect));
  SceneManager::Instance().LoadScene(
    Scene::LessonSelect, std::make_shared<ovo::Idol::LessonSelectSceneLoadParameter>(cardId, LessonType::ItemProduce));
  ASSERT_TRUE(App::PlayUntil([&] { return SceneManager::Instance().IsCurrentScene(Scene::LessonSelect) && Startup::IsInputFree(); }, 10));
  Tap("Bulk", 1.5);
  Shot("lesson-items");
  auto text = [](std::string_view name) { return Walks::Find(name).Get<Text>()->GetText(); };
  EXPECT_EQ(text("Content/Before/G1/Now"), "0");
  EXPECT_EQ(text("Content/After/G1/Now"), text("Content/After/G1/Most"));
  EXPECT_TRUE(Walks::Has("Content/Before/G1/Lock"));
  EXPECT_FALSE(Walks::Has("Content/After/G1/Lock"));
}

// One of two copies can learn nothing more, and only those who can are listed.
TEST_F(LessonsTest, DoublesCountWhereverTheyAre) {
  auto& cards = Me().Get<Server::Cards>();
  auto& grown = cards.Add(205, now);
  grown.exp = Card::UserCard(grown).BasicStatusModel().MaxAccumulateExp;
  grown.level = Card::UserCard(grown).BasicStatusModel().Level;
  // The id of the first copy is read before the second is added, so nothing depends on the
  // reference outliving a change of the list.
  auto grownId = grown.userCardId, youngId = cards.Add(205, now + 1).userCardId;
  server.players.Save();
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolAdmin));
  // Both settings are written while another screen is open, so that IdolSelect finds them when it
  // is loaded.
  SaveManager::SetInt(SaveKey::IdolSelectLessonFilter, 1);
  SaveManager::SetString("Filter_OtherUserCardIdolSelect", R"({"Values":[{"FilterItemId":0,"IsOn":true}]})");
  SceneManager::Instance().LoadScene(Scene::IdolSelect);
  ASSERT_TRUE(App::PlayUntil([&] { return SceneManager::Instance().IsCurrentScene(Scene::IdolSelect) && Startup::IsInputFree(); }, 10));
  std::set<int64_t> listed;
  for (auto& item : ObjectWorld::Find<CardIconList>()->Displayed()) listed.insert(item->UserCardData.UserCard->UserCardId());
  EXPECT_TRUE(listed.contains(youngId));
  EXPECT_FALSE(listed.contains(grownId));
}

// Of three copies one sings in a unit and one is protected.
TEST_F(LessonsTest, NobodyIsGivenAwayByMistake) {
  auto& cards = Me().Get<Server::Cards>();
  std::vector<int64_t> copies;
  for (int i = 0; i < 3; ++i) copies.push_back(cards.Add(205, now + i).userCardId);
  cards.Find(copies[2])->isLocked = true;
  Me().Get<Server::Units>().units[0].unitCardList[0].userCardId = copies[1];
  server.players.Save();
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolSelect));
  SceneManager::Instance().LoadScene(
    Scene::LessonSelect, std::make_shared<ovo::Idol::LessonSelectSceneLoadParameter>(copies[0], LessonType::Special));
  ASSERT_TRUE(App::PlayUntil([&] { return SceneManager::Instance().IsCurrentScene(Scene::LessonSelect) && Startup::IsInputFree(); }, 10));
  App::Play(1);
  Tap("Use#1", 1.5);
  Shot("lesson-partner");
  auto& list = *ObjectWorld::Find<CardIconList>();
  // The learner is not offered as her own partner, which leaves the copy in the unit and the
  // protected one. This is an assertion because both places are indexed below.
  ASSERT_EQ(list.Displayed().size(), 2);
  EXPECT_TRUE(list.Displayed()[0]->IsSelected);
  Tap("SpecialLessonNormalCardPartnerSelectPopup/Decide", 1.5);
  EXPECT_TRUE(Walks::Shows("ユニットにいるアイドルが選ばれています"));
  Tap("\"いいえ\"", 1.5);
  Tap("SpecialLessonNormalCardPartnerSelectPopup/Card#2", 0.5);
  EXPECT_TRUE(list.Displayed()[1]->IsSelected);
  Tap("SpecialLessonNormalCardPartnerSelectPopup/Info", 1.5);
  Tap("CardDetailPopup/Left", 1);                // to the other one
  Tap("CardDetailPopup/Close", 1);
  // Paging to the other card in the detail popup must not change the choice: the warning is still
  // the one for the protected copy.
  Tap("SpecialLessonNormalCardPartnerSelectPopup/Decide", 1.5);
  EXPECT_TRUE(Walks::Shows("保護しているカードが選ばれています"));
  Tap("\"いいえ\"", 1.5);
  EXPECT_TRUE(State<Server::Cards>().Find(copies[2])->isLocked);
  Tap("SpecialLessonNormalCardPartnerSelectPopup/Decide", 1.5);
  Tap("\"はい\"", 2.5);
  // Agreeing lifts the protection on the server at once, before the lesson itself is started.
  EXPECT_FALSE(State<Server::Cards>().Find(copies[2])->isLocked);

  // An answer that is lost takes nobody away; the player can try again.
  server.faults.Add("lesson/evolution", Server::Fault::Signature);
  Tap("SpecialLessonConfirmPopup/Start", 2);
  EXPECT_EQ(ovo::UserCardModelService::GetUserCardModel(copies[0])->CardId, 205);
  EXPECT_TRUE(ovo::UserCardModelService::GetUserCardModel(copies[2]));
}

TEST(LessonMaterialsTest, NothingIsChosenInVain) {
  Random random(7);
  auto any = [&](int64_t end) { return random.Range(int64_t{0}, end); };
  LessonMaterials materials;
  int64_t need = 0;
  // Need reads the variable by reference, so each round's new value counts without setting the
  // function again.
  materials.Need = [&](int64_t) { return need; };
  for (int round = 0; round < 3000; ++round) {
    need = any(3000);
    materials.Items.clear();
    for (int i = 0; i < 4; ++i)
      materials.Items.push_back(std::make_shared<LessonMaterial>(RewardType::Card, i, 0, 10 + any(60) * 10, any(30)));
    materials.UpdateMaxUsableNum(0);
    for (int step = 0; step < 8; ++step) {
      auto& item = *materials.Items[any(4)];
      item.SetUseNum(any(item.MaxUsableNum + 1));
      // UpdateMaxUsableNum may take back surplus pieces, but it must not turn a sufficient choice
      // into an insufficient one or the reverse.
      bool isEnough = materials.TotalSelected(0) >= need;
      materials.UpdateMaxUsableNum(0);
      ASSERT_EQ(isEnough, materials.TotalSelected(0) >= need);
      // No chosen material may have a piece to spare. For a need of 1000, two of 500 and one of
      // 300 would fail, since 1300 - 300 still covers it. With a need of 0 nothing may stay
      // chosen.
      for (auto& chosen : materials.Items) ASSERT_TRUE(chosen->UseNum == 0 || materials.TotalSelected(0) - chosen->AcquireAmount < need);
    }
  }
}

TEST(LessonMaterialsTest, RecommendsFewPiecesThatAreEnough) {
  using Owned = std::vector<std::array<int64_t, 2>>;           // what one gives, and how many there are
  struct Case {
    int64_t need;
    Owned owned;
    std::vector<int64_t> chosen;
  };
  // For 950 two of 500 are taken, not one of 500 and five of 100, which give the same 1000 in six
  // pieces. For 900 the exact 500 + 4 * 100 is preferred to two of 500. If the need is beyond
  // reach, as 2000 with 600 owned, everything is taken.
  for (auto& [need, owned, chosen] : {Case{950, {{100, 10}, {500, 2}}, {0, 2}}, {1750, {{100, 10}, {500, 2}, {1000, 1}}, {3, 1, 1}},
         {900, {{100, 10}, {500, 2}}, {4, 1}}, {2000, {{100, 1}, {500, 1}}, {1, 1}}, {150, {{100, 1}, {100, 1}}, {1, 0}},
         {0, {{100, 3}}, {0}}, {1000, {{500, 1}, {300, 5}, {100, 10}}, {1, 1, 2}}, {1000, {{300, 5}}, {4}}, {5, {}, {}}}) {
    std::vector<LessonUtility::RecommendableDataModel> candidates;
    for (auto& [amount, count] : owned) candidates.push_back({std::ssize(candidates), amount, count});
    // Numbers start at zero and are filled in by id, which is the position in owned, so neither
    // the order of the answer nor a candidate missing from it matters.
    std::vector<int64_t> found(owned.size());
    for (auto& item : LessonUtility::SelectRecommend(candidates, need)) found[item.Id] = item.UseNum;
    EXPECT_EQ(found, chosen) << need;
  }
}
