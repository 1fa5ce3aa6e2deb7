/*
 * Lays a blurred picture of the screen beneath the graphic that dims it. Enabling only sets a
 * mark; the next late update takes the picture, and each one after that fits its opacity to the
 * dimming. The list of leaving popups is shared by all instances.
 */
#include "ScreenBehind.h"
#include "PopupBaseModel.h"
#include "engine/scene/graphics/Snapshot.h"
#include "foundation/GaussianBlurTexture.h"
#include "foundation/OverPopups.h"

void ScreenBehind::Take() {
  // Without the popup itself, which may be there already.
  auto popup = Host().Parent();
  auto others = OverPopups::All();
  others.insert(others.end(), leaving.begin(), leaving.end());
  others.insert(others.end(), {popup, InFront});
  auto screen = Drawing::Remember(std::move(others));
  if (!screen) return;
  if (!picture) {
    auto object = Object::Create("Screen", popup);
    object->SetAnchors({0, 0}, {1, 1});
    object->SetSizeDelta({});
    object->SetIndex(Host().Index());
    picture = object->Add<RawImage>();
    picture->SetRaycastTarget(false);
  }
  picture->SetTexture(ovo::GaussianBlurTexture(std::move(screen), 130, 1, 4).BluredTexture());
  picture->Host().SetActive(true);
}

void ScreenBehind::OnLateUpdate() {
  if (std::exchange(isNew, false)) Take();
  if (!picture) return;
  // A light veil is for popups beside which the screen is still to be read.
  constexpr float clear = PopupBaseModel::FadeAlphaLight, soft = 0.4f;
  auto dim = Get<Graphic>();
  // Opacity is 0 up to clear, 1 from 0.4 on, and 0.5 halfway between them.
  picture->SetOpacity(std::clamp((dim->GetAlpha() * dim->Opacity() - clear) / (soft - clear), 0.f, 1.f));
}

void ScreenBehind::Leave() { leaving.push_back(Host().Parent()); }

void ScreenBehind::OnDisable() {
  // Ends what Leave began; otherwise this popup would be missing from later pictures when it is
  // shown again.
  std::erase(leaving, Host().Parent());
  if (!picture) return;
  picture->Host().SetActive(false);
  // The texture is let go, while the object stays for the next Take.
  picture->SetTexture(nullptr);
}

DEFINE_COMPONENT(ScreenBehind)
