/*
 * Playback moves a frame number on with the clock and runs the actions due on the way; drawing
 * samples the keys of the parts at that number. OnAnimate works out where a step leads and hands
 * the stretch to RunActions, which reports when an action took over; the frame then stays as the
 * action left it. Draw first builds the poses, parents before children, then emits the pictures in
 * drawing order. What was replaced from outside, kept in changes and images, goes before what the
 * sheet says.
 */
#include "SpriteAnimation.h"
#include "../core/Clock.h"
#include <fmt/format.h>
#include <numeric>

namespace Engine {

static constexpr float frameRounding = 1e-3f;     // in frames; time adds up to a hair less than the frames it stands for

// ---- playing

void SpriteAnimation::OnEnable() {
  Drawable::OnEnable();
  if (!playOnEnable) return;
  SetFrame(0);
  Play();
}

void SpriteAnimation::Play() {
  // Calling it while already playing leaves born alone, so repeated calls do not hold the
  // animation up.
  if (!std::exchange(playing, true)) born = Time::Frame();
}

void SpriteAnimation::SetFrame(float value) {
  // Written as a negated range so that NaN is turned away too.
  if (!(value >= 0 && value <= static_cast<float>(LastFrame()))) return;
  frame = value;
  arrived = true;
  born = Time::Frame();
  // RunActions compares this count around a round of actions, and so notices a jump even to the
  // frame it stood on.
  ++jumps;
}

void SpriteAnimation::AddAction(int atFrame, std::function<void()> action) {
  actions.push_back(std::make_shared<Action>(Action{atFrame, std::move(action)}));
}
void SpriteAnimation::ClearActions() {
  // A round under way walks its own copy of the list; the mark keeps the rest of it from running.
  for (auto& action : actions) action->ended = true;
  actions.clear();
}

void SpriteAnimation::OnAnimate() {
  if (!playing || !animation) return;
  // In the frame of its start the step is 0, so the first picture is seen; only actions of a frame
  // just set can run then.
  float step = born == Time::Frame() ? 0 : (unscaled ? Time::UnscaledDelta() : Time::Delta()) * framesPerSecond * speed;
  float last = static_cast<float>(EndFrame()), to = frame + step;
  bool over = to >= last - frameRounding;
  // arrived is cleared before any action runs, so a SetFrame among them can raise it again for the
  // next call.
  if (!RunActions(frame, over ? last : to, std::exchange(arrived, false))) return;
  if (!over) {
    frame = to;
    return;
  }
  frame = last;
  if (!loop) {
    // Cleared before the listeners hear of it, since one of them may call Play; nothing is written
    // after them.
    playing = false;
    finished.Invoke();
    return;
  }
  if (step == 0) return;
  // The last frame is seen as long as any other.
  float length = last + 1;
  if (to < length - frameRounding) {
    frame = to;
    return;
  }
  frame = 0;
  // With the last frame 59 a pass is 60 long: 60.5 becomes 0.5, and 185 becomes 5, which runs the
  // actions of frames 0 to 5 once.
  to = std::fmod(std::max(to - length, 0.f), length);
  if (RunActions(0, to, true)) frame = to;
}

// False when one of them stopped the playback or took it elsewhere.
bool SpriteAnimation::RunActions(float from, float to, bool inclusive) {
  if (actions.empty()) return true;
  // The last frame whose actions count as run. From 12 it is 11 when inclusive, so that 12 has its
  // turn, and 12 otherwise. 11.9995 gives the same, since the stretch that ended there already
  // took in 12.
  int done = inclusive ? static_cast<int>(std::ceil(from - frameRounding)) - 1 : static_cast<int>(std::floor(from + frameRounding));
  while (true) {
    int next = std::numeric_limits<int>::max();
    for (auto& action : actions)
      if (action->frame > done) next = std::min(next, action->frame);
    if (static_cast<float>(next) > to + frameRounding) return true;
    frame = static_cast<float>(next);
    done = next;
    auto round = actions;                    // whatever is added meanwhile has its turn when playback comes by again
    auto jumped = jumps;
    for (auto& action : round)
      if (action->frame == next && !action->ended) {
        action->run();
        // An action may have done away with the component, so no member is touched before this is
        // known.
        if (!IsAlive()) return false;
      }
    if (!playing || jumps != jumped || !IsActive()) return false;
  }
}

// ---- its pictures

SpriteAnimation::Change& SpriteAnimation::ChangeOf(int part) {
  if (part < 0 || part >= PartCount()) throw std::out_of_range(fmt::format("{} has no part {}", Host().Path(), part));
  if (changes.empty()) changes.resize(PartCount());
  return changes[part];
}
void SpriteAnimation::SetPartTexture(int part, TextureRef texture) { ChangeOf(part).texture = std::move(texture); }
void SpriteAnimation::SetPartRegion(int part, Rect pixels) { ChangeOf(part).region = pixels; }
void SpriteAnimation::ShowPart(int part, std::optional<bool> value) { ChangeOf(part).shown = value; }

const TextureRef& SpriteAnimation::PartTexture(int part) const {
  static const TextureRef none;
  if (part < 0 || part >= PartCount()) return none;
  if (auto change = FindChange(part); change && change->texture) return *change->texture;
  return ImageTexture(animation->parts[part].image, animation->parts[part].additive);
}

const TextureRef& SpriteAnimation::ImageTexture(int image, int material) const {
  static const TextureRef none;
  if (!animation || image < 0) return none;
  if (auto index = static_cast<size_t>(image) * 2 + material; index < images.size()) return images[index];
  return image < static_cast<int>(animation->images.size()) ? animation->images[image] : none;
}

void SpriteAnimation::SetImageTexture(int image, TextureRef texture, int material) {
  if (image < 0 || !animation) return;
  // The first replacement copies the sheet's images into both places of each, so the others go on
  // showing what they did.
  if (images.empty())
    for (auto& own : animation->images) {
      images.push_back(own);
      images.push_back(own);
    }
  if (images.size() < static_cast<size_t>(image) * 2 + 2) images.resize(image * 2 + 2);
  for (int i = 0; i < 2; ++i)
    if (material < 0 || material == i) images[image * 2 + i] = texture;
}

void SpriteAnimation::Draw(DrawList& list) {
  if (!shown || !animation || color.a <= 0) return;
  auto& parts = animation->parts;
  poses.resize(parts.size());
  if (drawOrder.size() != parts.size()) {
    drawOrder.resize(parts.size());
    std::iota(drawOrder.begin(), drawOrder.end(), 0);
    // The part's number as second key keeps parts of equal order as they stand.
    std::ranges::sort(drawOrder, {}, [&](int i) { return std::pair(parts[i].order, i); });
  }
  auto& root = Host().World();
  for (size_t i = 0; i < parts.size(); ++i) {
    auto& part = parts[i];
    Vec2 position, scale{1, 1};
    float numbers[4];
    if (part.position.Sample(frame, numbers) >= 2) position = {numbers[0], numbers[1]};
    if (int count = part.scale.Sample(frame, numbers)) scale = {numbers[0], numbers[count > 1 ? 1 : 0]};
    Pose parent{root, 1, true};
    // Only parts before this one have their pose for this frame; any other parent number leaves it
    // under the root.
    if (part.parent >= 0 && part.parent < static_cast<int>(i)) parent = poses[part.parent];
    auto own = Placement::Make(Vec3(position), {0, 0, part.rotation.Empty() ? 0 : part.rotation.Sample(frame)}, Vec3(scale, 1));
    auto change = FindChange(static_cast<int>(i));
    // A value from ShowPart outweighs a hidden parent as well as the part's own keys, and its
    // children inherit the outcome.
    bool visible = change && change->shown ? *change->shown : parent.visible && (part.visible.Empty() || part.visible.Sample(frame) != 0);
    poses[i] = {parent.at * own, parent.alpha * (part.alpha.Empty() ? 1 : part.alpha.Sample(frame)), visible};
  }
  auto& buffer = list.At(sortingOrder, list.Camera().Depth(root.origin));
  for (int i : drawOrder) {
    auto& part = parts[i];
    auto& pose = poses[i];
    auto texture = PartTexture(i).get();
    if (!pose.visible || pose.alpha <= 0 || !texture || texture->Width() == 0) continue;
    Rect pixels{0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    Vec2 whole = pixels.Size();
    if (auto change = FindChange(i); change && change->region) pixels = *change->region;
    else if (float n[4]; part.region.Sample(frame, n) == 4) pixels = {n[0], n[1], n[2], n[3]};
    Vec2 size = part.size == Vec2{} ? pixels.Size() : part.size;
    Color tint = color;
    if (float n[4] = {1, 1, 1, 1}; part.color.Sample(frame, n) >= 3) tint = tint * Color{n[0], n[1], n[2], n[3]};
    tint.a *= pose.alpha;
    // A pivot of 0.5 on a width of 320 puts the left edge at -160. The region is turned from
    // pixels into shares of the texture.
    buffer.AddPicture(pose.at, {-size.x * part.pivot.x, -size.y * part.pivot.y, size.x, size.y},
      {pixels.x / whole.x, pixels.y / whole.y, pixels.width / whole.x, pixels.height / whole.y}, tint, {texture, nullptr, part.additive});
  }
}

}

DEFINE_COMPONENT(Engine::SpriteAnimation)
