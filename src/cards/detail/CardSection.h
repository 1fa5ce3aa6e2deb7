#pragma once
// The picture on a card's page. A tap turns it on its side and lets it fill the screen; there it gets its large picture, the
// autograph and the light of its rarity.
#include "CardDetailModels.h"
#include "cards/CardImage.h"
#include "engine/scene/ui/Button.h"

namespace Popup::CardDetail {

// Light that plays over the large picture, by rarity.
class LargeCardImageEffectAnimation : public Component {
  DECLARE_COMPONENT(LargeCardImageEffectAnimation, Component)
  RECORD_END
public:
  void Play(Rarity rarity);                     // from its beginning; nothing for most
  void Stop();
  static bool HasEffect(Rarity rarity) { return !TemplateOf(rarity).empty(); }

private:
  static std::string_view TemplateOf(Rarity rarity);
  std::map<std::string, Ref<Object>, std::less<>> effects;     // each made when it is first wanted
};

// Switches what lies over the large picture; it can hide itself as well.
class LargeCardImageMenuPresenter : public Component {
  DECLARE_COMPONENT(LargeCardImageMenuPresenter, Component)
  FIELD(menuOpenButton, Ref<Button>);
  FIELD(buttonParent, Ref<Object>);             // what the menu opens
  FIELD(buttonOffButton, Ref<Button>);
  FIELD(allOnButton, Ref<Button>);
public:
  FIELD(effectOffButton, Ref<Button>);
  FIELD(effectOnButton, Ref<Button>);
  RECORD_END
  void OnCreate() override;
  void Open(bool isOpen);
  void ShowEffectState(bool isOn);

private:
  void RenderButtons(bool all);
};

class CardSection : public Component {
  DECLARE_COMPONENT(CardSection, Component)
  FIELD(cardImage, Ref<CardImage>);
  FIELD(newMark, Ref<Object>);
  FIELD(zoomButtons, std::vector<Ref<Button>>);
  FIELD(large, Ref<Object>);                    // over the whole screen
  FIELD(veil, Ref<Graphic>);
  FIELD(largeCardImage, Ref<CardImage>);
  FIELD(largeCardSign, Ref<RawImage>);
  FIELD(largeCardButton, Ref<Button>);
  FIELD(effect, Ref<LargeCardImageEffectAnimation>);
  FIELD(menu, Ref<LargeCardImageMenuPresenter>);
  FIELD(MagnifiedPosition, Vec3);
  FIELD(Rotation, Vec3) = { 0, 0, -90 };
  RECORD_END
public:
  Subject<bool> OnShowOrHideLargeCard;          // as it begins to open, and when it has closed
  void OnCreate() override;
  void OnDestroy() override { OnShowOrHideLargeCard.Complete(); }

  Task<> SetView(const OneCardModel& card, bool isFlip);
  void ClearPicture();                          // until that of the next card has come
  void DisableEffect();
  void EnableEffectIfNeeded();
  bool IsLargeShown() const { return large->IsActive(); }
  const TextureRef& Picture() const { return cardImage->Textures().CardTexture; }

private:
  static constexpr float Seconds = 0.4f;
  bool HasAnyEffect() const { return image->HasSign() || LargeCardImageEffectAnimation::HasEffect(RarityOf()); }
  Rarity RarityOf() const { return static_cast<Rarity>(image->RarityId()); }
  Task<> ShowLargeAsync();
  Task<> HideLargeAsync();
  Task<> FetchLargeAsync();
  Task<> ShowSignAsync();
  Task<> Scale(Vec3 position, float scale, Vec3 rotation, float darkness);
  void RenderLarge();
  float LargeScale() const;
  Vec3 PlaceOfSmall() const;
  std::optional<CardImageModel> image;
  bool isShowEffect = true;
  int64_t largeTextureCardId = 0;
  Task<> fetching, signing;
};

}
