/*
 * Runs the sample scene like a player would, then checks the theme colours and the templates of
 * the skin. The first test taps objects by name and looks for texts on the screen, with time
 * played in between so that tweens and dialogs can settle. The others start the application in
 * stepped mode and end it themselves, since there is no fixture here to do so.
 */
#include "engine/App.h"
#include "engine/Walk.h"
#include "engine/scene/Layout.h"
#include "engine/scene/graphics/Canvas.h"
#include "ui/skin/Entrance.h"
#include "ui/skin/Icon.h"
#include "ui/skin/Theme.h"
#include "engine/text/DistanceField.h"
#include "ui/skin/Icons.h"
#include <gtest/gtest.h>

// As somebody would try it out: colours, tabs, switches, the dialog.
TEST(Sample, AnswersToItsPlayer) {
  Program program({.title = "test", .headless = true, .layouts = {"src"}});
  Scenes::Load("Sample");
  App::Play(1);
  auto theme = ObjectWorld::Find<Theme>();
  // Asks the theme for its palette on each call, so that a colour read after a change of theme is
  // the new one.
  auto role = [&](std::string_view name) { return theme->GetPalette()->Get(Palette::Find(name)); };
  auto before = role("mainDark");
  Walks::Tap(program, "Blue");
  App::Play(0.6);
  EXPECT_EQ(theme->Main(), Color::Hex(0x4aa8ff));
  EXPECT_NE(role("mainDark"), before);

  Walks::Tap(program, "CardTab");
  EXPECT_TRUE(Walks::Shows("はるか"));
  EXPECT_FALSE(Walks::Shows("ログインボーナス"));
  Walks::Tap(program, "Save");
  // The notice has to be up after half a second and gone again three seconds later.
  App::Play(0.5);
  EXPECT_TRUE(Walks::Shows("設定を保存しました"));
  App::Play(3);
  EXPECT_FALSE(Walks::Shows("設定を保存しました"));

  auto& knob = *Walks::Find("Movie").FindBelow("Knob");
  // The resting place is remembered instead of written down, so the test holds wherever the layout
  // puts the knob. A second tap must bring it back exactly.
  float off = knob.AnchoredPosition().x;
  Walks::Tap(program, "Movie");
  EXPECT_GT(knob.AnchoredPosition().x, off);
  Walks::Tap(program, "Movie");
  EXPECT_EQ(knob.AnchoredPosition().x, off);

  Walks::Tap(program, "Popup");
  App::Play(0.5);
  EXPECT_TRUE(Walks::Shows("確認"));
  // A name that is not on the screen throws, so a mistyped tap cannot pass silently.
  EXPECT_THROW(Walks::Tap(program, "Nobody"), std::runtime_error);
  Walks::Tap(program, "Cancel");
  App::Play(0.5);
  EXPECT_FALSE(Walks::Shows("確認"));
}

// What a theme colours is legible, whatever the idol's colour.
TEST(Skin, TextsCanBeReadOnEveryColor) {
  App::Start({.stepped = true});
  auto light = [](Color c) {
    // Undoes the sRGB curve of one channel. The weighted sum is the relative luminance, and the
    // 0.05 added to it is the constant of the usual contrast formula: white on black gives 1.05 /
    // 0.05 = 21.
    auto part = [](float v) { return v <= 0.04045f ? v / 12.92f : std::pow((v + 0.055f) / 1.055f, 2.4f); };
    return 0.2126f * part(c.r) + 0.7152f * part(c.g) + 0.0722f * part(c.b) + 0.05f;
  };
  auto theme = Layouts::CreateFromText("<template name=\"T\"><Theme/></template>")->Get<Theme>();
  // White and nearly black are among the main colours because the derived roles have the least
  // room there.
  for (uint32_t rgb : {0xff5a9d, 0x4aa8ff, 0xffc928, 0xfff04a, 0x2fc7a5, 0x9a6bff, 0xe02030, 0x2030a0, 0xffffff, 0x202020}) {
    theme->SetMain(Color::Hex(rgb));
    auto contrast = [&](std::string_view text, std::string_view below) {
      auto& palette = *theme->GetPalette();
      float a = light(palette.Get(Palette::Find(text))), b = light(palette.Get(Palette::Find(below)));
      // Lighter over darker, so the order of the two names does not matter and the result is at
      // least 1.
      return std::max(a, b) / std::min(a, b);
    };
    SCOPED_TRACE(Color::Hex(rgb).ToText());
    // Ordinary text needs 4.5. Faint ink and the captions of buttons get by with 3, the bound in
    // use for large text.
    for (auto text : {"ink", "inkSoft", "mainDeep", "accentDeep", "dangerDark", "goodDark"})
      for (auto ground : {"paper", "paperSoft", "sheet"}) EXPECT_GT(contrast(text, ground), 4.5f) << text << " on " << ground;
    EXPECT_GT(contrast("mainDeep", "mainPale"), 4.5f);
    EXPECT_GT(contrast("inkFaint", "paper"), 3);
    for (auto button : {"fill", "fillEnd"}) EXPECT_GT(contrast("onMain", button), 3) << button;
    for (auto button : {"action", "actionEnd"}) EXPECT_GT(contrast("paper", button), 3) << button;
    EXPECT_GT(contrast("offText", "idle"), 4.5f);
    EXPECT_GT(contrast("onAccent", "accent"), 4.5f);
  }
  App::End();
}

// Every template of the dress can be made, and what moves in ends where the layout puts it.
TEST(Skin, TemplatesStandWhereTheyBelong) {
  App::Start({.stepped = true});
  Layouts::AddFolder("src/ui/skin");
  for (auto& name : Layouts::Names())
    if (name.starts_with("Skin/")) EXPECT_TRUE(Layouts::Create(name)) << name;
  for (auto& icon : Icons())
    for (auto& layer : icon.layers) {
      GlyphOutline outline;
      // A path has to be readable and also leave at least one closed contour, otherwise an icon
      // would be there but draw nothing.
      EXPECT_TRUE(AddPath(outline, layer.path, 24) && !outline.ends.empty()) << icon.name;
    }
  // The layout places A and B, and the entrance is watched on the Face inside B, which has an
  // offset of its own.
  auto group = Layouts::CreateFromText(R"(<template name="G" size="300,300"><VerticalLayout/><Entrance from="40,0" scale="0.5" each="true"/>
    <object name="A" size="100,50"><object name="Face" anchor="stretch"/></object>
    <object name="B" size="100,50"><object name="Face" anchor="stretch"/></object></template>)");
  auto face = group->FindChild("B/Face");
  App::Frame(0.01);
  EXPECT_GT(face->AnchoredPosition().x, 20);
  App::Play(0.2);
  // Switching off in the middle must put the face at its final place. Otherwise the offset of that
  // moment could be taken for the resting place when the group comes back.
  group->SetActive(false);                                  // on its way
  EXPECT_EQ(face->AnchoredPosition(), Vec3());
  group->SetActive(true);
  App::Play(1);
  EXPECT_EQ(face->AnchoredPosition(), Vec3());
  EXPECT_EQ(face->Scale(), Vec3(1, 1, 1));
  App::End();
  // The folder added above would otherwise stay known to later tests.
  Layouts::Forget();
}
