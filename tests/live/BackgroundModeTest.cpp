#include "OneSong.h"
#include "device/options/Option.h"
#include "engine/Walk.h"
#include "engine/scene/Layout.h"
#include "engine/scene/graphics/Canvas.h"
#include "live/select/BackGroundModeChangePanel.h"
#include <gtest/gtest.h>

using enum LiveBackgroundMode;

// A song shows what the player chose for it, as far as it has that.
TEST(BackgroundMode, IsKeptForEachSong) {
  OneSong device;
  LiveMusicMaster::Provide({{.MusicId = 1, .MvSize = 5, .SdDefaultColor = 0}, {.MusicId = 2, .SdDefaultColor = -1}});
  auto canvas = Object::Create("Canvas");
  canvas->SetAnchors({0, 0}, {1, 1});
  canvas->Add<Canvas>();
  auto panel = Layouts::Create<BackGroundModeChangePanel>("SongSelect/BackgroundMode", canvas);
  auto video = LiveMusicMaster::GetByPK(1), plain = LiveMusicMaster::GetByPK(2);
  panel->Initialize({video, plain});
  panel->OnPickupChange(video);
  App::Frame(0.1);
  Walks::Tap(device.program, "Change");
  App::Play(0.5);
  Walks::Tap(device.program, "Dancers");
  EXPECT_EQ(video->LiveBackgroundMode(), SD);
  EXPECT_TRUE(panel->IsMVPlayable());

  // The video is missing, and stays so: the song can be sung all the same.
  video->UpdateLiveBackgroundMode(MV);
  panel->OnPickupChange(video);
  EXPECT_FALSE(panel->IsMVPlayable());
  App::Frame(0.1);
  EXPECT_EQ(video->LiveBackgroundMode(), SD);
  EXPECT_TRUE(panel->IsMVPlayable());

  plain->UpdateLiveBackgroundMode(MV);           // it had one once
  panel->OnPickupChange(plain);
  EXPECT_EQ(plain->LiveBackgroundMode(), Light);
  EXPECT_EQ(video->LiveBackgroundMode(), SD);

  // In the lights of a medley its unit dances, as long as the player wants a show.
  NetworkModel::Chart medley;
  medley.MedleyInfo = OldMedleyInfo{.MedleyElements = {{.MusicId = 1}, {.MusicId = 2}}};
  auto part = [&](const char* name) { return panel->Host().FindBelow(name); };
  for (bool hasShow : {true, false}) {
    if (!hasShow) Option::Current().LiveStage.Effects = 0;
    panel->OnPickupChange(medley);
    Walks::Tap(device.program, "Change");
    App::Play(0.5);
    EXPECT_EQ(part("Dancers")->IsActive(), hasShow);
    EXPECT_EQ(part("Picture")->IsActive(), !hasShow);
    Walks::Tap(device.program, hasShow ? "Dancers" : "Picture");
    App::Play(0.5);
    EXPECT_EQ(medley.MedleyInfo->MedleyLiveBackgroundMode(), Light);
  }

  panel->OnPickupChange(nullptr);
  EXPECT_FALSE(panel->Host().FindChild("Change")->IsActive());
}
