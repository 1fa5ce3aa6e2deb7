/*
 * Checks how the player's settings are written as JSON, brought up to date when read from the
 * device, and settled with the server's copy. Option turns into text and back, SaveManager holds
 * that text on the device, and SyncOptionUseCase sends it or compares it at login.
 * Option::Current() is shared by all of them, so the tests look at it and at the stored text
 * separately. A change has to reach the server before either of the two may take it over.
 */
#include "tests/support/AtClient.h"
#include "device/Device.h"
#include "device/options/SyncOptionUseCase.h"

using Orrery::Common::Utility::ToBase64Json;

// Gives the raw text as saved, so a test can tell a document that was rewritten from one that was
// merely read. Empty means nothing has been saved.
struct OptionDocument : AtClient {
  static std::string Stored() { return SaveManager::GetString(SaveKey::option, ""); }
};

// The text is compared with the server's copy at each login: every member in its place, numbers always written alike.
TEST_F(OptionDocument, IsWrittenTheSameWayForEver) {
  // The three live stages start out alike, so one text serves for all of them. It goes in as an
  // argument of the format, which is why its braces are single while those of the surrounding text
  // are doubled.
  auto live =
    R"({"Speed":10,"CalibrationExponential":0,"Displays":31,"Effects":23,"GuideLine":2,"Mirror":false,"NoteType":0,"NoteScale":10,)"
    R"("SkyAlpha":0.75,"Highlights":3,"PauseTap":0,"CoopLiveDisplays":63,"CoopLiveEffects":3,"CoopLiveFilterAlpha":0,"CoopLiveLaneAlpha":0.85,)"
    R"("SDColor":2,"PriorChara":false,"BGColor":0,"BGAlpha":0,"MVColor":1,"LaneAlpha":0.85,"Volume":0.5,"SEVolume":0.5,"TapSEVolume":0.5,)"
    R"("VoiceVolume":0.5,"TapSEType":0,"FullComboVoice":true})";
  auto expected = fmt::format(
    R"({{"Version":5,"Game":{{"TextSpeed":2,"AutoSell":3,"Orientation":0,"MaskColor":0,"AutoLockBorder":4,"IsConfirmAutoLive":true,)"
    R"("IsConfirmPracticeLive":true}},"Sound":{{"BgmVolume":0.5,"SEVolume":0.5,"VoiceVolume":0.5,"LiveStartVoice":true}},"LiveStage":{0},"LiveStageReplay":{0},)"
    R"("LiveStageAuto":{0},"Notification":{{"Recovery":true,"RaidRequest":0,"Greeting":true,"GachaChance":true,"LoginBonus":true}}}})",
    live);
  Option option;
  // The name is no part of the document: the expected text has no place for it, and a name that
  // slipped in would make every comparison with the server's copy fail.
  option.Game.UserName = "nobody reads this";
  EXPECT_EQ(Json::Stringify(option, {.unicodeEscapes = true}), expected);
  option.Save();
  EXPECT_EQ(Stored(), expected);
}

TEST_F(OptionDocument, OlderOnesAreBroughtUpToDate) {
  struct Case {
    const char* text;
    int autoSell, raid;
    bool greeting, loginBonus;
    int effects, autoEffects, speed, replaySpeed;
    bool isWritten;
  };
  // Each step of the version resets or copies certain members. From 0, AutoSell 2 becomes 0,
  // Effects 7 becomes 23, and the Speed of 3 is carried over to the replay. From 1, Effects 7 is
  // kept and reaches the auto stage too, but the notifications fall back to their defaults. From
  // 3, RaidRequest 2 and Greeting false survive and only LoginBonus is turned on again. A document
  // of version 5 is taken as it stands, so Speed 3 and 4 stay apart. Text that is cut off or has
  // the wrong types yields the defaults.
  for (auto& item :
    std::vector<Case>{
      {R"({"Version":0,"Game":{"AutoSell":2},"LiveStage":{"Effects":7,"Speed":3}})", 0, 0, true, true, 23, 23, 3, 3, true},
      {R"({"Version":1,"Game":{"AutoSell":2},"Notification":{"RaidRequest":2,"Greeting":false,"LoginBonus":false},"LiveStage":{"Effects":7}})",
        0, 0, true, true, 7, 7, 10, 10, true},
      {R"({"Version":3,"Game":{"AutoSell":2},"Notification":{"RaidRequest":2,"Greeting":false,"LoginBonus":false}})", 2, 2, false, true, 23,
        23, 10, 10, true},
      {R"({"Version":5,"Notification":{"LoginBonus":false},"LiveStage":{"Speed":3},"LiveStageReplay":{"Speed":4}})", 3, 0, true, false, 23,
        23, 3, 4, false},
      {R"({"Version":5,"Game":{"AutoSell":)", 3, 0, true, true, 23, 23, 10, 10, false},
      {R"({"Version":{},"Game":7})", 3, 0, true, true, 23, 23, 10, 10, false},
    }) {
    SCOPED_TRACE(item.text);
    SaveManager::SetString(SaveKey::option, item.text);
    auto option = Option::CreateOptionFromLocal();
    EXPECT_EQ(option.Version, 5);
    EXPECT_EQ(option.Game.AutoSell, item.autoSell);
    EXPECT_EQ(option.Notification.RaidRequest, item.raid);
    EXPECT_EQ(option.Notification.Greeting, item.greeting);
    EXPECT_EQ(option.Notification.LoginBonus, item.loginBonus);
    EXPECT_EQ(option.LiveStage.Effects, item.effects);
    EXPECT_EQ(option.LiveStageAuto.Effects, item.autoEffects);
    EXPECT_EQ(option.LiveStage.Speed, item.speed);
    EXPECT_EQ(option.LiveStageReplay.Speed, item.replaySpeed);
    // Only a document that was brought up to date is saved again. A current one and an unreadable
    // one both stay in the save exactly as they were.
    EXPECT_EQ(Stored() != item.text, item.isWritten);
    if (item.isWritten) EXPECT_EQ(Stored(), Json::Stringify(option, {.unicodeEscapes = true}));
  }
}

