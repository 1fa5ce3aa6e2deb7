// Cards as players see them.
#include "tests/support/CardTables.h"
#include "tests/support/Pictures.h"
#include "cards/CardIcon.h"
#include "cards/CharacterData.h"
#include <gtest/gtest.h>

struct CardViewsTest : testing::Test, CardTables, Pictures {};

TEST_F(CardViewsTest, IconsTellWhatACardIs) {
  auto screen = Engine::Layouts::CreateFromText(R"(<template name="Cards" anchor="stretch"><Canvas/><Theme/><use template="Skin/Backdrop"/>
    <object name="Rows" anchor="stretch" insets="40,40,40,40"><GridLayout cellSize="112,112" spacing="24,24"/></object></template>)");
  auto rows = screen->FindBelow("Rows");
  ovo::PotentialModelService::UpdatePotentialModel({{.cardGroupId = 70, .potentialList = {{2, 20}, {3, 20}, {4, 5}}}});
  auto owned = Owned(1, 101, 80);
  owned.sparkleExpList = {500, 0, 500};
  for (int i = 0; i < 14; ++i) {
    auto icon = Engine::Layouts::Create<CardIcon>("Card/Icon", rows);
    if (i == 0) icon->Clear();
    if (i == 1) icon->SetData(std::make_shared<Card::UserCard>(owned, std::nullopt, true), true);
    if (i == 2) icon->SetData(std::make_shared<Card::UserCard>(Owned(1, 102, 12), std::nullopt, true), true);
    if (i > 2) icon->SetData(CardMaster::GetByPK(101 + i % 3));
    if (i == 6) icon->SetGrayColor();
  }
  Engine::App::Play(1);
  Shot("icons");

  // Filled again while its picture loads, an icon shows the later card.
  auto icon = rows->GetBelow<CardIcon>();
  icon->SetData(CardMaster::GetByPK(103));
  icon->SetData(CardMaster::GetByPK(102));
  Engine::App::Play(0.5);
  auto text = [&] { return icon->Host().FindBelow("Rarity")->GetBelow<Engine::Text>()->GetText(); };
  EXPECT_EQ(text(), "P");
  icon->SetData(CardMaster::GetByPK(103));
  icon->Clear();
  Engine::App::Play(0.5);
  EXPECT_FALSE(icon->Host().FindBelow("Face")->IsActive());
}

TEST_F(CardViewsTest, VariantsHaveTheColoursOfTheirIdol) {
  auto& colors = *CharacterData::Load();
  auto own = colors.GetLiveDialogCutinColor(12);
  EXPECT_EQ(own.a, 1);
  EXPECT_EQ(colors.GetLiveDialogCutinColor(13), own);
  EXPECT_EQ(colors.GetLiveResultLeaderBackgroundColor(99).a, 0);
  EXPECT_TRUE(colors.GetDescriptionForDownload(13).empty());
}
