#pragma once
// What stands around the presents: how they are sorted, what one of them is, how long it waits.
#include "PresentBox.h"
#include "engine/scene/text/Text.h"
#include "shop/LimitedShopTimer.h"
#include "ui/skin/Icon.h"
#include "ui/sorting/SortFilterButtons.h"
#include "ui/widgets/LoopTexts.h"
#include "ui/widgets/Panels.h"

// Above cards: those to receive, or those to sell.
class PresentSortFilter : public SortFilterButtons {
  DECLARE_COMPONENT(PresentSortFilter, SortFilterButtons)
  RECORD_END
public:
  void Show(PresentCardChoice& shown) {
    choice = &shown;
    Render();
  }

protected:
  Task<bool> EditAsync(SortFilterTab tab) override;
  const SortChoice& Sort() const override { return choice->Sort; }
  const FilterModelBase& Filter() const override { return choice->Filter; }

private:
  PresentCardChoice* choice = nullptr;
};

class PresentOtherFilterPopup : public SortFilterPopup {
  DECLARE_COMPONENT(PresentOtherFilterPopup, SortFilterPopup)
  RECORD_END
protected:
  bool AsksBeforeDiscarding() const override { return false; }
};

// Slides in with the name and the message of the present that was tapped.
class PresentInfo : public PanelDisplayer {
  DECLARE_COMPONENT(PresentInfo, PanelDisplayer)
  FIELD(header, Ref<Text>);
  FIELD(description, Ref<MessageBar>);
  FIELD(frameButton, Ref<Button>);
  RECORD_END
public:
  static constexpr float DiffPos = -6, MoveTime = 0.3f;
  using PanelDisplayer::Initialize;
  void Initialize() override;
  void Show(std::string name, std::string message);
  void Hide();

private:
  void SetData(std::string_view name, std::string message);
};

// How long a present can still be received.
class InterimPresentTimer : public LimitedShopTimer {
  DECLARE_COMPONENT(InterimPresentTimer, LimitedShopTimer)
  FIELD(plate, Ref<Panel>);
  RECORD_END
  void updateData(int64_t seconds) override;
};
