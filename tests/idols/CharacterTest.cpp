// The pages of idols: who she is, how far the player has come with her, and what her levels bring.
#include "tests/support/AtScreen.h"
#include "cards/AuraLevelMasters.h"
#include "cards/AuraLevelView.h"
#include "cards/detail/CardDetailPopup.h"
#include "cards/sorting/CharacterSortGroup.h"
#include "idols/characters/AuraRewardMaster.h"
#include "idols/characters/CharacterDetailScene.h"
#include "net/messages/CardBattle.h"
#include "player/Player.h"
#include "storage/SystemConfigMaster.h"

// Taps through the idol list, an idol's page and the rewards popup and reads back scenes, texts
// and toggles, while the later tests ask the rules behind them directly. A screen test opens its
// scene first, under ASSERT_NO_FATAL_FAILURE, because no later step makes sense without that
// scene, and lets time run so that requests and transitions can finish. The rule tests put their
// own rows into the shared master tables or the character repository and compare what comes out.
// The server's state and the player's local copy are separate, so a change may have to be checked
// in both.
struct CharacterTest : AtScreen {
  static void ExpectScene(Scene scene) { EXPECT_TRUE(SceneManager::Instance().IsCurrentScene(scene)) << NameOf(scene); }
  static std::string TextOf(std::string_view name) { return Walks::Find(name).Get<Text>()->GetText(); }
};

TEST_F(CharacterTest, FromTheListToHerPageAndBack) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::CharacterSelect));
  App::Play(1);
  Shot("idols");
  EXPECT_TRUE(Walks::Shows("晴野 こはる"));
  Tap("\"ノワールコメット\"", 1);
  EXPECT_FALSE(Walks::Shows("晴野 こはる"));
  Tap("\"霧峰 れいか\"", 2);
  ExpectScene(Scene::CharacterDetail);
  Shot("idol");
  EXPECT_EQ(TextOf("Plate/English"), "REIKA KIRIMINE");

  // The arrows lead through all of them, the page stays the same.
  Tap("Left", 1);
  EXPECT_EQ(TextOf("Plate/Name"), "木ノ下 わかな");
  Tap("ProfileTab", 1);
  Shot("idol-profile");
  EXPECT_TRUE(Walks::Shows("5月24日（ふたご座）"));
  EXPECT_FALSE(Walks::Shows("体重"));             // nobody knows
  Tap("Left", 1);
  // The profile tab stays open while the arrow changes the idol, so her birthday appears without
  // another tap on the tab.
  EXPECT_TRUE(Walks::Shows("3月3日（うお座）"));
  Tap("Left", 1);
  Tap("Left", 1);
  // Four steps left from the idol chosen in the list end at the first one, where the arrow is gone
  // rather than leading round to the last.
  EXPECT_FALSE(Walks::Has("Left"));

  // An episode, and back to whom she saw last.
  Tap("Episodes", 2);
  ExpectScene(Scene::Episode);
  Tap("Back", 2);
  ExpectScene(Scene::CharacterDetail);
  // The page was entered with another idol. Coming back from the episode must not fall back to
  // her, but keep the one the arrows had reached.
  EXPECT_EQ(TextOf("Plate/Name"), "晴野 こはる");
  Tap("Back", 2);
  ExpectScene(Scene::CharacterSelect);
  EXPECT_TRUE(Walks::Shows("霧峰 れいか"));
}

