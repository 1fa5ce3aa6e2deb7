/*
 * Writes small made-up characters into the download folder and checks how they look and move on
 * the captured window. Put encrypts each file under the name the loader looks for, and PutSheet
 * builds a picture with its atlas on top of it. The tests then create a layout, start the
 * asynchronous loading, run frames until it is done and compare pixels, so files have to be
 * written before anything asks for them. One test works on plain rectangles alone, and another
 * needs a folder from the environment and is skipped without it.
 */
#include "tests/support/AtClient.h"
#include "device/characters/LivingIdol.h"
#include "device/characters/SkeletonAnimationController.h"
#include "engine/draw/Picture.h"
#include "engine/files/Files.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/ResourceManager.h"

struct Characters : AtClient {
  // The first byte decides about packing: 0x89 opens every PNG file, and text never starts with it
  // here. Since data[0] is read unasked, data must hold at least one byte.
  void Put(const std::string& name, ByteView data) {          // texts are packed, pictures are not
    Files::MakeDirectory(directory + "/download");
    Files::Write(directory + "/download/" + GameUtility::ConvertToNewEncFileName(name),
      Orrery::Crypt::Manager::Encrypt(data, data[0] != 0x89, Orrery::Crypt::EncVersion::Ver2).value());
  }
  // A page of two squares beside each other.
  void PutSheet(const std::string& name, Color left, Color right, std::string_view first, std::string_view second) {
    // Two squares of 16 × 16 fill the page exactly, and the xy and size lines of the atlas below
    // repeat these numbers. Whoever changes one has to change the other.
    Picture page(32, 16);
    for (int y = 0; y < 16; ++y)
      for (int x = 0; x < 32; ++x) {
        auto& color = x < 16 ? left : right;
        // Colour parts run from 0 to 1 and become bytes by cutting off, so 1 gives 255. Alpha is
        // fixed at 255, whatever the Color says.
        const uint8_t pixel[] = {uint8_t(color.r * 255), uint8_t(color.g * 255), uint8_t(color.b * 255), 255};
        std::copy_n(pixel, 4, page.At(x, y));
      }
    Put(name + ".enc", EncodePng(page));
    // The atlas text starts with an empty line, then names its page and two regions: first at x 0,
    // second at x 16. The region names are what a skeleton's "path" refers to.
    Put(name + ".atlas.enc",
      AsBytes(
        fmt::format("\n{}.png\nsize: 32,16\n{}\n  xy: 0,0\n  size: 16,16\n  orig: 16,16\n{}\n  xy: 16,0\n  size: 16,16\n  orig: 16,16\n",
          name, first, second)));
  }
  // Takes a picture of the whole window for each call. y counts upwards, as the jump below shows:
  // a figure moved up by 100 is looked for at a greater y.
  std::array<int, 3> PixelAt(int x, int y) {
    auto picture = Drawing::Capture(program.GetWindow().Width(), program.GetWindow().Height());
    auto pixel = picture.At(x, y);
    return {pixel[0], pixel[1], pixel[2]};
  }
};

TEST_F(Characters, RegionsFollowTheirPage) {
  struct Case {
    PackedRect place;
    int side;
    int x, y, width, height;
  };
  // The place counts y from the bottom of the packed square, the region from its top. In the first
  // case the page's top lies at 64 - 0 - 32 = 32, so y 4 becomes 36; in the third it is 128 - 32 +
  // 4 = 100. In the last the page was packed at half size, so x is 32 + 10 / 2 = 37, y is 48 + 4 /
  // 2 = 50 and the size halves to 10 × 4.
  for (auto& [place, side, x, y, width, height] : std::vector<Case>{{{0, 0, 64, 32}, 64, 10, 36, 20, 8},
         {{0, 32, 64, 32}, 64, 10, 4, 20, 8}, {{64, 0, 64, 32}, 128, 74, 100, 20, 8}, {{32, 0, 32, 16}, 64, 37, 50, 10, 4}}) {
    AtlasRegion region{.name = "a", .pageWidth = 64, .pageHeight = 32, .x = 10, .y = 4, .width = 20, .height = 8};
    AtlasRegionExtension::ShiftData(region, place, side);
    EXPECT_EQ((std::array{region.x, region.y, region.width, region.height}), (std::array{x, y, width, height}));
    // Texture coordinates refer to the packed square and no longer to the page: in the first case
    // u is 10 / 64 and v2 is (36 + 8) / 64.
    EXPECT_FLOAT_EQ(region.u, float(x) / float(side));
    EXPECT_FLOAT_EQ(region.v2, float(y + height) / float(side));
  }
  EXPECT_EQ(SkeletonFileNames::Character(3, 1) + SkeletonFileNames::Character(12, 0), "spine_05spine_12");
  // With the same arguments 4 and 3, the motion's name ends in 1 while the other two keep the 3.
  EXPECT_EQ(SkeletonFileNames::Motion(4, 3) + SkeletonFileNames::Attachment(4, 3) + SkeletonFileNames::Instrument(4, 3),
    "spineMotion_inst_4_1.encspine_att_inst_4_3spine_inst_4_3");
}

