#include "AuraLevelView.h"
#include "foundation/text/StringExtension.h"
#include "storage/resources/ResourceManager.h"

void AuraLevelView::Render(
  int32_t level, int64_t nextLevelNecessaryPoint, float normalizedNextLevelNecessaryPoint, IdolSegmentType segment, bool isLock) {
  Host().SetActive(true);
  theme->SetMain(IdolSegmentTheme::Get(segment));
  levelText->SetText(isLock ? "-" : std::to_string(level));
  nextLevelExpText->SetText(std::to_string(nextLevelNecessaryPoint));
  nextLevelExpText->Host().SetActive(!isLock);
  atoText->Host().SetActive(!isLock);
  gauge->SetMaxValue(1);
  gauge->SetValueImmediate(normalizedNextLevelNecessaryPoint);
}

AuraStatusUseCase::Places AuraStatusUseCase::Read(std::string_view table) {
  Places places;
  for (auto& line : StringExtension::Split(table, "\n")) {
    if (line.empty()) break;
    auto fields = StringExtension::Split(line, ",");
    if (fields.size() != 4) throw std::runtime_error("a place of an idol's picture has four numbers: " + std::string(line));
    auto number = [&](size_t field) { return StringExtension::ToFloat(fields[field]); };
    places[static_cast<int32_t>(number(0))] = {.Position = {number(1), number(2)}, .Scale = number(3) / 100};
  }
  return places;
}

Task<AuraStatusUseCase::Places> AuraStatusUseCase::GetFacePositionAsync() {
  co_return Read((co_await ResourceManager::Instance().LoadTextAsync("auraCharacterImageArrange.txt")).value_or(""));
}

DEFINE_COMPONENT(AuraLevelView)
