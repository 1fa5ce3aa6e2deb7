/*
 * Lays out a popup with two views that take each other's place, the songs and the missions of one
 * song. Each view is a scroll list whose data objects carry the models and whose nodes draw them.
 * The panel swaps the views itself, so the popup has only to show it and fill it when a song is
 * tapped.
 */
#pragma once
// What a room can reach together in each song of the event.
#include "CoopliveMissionModel.h"
#include "engine/scene/graphics/Image.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupBase.h"

// ---- the missions of a song

struct MeteorsMissionConfirmListData : IFlexibleSizeListData {
  // The mission is held by value, so the list does not depend on the song model it was made from.
  explicit MeteorsMissionConfirmListData(ovo::Event::Coop::MeteorsMissionModel mission) : Mission(std::move(mission)) {}
  ovo::Event::Coop::MeteorsMissionModel Mission;
  static std::vector<std::shared_ptr<MeteorsMissionConfirmListData>> ListOf(const ovo::Event::Coop::MeteorsMissionMusicModel& music);
};

class MeteorsMissionConfirmListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(MeteorsMissionConfirmListNode, ScrollListNodeBase)
  FIELD(clearIcon, Ref<Object>);
  FIELD(missionRank, Ref<Text>);
  FIELD(missionDescription, Ref<Text>);
  FIELD(missionPoint, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;
};

class MeteorsMissionConfirmPanel : public Component {
  DECLARE_COMPONENT(MeteorsMissionConfirmPanel, Component)
  FIELD(musicJacket, Ref<RawImage>);
  FIELD(musicName, Ref<Text>);
  // Achieved and total, such as 3 / 10.
  FIELD(achievedNum, Ref<Text>);
  FIELD(missionList, Ref<ovo::ScrollList>);
  FIELD(backButton, Ref<Button>);
  FIELD(musicList, Ref<Object>);                // whose place it takes
  RECORD_END
public:
  void Render(const ovo::Event::Coop::MeteorsMissionMusicModel& music);
  void Show() { Toggle(true); }
  void Hide() { Toggle(false); }
  void OnStart() override {
    // Going back only swaps the views; the popup itself stays open.
    backButton->Clicked().Subscribe(*this, [this] { Hide(); });
  }

private:
  // Panel and song list are switched together and oppositely, so one of them is on and the other
  // off after each call.
  void Toggle(bool isShown) {
    Host().SetActive(isShown);
    musicList->SetActive(!isShown);
  }
};

// ---- the songs

struct MeteorsMissionMusicData : IFlexibleSizeListData {
  explicit MeteorsMissionMusicData(ovo::Event::Coop::MeteorsMissionMusicModel music) : Music(std::move(music)) {}
  ovo::Event::Coop::MeteorsMissionMusicModel Music;
};

class MeteorsMissionMusicNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(MeteorsMissionMusicNode, ScrollListNodeBase)
  FIELD(musicJacket, Ref<RawImage>);
  FIELD(musicName, Ref<Text>);
  FIELD(achievedNum, Ref<Text>);
  // On only when every mission of the song is achieved.
  FIELD(completeIcon, Ref<Object>);
  RECORD_END
public:
  void UpdateData() override;
};

class MeteorsMissionConfirmPopup : public PopupBase<MeteorsMissionConfirmPopup> {
  DECLARE_COMPONENT(MeteorsMissionConfirmPopup, PopupBase<MeteorsMissionConfirmPopup>)
  FIELD(missionMusicScrollList, Ref<ovo::ScrollList>);
  FIELD(missionConfirmPanel, Ref<MeteorsMissionConfirmPanel>);
  RECORD_END
public:
  void Initialize(const ovo::Event::Coop::CoopliveMissionModel& model);

private:
  // Kept after the list is made, because the tap handler looks up the chosen song here by its
  // index.
  std::vector<std::shared_ptr<MeteorsMissionMusicData>> songs;
};
