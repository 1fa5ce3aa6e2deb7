// Plays become scripts: each page tells all that is on the stage, answers lead apart and together again.
#include "world/build/Stories.h"
#include <fstream>
#include <gtest/gtest.h>

using namespace World;

// Plays are written as text in each test and go through a real file, because ReadStory takes a
// path. The cast is loaded anew for each test.
struct StoriesTest : testing::Test {
  Story Read(const std::string& play) {
    auto file = std::filesystem::temp_directory_path() / "pomoro_play.txt";
    // The stream is a temporary, closed at the end of this statement, so the whole play is on disk
    // before it is read. Every call overwrites the same file.
    std::ofstream(file) << play;
    return ReadStory("world", cast, file);
  }
  // Gives what follows the file's name in the message, so "….txt:2: こはる is not here" becomes "2:
  // こはる is not here". An empty result means that the play was read without an error.
  std::string ErrorOf(const std::string& play) {
    try {
      Read(play);
      return "";
    } catch (const std::runtime_error& error) {
      std::string text = error.what();
      return text.substr(text.find(".txt:") + 5);
    }
  }
  Cast cast = LoadCast("world/cast");
};

// The four spoken or told lines make the four pages; directions only change the stage for the page
// that comes next. The choice is the exception: it belongs to the line before it.
TEST_F(StoriesTest, APageTellsTheWholeStage) {
  auto story = Read(
    "place 008\nmusic bgm_adv_gentle\nsound door\nenter こはる uniform 6\nenter ねね casual 9\n"
    "こはる smile「いっせーのっ！」\nchoose 右 | 左\nif 1\nleave ねね\nねねは、もういない。\nif 2\nねね shy「ここ」\nall\nあなた「さあ」\n");
  auto& pages = story.script["Pages"];
  ASSERT_EQ(pages.Size(), 4u);
  EXPECT_EQ(pages[0]["BackGround"]["FileName"].Text(), "bg_008.jpg");
  // The picture's name holds idol, outfit and mood: 001, 01 for the uniform, 02 for the smile. ねね,
  // who was given no mood, has 01.
  EXPECT_EQ(pages[0]["Charas"][6]["FileName"].Text(), "adv_chara_001_01_02");
  EXPECT_TRUE(pages[0]["Charas"][6]["IsSpeaker"].Bool());
  EXPECT_EQ(pages[0]["Charas"][9]["FileName"].Text(), "adv_chara_012_02_01");
  EXPECT_EQ(pages[0]["Sound"]["Se"]["SeFileName"].Text(), "adv_door");
  EXPECT_EQ(pages[0]["Choices"][1]["Label"].Text(), "左");
  ASSERT_EQ(story.voices.size(), 1u);                       // she has said this before a microphone
  EXPECT_EQ(pages[0]["Sound"]["VoiceFileName"].Text(), story.voices[0].name);
  EXPECT_EQ(pages[1]["ChoiceGroup"]["Number"].Integer(), 1);
  // Who leaves is still listed on the next page, so that she can fade out there.
  EXPECT_EQ(pages[1]["Charas"][9]["FadeOutSpeed"].Integer(), 1);
  // The second answer starts from the stage as it was at the choice: ねね left only in the first.
  EXPECT_EQ(pages[2]["Charas"][9]["FileName"].Text(), "adv_chara_012_02-bashful_04");
  EXPECT_FALSE(pages[3].Has("ChoiceGroup"));
  EXPECT_EQ(pages[3]["TextArea"]["Name"].Text(), "PLAYER");
  // After "all" the stage is again the one from before the answers, so neither her leaving nor her
  // shyness is carried on.
  EXPECT_EQ(pages[3]["Charas"][9]["FileName"].Text(), "adv_chara_012_02_01");
  // Music lasts from page to page, while a sound belongs to one.
  EXPECT_EQ(pages[3]["Sound"]["BgmFileName"].Text(), "bgm_adv_gentle");
  EXPECT_FALSE(pages[3]["Sound"].Has("Se"));
  EXPECT_TRUE(story.files.contains("adv_chara_012_02.png"));
}

