#include "FilterModels.h"
#include "engine/json/Json.h"
#include "foundation/text/MessageManager.h"

using ovo::Component::IndexedToggleModel;

// ---- check boxes

struct FilterValueJsonModel {
  RECORD(FilterValueJsonModel, Engine::NoBase)
  FIELD(FilterItemId, int32_t) = 0;
  FIELD(IsOn, bool) = false;
  RECORD_END
};
struct CheckBoxFilterSaveDataJsonModel {
  RECORD(CheckBoxFilterSaveDataJsonModel, Engine::NoBase)
  FIELD(Values, std::vector<FilterValueJsonModel>);
  RECORD_END
};

std::string CheckBoxFilterModel::ToText() const {
  CheckBoxFilterSaveDataJsonModel data;
  for (auto& option : Options.ToggleModels()) data.Values.push_back({.FilterItemId = option.Index, .IsOn = option.IsOn});
  return Engine::Json::Stringify(data, true);
}

static std::vector<FilterValueJsonModel> ReadValues(const std::string& text) try {
  auto data = text.empty() ? std::nullopt : Engine::Json::Parse<CheckBoxFilterSaveDataJsonModel>(text);
  return data ? std::move(data->Values) : std::vector<FilterValueJsonModel>();
} catch (const Engine::JsonError&) {
  return {};                                    // of another game: as if there were nothing
}

void CheckBoxFilterModel::Load(const std::string& text) {
  auto values = ReadValues(text);
  Options.Load([&](const IndexedToggleModel& option) {
    auto found = std::ranges::find(values, option.Index, &FilterValueJsonModel::FilterItemId);
    return found == values.end() ? option.IsOnByDefault : found->IsOn;
  });
}

// ---- a range

void ValueRangeFilterModel::LoadSaveData() {
  auto stored = SaveManager::GetLongArray(key);
  lower = stored.size() == 2 ? stored[0] : MinNum;
  upper = stored.size() == 2 ? stored[1] : MaxNum;
}
void ValueRangeFilterModel::Update(int64_t& bound, int64_t value) {
  bound = std::clamp(value, MinNum, MaxNum);
  Save();
}
void ValueRangeFilterModel::Reset() {
  lower = MinNum, upper = MaxNum;
  Save();
}

// ---- all of a list

std::string FilterModelBase::CurrentStateText() const {
  return MessageManager::GetMessage(IsDefault() ? MessageID::ButtonLabelFilterOff : MessageID::ButtonLabelFilterOn);
}
