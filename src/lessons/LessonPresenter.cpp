#include "LessonPresenter.h"

namespace Lessons {

void ChangeView::Show(int64_t from, int64_t to) {
  before->SetText(std::to_string(from));
  after->SetText(std::to_string(to));
  after->SetColor(to < from ? decreasedColor : increasedColor);
  for (auto object : {&after->Host(), arrow.Get()}) object->SetActive(from != to);
}

}

DEFINE_COMPONENT(Lessons::LessonButtonsView)
DEFINE_COMPONENT(Lessons::ChangeView)
