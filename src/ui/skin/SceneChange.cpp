/*
 * Hides the change of scenes behind a picture of the old one, in which a shader opens holes. The
 * leaveScene hook calls Begin, which takes the picture and shows it whole; OnAnimate waits until
 * loading is over, then drives the opening and finally removes the picture. Without a picture,
 * Begin changes nothing.
 */
#include "SceneChange.h"
#include "engine/core/Clock.h"
#include "engine/draw/Shader.h"
#include "engine/scene/graphics/Canvas.h"
#include "engine/scene/graphics/Snapshot.h"
#include "foundation/Hooks.h"
#include "foundation/OverPopups.h"
#include "foundation/SceneManager.h"
#include "ui/popups/ScreenBehind.h"

using namespace Engine;

// They open from below on the left, each with a rim of the new scene's colour.
static Shader changeShader("Skin/SceneChange", R"(
uniform float _Part;
vec4 Shade() {
  vec2 size = Size();
  float rows = 6.0, pixel = rows / size.y;
  vec2 p = local * size * pixel;
  p.x += 0.5 * mod(floor(p.y), 2.0);
  vec2 cell = floor(p) + 0.5, q = p - cell;
  float start = (cell.x / (size.x * pixel) + cell.y / rows) * 0.5, open = clamp((_Part * 1.6 - start) / 0.6, 0.0, 1.0);
  float petals = 1.0 + 0.13 * Wave(atan(q.y, q.x) * 5.0 + open * 2.0), far = length(q) / petals, radius = open * open * 0.92;
  float hole = clamp(0.5 - (far - radius) / pixel, 0.0, 1.0), rim = clamp(0.5 - (far - radius - 0.16 * sqrt(open)) / pixel, 0.0, 1.0);
  return mix(Picture(uv), vec4(tint.rgb, 1.0), rim) * (1.0 - hole);
})");

void SceneChange::OnCreate() { ScreenBehind::InFront = &Host(); }

void SceneChange::Begin() {
  auto picture = Drawing::Remember(OverPopups::All());
  if (!picture) return;
  if (!look) {
    look = std::make_shared<Material>("Skin/SceneChange");
    old->SetMaterial(look);
  }
  // Popups have a camera of their own, and belong to the old picture.
  for (auto camera : Camera::All())
    if (!camera->target) Get<Canvas>()->SetCamera(camera);
  // Starts from the beginning even if the previous change was still running.
  passed = 0;
  look->SetFloat("_Part", 0);
  old->SetTexture(std::move(picture));
  old->Host().SetActive(true);
}

void SceneChange::OnAnimate() {
  // While a scene loads, no time is counted, so the old picture stays whole.
  if (!old->Host().IsActiveSelf() || SceneManager::Instance().IsLoadingScene()) return;
  passed += Time::UnscaledDelta() / seconds;
  look->SetFloat("_Part", passed);
  // The last cells have a start of about 1, and (1 * 1.6 - 1) / 0.6 = 1 opens them fully just now.
  if (passed < 1) return;
  old->Host().SetActive(false);
  old->SetTexture(nullptr);
}

// The instance is looked up when a scene is left, not when the hook is set.
AT_START {
  Hooks::leaveScene = [] { SceneChange::Instance().Begin(); };
}

DEFINE_COMPONENT(SceneChange)
