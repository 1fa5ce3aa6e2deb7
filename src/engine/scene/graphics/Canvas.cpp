/*
 * Converts between pixels and world positions for cameras, and works out which camera and sorting
 * order a canvas has. Enabled cameras stand in one shared list, which Camera::All puts in order
 * before handing it out. A canvas without a setting of its own asks the canvas around it, and the
 * outermost falls back to the main camera. Changes to cameras or canvas settings here raise
 * ObjectWorld::canvasVersion.
 */
#include "Canvas.h"
#include "../ui/Input.h"

namespace Engine {

// ---- cameras

static std::vector<Camera*>& Cameras() {
  static std::vector<Camera*> cameras;
  return cameras;
}

void Camera::OnEnable() {
  Cameras().push_back(this);
  ++ObjectWorld::canvasVersion;
}
void Camera::OnDisable() {
  std::erase(Cameras(), this);
  ++ObjectWorld::canvasVersion;
}

// Sorts the shared list in place. Only a strictly smaller order moves forward, so cameras of equal
// order keep their sequence.
const std::vector<Camera*>& Camera::All() {
  auto& all = Cameras();
  // Few, and nearly always in order: orders may change at any time.
  for (size_t i = 1; i < all.size(); ++i)
    for (size_t j = i; j > 0 && all[j]->order < all[j - 1]->order; --j) std::swap(all[j], all[j - 1]);
  return all;
}

// The camera of lowest order that draws to no texture, or null.
Camera* Camera::Main() {
  for (auto camera : All())
    if (!camera->target) return camera;
  return nullptr;
}

static float Aspect(const Texture* target) {
  Vec2 pixels = target ? Vec2{float(target->Width()), float(target->Height())} : Input::ScreenPixels();
  return pixels.x / std::max(pixels.y, 1.f);
}

CameraView Camera::View() const {
  CameraView view;
  auto& place = Host().World();
  float aspect = Aspect(target.get());
  if (orthographic) {
    // Without a size the view is as high as the screen in units: 640 gives a half height of 320,
    // and an aspect of 1.775 a half width of 568.
    float half = size > 0 ? size : ObjectWorld::ScreenSize().y / 2;
    view.projection = Matrix::Orthographic(half * aspect, half) * Matrix::View(place);
    // Flat means that the camera's x and y axes run along those of the world, without any turn.
    view.flat = place.x.y == 0 && place.x.z == 0 && place.y.x == 0 && place.y.z == 0;
  } else {
    view.projection = Matrix::Perspective(fieldOfView, aspect, nearPlane) * Matrix::View(place);
    view.flat = false;
  }
  view.clear = clear == CameraClear::Color;
  view.clearColor = background;
  view.target = target.get();
  view.eye = place.origin;
  float length = place.z.Length();
  if (length > 0) view.forward = place.z * (1 / length);
  return view;
}

// Follows the line of sight through the pixel to the plane at `planeZ`. An orthographic camera
// shifts the start of the line, a perspective one tilts its direction.
Vec3 Camera::ToWorld(Vec2 pixel, float planeZ) const {
  Vec2 pixels = target ? Vec2{float(target->Width()), float(target->Height())} : Input::ScreenPixels();
  Vec2 at{pixel.x / pixels.x * 2 - 1, pixel.y / pixels.y * 2 - 1};
  auto& place = Host().World();
  // Axes are brought to length 1 so that the scale of the camera's object does not distort the
  // result.
  auto unit = [](Vec3 v) {
    float length = v.Length();
    return length > 0 ? v * (1 / length) : v;
  };
  Vec3 x = unit(place.x), y = unit(place.y), z = unit(place.z), from = place.origin, along = z;
  float aspect = Aspect(target.get());
  if (orthographic) {
    float half = size > 0 ? size : ObjectWorld::ScreenSize().y / 2;
    from += x * (at.x * half * aspect) + y * (at.y * half);
  } else {
    // Half the angle in radians: 60 degrees give tan 30°, about 0.577.
    float half = std::tan(fieldOfView * pi / 360);
    along = z + x * (at.x * half * aspect) + y * (at.y * half);
  }
  // A line parallel to the plane never meets it, and the division below would be by zero.
  if (along.z == 0) return from;
  return from + along * ((planeZ - from.z) / along.z);
}

static Vec2 Project(const Matrix& projection, Vec3 world, Vec2 pixels) {
  auto p = projection.Apply(world);
  float w = p.w != 0 ? p.w : 1;
  return {(p.x / w + 1) * pixels.x / 2, (p.y / w + 1) * pixels.y / 2};
}

Vec2 Camera::ToPixel(Vec3 world) const {
  return Project(View().projection, world, target ? Vec2{float(target->Width()), float(target->Height())} : Input::ScreenPixels());
}

// ---- canvases

bool Canvas::IsSeparate() const {
  auto outer = Outer();
  return !outer || overrideSorting || (camera && camera.Get() != outer->GetCamera());
}

int Canvas::SortingOrder() const {
  auto outer = Outer();
  return !outer || overrideSorting ? sortingOrder : outer->SortingOrder();
}

void Canvas::SetOverrideSorting(bool value) {
  overrideSorting = value;
  ++ObjectWorld::canvasVersion;
}

void Canvas::SetCamera(Camera* value) {
  camera = value;
  ++ObjectWorld::canvasVersion;
}

Camera* Canvas::GetCamera() const {
  // An inactive camera counts as not set.
  if (camera && camera->IsActive()) return camera.Get();
  auto outer = Outer();
  return outer ? outer->GetCamera() : Camera::Main();
}

int64_t Canvas::HitOrder() const {
  auto& all = Camera::All();
  // Without a camera the search ends at the list's end, so such a canvas ranks above those of all
  // cameras.
  auto place = std::ranges::find(all, GetCamera()) - all.begin();
  // The camera's place outweighs any sorting order. Adding keeps negative orders right: place 1
  // with order -1 gives 4294967295, still above place 0 with the largest int.
  return (static_cast<int64_t>(place) << 32) + SortingOrder();
}

Vec2 Canvas::PixelToWorld(Vec2 pixel) const {
  if (auto seenBy = GetCamera()) return seenBy->ToWorld(pixel, Host().World().origin.z);
  // Without a camera the screen's middle is the origin: on 2272 pixels for 1136 units, pixel 1704
  // lies at 852 - 568 = 284.
  Vec2 pixels = Input::ScreenPixels(), units = ObjectWorld::ScreenSize();
  return {pixel.x / pixels.x * units.x - units.x / 2, pixel.y / pixels.y * units.y - units.y / 2};
}

}

DEFINE_COMPONENT(Engine::Camera)
DEFINE_COMPONENT(Engine::Canvas)
