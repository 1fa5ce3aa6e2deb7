#pragma once
// A site from close by: how popular each team is there, and the way into a battle for it.
#include "JackTeams.h"
#include "engine/anim/Clip.h"
#include "live/select/Boost.h"
#include "player/StatusViews.h"
#include "units/change/UnitChange.h"

// The player's stamina, and what user battles earn for those against bosses.
class JackCharismaGauge : public Component {
  DECLARE_COMPONENT(JackCharismaGauge, Component)
  FIELD(charisma, Ref<ovo::Component::CharismaGauge>);
  FIELD(guerrillaPoint, Ref<Text>);
  RECORD_END
public:
  void Initialize(int64_t guerrillaPointNum);
  void UpdateGuerrillaPoint(int64_t cost) { ShowGuerrillaPoint(currentGuerrillaPoint - cost); }
  void UpdateCharisma() { charisma->Initialize(); }
  int64_t CurrentGuerrillaPoint() const { return currentGuerrillaPoint; }

private:
  void ShowGuerrillaPoint(int64_t num);
  int64_t currentGuerrillaPoint = 0;
};

// ---- the graph

// One team's bar beside that of the most popular one.
class JackGraph : public Component {
public:
  MEMBER_ENUMERATION(AnimationType, int32_t, Happy = 0, LittleHappy = 1, Sad = 2)
  DECLARE_COMPONENT(JackGraph, Component)
  FIELD(team, Ref<JackTeamColors>);
  FIELD(graph, Ref<Object>);
  FIELD(rankText, Ref<Text>);
  FIELD(character, Ref<RawImage>);
  FIELD(animation, Ref<ClipPlayer>);            // as the types are listed
  RECORD_END
public:
  static constexpr float UnitSize = 7, MaxCount = 18, CharacterScale = 0.85f;
  static float HeightOf(int64_t value, int64_t top);
  void SetData(int64_t teamId, float height, size_t rank, bool isHappy);
  void Play(AnimationType type) { animation->Play(static_cast<int>(type)); }
};

class JackGraphManager : public Component {
  DECLARE_COMPONENT(JackGraphManager, Component)
  FIELD(onBattle, Ref<Object>);
  FIELD(graphBase, Ref<JackGraph>);
  FIELD(baseLine, Ref<Object>);
  FIELD(baseLineText, Ref<Text>);
  FIELD(onJack, Ref<JackTeamColors>);           // in place of the graph, where there is nothing to fight for
  FIELD(jackText, Ref<Text>);
  RECORD_END
public:
  static constexpr float BaseLineMaxY = JackGraph::UnitSize * JackGraph::MaxCount;
  // A round number below the top, how high it is drawn, and how it is written.
  struct Scale {
    float Y = 0;
    std::string Text;
    static std::optional<Scale> Of(int64_t top);               // none where nobody is popular yet
  };
  void SetData(const NetworkModel::SiteInfo& site, const NetworkModel::ResJackMapDetail& detail);
  bool IsJacking() const { return isJacking; }

private:
  void SetJacking(int64_t teamId, MessageID message);
  bool isJacking = false;
};

// ---- the popup

class JackMapPopup : public PopupBase<JackMapPopup> {
  DECLARE_COMPONENT(JackMapPopup, PopupBase<JackMapPopup>)
  FIELD(title, Ref<Text>);
  FIELD(graph, Ref<JackGraphManager>);
  FIELD(battlePanel, Ref<Object>);
  FIELD(noBattlePanel, Ref<Object>);
  FIELD(unit, Ref<UnitChangeFrame>);
  FIELD(difficulties, Ref<Object>);
  FIELD(difficultyToggleBase, Ref<Toggle>);
  FIELD(boostTitleText, Ref<Text>);
  FIELD(resourceNameText, Ref<Text>);
  FIELD(totalCostText, Ref<Text>);
  FIELD(charismaColor, Color);
  FIELD(guerrillaPointColor, Color);
  FIELD(resourceBoostPanel, Ref<ResourceBoostPanel>);
  FIELD(battleButton, Ref<Button>);
  RECORD_END
public:
  static Task<> OpenAsync(NetworkModel::SiteInfo& site, NetworkModel::ResJackMapDetail detail);

private:
  bool IsBoss() const { return !data.battleList.empty(); }
  ConsumeResourceType Resource() const { return IsBoss() ? ConsumeResourceType::GuerrillaPoint : ConsumeResourceType::Charisma; }
  NetworkModel::ReqJackBattlePreparation Asked() const;
  void SetData(const NetworkModel::SiteInfo& site);
  void MakeDifficulties();
  void InitializeBoost();
  int32_t SelectedDifficulty() const;
  Task<> StartAsync();
  Task<bool> RecoverAsync();
  Task<> PrepareAsync();

  int64_t siteId = 0;
  NetworkModel::ResJackMapDetail data;
  std::vector<Ref<Toggle>> difficultyToggles;
  bool isStarting = false;
};