// Seven pages: title, pause, three lines, live and cinema. Those without words take up the
// directions before them just as lines do.
TEST_F(StoriesTest, DirectionsShapeTheirPages) {
  auto story = Read(
    "title 一 | 二\nplace 008 #8088c0\nfilter petals\nloop sea\nenter こはる uniform 6 shadow\nlook こはる shy\npause 60\nplace 008\n"
    "enter こはる uniform 6\nlook こはる rapt wave\n「いらっしゃい」\nfade 009\nitem postcard\n海。\nplace dark\nねね「……いる？」\nlive 3\ncinema opening\n");
  auto& pages = story.script["Pages"];
  ASSERT_EQ(pages.Size(), 7u);
  EXPECT_EQ(pages[6]["Movie"]["FileName"].Text(), "opening");
  EXPECT_EQ(story.subtitle, "二");
  EXPECT_EQ(pages[0]["BackGround"]["Color"].Text(), "#8088c0");               // the title lies in the same light
  EXPECT_EQ(pages[1]["AutoMoveFrame"].Integer(), 60);
  EXPECT_EQ(pages[1]["BackGround"]["Color"].Text(), "#8088c0");
  EXPECT_EQ(pages[1]["Charas"][6]["FileName"].Text(), "adv_chara_001_01-scratch_04");
  EXPECT_TRUE(pages[1]["Charas"][6]["IsShadow"].Bool());
  EXPECT_EQ(pages[2]["TextArea"]["Dialogue"].Text(), "「いらっしゃい」");
  // The mood gives the last number and the gesture the pose, here named separately; in the look
  // before, the mood brought a pose with it.
  EXPECT_EQ(pages[2]["Charas"][6]["FileName"].Text(), "adv_chara_001_01-wave_10");
  EXPECT_EQ(pages[2]["Filter"]["Name"].Text(), "adv_petals");                 // as long as we stay there
  EXPECT_FALSE(pages[2]["Charas"][6].Has("FadeInSpeed"));                     // she was there all the time
  EXPECT_EQ(pages[3]["BackGround"]["FileName"].Text(), "bg_008.jpg");
  EXPECT_EQ(pages[3]["BackGround"]["CrossFadeToFileName"].Text(), "bg_009.jpg");
  EXPECT_FALSE(pages[3].Has("Filter"));
  // The loop outlasts the change of place that ended the filter.
  EXPECT_EQ(pages[3]["Sound"]["Se"]["LoopSeFileName"].Text(), "adv_sea");
  // ねね never entered: in the dark a voice is enough, whereas in place 008 the same is a mistake.
  EXPECT_EQ(pages[4]["TextArea"]["Name"].Text(), "ねね");
  EXPECT_EQ(pages[5]["CommandModel"]["Command"].Text(), "LiveStage,3,1,1,20,0");
}

// The pose given on entering is kept for calm, gives way to the one that surprise brings, and
// comes back afterwards. Entering again without a pose takes it away.
TEST_F(StoriesTest, SheStandsAsSheEnteredUntilAMoodAsksForMore) {
  auto story =
    Read("place 008\nenter わかな casual 6 still\n風。\nわかな surprised「あ」\nわかな calm「……」\nenter わかな casual 6\n「さあ」\n");
  auto& pages = story.script["Pages"];
  ASSERT_EQ(pages.Size(), 4u);
  for (auto [page, picture] : {std::pair{0, "adv_chara_004_02-still_01"}, {1, "adv_chara_004_02-gasp_07"}, {2, "adv_chara_004_02-still_01"},
         {3, "adv_chara_004_02_01"}})
    EXPECT_EQ(pages[page]["Charas"][6]["FileName"].Text(), picture) << page;
}

// Only the first line gets a mouth of its own: it is sad and ends in "！". The same words without
// the mark, and a laugh with it, keep the mouth of the mood.
TEST_F(StoriesTest, GriefAndAngerAreShoutedWithoutASmile) {
  auto story = Read("place 008\nenter もか casual 6\nもか sad「やだよぉ！」\nもか sad「やだよぉ」\nもか laugh「やったぁ！」\n");
  auto& pages = story.script["Pages"];
  EXPECT_EQ(pages[0]["Charas"][6]["Mouth"].Integer(), static_cast<int>(Art::Mood::Shout) + 1);
  EXPECT_FALSE(pages[1]["Charas"][6].Has("Mouth"));
  EXPECT_FALSE(pages[2]["Charas"][6].Has("Mouth"));
}

// Lines count from 1 and include remarks, as the first play shows. Somebody named before she
// enters is reported at the line where she enters, since only there does it become a mistake.
TEST_F(StoriesTest, MistakesAreToldWithTheirLine) {
  for (auto [play, error] :
    {std::pair{"# a\nだれか「はい」", "2: nobody is called だれか"}, {"enter ねね casual 6\nこはる「はい」", "2: こはる is not here"},
      {"place 008\nこはる「はい」", "2: こはる is not here"},
      {"place 008\nねねが、いた。\nenter ねね casual 6", "3: ねね enters after she is told of"},
      {"enter こはる uniform 6\nこはる sleepy「はい」", "2: there is no mood sleepy"},
      {"enter こはる armour 6", "1: there is no outfit armour"}, {"enter こはる uniform 13", "1: 13 is no number from 0 to 12"},
      {"sound bang", "1: there is no sound bang"}, {"dance", "1: nothing is called dance"},
      {"choose a | b", "1: a choice follows a line and has two answers or more"}, {"あ\nchoose a | b\nif 3", "3: there is no such answer"}})
    EXPECT_EQ(ErrorOf(play), error) << play;
}
