/*
 * Checks what the picture helpers leave behind: blurred textures, backgrounds fitted to a screen,
 * sorting orders, slanted images, dropdown rows and the black cover between scenes. Some tests
 * read pixels or vertices directly, others build layouts from text and read the sizes and states
 * of their objects. The screen model, the colour rows, the background changer and the fade manager
 * are shared by the whole program, so a test sets them before it builds or calls what depends on
 * them.
 */
#include "tests/support/AtLayout.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/text/Text.h"
#include "ui/widgets/BackgroundChanger.h"
#include "storage/ColorMaster.h"
#include "foundation/FadeManager.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/ImageExtensions.h"
#include "foundation/ScreenUtility.h"
#include "ui/widgets/Dropdown.h"
#include <numeric>

struct ScreenPictures : AtLayout {
  // Left half black, right half white.
  static TextureRef Halves(int width, int height) {
    Picture picture(width, height);
    for (int y = 0; y < height; ++y)
      for (int x = 0; x < width; ++x)
        for (int i = 0; i < 4; ++i) picture.At(x, y)[i] = i == 3 || x >= width / 2 ? 255 : 0;
    return std::make_shared<Texture>(std::move(picture), "halves");
  }
};

TEST_F(ScreenPictures, AreSoftened) {
  auto weights = ovo::GaussianBlurTexture::WeightsFor(150);
  EXPECT_NEAR(weights[0], 0.16822f, 1e-5);
  EXPECT_NEAR(weights[4], 0.04057f, 1e-5);
  // The first weight belongs to the middle pixel and counts once. The others are used on both
  // sides, so they count twice, and all together must make 1 or the picture would get darker or
  // brighter.
  EXPECT_NEAR(weights[0] + 2 * std::accumulate(weights.begin() + 1, weights.end(), 0.f), 1, 1e-5);
  // The last argument divides the size and the remainder is dropped: 301 by 100 becomes 100 by 33.
  ovo::GaussianBlurTexture blur(Halves(301, 100), 150, 1, 3);
  EXPECT_EQ(blur.BluredTexture()->Width(), 100);
  EXPECT_EQ(blur.BluredTexture()->Height(), 33);
  auto sprite = blur.GetSprite();
  auto at = [&](int x) { return sprite->texture->Pixels()->At(x, 16)[0]; };
  EXPECT_LT(at(10), 5);
  EXPECT_GT(at(90), 250);
  // The edge lies near column 50 of the small picture. Around it the grey has to climb steadily,
  // while columns 10 and 90 stay almost pure.
  EXPECT_TRUE(at(48) > 10 && at(48) < at(50) && at(50) < at(52) && at(52) < 250) << int(at(48)) << " " << int(at(50)) << " " << int(at(52));
  // Both values are held to a range: a blur of 5 is raised to 10, an offset of 20 is lowered to
  // 10.
  blur.SetBlur(5);
  blur.SetOffset(20);
  EXPECT_EQ(blur.Blur(), 10);
  EXPECT_EQ(blur.Offset(), 10);
}

TEST_F(ScreenPictures, BackgroundsCoverEveryScreen) {
  struct Case {
    PixelSize screen;
    bool fill;
  };
  for (auto [screen, fill] : {Case{{1136, 640}, false}, {{2400, 1080}, true}, {{2048, 1536}, true}}) {
    // The screen has to be chosen before the view is made and rendered. The picture keeps 1136 by
    // 640 on all three screens, and the blurred one behind it is switched on just for the two
    // shapes it does not fill.
    ScreenUtility::Use(ScreenModel(screen));
    auto root = Make(
      R"(<object name="Blurred"><RawImage/></object><object name="Picture"><RawImage/></object><CommonBackgroundView backgroundImage="Picture" blurBackground="Blurred"/>)");
    auto view = root->Get<CommonBackgroundView>();
    view->defaultImage = Sprite::Make(Halves(1136, 640));
    auto render = view->RenderAsync("");
    App::Frame(0.03);
    ASSERT_TRUE(render.IsDone());
    EXPECT_EQ(root->FindChild("Picture")->SizeDelta(), Vec2(1136, 640));
    EXPECT_EQ(root->FindChild("Blurred")->IsActive(), fill) << screen.x;
    if (fill) EXPECT_EQ(root->FindChild("Blurred")->SizeDelta(), Vec2(1491, 852));
    root->DestroyNow();
  }
  auto& changer = BackgroundChanger::Instance();
  Forget(changer.SetBackgroundAsync(BackgroundId::None, true));
  App::Frame(0.03);
  EXPECT_TRUE(changer.Host().FindBelow("Cover")->IsActive());
}

