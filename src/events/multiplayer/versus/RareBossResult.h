#pragma once
// The player's score against that of the rare boss whom her room has met: a duel, and what it has brought.
#include "VsliveMember.h"
#include "engine/scene/ui/Button.h"
#include "net/messages/LiveResult.h"
#include "ui/widgets/TweenAnimators.h"

ENUMERATION(WinOrLoseType, int32_t, Win = 1, Lose = 2, Draw = 3)

namespace ovo::Event::Vslive {

struct RareBossResultModel {
  struct Side {
    std::string Name, UnitName, ImageFileName;
    int32_t Score = 0;
    WinOrLoseType Result = WinOrLoseType::Draw;
  };
  RareBossResultModel(
    const NetworkModel::VsliveFinishRareBossInfoNetworkModel& info, const VsliveFinishMemberModel& player, int32_t playerIndex);
  static std::pair<WinOrLoseType, WinOrLoseType> judge(int32_t score, int32_t otherScore);
  Side Player, Boss;
  int32_t PlayerIndex;                          // her place in the list of the room, whose colour she keeps
  std::optional<std::vector<RewardData>> RewardDataList;
};

// One of the two.
class RareBossResultSideView : public Engine::Component {
  DECLARE_COMPONENT(RareBossResultSideView, Engine::Component)
  FIELD(nameText, Ref<Text>);
  FIELD(unitNameText, OptionalRef<Text>);
  FIELD(scoreText, Ref<Text>);
  FIELD(characterImage, Ref<RawImage>);
  FIELD(fadeTween, Ref<ovo::Component::Animation::TweenFadeAnimator>);
  FIELD(resultFadeTween, Ref<ovo::Component::Animation::TweenFadeScale>);
  FIELD(resultIcons, std::vector<Ref<Object>>); // win, lose, draw
  FIELD(victoryEffect, Ref<Object>);
  FIELD(imageScales, std::vector<float>);       // as the icons
  FIELD(loseMaskColor, Color);
  FIELD(numberAnimationStep, int32_t) = 40;
  RECORD_END
public:
  Task<> PreRenderAsync(RareBossResultModel::Side side);
  Task<> PlayFadeInAnimation(float delay, CancelToken token);
  Task<> RenderAsync();                         // counts the score up
  Task<> ShowResultMarkAsync(CancelToken token);
  void RenderImmediately();

private:
  void ShowMark();
  size_t Result() const { return static_cast<size_t>(side.Result) - 1; }
  RareBossResultModel::Side side;
};

class RareBossResultPresenter : public Engine::Component {
  DECLARE_COMPONENT(RareBossResultPresenter, Engine::Component)
  FIELD(theme, Ref<Theme>);                     // of the player's side
  FIELD(placeColors, std::vector<Color>);
  FIELD(player, Ref<RareBossResultSideView>);
  FIELD(boss, Ref<RareBossResultSideView>);
  FIELD(okButton, Ref<Button>);
  FIELD(delayFadeInSec, float) = 0.3f;          // of the boss
  FIELD(pauseSec, float) = 0.4f;                // between two steps
  RECORD_END
public:
  Task<> ShowAndWaitAsync(RareBossResultModel model);          // until the player has seen her rewards

private:
  Task<> PlayAsync(CancelToken token);
  void PlayResultSe();
  WinOrLoseType result{};
  bool isPlayedResultSE = false;
};

}
