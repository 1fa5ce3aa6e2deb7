/*
 * Does the work of graphics, groups, palettes and clips that goes beyond a getter: setters report
 * real changes only, and the palette is looked up towards the root.
 */
#include "Graphic.h"
#include "../ui/Button.h"
#include "Canvas.h"

namespace Engine {

Material& Graphic::OwnMaterial(std::string_view shader) {
  if (!ownsMaterial || !material || material->GetShader().name != shader) {
    // A material with the wanted shader is copied with its values; otherwise a new one starts
    // without them.
    SetMaterial(material && material->GetShader().name == shader ? material->Copy() : MaterialRef(std::make_shared<Material>(shader)));
    ownsMaterial = true;
  }
  return *material;
}

void CanvasGroup::SetAlpha(float value) {
  value = std::clamp(value, 0.f, 1.f);
  if (alpha == value) return;
  alpha = value;
  Changed();
}

void CanvasGroup::SetInteractable(bool value) {
  // The value is stored even on an inactive group, but the controls hear only of a real change on
  // an active one.
  if (std::exchange(interactable, value) == value || !IsActive()) return;
  for (auto control : GetAllBelow<Selectable>()) control->GroupChanged();
}

const PaletteRef& PaletteScope::Of(const Object& object) {
  // The nearest active scope wins, beginning with the object itself.
  for (auto at = &object; at; at = at->Parent())
    for (auto component : at->Components())
      if (auto part = component->AsCanvasPart(); part && part->IsActive() && part->GetRole() == Role::Palette)
        return static_cast<PaletteScope*>(part)->GetPalette();
  return Palette::Base();
}

Rect RectMask::Visible() const {
  Rect box = Host().Bounds();
  // Padding of 6 and 6 in a box 10 wide gives 0, not -2.
  return {box.x + padding.left, box.y + padding.bottom, std::max(box.width - padding.left - padding.right, 0.f),
    std::max(box.height - padding.top - padding.bottom, 0.f)};
}

}

DEFINE_COMPONENT(Engine::Shadow)
DEFINE_COMPONENT(Engine::Outline)
DEFINE_COMPONENT(Engine::CanvasGroup)
DEFINE_COMPONENT(Engine::RectMask)
DEFINE_COMPONENT(Engine::Mask)