// A head from the base, a dress from the part: red and blue as they should be.
TEST_F(Characters, AreMadeOfBaseAndParts) {
  // Both pages have a region called "dress", green in the base and blue in the part. A part that
  // looked up its picture in the base's page would therefore show green instead of blue.
  PutSheet("base", {1, 0, 0, 1}, {0, 1, 0, 1}, "head", "dress");
  PutSheet("part", {1, 1, 0, 1}, {0, 0, 1, 1}, "other", "dress");
  // Both skeletons have the slots head and dress, but the skin fills only the one given. The base
  // thus draws nothing for the dress and leaves it to the part. Doubled braces are fmt's way of
  // writing a single one.
  auto skeleton = [](auto slot, auto picture, int x) {
    return fmt::format(
      R"({{"bones":[{{"name":"root"}}],"slots":[{{"name":"head","bone":"root","attachment":"on"}},{{"name":"dress","bone":"root","attachment":"on"}}],)"
      R"("skins":{{"00":{{"{0}":{{"on":{{"path":"{1}","x":{2},"width":100,"height":100}}}}}}}}}})",
      slot, picture, x);
  };
  Put("base.json.enc", AsBytes(skeleton("head", "head", -100)));
  Put("part.json.enc", AsBytes(skeleton("dress", "dress", 100)));
  // The only key lifts the root by 100 from the start, and the event follows after a tenth of a
  // second.
  Put("motion.enc", AsBytes(R"({"jump":{"bones":{"root":{"translate":[{"x":0,"y":100}]}},"events":[{"time":0.1,"name":"step"}]}})"));
  Put("spineEevent.enc", AsBytes(R"({"step":{}})"));
  auto root = Layouts::CreateFromText(R"(<template name="T" anchor="stretch"><Canvas/></template>)");
  auto idol = Layouts::Create<SkeletonAnimationController>(SkeletonAnimationController::SkeletonTemplateName, root);
  // Nothing is loaded yet, so the motion has to be refused and not merely put off.
  EXPECT_FALSE(idol->SetAnim("jump", 0, true));
  Forget(idol->CreateFromResource("base", {"part"}, 100, "motion.enc"));
  // Loading takes an unknown number of frames; SetAnim is tried again each time until it accepts.
  // "none" is not among the motions of the file, so the figure stands in its unmoved pose for the
  // pixels below.
  EXPECT_TRUE(App::PlayUntil([&] { return idol->SetAnim("none", 0, true); }));
  App::Frame(0.03);
  int x = program.GetWindow().Width() / 2, y = program.GetWindow().Height() / 2;
  // The head is centred at -100 and 100 wide, so it covers -150 to -50; the dress covers 50 to 150
  // on the other side.
  EXPECT_EQ(PixelAt(x - 100, y), (std::array{255, 0, 0}));
  EXPECT_EQ(PixelAt(x + 100, y), (std::array{0, 0, 255}));
  std::string told;
  // The listener must be there before the motion starts, as the event comes early in it. The
  // motion does not loop, so "step" is expected exactly once.
  idol->Get<SkeletonAnimation>()->Event().Add([&](std::string event) { told += event; });
  idol->SetAnim("jump", 0, false);
  App::Play(0.5);
  EXPECT_EQ(told, "step");
  // After the jump the square covers 50 to 150 above the middle. 130 was outside it before, when
  // it reached only to 50.
  EXPECT_EQ(PixelAt(x + 100, y + 130), (std::array{0, 0, 255}));
  // 120 beats a minute is the tempo at which motions run at their own speed.
  idol->SetTimeScaleFromBPM(120);
  EXPECT_EQ(idol->Get<SkeletonAnimation>()->timeScale, 1);

  auto nobody = Layouts::Create<SkeletonAnimationController>(SkeletonAnimationController::SkeletonTemplateName, root);
  // None of the files for "missing" were written; the failed loading has to end in the visible
  // "Error" child.
  Forget(nobody->CreateFromResource("missing", {"part"}, 100));
  App::Play(0.5);
  EXPECT_TRUE(nobody->Host().FindChild("Error")->IsActive());
}

