/*
 * Changes the frame's height by what the list's viewport lacks or has to spare, between lowest and
 * highest: content of 500 in a viewport of 400 adds 100.
 */
#include "FitList.h"

void FitList::OnCreate() {
  highest = Host().Size().y;
  list->content->GetOrAdd<ResizeNotice>()->onResized.Add(*this, [this] { Fit(); });
}

void FitList::Fit() {
  float missing = list->content->Size().y - list->Viewport().Size().y;
  Host().SetHeight(std::clamp(Host().Size().y + missing, lowest, highest));
}

DEFINE_COMPONENT(FitList)
