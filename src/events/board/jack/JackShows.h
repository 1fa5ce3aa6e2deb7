#pragma once
// What the teams have reached, over the whole screen: at the end of a round, and when the event is over.
#include "JackTeams.h"
#include "engine/anim/Clip.h"

// The gains of the round; after a tap the sums, and then its episode.
class JackRoundEndAnimation : public Component {
  DECLARE_COMPONENT(JackRoundEndAnimation, Component)
  FIELD(backgroundImage, Ref<RawImage>);
  FIELD(header, Ref<JackTeamColors>);
  FIELD(title, Ref<Text>);                      // what follows the number of the round
  FIELD(ranking, Ref<JackTeamRankingPanel>);
  FIELD(tapToNext, Ref<Button>);
  FIELD(entry, Ref<ClipPlayer>);
  RECORD_END
public:
  static Task<> PlayAsync(Ref<Object> parent, int64_t teamId, NetworkModel::JackRoundEndAnimation data);
};

class JackRankingPopup : public PopupBase<JackRankingPopup> {
  DECLARE_COMPONENT(JackRankingPopup, PopupBase<JackRankingPopup>)
  FIELD(header, Ref<Text>);                     // what follows the number of the round
  FIELD(ranking, Ref<JackTeamRankingPanel>);
  RECORD_END
public:
  static constexpr int RoundIdFontSize = 24;
  void SetData(const NetworkModel::JackRoundEndAnimation& data);
};

// Pages, each left by a tap: the idol whom the player has stood by with place and points, then the teams; and the last episode.
class JackEventEndAnimation : public Component {
  DECLARE_COMPONENT(JackEventEndAnimation, Component)
  FIELD(backgroundImage, Ref<RawImage>);
  FIELD(logo, Ref<RawImage>);
  FIELD(character, Ref<RawImage>);
  FIELD(characterName, Ref<RawImage>);
  FIELD(characterNameText, Ref<Text>);          // what follows her name
  FIELD(header, Ref<JackTeamColors>);
  FIELD(panels, std::vector<Ref<ClipPlayer>>);
  FIELD(tapToNext, Ref<Button>);
  FIELD(eventPoint, Ref<Text>);
  FIELD(classText, Ref<Text>);
  FIELD(rankContainer, Ref<Object>);
  FIELD(rank, Ref<Text>);
  FIELD(outRanking, Ref<Object>);
  FIELD(teamRanking, Ref<JackTeamRankingPanel>);
  RECORD_END
public:
  static Task<> PlayAsync(Ref<Object> parent, NetworkModel::ResJackTop data);

private:
  Task<> LoadAsync(NetworkModel::ResJackTop data);
};
