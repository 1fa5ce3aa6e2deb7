#pragma once
// Everything that the player may know of a gacha before she draws: its description, the chances of every card, and its steps.
//
//   co_await ShowGachaDetailPopupUseCase::ShowAsync(gacha, GachaDetailType::Gacha);
#include "GachaDetailModel.h"
#include "cards/CardAcquiredState.h"
#include "cards/CardIcon.h"
#include "device/pages/WebView.h"
#include "engine/scene/ui/Button.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupBase.h"

namespace ovo::Gacha {

ENUMERATION(GachaDetailType, int32_t, None = 0, Gacha = 1, Rate = 2, Step = 3)

namespace ShowGachaDetailPopupUseCase {
Task<> ShowAsync(GachaModelRef gacha, GachaDetailType startTabType);           // ends when the popup has closed
}

class GachaDetailScrollListNodeCard : public Engine::Component {
  DECLARE_COMPONENT(GachaDetailScrollListNodeCard, Engine::Component)
  FIELD(cardIcon, Ref<CardIcon>);
  FIELD(cardNameText, Ref<Text>);
  FIELD(cardRateText, Ref<Text>);
  FIELD(tagObjects, std::vector<Ref<Object>>);  // new, limited, event bonus, featured
  FIELD(acquiredStateView, Ref<CardAcquiredStateView>);
  FIELD(cardDetailButton, Ref<Button>);
  FIELD(fontColors, std::vector<Color>);        // usual, featured
  RECORD_END
public:
  void OnCreate() override;
  void SetData(const DetailCardData& cardData, bool isChanceUp);

private:
  int64_t cardId = 0;
};

class GachaDetailScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(GachaDetailScrollListNode, ScrollListNodeBase)
  FIELD(face, Ref<Object>);                     // moves while a part of the list opens or closes
  FIELD(canvasGroup, Ref<CanvasGroup>);
  FIELD(nodeTypeObjects, std::vector<Ref<Object>>);            // by GachaDetailListNodeType
  FIELD(captionText, Ref<Text>);
  FIELD(categoryCaptionText, Ref<Text>);
  FIELD(rarityMark, Ref<RarityMark>);
  FIELD(rarityCaptionText, Ref<Text>);
  FIELD(rarityTotalRateText, Ref<Text>);
  FIELD(rarityCaptionBase, Ref<Graphic>);
  FIELD(rarityColors, std::vector<Color>);      // usual, while a chance is running
  FIELD(openArrows, std::vector<Ref<Object>>);
  FIELD(nodeCards, std::vector<Ref<GachaDetailScrollListNodeCard>>);
  FIELD(chanceUpRateObject, Ref<Object>);       // what the switch leads to
  FIELD(normalRateObject, Ref<Object>);
  FIELD(cautionText, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;
  void Slide(float fromY, float toY, bool fadesIn, bool fadesOut);

private:
  Tween sliding, fading;
};

class GachaDetailStepUpListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(GachaDetailStepUpListNode, ScrollListNodeBase)
  FIELD(stepUpImage, Ref<RawImage>);
  RECORD_END
public:
  void UpdateData() override;
};

class GachaDetailPopup : public PopupBase<GachaDetailPopup> {
  DECLARE_COMPONENT(GachaDetailPopup, PopupBase<GachaDetailPopup>)
  FIELD(tabs, std::vector<Ref<Toggle>>);        // by GachaDetailType, from Gacha on
  FIELD(views, std::vector<Ref<Object>>);
  FIELD(stepMenu, Ref<Object>);
  FIELD(stepTab, Ref<Toggle>);                  // one for each step
  FIELD(rateScrollList, Ref<ovo::ScrollList>);
  FIELD(stepUpScrollList, Ref<ovo::ScrollList>);
  FIELD(webView, Ref<Orrery::WebView>);
  RECORD_END
public:
  void Initialize(GachaDetailModel givenModel, const GachaStepInfoModel& step, GachaDetailType firstView);
  Task<> ShowAsync() override;
  Task<> HideAsync() override;

private:
  static constexpr float NodeSize = 70, PositionAnimationSec = 0.3f, PositionAnimationOffset = 30;
  std::vector<GachaDetailType> Types() const;
  void MakeStepMenu(const GachaStepInfoModel& step);
  void SwitchTab(GachaDetailType type);
  void ShowPage();
  void MakeRateList(bool keepsPosition);
  void TapRow(const GachaDetailListData& row);
  void SwitchRows(const GachaDetailListData& caption);
  Task<> CloseRowsAsync(int caption, int lines);
  // Of the rows behind a caption those that belong to it come and go, and the others make room.
  void SlideRows(int caption, int lines, bool opens);
  std::optional<GachaDetailModel> model;
  GachaDetailRows rows;
  GachaDetailType shown = GachaDetailType::None;
  int64_t currentStepId = 1;
  bool isShown = false;
  Task<> closing;
};

}
