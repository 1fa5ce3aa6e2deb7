/*
 * Opens the option screen as a player would, changes rows and checks what is shown, heard and
 * saved. Edits go into a copy held by the screen, and Option::Current changes only after the
 * server has accepted a save. Open has to come first, for it finds the manager through which Row
 * reaches the single rows; Settle waits until input is free again after taps that start something
 * longer. The last test does the same for the popups.
 */
#include "tests/support/AtClient.h"
#include "cards/CharacterVoice.h"
#include "device/options/OptionManager.h"
#include "device/options/Hooks.h"
#include "foundation/InputFieldEvent.h"

struct OptionScreen : AtClient {
  OptionScreen() { CharacterVoiceMaster::Provide({}); }
  // The forced reload lets a test open the screen again while it is already there. manager is
  // looked up anew each time, as the old one belongs to the scene that was left.
  void Open(std::shared_ptr<OptionLoadParameter> parameter = {}) {
    SceneManager::Instance().LoadScene(Scene::Option, parameter, {.forceReload = true});
    ASSERT_TRUE(App::PlayUntil([] { return !SceneManager::Instance().IsLoadingScene() && !InputBlocker::Instance().IsBlocking(); }));
    App::Play(1);
    manager = ObjectWorld::Find<OptionManager>();
    ASSERT_TRUE(manager);
  }
  static TabListMenu& Tabs() { return *ObjectWorld::Find<TabListMenu>(); }
  void Choose(OptionCategory category) {
    // The category's number is the index of its tab, so the enum and the tabs must keep the same
    // order.
    ObjectWorld::Find<OptionScene>()->Activate(*Tabs().Nodes[static_cast<size_t>(category)]);
    App::Play(0.6);
  }
  // Dereferences without asking, so the row must exist below the manager that was found last.
  template<class T> T& Row(std::string_view name) { return *manager->Host().FindBelow(name)->Get<T>(); }
  bool CanSave() { return ObjectWorld::FindObject("Save")->Get<Button>()->IsInteractable(); }
  void Settle() {
    ASSERT_TRUE(App::PlayUntil([] { return !InputBlocker::Instance().IsBlocking(); }));
    App::Play(0.5);
  }
  Ref<OptionManager> manager;
};

TEST_F(OptionScreen, EditsACopyAndSavesIt) {
  Open(std::make_shared<OptionLoadParameter>());
  EXPECT_EQ(std::ranges::count_if(Tabs().Nodes, [](auto& node) { return node->Host().IsActive(); }), 6);
  EXPECT_FALSE(CanSave());
  Shot("option-game");
  Walks::Tap(program, "TextSpeed/A");
  EXPECT_TRUE(CanSave());
  EXPECT_EQ(Option::Current().Game.TextSpeed, 2);

  // The recommended way of selling is asked for; No keeps what was chosen.
  auto& sell = Row<OptionAutoSellButton>("AutoSell");
  Tap("AutoSell/B");
  // B has the value 1 and D the value 3. D takes effect only after Yes, the first button of the
  // dialog; after No the row still has B's 1.
  for (auto [answer, chosen] : {std::pair("No", 1), {"Yes", 3}}) {
    Tap("AutoSell/D");
    Settle();
    Shot("option-sell");
    auto buttons = ObjectWorld::Find<DevuPopup>()->GetAllBelow<Button>();
    buttons.at(std::string_view(answer) == "Yes" ? 0 : 1)->Press();
    Settle();
    EXPECT_EQ(sell.Value(), chosen) << answer;
  }
  auto& lock = Row<OptionItemAutoCardLock>("AutoLock");
  EXPECT_TRUE(Walks::Shows("ゴールド以上"));
  lock.SetValue(0);
  EXPECT_TRUE(Walks::Shows("すべてのカード"));
  // 20 lies beyond the last step. The row shows OFF, and what is saved further down is 12.
  lock.SetValue(20);
  EXPECT_TRUE(Walks::Shows("OFF"));

  // The first save fails, and the edits must survive it: Save stays usable, and after the dialog
  // is closed a second tap succeeds.
  server.faults.Add("option/result", Server::Fault::Status);
  Tap("Save");
  Settle();
  EXPECT_TRUE(CanSave());
  ObjectWorld::Find<DevuPopup>()->GetBelow<Button>()->Press();
  Settle();
  Tap("Save");
  Settle();
  EXPECT_FALSE(CanSave());
  // The name was not edited, so it must not be sent along.
  EXPECT_FALSE(requests.back().Find("userName"));
  EXPECT_EQ(Option::Current().Game.TextSpeed, 0);
  EXPECT_EQ(Option::Current().Game.AutoLockBorder, 12);

  Tap("Change");
  Settle();
  App::Play(0.5);
  Shot("option-name");
  auto field = ObjectWorld::Find<InputFieldEvent>();
  ASSERT_TRUE(field);
  // The popup's button only puts the name into the edited copy; the player's own name follows with
  // Save.
  field->UpdateText("ほし");
  Tap("Button");
  Settle();
  Tap("Save");
  Settle();
  EXPECT_EQ(Player::Instance().UserStatus.userName, "ほし");
}

