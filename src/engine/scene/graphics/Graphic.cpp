#include "Graphic.h"
#include "Canvas.h"

namespace Engine {

Material& Graphic::OwnMaterial(std::string_view shader) {
  if (!ownsMaterial || !material || material->GetShader().name != shader) {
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

Rect RectMask::Visible() const {
  Rect box = Host().Bounds();
  return {box.x + padding.left, box.y + padding.bottom, std::max(box.width - padding.left - padding.right, 0.f), std::max(box.height - padding.top - padding.bottom, 0.f)};
}

}
