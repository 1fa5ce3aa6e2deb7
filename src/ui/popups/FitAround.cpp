/*
 * Makes the frame as high as its content wants plus the margins: 300 with a SizeDelta of -40 gives
 * 340.
 */
#include "FitAround.h"

void FitAround::Arrange() {
  float height = Engine::MeasureLayout(*content).preferred.y - content->SizeDelta().y;
  if (height != Host().Size().y) Host().SetHeight(height);
}

DEFINE_COMPONENT(FitAround)
