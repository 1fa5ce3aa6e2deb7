#pragma once
// A board's way of squares, and who walks on it.
#include "engine/anim/Clip.h"
#include "engine/scene/graphics/Image.h"
#include "engine/scene/ui/Button.h"
#include "engine/scene/ui/ScrollView.h"
#include "events/board/RaidMasters.h"
#include "foundation/Basics.h"
#include "foundation/text/MessageID.h"
#include "net/messages/Raid.h"
#include "player/RewardIcon.h"

namespace Raids {

class RaidBoardSquare : public Component {
  DECLARE_COMPONENT(RaidBoardSquare, Component)
  FIELD(face, Ref<Panel>);
  FIELD(walkedColor, Color);
  FIELD(kinds, std::vector<Ref<Object>>);       // an episode, a boss, a rare one
  FIELD(item, Ref<Object>);
  FIELD(itemIcon, Ref<ItemIcon>);
  FIELD(goal, Ref<Object>);
  FIELD(button, Ref<Button>);                   // tells what the item is
  RECORD_END
public:
  void Initialize(const RaidSquareMaster& row);
  void UpdateReach(const NetworkModel::UserBoard& at);
  Task<> ShowGiftAsync(MessageID title, MessageID words) const;
  RaidSquareMaster::Kind Kind() const { return static_cast<RaidSquareMaster::Kind>(master->SquareType); }
  Vec2 Place() const { return {static_cast<float>(master->PositionX), static_cast<float>(master->PositionY)}; }
  const RaidSquareMaster* master = nullptr;

private:
  RewardData Gift() const { return {static_cast<RewardType>(master->SquareParam1), master->SquareParam2, master->SquareParam3}; }
};

// The player's leader; she looks where she is going.
class RaidBoardToken : public Component {
  DECLARE_COMPONENT(RaidBoardToken, Component)
  FIELD(playerIconImage, Ref<RawImage>);
  FIELD(playerAnimation, Ref<ClipPlayer>);
  RECORD_END
public:
  void Initialize(const RaidBoardSquare& at, const RaidBoardSquare* next);
  Task<> WalkAsync(const RaidBoardSquare& to);
  Task<> TurnAsync(const RaidBoardSquare& next);
  void Cheer() { playerAnimation->Play("Goal"); }

private:
  Vec3 ScaleTowards(const RaidBoardSquare& next) const;
};

class RaidBoardWay : public Component {
  DECLARE_COMPONENT(RaidBoardWay, Component)
  FIELD(scroll, Ref<ScrollView>);
  FIELD(squareBase, Ref<RaidBoardSquare>);
  FIELD(lineBase, Ref<Panel>);
  FIELD(rareLineColor, Color);
  FIELD(walkedLineColor, Color);
  FIELD(token, Ref<RaidBoardToken>);
  RECORD_END
public:
  void Initialize(const RaidBoardMaster& board, const NetworkModel::UserBoard& place);      // throws when that is no square of the board
  bool Has(int64_t squareNo) const { return Find(squareNo); }
  const RaidBoardSquare& At() const { return *at; }
  const RaidBoardSquare* Next() const { return Find(at->master->SquareNo + 1); }            // none at the goal
  Task<> WalkAsync(int64_t squareNo);
  Task<> TurnAsync();                           // towards the next one
  void Reach(const NetworkModel::UserBoard& place);            // what lies behind her is dimmed
  void Cheer() { token->Cheer(); }

private:
  static constexpr float Margin = 200;
  void MakeSquares(int32_t boardId);
  void MakeLines();
  RaidBoardSquare* Find(int64_t squareNo) const;
  Vec2 PlaceInView() const;
  Task<> FollowAsync();
  bool isRare = false;
  std::vector<Ref<RaidBoardSquare>> squares;    // by their numbers
  std::vector<Ref<Panel>> lines;                // each leads from the square of its index
  Ref<RaidBoardSquare> at;
};

}