TEST_F(OptionDocument, ChangesOnceTheServerHasAcceptedIt) {
  auto edited = Option::Current().Clone();
  edited.Sound.BgmVolume = 0.25f;
  // The first attempt fails, and nothing may show it: neither the current option, nor the save,
  // nor the player's name. Changing them first would leave the device at odds with the server.
  server.faults.Add("option/result", Server::Fault::Status);
  EXPECT_FALSE(Finish(SyncOptionUseCase::SendOptionAsync(edited, "ほし")));
  EXPECT_EQ(Option::Current().Sound.BgmVolume, 0.5f);
  EXPECT_EQ(Stored(), "");
  EXPECT_EQ(Player::Instance().UserStatus.userName, "あなた");

  EXPECT_TRUE(Finish(SyncOptionUseCase::SendOptionAsync(edited)));
  // Without a name the request carries no userName at all, so that sending options alone cannot
  // touch the name.
  EXPECT_FALSE(requests.back().Find("userName"));
  EXPECT_EQ(Stored(), Json::Stringify(edited, {.unicodeEscapes = true}));
  // What is edited further stays the editor's own.
  edited.Sound.BgmVolume = 1;
  // The current option took a copy when it was accepted, so the later 1 is not seen there until it
  // has been sent as well.
  EXPECT_EQ(Option::Current().Sound.BgmVolume, 0.25f);
  EXPECT_TRUE(Finish(SyncOptionUseCase::SendOptionAsync(edited, "ほし")));
  EXPECT_EQ(Player::Instance().UserStatus.userName, "ほし");
  EXPECT_EQ(Option::Current().Sound.BgmVolume, 1);

  // Clearing the save has to drop the option held in memory too, or the next player would start
  // with a volume of 1.
  SaveManager::ClearForNewData();
  EXPECT_EQ(Option::Current().Sound.BgmVolume, 0.5f);
}

TEST_F(OptionDocument, LoginSettlesWhichCopyHolds) {
  Option louder, older;
  louder.Sound.BgmVolume = 1;
  louder.Game.Orientation = 2;
  // Differs from the defaults in nothing but its version, which is enough for the server's copy to
  // be passed over.
  older.Version = 4;
  auto lacking = Json::ParseAny(Json::Stringify(Option())).value();
  // Built from the parsed text because an Option would write all its members. Reading it fills the
  // empty Game with defaults, so it must count as equal although the texts differ.
  lacking.Set("Game", Json::Map{});
  struct Case {
    const char* name;
    std::string json;
    bool isSent, isTold;
    float volume;
  };
  // Three outcomes are possible. A copy that is absent, unreadable or of another version is
  // replaced by the device's, which is sent. An equal one causes neither a request nor a message.
  // A readable one that differs wins: its volume of 1 replaces the 0.5 of the device and the
  // player is told.
  for (auto& item : std::vector<Case>{
         {"none yet", "", true, false, 0.5f},
         {"no Base64", "&&&", true, false, 0.5f},
         {"no document", "AAAA", true, false, 0.5f},
         {"another version", ToBase64Json(older), true, false, 0.5f},
         {"the same", ToBase64Json(Option()), false, false, 0.5f},
         {"the same, from before some settings", ToBase64(AsBytes(Json::Stringify(lacking))), false, false, 0.5f},
         {"another one", ToBase64Json(louder), false, true, 1.f},
       }) {
    SCOPED_TRACE(item.name);
    // The case before may have left its option, requests or messages behind, and each of them is
    // checked below.
    Option::Current() = {};
    requests.clear();
    told.clear();
    account->Get<Server::SavedOptions>().json = item.json;
    // Begins with a value that no case expects, so LandscapeRight can only come from the hook,
    // when the Orientation 2 of the server's copy is applied.
    auto orientation = ScreenOrientation::AutoRotation;
    Hooks::orientScreen = [&](auto asked) { orientation = asked; };
    EXPECT_TRUE(Finish(SyncOptionUseCase::SyncAtLoginAsync()));
    EXPECT_EQ(requests.back().path == "option/result", item.isSent);
    EXPECT_EQ(WasTold("以前の設定"), item.isTold);
    EXPECT_EQ(Option::Current().Sound.BgmVolume, item.volume);
    EXPECT_EQ(orientation == ScreenOrientation::LandscapeRight, item.isTold);
    if (item.isTold) EXPECT_EQ(SoundManager::Instance().NormalBgmVolume(), 1);
  }
  // The hook refers to a local of the loop that is gone by now, so it has to be removed before
  // another login can call it.
  Hooks::orientScreen = nullptr;
  server.faults.Add("sync/option", Server::Fault::Status, 1, 500);
  // Asked again until there is an answer.
  EXPECT_TRUE(Finish(SyncOptionUseCase::SyncAtLoginAsync()));
}
