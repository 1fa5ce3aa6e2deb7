/*
 * Lays out a board as squares joined by lines and moves the player's figure along it. Initialize
 * comes first: it makes the squares, sorts them, joins them and finds where she stands, which
 * every later method relies on. A walk sets the new square before anything moves, then scrolls,
 * then moves the figure. Dimming what is behind and turning towards the next square are separate
 * calls, so the caller chooses their moment.
 */
#include "RaidBoardWay.h"
#include "engine/anim/Tween.h"
#include "foundation/InputBlocker.h"
#include "foundation/Sounds.h"
#include "foundation/text/MessageManager.h"
#include "player/Player.h"
#include "player/RewardPopups.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/DownloadedPictures.h"
#include "units/Types.h"

namespace Raids {

// ---- a square

void RaidBoardSquare::Initialize(const RaidSquareMaster& row) {
  using Square = RaidSquareMaster;
  // Kind, Place and Gift all read through this pointer, so it is set before them, and the row must
  // outlive the square.
  master = &row;
  Host().SetActive(true);
  Host().SetAnchoredPosition(Place());
  // The first parameter depends on the kind: for a boss, anything but 0 makes her rare; for an
  // item, it is the type of the reward.
  bool isBoss = Kind() == Square::Kind::RaidBattle, isRare = row.SquareParam1 != 0;
  kinds[0]->SetActive(Kind() == Square::Kind::Episode && !row.StartFlg);
  kinds[1]->SetActive(isBoss && !isRare);
  kinds[2]->SetActive(isBoss && isRare);
  goal->SetActive(row.GoalFlg);
  if (Kind() != Square::Kind::Item) return;
  Forget(itemIcon->LoadingIconAsync(Gift().IconFileName()));
  button->Clicked().Subscribe(
    *this, [this] { Forget(ShowGiftAsync(MessageID::ButtonLabelConfirm, MessageID::ScoutBoardCheckItemAttention)); });
}

void RaidBoardSquare::UpdateReach(const NetworkModel::UserBoard& at) {
  // Standing on 5, squares 1 to 4 are walked, but 5 itself only once she may go on. Until then its
  // item is still shown.
  bool isWalked = master->SquareNo < at.userSquareId || (master->SquareNo == at.userSquareId && at.canGoNext);
  bool hasItem = !isWalked && Kind() == RaidSquareMaster::Kind::Item;
  face->SetColor(isWalked ? walkedColor : Color());
  item->SetActive(hasItem);
  button->SetInteractable(hasItem);
}

Task<> RaidBoardSquare::ShowGiftAsync(MessageID title, MessageID words) const {
  return AcquiredRewardsPopup::ShowAndWaitHideAsync(
    {Gift()}, MessageManager::GetMessage(title), words == MessageID::None ? std::string() : MessageManager::GetMessage(words));
}

// ---- who walks there

void RaidBoardToken::Initialize(const RaidBoardSquare& at, const RaidBoardSquare* next) {
  auto card = FaceOf(Player::Instance().GetBattleUnit());
  auto master = card ? card->CardMaster() : nullptr;
  ResourceManager::Instance().LoadTexture(*playerIconImage, LittleIdolPicture(master ? master->CharacterId : 1, "happy"));
  Host().SetAnchoredPosition(at.Place());
  // Only after the placing, since the direction is taken from where the figure stands.
  if (next) Host().SetScale(ScaleTowards(*next));
  playerAnimation->Play(at.master->GoalFlg ? "Goal" : "Wait");
}

Task<> RaidBoardToken::WalkAsync(const RaidBoardSquare& to) {
  PlaySE(SE::ScoutBoardWalk);
  playerAnimation->Play("Move");
  co_await Tween::Anchored(Host(), to.Place(), 0.6f).SetEase(Ease::InOutQuad);
  PlaySE(SE::ScoutBoardArrive);
  playerAnimation->Play("Arrive");
  co_await playerAnimation->WaitEnd();
  playerAnimation->Play("Wait");
}

Task<> RaidBoardToken::TurnAsync(const RaidBoardSquare& next) {
  auto scale = ScaleTowards(next);
  if (scale != Host().Scale()) co_await Tween::Scale(Host(), scale, 0.2f);
}

Vec3 RaidBoardToken::ScaleTowards(const RaidBoardSquare& next) const {
  // To the left is 1, to the right -1: from x 100 to x 300 the way is 200, so she is mirrored.
  // Straight up or down she keeps her look.
  float way = next.Place().x - Host().AnchoredPosition().x;
  return way == 0 ? Host().Scale() : Vec3{way < 0 ? 1.f : -1.f, 1, 1};
}

// ---- the way

void RaidBoardWay::Initialize(const RaidBoardMaster& board, const NetworkModel::UserBoard& place) {
  isRare = board.RareFlg;
  MakeSquares(board.BoardId);
  MakeLines();
  at = Find(place.userSquareId);
  // Next, At and the scrolling all use this square without asking.
  if (!at) throw std::runtime_error("the player stands nowhere on this board");
  token->Initialize(*at, Next());
  Reach(place);
  scroll->content->SetAnchoredPosition(PlaceInView());
}

void RaidBoardWay::MakeSquares(int32_t boardId) {
  float height = 0;
  for (auto row : RaidSquareMaster::AllBy<&RaidSquareMaster::BoardId>(boardId)) {
    auto square = squareBase->Host().Clone(squareBase->Host().Parent())->Get<RaidBoardSquare>();
    square->Initialize(*row);
    squares.emplace_back(square);
    height = std::max(height, square->Place().y);
  }
  // Lines join neighbours in this list, so it must be sorted before MakeLines.
  std::ranges::sort(squares, {}, [](auto& square) { return square->master->SquareNo; });
  squareBase->Host().SetActive(false);
  // Never lower than the window: a highest square at 1500 needs 1700, but a window of 1900 makes
  // it 1900.
  scroll->content->SetHeight(std::max(height + Margin, scroll->Host().Size().y));
}

void RaidBoardWay::MakeLines() {
  for (size_t i = 1; i < squares.size(); ++i) {
    auto from = squares[i - 1]->Place(), way = squares[i]->Place() - from;
    auto line = lineBase->Host().Clone(lineBase->Host().Parent())->Get<Panel>();
    line->Host().SetActive(true);
    line->Host().SetAnchoredPosition(from);
    line->Host().SetWidth(way.Length());
    // A way of (100, 100) gives a line about 141 long, turned by 45 degrees.
    line->Host().SetRotation(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
    lines.emplace_back(line);
  }
  lineBase->Host().SetActive(false);
}

RaidBoardSquare* RaidBoardWay::Find(int64_t squareNo) const {
  auto found = std::ranges::find(squares, squareNo, [](auto& square) { return int64_t{square->master->SquareNo}; });
  return found == squares.end() ? nullptr : found->Get();
}

void RaidBoardWay::Reach(const NetworkModel::UserBoard& place) {
  for (auto& square : squares) square->UpdateReach(place);
  // Standing on 5, the line from 4 is dimmed and the one from 5 is not.
  for (size_t i = 0; i < lines.size(); ++i)
    lines[i]->SetColor(squares[i]->master->SquareNo < place.userSquareId ? walkedLineColor : isRare ? rareLineColor : Color());
}

Task<> RaidBoardWay::WalkAsync(int64_t squareNo) {
  at = Find(squareNo);
  InputBlock block;
  co_await FollowAsync();
  co_await token->WalkAsync(*at);
}

Task<> RaidBoardWay::TurnAsync() {
  if (auto next = Next()) co_await token->TurnAsync(*next);
}

Vec2 RaidBoardWay::PlaceInView() const {         // with her near the bottom
  auto& content = *scroll->content;
  float hidden = std::max(content.Size().y - scroll->Host().Size().y, 0.f);
  // With 3000 of content in a window of 1900, 1100 is hidden. A square at 1000 moves the content
  // to -800; one at 1800 would need -1600 and stops at -1100.
  return {content.AnchoredPosition().x, -std::clamp(at->Place().y - Margin, 0.f, hidden)};
}

// Only when the next square is not well in view.
Task<> RaidBoardWay::FollowAsync() {
  auto& content = *scroll->content;
  float height = at->Place().y + content.AnchoredPosition().y;
  if (height < Margin / 2 || height > scroll->Host().Size().y - Margin)
    co_await Tween::Anchored(content, PlaceInView(), 0.4f).SetEase(Ease::InOutQuad);
}

}

DEFINE_COMPONENT(Raids::RaidBoardSquare)
DEFINE_COMPONENT(Raids::RaidBoardToken)
DEFINE_COMPONENT(Raids::RaidBoardWay)
