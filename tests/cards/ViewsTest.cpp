// Cards as players see them.
#include "tests/support/CardTables.h"
#include "tests/support/Pictures.h"
#include "cards/CardAcquiredState.h"
#include "cards/CardIcon.h"
#include "cards/CardSkillDetailView.h"
#include "cards/CharacterData.h"
#include "cards/detail/GrowthViews.h"
#include "foundation/text/MessageManager.h"
#include <gtest/gtest.h>

struct CardViewsTest : testing::Test, CardTables, Pictures {};

TEST_F(CardViewsTest, IconsTellWhatACardIs) {
  auto screen = Engine::Layouts::CreateFromText(R"(<template name="Cards" anchor="stretch"><Canvas/><Theme/><use template="Skin/Backdrop"/>
    <object name="Rows" anchor="stretch" insets="40,40,40,40"><GridLayout cellSize="112,112" spacing="24,24"/></object></template>)");
  auto rows = screen->FindBelow("Rows");
  ovo::PotentialModelService::UpdatePotentialModel({{.cardGroupId = 70, .potentialList = {{2, 20}, {3, 20}, {4, 5}}}});
  auto owned = Owned(1, 101, 80);
  owned.sparkleExpList = {500, 0, 500};
  // The first icon is cleared, the next two hold owned cards, and the rest go through master cards
  // 101 to 103 in turn: 3 shows 101, 4 shows 102, 5 shows 103, 6 shows 101 again.
  for (int i = 0; i < 14; ++i) {
    auto icon = Engine::Layouts::Create<CardIcon>("Card/Icon", rows);
    if (i == 0) icon->Clear();
    if (i == 1) icon->SetData(std::make_shared<Card::UserCard>(owned, std::nullopt, true), true);
    if (i == 2) icon->SetData(std::make_shared<Card::UserCard>(Owned(1, 102, 12), std::nullopt, true), true);
    if (i > 2) icon->SetData(CardMaster::GetByPK(101 + i % 3));
    // Comes after SetData(), and on the same card as icon 3, so grey and plain can be compared in
    // one picture.
    if (i == 6) icon->SetGrayColor();
  }
  // Pictures load while time passes; a shot taken at once would show unfinished icons.
  Engine::App::Play(1);
  Shot("icons");

  // Filled again while its picture loads, an icon shows the later card.
  auto icon = rows->GetBelow<CardIcon>();
  icon->SetData(CardMaster::GetByPK(103));
  // No time passes between the two calls, so the picture of 103 is still on its way when 102 is
  // set. The "P" expected below belongs to 102.
  icon->SetData(CardMaster::GetByPK(102));
  Engine::App::Play(0.5);
  auto text = [&] { return icon->Host().FindBelow("Rarity")->GetBelow<Engine::Text>()->GetText(); };
  EXPECT_EQ(text(), "P");
  icon->SetData(CardMaster::GetByPK(103));
  // The same race with an empty icon: when the picture of 103 arrives late, it must not bring the
  // face back.
  icon->Clear();
  Engine::App::Play(0.5);
  EXPECT_FALSE(icon->Host().FindBelow("Face")->IsActive());
}

// The list holds the border from the template, then after type 99, after type 4 and after 99
// again. An unknown type leaves the border as it finds it, so the last colour is that of type 4
// and not the one from the template.
TEST_F(CardViewsTest, AGaugeOfAnUnknownTypeKeepsItsColours) {
  auto gauge = Engine::Layouts::Create<ovo::Idol::PotentialGaugeView>("Card/Potential", nullptr);
  auto frame = gauge->Get<Engine::Panel>();
  ovo::Idol::PotentialGaugeModel model(*CardMaster::GetByPK(101), 2);
  std::vector<Engine::Color> colors{frame->borderColor};
  for (int type : {99, 4, 99}) {
    model.SubTypeId = type;
    gauge->Initialize(model, 1);
    colors.push_back(frame->borderColor);
  }
  EXPECT_EQ(colors[1], colors[0]);
  EXPECT_NE(colors[2], colors[0]);
  EXPECT_EQ(colors[3], colors[2]);
}

