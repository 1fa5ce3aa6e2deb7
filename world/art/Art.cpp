/*
 * Names pictures and text files and gives each picture a painter, without painting yet. withAlbum
 * loads the cast, lets one function after another add its part to an Album, then passes the album
 * on: PaintWorld and BuildArt have it painted, PictureNames only reads the names. Painters run
 * later and on several threads, so they refer to the cast, which outlives them, and copy what
 * belongs to a loop or a temporary list. File names must differ across the whole album: nothing
 * checks them, and two painters would write to one file.
 */
#include "Art.h"

#include <fmt/format.h>
#include <map>

#include "Album.h"
#include "Auditions.h"
#include "Banners.h"
#include "Bosses.h"
#include "Comics.h"
#include "Dresses.h"
#include "Events.h"
#include "Handwriting.h"
#include "Jackets.h"
#include "Keepsakes.h"
#include "Lettering.h"
#include "LoginSheets.h"
#include "Marks.h"
#include "Ornaments.h"
#include "Parties.h"
#include "Posters.h"
#include "Shopfronts.h"
#include "engine/files/Table.h"
#include "units/ComboMaster.h"
#include "world/music/Notation.h"
#include "world/stage/Motions.h"
#include "world/stage/Puppets.h"
#include "world/stage/Sets.h"

