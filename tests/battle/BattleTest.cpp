// From the choice of an area to the result of a battle.
#include "tests/support/AtBattle.h"
#include "battle/BattleLoadParameters.h"
#include "battle/result/BattleLog.h"
#include "device/characters/LivingIdol.h"
#include "live/stage/ConsumeResource.h"
#include "map/release/ReleaseConditions.h"
#include "player/Player.h"
#include "story/data/ScenarioMasters.h"
#include "storage/LocalPath.h"
#include "storage/crypt/Manager.h"
#include "story/data/ScenarioRepository.h"
#include "units/ComboMaster.h"

struct Battles : AtBattle {
  // Plays a record made by the test, without asking the server for a fight. The scene gets it as a
  // load parameter, in the same kind of reply a real battle brings.
  void Watch(const NetworkModel::BattleResult& battle) {
    auto reply = std::make_shared<NetworkModel::ResCardBattleResult>();
    reply->battle = battle;
    SceneManager::Instance().LoadScene(
      Scene::Battle, std::make_shared<BattleLoadParameter>(reply, BattleStageType::ScoutBattle, 0, 0, "bg_001.jpg", 0));
    ASSERT_TRUE(WaitFor(Scene::Battle));
  }
};

TEST_F(Battles, AScoutBattleBringsWhatTheServerSays) {
  Open(Scene::BattleStageSelect);
  Tap("Areas/Area#1", 2);
  Tap("Enemies/Enemy#2", 1);                    // looked at, not met
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::BattleStageSelect));
  // The first tap on an enemy selects her, the second on the same one goes on to the fight.
  Tap("Enemies/Enemy#1", 1);
  Tap("Enemies/Enemy#1");
  ASSERT_TRUE(WaitFor(Scene::PreBossBattle));
  EXPECT_TRUE(Walks::Shows("のど自慢同好会"));

  // A copy, since the player's status changes during the fight; the one after it can be a
  // reference.
  auto before = Player::Instance().UserStatus;
  Fight();
  auto& after = Player::Instance().UserStatus;
  EXPECT_TRUE(Walks::Shows("WIN!"));
  EXPECT_EQ(after.charisma, before.charisma - 5);
  // The client has to show the server's sum, not one it worked out itself.
  EXPECT_EQ(after.money, State<NetworkModel::UserStatus>().money);
  EXPECT_GT(after.money, before.money);
  EXPECT_EQ(after.exp, before.exp + 15);        // once, though the screen stands for a while

  Tap("Log", 1);
  EXPECT_TRUE(Walks::Shows("ステータス"));
  Tap("CloseButton", 1);
  Tap("Continue");
  ASSERT_TRUE(WaitFor(Scene::PreBossBattle));
  EXPECT_TRUE(Walks::Shows("のど自慢同好会"));
  Tap("Plate/Back");
  EXPECT_TRUE(WaitFor(Scene::BattleStageSelect));
}

TEST_F(Battles, WithoutCharismaNothingIsSent) {
  // Set on the server before the first scene opens, so that the client learns of it in the usual
  // way.
  Me().Get<NetworkModel::UserStatus>().charisma = 0;
  Open(Scene::BattleStageSelect);
  Tap("Areas/Area#1", 2);
  Tap("Enemies/Enemy#1");
  ASSERT_TRUE(WaitFor(Scene::PreBossBattle));
  // Tapped directly instead of through Fight, because no battle is to follow: the screen stays and
  // offers something to use instead.
  Tap("Fight", 2);
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::PreBossBattle));
  EXPECT_TRUE(Walks::Shows("使う"));
}

