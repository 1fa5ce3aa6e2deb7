// Scripts come from outside: what they need is known exactly, and what is wrong in one costs no more than itself.
#include "tests/support/AtClient.h"
#include "storage/crypt/Manager.h"
#include "storage/resources/ResourceManager.h"
#include "story/data/ScenarioMasters.h"
#include "story/script/AdvScript.h"

// Loads scripts from a download directory that each test fills itself, with the client's dialogs
// closed along the way.
struct StoryScript : AtClient {
  void Put(const std::string& name, std::string_view text) {
    Files::MakeDirectory(directory + "/download");
    // Only scripts are encrypted and stored under a converted name. Other files keep their name
    // and bytes, as the tests ask only whether they are there.
    auto isText = name.ends_with(".json");
    Files::Write(directory + "/download/" + (isText ? GameUtility::ConvertToNewEncFileName(name) : name),
      isText ? Orrery::Crypt::Manager::Encrypt(AsBytes(text), true, Orrery::Crypt::EncVersion::Ver2).value() : CopyBytes(AsBytes(text)));
  }
  // A script that cannot be loaded comes back empty, so callers can test the result as a bool.
  AdvScript Load(const std::string& name) { return Finish(AdvScriptJsonModel::CreateInstanceAsync(name)); }
};

TEST_F(StoryScript, KnowsEveryFileThatItNeeds) {
  // bgm_a is named twice but expected once. adv_shake and crowd need no file, whereas swoon and
  // rain do.
  Put("ab_12_3.json", R"({"Pages":[
    {"Sound":{"BgmFileName":"bgm_a","VoiceFileName":"v1"},"BackGround":{"FileName":"bg_1.jpg","CrossFadeToFileName":"bg_2.jpg"},
     "Charas":[null,{"FileName":"adv_chara_001_03_02"},{"FileName":"adv_chara_002_01"},{"FileName":"crowd"}]},
    {"Movie":{"FileName":"opening"},"Effect":{"Name":"adv_shake"},"Filter":{"Name":"rain"},"Item":{"FileName":"cake"},
     "Title":{"EpisodeNumberFileName":"n.png","EpisodeNameFileName":"t.png"}},
    {"InlineMovie":{"FileName":"dance","VideoVoiceFileName":"talk","BgmInfo":[{"BgmFileName":"bgm_b"},{"BgmFileName":"bgm_a"}]},
     "Effect":{"Name":"swoon"}}]})");
  Put("bgm_a.acb", "music");
  // Left over from its last showing.
  Put(ResourceManager::GetHashedMp4FileName("dance", true), "movie");
  auto script = Load("ab_12_3");
  ASSERT_TRUE(script);
  auto movie = [](auto name) { return ResourceManager::GetHashedMp4FileName(name, false); };
  // The order counts, because whole lists are compared. A figure with a third number, 001_03_02,
  // needs its base picture 001_03 as well; 002_01 needs only itself.
  std::vector<std::string> expected{"bgm_a.acb", "rain.and", "bgm_b.acb", "swoon.and", movie("opening"), movie("dance")};
  for (auto name : {"bg_1.jpg", "bg_2.jpg", "adv_chara_001_03_02.png", "adv_chara_001_03.png", "adv_chara_002_01.png", "t.png", "n.png",
         "cake.png", "talk.json"})
    expected.push_back(GameUtility::ConvertToNewEncFileName(name));
  EXPECT_EQ(script->ResourceFileNameList(), expected);
  auto missing = script->GetShortFileList(true);
  // 15 files are expected; two are here already and the voice sheet is added, which makes 14.
  EXPECT_EQ(missing.size(), expected.size() - 2 + 1) << "the music and the movie are here, the voices are not";
  EXPECT_EQ(missing.back(), "ab_12.acb");
  // The script lists four places, one of them null, and the page still has all 13.
  EXPECT_EQ(script->Pages[0].Charas.size(), 13u);
  EXPECT_EQ(script->Pages[2].PageIndex, 3);
}

TEST_F(StoryScript, IsPlayedAsFarAsItFits) {
  Put("odd.json", R"({"ScriptVersion":"new","Pages":[
    {"TextArea":{"Name":"PLAYER","Dialogue":"PLAYERだよ。\r\n"},"AutoMoveFrame":"soon","Charas":7},
    "no page",
    {"Choices":[{"Group":1,"Number":1,"Label":"はい"}],"Sound":{"Se":{"IsStopSe":[]}},"BackGround":{"FileName":"../../secret"}}]})");
  auto script = Load("odd");
  ASSERT_TRUE(script);
  // Even the entry that is no page keeps its place, so the numbers of the pages after it do not
  // shift.
  ASSERT_EQ(script->Pages.size(), 3u);
  auto& line = *script->Pages[0].TextArea;
  line.ReplaceGeneralManagerNameToUserName("みお");
  // The name is put in wherever PLAYER stands, in the speaker and inside the line, and the line
  // break at the end is gone.
  EXPECT_EQ(line.Name + line.Dialogue, "みおみおだよ。");
  EXPECT_EQ(script->Pages[2].Choices.size(), 1u);
  Put("no.json", "[1, 2");
  EXPECT_FALSE(Load("no"));
  EXPECT_FALSE(Load("missing"));
  // Loads that failed must give input back too.
  EXPECT_FALSE(InputBlocker::Instance().IsBlocking());
}

TEST_F(StoryScript, VoicesAreNamedAfterTheScript) {
  // The sheet drops the ending .json and a third part, so ab_12_3 shares ab_12 with its
  // neighbours, while cider_001 stays whole. Any other dot becomes an underscore.
  for (auto& [path, sheet, hasVoice] :
    std::vector<std::tuple<const char*, const char*, bool>>{{"ab_12_3", "ab_12", true}, {"cider_001.json", "cider_001", true},
      {"mail_5", "mail_5", false}, {"exepisode.x", "exepisode_x", false}, {"alone", "alone", true}, {"", "", true}}) {
    ScenarioMaster scenario;
    scenario.TxtPath = path;
    EXPECT_EQ(scenario.VoiceCueName(), sheet);
    EXPECT_EQ(scenario.IsVoiceScenario(), hasVoice) << path;
    // A scenario without voices has nothing to fetch and counts as downloaded. For the others no
    // file is here.
    EXPECT_EQ(scenario.IsDownloadedVoice(), !hasVoice) << path;
  }
}
