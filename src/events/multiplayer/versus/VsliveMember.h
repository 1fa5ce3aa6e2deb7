#pragma once
// Who is in a room whose players sing against each other. The computer's take the seats that stay empty.
#include "VsliveMasters.h"
#include "cards/Potential.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/text/Text.h"
#include "events/multiplayer/stamp/StampView.h"
#include "live/stage/LiveTypes.h"
#include "net/messages/VersusLive.h"
#include "player/HonorModel.h"
#include "ui/skin/Theme.h"

namespace ovo::Event::Vslive {

struct VsliveRelationModel {
  VsliveRelationModel(int64_t type = 0, bool isHideRelation = false);
  RelationType Type;
  std::string Name;                             // "FRIEND"
};

// What every screen of the room says of somebody.
struct VslivePersonModel {
  std::optional<int64_t> UserId;                // none: nobody has come yet; 0: one of the computer's
  std::string UserName, UnitName;
  std::string LevelText;                        // empty for the computer's
  int32_t CardId = 0;                           // whose figure stands there
  VsliveRelationModel Relation;
  bool IsGhost() const { return UserId == 0; }
  operator StampPlayerProfile() const { return {UserId.value_or(0), UserName, CardId}; }
  std::string StandUpImage() const;             // empty when this device does not know the card

  static VslivePersonModel Ghost();
  template<class Member> static VslivePersonModel Of(const Member& member, int32_t cardId);
};

// While the room fills, the others do not show themselves.
struct VsliveMemberInfoModel : VslivePersonModel {
  VsliveMemberInfoModel(const NetworkModel::VsliveMemberNetworkModel* member, bool isMatchingComplete);
  std::string CharaImageFileName;
  std::vector<HonorInfoModel> HonorInfoList;
  bool IsEmpty() const { return !UserId; }
};

// One who gets ready for the song.
struct VsliveWaitMemberInfoModel : VslivePersonModel {
  explicit VsliveWaitMemberInfoModel(const NetworkModel::VsliveWaitMember& member);
  std::optional<int32_t> Voltage;
  ::VoltageRank VoltageRank = ::VoltageRank::None;
  std::string EventPointRank = "-";
  bool Prepared = true;
  ::Difficulty Difficulty;
};

struct VsliveFinishMemberModel : VslivePersonModel {
  explicit VsliveFinishMemberModel(const NetworkModel::VsliveFinishMemberNetworkModel& member);
  const CardMaster* UnitLeaderCardMaster;       // none: this device does not know it
  std::optional<ovo::Idol::PotentialModel> PotentialModel;
  int32_t Rank = 0;                             // as the server ranks the room
  ::Difficulty Difficulty;
  int32_t Score = 0;
  int32_t DifficultyBonus = 0;                  // percent
  NetworkModel::VsliveFinishCombo Combo;
  std::optional<int64_t> Tension, Atk;
  bool IsFullCombo = false, IsFullPerfect = false;
};

// ---- how they look

// A difficulty by its name and colour.
class DifficultyIcon : public Engine::Component {
  DECLARE_COMPONENT(DifficultyIcon, Engine::Component)
  FIELD(face, Ref<Panel>);
  FIELD(word, Ref<Text>);
  RECORD_END
public:
  void Render(Difficulty difficulty);
};

// A stage of her own, each place in another colour, and who stands on it.
class VslivePersonView : public Engine::Component {
  DECLARE_COMPONENT(VslivePersonView, Engine::Component)
  FIELD(theme, Ref<Theme>);
  FIELD(placeColors, std::vector<Color>);
  FIELD(relationTypeText, Ref<Text>);
  FIELD(userNameText, Ref<Text>);
  FIELD(unitNameText, Ref<Text>);
  FIELD(userLevelText, Ref<Text>);
  FIELD(charaImage, Ref<RawImage>);
  RECORD_END
public:
  void Render(const VslivePersonModel& person, int32_t place); // 0: an empty one
  void ShowPicture(std::string fileName);       // none for an empty name
};

class VoltageRankIcon : public Engine::Component {
  DECLARE_COMPONENT(VoltageRankIcon, Engine::Component)
  FIELD(face, Ref<Panel>);
  FIELD(letter, Ref<Text>);
  FIELD(sign, Ref<Text>);                       // plus or minus
  FIELD(colors, std::vector<Color>);            // from E to S
  RECORD_END
public:
  void Render(VoltageRank rank);
};

}
