/*
 * Maps what a live is paid with to its texts, icon and recovery item, and keeps the boost the
 * player chose last in the save data. One switch answers the four lookups, so their answers for a
 * type cannot drift apart. The boost settings share a key made of type and situation, and the
 * config for one live is filled from the same lookups.
 */
#include "ConsumeResource.h"
#include "foundation/text/MessageManager.h"
#include "player/Gauges.h"
#include "storage/SaveManager.h"

namespace {

struct Resource {
  MessageID name = MessageID::None, shortName = MessageID::None;
  ItemCategory category = ItemCategory::Other;
  ItemEffectType effect = ItemEffectType::None;
};

// A type without a row, such as LivePoint, gets the defaults: no names, category Other, effect
// None. GuerrillaPoint has names but keeps the other two defaults, in step with IsRecoverableType.
Resource Of(ConsumeResourceType type) {
  using enum ConsumeResourceType;
  auto ofEvent = [](MessageID name, MessageID shortName, ItemEffectType effect) {
    return Resource{name, shortName, ItemCategory::EventItem, effect};
  };
  switch (type) {
    case Charisma: return {MessageID::CP, MessageID::CP, ItemCategory::Recovery, ItemEffectType::Charisma};
    case TryPoint: return ofEvent(MessageID::TryPoint, MessageID::ShortNameTryPoint, ItemEffectType::TryPoint);
    case VividEnergy: return ofEvent(MessageID::VividEnergy, MessageID::ShortNameVividEnergy, ItemEffectType::VividEnergy);
    case EpRecorder: return ofEvent(MessageID::EpRecorder, MessageID::ShortNameEpRecorder, ItemEffectType::EpRecorder);
    case GuerrillaPoint: return {MessageID::JackGuerrillaPoint, MessageID::ShortNameGuerrillaPoint};
    case MeteorsEnergy: return ofEvent(MessageID::MeteorsEnergy, MessageID::ShortNameMeteorsEnergy, ItemEffectType::MeteorsEnergy);
    case MelodicEnergy: return ofEvent(MessageID::MelodicEnergy, MessageID::ShortNameMelodicEnergy, ItemEffectType::MelodicEnergy);
    default: return {};
  }
}

std::string TextOf(MessageID id) { return id == MessageID::None ? std::string() : MessageManager::GetMessage(id); }

// The key holds the enumerators' names, so renaming one changes the key and a choice saved before
// is no longer found.
SaveManager::Key KeyOf(SaveKey key, ConsumeResourceType type, ConsumeSituation situation) {
  return {key, std::string(Engine::NameOf(type)) + std::string(Engine::NameOf(situation))};
}

}

namespace ConsumeResourceTypeExtension {

std::string GetResourceName(ConsumeResourceType type) { return TextOf(Of(type).name); }
std::string GetResourceShortName(ConsumeResourceType type) { return TextOf(Of(type).shortName); }
ItemCategory GetRecoveryItemCategory(ConsumeResourceType type) { return Of(type).category; }
ItemEffectType GetRecoveryItemEffectType(ConsumeResourceType type) { return Of(type).effect; }

// "icon_vivid_energy.png.enc"
std::string GetIconFileName(ConsumeResourceType type) {
  std::string name = "icon";
  for (char letter : Engine::NameOf(type)) {
    // Each capital becomes an underscore and its small letter, so the first one also parts the
    // name from "icon".
    if (letter >= 'A' && letter <= 'Z') {
      name += '_';
      letter = static_cast<char>(letter - 'A' + 'a');
    }
    name += letter;
  }
  return name + ".png.enc";
}

int32_t GetCoefficient(ConsumeResourceType type, ConsumeSituation situation) {
  // 1, no boost, until a choice has been saved.
  return SaveManager::GetInt(KeyOf(SaveKey::BoostCoefficient, type, situation), 1);
}
void SaveCoefficient(ConsumeResourceType type, ConsumeSituation situation, int32_t coefficient) {
  SaveManager::SetInt(KeyOf(SaveKey::BoostCoefficient, type, situation), coefficient);
}
bool GetFixMax(ConsumeResourceType type, ConsumeSituation situation) {
  return SaveManager::GetBool(KeyOf(SaveKey::BoostFixMax, type, situation), false);
}
void SaveFixMax(ConsumeResourceType type, ConsumeSituation situation, bool isFixMax) {
  SaveManager::SetBool(KeyOf(SaveKey::BoostFixMax, type, situation), isFixMax);
}

}

ConsumeResourceConfig ConsumeResourceConfig::Of(ConsumeResourceType type, ::ConsumeSituation situation, int64_t cost, int64_t maxRate) {
  // Everything but Charisma reads the event gauge, so live points need another CurrentNum from
  // whoever knows them.
  auto gauge = type == ConsumeResourceType::Charisma ? GaugeType::Charisma : GaugeType::Event;
  // The lambda builds the gauge model anew at each call, so the amount follows the gauge instead
  // of freezing here. Rates gets a single element, the highest rate, which is what MaxConsumeRate
  // then returns.
  return {.Type = type,
    .ResourceName = ConsumeResourceTypeExtension::GetResourceName(type),
    .ConsumeNum = cost,
    .CurrentNum = [gauge] { return GaugeUtility::GetCurrentRecoveryPoint(GaugeUtility::CreateGaugeModel(gauge)); },
    .ConsumeSituation = situation,
    .Rates = {maxRate}};
}