TEST_F(ScreenPictures, LaterOnesLieAboveInTheirLayer) {
  std::vector<Object*> made;
  for (int i = 0; i < 3; ++i)
    made.push_back(Layouts::CreateFromText("<template name=\"P\"><Canvas/><OrderInLayerSetter orderInLayer=\"Popup\"/></template>"));
  auto orders = [&] {
    std::string all;
    for (auto object : made)
      if (object) all += std::to_string(object->Get<Canvas>()->SortingOrder()) + " ";
    return all;
  };
  // Orders are given out from 2000 in the order of creation. When one goes, the later ones move
  // down and leave no gap.
  EXPECT_EQ(orders(), "2000 2001 2002 ");
  made[0]->DestroyNow();
  // The pointer must be cleared, because the lambda skips null but would follow a pointer to a
  // destroyed object.
  made[0] = nullptr;
  EXPECT_EQ(orders(), "2000 2001 ");

  auto slanted = Make("<object name=\"A\" size=\"50,100\"><Image/><ParallelogramMeshEffect angle=\"45\"/></object>")
                   ->GetBelow<ParallelogramMeshEffect>();
  DrawBuffer buffer;
  auto image = slanted->Get<Image>();
  image->Draw(buffer, {}, 1);
  // At 45 degrees the upper edge moves right by the whole height of 100, and the lower edge stays.
  // The left corners are then at -25 and -25 + 100 = 75, the upper right one at 25 + 100 = 125.
  slanted->Modify(buffer.VerticesFrom(0), *image);
  auto corners = buffer.VerticesFrom(0);
  EXPECT_NEAR(corners[0].position.x, -25, 0.01);
  EXPECT_NEAR(corners[1].position.x, 75, 0.01);
  EXPECT_NEAR(corners[2].position.x, 125, 0.01);

  auto raw = Make("<object name=\"A\" size=\"100,100\"><RawImage/></object>")->GetBelow<RawImage>();
  raw->SetTexture(Halves(200, 100));
  // The width is kept and the height follows the texture: 100 * 100 / 200 = 50.
  RawImageExtension::FixAspect(*raw);
  EXPECT_EQ(raw->Host().SizeDelta(), Vec2(100, 50));

  ColorMaster row;
  row.Key = "EpliveEventCpTitle";
  row.MainColor = "#ff0000";
  row.SubColor = "#0000ff";
  ColorMaster::Provide({row});
  auto text = Make("<object name=\"A\"><Text text=\"a\"/><Outline/></object>")->GetBelow<Text>();
  GraphicExtension::SetColor(*text, "EpliveEventCpTitle");
  // A key without a row changes nothing, so the colours of the known key stay: the main colour on
  // the text, the sub colour on its outline.
  GraphicExtension::SetColor(*text, "Nobody");
  EXPECT_EQ(text->GetColor(), Color::Hex(0xff0000));
  EXPECT_EQ(text->Get<Outline>()->GetColor(), Color::Hex(0x0000ff));
}

TEST_F(ScreenPictures, ListsOpenAndScreensDarken) {
  auto dropdown = Make("<use template=\"Menu/Dropdown\"/>")->GetBelow<Dropdown>();
  std::string log;
  dropdown->onValueChanged.Add([&](int value) { log += std::to_string(value); });
  DropdownExtension::SetOptionsByIdAndLabelList(*dropdown, {{12, "きらきら デイズ"}, {15, "ほしぞら"}, {20, "はるかぜ"}});
  EXPECT_EQ(DropdownExtension::GetSelectedOptionId(*dropdown), 12);
  DropdownExtension::SetSelectedOptionId(*dropdown, 20);
  // No option has the id 21, so the choice stays and no change is told. The log "21" is made of
  // two calls: index 2 from the line before, then index 1 from the tapped row.
  DropdownExtension::SetSelectedOptionId(*dropdown, 21);
  dropdown->Press();
  App::Frame(0.03);
  auto rows = dropdown->Host().FindBelow("Rows");
  auto second = rows->Children()[2];                     // behind the template
  auto at = Pointer::ToPixel(second->ToWorld(Vec3(second->Bounds().Center())), second);
  Pointer::Down(0, at);
  Pointer::Up(0, at);
  App::Frame(0.03);
  EXPECT_EQ(log, "21");
  EXPECT_EQ(dropdown->CaptionText(), "15 ほしぞら");
  EXPECT_FALSE(rows->IsActive());
  // Closing removes the rows that were made for the options and keeps the template.
  EXPECT_EQ(rows->Children().size(), 1u);
  EXPECT_EQ(DropdownExtension::getIdByCaption("17"), 17);
  // A caption counts as an id by the number it begins with, and -1 stands for none.
  EXPECT_EQ(DropdownExtension::getIdByCaption("はる 3"), -1);

  using Orrery::Common::FadeManager;
  auto& fade = FadeManager::Instance();
  fade.FadeStart(FadeManager::FadeStat::FadeOut);
  // Half a second is still inside the fade. At 1.2 seconds in all it has to be over and the cover
  // fully opaque.
  App::Play(0.5);
  EXPECT_EQ(fade.Stat(), FadeManager::FadeStat::Fading);
  fade.SetBlack();                                       // not while it fades
  App::Play(0.7);
  EXPECT_EQ(fade.Stat(), FadeManager::FadeStat::FadeOut);
  EXPECT_EQ(fade.GetBelow<Image>()->GetAlpha(), 1);
  fade.ShowProgress(true);
  fade.SetProgress(0.5f);
  EXPECT_EQ(fade.GetBelow<Text>()->GetText(), "50.00%");
  fade.FadeStart(FadeManager::FadeStat::FadeIn);
  App::Play(1.2);
  EXPECT_FALSE(fade.Host().IsActive());
  // The manager outlives a single test, so it is given back here and the next user starts with a
  // new one.
  FadeManager::Release();
}
