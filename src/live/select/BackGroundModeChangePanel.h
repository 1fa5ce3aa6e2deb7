#pragma once
// What the player sees behind a song: its video, the dancers, or its picture. Kept for each song on this device, and once for
// all medleys. Videos are fetched, and can go again, one by one or all together.
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/Basics.h"
#include "live/stage/Chart.h"
#include "storage/download/AdditionalDownloader.h"
#include "ui/skin/Icon.h"

class BackGroundModeChangePanel : public Component {
  DECLARE_COMPONENT(BackGroundModeChangePanel, Component)
  FIELD(changeButton, Ref<Button>);              // shows the present mode and opens the panel
  FIELD(changeIcon, Ref<Icon>);
  FIELD(window, Ref<Object>);
  FIELD(buttons, std::vector<Ref<Button>>);      // by LiveBackgroundMode
  FIELD(checkMarks, std::vector<Ref<Object>>);
  FIELD(comingSoon, Ref<Object>);                // the song has no dancers
  FIELD(outside, Ref<Button>);
  FIELD(mvDownloadButton, Ref<Button>);
  FIELD(mvDownloadText, Ref<Text>);
  FIELD(allDownloadButton, Ref<Button>);
  FIELD(allDownloadText, Ref<Text>);
  RECORD_END
public:
  using Songs = std::vector<const LiveMusicMaster*>;
  void Initialize(Songs allMvDownloadMusicList);
  void OnPickupChange(const LiveMusicMaster* musicMaster);
  void OnPickupChange(const NetworkModel::Chart& medley);
  // False when the video is chosen and still missing: then it is offered. Declined, the song gets another background.
  bool IsMVPlayable();
  Subject<> WillDelete, OnCompleted;

private:
  void SetShown(bool isShown);
  void ShowChosen();
  bool Has(LiveBackgroundMode mode) const;
  LiveBackgroundMode LookOf(LiveBackgroundMode mode) const;
  LiveBackgroundMode Mode() const { return medley ? medley->MedleyLiveBackgroundMode() : chosen.front()->LiveBackgroundMode(); }
  void updateData(LiveBackgroundMode mode);
  void ShowDownloads();
  void Download(const Songs& songs, std::string title, std::function<void()> onDeclined = {});
  Songs allMvDownloadMusicList, chosen;         // one song, or those of the medley
  std::optional<OldMedleyInfo> medley;
};