// Face number n is n × 20 bright; it lies in the middle of a blue picture.
TEST_F(Characters, ShowWhatTheyFeelAndBlink) {
  auto square = [&](const std::string& name, int size, std::array<uint8_t, 4> pixel) {
    Picture picture(size, size);
    for (int y = 0; y < size; ++y)
      for (int x = 0; x < size; ++x) std::ranges::copy(pixel, picture.At(x, y));
    Put(name + ".enc", EncodePng(picture));
  };
  square("card_chara_00101.png", 200, {0, 0, 255, 255});
  // The greatest brightness is 10 × 20 = 200, which still fits a byte, and each face can be told
  // by its red alone.
  for (uint8_t face = 1; face <= 10; ++face) square(fmt::format("adv_chara_001_01_{:02}.png", face), 100, {uint8_t(face * 20), 0, 0, 255});
  // The list is untidy on purpose: a line ending in \r\n, a name given twice and a line with too
  // few fields. The first entry for the card has to win: at 50,50 a face of 100 lies in the middle
  // of a picture of 200, covering 50 to each side of its centre.
  Put("characterFacePosition.txt.enc", AsBytes("001_01,1,2\ncard_chara_00101,50,50\r\ncard_chara_00101,0,0\nno,place\n"));
  auto root = Layouts::CreateFromText(R"(<template name="T" anchor="stretch"><Canvas/></template>)");
  auto make = [&](const char* file) {
    auto idol =
      Layouts::CreateFromText(R"(<template name="I" size="200,200"><RawImage/><LivingIdol/></template>)", root)->Get<LivingIdol>();
    auto& resources = ResourceManager::Instance();
    // The callback may come after make has gone on to App::Play, so it holds idol and file by
    // value.
    resources.LoadTexture("card_chara_00101.png", [=](TextureRef picture) { idol->SetPicture(picture, file, 1); });
    App::Play(0.5);
    return idol;
  };
  int x = program.GetWindow().Width() / 2, y = program.GetWindow().Height() / 2;
  auto stranger = make("card_chara_00999.png");
  EXPECT_EQ(PixelAt(x, y + 30), (std::array{0, 0, 255})) << "nobody knows where her face is";
  // Later idols are made at the same spot, so this one has to go before their pixels are read.
  stranger->Host().Destroy();

  auto idol = make("card_chara_00101.png");
  // The last line leaves face 2 on, that is a brightness of 40, and the check after the blink
  // relies on it.
  for (auto& [line, face] : std::vector<std::pair<std::string, int>>{
         {"燃えてきたーっ！", 5}, {"……うん。", 1}, {"えへへ、みーつけたっ。", 3}, {"お茶にしよう。", 2}}) {
    idol->Speak(line);
    App::Frame(0.01);
    EXPECT_EQ(PixelAt(x, y - 40)[0], face * 20) << line;
  }
  EXPECT_EQ(PixelAt(x, y + 80), (std::array{0, 0, 255}));
  // Closed eyes come from face 10, hence 200. They cover only the upper part: 30 above the middle
  // changes, while 40 below it still shows the face of the last line.
  EXPECT_TRUE(App::PlayUntil([&] { return PixelAt(x, y + 30)[0] == 200; })) << "she never blinks";
  EXPECT_EQ(PixelAt(x, y - 40)[0], 40) << "with her eyes alone";

  auto eyes = [](auto& idol) { return idol->template Get<RawImage>()->GetMaterial()->GetTexture("_Eyes"); };
  // Read while the eyes are known to be closed, before another frame opens them. The loop below
  // recognises a blink by this very texture.
  auto shut = eyes(idol);
  std::vector<Ref<LivingIdol>> group{idol};
  while (group.size() < 8) group.push_back(make("card_chara_00101.png"));
  std::set<const void*> blinked;
  // 750 frames make 25 seconds, in which each of the eight has to blink at least once and no two
  // in the same frame. The set holds addresses, so repeated blinks of one idol count once.
  for (int frame = 0; frame < 30 * 25; ++frame) {
    App::Frame(1 / 30.);
    int together = 0;
    for (auto& one : group)
      if (eyes(one) == shut) blinked.insert(&*one), ++together;
    ASSERT_LE(together, 1) << "they blink together";
  }
  EXPECT_EQ(blinked.size(), group.size());
}