// Whoever heals, is hurt or strikes back: each with its number, and the HP as the record says it.
TEST_F(Battles, SkillsAreSeenAtWork) {
  using namespace NetworkModel;
  Open(Scene::Home);
  // One team with one card; the other two places are there but empty.
  auto unit = [](int64_t card) {
    return UnitNetworkModel{.baseHp = 1000, .teamList = {{.no = 1, .cardList = {{.cardId = card, .surfaceCardId = card}, {}, {}}}}};
  };
  auto skill = [](BattleSkillType effect, int64_t id, int64_t volume) {
    return SkillActivated{.skillType = 2, .skillId = id, .position = 1, .effect = static_cast<int64_t>(effect), .effectVolume = volume};
  };
  using enum BattleSkillType;
  BattleResult battle{.bossName = "相手", .playerUnit = unit(101), .enemyUnit = unit(201)};
  // Turn 3 brings the skills together. The enemy goes from 700 down by 200 and up by 43 to 543.
  // The attacker, left with 600 by turn 2, loses 21, gains 32 and gets 54 thrown back: 557. Turn 4
  // does no damage, so both numbers stand until the end.
  battle.turn = {{.turnNum = 1, .attacker = 1, .team = 1, .totalDamage = 300, .beforeHp = 1000, .afterHp = 700},
    {.turnNum = 2, .attacker = 2, .team = 1, .totalDamage = 400, .beforeHp = 1000, .afterHp = 600},
    {.turnNum = 3,
      .skillEffectList = {{.skillType = 2, .skillId = 6, .position = 1}},
      .skillActivatedList = {skill(HpDown, 9, 21), skill(HpUp, 6, 32), skill(HpUpOnDamage, 10, 43), skill(Reflect, 7, 54)},
      .attacker = 1,
      .team = 1,
      .totalDamage = 200,
      .beforeHp = 700,
      .afterHp = 543},
    {.turnNum = 4,
      .skillEffectList = {{.skillType = 2, .skillId = 9, .position = 1}},
      .attacker = 2,
      .team = 1,
      .beforeHp = 557,
      .afterHp = 557}};
  battle.result.emplace().winOrLose = 1;
  Watch(battle);
  std::set<std::string> seen;
  bool tellsOfOther = false;
  ASSERT_TRUE(App::PlayUntil(
    [&] {
      // The numbers vanish again before the battle ends, so the texts are gathered while it plays
      // and looked up afterwards.
      for (auto& text : Walks::Texts()) seen.insert(text);
      tellsOfOther |= Walks::Has("EnemyCutin") && Walks::Has("Pipkin");
      return Walks::Shows("タップして次へ");
    },
    90));
  for (auto number : {"-21", "+32", "+43", "54"}) EXPECT_TRUE(seen.contains(number)) << number;
  EXPECT_FALSE(tellsOfOther);                   // the player's skill, while the opponent's flashes up
  // The two sums of turn 3, which must also hold after its numbers have been played one by one.
  EXPECT_EQ(Walks::Find("OwnHp/Value").Get<Text>()->GetText(), "557");
  EXPECT_EQ(Walks::Find("EnemyHp/Value").Get<Text>()->GetText(), "543");
  auto turns = BattleLog::Turns(battle).Words;
  for (auto words : {"攻撃する側のHPが21ダウン", "攻撃を受けた側のHPが43回復", "攻撃した側にダメージを54はね返す"})
    EXPECT_TRUE(turns.contains(words)) << turns;
}

TEST_F(Battles, TheLogIsCopiedWithoutTags) {
  Open(Scene::Home);
  // The name carries a colour tag in its middle, so the copy has to join the pieces on both sides
  // of it.
  ComboMaster::Provide({{.ComboId = 1, .ComboName = "<color=#f00>夏の</color>海"}});
  auto battle = std::make_shared<NetworkModel::BattleResult>();
  battle->playerUnit.emplace();
  battle->enemyUnit.emplace();
  battle->combo = NetworkModel::ComboList{.playerComboList = {{.comboId = 1}}};
  // The task is left to itself, since the test has to go on playing and tap the button.
  Forget(BattleLogPopup::OpenAsync(battle));
  App::Play(1);
  Tap("BattleLogPopup/Copy");
  auto copied = program.GetWindow().Clipboard();
  EXPECT_TRUE(copied.contains("夏の海")) << copied;
}

