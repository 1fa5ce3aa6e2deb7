#pragma once
// One map as a column of squares: what they give, and which episode it leads to.
#include "StoryMaps.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "engine/scene/ui/ScrollView.h"
#include "player/RewardIcon.h"
#include "ui/widgets/ObjectPool.h"

namespace Map {

ENUMERATION(SquareType, int32_t, None = 0, Item = 1, Scenario = 2, Start = 3)

struct MapSquareModel {
  explicit MapSquareModel(const MapSquareMaster& master);
  ::Map::SquareType SquareType = ::Map::SquareType::None;
  std::vector<RewardData> Reward;
  int32_t scenarioId = 0;
  int32_t Step;
  bool IsFinal;
};

// Where the squares lie, before the first one is moved to its place. Throws std::invalid_argument for a way that there is not.
namespace MapArrangement {
std::function<Vec2(int step)> Get(int32_t lineStyle, const std::vector<int32_t>& parameters);
}

class MapSquare : public Engine::Component {
  DECLARE_COMPONENT(MapSquare, Component)
  FIELD(looks, std::vector<Ref<Object>>);       // by SquareType
  FIELD(rewardInfoButton, Ref<Button>);
  FIELD(rewardBalloon, Ref<Object>);
  FIELD(rewardIcon, Ref<RewardIconWithAmount>);
  FIELD(next, Ref<Object>);                     // around the one that comes next
  FIELD(passedMarks, std::vector<Ref<Object>>);            // one over each look
  RECORD_END
public:
  void SetData(const MapSquareMaster& master, int progress, bool isNext, Vec2 position);
  const MapSquareModel& Model() const { return *model; }
  void OnStart() override;

private:
  Task<> ShowRewardsAsync();
  std::optional<MapSquareModel> model;
};

class MapLine : public Engine::Component {
  DECLARE_COMPONENT(MapLine, Component)
  FIELD(image, Ref<Graphic>);
  RECORD_END
public:
  void SetView(Vec2 from, Vec2 to, bool isPassed);
};

// The player's figure, who looks to where the way goes on.
class MapPlayer : public Engine::Component {
  DECLARE_COMPONENT(MapPlayer, Component)
  FIELD(iconImage, Ref<RawImage>);
  RECORD_END
public:
  void SetIcon(TextureRef picture) { iconImage->SetTexture(std::move(picture)); }
  void SetPosition(const std::vector<Vec2>& squares, size_t progress);
};

class MapView : public Engine::Component {
  DECLARE_COMPONENT(MapView, Component)
  FIELD(StartPadding, float) = 150;
  FIELD(charaImage, Ref<RawImage>);
  FIELD(title, Ref<Text>);
  FIELD(subTitle, Ref<Text>);
  FIELD(episodeName, Ref<Text>);
  FIELD(progressText, Ref<Text>);
  FIELD(bgImage, Ref<RawImage>);
  FIELD(board, Ref<Object>);
  FIELD(scroll, Ref<ScrollView>);
  FIELD(squareBase, Ref<MapSquare>);
  FIELD(lineBase, Ref<MapLine>);
  FIELD(playerIcon, Ref<MapPlayer>);
  FIELD(goal, Ref<Object>);
  FIELD(squareParent, Ref<Object>);
  FIELD(lineParent, Ref<Object>);
  RECORD_END
public:
  static constexpr float RestAboveGoal = 200, SquareFromBottom = 160;
  Task<> CreateMapAsync(CommonMapMaster map, bool isShowPlayerIcon);

private:
  void SetSquares(const CommonMapMaster& map);
  ObjectPool<MapSquare> squarePool;
  ObjectPool<MapLine> linePool;
};

// With the ways out of it.
class SugorokuMap : public Engine::Component {
  DECLARE_COMPONENT(SugorokuMap, Component)
public:
  FIELD(back, Ref<Button>);
  FIELD(mypage, Ref<Button>);
private:
  FIELD(gotoLiveStageButton, Ref<Button>);
  FIELD(gotoEpisodeSceneButton, Ref<Button>);
  FIELD(view, Ref<MapView>);
  RECORD_END
public:
  void OnStart() override;
  Task<> SetViewAsync(CommonMapMaster map);
  const std::optional<CommonMapMaster>& ShownMap() const { return shown; }

private:
  void GoToEpisode();
  std::optional<CommonMapMaster> shown;
};

}
