#pragma once
// All about a song: what its chart still has to give, and who made it, with the words to sing along.
//
//   co_await LiveStage::LiveAchieveMusicInfoPopup::ShowAndWaitHideAsync(chart, ViewType::Achieve);
#include "engine/scene/ui/ScrollView.h"
#include "live/result/LiveAchieve.h"
#include "live/stage/LiveArtistMaster.h"

namespace LiveStage {

class MusicInfoView : public Component {
  DECLARE_COMPONENT(MusicInfoView, Component)
  FIELD(jacket, Ref<RawImage>);
  FIELD(musicName, Ref<Text>);
  FIELD(artistName, Ref<Text>);
  FIELD(lyricistName, Ref<Text>);
  FIELD(composer, Ref<Text>);
  FIELD(lyric, Ref<Text>);
  FIELD(purchaseButton, Ref<Button>);
  FIELD(artistMessageButton, Ref<Button>);
  FIELD(unitButton, Ref<Button>);
  RECORD_END
public:
  void Render(const ChartModel& chart);
};

class LiveAchieveMusicInfoPopup : public PopupBase<LiveAchieveMusicInfoPopup> {
  DECLARE_COMPONENT(LiveAchieveMusicInfoPopup, PopupBase<LiveAchieveMusicInfoPopup>)
  FIELD(achieveView, Ref<LiveAchieveView>);
  FIELD(musicInfoView, Ref<MusicInfoView>);
  FIELD(toggle, std::vector<Ref<Toggle>>);      // by ViewType
  RECORD_END
public:
  enum class ViewType { Achieve, MusicInfo };
  static Task<> ShowAndWaitHideAsync(const ChartModel& chart, ViewType displayType);

private:
  void Show(ViewType type);
};

}

// The unit that sings.
class ArtistInfoPopup : public PopupBase<ArtistInfoPopup> {
  DECLARE_COMPONENT(ArtistInfoPopup, PopupBase<ArtistInfoPopup>)
  FIELD(iconContainer, Ref<Object>);
  FIELD(artistNameText, Ref<Text>);
  FIELD(visualImage, Ref<RawImage>);
  FIELD(logoImage, Ref<RawImage>);
  FIELD(descriptionText, Ref<Text>);
  FIELD(colors, std::vector<Color>);             // by ArtistColorId
  RECORD_END
public:
  static Task<> ShowAndWaitHideAsync(const LiveArtistMaster* artist);
};