namespace World {

using namespace Art;

namespace {

constexpr float largeCardDots = 1.25f;          // of the pictures that fill the whole screen

// The painters capture by reference because card, cast and idol are themselves references to what
// the cast holds. A plain local such as a number would be gone by the time they run and has to be
// copied instead.
void addCards(Album& album, const Cast& cast) {
  album.Add("card_m_00000.jpg", PaintCardBack);
  for (auto& card : cast.cards) {
    auto& idol = cast.Get(card.idol);
    auto name = [&](const char* kind) { return fmt::format("card_{}_{:05}.jpg", kind, card.id); };
    // One painting makes three files: the large card, the same scaled for the middle size, and the
    // face, which is saved only if the painting comes with a part.
    album.Add(name("l"), name("m"), name("chara_face"), [&] {
      // A named local, so that it lasts until PaintCard has returned.
      Canvas::Finer finer(largeCardDots);
      return PaintCard(card, cast);
    });
    album.Add(fmt::format("card_chara_{:05}.png", card.id), [&] { return PaintStandUp(card, idol)->Copy(); });
    // What follows is for Platinum and above, so a picture that all cards need has to be added
    // before this line.
    if (card.rarity < Rarity::Platinum) continue;
    album.Add(fmt::format("autograph_l_{:05}.png", card.id), [&] { return PaintCardAutograph(idol); });
    album.Add(fmt::format("leader_bonus_cutin_{:05}.png", card.id), [&] { return PaintLeaderCutIn(card, idol); });
  }
}

void addStockCards(Album& album, const Cast& cast) {
  // Everything is copied into the painters here, since id, name, color and glyph are parameters
  // that end with the call. The idol pointer may be copied too, as it leads into the cast; it is
  // null for cards that belong to nobody.
  auto add = [&](int id, std::string name, Color color, Glyph glyph, const Idol* idol) {
    album.Add(fmt::format("card_l_{:05}.jpg", id), fmt::format("card_m_{:05}.jpg", id), [=] {
      Canvas::Finer finer(largeCardDots);
      return PaintStockCard(name, color, glyph, idol);
    });
    album.Add(fmt::format("card_chara_{:05}.png", id), [=] { return PaintStockStandUp(color, glyph, idol); });
    album.Add(fmt::format("card_chara_face_{:05}.jpg", id), [=] { return PaintStockFace(color, glyph, idol); });
  };
  for (auto& card : cast.stock) add(card.id, card.name, card.color, card.glyph, nullptr);
  for (auto* idol : cast.Singers()) {
    // The same three pictures as for a stock card, under the number that StarCardOf gives the
    // singer. addStories uses that number again to tell where the face is.
    add(StarCardOf(idol->id), idol->FirstName() + "の一番星", idol->main, Glyph::Star, idol);
    // The card says whose star it is.
    album.Add(fmt::format("character_name_{:02}_11p.png", idol->id), [] { return Canvas(440, 120); });
  }
}

// Who is seen coming when a show begins, and which figures stand elsewhere in it.
void addFigures(Album& album, const Cast& cast) {
  // Builds the inside of a JSON list by hand. The comma goes before each entry but the first,
  // which is known by the text still being empty. Ending in 03 these are the bodies in stage
  // dress, by the numbering in addStories.
  std::string names;
  for (auto& idol : cast.idols) names += fmt::format("{}\"adv_chara_{:03}_03.png\"", names.empty() ? "" : ",", idol.id);
  // Doubled braces come out as single ones; only the {} inside the square brackets is filled in.
  album.AddText("gacha_chara_default.json",
    fmt::format(
      R"({{"Seed":12,"MinCharaPosX":250,"MaxCharaPosX":720,"MinCharaPosZ":0,"MaxCharaPosZ":2900,"GridColumn":4,"CharacterFileNameList":[{}]}})",
      names));
  // Two take the whole width: their faces are above their names, not beside them.
  std::string offsets;
  // Only cards whose idol has a twin get an entry; with none of them the list is written empty and
  // the JSON stays valid.
  for (auto& card : cast.cards)
    if (cast.Get(card.idol).twin)
      offsets += fmt::format(R"({}{{"CardId":{},"OffsetX":12,"OffsetY":90}})", offsets.empty() ? "" : ",", card.id);
  album.AddText("gacha_card_offset.json", fmt::format(R"({{"OffsetList":[{}]}})", offsets));
}

// Is called for an idol and again for her twin. The files are told apart by id alone, so a twin
// needs an id of her own.
void addFitting(Album& album, const Idol& idol) {
  // Small figures in two layers, a dress goes between them.
  for (auto [name, show] : {std::pair{"character_sd_{:02}_low.png", Pose::Show::Fitting}, {"character_sd_{:02}_high.png", Pose::Show::Head},
         {"dress_preview_0000_{:02}_1.png", Pose::Show::Clothes}})
    album.Add(fmt::format(fmt::runtime(name), idol.id), [&idol, show] { return PaintFitting(idol, show); });
}

// Goes through the singers for what shows one person, and through cast.idols for the download
// pictures. The text of arrangement grows by one line for each singer on the way and is added at
// the end, when it is complete.
void addPeople(Album& album, const Cast& cast) {
  std::string arrangement;
  for (auto* singer : cast.Singers()) {
    auto& idol = *singer;
    int id = idol.id;
    // Painted once under the first name and copied to the second.
    album.Add({fmt::format("mail_icon_{:03}.png", id), fmt::format("idol_character_{:03}.png", id)},
      [&] { return PaintFace(idol, 200, 200, Mood::Smile, true); });
    album.Add(fmt::format("mail_icon_{:03}_{:02}.png", id, idol.group), [&] { return PaintFace(idol, 160, 160, Mood::Laugh, true); });
    album.Add(fmt::format("aura_character_{:03}_face.png", id), [&] { return PaintFace(idol, 120, 120); });
    album.Add(fmt::format("honor_livejack_{}.png", id), [&] {           // on the title of who fought for her
      Canvas c(132, 132);
      // The disc has a radius of 64 and the clip below one of 57, which leaves a rim 7 wide around
      // the face. The face is 120 wide and drawn at 6, so its middle falls on 66, the middle of
      // the disc.
      c.Fill(Ellipse({66, 66}, 64, 64), Rgb(0xFFF2C0));
      auto clip = c.Clip(Ellipse({66, 66}, 57, 57));
      c.Draw(PaintFace(idol, 120, 120), {6, 6});
      return c;
    });
    album.Add(fmt::format("aura_character_{:03}_s.png", id), [&] { return PaintPoster(idol, 384, 474); });
    album.Add(fmt::format("aura_character_{:03}_l.png", id), [&] { return PaintWallpaper(idol, 960, 540); });
    album.Add(fmt::format("btn_chara_ep_{:03}.png", id), [&] {
      Canvas c = PaintBanner(idol, 420, 130);
      PaintWord(c, idol.FirstName(), {100, 82}, 48, {.edge = Tone(idol.main, -0.2f), .outer = Rgb(0xFFFFFF)}, 170);
      return c;
    });
    album.Add(fmt::format("livedialog_name_{:02}.png", id), [&] { return PaintName(idol, 300, 84, Tone(idol.main, -0.3f)); });
    album.Add(fmt::format("jack_character_{:03}_name.png", id), [&] { return PaintName(idol, 360, 100, Tone(idol.main, -0.3f)); });
    album.Add(fmt::format("pvp_live_3_bg_name_{:02}.png", id), [&] {
      Canvas c(520, 150);
      {
        // The clip cuts both ends aslant, 36 across over the height of 150. The braces around it
        // end it before the strokes are drawn, which lie partly outside that shape.
        auto ends = c.Clip({{36, 0}, {520, 0}, {484, 150}, {0, 150}});
        c.Draw(PaintSkillBase(520, 150, idol.main), {});
      }
      // Two strokes along the slanted ends, the left one low and the right one high. They go 25
      // across over a height of 104, the same slope as 36 over 150; whoever changes one should
      // change the other.
      for (float x : {3.f, 495.f}) c.Stroke({{x, x < 100 ? 142.f : 110.f}, {x + 25, x < 100 ? 38.f : 6.f}}, 5, Rgb(0xFFFFFF));
      c.Draw(PaintName(idol, 420, 110, Tone(idol.main, -0.25f)), {50, 20});
      return c;
    });
    for (int type = 1; type <= 5; type++) {
      // type is copied because the loop goes on counting before the painter runs, while idol can
      // stay a reference. The file for type 11 is the empty canvas from addStockCards.
      album.Add(fmt::format("character_name_{:02}_{:02}.png", id, type), [&, type] { return PaintName(idol, 440, 120, TypeColor(type)); });
      album.Add(
        fmt::format("character_name_{:02}_{:02}p.png", id, type), [&, type] { return PaintName(idol, 440, 120, TypeColor(type), true); });
    }
    album.Add(fmt::format("gacha_autograph_{:03}.png", id), [&] {
      Canvas c(680, 360);
      // Takes the English name up to the first space. Without a space, find returns npos and
      // substr keeps the whole name.
      PaintAutographInTime(c, idol.english.substr(0, idol.english.find(' ')), {20, 340}, {640, 320}, HandOf(idol));
      return c;
    });
    addFitting(album, idol);
    // The twin gets small figures only; the other pictures in this loop are made for the singer
    // herself.
    if (idol.twin) addFitting(album, *idol.twin);
    album.Add(fmt::format("character_sd_{:02}_happy.png", id), [&] { return PaintSticker(idol, 390, 510); });
    album.Add(fmt::format("character_sd_{:02}_sad.png", id), [&] { return PaintSadSticker(idol, 390, 510); });
    album.Add(fmt::format("character_sd_{:02}_writing.png", id), [&] { return PaintWriter(idol); });
    arrangement += fmt::format("{},0,0,100\n", id);
  }
  for (auto& idol : cast.idols)
    for (int i = 0; i < 5; i++) {
      // Five numbers in a row for each idol, counted from 0: idol 1 has 00 to 04 and idol 2 has 05
      // to 09. This needs ids that start at 1, and the factor 5 has to match the loop.
      album.Add(fmt::format("download_chara_{:02}.png", (idol.id - 1) * 5 + i), [&, i] {
        // The three lists are read at the same index, so a sixth picture needs an entry in each.
        // The last argument is 0 for the first three and then 1 and 2, which sets the later stage
        // pictures apart from the first: i = 3 is Stage, Heart, Shy and 1.
        const Outfit outfits[] = {Outfit::Stage, Outfit::Uniform, Outfit::Casual, Outfit::Stage, Outfit::Stage};
        const Stance stances[] = {idol.greet, Stance::Stand, Stance::Stand, Stance::Heart, Stance::Sing};
        const Mood moods[] = {Mood::Smile, Mood::Calm, Mood::Laugh, Mood::Shy, Mood::Sing};
        return PaintPortrait(idol, 600, 640, outfits[i], stances[i], moods[i], i < 3 ? 0 : i - 2);
      });
    }
  album.AddText("auraCharacterImageArrange.txt", arrangement);
}

// Open eyes that look aside, for whoever listens to somebody.
void addGlances(Album& album, const Idol& idol) {
  // The number in the name is that of the mood itself plus one, not the place in this list. It is
  // the number addStories gives to the face with the same mood, so moods can be added here in any
  // order.
  for (auto mood : {Mood::Calm, Mood::Smile, Mood::Angry, Mood::Sad, Mood::Surprised})
    for (bool isRight : {false, true})
      album.Add(fmt::format("adv_glance_{:03}_{}_{:02}.png", idol.id, isRight ? "right" : "left", (int)mood + 1),
        [&idol, mood, isRight] { return PaintStandingFace(idol, mood, isRight ? 0.85f : -0.85f); });
}

// Bodies are adv_chara_III_OO, O being the outfit (1 uniform, 2 casual, 3 stage, 4 lesson); faces add the mood's number, from 1.
void addStories(Album& album, const Cast& cast) {
  // Collects a line of name, x and y for each body and each stand-up of a card, all through this
  // function. Guides and outlines get none.
  std::string places;
  for (auto* singer : cast.Singers()) {
    auto& idol = *singer;
    // Counts the outfits while naming them, so the order of the list below fixes the numbers in
    // the file names. After the loop it is 4, and the faces use it to know how many bodies there
    // are.
    int number = 0;
    for (Outfit outfit : {Outfit::Uniform, Outfit::Casual, Outfit::Stage, Outfit::Lesson}) {
      // Idol 3 in Casual becomes 003_02, which serves both the line of places and the file name.
      auto name = fmt::format("{:03}_{:02}", idol.id, ++number);
      places += fmt::format("{},{},{}\n", name, StandingFace(idol).x, StandingFace(idol).y);
      album.Add("adv_chara_" + name + ".png", [&, outfit] { return PaintStanding(idol, {.outfit = outfit}); });
    }
    addGlances(album, idol);
    // Whatever she wears, her face is the same.
    for (auto& mood : Engine::EnumOf<Mood>().Items()) {
      // One face is painted for each mood and saved under a name for each outfit: for idol 3 and
      // mood value 0 these are adv_chara_003_01_01.png to adv_chara_003_04_01.png. Album paints
      // the first and copies it to the others.
      std::vector<std::string> names;
      for (int outfit = 1; outfit <= number; outfit++)
        names.push_back(fmt::format("adv_chara_{:03}_{:02}_{:02}.png", idol.id, outfit, mood.value + 1));
      album.Add(std::move(names), [&, value = (Mood)mood.value] { return PaintStandingFace(idol, value); });
    }
  }
  // Whoever keeps the player company on a screen of things greets her: some in shops and the like, everybody at lessons.
  auto addGuide = [&](const Idol& idol, const char* number, Outfit outfit) {
    album.Add(fmt::format("adv_chara_{:03}_{}-guide.png", idol.id, number),
      [&idol, outfit] { return PaintStanding(idol, {.stance = idol.greet, .outfit = outfit}); });
  };
  for (int id : {1, 2, 3, 4, 7, 11}) addGuide(cast.Get(id), "03", Outfit::Stage);
  for (auto* idol : cast.Singers()) addGuide(*idol, "04", Outfit::Lesson);
  for (auto& one : cast.others) {
    // The others have one body, in casual clothes, and it carries the number 02 that casual
    // clothes have for the singers.
    auto name = fmt::format("{:03}_02", one.id);
    places += fmt::format("{},{},{}\n", name, StandingFace(one).x, StandingFace(one).y);
    addGlances(album, one);
    // Whoever holds something stands in the pose for carrying it, and the thing itself is passed
    // on as prop; Glyph::None means empty hands.
    album.Add("adv_chara_" + name + ".png", [&] {
      return PaintStanding(
        one, {.stance = one.holds == Glyph::None ? Stance::Stand : Stance::Carry, .outfit = Outfit::Casual, .prop = one.holds});
    });
    for (auto& mood : Engine::EnumOf<Mood>().Items())
      album.Add(fmt::format("adv_chara_{}_{:02}.png", name, mood.value + 1),
        [&, value = (Mood)mood.value] { return PaintStandingFace(one, value); });
  }
  for (auto [name, keepsake] : {std::pair{"postcard", Keepsake::Postcard}, {"unfinished", Keepsake::Unfinished},
         {"returned", Keepsake::Returned}, {"photo", Keepsake::Photo}})
    album.Add(fmt::format("adv_item_{}.png", name), [&cast, keepsake] { return PaintKeepsake(cast, keepsake); });
  album.Add("adv_train.png", PaintPassingTrain);
  album.Add("adv_item_speaker.png", [] { return PaintSpeaker(2); });
  album.Add("adv_item_whisperer.png", [] { return PaintSpeakerOnSand(2); });
  // Writes where the face is on card_chara pictures. For twins a second line mirrors the first: a
  // face that starts 40 from the left edge ends 40 from the right edge in the line marked _2.
  auto addStandUp = [&](int card, const Idol& idol) {
    auto face = StandingFace(idol);
    places += fmt::format("card_chara_{:05},{},{}\n", card, face.x, face.y);
    // Twins stand on both sides of the middle.
    if (idol.twin) places += fmt::format("card_chara_{:05}_2,{},{}\n", card, standingWidth - face.x - face.width, face.y);
  };
  // Cards in cast.stock get no line: they have no idol whose face could be looked up. The star
  // cards come from the same function in addStockCards but do have one.
  for (auto& card : cast.cards) addStandUp(card.id, cast.Get(card.idol));
  for (auto* singer : cast.Singers()) addStandUp(StarCardOf(singer->id), *singer);
  // Has to stay below everything that adds to places, because AddText takes the text as it is now.
  // The same list goes out under two names.
  album.AddText("characterFacePosition.txt", places);
  album.AddText("builtInCharaFacePosition.txt", places);
  // Outlines that stand for players who do not show themselves.
  std::vector<std::vector<std::string>> names(cast.idols.size());
  // Deals the numbers out in turn, one to each idol and then from the start again. With twelve
  // idols, 22 and 39 come to the same one and are copies of one outline.
  size_t k = 0;
  for (int number :
    {22, 23, 24, 25, 27, 31, 32, 33, 35, 36, 37, 38, 39, 40, 158, 166, 167, 168, 169, 171, 173, 184, 187, 188, 196, 200, 201, 203, 213, 214,
      216, 218, 219, 220, 221, 224, 225, 226, 227, 228, 240, 263, 264, 265, 266, 273, 274, 276, 277, 286, 287, 288, 289, 296, 297})
    names[k++ % names.size()].push_back(fmt::format("adv_chara_{:03}_01.png", number));
  // Each list must hold at least one name, since Album::Add takes the first out of it; the 55
  // numbers above are enough for up to 55 idols. The stance goes round the values 1 to 5 and then
  // 0, so the sixth idol has 0.
  for (size_t i = 0; i < names.size(); i++)
    album.Add(std::move(names[i]), [&idol = cast.idols[i], stance = (Stance)((i + 1) % 6)] {
      return PaintPortrait(idol, standingWidth, standingHeight, Outfit::Stage, stance, Mood::Smile)
        .Silhouette(Lerp(idol.main, Rgb(0x6A6F98), 0.55f));
    });
}

void addPlaces(Album& album, const Cast& cast) {
  // These ids share the names bg_NNN.jpg with addIllustrations, so none of them may fall in the
  // five numbers that start at FirstIllustration.
  for (int id : Backgrounds()) {
    album.Add(fmt::format("bg_{:03}.jpg", id), [id] { return PaintBackground(id); });
    std::vector names{fmt::format("bg_{:03}_m.jpg", id)};
    if (id == 4) names.push_back("lesson_bg.jpg");               // where idols practise
    // Paints the place anew instead of blurring the file above, because painters run in no fixed
    // order and that file may not exist yet.
    album.Add(std::move(names), [id] { return OutOfFocus(PaintBackground(id)); });
  }
  struct Pattern {
    const char* name;
    uint32_t color;
  };
  // The first entry names the type and the others follow it. p is copied into the painter because
  // the list ends with the loop.
  for (auto p : {Pattern{"bg_01", 0xFF9CC0}, {"bg_02", 0x8FC4FF}, {"bg_03", 0xFFC98A}, {"bg_character_search", 0xB9A0F5}}) {
    album.Add(std::string(p.name) + ".jpg", [p] { return PaintCloth(Rgb(p.color)); });
  }
  album.Add("map_verge.png", PaintVerge);
  album.Add("map_slope.png", PaintSlope);
  album.Add("map_stage.png", PaintOpenStage);
  album.Add("bg_idol_top.jpg", [] { return OutOfFocus(PaintPlace(Place::DressingRoom, Rgb(0xFF8FB8))); });
  // Scenes with several people, as the credits show them.
  struct Scene {
    const char* name;
    std::vector<int> people;
    Place place;
    Outfit outfit;
  };
  for (auto& s :
    {Scene{"ss_scout_001_01", {1, 2, 3, 4}, Place::Cafe, Outfit::Casual},
      {"ss_scout_002_03", {5, 6, 7, 8}, Place::Rooftop, Outfit::Uniform}, {"ss_scout_003_01", {9, 10, 11, 12}, Place::Park, Outfit::Casual},
      {"ss_scout_004_01", {1, 5, 9}, Place::Classroom, Outfit::Uniform}, {"ss_scout_005_02", {2, 7}, Place::Seaside, Outfit::Casual},
      {"ss_scout_006_03", {11, 3, 12}, Place::Festival, Outfit::Festival}, {"ss_scout_007_02", {8, 12}, Place::Snow, Outfit::Winter},
      {"ss_scout_008_01", {4, 9, 8}, Place::Studio, Outfit::Lesson}, {"ss_scout_009_01", {6, 10}, Place::NightStreet, Outfit::Casual},
      {"ss_scout_010_01", {1, 2, 3, 4}, Place::Studio, Outfit::Lesson}, {"ss_legend_001", {1, 5, 9, 7, 3}, Place::Stage, Outfit::Stage}}) {
    // Copies the whole scene with its vector of people, as the list it comes from is gone when the
    // painter runs. The ids are turned into idols only then, through the cast.
    album.Add(std::string(s.name) + ".jpg", [&cast, s] {
      std::vector<const Idol*> people;
      for (int id : s.people) people.push_back(&cast.Get(id));
      Canvas::Finer coarse(0.75f);                 // they are shown as prints in an album
      // The first in the list lends the picture her colour, so a scene needs at least one person.
      return PaintGroup(1136, 640, people, s.place, people[0]->main, 1.06f, 0.42f, s.outfit, s.outfit == Outfit::Stage ? 1 : 0);
    });
  }
}

// Everybody has them, to decorate the home screen with.
void addIllustrations(Album& album, const Cast& cast) {
  struct Illustration {
    std::vector<int> people;
    Place place;
    Outfit outfit;
  };
  // Numbers follow the order of the list, counted up from FirstIllustration. A new one belongs at
  // the end, or those after it change their files.
  int id = FirstIllustration;
  for (auto& one : {Illustration{{1, 2, 3, 4}, Place::Seaside, Outfit::Casual}, {{5, 6, 7, 8}, Place::NightStreet, Outfit::Stage},
         {{9, 10, 11, 12}, Place::Dream, Outfit::Stage}, {{1, 5, 9, 11}, Place::Rooftop, Outfit::Uniform},
         {{7, 3, 12, 10}, Place::Festival, Outfit::Festival}})
    album.Add(fmt::format("bg_{:03}.jpg", id++), [&cast, one] {
      // The first of the people gives the colour here too, so the list must not be empty.
      std::vector<const Idol*> people;
      for (int who : one.people) people.push_back(&cast.Get(who));
      return PaintGroup(sceneWidth, sceneHeight, people, one.place, people.front()->main, 0.9f, 0.42f, one.outfit, 0, 0.66f);
    });
}

// The doors are named after the idol and not after the card, so an idol may have one birthday card
// at most; two would write to the same file.
void addParties(Album& album, const Cast& cast) {
  album.Add("gifthall_bg.jpg", PaintPartyHall);
  album.Add("gifthall_banner.jpg", [] { return PaintPartyBanner(440, 164); });
  // Where her birthday card was taken.
  for (auto& card : cast.cards)
    if (card.rarity == Rarity::Birthday)
      album.Add(fmt::format("gifthall_{:03}.jpg", card.idol), [&] { return PaintPartyDoor(cast.Get(card.idol), card.place, 400, 260); });
}

void addTitle(Album& album, const Cast& cast) {
  album.Add("logo.png", [] { return PaintLogo(760); });
  album.Add("logo_winter.png", PaintWinterLogo);
  album.Add("home_custom_preview_ui.png", PaintHomeFrame);
  for (auto& group : cast.groups) {
    // The ground and the people on it are two files. The people are a PNG, which can have
    // see-through parts, where a JPG cannot.
    album.Add(fmt::format("title_{:02}.jpg", group.id), [&] { return PaintPosterGround(group); });
    album.Add(fmt::format("title_{:02}_people.png", group.id), [&] { return PaintPosterPeople(cast, group); });
  }
}

void addMusic(Album& album, const Cast& cast, const std::filesystem::path& world) {
  for (auto& song : FindSongs(world / "music" / "songs")) {
    // The song is copied, because the list FindSongs returns lasts only as long as the loop; cast
    // is reached by reference.
    album.Add(fmt::format("music_{:04}_01_l.jpg", song.id), [&, song] { return PaintJacket(song, cast); });
    album.Add(fmt::format("M{:03}.jpg", song.id), [&, song] { return PaintSongPlace(song, cast); });
  }
  album.Add("music_random_l.jpg", PaintRandomJacket);
  album.Add("Coop.jpg", [] { return PaintPlace(Place::Stage, Rgb(0x6FC8FF)); });
  album.Add("event_vslive_general_bg.jpg", [] { return PaintPlace(Place::Cellar, Rgb(0xFF7A3D)); });
  for (auto& group : cast.groups) {
    album.Add(fmt::format("artist_visual_{:02}.png", group.id), [&] {
      // Groups take the places in turn: 1 has Sky, 2 NightStreet, 3 Dream, and a fourth would have
      // Sky again. Ids have to start at 1, as 0 would give an index below zero.
      const Place places[] = {Place::Sky, Place::NightStreet, Place::Dream};
      return PaintGroup(1136, 640, cast.Members(group.id), places[(group.id - 1) % 3], group.main, 1.1f, 0.42f);
    });
    album.Add(fmt::format("artist_logo_{:02}.png", group.id), [&] { return PaintGroupLogo(group); });
    album.Add(fmt::format("unit_cutin_{}.png", group.id), [&] { return PaintGroupCutIn(cast, group); });
  }
}

// What flashes up when cards of a side belong together; each side has its colours.
void addCombos(Album& album, const std::filesystem::path& world) {
  // The table is read into a list that ends with the loop, so the painters below take the name of
  // the combo along as a copy. Combo 7 makes combo_0007_01.png and combo_0007_02.png.
  for (auto& combo : Engine::ReadGrid<ComboMaster>(world / "tables" / "Combo.txt"))
    for (int side : {1, 2})
      album.Add(
        fmt::format("combo_{:04}_{:02}.png", combo.ComboId, side), [name = combo.ComboName, side] { return PaintCombo(name, side); });
}

void addMarks(Album& album) {
  for (int type = 1; type <= 11; type++) {
    // Types 6 to 10 get no icon of their own, but the loop below makes their marks with rarity all
    // the same.
    if (type <= 5 || type == 11) album.Add(fmt::format("battle_typeicon{:02}.png", type), [type] { return PaintTypeIcon(72, type); });
    // 11 types with 12 rarities, each plain and with a star, make 264 files.
    for (int rarity = 1; rarity <= 12; rarity++) {
      album.Add(fmt::format("icon_card_type_rarity_{:02}_{:02}.png", type, rarity), [=] { return PaintTypeRarity(type, rarity, false); });
      album.Add(
        fmt::format("icon_card_type_rarity_{:02}_{:02}_star.png", type, rarity), [=] { return PaintTypeRarity(type, rarity, true); });
    }
  }
  album.Add("icon_card_type_rarity_11_event.png", [] { return PaintTypeRarity(11, 5, false, true); });
  // Copying a Tab copies two pointers. That is enough for the painters because both lead to string
  // literals, which last as long as the program; a text put together at run time would need a
  // std::string.
  struct Tab {
    const char* name;
    const char* text;
  };
  for (bool active : {false, true}) {
    // Each tab below is made twice, and only this ending tells the two files apart.
    const char* end = active ? "_active.png" : ".png";
    for (auto t : {Tab{"mission_menu_00", "期間限定"}, {"mission_menu_01", "デイリー"}, {"mission_menu_02", "ウィークリー"},
           {"mission_menu_03", "通常"}, {"mission_menu_04", "イベント"}, {"mission_menu_05", "称号"}, {"mission_menu_06", "みんなで"},
           {"mission_menu_92", "レイド"}, {"mission_menu_999", "はじめて"}, {"prize_menu_01", "アイテム"}, {"prize_menu_02", "アイドル"},
           {"prize_menu_03", "おたのしみ"}, {"menu_cosshop_set", "セット"}, {"menu_cosshop_limited", "期間限定"},
           {"menu_cosshop_all", "すべて"}, {"menu_cosshop_tamsel", "サイダー日和"}, {"menu_cosshop_legend", "レジェンド"},
           {"menu_cosshop_rival1", "ノワールコメット"}, {"menu_cosshop_rival2", "お茶会"}, {"menu_cosshop_everyone", "みんなの"}})
      album.Add(std::string(t.name) + end, [=] { return PaintSideTab(t.text, Rgb(0xFF4B96), active); });
    for (auto t : {Tab{"item_menu_01", "回復"}, {"item_menu_05", "イベント"}, {"item_menu_99", "その他"}, {"chara_menu_01", "ユニット1"},
           {"chara_menu_02", "ユニット2"}, {"chara_menu_03", "ユニット3"}, {"chara_menu_04", "ユニット4"}, {"chara_menu_05", "ユニット5"},
           {"btn_search_ep_another", "ほかのお話"}, {"coin_menu_01", "コイン"}, {"coin_menu_02", "お届け便"}, {"coin_menu_03", "パス"}})
      album.Add(std::string(t.name) + end, [=] { return PaintTab(190, 64, t.text, Rgb(0xFF5A9D), active); });
  }
  for (auto t : {Tab{"challenge_mission_type_001.png", "チャレンジ"}, {"challenge_mission_type_002.png", "ボーナス"},
         {"challenge_mission_type_003.png", "みんなで"}})
    album.Add(t.name, [=] { return PaintTab(192, 60, t.text, Rgb(0xFF5A9D), true); });
  // Both lists are in the order of the types, 1 to 5, and read at type - 1. The painters copy the
  // arrays, which are locals of this function.
  const char* calls[] = {"歌声の号令", "笑顔の号令", "視線の号令", "演奏の号令", "足音の号令"};
  const char* cheers[] = {"歌声へのエール", "笑顔へのエール", "視線へのエール", "演奏へのエール", "足音へのエール"};
  for (int type = 1; type <= 5; type++) {
    // Calls have the numbers 1 to 5 and cheers 11 to 15, so type 2 makes 0002 and 0012. The 0006
    // after the loop is the one for everybody and has no type colour.
    album.Add(fmt::format("battle_leaderskill_{:04}.png", type), [=] { return PaintTab(320, 56, calls[type - 1], TypeColor(type), true); });
    album.Add(
      fmt::format("battle_leaderskill_{:04}.png", 10 + type), [=] { return PaintTab(320, 56, cheers[type - 1], TypeColor(type), true); });
  }
  album.Add("battle_leaderskill_0006.png", [] { return PaintTab(320, 56, "みんなの号令", Rgb(0xFF5A9D), true); });
}

void addThings(Album& album, const Cast& cast) {
  // Each item comes as a tile of 160 and as a bare glyph of 56 and of 120, all from the same glyph
  // and colour.
  for (auto& item : cast.items) {
    album.Add(fmt::format("item_{:04}.jpg", item.id), [=] { return PaintTile(160, item.glyph, item.color); });
    album.Add(fmt::format("item_{:04}_s.png", item.id), [=] { return PaintSmallGlyph(56, item.glyph, item.color); });
    album.Add(fmt::format("item_{:04}_bd.png", item.id), [=] { return PaintSmallGlyph(120, item.glyph, item.color); });
  }
  album.Add("total_rating_frame_flash.png", PaintRateFlash);
  for (int design = 1; design <= 5; design++) {
    album.Add(fmt::format("total_rating_frame_{:02}.png", design), [=] { return PaintRateFrame(design); });
    album.Add(fmt::format("total_rating_star_{:02}.png", design), [=] { return PaintRateStar(design); });
    album.Add(fmt::format("total_rating_info_{:02}.png", design), [=] { return PaintRateInfo(design); });
    // Five designs with one to three stars each make 15 bases.
    for (int stars = 1; stars <= 3; stars++)
      album.Add(fmt::format("total_rating_starbase_{:02}_{:02}.png", design, stars), [=] { return PaintRateStarBase(design, stars); });
  }
  // The last argument is true for ids from 10200 to 10299, since the division drops the last two
  // digits: 10234 / 100 is 102.
  for (auto& honor : cast.honors)
    album.Add(
      fmt::format("honor_{:05}.png", honor.id), [=] { return PaintHonor(honor.name, honor.color, honor.glyph, honor.id / 100 == 102); });
  struct Thing {
    const char* name;
    Glyph glyph;
    uint32_t color;
  };
  for (auto t :
    {Thing{"icon_default.jpg", Glyph::Gift, 0xFF7FA8}, {"icon_gold.jpg", Glyph::Coin, 0xF5B83A},
      {"icon_friend_point.jpg", Glyph::Heart, 0xFF7FA8}, {"icon_exp.jpg", Glyph::Star, 0x5FB8FF},
      {"icon_memory.jpg", Glyph::Picture, 0xA06FF0}, {"icon_event_point.jpg", Glyph::Flag, 0xFF8F4A},
      {"icon_coin.jpg", Glyph::Gem, 0xFF6FA8}, {"icon_cos_ticket.jpg", Glyph::DressTicket, 0xA06FF0},
      {"icon_raid_point.jpg", Glyph::Flame, 0xFF6A3C}, {"icon_episode.png", Glyph::Book, 0xFF9A5C},
      {"icon_honor.png", Glyph::Crown, 0xF5B83A}, {"icon_background.png", Glyph::Picture, 0x5FB8FF},
      {"icon_music.png", Glyph::Note, 0xFF6FA8}, {"icon_mail.png", Glyph::Letter, 0xFF7FA8}, {"icon_illust.png", Glyph::Picture, 0xFF8FB8},
      {"icon_charisma.png", Glyph::Bolt, 0x2FC892}, {"icon_try_point.png", Glyph::Microphone, 0xFF9440},
      {"icon_live_point.png", Glyph::Macaron, 0xFF9EC0}, {"icon_vivid_energy.png", Glyph::LightStick, 0xFF6FA8},
      {"icon_ep_recorder.png", Glyph::Book, 0x5FB8FF}, {"icon_guerrilla_point.png", Glyph::Flame, 0xA06FF0},
      {"icon_meteors_energy.png", Glyph::Star, 0x8E7FF0}, {"icon_melodic_energy.png", Glyph::Note, 0x5FD8FF},
      {"icon_melodic_energy_s.png", Glyph::Note, 0x5FD8FF}, {"gacha_menu_result.png", Glyph::Gift, 0xFF7FA8},
      {"icon_silver_sparkle.png", Glyph::Star, 0x8FA6C8}, {"icon_money.png", Glyph::Coin, 0xF5B83A}}) {
    std::string name = t.name;
    // The ending decides what is painted. A .jpg becomes a tile of 160 and also gets a small
    // glyph, so icon_gold.jpg brings icon_gold_s.png along. A .png is a glyph of 96 with nothing
    // beside it, which is why icon_melodic_energy_s.png stands in the list itself.
    bool tile = name.ends_with(".jpg");
    album.Add(name, [=] { return tile ? PaintTile(160, t.glyph, Rgb(t.color)) : PaintSmallGlyph(96, t.glyph, Rgb(t.color)); });
    if (tile) album.Add(name.substr(0, name.size() - 4) + "_s.png", [=] { return PaintSmallGlyph(56, t.glyph, Rgb(t.color)); });
  }
  // On the doors of the menus.
  for (auto t : {Thing{"heart", Glyph::Heart, 0xFF6FA8}, {"book", Glyph::Book, 0x4FA8F5}, {"shop", Glyph::Bag, 0xFF9440},
         {"audition", Glyph::Star, 0xFFC93C}, {"news", Glyph::Bell, 0xFFB938}, {"gift", Glyph::Gift, 0xFF7FA8},
         {"mission", Glyph::Flag, 0xFF6A5C}, {"player", Glyph::Person, 0xFF8FB0}, {"friends", Glyph::Friends, 0x6FB0F5},
         {"items", Glyph::Drink, 0xFFC04A}, {"dress", Glyph::Gown, 0xFF7FB8}, {"dresses", Glyph::Bag, 0xB07FF0},
         {"battle", Glyph::Bolt, 0xFFC23C}, {"map", Glyph::Map, 0x6FCB7A}, {"letter", Glyph::Letter, 0xFF7FA8},
         {"live", Glyph::Note, 0xFFD34A}})
    album.Add(fmt::format("menu_{}.png", t.name), [=] { return PaintSmallGlyph(144, t.glyph, Rgb(t.color)); });
  for (int grade = 1; grade <= 5; grade++) album.Add(fmt::format("coins_{}.png", grade), [=] { return PaintCoins(360, 272, grade); });
  for (int percent = 1; percent <= 5; percent++) {
    // The picture is the same for all five; the percentage is only in the file name, and the
    // painter captures nothing.
    album.Add(fmt::format("icon_aura_lv_bonus_atk_{:03}.png", percent), [] { return PaintSmallGlyph(96, Glyph::Flame, Rgb(0xFF6A3C)); });
    album.Add(fmt::format("icon_aura_lv_bonus_hp_{:03}.png", percent), [] { return PaintSmallGlyph(96, Glyph::Heart, Rgb(0xFF6F9E)); });
  }
  // What selling cards of each kind brings, and BP.
  for (int i = 1; auto [glyph, color] : {std::pair(Glyph::Medal, 0x8FA6C8), {Glyph::Medal, 0xF0B030}, {Glyph::Medal, 0xB48CF0},
                    {Glyph::Star, 0xFF9440}, {Glyph::Trophy, 0x5FB8FF}}) {
    album.Add(fmt::format("icon_user_point_{:03}.png", i), [=] { return PaintSmallGlyph(120, glyph, Rgb(color)); });
    // Moves i on to the next kind, so it has to remain the last use of i in the loop. The name
    // still gets the old value: 001 is followed by 001_s.
    album.Add(fmt::format("icon_user_point_{:03}_s.png", i++), [=] { return PaintSmallGlyph(56, glyph, Rgb(color)); });
  }
  for (int i = 1; i <= 12; i++) {
    Color color = Turn(Rgb(0xFF7FA8), i * 47.f);
    album.Add(fmt::format("icon_random_{:03}.png", i), [=] { return PaintTile(160, Glyph::Gift, color); });
    album.Add(fmt::format("ornament_{:04}.png", i), [=] { return PaintOrnament(i); });
  }
  // An event's gauge shows the sign of what its songs cost.
  const std::map<int, std::pair<Glyph, uint32_t>> costs = {{6, {Glyph::Microphone, 0xFF9440}}, {7, {Glyph::Map, 0x6FCB7A}},
    {10, {Glyph::Book, 0x5FB8FF}}, {12, {Glyph::LightStick, 0xFF6FA8}}, {13, {Glyph::Star, 0x8E7FF0}}, {14, {Glyph::Note, 0x5FD8FF}}};
  for (int event = 1; event <= 14; event++) {
    // Events without an entry show a flame: 1 to 5, 8, 9 and 11. The u at the end of the number
    // makes both sides of the conditional the same type of pair, without which it would not
    // compile.
    auto [glyph, color] = costs.contains(event) ? costs.at(event) : std::pair{Glyph::Flame, 0xFF8F4Au};
    album.Add(fmt::format("icon_event_cp_{:03}.png", event), [=] { return PaintSmallGlyph(72, glyph, Rgb(color)); });
  }
  AddDresses(album, cast);
  for (auto& idol : cast.idols) album.Add(fmt::format("login_bonus_{:03}_01.jpg", idol.id), [&] { return PaintLoginSheet(idol); });
  // Birthday sheets share the pattern of names with the sheets above and are set apart by adding
  // 100: idol 1 has 001 and 101. This holds as long as no idol has an id above 100.
  for (auto& idol : cast.idols) album.Add(fmt::format("login_bonus_{:03}_01.jpg", 100 + idol.id), [&] { return PaintBirthdaySheet(idol); });
  album.Add("login_bonus_tap_to_next.png", [] {
    Canvas c(300, 56);
    // The bar leaves 32 free at the left and right and 9 above and below, so it lies in the middle
    // of the canvas. Its last number, 19, is half its height of 38, and the text is placed at 150,
    // half the width.
    c.Fill(Box(32, 9, 236, 38, 19), Rgb(0x3A1C46, 0.62f));
    c.Text("タップして次へ", {150, 35}, 19, Rgb(0xFFFFFF), bold);
    return c;
  });
}

// Skeletons, their dresses and motions, and the timeline of every song.
void addStage(Album& album, const Cast& cast, const std::filesystem::path& world) {
  for (auto people : {&cast.idols, &cast.guests})
    for (auto& idol : *people) {
      album.Add(fmt::format("skeleton_{:02}.png", idol.id), [&] { return Stage::MakePuppet(idol); });
      album.Add(fmt::format("spine_{:02}.png", idol.id), [&] { return Stage::MakePuppet(idol, true); });
      // An idol's own dress has 0000 where the others have their id. A dress with the id 0 would
      // get the same file as the own dress of idol 1.
      auto own = fmt::format("skeleton_att_0000_{:02}", idol.id);
      album.Add(own + ".png", [&, own] { return Stage::MakeDress(own, idol, 0); });
    }
  for (auto& dress : cast.dresses) {
    auto name = fmt::format("skeleton_att_{:04}_01", dress.id);
    album.Add(name + ".png", [&, name] { return Stage::MakeDress(name, dress, dress.coloring); });
  }
  for (auto type : Stage::instruments) {
    // The value of the instrument names both the file that is read and those that are made, so
    // changing the order of the enum means renaming the files in stage/band.
    int number = static_cast<int>(type);
    album.AddText(
      fmt::format("spineMotion_inst_{}_0.json", number), Stage::MakeMotions(world / "stage" / "band" / fmt::format("{}.txt", number)));
    // A keyboard only stands and drums are both worn and standing; the other instruments are only
    // worn.
    if (type != Stage::Instrument::Keyboard)
      album.Add(fmt::format("spine_att_inst_{}_0.png", number), [type] { return Stage::MakeWornInstrument(type); });
    if (type == Stage::Instrument::Keyboard || type == Stage::Instrument::Drums)
      album.Add(fmt::format("spine_inst_{}_0.png", number), [type] { return Stage::MakeStandingInstrument(type); });
  }
  for (auto& song : FindSongs(world / "music" / "songs")) {
    // Read once here and used for the motions, the timeline and the choice of effect. The motions
    // come from one common file and are fitted to the pace of this song.
    auto score = ReadSong(world / "music" / "songs" / fmt::format("{:03}.song", song.id));
    album.AddText(
      fmt::format("skeletonMotion_M{:03}.json", song.id), Stage::MakeMotions(world / "stage" / "motions.txt", Stage::PaceOf(score)));
    album.AddText(fmt::format("M{:03}.json", song.id), Stage::MakeTimeline(score));
    album.Add(fmt::format("M{:03}_set.jpg", song.id), [song] { return Stage::PaintSet(song.id); });
    auto name = fmt::format("sabi_fx_m{:03}", song.id);
    // The effect is looked up by the song's artist but added under a name with the song's number,
    // so songs by one artist use the same source.
    album.AddText(name + ".and", Stage::ReadEffect(world, "chorus_" + score.About("artist"), name));
  }
  for (auto name : {"live_fx_001", "live_fx_002", "adv_flash", "adv_focus", "adv_swoon", "adv_waking", "adv_train", "adv_petals",
         "adv_snow", "adv_rain", "adv_memory"})
    album.AddText(name + std::string(".and"), Stage::ReadEffect(world, name, name));
  album.AddText("spineEevent.json", "{}");
}

// Hands the album with everything in it to `use`; the painters need the cast for as long as that lasts.
void withAlbum(const std::filesystem::path& world, const std::function<void(const Album&)>& use) {
  // Declared before the album, so it is destroyed after it. The painters hold references into its
  // lists, and nothing may be added to those once the first picture is in the album.
  Cast cast = LoadCast(world / "cast");
  Album album;
  // The order of these calls matters only where one relies on another: AddTwin looks among the
  // pictures added so far and throws if it finds none.
  addTitle(album, cast);
  addPlaces(album, cast);
  AddBattles(album, cast);
  addIllustrations(album, cast);
  AddRaid(album, world);
  addParties(album, cast);
  AddJack(album, cast);
  addCards(album, cast);
  addStockCards(album, cast);
  AddBanners(album, cast);
  AddShopfronts(album, cast);
  AddAuditions(album, cast);
  addFigures(album, cast);
  addMusic(album, cast, world);
  AddEvents(album, cast);
  addPeople(album, cast);
  addStories(album, cast);
  AddComics(album, cast, world);
  AddEpisodeEvent(album, cast, world);
  addMarks(album);
  addCombos(album, world);
  addThings(album, cast);
  addStage(album, cast, world);
  use(album);
}

}

void PaintWorld(const std::filesystem::path& world, const std::filesystem::path& folder, const std::string& only,
  const std::function<void(size_t, size_t)>& onPainted) {
  // The album lives only inside this call, so Paint has to finish here. An exception from a
  // painter passes through withAlbum to the caller.
  withAlbum(world, [&](auto& album) { album.Paint(folder, only, onPainted); });
}

std::vector<std::string> PictureNames(const std::filesystem::path& world) {
  std::vector<std::string> names;
  // Nothing is painted, though the cast is loaded and the album filled as usual. The names are
  // copied out before the album ends.
  withAlbum(world, [&](auto& album) { names = album.Names(); });
  return names;
}

void BuildArt(
  const std::filesystem::path& world, const std::filesystem::path& folder, const std::string& only, const std::filesystem::path& sheet) {
  withAlbum(world, [&](auto& album) {
    // Without a sheet the files go to folder and the number of pictures chosen is printed, not
    // counting twins and small ones. With a sheet only that one file is written, 10 cells of 190
    // across, so 1900 wide, and folder is left alone.
    if (sheet.empty()) fmt::print("{} pictures in {}\n", album.Paint(folder, only), folder.string());
    else if (!album.Sheet(only, 10, 190, 190).Save(sheet)) throw std::runtime_error("cannot write " + sheet.string());
  });
}

}
