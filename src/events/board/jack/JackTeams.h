#pragma once
// The teams of the media jack: their colours, who is in them, and how they stand against each other.
//
//   <use template="Jack/Team" name="Team"/>         team->SetTeam(2);
//
// Whoever has a JackTeamColors wears the colours of the team, with all that hangs below it.
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "net/messages/Jack.h"
#include "ui/lists/Carousel.h"
#include "ui/popups/PopupBase.h"
#include "ui/skin/Icon.h"
#include "ui/skin/Theme.h"

struct JackTeamLook {
  Color Main;
  std::string_view Sign;
  static const JackTeamLook& Of(int64_t teamId);               // grey for nobody, and for a team that it does not know
  static const JackTeamLook& Boss();
};

class JackTeamColors : public Component {
  DECLARE_COMPONENT(JackTeamColors, Component)
  FIELD(theme, Ref<Theme>);
  FIELD(signs, std::vector<Ref<Icon>>);
  FIELD(teamName, OptionalRef<Text>);
  RECORD_END
public:
  void SetTeam(int64_t teamId);
  void SetLook(const JackTeamLook& look);
};

// ---- who is ahead

struct JackTeamScore {
  int64_t TeamId = 0, Score = 0;
  std::optional<NetworkModel::JackTeamRoundInfo> Round;         // of a round: what it began and ended with
  int64_t Rank = 0;                                             // 0 is the first; equal scores share theirs
  static std::vector<JackTeamScore> Ranked(std::vector<JackTeamScore> teams);

  static std::vector<JackTeamScore> OfGains(const std::vector<NetworkModel::JackTeamRoundInfo>& teams);
  static std::vector<JackTeamScore> OfSums(const std::vector<NetworkModel::JackTeamRoundInfo>& teams);
  static std::vector<JackTeamScore> OfEvent(const std::vector<NetworkModel::JackEventEndTeamInfo>& teams);
};

class JackTeamRankingRow : public Component {
  DECLARE_COMPONENT(JackTeamRankingRow, Component)
  FIELD(team, Ref<JackTeamColors>);
  FIELD(crown, Ref<Object>);                    // of the first
  FIELD(rank, Ref<Text>);
  FIELD(point, Ref<Text>);
  FIELD(roundPoints, Ref<Object>);              // seen for a round
  FIELD(prevPoint, Ref<Text>);
  FIELD(currentPoint, Ref<Text>);
  RECORD_END
public:
  void SetData(const JackTeamScore& score, bool showsRound);
};

// As many rows as its layout has; the last ones stay empty when there are fewer teams.
class JackTeamRankingPanel : public Component {
  DECLARE_COMPONENT(JackTeamRankingPanel, Component)
  FIELD(panels, std::vector<Ref<JackTeamRankingRow>>);
  FIELD(showsRound, bool) = false;
  RECORD_END
public:
  void SetData(std::vector<JackTeamScore> teams);
};

// ---- who is in them

class JackCharacterIcon : public Component {
  DECLARE_COMPONENT(JackCharacterIcon, Component)
  FIELD(button, Ref<Button>);
  FIELD(icon, Ref<RawImage>);
  FIELD(nameIcon, Ref<RawImage>);
  RECORD_END
public:
  void Initialize(int32_t characterId, bool canSelect);
  void SetIsEnable(bool isEnable) { button->SetInteractable(isEnable); }

private:
  Task<> DecideAsync(int32_t characterId);
};

// One for each team, below the carousel.
class JackTeamDot : public Component {
  DECLARE_COMPONENT(JackTeamDot, Component)
  FIELD(team, Ref<JackTeamColors>);
  FIELD(pickupMark, Ref<Object>);
  RECORD_END
public:
  void Initialize(int64_t teamId) {
    team->SetTeam(teamId);
    ChangeSelection(false);
  }
  void ChangeSelection(bool isPickup) { pickupMark->SetActive(isPickup); }
};

class JackTeamPanel : public CarouselNode {
  DECLARE_COMPONENT(JackTeamPanel, CarouselNode)
  FIELD(team, Ref<JackTeamColors>);
  FIELD(characterNodeBase, Ref<JackCharacterIcon>);
  RECORD_END
public:
  void SetData(int64_t teamId, JackTeamDot* newDot = nullptr);  // without a dot it is only looked at
  void Pickup() override { Choose(true); }
  void RemovePickup() override { Choose(false); }

private:
  void Choose(bool isPickup);
  std::vector<Ref<JackCharacterIcon>> characters;
  Ref<JackTeamDot> dot;
};

class JackCharacterDecidePopup : public BooleanPopupBase<JackCharacterDecidePopup> {
  DECLARE_COMPONENT(JackCharacterDecidePopup, BooleanPopupBase<JackCharacterDecidePopup>)
  FIELD(icon, Ref<RawImage>);
  FIELD(characterName, Ref<Text>);
  RECORD_END
public:
  void SetData(TextureRef picture, std::string_view name);
};

class JackTeamCheckPopup : public PopupBase<JackTeamCheckPopup> {
  DECLARE_COMPONENT(JackTeamCheckPopup, PopupBase<JackTeamCheckPopup>)
  FIELD(teamBase, Ref<JackTeamPanel>);
  RECORD_END
public:
  static Task<> OpenAsync(int64_t teamId);
};