TEST_F(CharacterTest, HerCardsShowHerAndGoOnTheProfile) {
  Me().Get<Server::Cards>().Add(102, 1);
  ASSERT_NO_FATAL_FAILURE(Open(Scene::CharacterDetail));
  Tap("CardTab", 1);
  Shot("idol-cards");
  Tap("Cards/Window/Base#2", 1);
  Tap("ToProfile", 1);
  EXPECT_TRUE(Walks::Shows("プロフィールのアイドルを変更しました！"));
  // A reference, not a copy: the last check of this test reads the card chosen in the second visit
  // through it.
  auto& status = Player::Instance().UserStatus;
  EXPECT_EQ(status.profileCardId, 102);
  EXPECT_EQ(State<NetworkModel::UserStatus>().profileCardId, 102);
  Tap("OK", 1);

  // Entered from the profile there are only cards, and one of them leads back.
  SceneManager::Instance().LoadScene(Scene::PlayerInfo);
  App::Play(2);
  auto choice = std::make_shared<CharacterDetailLoadParameter>(2);
  choice->IsProfileIdolSelect = true;
  SceneManager::Instance().LoadScene(Scene::CharacterDetail, choice);
  App::Play(2);
  EXPECT_FALSE(Walks::Has("StatusTab") || Walks::Has("ProfileTab"));
  Tap("ToProfile", 2);
  ExpectScene(Scene::PlayerInfo);
  // Only the idol is compared, since the second visit took whichever card her page offered first.
  EXPECT_EQ(CardMaster::GetByPK(status.profileCardId)->CharacterId, 2);
}

TEST_F(CharacterTest, HerLevelsTellWhatTheyBring) {
  auto& idol = Me().Get<Server::Idols>().list[3];
  idol.auraLevel = 12;
  // Level and points have to agree, so she gets ten points more than the table accumulates for
  // level 12. The 3 passed here must be the idol whose record is changed.
  idol.auraPoint = AuraPersonalLevelMaster::GetByLevelAndCharacterId(12, 3)->AccumulateExp() + 10;
  idol.auraLevelBonusAtk = 2;
  idol.auraLevelBonusHp = 2;
  server.players.Save();
  ASSERT_NO_FATAL_FAILURE(Open(Scene::CharacterSelect));
  App::Play(1);
  Tap("\"百瀬 ちより\"", 2);
  Shot("idol-level");
  EXPECT_EQ(TextOf("Sum/Atk/Value"), "2%");
  Tap("Buttons/Rewards", 1);
  Shot("idol-rewards");
  EXPECT_TRUE(Walks::Shows("GET!"));
  EXPECT_TRUE(Walks::Shows("12"));
  Tap("\"総合\"", 1);
  Shot("idol-rewards-total");
  EXPECT_TRUE(Walks::Shows("総合aura"));
}

TEST_F(CharacterTest, ManyRewardsOfALevelStandBesideItsMark) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::CharacterSelect));
  std::vector<AuraRewardMaster> rows(9, {.Level = 1, .RewardType = static_cast<int64_t>(RewardType::Money), .RewardNum = 5});
  // Replaced after the list is open but before the popup is, so that the popup is built from these
  // nine rows, all of the same level.
  AuraRewardMaster::Provide(rows);
  Tap("Bar/Rewards", 1);
  Shot("many-rewards");
  Vec3 reward[4], mark[4];
  Walks::Find("AuraLevelRewardPopup/Reward#9").WorldCorners(reward);
  Walks::Find("AuraLevelRewardPopup/Reached").WorldCorners(mark);
  // The ninth reward must end to the left of where the mark begins, or a long row would run over
  // it.
  EXPECT_LT(reward[2].x, mark[0].x);
}

TEST_F(CharacterTest, EveryGroupKeepsWhoseRewardsWereSeen) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::CharacterSelect));
  Tap("Bar/Rewards", 1);
  // Her name is on the screen whether she is chosen or not, so the toggle above the text is asked
  // instead.
  auto isShown = [](const char* idol) { return Walks::Find(idol).GetAbove<Toggle>()->IsOn(); };
  // The path begins at the popup because the list behind it has a tab with the same label.
  Tap("AuraLevelRewardPopup/\"ノワールコメット\"", 1);
  // She is not the one chosen at first. Otherwise the last check would also pass if the group had
  // forgotten the tap.
  EXPECT_FALSE(isShown("AuraLevelRewardPopup/\"緋山 あかね\""));
  Tap("AuraLevelRewardPopup/\"緋山 あかね\"", 1);
  Tap("\"総合\"", 1);
  Tap("AuraLevelRewardPopup/\"ノワールコメット\"", 1);
  EXPECT_TRUE(isShown("AuraLevelRewardPopup/\"緋山 あかね\""));
}

