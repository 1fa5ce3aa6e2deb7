#pragma once
// Numbers that change every frame, written into a text without making strings.
#include "engine/core/Task.h"
#include "engine/scene/text/Text.h"

namespace RichTextExtension {

void SetText(Engine::Text& text, int64_t value, bool hasComma = false);
void SetText(Engine::Text& text, float value);
void SetValueOrHyphen(Engine::Text& text, std::optional<int64_t> value, bool hasComma = false);   // "-" for none and for 0
// Counts from one number to the other in so many frames; a tap shows the end at once when it may.
Engine::Task<> StartNumberAnimationAsync(Engine::Ref<Engine::Text> text, int step, int64_t from, int64_t to, bool canSkip = false,
  bool hasComma = false, std::optional<Engine::CancelSource> source = {});

}