// All are painted alike, and hold something up where the face behind them is, and something where the one beside them is.
TEST_F(Battles, NobodysFaceIsHidden) {
  using namespace NetworkModel;
  constexpr int width = 828, height = 852;
  constexpr Vec2 face{414, 300};                // downwards
  // In pixels of the picture, counted downwards: a body 220 wide from 380 on, a head of radius 95
  // around the face, one round thing up to the left, and one to the left at the height of the
  // face.
  auto isPainted = [=](Vec2 at) {
    bool isBody = std::abs(at.x - face.x) < 110 && at.y > 380;
    return isBody || (at - face).Length() < 95 || (at - Vec2{210, 125}).Length() < 70 || (at - Vec2{150, 300}).Length() < 60;
  };
  Picture painted(width, height);
  // Rows of a Picture count from the bottom, hence height - 1 - y. Alpha alone is set, since what
  // matters is where the picture covers something.
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) painted.At(x, height - 1 - y)[3] = isPainted({static_cast<float>(x), static_cast<float>(y)}) ? 255 : 0;
  Open(Scene::Home);
  // Writes a file as the resource loader expects it: under its converted name and encrypted.
  // value() throws if encrypting fails, so no half-made picture is used.
  auto put = [](const std::string& name, ByteView data, bool isText) {
    Files::Write(OvoSystem::Resource::LocalPath::Instance().ResourceDir() + GameUtility::ConvertToNewEncFileName(name),
      Orrery::Crypt::Manager::Encrypt(data, isText, Orrery::Crypt::EncVersion::Ver2).value());
  };
  put("card_chara_00101.png.enc", EncodePng(painted), false);
  // The table names a corner from which the middle of the face is a fixed offset away, so the
  // offset is taken off to make that middle fall on the face.
  auto corner = face - FacePositions::MiddleOfFace;
  put("characterFacePosition.txt.enc", AsBytes(fmt::format("card_chara_00101,{},{}\n", corner.x, corner.y)), true);

  UnitNetworkModel unit{.baseHp = 1000};
  // Three teams of three copies of one card, nine figures a side.
  for (int64_t no : {1, 2, 3}) unit.teamList.push_back({.no = no, .cardList = {3, {.cardId = 101, .surfaceCardId = 101}}});
  BattleResult battle{.bossName = "相手", .playerUnit = unit, .enemyUnit = unit};
  // Attackers alternate 1, 2, 1, 2, and the teams go 1, 1, 2, 2, so the second team is on stage at
  // the end.
  for (int64_t turn : {1, 2, 3, 4})
    battle.turn.push_back({.turnNum = turn, .attacker = 2 - turn % 2, .team = (turn + 1) / 2, .afterHp = 900});
  // Names all nine cards of a unit, so that none is left out when the combos are shown.
  std::vector<Combo> all{{.comboId = 1, .positionList = {1, 2, 3, 4, 5, 6, 7, 8, 9}}};
  battle.combo = {.playerComboList = all, .enemyComboList = all};
  battle.result.emplace().winOrLose = 1;
  Watch(battle);

  auto& screen = ObjectWorld::Find<SceneBase>()->Host();
  // Takes the groups from back to front, because a figure can be covered just by those that come
  // after it in the list.
  auto expectSeen = [&](std::initializer_list<const char*> groups) {
    std::vector<Object*> figures;               // as they are drawn
    for (auto group : groups) std::ranges::copy(screen.FindBelow(group)->Children(), std::back_inserter(figures));
    for (size_t i = 0; i < figures.size(); ++i) {
      auto& figure = *figures[i];
      auto bounds = figure.Bounds();
      int hidden = 0;
      // 25 places, up to 36 pixels to each side of the middle of the face.
      for (float x : {-36, -18, 0, 18, 36})
        for (float y : {-36, -18, 0, 18, 36}) {
          // From the picture to the world: the middle of the face is 414 / 828 = half of the width
          // from the left and 300 / 852, about 35 %, of the height down from the top. Bounds count
          // upwards, hence Top() minus.
          auto at =
            figure.ToWorld(Vec2{bounds.x + (face.x + x) / width * bounds.width, bounds.Top() - (face.y + y) / height * bounds.height});
          // Hidden means off the screen, or under a painted place of a later figure. For that the
          // point is turned back into a pixel of the other figure's picture.
          hidden += !screen.Bounds().Contains(screen.ToLocal(at)) || std::any_of(figures.begin() + i + 1, figures.end(), [&](auto other) {
            auto own = other->Bounds();
            auto there = other->ToLocal(at);
            return isPainted({(there.x - own.x) / own.width * width, (own.Top() - there.y) / own.height * height});
          });
        }
      EXPECT_LE(hidden, 6) << figure.Path() << ", of 25 places in her face";
      // The lower edge of a picture must not rise above that of the screen, or the cut end of the
      // body would show.
      EXPECT_LE(screen.ToLocal(figure.ToWorld(Vec2{bounds.x, bounds.y})).y, screen.Bounds().y) << figure.Path() << " floats";
    }
  };
  expectSeen({"EnemyLineUp", "OwnLineUp"});
  expectSeen({"Enemies", "Own"});

  // All hop as high as they can without showing where their pictures end.
  std::map<Object*, std::pair<float, float>> edges;              // of each one's picture, below the screen: the lowest and the highest
  // Start values for the minimum and the maximum below: the first frame replaces -1000, and 0 is
  // the highest an edge may be.
  for (auto group : {"EnemyLineUp", "OwnLineUp"})
    for (auto figure : screen.FindBelow(group)->Children()) edges[figure] = {0, -1000};
  ASSERT_TRUE(App::PlayUntil(
    [&] {
      for (auto& [figure, edge] : edges) {
        // Negative while the edge is below that of the screen. It is measured in each frame, as
        // the top of a hop lasts but a moment.
        float now = screen.ToLocal(figure->ToWorld(Vec2{0, figure->Bounds().y})).y - screen.Bounds().y;
        edge = {std::min(edge.first, now), std::max(edge.second, now)};
      }
      return Walks::Has("OwnHp");
    },
    30));
  // The lowest edge is where she stands. From -40 she may hop by 26 to -14, from -10 just to 0.
  for (auto& [figure, edge] : edges) EXPECT_NEAR(edge.second, std::min(edge.first + 26, 0.f), 1.5f) << figure->Path();
  ASSERT_TRUE(App::PlayUntil([&] { return Walks::Shows("タップして次へ"); }, 90));
  EXPECT_EQ(Walks::Find("OwnHp/Team/Number").Get<Text>()->GetText(), "2");
  expectSeen({"Enemies", "Own"});               // who have come since
}

