#pragma once
#include "CardSkillMasters.h"
#include "ui/widgets/LoopTexts.h"

namespace ovo {

// Name and effect of one skill. What is too long runs through its line.
class CardSkillDetailView : public Engine::Component {
  DECLARE_COMPONENT(CardSkillDetailView, Component)
  FIELD(skillNameText, Engine::Ref<StreamingText>);
  FIELD(skillDescriptionText, Engine::Ref<StreamingText>);
  RECORD_END
public:
  void Show(const ICardSkillSummary& summary) {
    skillNameText->SetText(summary.SkillName());
    skillDescriptionText->SetText(summary.SkillDescription());
  }
};

}
