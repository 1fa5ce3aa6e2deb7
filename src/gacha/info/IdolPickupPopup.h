#pragma once
// The idols that a gacha features, or whom a full dream gauge may bring: a strip to leaf through, and the picked one large, before
// and after her special lesson.
#include "cards/CardIcon.h"
#include "cards/CardImage.h"
#include "cards/detail/SkillInfoView.h"
#include "gacha/GachaModel.h"
#include "ui/lists/Carousel.h"
#include "ui/lists/ScrollList.h"
#include "ui/popups/PopupBase.h"

namespace ovo::Gacha {

struct IdolPickupInfo {
  explicit IdolPickupInfo(const CardMaster& card, int64_t tags);
  const CardMaster *Card, *EvolvedCard;
  bool HasEvolution;                            // both are worth a look
  int64_t Tags;
  const CardMaster& GetCard(bool isShowEvolved) const { return isShowEvolved ? *EvolvedCard : *Card; }
  bool Has(int tag) const { return Tags >> tag & 1; }           // new, limited, event bonus, featured
};
// Those that this version knows.
std::vector<IdolPickupInfo> PickupsFrom(const std::vector<GachaPickupInfoModel>& models);

// A small card of the strip. The picked one has more room.
class PickupCardCarouselNode : public CarouselNode {
  DECLARE_COMPONENT(PickupCardCarouselNode, CarouselNode)
  FIELD(cardImage, Ref<CardImage>);
  FIELD(newIcon, Ref<Object>);
  RECORD_END
public:
  static constexpr float PickupedWidth = 250, FreeWidth = 180;
  Subject<> OnPickup;
  void SetData(const IdolPickupInfo& info);
  void Pickup() override;
  void RemovePickup() override { SetWidth(FreeWidth); }
  void Flip(const CardMaster& card) { Forget(cardImage->FlipAnimationAsync({&card, {}, {}, false})); }
  void OnDestroy() override { OnPickup.Complete(); }

private:
  void SetWidth(float width) { Host().SetSizeDelta({width, Host().SizeDelta().y}); }
};

// The large one. The card before her fades away.
class PickedupCardView : public Engine::Component {
  DECLARE_COMPONENT(PickedupCardView, Engine::Component)
  FIELD(pickupCard, Ref<CardImage>);
  FIELD(fadeOutCard, Ref<CardImage>);
  FIELD(fadeOutGroup, Ref<CanvasGroup>);
  FIELD(newIcon, Ref<Object>);
  RECORD_END
public:
  void Show(const CardMaster& card, bool isNew) { showing = ShowAsync(&card, isNew); }
  void Flip(const CardMaster& card);

private:
  Task<> ShowAsync(const CardMaster* card, bool isNew);
  Task<> showing;                               // a newer one ends it
};

struct GachaLogoScrollListData : IFlexibleSizeListData {
  explicit GachaLogoScrollListData(std::string logoName) : LogoName(std::move(logoName)) {}
  std::string LogoName;
};

class GachaLogoScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(GachaLogoScrollListNode, ScrollListNodeBase)
  FIELD(gachaLogo, Ref<RawImage>);
  RECORD_END
public:
  void UpdateData() override;
};

class IdolPickupPopup : public PopupBase<IdolPickupPopup> {
  DECLARE_COMPONENT(IdolPickupPopup, PopupBase<IdolPickupPopup>)
  FIELD(titleText, Ref<Text>);
  FIELD(pickedupCardView, Ref<PickedupCardView>);
  FIELD(carousel, Ref<Carousel>);
  FIELD(nodeBase, Ref<PickupCardCarouselNode>);
  FIELD(changeButton, Ref<Button>);             // to the other form
  FIELD(changeButtonText, Ref<Text>);
  FIELD(infoButton, Ref<Button>);
  FIELD(statusInfo, Ref<CanvasGroup>);          // all that is told of the picked one
  FIELD(rarity, Ref<RarityMark>);
  FIELD(type, Ref<CardTypeMark>);
  FIELD(idolName, Ref<Text>);
  FIELD(maxHp, Ref<Text>);
  FIELD(maxAtk, Ref<Text>);
  FIELD(skills, Ref<ovo::Idol::IdolSelectCardSkillInfoView>);
  FIELD(cardTags, std::vector<Ref<Button>>);    // new, limited, event bonus, featured: those that she has can be seen
  FIELD(attention, Ref<Text>);
  FIELD(dreamGaugeHelpButton, Ref<Button>);
  FIELD(gachaLogos, Ref<Object>);
  FIELD(gachaLogoList, Ref<ovo::ScrollList>);
  RECORD_END
public:
  static Task<> OpenAsync(std::vector<GachaPickupInfoModel> pickups);
  static Task<> OpenAsync(DreamInfoModel dreamInfo);

protected:
  PopupBaseModel createPopupBaseModel() const override { return {.IsDisableBackgroundButton = true, .IsAddAndroidBackButton = false}; }

private:
  void Initialize(std::vector<IdolPickupInfo> given);
  void InitializeDreamGauge(const std::vector<std::string>& logos);
  void Select(size_t index);
  void SwitchForm();
  Task<> RefreshStatusAsync();
  void WriteStatus();
  const IdolPickupInfo& Selected() const { return pickups[selected]; }
  const CardMaster& Card() const { return Selected().GetCard(isShowEvolved); }
  std::vector<IdolPickupInfo> pickups;
  size_t selected = 0;
  bool isShowEvolved = false;
  int skillTab = 0;
  Task<> refreshing;
};

}