TEST_F(CardViewsTest, VariantsHaveTheColoursOfTheirIdol) {
  auto& colors = *CharacterData::Load();
  auto own = colors.GetLiveDialogCutinColor(12);
  // Checked before comparing, since two idols without a colour would be equal as well.
  EXPECT_EQ(own.a, 1);
  EXPECT_EQ(colors.GetLiveDialogCutinColor(13), own);
  // An unknown idol gets a fully transparent colour and no error.
  EXPECT_EQ(colors.GetLiveResultLeaderBackgroundColor(99).a, 0);
  EXPECT_TRUE(colors.GetDescriptionForDownload(13).empty());
}

TEST_F(CardViewsTest, ThePictureBookTellsWhatIsStillMissing) {
  auto screen = Engine::Layouts::CreateFromText(R"(<template name="Book" anchor="stretch"><Canvas/><Theme/><use template="Skin/Backdrop"/>
    <use template="Card/AcquiredState" name="Base" position="-300,0"/><use template="Card/AcquiredState" name="Plain" position="0,0"/><use template="Card/AcquiredState" name="Full" position="300,0"/>
    <use template="Skin/Card" position="0,-160" size="480,112"><use template="Card/SkillDetail" name="Skill" position="0,0"/></use></template>)");
  auto view = [&](const char* name) { return screen->FindBelow(name)->Get<ovo::CardAcquiredStateView>(); };
  // Writes a view as three letters, for Acquired, Special and Star in this order: "-" for a sign
  // that is hidden, "o" for one drawn with a material, which marks it as still missing, and "X"
  // for one drawn without.
  auto seen = [&](const char* name) {
    std::string signs;
    for (auto sign : {"Acquired", "Special", "Star"}) {
      auto object = screen->FindBelow(name)->FindBelow(sign);
      signs += !object->IsActive() ? '-' : object->GetBelow<Engine::Panel>()->GetMaterial() ? 'o' : 'X';
    }
    return signs;
  };
  // Nothing is acquired yet. Base gives "ooo" and Plain "o--", because card 103 has no second and
  // third sign to show.
  view("Base")->Render(ovo::CardAcquiredStateModel(101));
  view("Plain")->Render(ovo::CardAcquiredStateModel(103));
  EXPECT_EQ(seen("Base") + seen("Plain"), "oooo--");
  for (int id : {101, 102}) ovo::UserAcquiredCardModelService::UpdateUserAcquiredCardModel(id, 0);
  // Rendered before the potential arrives and not again until the end, so Base keeps "XXo" while
  // Full, rendered afterwards, shows "XXX". A view does not follow later changes by itself.
  view("Base")->Render(ovo::CardAcquiredStateModel(101));
  ovo::PotentialModelService::UpdatePotentialModel({{.cardGroupId = 70, .potentialList = {{4, 5}}}});
  view("Full")->Render(ovo::CardAcquiredStateModel(101));
  EXPECT_EQ(seen("Base") + seen("Full"), "XXoXXX");

  // Made by hand, with a text long enough to need more than one line in the box.
  SkillLeaderMaster skill;
  skill.SkillName = "いっせーのっ！";
  skill.Description = "味方全員の攻撃力を、三ターンのあいだ大きく上げる。いちばん元気な子は、もっと上がる。";
  screen->FindBelow("Skill")->Get<ovo::CardSkillDetailView>()->Show(ovo::BattleLeaderSkillModel(skill));
  Engine::App::Play(0.2);
  // Base is the view whose star is still missing, so pressing it has something to explain. The
  // balloon is still open when the shot is taken.
  screen->FindBelow("Base")->FindBelow("Star")->Get<Engine::Button>()->Press();
  Engine::App::Play(0.5);
  EXPECT_EQ(screen->FindBelow("Base")->FindBelow("Balloon")->GetBelow<Engine::Text>()->GetText(),
    MessageManager::GetMessage(MessageID::NotAcquiredStarRairyCardAlert));
  Shot("acquired");
  // Rendering again has to close the balloon, or it would stay over a card it was not opened for.
  view("Base")->Render(ovo::CardAcquiredStateModel(101));
  EXPECT_FALSE(screen->FindBelow("Base")->FindBelow("Balloon")->IsActive());
}
