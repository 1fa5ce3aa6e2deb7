/*
 * Shows a level with its gauge and the points still needed, and reads from a text table where each
 * idol's picture stands.
 */
#include "AuraLevelView.h"
#include "foundation/text/StringExtension.h"
#include "storage/resources/ResourceManager.h"

void AuraLevelView::Render(
  int32_t level, int64_t nextLevelNecessaryPoint, float normalizedNextLevelNecessaryPoint, IdolSegmentType segment, bool isLock) {
  Host().SetActive(true);
  theme->SetMain(IdolSegmentTheme::Get(segment));
  // A locked idol has a dash for her level, and the points vanish with the word before them; the
  // gauge is set all the same.
  levelText->SetText(isLock ? "-" : std::to_string(level));
  nextLevelExpText->SetText(std::to_string(nextLevelNecessaryPoint));
  nextLevelExpText->Host().SetActive(!isLock);
  atoText->Host().SetActive(!isLock);
  gauge->SetMaxValue(1);
  gauge->SetValueImmediate(normalizedNextLevelNecessaryPoint);
}

// A line that makes no sense costs one idol her place, not all of them the screen.
AuraStatusUseCase::Places AuraStatusUseCase::Read(std::string_view table) {
  Places places;
  for (auto& line : StringExtension::Split(table, "\n")) {
    if (line.empty()) break;
    auto fields = StringExtension::Split(line, ",");
    auto id = StringExtension::ToInt(fields.front());
    // Called only once the line is known to have four fields, so the index stays in range.
    // "12,5,-20,45" puts character 12 at (5, -20) with scale 0.45; if she comes twice, the first
    // line holds.
    auto number = [&](size_t field) { return StringExtension::ToFloat(fields[field]); };
    if (!id || fields.size() < 4) LogWarning("no place of an idol's picture: {}", line);
    else places.try_emplace(*id, Vec2{number(1), number(2)}, number(3) / 100);
  }
  return places;
}

Task<AuraStatusUseCase::Places> AuraStatusUseCase::GetFacePositionAsync() {
  // A text that can't be loaded counts as an empty one and gives no places.
  co_return Read((co_await ResourceManager::Instance().LoadTextAsync("auraCharacterImageArrange.txt")).value_or(""));
}

DEFINE_COMPONENT(AuraLevelView)
