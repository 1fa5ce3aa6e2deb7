/*
 * Fills a before-and-after figure and defines the small view components that the lesson screens
 * share.
 */
#include "LessonPresenter.h"

namespace Lessons {

void ChangeView::Show(std::string from, std::string to, bool isDecreased) {
  // Compared before the moves below, which leave both strings unspecified.
  for (auto object : {&after->Host(), arrow.Get()}) object->SetActive(from != to);
  before->SetText(std::move(from));
  after->SetText(std::move(to));
  after->SetColor(isDecreased ? decreasedColor : increasedColor);
}

}

DEFINE_COMPONENT(Lessons::LessonButtonsView)
DEFINE_COMPONENT(Lessons::ChangeView)
