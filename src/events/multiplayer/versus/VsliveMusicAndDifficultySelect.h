#pragma once
// Each player of the room has asked for a song. A roulette stops at the one that the server has chosen; then everybody has a few
// seconds to choose a difficulty of it.
#include "VsliveMember.h"
#include "VsliveRoom.h"
#include "events/multiplayer/RoomSong.h"
#include "foundation/Timers.h"

namespace ovo::Event::Vslive {

struct VsliveMemberMusicModel {
  VsliveMemberMusicModel();                     // one of the computer's
  explicit VsliveMemberMusicModel(const NetworkModel::VsliveMemberMusicNetworkModel& member);
  std::string RelationName, UserName;
  std::string JacketFileName = "music_random_l.jpg";           // of whatever song
  bool Hit = false;
};

struct VsliveMusicAndDifficultySelectLoadParameter : ISceneLoadParameter {
  static constexpr size_t MaxMemberNum = 4;
  VsliveMusicAndDifficultySelectLoadParameter(const NetworkModel::ResVsliveMatched& matched, bool isMain);
  std::vector<VsliveMemberMusicModel> MemberMusicList;
  std::vector<ChartModel> SelectedChartList;
  bool IsMain;
};

// What somebody has asked for.
class VsliveUserRequestMusicInfoNode : public Engine::Component {
  DECLARE_COMPONENT(VsliveUserRequestMusicInfoNode, Engine::Component)
  FIELD(relationNameText, Ref<Text>);
  FIELD(userNameText, Ref<Text>);
  FIELD(jacket, Ref<RawImage>);
  FIELD(nameFrame, Ref<CanvasGroup>);
  RECORD_END
public:
  Task<> RenderAsync(VsliveMemberMusicModel member);
  void UpdateJacketTexture(TextureRef texture) { jacket->SetTexture(std::move(texture)); }
  void PlayDecideAnimation();                   // comes to the middle
  void PlayFadeOutAnimation();
};

class VsliveMusicAndDifficultySelectScene : public VsliveSceneBase {
  DECLARE_COMPONENT(VsliveMusicAndDifficultySelectScene, VsliveSceneBase)
  FIELD(musicNodes, std::vector<Ref<VsliveUserRequestMusicInfoNode>>);
  FIELD(selectFrame, Ref<Object>);
  FIELD(decidedParticleObject, Ref<Object>);
  FIELD(musicDecidedHeader, Ref<Object>);
  FIELD(difficultySelectHeader, Ref<Text>);     // then it names the song
  FIELD(difficultyArea, Ref<Object>);
  FIELD(difficultyButtonBase, Ref<PvpDifficultySelectButton>);
  FIELD(remainingTimeText, Ref<Text>);
  RECORD_END
public:
  static constexpr int32_t WaitingTimeSec = 15;

protected:
  Task<> LoadAsync() override;
  void OnEntered() override { Forget(PlayAnimationAsync()); }

private:
  Task<> PlayAnimationAsync();
  Task<> PlayRouletteAsync(int32_t hit);
  Task<> RevealAsync(int32_t hit);
  const ChartModel& TimeOverChart() const;
  void Decide(const ChartModel& chart);
  std::shared_ptr<VsliveMusicAndDifficultySelectLoadParameter> parameter;
  TextureRef selectedMusicJacket;
  std::unique_ptr<SimpleTimer> timer;
};

}
