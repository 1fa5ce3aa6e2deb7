// What the player tells others: she sees it first, and finds it among her pictures.
#include "tests/support/AtScreen.h"
#include "device/Sharing.h"
#include "engine/draw/Picture.h"

struct SharingTest : AtScreen {
  // Stays without a value while the sheet is open, so the test can tell "not answered" from "not
  // shared". The reference must remain valid until the task ends.
  static Task<> Share(Bytes picture, std::optional<bool>& isShared) {
    isShared = co_await SNSManager::SharePictureAsync("やったね", std::move(picture));
  }
  std::string Pictures() const { return OvoSystem::Resource::LocalPath::Instance().BasePath() + "/pictures"; }
};

TEST_F(SharingTest, OnlyWhatIsKeptIsShared) {
  ASSERT_NO_FATAL_FAILURE(Open(Scene::Item));
  auto picture = EncodePng(Picture(64, 36, 4));
  enum Way { Canceled, Shared, Failed };
  // The order matters. After canceling there must be no folder yet, sharing creates it, and for
  // the failure a file takes its place, so that the picture can't be kept.
  for (auto way : {Canceled, Shared, Failed}) {
    if (way == Failed) {
      Files::DeleteDirectory(Pictures());
      Files::Write(Pictures(), "in the way");
    }
    std::optional<bool> isShared;
    auto sharing = Share(picture, isShared);
    App::Play(1);
    Shot("share-sheet");
    EXPECT_TRUE(Walks::Shows("やったね"));
    Tap(way == Canceled ? "SharePopup/Cancel" : "SharePopup/Share", 1);
    // If the picture can't be kept, the player is told and nothing counts as shared.
    EXPECT_EQ(Walks::Shows("シェアできませんでした。"), way == Failed);
    if (way == Failed) Tap("OK", 1);
    EXPECT_EQ(isShared, way == Shared);
    EXPECT_EQ(Files::IsDirectory(Pictures()), way == Shared);
    // Whatever the outcome, no picture may be left in the temporary folder.
    EXPECT_TRUE(Files::List(OvoSystem::Resource::LocalPath::Instance().TmpDir()).empty());
  }
}