TEST_F(OptionScreen, VolumesAreHeardAtOnceAndTakenBack) {
  auto& sound = SoundManager::Instance();
  Open(std::make_shared<OptionLoadParameter>(OptionCategory::Sound));
  Row<OptionItemVolume>("Bgm").SetValue(0.2f);
  EXPECT_FLOAT_EQ(sound.BgmVolume(), 0.2f);
  Shot("option-sound");
  // Leaving the page brings back the saved 0.5 for the ear, but the edit is kept: on return 0.2 is
  // heard again.
  Choose(OptionCategory::LiveStageAuto);
  EXPECT_FLOAT_EQ(sound.BgmVolume(), 0.5f);
  Choose(OptionCategory::Sound);
  EXPECT_FLOAT_EQ(sound.BgmVolume(), 0.2f);
  Tap("ResetAll");
  EXPECT_FLOAT_EQ(sound.BgmVolume(), 0.5f);
  manager->SetIsChanged(false);
  Tap("ResetAll");                               // also when nothing differs
  EXPECT_TRUE(CanSave());
  Row<OptionItemVolume>("Bgm").SetValue(0);
  SceneManager::Instance().BackTo(Scene::Home);
  // The screen goes away with an unsaved volume of 0, and the saved one has to come back with its
  // end.
  manager->Host().Destroy();
  App::Play(0.1);
  EXPECT_FLOAT_EQ(sound.BgmVolume(), 0.5f);
}

// What each kind of row makes of what it is given and of a tap.
TEST_F(OptionScreen, RowsKeepTheirLimits) {
  // The value "5" gives the tap sounds 0 to 4. The row goes round at both ends: -1 becomes 4 and 5
  // becomes 0.
  SystemConfigMaster::Provide({{.Type = 6, .Id = 6, .Value = "5"}});
  int heard = 0;
  Hooks::playSE = [&](std::string_view) { ++heard; };
  Open(std::make_shared<OptionLoadParameter>(OptionCategory::LiveStage));
  auto& flags = Row<OptionItemFlags>("Effects");
  EXPECT_EQ(flags.Value(), 23);
  // Values set from code are not taps, so no sound may be heard.
  flags.SetValue(8);
  EXPECT_EQ(flags.Value(), 8);
  EXPECT_EQ(heard, 0);
  auto& speed = Row<OptionItemPlusMinus>("Speed");
  speed.SetValue(1000);
  // Whatever the upper limit is, 1000 is cut down to it. A tap on Plus there changes nothing, yet
  // it still counts as an edit and allows saving.
  int most = speed.Value();
  manager->SetIsChanged(false);
  Tap("Speed/Plus");
  EXPECT_EQ(speed.Value(), most);
  EXPECT_TRUE(CanSave());
  Tap("Speed/Reset");
  EXPECT_EQ(speed.Value(), 10);
  auto& guide = Row<OptionItemToggleButton>("GuideLine");
  // Beyond the last choice the row stays at the last, 2, and does not go round.
  guide.SetValue(77);
  EXPECT_EQ(guide.Value(), 2);
  Tap("Calibration/Plus");
  EXPECT_TRUE(Walks::Shows("+0.1"));
  auto& sounds = Row<OptionItemSeType>("TapSeType");
  sounds.SetValue(-1);
  EXPECT_EQ(sounds.Value(), 4);
  sounds.SetValue(5);
  EXPECT_EQ(sounds.Value(), 0);
  // Without the table's entry there is nothing to choose from, and even a stored 3 falls back to
  // 0.
  SystemConfigMaster::Provide({});
  sounds.Initialize(3);
  EXPECT_EQ(sounds.Value(), 0);
}

