/*
 * Fills a carousel with the player's units and keeps the one in front as the selected unit. The
 * unit list, the total attacks and the carousel's nodes share one index, so their order has to
 * stay the same. Initialize appends to the lists and subscribes to the buttons, so it is meant to
 * be called once.
 */
#include "EventUnitSelector.h"
#include "foundation/text/Format.h"
#include "live/stage/LiveStageAttackCalculator.h"
#include "player/Player.h"

namespace ovo::Event {

void EventUnitSelector::Initialize(const LiveChoice& choice) {
  musicType = choice.Chart.Type();
  for (auto& unit : Player::Instance().UserUnitList)
    if (std::ranges::any_of(unit.GetUserCardList(), [](auto& card) { return card != nullptr; })) {
      // Units without a single card are left out, so an index here isn't the unit's place in the
      // player's own list.
      playerUnitList.push_back(unit);
      totalAtks.push_back(LiveStageAttackCalculator::GetTotalAtk(unit, musicType));
    }
  if (playerUnitList.empty()) throw std::runtime_error("nobody stands in any unit");

  std::vector<CarouselNode*> nodes;
  for (size_t i = 0; i < playerUnitList.size(); ++i) {
    auto node = nodeBase->Host().Clone(&carousel->Host())->Get<LiveStageUnitNode>();
    node->Initialize(playerUnitList[i], musicType, [this, i] { UpdatePickupUnit(i); });
    nodes.push_back(node);
  }
  // Hidden after the cloning, so that the copies are taken from an active node.
  nodeBase->Host().SetActive(false);
  // When the chosen unit was left out as empty, the first one stands in front.
  auto found = std::ranges::find(playerUnitList, choice.Unit.userUnitId, &Unit::userUnitId);
  auto first = found == playerUnitList.end() ? 0 : found - playerUnitList.begin();
  carousel->Initialize(nodes, static_cast<int>(first), nodes.size() > 2, Carousel::MoveDir::None);

  for (auto [arrow, dir] : {std::pair{leftArrow, Carousel::MoveDir::Left}, {rightArrow, Carousel::MoveDir::Right}}) {
    arrow->Host().SetActive(nodes.size() > 1);
    arrow->Clicked().Subscribe(*this, [this, dir] {
      // Either arrow swaps 0 and 1.
      if (playerUnitList.size() == 2) carousel->MovePickupAt(1 - carousel->PickupIndex());         // two have an end on each side
      else carousel->MovePickup(dir);
    });
  }
  // On a tie the first wins: 300, 500, 500 leads to index 1.
  recommendButton->Clicked().Subscribe(
    *this, [this] { carousel->MovePickupAt(static_cast<int>(std::ranges::max_element(totalAtks) - totalAtks.begin())); });
}

void EventUnitSelector::UpdatePickupUnit(size_t index) {
  pickupedUnit = playerUnitList[index];
  tensionText->SetText(Format("{0:#,0}", pickupedUnit.CalculateTension()));
  totalAtkText->SetText(Format("{0:#,0}", totalAtks[index]));
  auto& nodes = carousel->Nodes();
  // The unit in front and its neighbours, around the ends: with five nodes, index 0 gives 0, 1 and
  // 4. Adding the size before taking one away keeps the unsigned index from falling below zero.
  for (size_t i : {index, index + 1, index + nodes.size() - 1}) dynamic_cast<LiveStageUnitNode&>(*nodes[i % nodes.size()]).ShowIdols();
}

}

DEFINE_COMPONENT(ovo::Event::EventUnitSelector)
