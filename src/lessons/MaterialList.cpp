/*
 * Draws the rows of materials and carries the stepper's changes back into them. A new number goes
 * into the LessonMaterial, which may cut it, and the row's DataId is then published for OnChosen.
 * On a refresh the stepper is set again only if the material, the number or its limit differs from
 * what was last shown.
 */
#include "MaterialList.h"
#include "cards/detail/CardDetailPopup.h"

namespace Lessons {

void LessonMaterialNode::onCreate() {
  useNumStepper->OnValueChanged().Subscribe(*this, [this](int64_t num) {
    auto material = Data<LessonMaterial>();
    if (!material) return;
    // Noted before the material may cut the number: if 5 becomes 3, the next refresh sees a
    // different pair and sets the stepper back.
    range.first = num;
    material->SetUseNum(num);
    Context->OnUpdateData.Publish(DataId);
  });
}

void LessonMaterialNode::UpdateData() {
  auto material = Data<LessonMaterial>();
  if (!material) return;
  std::pair newRange(material->UseNum, material->MaxUsableNum);
  if (shown.get() != material) {
    // Sharing it keeps the old material alive, so a new one can't turn up at the same address and
    // pass for it.
    shown = material->shared_from_this();
    RewardData reward(material->Type, material->Id, 1);
    std::function<void()> showDetail;
    if (material->Type == RewardType::Card) showDetail = [this] { GetAbove<LessonMaterialList>()->ShowDetail(DataId); };
    icon->SetData(reward, showDetail);
    Get<Button>()->SetInteractable(material->Type == RewardType::Card);
    nameText->SetText(reward.Name());
    effectText->SetText("+" + std::to_string(material->AcquireAmount));
    ownedNumText->SetText(MessageManager::GetMessage(MessageID::OwnNum, material->OwnedNum));
  } else if (newRange == range) return;         // a finger may be holding the stepper
  range = newRange;
  useNumStepper->Initialize(range.first, range.second, 0);
}

void LessonMaterialList::Initialize() {
  ScrollList::Initialize();
  for (auto touched : {&context().OnTapped, &context().OnLongTapped}) touched->Add([this](int index) { ShowDetail(index); });
}

void LessonMaterialList::ShowDetail(int index) {
  if (static_cast<LessonMaterial&>(ListData()[index]).Type != RewardType::Card) return;
  Popup::CardDetailPopup::Cards cards;
  for (int i = 0; i < ListData().Count(); ++i)
    if (auto card = CardMaster::GetByPK(static_cast<LessonMaterial&>(ListData()[i]).Id)) cards.emplace_back(*card);
  Popup::CardDetailPopup::Open(std::move(cards), index);
}

}

DEFINE_COMPONENT(Lessons::LessonMaterialNode)
DEFINE_COMPONENT(Lessons::LessonMaterialList)