TEST_F(CharacterTest, ThePageOfACardLeadsToItsIdol) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::IdolMove));
  // This test never passes the idol list, so it fetches the idols itself. The call does not wait,
  // and the half second after it leaves time for the answer.
  Forget(Character::CharacterRepository::Instance().FetchAsync());
  App::Play(0.5);
  auto card = ovo::UserCardModelService::GetUserCards().front();
  Popup::CardDetailPopup::Open({Popup::CardDetail::OneCardModel(card, false)});
  App::Play(1.5);
  Tap("Tabs/Idol", 1);
  Shot("card-idol");
  EXPECT_TRUE(Walks::Shows(card->CardMaster()->CharacterMaster()->CharacterName));
  Tap("Tabs/Card", 1);
  EXPECT_FALSE(Walks::Has("Aura/Detail"));
  Tap("Tabs/Idol", 1);
  Tap("Aura/Detail", 2);
  ExpectScene(Scene::CharacterDetail);
}

// ---- the rules behind them

TEST_F(CharacterTest, ALevelNamesItsRewardsInOrder) {
  // Makes idol 2 a variant of idol 1. The rows below have none for 2, so whatever she gets comes
  // from 1.
  CompatibleMaster::Provide({{.Type = static_cast<int32_t>(CompatibleType::Character), .Id = 2, .OriginalId = 1}});
  auto row = [](int64_t who, int64_t level, RewardType type, int64_t id) {
    return AuraRewardMaster{.CharacterId = who, .Level = level, .RewardType = static_cast<int64_t>(type), .RewardId = id, .RewardNum = 1};
  };
  // Out of order on purpose. Idol 1 has a card, an ornament and an episode at level 5 and a mail
  // at level 4, which must come out as two levels, the higher first, with level 5 reading episode,
  // ornament, card. The rows of 0 must not get in among them.
  AuraRewardMaster::Provide({row(1, 5, RewardType::Card, 101), row(0, 5, RewardType::Item, 3), row(1, 5, RewardType::Ornament, 1),
    row(1, 4, RewardType::Mail, 1), row(1, 5, RewardType::Episode, 3011), row(0, 5, RewardType::Ornament, 2)});
  for (int64_t who : {1, 2}) {                    // a variant has what her original has
    auto levels = AuraRewardMaster::GetAllByCharacterId(who);
    ASSERT_EQ(levels.size(), 2u);
    EXPECT_EQ(levels[0].Level, 5);
    std::vector<RewardType> types;
    for (auto& reward : levels[0].Rewards) types.push_back(reward.Type);
    EXPECT_EQ(types, (std::vector{RewardType::Episode, RewardType::Ornament, RewardType::Card}));
    ASSERT_EQ(levels[0].AuraLevelBonusDatas.size(), 1u);
    // The text is the same for both, so the variant's bonus carries the name of her original. None
    // of the rows above holds this bonus.
    EXPECT_EQ(levels[0].AuraLevelBonusDatas[0].BonusName, "「晴野 こはる」\nHP+2%上昇ボーナス");
  }
  // Idol 0 has rewards at level 5 as well, but no bonus goes with them.
  EXPECT_TRUE(AuraRewardMaster::GetAllByCharacterId(0)[0].AuraLevelBonusDatas.empty());
  // Four rows name idol 1, yet she is listed once; neither 0 nor the variant 2 is in the list.
  EXPECT_EQ(AuraRewardMaster::GetRewardCharacterIdList(), std::vector{1});
}

