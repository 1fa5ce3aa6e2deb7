#pragma once
// The sites of the city and the ways between them, in the colours of who holds them.
#include "JackTeams.h"
#include "engine/anim/Clip.h"
#include "engine/anim/Tween.h"
#include "events/board/JackMasters.h"

class JackMapObjectBase : public Component {
  ABSTRACT_COMPONENT(JackMapObjectBase, Component)
protected:
  FIELD(team, Ref<JackTeamColors>);
  RECORD_END
public:
  bool IsChanged() const { return prevTeam != nowTeam; }        // since the map was drawn the last time
  void ChangeNowSprite() { team->SetTeam(nowTeam); }
  void ChangePrevSprite() { team->SetTeam(prevTeam); }

protected:
  void initialize(const NetworkModel::SiteInfo& site);
  int64_t prevTeam = 0, nowTeam = 0;
};

class JackMapLine : public JackMapObjectBase {
  DECLARE_COMPONENT(JackMapLine, JackMapObjectBase)
  FIELD(look, Ref<CanvasGroup>);
  RECORD_END
public:
  void SetData(const NetworkModel::SiteInfo& site1, const NetworkModel::SiteInfo& site2);
  void Fade(float alpha, float duration) { Tween::Alpha(*look, alpha, duration); }
};

class JackMapSite : public JackMapObjectBase {
public:
  MEMBER_ENUMERATION(BattleStatus, int32_t, Advantage = 0, LittleAdvantage = 1, LittleDisadvantage = 2, Disadvantage = 3)
  DECLARE_COMPONENT(JackMapSite, JackMapObjectBase)
  FIELD(button, Ref<Button>);
  FIELD(looks, std::vector<Ref<Object>>);       // by kind
  FIELD(flag, Ref<RawImage>);                   // who keeps a team's home
  FIELD(ripple, Ref<JackTeamColors>);
  FIELD(attackIcon, Ref<Object>);
  FIELD(statusPlate, Ref<Object>);
  FIELD(triangleImage, Ref<Icon>);
  FIELD(pointText, Ref<Text>);
  FIELD(advantageColor, Color);
  FIELD(disadvantageColor, Color);
  FIELD(updateAnimation, Ref<ClipPlayer>);
  FIELD(siteAnimation, Ref<ClipPlayer>);        // a clip for each battle status
  RECORD_END
public:
  NetworkModel::SiteInfo* Site = nullptr;
  int32_t SiteType() const { return Site->Master()->Type; }
  void SetData(NetworkModel::SiteInfo& site);
  void ShowRipple();                            // as before the map was drawn anew
  Task<> PlayUpdateAsync();                     // and as it is now
  void ShowAttackIcon(int64_t teamId);
  void SetOpen(bool isOpen) { button->SetInteractable(isOpen); }
  Task<> OpenDetailAsync();

  // How the team stands at a site, from everybody's popularity there. None when it is not among them, or alone.
  static std::optional<BattleStatus> CalculateBattleStatus(
    std::vector<NetworkModel::JackPopular> popularList, int64_t teamId, int64_t nowTeam);
};
