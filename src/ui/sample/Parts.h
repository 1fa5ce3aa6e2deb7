#pragma once
// Popups put together from parts, and what tells of an idol: ./play --scene SampleParts
// Nobody has logged in here: an idol and some things are lent to the player.
#include "idols/StatusViews.h"
#include "ui/popups/BasePopUp.h"

class SamplePopups : public Component {
  COMPONENT(SamplePopups, Component)
  FIELD(trade, Ref<Button>);
  FIELD(use, Ref<Button>);
  FIELD(sell, Ref<Button>);
  FIELD(sellOne, Ref<Button>);
  FIELD(ask, Ref<Button>);
  FIELD(change, Ref<Button>);
  FIELD(letter, Ref<Button>);
  FIELD(draw, Ref<Button>);
  RECORD_END
public:
  void OnStart() override;
};

// Ends when it is closed.
class SampleLetterPopup : public AwaitablePopupBase<SampleLetterPopup> {
  COMPONENT(SampleLetterPopup, AwaitablePopupBase<SampleLetterPopup>)
  FIELD(close, Ref<Button>);
  RECORD_END
protected:
  void initialize() override {
    close->Clicked().Subscribe(*this, [this] { Hide(); });
  }
};

// Ends with the lot that was drawn, or with none.
class SampleLotPopup : public GetValuePopupBase<SampleLotPopup, std::optional<int>> {
  COMPONENT(SampleLotPopup, GetValuePopupBase<SampleLotPopup, std::optional<int>>)
  FIELD(lots, std::vector<Ref<Button>>);
  RECORD_END
protected:
  void initialize() override;
};

class SampleIdol : public Component {
  COMPONENT(SampleIdol, Component)
  FIELD(bar, Ref<UserStatusBarView>);
  FIELD(items, std::vector<Ref<StatusItem>>);
  FIELD(over, Ref<PopupBelongingIdolOver>);
  FIELD(bonus, Ref<CardDetailAuraTotalBonus>);
  FIELD(ornament, Ref<CardDetailOrnament>);
  FIELD(skills, Ref<StatusPanelSkillText>);
  FIELD(lock, Ref<Toggle>);
  RECORD_END
public:
  void OnStart() override;

private:
  void Render();
  ovo::Idol::DormitoryInfoModel place;
};