// A boost is paid for as often as it brings more.
TEST_F(Battles, ABoostIsPaidAndShown) {
  Open(Scene::BattleStageSelect);
  // Saved before the area is chosen, so the screens that follow start with the boost.
  ConsumeResourceTypeExtension::SaveCoefficient(ConsumeResourceType::Charisma, ConsumeSituation::ScoutBattle, 3);
  Tap("Areas/Area#1", 2);
  Tap("Enemies/Enemy#1");
  ASSERT_TRUE(WaitFor(Scene::PreBossBattle));
  EXPECT_TRUE(Walks::Shows("×3"));
  auto before = Player::Instance().UserStatus.charisma;
  Fight();
  // The fight that costs 5 without a boost costs 3 times 5.
  EXPECT_EQ(Player::Instance().UserStatus.charisma, before - 15);
  EXPECT_TRUE(Walks::Shows("×3"));
}

TEST_F(Battles, ALegendIsClimbedLevelByLevel) {
  Open(Scene::BattleStageSelect);
  Tap("Tabs/Legend", 1);
  Tap("Legends/Area#2", 1);                     // waits for the first one
  EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(Scene::BattleStageSelect));
  EXPECT_TRUE(Walks::Shows("Lv.3に勝利"));
  for (bool before : {true, false})              // her stories have their own tests
    ovo::ScenarioRepository::Instance().Update(ScenarioUtility::GetLegendEpisodeId(101, before), 3);
  Tap("Legends/Area#1");
  ASSERT_TRUE(WaitFor(Scene::PreBossBattle));
  Tap("Levels/Level#2", 1);
  // A locked level can be looked at, and tells what has to be won first.
  EXPECT_TRUE(Walks::Shows("Lv.1に勝利すると挑戦できます"));
  Tap("Levels/Level#1", 1);
  Fight();
  // The popup does not come each time, so its absence is no failure.
  if (Walks::Has("OK")) Tap("OK", 5);            // the story after it waits for its download
  ASSERT_TRUE(Walks::Shows("WIN!"));
  Tap("Continue");
  ASSERT_TRUE(WaitFor(Scene::PreBossBattle));
  // No level is tapped this time: after the victory the screen has to come back ready for another
  // fight.
  Fight();
}

TEST_F(Battles, WhatALegendLocksLeadsToTheLegends) {
  Open(Scene::Home);
  // The use case is given the address of this local and runs on after Forget, so it has to live
  // through the waits below.
  ReleaseConditionMaster condition{.ConditionType = ConditionType::LegendBoss};
  Forget(ovo::ReleaseCondition::ReleaseConditionPopupUseCase::SelectAsync({.Master = &condition}));
  ASSERT_TRUE(WaitFor(Scene::BattleStageSelect));
  // The tab with the legends is open at once, without a tap on it.
  EXPECT_TRUE(Walks::Has("Legends/Area#1"));
}

TEST_F(Battles, AnotherUnitFights) {
  auto& units = Me().Get<Server::Units>().units;
  auto fighting = std::ranges::find_if(units, &NetworkModel::UserUnitNetworkModel::IsBattle);
  // Copied before the insert, which may move the vector's elements and make the iterator useless;
  // it is not used afterwards.
  auto other = *fighting;
  other.userUnitId = 99;
  other.unitName = "かわりのユニット";
  // Without its flag the copy is not the battle unit, so the change has to come from the tap.
  other.unitFlg = 0;
  units.insert(fighting + 1, other);
  Open(Scene::BattleStageSelect);
  Tap("Areas/Area#1", 2);
  Tap("Enemies/Enemy#1");
  ASSERT_TRUE(WaitFor(Scene::PreBossBattle));
  Tap("Unit/Change", 1);
  Tap("Decide#2", 1.5);
  EXPECT_EQ(Player::Instance().GetBattleUnit().userUnitId, 99);
  // The choice must have reached the server too, not just the player's data on the client.
  EXPECT_TRUE(std::ranges::find(units, 99, &NetworkModel::UserUnitNetworkModel::userUnitId)->IsBattle());
  EXPECT_TRUE(Walks::Shows("かわりのユニット"));
}