TEST_F(OptionScreen, ComesBackAsItWasAfterATestLive) {
  auto parameter = std::make_shared<OptionLoadParameter>(OptionCategory::LiveStage, [] {}, OpenEventType::None, "song", false);
  // Stands in for the test live: it only prepares the way back, and no live is started.
  Hooks::openTestLive = [](OptionManager& options, LiveStageOption&) { options.SetSceneBackAction(); };
  // Three skins, the middle one hidden. Those left are numbered anew, so "タイプ2" appears and "タイプ3"
  // does not.
  Hooks::noteSkins = [] { return std::vector<Hooks::NoteSkin>{{}, {.hideInOption = true}, {}}; };
  Open(parameter);
  EXPECT_FALSE(Tabs().Nodes[3]->Host().IsActive());
  Shot("option-live");
  Row<OptionItemPlusMinus>("Speed").SetValue(15);
  EXPECT_TRUE(Walks::Shows("タイプ2"));
  EXPECT_FALSE(Walks::Shows("タイプ3"));
  Tap("TestLive");
  auto scroll = manager->Host().GetBelow<ScrollView>();
  scroll->SetNormalizedPosition({0, 0});
  Tap("ModeTab");                                // each page begins at its top
  App::Play(0.5);
  EXPECT_FLOAT_EQ(scroll->NormalizedPosition().y, 1);
  Shot("option-mode");
  Tap("SoundTab");
  App::Play(0.5);
  Shot("option-livesound");
  // The same parameter object as before: the unsaved speed of 15 and the category come back, while
  // the saved speed is still 10.
  Open(parameter);
  EXPECT_EQ(Row<OptionItemPlusMinus>("Speed").Value(), 15);
  EXPECT_EQ(manager->CurrentCategory, OptionCategory::LiveStage);
  EXPECT_TRUE(CanSave());
  EXPECT_EQ(Option::Current().LiveStage.Speed, 10);

  // From an event's screen no test live starts; the co-op live has settings of its own.
  Open(std::make_shared<OptionLoadParameter>(OptionCategory::LiveStage, std::function<void()>(), OpenEventType::CoopLive));
  EXPECT_FALSE(Row<Button>("TestLive").IsInteractable());
  Tap("ModeTab");
  App::Play(0.5);
  Shot("option-coop");
  EXPECT_TRUE(Walks::Shows("みんなでステージ"));
  EXPECT_FALSE(Walks::Shows("ミュージックビデオ"));
}

TEST_F(OptionScreen, PopupsSaveAndClose) {
  Forget(OptionLiveStagePopup::ShowForReplaysAsync());
  Settle();
  App::Play(0.5);
  Shot("option-replay");
  // Row works through manager, so it has to point to the one inside the popup.
  manager = ObjectWorld::Find<OptionManager>();
  EXPECT_TRUE(Walks::Shows("リプレイ設定"));
  Row<OptionItemPlusMinus>("Speed").SetValue(12);
  Tap("Save");
  Settle();
  App::Play(0.5);
  EXPECT_FALSE(ObjectWorld::Find<OptionLiveStagePopup>());
  // Replays have settings of their own; saving them must leave those of the live at 10.
  EXPECT_EQ(Option::Current().LiveStageReplay.Speed, 12);
  EXPECT_EQ(Option::Current().LiveStage.Speed, 10);

  // No volume is negative, so -1 shows whether the callback was called at all.
  float heard = -1;
  Forget(OptionEpisodePopup::ShowForEpisodeAsync([&](float volume) { heard = volume; }));
  Settle();
  App::Play(0.5);
  Shot("option-episode");
  // Found by name and not through Row, because manager still belongs to the replay popup that has
  // closed.
  ObjectWorld::FindObject("Bgm")->Get<OptionItemVolume>()->SetValue(0.1f);
  EXPECT_FLOAT_EQ(heard, 0.1f);
  Tap("Save");
  Settle();
  App::Play(0.5);
  EXPECT_FALSE(ObjectWorld::Find<OptionEpisodePopup>());
  EXPECT_FLOAT_EQ(Option::Current().Sound.BgmVolume, 0.1f);
}
