#pragma once
// The page of a card: her picture, what she is worth, and what can be done with her. It leafs through all cards that it is given.
//
//   Popup::CardDetailPopup::Open({OneCardModel(userCard, false)});
//   cards->OnLongTapped().Subscribe(*this, [this](int index) { Popup::CardDetailPopup::Open(*cards, index); });
#include "CardSection.h"
#include "Panels.h"
#include "cards/lists/CardIconList.h"
#include "ui/popups/PopupBase.h"

namespace Popup {

namespace CardDetail {

// Flicks, and the way out to one side and in from the other.
class CardDetailPopupAnimation : public Component, public IDragHandler {
  DECLARE_COMPONENT(CardDetailPopupAnimation, Component)
  FIELD(xDragThreshold, float) = 60;            // pixels
  FIELD(flickDuration, float) = 0.2f;           // of each half
  RECORD_END
public:
  Subject<bool> OnFlick;                        // to the left: the next card
  void OnDragEnd(const PointerEvent& event) override { Judge(event, false); }
  void OnScrollEnd(const PointerEvent& event) { Judge(event, true); }        // of a list that is scrolled up and down
  void OnDestroy() override { OnFlick.Complete(); }
  Task<> SlidePopupAsync(bool isLeftFlick, std::function<Task<>()> between);

private:
  void Judge(const PointerEvent& event, bool isScrolling);
};

// The picture's own colours behind it, out of focus.
class CardDetailBackdrop : public Component {
  DECLARE_COMPONENT(CardDetailBackdrop, Component)
  FIELD(now, Ref<RawImage>);
  FIELD(before, Ref<RawImage>);
  RECORD_END
public:
  void Show(const TextureRef& picture);

private:
  TextureRef shown;
};

}

struct CardDetailOptions {
  bool CannotMoveScene = false;                 // nothing on it leads to another screen
  std::optional<int64_t> DormitoryId;           // where the player's cards live, unless they are in the main roster
  std::function<void(int index)> OnChanged;     // this one was locked, turned over, or chose another skill
};

class CardDetailPopup : public PopupBase<CardDetailPopup> {
  DECLARE_COMPONENT(CardDetailPopup, PopupBase<CardDetailPopup>)
  FIELD(closeButton, Ref<Button>);
  FIELD(helpButton, Ref<Object>);
  FIELD(rightSlideButton, Ref<Button>);
  FIELD(leftSlideButton, Ref<Button>);
  FIELD(cardSection, Ref<CardDetail::CardSection>);
  FIELD(statusPanel, Ref<CardDetail::StatusPanelView>);
  FIELD(stockCardPanel, Ref<CardDetail::StockCardPanelView>);
  FIELD(auraPanel, Ref<CardDetail::CardDetailPopupAuraPanelView>);
  FIELD(cardPicture, Ref<Object>);              // gives way to the idol's own page
  FIELD(panelTabMenus, Ref<Object>);
  FIELD(statusTab, Ref<Button>);
  FIELD(auraTab, Ref<Button>);
  FIELD(popupAnimation, Ref<CardDetail::CardDetailPopupAnimation>);
  FIELD(backdrop, Ref<CardDetail::CardDetailBackdrop>);
  RECORD_END
public:
  using Cards = std::vector<CardDetail::OneCardModel>;
  // The one at `index` first. Cards that this version does not know are left out.
  static void Open(Cards cards, int index = 0, CardDetailOptions options = {}) {
    Forget(ShowAndWaitHideAsync(std::move(cards), index, std::move(options)));
  }
  // Those that the list shows; it follows what is done with them.
  static void Open(CardIconList& list, int index, CardDetailOptions options = {});
  static Task<> ShowAndWaitHideAsync(Cards cards, int index = 0, CardDetailOptions options = {});

protected:
  PopupBaseModel createPopupBaseModel() const override { return {.IsAdjustSafeArea = false}; }

private:
  void SetCards(Cards cards, int index, CardDetailOptions options);
  void MakeButtons();
  CardDetail::OneCardModel& Current() { return model->CurrentCard(); }
  CardDetail::CardDetailPopupPanelBase& Panel();
  void ShowPanel(CardDetail::PanelType type);
  void Redraw(bool playCardFlipAnimation = false) { redraw = SetViewAsync(playCardFlipAnimation); }
  Task<> SetViewAsync(bool playCardFlipAnimation);
  Task<> RedrawBetweenAsync();
  Task<> OnFlickAsync(bool isLeftFlick);
  void Changed(Card::UserCard::Record record);

  Task<> SwitchProtectionStateAsync();
  Task<> SwitchSurfaceAsync();
  Task<> ChangeBattleSkillAsync();
  Task<> SetProfileCardAsync();
  Task<> MoveToLessonAsync();
  Task<bool> MoveToTamselAsync();
  void MoveToCharacterDetail();

  std::optional<CardDetail::CardDetailPopupModel> model;
  CardDetailOptions options;
  Task<> redraw;                                // a newer one ends it
};

}
