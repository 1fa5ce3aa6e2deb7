/*
 * Shows a card's picture small and, on a tap, enlarged and turned over the whole screen. SetView
 * stores the image model that the later steps read, so it has to run before the large picture
 * opens. Opening lays the large picture exactly over the small one, hides the small one and tweens
 * to full size; closing goes the same way back. The large texture, the autograph and the light
 * come on top of that, each on its own: the members fetching and signing hold the loads under way,
 * and a new assignment replaces the earlier load.
 */
#include "CardSection.h"
#include "engine/anim/Tween.h"
#include "engine/scene/Layout.h"
#include "foundation/AndroidBackButton.h"
#include "foundation/InputBlocker.h"
#include "foundation/ScreenUtility.h"
#include "storage/resources/ResourceManager.h"

namespace Popup::CardDetail {

// ---- light

std::string_view LargeCardImageEffectAnimation::TemplateOf(Rarity rarity) {
  // An empty name means that the rarity has no light: Play stops there, and HasEffect turns it
  // into false.
  return rarity == Rarity::PlatinumS ? "PlatinumEffect" : rarity == Rarity::BirthdayS ? "BirthdayEffect" : "";
}

void LargeCardImageEffectAnimation::Play(Rarity rarity) {
  // Comes before the test of the name, so a rarity without light also puts out the light of the
  // card before.
  Stop();
  auto name = TemplateOf(rarity);
  if (name.empty()) return;
  // The lookup adds an empty entry, which is filled at once; Stop dereferences each entry, so none
  // may stay empty. A second Play of the same rarity reuses the object.
  auto& made = effects[std::string(name)];
  if (!made) made = Layouts::Create(name, &Host());
  made->SetActive(true);
}

void LargeCardImageEffectAnimation::Stop() {
  for (auto& [name, object] : effects) object->SetActive(false);
}

// ---- its menu

void LargeCardImageMenuPresenter::OnCreate() {
  menuOpenButton->Clicked().Subscribe(*this, [this] { Open(!buttonParent->IsActiveSelf()); });
  buttonOffButton->Clicked().Subscribe(*this, [this] { RenderButtons(false); });
  allOnButton->Clicked().Subscribe(*this, [this] { RenderButtons(true); });
}
void LargeCardImageMenuPresenter::Open(bool isOpen) {
  // Done on closing too: a menu that was hidden by buttonOffButton has its opening button again
  // the next time.
  RenderButtons(true);
  buttonParent->SetActive(isOpen);
}
void LargeCardImageMenuPresenter::ShowEffectState(bool isOn) {
  // The button on view is the one that changes the state: while the effect is on, only the off
  // button shows.
  effectOffButton->Host().SetActive(isOn);
  effectOnButton->Host().SetActive(!isOn);
}
void LargeCardImageMenuPresenter::RenderButtons(bool all) {
  allOnButton->Host().SetActive(!all);
  menuOpenButton->Host().SetActive(all);
  // With all set, the list stays as it is; after allOnButton it takes another tap on
  // menuOpenButton to open it.
  if (!all) buttonParent->SetActive(false);
}

// ---- the small picture

void CardSection::OnCreate() {
  for (auto& button : zoomButtons) button->Clicked().Subscribe(*this, [this] { Forget(ShowLargeAsync()); });
  largeCardButton->Clicked().Subscribe(*this, [this] { Forget(HideLargeAsync()); });
  // Both handlers keep a copy of this lambda, as it is local to OnCreate. isShowEffect is set
  // first because EnableEffectIfNeeded tests it.
  auto switchEffect = [this](bool isOn) {
    isShowEffect = isOn;
    menu->ShowEffectState(isOn);
    if (isOn) EnableEffectIfNeeded();
    else DisableEffect();
  };
  menu->effectOffButton->Clicked().Subscribe(*this, [=] { switchEffect(false); });
  menu->effectOnButton->Clicked().Subscribe(*this, [=] { switchEffect(true); });
}

// Everything needed from card is taken before the wait, since it is only a reference. RenderLarge
// borrows the small picture's textures, so it has to follow the load.
Task<> CardSection::SetView(const OneCardModel& card, bool isFlip) {
  image = card.UserParameter().CardImageModel;
  newMark->SetActive(card.IsNew);
  bool isShowable = card.IsShowableLargeCard;
  for (auto& button : zoomButtons) button->SetInteractable(isShowable);
  Tween::KillAll(cardImage->Host());            // a flip may have been cut short
  cardImage->Host().SetScale(1);
  co_await (isFlip ? cardImage->FlipAnimationAsync(*image) : cardImage->LoadAndRenderAsync(*image));
  if (!large->IsActive()) co_return;
  if (isShowable) RenderLarge();
  else co_await HideLargeAsync();
}

void CardSection::ClearPicture() {
  fetching = {};
  // With 0 here the next RenderLarge fetches again, even for the same card.
  largeTextureCardId = 0;
  cardImage->Clear();
  largeCardImage->Clear();
}

// ---- the large one

// On its side, a card is as high as the screen where it was wide before.
float CardSection::LargeScale() const {
  // Both sizes are crosswise because the picture lies on its side. With a canvas 1600 high and a
  // picture 400 wide the scale is 4; on a tablet the canvas width is divided by the picture's
  // height instead.
  auto size = cardImage->Host().Size();
  return ScreenUtility::GetDeviceAspectRatioType() == AspectRatioType::Tablet ? ScreenConst::BaseCanvasSize.x / size.y
                                                                              : ScreenConst::BaseCanvasSize.y / size.x;
}

Vec3 CardSection::PlaceOfSmall() const { return Vec3(large->ToLocal(Vec2(cardImage->Host().WorldPosition())), 0); }

Task<> CardSection::Scale(Vec3 position, float scale, Vec3 rotation, float darkness) {
  auto& picture = largeCardImage->Host();
  // Not part of the sequence and not awaited; it lasts the same Seconds, so both end together.
  Tween::Alpha(*veil, darkness, Seconds);
  co_await Tween::Sequence()
    .Append(Tween::Position(picture, position, Seconds))
    .Join(Tween::Scale(picture, scale, Seconds))
    .Join(Tween::Rotation(picture, rotation, Seconds))
    .SetEase(Ease::OutQuad)
    .SetTarget(picture);
}

// What is there already is seen at once; the large picture takes its place when it has come.
void CardSection::RenderLarge() {
  // Holds the card whose large texture has arrived, or 0. With 5 loaded, opening card 5 again
  // skips the fetch; card 7 resets it to 0 and starts one.
  if (largeTextureCardId != image->SurfaceCardId()) {
    largeTextureCardId = 0;
    largeCardImage->RenderTextures(cardImage->Textures());
    fetching = FetchLargeAsync();
  }
  menu->Host().SetActive(HasAnyEffect());
}

Task<> CardSection::FetchLargeAsync() {
  // A copy, because SetView may replace image during the wait and the id must belong to what was
  // loaded. A failed load leaves 0, so the next RenderLarge tries again.
  auto wanted = *image;
  if (co_await largeCardImage->LoadAndRenderLargeCardAsync(wanted)) largeTextureCardId = wanted.SurfaceCardId();
}

Task<> CardSection::ShowLargeAsync() {
  // Lives until the coroutine ends, so input stays blocked through the whole animation.
  InputBlock block;
  OnShowOrHideLargeCard.Publish(true);
  large->SetActive(true);
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(*largeCardButton);
  menu->Open(false);
  RenderLarge();
  auto& picture = largeCardImage->Host();
  // The start is the small picture's place, scale and upright position under a clear veil, so the
  // exchange below is not noticed.
  picture.SetLocalPosition(PlaceOfSmall());
  picture.SetScale(1);
  picture.SetRotation(Vec3{});
  veil->SetAlpha(0);
  cardImage->Host().SetActive(false);
  co_await Scale(MagnifiedPosition, LargeScale(), Rotation, 1);
  menu->ShowEffectState(isShowEffect);
  EnableEffectIfNeeded();
}

Task<> CardSection::HideLargeAsync() {
  ButtonExtensionForAndroidBackButton::UnsetAndroidBackButton(*largeCardButton);
  InputBlock block;
  // If the large texture had not come yet, its id is still 0 and the next opening fetches it anew.
  fetching = {};
  menu->Open(false);
  menu->Host().SetActive(false);
  DisableEffect();
  co_await Scale(PlaceOfSmall(), 1, {}, 0);
  OnShowOrHideLargeCard.Publish(false);
  large->SetActive(false);
  cardImage->Host().SetActive(true);
}

void CardSection::DisableEffect() {
  signing = {};
  largeCardSign->Host().SetActive(false);
  effect->Stop();
}

void CardSection::EnableEffectIfNeeded() {
  // Callers need not check: with the switch off or the large picture closed nothing starts.
  if (!isShowEffect || !large->IsActive()) return;
  effect->Play(RarityOf());
  if (image->HasSign()) signing = ShowSignAsync();
}

Task<> CardSection::ShowSignAsync() {
  auto texture = co_await ResourceManager::Instance().LoadTextureAsync(image->AutographFileName());
  largeCardSign->SetTexture(texture);
  // The native size has to be set before it is read below: 800 by 400 at a rate of 0.5 becomes 400
  // by 200. The sign is turned on last, so it does not appear unscaled.
  largeCardSign->SetNativeSize();
  auto& sign = largeCardSign->Host();
  sign.SetSize(sign.Size() * largeCardImage->ScaleDownRate());
  sign.SetActive(true);
}

}

DEFINE_COMPONENT(Popup::CardDetail::LargeCardImageEffectAnimation)
DEFINE_COMPONENT(Popup::CardDetail::LargeCardImageMenuPresenter)
DEFINE_COMPONENT(Popup::CardDetail::CardSection)
