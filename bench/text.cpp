// Setting texts: a paragraph from nothing, one that is typed character by character, and a number that counts each frame.
#include "engine/text/DistanceField.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextLayout.h"
#include "engine/text/Utf8.h"
#include <benchmark/benchmark.h>
#include <fmt/format.h>

using namespace Engine;

namespace {

const std::string paragraph =
  "「今日のライブ、最高だったね！」と、ひなたは汗をぬぐいながら笑った。客席のペンライトはまだ揺れていて、アンコールの声が天井まで届いている。"
  "あの日、小さな公園のステージで歌った三人が、いま一万人の前に立っている。Perfect Combo の文字が、モニターの上で静かに光っていた。"
  "次の曲のイントロが流れると、会場はふたたび一つの波になる。「行こう、みんなが待ってる」。その言葉に、二人は深くうなずいた。";

void SetParagraph(benchmark::State& state) {
  TextLayout layout;
  for (auto _ : state) {
    layout.Set("", {});
    layout.Set(paragraph, {.size = 24}, {600, 0});
    benchmark::DoNotOptimize(layout.Glyphs().data());
  }
  state.counters["characters"] = static_cast<double>(CountCharacters(paragraph));
}

// All steps of typing the paragraph, with and without what is known from the step before.
void TypeParagraph(benchmark::State& state) {
  TextLayout layout;
  for (auto _ : state)
    for (size_t end = 0; end < paragraph.size();) {
      NextCharacter(paragraph, end);
      if (state.range(0)) layout.Set("", {});
      layout.Set(std::string_view(paragraph).substr(0, end), {.size = 24}, {600, 0});
      benchmark::DoNotOptimize(layout.Glyphs().data());
    }
}

void CountUp(benchmark::State& state) {
  TextLayout layout;
  int64_t number = 1'000'000;
  for (auto _ : state) {
    char text[32];
    auto end = fmt::format_to(text, "{}", number += 137);
    layout.Set({text, end}, {.size = 40, .alignment = TextAlignment::MiddleRight}, {300, 50});
    benchmark::DoNotOptimize(layout.Glyphs().data());
  }
}

// What a glyph costs when it is drawn for the first time.
void MakeGlyphPicture(benchmark::State& state) {
  auto& font = Font::Named("main");
  GlyphOutline outline;
  DistanceField field;
  size_t position = 0;
  for (auto _ : state) {
    LoadOutline(font.Find(NextCharacter(paragraph, position)).id, outline);
    MakeDistanceField(outline, GlyphAtlas::texelsPerSize, GlyphAtlas::range, field);
    if (position == paragraph.size()) position = 0;
  }
}

BENCHMARK(SetParagraph)->Unit(benchmark::kMicrosecond);
BENCHMARK(TypeParagraph)->Arg(0)->Arg(1)->ArgName("anew")->Unit(benchmark::kMicrosecond);
BENCHMARK(CountUp);
BENCHMARK(MakeGlyphPicture)->Unit(benchmark::kMicrosecond);

}

BENCHMARK_MAIN();
