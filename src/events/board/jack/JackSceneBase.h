#pragma once
// What the screens of the media jack have in common: its music, what is shown only once in an event, its episodes, and what is
// told on the way in.
#include "engine/core/Enumeration.h"
#include "engine/scene/ui/Button.h"
#include "events/core/EventTopLoadParameter.h"
#include "foundation/SceneBase.h"
#include "net/messages/Jack.h"

ENUMERATION(JackADVType, int32_t, EventStart = 0, MapFirst = 1, MapUpdate = 2, GuerrillaStart = 3, RoundEnd = 4, EventEnd = 5)

namespace JackADVTypeExtension {
Task<> PlayAsync(JackADVType type);             // until it ends or is skipped
}

class JackSceneBase : public SceneBase {
public:
  // How far the player has come in this event. It only rises.
  MEMBER_ENUMERATION(FirstShowType, int32_t, OpenRule = 1, CharacterSelect = 2, GetPoint = 3, EventEnd = 4)
  ABSTRACT_COMPONENT(JackSceneBase, SceneBase)
  RECORD_END
public:
  static constexpr std::string_view JackMapBlurFileName = "jack_map_blur.jpg";
  static bool WasShown(FirstShowType type);
  static bool IsFirstShow(FirstShowType type);                  // from now on it was shown
  static Task<> WaitTapAsync(Ref<Button> tapToNext);            // which covers the screen until then

protected:
  std::optional<std::string> bgmByName() const override;
  bool hasTriangles() const override { return false; }

  // One thing after the other. What cannot be shown is passed over: the screen must come to life in any case.
  using News = std::vector<std::function<Task<>()>>;
  Task<> TellAsync(News news);
  void AddRoundEnd(News& news, const NetworkModel::JackBaseResponse& reply, int64_t teamId);
  void AddEventPointRewards(News& news, const NetworkModel::JackBaseResponse& reply);
};

// ---- what they are opened with

struct JackCharacterSelectLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(JackCharacterSelectLoadParameter, ISceneLoadParameter)
  FIELD(PickupIndex, int32_t) = 0;
  RECORD_END
  JackCharacterSelectLoadParameter() = default;
  explicit JackCharacterSelectLoadParameter(int64_t teamId) : PickupIndex(static_cast<int32_t>(std::max<int64_t>(0, teamId - 1))) {}
};

struct JackMapLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(JackMapLoadParameter, ISceneLoadParameter)
  FIELD(SiteId, int64_t) = 0;                   // opened at once; 0: none
  RECORD_END
  JackMapLoadParameter() = default;
  explicit JackMapLoadParameter(int64_t siteId) : SiteId(siteId) {}
};

// A battle that has been paid for. It is kept until it is fought, so that it can be resumed.
struct JackBattleLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(JackBattleLoadParameter, ISceneLoadParameter)
  FIELD(Asked, NetworkModel::ReqJackBattlePreparation);
  FIELD(Data, NetworkModel::ResJackBattleUserPreparation);
  FIELD(EnemyIndex, int32_t) = 0;
  RECORD_END
  JackBattleLoadParameter() = default;
  JackBattleLoadParameter(                      // the player has paid now
    const NetworkModel::ReqJackBattlePreparation& asked, NetworkModel::ResJackBattleUserPreparation data);

  const NetworkModel::JackEnemyInfo& EnemyInfo() const { return Data.enemyInfoList.at(static_cast<size_t>(EnemyIndex)); }
  bool IsUser() const { return EnemyInfo().userInfo.has_value(); }
  bool IsValid() const;                         // there is somebody to fight
  void Save() const;
};
