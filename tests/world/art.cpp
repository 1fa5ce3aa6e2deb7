// The pictures of the sample world: that they come out the same each time, and that the cast fits together.
#include <gtest/gtest.h>

#include <set>

#include "world/art/Cards.h"
#include "world/art/People.h"

using namespace World;
using namespace World::Art;

namespace {

int inked(const Canvas& c, int x, int y, int width, int height) {
  int count = 0;
  for (int v = y; v < y + height; v++)
    for (int u = x; u < x + width; u++) count += c.Pixels()[v * c.Width() + u] >> 24 > 0;
  return count;
}

}

TEST(Cast, FitsTogether) {
  Cast cast = LoadCast("world/cast");
  EXPECT_GE(cast.idols.size(), 12u);
  EXPECT_EQ(cast.groups.size(), 3u);
  std::set<int> ids;
  std::set<std::string> names, looks;
  for (auto& idol : cast.idols) {
    EXPECT_TRUE(ids.insert(idol.id).second && names.insert(idol.name).second) << idol.name;
    EXPECT_TRUE(looks.insert(idol.main.ToText()).second) << idol.name << " shares her colour";
    for (auto* text : {&idol.kana, &idol.english, &idol.birthday, &idol.temper, &idol.speech, &idol.greeting})
      EXPECT_FALSE(text->empty()) << idol.name;
    // Voices are spoken from this line, which knows no Chinese characters.
    for (size_t i = 0; i < idol.greetingKana.size(); i++) {
      auto byte = (unsigned char)idol.greetingKana[i];
      EXPECT_FALSE(byte >= 0xE4 && byte <= 0xE9) << idol.greetingKana;
    }
  }
  std::set<int> cards;
  for (auto& card : cast.cards) EXPECT_TRUE(cards.insert(card.id).second) << card.id;
  EXPECT_TRUE(cards.contains(346)) << "stands for players who never chose a card";
}

TEST(Art, PaintsTheSamePictureEachTime) {
  Cast cast = LoadCast("world/cast");
  auto& card = cast.cards[4];
  auto first = PaintCard(card, cast).picture, second = PaintCard(card, cast).picture;
  EXPECT_EQ(0, memcmp(first.Pixels(), second.Pixels(), (size_t)cardWidth * cardHeight * 4));
}

// Whatever she wears and does, her face lies where the table of faces says, and all that differs between moods lies within it. The edges of
// shadows may differ by a dot; a face in the wrong place or light differs by many thousands.
TEST(Art, EveryFaceFitsOnEveryPictureOfHer) {
  Cast cast = LoadCast("world/cast");
  for (int id : {6, 10}) {
    auto& idol = cast.Get(id);
    auto spot = StandingFace(idol);
    for (auto pose : {Pose{.outfit = Outfit::Casual}, {.stance = Stance::Sing, .outfit = Outfit::Stage, .mirrored = true},
           {.stance = Stance::Cheeks, .outfit = Outfit::Stage}}) {
      pose.head.mood = Mood::Calm;
      auto calm = PaintStanding(idol, pose);
      for (Mood mood : {Mood::Laugh, Mood::Angry}) {
        pose.head.mood = mood;
        auto painted = PaintStanding(idol, pose), composed = calm.Copy();
        composed.Draw(PaintStandingFace(idol, mood), {(float)spot.x, (float)spot.y});
        int differs = 0;
        for (int i = 0; i < standingWidth * standingHeight; i++)
          for (int c = 0; c < 32; c += 8)
            differs += std::abs((int)(painted.Pixels()[i] >> c & 255) - (int)(composed.Pixels()[i] >> c & 255)) > 24;
        EXPECT_LT(differs, 1500) << idol.name << " " << Engine::NameOf(mood);
      }
    }
  }
}

TEST(Art, FiguresStandWithinTheirPictures) {
  Cast cast = LoadCast("world/cast");
  for (auto& idol : cast.idols) {
    auto little = PaintLittle(idol, 400, 520, Stance::Stand, Mood::Smile, Outfit::Stage);
    EXPECT_GT(inked(little, 100, 100, 200, 300), 10000) << idol.name;
    EXPECT_EQ(inked(little, 0, 0, 400, 1) + inked(little, 0, 519, 400, 1) + inked(little, 0, 0, 1, 520) + inked(little, 399, 0, 1, 520), 0)
      << idol.name;
  }
}
