#pragma once
// Pictures of the downloads in the place of what a layout has.
#include "engine/scene/graphics/Image.h"
#include "foundation/Basics.h"

// An image that gets its picture from a downloaded file.
class ImageReplacer : public Component {
  DECLARE_COMPONENT(ImageReplacer, Component)
  FIELD(fileName, std::string);
  FIELD(border, Edges);
  RECORD_END
public:
  void SetFileName(std::string name) { fileName = std::move(name); }
  Task<> ReplaceAsync();
  static Task<> ReplaceAllAsync(Ref<Component> component);     // below it
};

// An idol as a little one; higher numbers go round among them, but for the twins'.
std::string LittleIdolPicture(size_t characterId, std::string_view pose);

// Puts a painted picture, where the world has it, in place of a plain sign.
class PaintedSign : public Component {
  DECLARE_COMPONENT(PaintedSign, Component)
  FIELD(picture, std::string);
  FIELD(instead, OptionalRef<Graphic>);
  FIELD(together, OptionalRef<Object>);         // appears with it
  RECORD_END
public:
  void SetPicture(std::string name);
  void OnStart() override { Forget(ShowAsync()); }

private:
  Task<> ShowAsync();
  bool isShown = false;
};