// In a band she has her instrument's motions, something in her hands, and something before her that follows.
TEST_F(Characters, PlayInstruments) {
  // The drums bring both an attached part and an additional one, the microphone neither. That is
  // why two figures are expected for type 4 and one for type 5.
  InstrumentMaster::Provide({{.Type = 4, .Name = "drums", .AttachPart = 1, .AdditionalPart = 1}, {.Type = 5, .Name = "microphone"}});
  PutSheet("spine_03", {1, 0, 0, 1}, {0, 1, 0, 1}, "head", "dress");
  PutSheet("dress", {1, 1, 0, 1}, {0, 0, 1, 1}, "other", "dress");
  PutSheet("spine_att_inst_4_0", {1, 1, 1, 1}, {1, 1, 1, 1}, "a", "b");
  PutSheet("spine_inst_4_0", {1, 1, 0, 1}, {1, 1, 0, 1}, "drums", "b");
  auto skeleton = [](auto picture, int x) {
    return fmt::format(
      R"({{"bones":[{{"name":"root"}}],"slots":[{{"name":"{0}","bone":"root","attachment":"on"}}],"skins":{{"00":{{"{0}":{{"on":{{"path":"{0}","x":{1},"width":100,"height":100}}}}}}}},"animations":{{"hit":{{}}}}}})",
      picture, x);
  };
  for (auto [name, picture, x] :
    {std::tuple("spine_03", "head", -100), {"dress", "dress", 100}, {"spine_att_inst_4_0", "b", 0}, {"spine_inst_4_0", "drums", 0}})
    Put(name + std::string(".json.enc"), AsBytes(skeleton(picture, x)));
  for (int type : {4, 5})
    Put(fmt::format("spineMotion_inst_{}_0.enc", type), AsBytes(R"({"hit":{"bones":{"root":{"translate":[{"x":0,"y":0}]}}}})"));
  auto root = Layouts::CreateFromText(R"(<template name="T" anchor="stretch"><Canvas/></template>)");
  CharacterClientMaster drummer;
  drummer.CharacterId = 3;
  drummer.InstrumentType = 4;
  // Asked for 0, she takes the instrument of her own master data, 4; asked for 5, that goes before
  // it.
  for (auto [asked, type, parts] : {std::tuple(0, 4, 2), {5, 5, 1}}) {
    auto idol = Layouts::Create<SkeletonAnimationController>(SkeletonAnimationController::SkeletonTemplateName, root);
    Forget(idol->CreateWithInstrument(drummer, "dress", 100, asked));
    EXPECT_TRUE(App::PlayUntil([&] { return idol->SetAnim("hit", 0, true); })) << asked;
    EXPECT_EQ(idol->InstrumentType, type);
    auto figures = idol->GetAllBelow<SkeletonAnimation>();
    EXPECT_EQ(std::ssize(figures), parts);
    idol->SetLayer(2100);
    // Figures are stacked from the given layer upwards, 2100 and then 2101 for the drums. Each has
    // to play "hit", though SetAnim was called only once on the controller.
    for (int layer = 2100; auto figure : figures) {
      EXPECT_EQ(figure->sortingOrder, layer++);
      EXPECT_EQ(figure->Playing(), "hit");
    }
  }
}

// To be looked at: TEST_WORLD names the folder where the world builder leaves its pictures.
TEST_F(Characters, OfTheSampleWorld) {
  auto world = std::getenv("TEST_WORLD");
  if (!world) GTEST_SKIP();
  // The folder holds plain files; Put encrypts them here and gives them the endings the loader
  // expects.
  for (std::string name : {"skeleton_01", "skeleton_att_0000_01", "skeleton_05", "skeleton_att_0000_05"})
    for (auto [from, to] : {std::pair(".png", ".enc"), {".atlas", ".atlas.enc"}, {".json", ".json.enc"}})
      Put(name + to, AsBytes(Files::ReadText(world + ("/" + name) + from).value()));
  Put("skeletonMotion_M001.enc", AsBytes(Files::ReadText(world + std::string("/skeletonMotion_M001.json")).value()));
  auto root = Layouts::CreateFromText(R"(<template name="T" anchor="stretch"><Canvas/><use template="Skin/Backdrop"/></template>)");
  for (int id : {1, 5}) {
    auto idol = Layouts::Create<SkeletonAnimationController>(SkeletonAnimationController::SkeletonTemplateName, root);
    idol->Host().SetAnchoredPosition(Vec2{id == 1 ? -200.f : 200.f, -160});
    Forget(idol->CreateFromResource(
      fmt::format("skeleton_{:02}", id), {fmt::format("skeleton_att_0000_{:02}", id)}, 120, "skeletonMotion_M001.enc"));
    EXPECT_TRUE(App::PlayUntil([&] { return idol->SetAnim(id == 1 ? "wave" : "heart", 0, true); }));
  }
  App::Play(0.8);
  // Nothing compares this picture. The test fails only if a file is missing or a motion does not
  // start.
  Shot("characters");
}
