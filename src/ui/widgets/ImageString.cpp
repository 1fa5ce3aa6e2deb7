/*
 * Writes a text as a row of Image objects, one for each character. SetText asks spriteGetter for
 * the sprites, which come either from the component's own lists or from a style chosen with
 * Initialize. Images are made when first needed, then reused or switched off, and the whole row is
 * shifted for its alignment.
 */
#include "ImageString.h"
#include "engine/text/Utf8.h"
#include "foundation/TransformExtension.h"

static Vec2 SizeOf(const SpriteRef& sprite) { return sprite->region.Size() * (100 / sprite->pixelsPerUnit); }

void ImageString::SizeBy(const SpriteRef& sprite) {
  auto size = SizeOf(sprite);
  if (charSize.x > 0 || charSize.y > 0) {
    // A sprite of 40 by 80 with charSize {20, 0} gets the ratio 0.5 both ways, and Width becomes
    // 20 plus spaceSize.
    Vec2 ratio{charSize.x / size.x, charSize.y / size.y};
    magnificationRatio = {charSize.x > 0 ? ratio.x : ratio.y, charSize.y > 0 ? ratio.y : ratio.x};
  }
  Width = size.x * magnificationRatio.x + spaceSize;
}

SpriteRef ImageString::CustomSprite(char32_t character) const {
  for (auto& [key, sprite] : customSprites) {
    size_t at = 0;
    if (!key.empty() && NextCharacter(key, at) == character) return sprite;
  }
  // A character below '0' wraps round to a huge index and so ends up without a sprite, like one
  // past the list.
  auto index = static_cast<size_t>(character - U'0');
  return index < sprites.size() ? sprites[index] : SpriteRef();
}

void ImageString::SetUp() {
  // Without sprites it stays undone, and the next SetText tries again, for instance after
  // ChangeSprites.
  if (isInitialized || sprites.empty()) return;
  SizeBy(sprites.front());
  spriteGetter = [this](char32_t character) { return CustomSprite(character); };
  isInitialized = true;
}

void ImageString::Initialize(Type type) {
  SizeBy(DigitSprites::Find(type, '0'));
  spriteGetter = [type](char32_t character) { return DigitSprites::Find(type, character); };
}

Image& ImageString::ImageAt(size_t index) {
  while (images.size() <= index) {
    auto object = Object::Create("char" + std::to_string(images.size()), &Host());
    // The place is set only here, so Width must be settled before the first text is shown.
    object->SetLocalPosition({Width * static_cast<float>(images.size()), 0, 0});
    auto image = object->Add<Image>();
    image->SetMaterial(material);
    image->SetRaycastTarget(false);
    images.push_back(image);
  }
  return *images[index];
}

void ImageString::SetText(std::string_view value) {
  SetUp();
  size_t count = 0;
  for (size_t at = 0; at < value.size(); ++count) {
    auto character = NextCharacter(value, at);
    auto& image = ImageAt(count);
    auto sprite = character == ' ' || !spriteGetter ? SpriteRef() : spriteGetter(character);
    image.Host().SetActive(sprite != nullptr);
    // A space or an unknown character shows nothing but still counts, so its place in the row
    // stays free.
    if (!sprite) continue;
    image.Host().SetSizeDelta(SizeOf(sprite) * magnificationRatio);
    image.SetSprite(std::move(sprite));
  }
  for (size_t i = count; i < images.size(); ++i) images[i]->Host().SetActive(false);
  if (align == Align::Left) return;
  // Noted once: measured again, the place would already hold the last shift and the row would
  // wander off.
  if (!defaultX) defaultX = Host().LocalPosition().x;
  float part = align == Align::Center ? 0.5f : 1;
  // Centred, with Width 20, scale 1 and three characters, the row moves left by 0.5 * 20 * 2 = 20.
  TransformExtension::SetLocalPositionX(Host(), *defaultX - part * Host().Scale().x * Width * (static_cast<float>(count) - 1));
}

void ImageString::SetMaterial(MaterialRef value) {
  material = std::move(value);
  for (auto& image : images) image->SetMaterial(material);
}

void ImageString::StartNumberAnimation(int step, int64_t from, int64_t to, std::function<void()> callback) {
  StartRoutine(CountAsync(step, from, to, std::move(callback)));
}

Task<> ImageString::CountAsync(int step, int64_t from, int64_t to, std::function<void()> callback) {
  for (int i = 1; i <= step; ++i) {
    // Jumps to the last step, which shows the final number. The flag stays set, so later counts
    // jump too until ResetSkipAnimation.
    if (isSkip) i = step;
    // From 0 to 100 in 4 steps shows 25, 50, 75 and 100. The wider type keeps the product from
    // overflowing.
    SetText(from + static_cast<int64_t>((static_cast<__int128>(to) - from) * i / step));
    co_await FrameWait(Phase::Routines, {});
  }
  if (callback) callback();
}

DEFINE_COMPONENT(ImageString)
