/*
 * Hands amount, wave and color to the lane's material and draws it as one strip, or draws nothing
 * while amount is 0.
 */
#include "SynchroLane.h"
#include "live/view/LaneStrip.h"

using namespace Engine;

void SynchroLane::Draw(DrawList& list) {
  static const PropertyId amountId("_Amount"), waveId("_Wave"), colorId("_Color");
  look->SetFloat(amountId, amount);
  look->SetFloat(waveId, wave);
  look->SetColor(colorId, color);
  if (amount <= 0) return;
  constexpr float width = 8.4f;                  // of seven lanes and a rail on each side
  // Both edges stay at -4.2 and 4.2, whatever value the callback receives.
  LaneStrip::Add(list.At(sortingOrder), Host().World(), look.get(), -LaneCalculator::TOffset, 1, 56, {}, {}, {}, false,
    [](float) { return std::pair(-width / 2, width / 2); });
}

DEFINE_COMPONENT(SynchroLane)
