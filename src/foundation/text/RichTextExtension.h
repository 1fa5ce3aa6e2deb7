#pragma once
// Numbers that change every frame, written into a text without making strings.
#include "engine/core/Task.h"
#include "engine/scene/text/Text.h"

namespace RichTextExtension {

struct NumberOptions {
  bool hasComma = false;         // 1,234
  bool canSkip = false;          // a tap shows the end of the animation at once
};

void SetText(Engine::Text& text, int64_t value, NumberOptions options = {});
void SetText(Engine::Text& text, float value);
void SetValueOrHyphen(Engine::Text& text, std::optional<int64_t> value, NumberOptions options = {});   // "-" for none and for 0
// Counts from one number to the other in so many frames.
Engine::Task<> StartNumberAnimationAsync(Engine::Ref<Engine::Text> text, int step, int64_t from, int64_t to, NumberOptions options = {},
  std::optional<Engine::CancelSource> source = {});

}
