/*
 * Turns filter choices into stored values and back. Check boxes are kept either as JSON text or as
 * the bits of one integer, and a range as two numbers. Whatever the store does not know falls back
 * to the default of the option or to the full range.
 */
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
  // Options that are off are written too, so that Load can tell them from options it has never
  // seen, which take their default.
  for (auto& option : Options.ToggleModels()) data.Values.push_back({.FilterItemId = option.Index, .IsOn = option.IsOn});
  return Engine::Json::Stringify(data, {.unicodeEscapes = true});
}

void CheckBoxFilterModel::Load(const std::string& text) {
  // Text that does not fit the record gives an empty list, and every option is then as by default.
  auto values = Engine::Json::ParseIfFits<CheckBoxFilterSaveDataJsonModel>(text).value_or(CheckBoxFilterSaveDataJsonModel()).Values;
  Options.Load([&](const IndexedToggleModel& option) {
    auto found = std::ranges::find(values, option.Index, &FilterValueJsonModel::FilterItemId);
    return found == values.end() ? option.IsOnByDefault : found->IsOn;
  });
}

// ---- bits

void AbstractFilterGroup::LoadBits(CheckBoxGroupModel& options, const SaveManager::Key& key, BitOf bitOf) {
  bool isStored = SaveManager::HasKey(key);
  int32_t bits = isStored ? SaveManager::GetInt(key, 0) : 0;
  options.Load([&](const IndexedToggleModel& option) {
    // With 5 stored, binary 101, the options of bits 0 and 2 are on and that of bit 1 is off.
    // Without a stored value the bit is -1, which leads to the default.
    int bit = isStored ? bitOf(option.Index) : -1;
    return bit < 0 ? option.IsOnByDefault : (bits >> bit & 1) != 0;
  });
}

// Bits that were stored before they had their present meaning are forgotten by the first who reads any.
void AbstractFilterGroup::LoadSaveData() {
  constexpr int32_t presentVersion = 1;
  if (SaveManager::GetInt(SaveKey::FilterSaveVersion, 0) != presentVersion) {
    SaveManager::DeleteKey(saveKey);
    SaveManager::SetInt(SaveKey::FilterSaveVersion, presentVersion);
    SaveManager::Save();
  }
  LoadBits(Options, saveKey, bitOf);
}

void AbstractFilterGroup::Save() {
  int32_t bits = 0;
  for (auto& option : Options.ToggleModels())
    if (int bit = bitOf(option.Index); option.IsOn && bit >= 0) bits |= 1 << bit;
  // A missing key stands for the default. A stored 0 is a choice of its own, with every bit off,
  // which is why LoadBits asks for the key first.
  if (IsDefault()) SaveManager::DeleteKey(saveKey);
  else SaveManager::SetInt(saveKey, bits);
}

// ---- a range

void ValueRangeFilterModel::LoadSaveData() {
  auto stored = SaveManager::GetLongArray(key);
  // Anything but exactly two numbers, such as nothing stored yet, gives the full range.
  lower = stored.size() == 2 ? stored[0] : MinNum;
  upper = stored.size() == 2 ? stored[1] : MaxNum;
}
void ValueRangeFilterModel::Update(int64_t& bound, int64_t value) {
  // The bound is a reference to lower or upper. Between 1 and 30, a value of 45 is kept as 30.
  bound = std::clamp(value, MinNum, MaxNum);
  Save();
}
void ValueRangeFilterModel::Reset() {
  lower = MinNum;
  upper = MaxNum;
  Save();
}

// ---- all of a list

std::string FilterModelBase::CurrentStateText() const {
  return MessageManager::GetMessage(IsDefault() ? MessageID::ButtonLabelFilterOff : MessageID::ButtonLabelFilterOn);
}
