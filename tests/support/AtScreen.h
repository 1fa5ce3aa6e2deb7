#pragma once
// A screen as a new player in the sample world meets it: the game as it starts, with the local server behind it.
//
//   struct PresentTest : AtScreen {};
//   TEST_F(PresentTest, BringsWhatIsChosen) {
//     Open(Scene::Present);
//     Tap("CheckAll");
//     Tap("Receive");
//     EXPECT_TRUE(Walks::Shows("受け取り結果"));
//     EXPECT_TRUE(State<Server::Presents>().box.empty());
//   }
//
// What the server keeps of her stands in server/*.h, there in server/Presents.h. Five presents welcome her.
// TEST_PICTURES and TEST_SHOTS show it (Pictures.h).
#include "tests/support/NewPlayer.h"
#include "tests/support/Pictures.h"
#include "engine/Walk.h"
#include "foundation/SceneBase.h"
#include "foundation/SceneManager.h"
#include "foundation/Hooks.h"
#include "live/select/SongSelectStatus.h"
#include "net/ApiClient.h"
#include "server/LocalNetwork.h"
#include "server/Missions.h"
#include "startup/Start.h"
#include <set>

struct AtScreen : NewPlayer, Pictures {
  AtScreen() {
    Network::Use(std::make_shared<Server::LocalNetwork>(server));
    LiveStageSongSelectStatus::Forget();
    server.players.Find(id)->Get<Server::Deeds>().lastDay = Server::DayOf(time);         // has had today's login bonus
  }
  ~AtScreen() override {
    App::End();
    Network::Use(nullptr);
    SaveManager::Open("");
    AnyHook::ResetAll();
    Orrery::Network::ApiClient::Instance().RemoveUUID();
  }
  // Until the player can touch it.
  void Open(Scene scene) { Open(NameOf(scene)); }
  // By the name of its layout: also one that is being written and has no name in Scene.h yet.
  void Open(std::string_view layout) {
    Startup::Begin({.server = "http://local/", .data = directory + "/", .scene = std::string(layout)});
    SaveManager::SetLong("pid", id);
    SaveManager::SetString("id", "secret");
    for (auto& help : EnumOf<HelpPopupId>().Items()) Hooks::markHelpSeen(static_cast<HelpPopupId>(help.value));
    auto isOpen = [&] {
      auto screen = Scenes::NameOf(Scenes::Current()) == layout ? ObjectWorld::Find<SceneBase>() : nullptr;
      return screen && screen->DidFinishLoad() && Startup::IsInputFree();
    };
    ASSERT_TRUE(App::PlayUntil(isOpen, 10)) << testing::PrintToString(Walks::Texts());
  }
  // Those that need nothing chosen before them and lie over nothing, of all folders but these.
  static std::vector<std::string> ScenesExceptIn(std::initializer_list<std::string_view> folders) {
    using enum Scene;
    static const std::set others{MedleyUnitConfirm, EpliveEpisode, Title, Download, Tutorial, GuestSelect, LiveStageUnitSelect, LiveStage,
      LiveResult, LoginBonus, GachaResult, Adv, Episode, Map, ScoutCaravan, ZenithAudition, GiftHall, PreBossBattle, Battle, BattleResult,
      CoopLiveDifficultySelect, CoopLiveUnitSelect, CoopLiveResult, EventAward, EventBoxGacha, EventBoxGachaResult, JackCharacterSelect,
      JackMap, JackBattlePreparation, JackBattleResult, ScoutBoard, RaidBattleDetail, VsliveWaitingMember, VsliveMusicAndDifficultySelect,
      VsliveUnitSelect, VslivePreparingBattle, VsliveFinish};
    Layouts::AddFolder("src");
    auto names = Layouts::Names();
    std::erase_if(names, [&](auto& name) {
      auto scene = ParseEnum<Scene>(name);
      auto isIn = [&](auto folder) { return Layouts::FileOf(name).starts_with(folder); };
      return !scene || others.contains(*scene) || std::ranges::any_of(folders, isIn);
    });
    Layouts::Forget();
    return names;
  }
  void Tap(std::string_view name, double wait = 0.7) {
    Walks::Tap(program, name);
    App::Play(wait);
  }
};
