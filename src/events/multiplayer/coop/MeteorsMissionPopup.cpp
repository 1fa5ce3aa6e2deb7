/*
 * Fills the mission popup, which opens on a list of songs and shows the missions of the one
 * tapped. Initialize wraps every song in list data, the nodes read it back in UpdateData, and a
 * tap hands the same data to the panel's Render. ShowSong draws the part that song node and panel
 * have in common.
 */
#include "MeteorsMissionPopup.h"
#include "foundation/text/Format.h"
#include "foundation/text/RichTextExtension.h"
#include "live/stage/LiveTypes.h"
#include "storage/resources/ResourceManager.h"

using ovo::Event::Coop::MeteorsMissionMusicModel;

static void ShowSong(const MeteorsMissionMusicModel& music, RawImage& jacket, Text& name, Text& achieved) {
  ResourceManager::Instance().LoadTexture(jacket, music.MusicJacketImageName);
  name.SetText(music.MusicName);
  achieved.SetText(Format("{0} / {1}", music.AchievedMissionCount, music.TotalMissionCount));
}

// ---- the missions of a song

std::vector<std::shared_ptr<MeteorsMissionConfirmListData>> MeteorsMissionConfirmListData::ListOf(const MeteorsMissionMusicModel& music) {
  std::vector<std::shared_ptr<MeteorsMissionConfirmListData>> list;
  for (auto& mission : music.MissionModelList) list.push_back(std::make_shared<MeteorsMissionConfirmListData>(mission));
  return list;
}

void MeteorsMissionConfirmListNode::UpdateData() {
  auto item = Data<MeteorsMissionConfirmListData>();
  if (!item) return;
  clearIcon->SetActive(item->Mission.IsAchieved);
  // The rank is stored as a number and shown by the name of the ScoreRank with that value.
  missionRank->SetText(NameOf(static_cast<ScoreRank>(item->Mission.MissionRank)));
  missionDescription->SetText(item->Mission.MissionDescription);
  RichTextExtension::SetText(*missionPoint, int64_t{item->Mission.MissionPoint});
}

void MeteorsMissionConfirmPanel::Render(const MeteorsMissionMusicModel& music) {
  ShowSong(music, *musicJacket, *musicName, *achievedNum);
  missionList->MakeList(MeteorsMissionConfirmListData::ListOf(music));
}

// ---- the songs

void MeteorsMissionMusicNode::UpdateData() {
  auto item = Data<MeteorsMissionMusicData>();
  if (!item) return;
  ShowSong(item->Music, *musicJacket, *musicName, *achievedNum);
  completeIcon->SetActive(item->Music.IsComplete);
}

void MeteorsMissionConfirmPopup::Initialize(const ovo::Event::Coop::CoopliveMissionModel& model) {
  // Songs are added without clearing, so this is to be called once for a popup.
  for (auto& [id, music] : model.MissionMusicModelDictionary) songs.push_back(std::make_shared<MeteorsMissionMusicData>(music));
  // The index of the tap is used directly on songs, so the list must be made from that vector in
  // the same order.
  missionMusicScrollList->AddNodeTapEvent([this](int index) {
    missionConfirmPanel->Show();
    missionConfirmPanel->Render(songs[static_cast<size_t>(index)]->Music);
  });
  missionMusicScrollList->MakeList(songs);
  // Hiding the panel also turns the song list on, so the popup starts with the songs.
  missionConfirmPanel->Hide();
}

DEFINE_COMPONENT(MeteorsMissionConfirmListNode)
DEFINE_COMPONENT(MeteorsMissionConfirmPanel)
DEFINE_COMPONENT(MeteorsMissionMusicNode)
DEFINE_COMPONENT(MeteorsMissionConfirmPopup)
