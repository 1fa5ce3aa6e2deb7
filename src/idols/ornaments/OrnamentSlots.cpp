/*
 * Shows an idol's ornaments as a row of slots. Show makes the nodes on its first call and then
 * fills each from the repository. A tap on an open slot runs OnTap if set, otherwise the detail
 * popup; a locked one explains how it opens. After a change, Reload shows the same idol again and
 * then publishes OnReload.
 */
#include "OrnamentSlots.h"
#include "OrnamentDetailPopup.h"
#include "OrnamentSelectPopup.h"
#include "cards/Character.h"
#include "foundation/text/MessageManager.h"
#include "idols/characters/Hooks.h"
#include "storage/SystemConfigMaster.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

using Ornament::OrnamentRepository;

void OrnamentSlotNode::SetPlace(int64_t slot) {
  static constexpr std::string_view kinds[] = {"crown", "heart", "star"};
  // The shapes repeat: slot 0 is a crown, 1 a heart, 2 a star and 3 a crown again.
  for (auto& ghost : ghosts) ghost->SetName(kinds[static_cast<size_t>(slot) % std::size(kinds)]);
}

void OrnamentSlotNode::Show(const Ornament::OrnamentModel* ornament, int64_t characterId, bool isOpen) {
  selectButton->Host().SetActive(isOpen);
  lockButton->Host().SetActive(!isOpen);
  auto master = ornament ? ornament->Master() : nullptr;
  iconImage->Host().SetActive(master);
  bonusImage->SetActive(master && std::ranges::count(master->BonusCharacterIds, characterId));
  // An empty slot counts as 0, so a kind is loaded again after the slot was empty, but not when
  // the same kind is shown twice in a row.
  if (auto id = master ? master->Id : 0; std::exchange(shown, id) != id && master)
    ResourceManager::Instance().LoadTexture(*iconImage, master->GetImageFileName());
}

// Not before somebody is shown: rows are copied from one that is still empty.
void OrnamentSlotManager::MakeNodes() {
  nodeBase->Host().SetActive(false);
  int64_t count = GetValue(ConfigDefinition::MaxOrnamentSlotNum);
  for (int64_t slot = 0; slot < count; ++slot) {
    auto node = nodeBase->Host().Clone(nodeBase->Host().Parent())->Get<OrnamentSlotNode>();
    node->Host().name = fmt::format("OrnamentSlot{}", slot);
    // Copies of the hidden template are hidden as well.
    node->Host().SetActive(true);
    node->SetPlace(slot);
    // OnTap is looked up at the tap, so it can be set after the nodes are made.
    node->selectButton->Clicked().Subscribe(*this, [this, slot] {
      if (OnTap) OnTap();
      else Forget(OpenAsync(slot));
    });
    node->lockButton->Clicked().Subscribe(*this, [this] { Forget(ExplainLockAsync()); });
    nodeList.push_back(node);
  }
  // Five slots of 100 need 500: in a row 400 wide they scroll, in one 500 wide they don't.
  bool isWide = nodeBase->Host().Size().x * static_cast<float>(count) > Host().Size().x;
  scroll->SetEnabled(isWide);
  mask->SetEnabled(isWide);
  if (isWide) {                                  // it begins with the first one
    constexpr Vec2 left{0, 0.5f};
    scroll->content->SetAnchors(left, left);
    scroll->content->SetPivot(left);
  }
  OrnamentSelectPopup::OnDetachedAll.Subscribe(*this, [this] { Reload(); });
}

void OrnamentSlotManager::Reload() {
  Show(characterId);
  OnReload.Publish();
}

void OrnamentSlotManager::Show(int64_t id) {
  characterId = id;
  if (nodeList.empty()) MakeNodes();
  auto idol = Character::CharacterRepository::Instance().Get(id);
  auto worn = OrnamentRepository::Instance().GetByCharacterId(id);
  for (size_t slot = 0; slot < nodeList.size(); ++slot) {
    // Matched by SlotPosition, not by place in the list, so a gap stays empty.
    auto there = std::ranges::find(worn, static_cast<int64_t>(slot), [](auto& ornament) { return ornament->SlotPosition; });
    // With Slot 2, the slots 0 and 1 are open; an unknown idol has none open.
    nodeList[slot]->Show(there == worn.end() ? nullptr : there->get(), id, idol && static_cast<int32_t>(slot) < idol->Slot);
  }
}

Task<> OrnamentSlotManager::OpenAsync(int64_t slot) {
  if (co_await OrnamentDetailPopup::ChangeSlotAsync(characterId, slot)) Reload();
}

Task<> OrnamentSlotManager::ExplainLockAsync() {
  auto idol = CharacterMaster::GetByPK(characterId);
  co_await DevuPopupCreator::OkPopupAsync(std::string(MessageManager::GetRawMessage(MessageID::OrnamentSlotUnlockConditionHeader)) +
      "\n\n" + MessageManager::GetMessage(MessageID::OrnamentSlotUnlockConditionBodyOther, idol ? idol->CharacterNameWithModifier() : ""),
    MessageManager::GetMessage(MessageID::OrnamentSlotUnlockConditionTitle));
}

// The row of an idol's page.
AT_START {
  Hooks::showOrnamentSlots = [](Object& place, int64_t characterId, std::function<void()> onChanged) {
    auto slots = place.GetBelow<OrnamentSlotManager>(InactiveToo);
    if (!slots) {
      slots = Layouts::Create<OrnamentSlotManager>("Ornament/Slots", &place);
      // Fits the row to the height of its place: 120 into 90 gives a scale of 0.75.
      slots->Host().SetScale(place.Size().y / slots->Host().Size().y);
      slots->OnReload.Subscribe(*slots, [onChanged] { onChanged(); });
    }
    slots->Show(characterId);
  };
}

DEFINE_COMPONENT(OrnamentSlotNode)
DEFINE_COMPONENT(OrnamentSlotManager)
