/*
 * Fills the slots through which other parts of the program reach songs and lives. ConnectLives
 * only registers functions; opening popups, looking up songs and clearing records happen when
 * those are called.
 */
#include "ConnectLives.h"
#include "device/options/OptionServices.h"
#include "foundation/GameUtility.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "live/select/SongSelectScene.h"
#include "live/select/SongSelectStatus.h"
#include "live/settings/CalibrationInfoPopup.h"
#include "live/settings/TestLiveSelectPopup.h"
#include "live/stage/LiveRecord.h"
#include "live/stage/LiveStageBehavior.h"
#include "live/stage/MusicMasters.h"
#include "live/view/NoteSkins.h"
#include "player/PlayerServices.h"

static void OpenCalibration(OptionItemPlusMinusCalibrationValue& item, std::function<void()> onClose) {
  // Item and callback are captured by value, so the handler does not lean on the arguments of this
  // call.
  CalibrationInfoPopup::CreateInstanceFromTemplateRootComponent([item = Ref(&item), onClose = std::move(onClose)](auto& popup) {
    popup.OnClose.Add(onClose);
    popup.SetData(item);
  });
}
static void OpenTestLive(OptionManager& options, LiveStageOption&) {
  TestLiveSelectPopup::CreateInstanceFromTemplateRootComponent([options = Ref(&options)](auto& popup) { popup.SetData(options); });
}

// A song that the player wins or buys.
static std::optional<PlayerServices::RewardLook> LookOfSong(RewardType type, int64_t id) {
  // Other reward types are turned away before the lookup, since their ids could match a song by
  // chance. No value means that this is not a known song.
  auto song = type == RewardType::Music ? LiveMusicMaster::GetByPK(id) : nullptr;
  return song ? std::optional(PlayerServices::RewardLook{song->MusicName, song->JacketName()}) : std::nullopt;
}

// "SongSelect,2": the list opens with the songs of that kind.
static SceneParameter ReadSongCategory(ServerCallbackParameter& pieces) {
  auto category = pieces.Count() ? static_cast<ChartCategory>(pieces.dequeueInt()) : ChartCategory::Normal;
  // The choice travels through the shared song select status, which is why the returned parameter
  // is empty.
  LiveStageSongSelectStatus::UpdateCategory(category);
  return {};
}

void ConnectLives() {
  ServerCallbackAnalyzer::RegisterScene(Scene::SongSelect, 0, ReadSongCategory);
  GameUtility::SetCache(GameCache::LiveRecords, [] { LiveRecordRepository::Instance().Clear(); });
  PlayerServices::Get().rewardLook = LookOfSong;
  OptionServices::Get().openCalibration = OpenCalibration;
  OptionServices::Get().openTestLive = OpenTestLive;
  OptionServices::Get().noteSkins = NoteSkins::ForOptions;
  // Makes a new parameter at each call, so that no two ways back share one.
  LiveStageBehavior::songSelectParameter = [] {
    auto parameter = std::make_shared<SongSelectLoadParameter>();
    parameter->CanRetry = true;
    return parameter;
  };
}
