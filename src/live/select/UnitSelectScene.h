#pragma once
// The last look before a live: which unit sings, what it is worth for this song, and who comes along.
#include "LivePlayMode.h"
#include "LiveStageConnectEvent.h"
#include "LiveStageUnitNode.h"
#include "foundation/SceneBase.h"
#include "friends/GuestModel.h"

// How far a unit's attack reaches, between the borders of the score ranks.
class ScoreExpectationGauge : public Component {
  DECLARE_COMPONENT(ScoreExpectationGauge, Component)
  FIELD(sRankAtkText, Ref<Text>);
  FIELD(rankBorderIcons, std::vector<Ref<Object>>);    // C, B, A, S
  FIELD(parameterBars, std::vector<Ref<Object>>);      // of the cards, the unit, the idols
  FIELD(parameterTexts, std::vector<Ref<Text>>);
  RECORD_END
public:
  static constexpr float Length = 258;
  void Initialize(const LiveStageAttackData& atkData, const std::array<int32_t, 4>& border);
  static float calculateGaugeWidth(int32_t atk, int32_t maxGaugeAtk) {
    return maxGaugeAtk > 0 ? static_cast<float>(atk) / static_cast<float>(maxGaugeAtk) * Length : 0;
  }
};

// For an event that is kinder to some idols: the strongest unit, or that with most of them?
class RecommendModeSelectPanel : public Component {
  DECLARE_COMPONENT(RecommendModeSelectPanel, Component)
  FIELD(eventButton, Ref<Button>);
  FIELD(normalButton, Ref<Button>);
  FIELD(outside, Ref<Button>);
  RECORD_END
public:
  void Initialize(std::function<void(bool isForEvent)> onChoose);
  void SetShown(bool isShown);
};

class LiveStageUnitSelectScene : public SceneBase {
  DECLARE_COMPONENT(LiveStageUnitSelectScene, SceneBase)
  FIELD(chartInfoView, Ref<ChartInfoView>);
  FIELD(carousel, Ref<Carousel>);
  FIELD(nodeBase, Ref<LiveStageUnitNode>);
  FIELD(arrowLeft, Ref<Button>);
  FIELD(arrowRight, Ref<Button>);
  FIELD(recommend, Ref<Button>);
  FIELD(recommendPanel, Ref<RecommendModeSelectPanel>);
  FIELD(unitEdit, Ref<Button>);
  FIELD(option, Ref<Button>);
  FIELD(livePlayPracticeButton, Ref<LivePlayPracticeButton>);
  FIELD(start, Ref<Button>);
  FIELD(startCaption, Ref<Text>);
  FIELD(startAnimation, Ref<Object>);
  FIELD(startLeader, Ref<RawImage>);
  FIELD(tension, Ref<Text>);
  FIELD(atk, Ref<Text>);
  FIELD(scoreExpectationGauge, Ref<ScoreExpectationGauge>);
  FIELD(guestIdol, Ref<StandingIdol>);
  FIELD(guestName, Ref<Text>);
  FIELD(guestIcons, std::vector<Ref<LiveStageIcon>>);
  FIELD(guestButton, Ref<Button>);
  FIELD(charisma, Ref<ovo::Component::CharismaGauge>);
  FIELD(keys, Ref<LivePointCounter>);           // that open ordinary songs
  FIELD(normalConnect, Ref<LiveStageConnectNormal>);
  FIELD(eventConnect, Ref<LiveStageConnectEvent>);
  RECORD_END
protected:
  Task<> LoadAsync() override;
  void OnEntered() override;
  std::optional<std::string> bgmByName() const override { return choice.Chart.BgmName(); }
  std::optional<std::string> backgroundByFileName() const override { return choice.Chart.GetBGName(); }
  bool hasTriangles() const override { return false; }

private:
  using Unit = NetworkModel::UserUnitNetworkModel;
  void MakeUnits();
  void MakeButtons();
  void Recommend(bool isForEvent);
  void ChooseConnect(const std::optional<NetworkModel::EventInfo>& eventInfo);
  void OnPickupChange(const Unit& unit);
  LiveChoice choice;
  std::optional<GuestModel> guest;
  std::vector<Unit> units;                      // by their numbers
  Ref<LiveStageConnectBase> targetConnect;      // of this kind of live
};