TEST(PicturesOfIdols, StandWhereTheTableSaysAndElseInTheirUsualPlace) {
  // Each line is id, x, y and percent. Of these only 12 and 14 remain: a word for an id, too few
  // columns and an empty line are passed over, the second 12 does not replace the first, and 15,
  // with no shift and 100 percent, needs no entry.
  auto places = AuraStatusUseCase::Read("12,-35.5,80,95\nnobody,1,2,3\n13,1\n12,0,0,50\n14,0,5,100\n\n15,0,0,100");
  ASSERT_EQ(places.size(), 2u);
  EXPECT_EQ(places.at(12).Position, Vec2(-35.5f, 80));
  EXPECT_FLOAT_EQ(places.at(12).Scale, 0.95f);
  EXPECT_TRUE(places.contains(14));
}

TEST_F(CharacterTest, IdolsWithoutALevelStandLast) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::CharacterSelect));
  using Record = NetworkModel::CharacterNetworkModel;
  auto& store = Character::CharacterRepository::Instance();
  store.Update({Record{.characterId = 1, .isLock = true, .auraLevel = 5}, Record{.characterId = 2, .auraLevel = 3},
    Record{.characterId = 3, .auraLevel = 7}, Record{.characterId = 4, .auraLevel = 3}});
  CharacterSortGroup sort(Scene::CharacterSelect);
  sort.SortGroupModel.Update(CharacterSortGroup::SortItem::auraLv, true);
  // Levels 3 and 3 tie, and 2 stands before 4 in both directions, so the id breaks ties ascending
  // even when levels descend. Idol 1 is locked and stays last both times, although her level 5
  // lies between the others.
  for (auto [direction, order] : {std::pair(AscDescType::Asc, std::vector{2, 4, 3, 1}), {AscDescType::Desc, {3, 2, 4, 1}}}) {
    sort.AscDescModel.Update(direction, true);
    std::vector<std::shared_ptr<Character::IReadOnlyCharacterModel>> idols;
    // Handed over backwards, so that a sort which merely kept equal ones in place would put 4
    // before 2 and fail.
    for (int id : {4, 3, 2, 1}) idols.push_back(store.Get(id));
    sort.Apply(idols);
    std::vector<int> ids;
    for (auto& idol : idols) ids.push_back(idol->CharacterId);
    EXPECT_EQ(ids, order);
  }
}

TEST_F(CharacterTest, TheServerCountsWhatHerPageShows) {
  auto& me = Me();
  auto& cards = me.Get<Server::Cards>();
  auto card = CardMaster::GetByPK(101);
  auto gauge = IntimateRarityMaster::GetIntimateGaugeMastersByRarity(card->RarityId).front();
  // Exactly one gauge is filled to its maximum, which is why one is counted as achieved below
  // while the total is greater.
  cards.intimates = {
    {.cardGroupId = card->GroupId, .intimateGaugeList = {{.intimateGaugeId = gauge->Id, .intimatePoint = gauge->MaxIntimatePoint}}}};
  server.players.Save();
  // Asks the server anew at each call, so the second call sees the mails that were read in
  // between.
  auto count = [&] { return Ask<NetworkModel::ResCharacter>().list.at(1); };
  auto idol = count();
  EXPECT_EQ(idol.achievedIntimateMaxCounts, 1);
  EXPECT_GT(*idol.intimateMaxCounts, 1);
  EXPECT_EQ(idol.acquiredFitDressIds, (std::vector{1, 4, 7}));
  EXPECT_GT(*idol.fitDresses, *idol.acquiredFitDresses);
  EXPECT_GT(*idol.episodes, 0);
  ASSERT_EQ(idol.newAcquiredMails, 1);
  for (auto& mail : Ask<NetworkModel::ResMail>().list)
    if (mail.characterId == 1) Ask<NetworkModel::ResMailRead>({.mails = {mail.mailId}});
  EXPECT_EQ(count().newAcquiredMails, 0);
}
