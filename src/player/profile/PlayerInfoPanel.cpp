/*
 * Fills the pages of a profile, covers what its player hides, and keeps dots and arrows in step
 * with the page in view. Initialize hands the model to every page and then the pages to the
 * carousel; a page reports through Pickup, and ShowPlace redraws the marks. Pickup needs the panel
 * that a page gets in its Initialize, so the carousel comes last.
 */
#include "PlayerInfoPanel.h"
#include "foundation/text/MessageManager.h"

namespace Profile {

void PlayerInfoPage::Pickup() { panel->ShowPlace(*this); }

void PlayerInfoPanel::Initialize(const PlayerInfoModel& model, LiveLogMenu& menu) {
  ReplayMenu = &menu;
  std::vector<HideTarget*> hidden;
  std::vector<Color> colors;                    // before the pages give them others: that of a full score tells it
  auto& flags = EnumOf<PlayerInfoHideFlag>().Items();
  for (size_t i = 0; i < std::min(flags.size(), hideTargets.size()); ++i) {
    if (!model.Hides(static_cast<PlayerInfoHideFlag>(flags[i].value))) continue;
    hidden.push_back(&hideTargets[i]);
    for (auto& text : hideTargets[i].texts) colors.push_back(text->GetColor());
  }
  std::vector<CarouselNode*> nodes;
  for (auto& page : pages) {
    page->Initialize(model, *this);
    nodes.push_back(page.Get());
  }
  // After the pages, whose values would otherwise replace the message. Colours are taken in the
  // order in which they were stored, one for each text.
  for (auto color = colors.begin(); auto target : hidden) {
    for (auto& text : target->texts) {
      text->SetText(MessageManager::GetMessage(MessageID::PlayerInfoHide));
      text->SetColor(*color++);
    }
    for (auto& object : target->objects) object->SetActive(false);
  }
  arrowLeft->Clicked().Subscribe(*this, [this] { carousel->MovePickup(Carousel::MoveDir::Left); });
  arrowRight->Clicked().Subscribe(*this, [this] { carousel->MovePickup(Carousel::MoveDir::Right); });
  carousel->Initialize(std::move(nodes), 0, false, Carousel::MoveDir::None);
}

void PlayerInfoPanel::ShowPlace(const PlayerInfoPage& page) {
  for (size_t i = 0; i < dots.size(); ++i) dots[i]->SetActive(pages.at(i).Get() == &page);
  arrowLeft->Host().SetActive(&page != pages.front().Get());
  arrowRight->Host().SetActive(&page != pages.back().Get());
}

DEFINE_COMPONENT(PlayerInfoPanel)

}
