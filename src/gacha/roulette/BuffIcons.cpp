/*
 * Shows buffs as icons that open a description when tapped, with a null buff standing for an empty
 * place. BuffIconScrollList turns the bonus model into list data, and its nodes hand that on to
 * BuffIconNode, which does the showing.
 */
#include "BuffIcons.h"
#include "foundation/text/MessageManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"

namespace ovo::Gacha {

using MessageManager::GetMessage;

Task<> ShowBuffAsync(const BuffMaster* buff) {
  return DevuPopupCreator::OkPopupAsync(
    GetMessage(MessageID::BuffDetailMessage, buff->Name, buff->Description), GetMessage(MessageID::BuffDetail));
}

void BuffIconNode::OnCreate() {
  button->Clicked().Subscribe(*this, [this] {
    if (shown) Forget(ShowBuffAsync(shown));
  });
}

void BuffIconNode::ChangeData(const BuffMaster* buff, bool isMaxBuff) {
  // Icon, empty picture, button and tween are set for both cases, so a place can change either
  // way. The click handler reads shown at the moment of the tap.
  shown = buff;
  icon->Host().SetActive(buff);
  empty->Host().SetActive(!buff);
  button->SetInteractable(buff);
  if (buff) ResourceManager::Instance().LoadTexture(*icon, buff->IconPath);
  tweenAlpha->Host().SetActive(buff && isMaxBuff);
  if (buff && isMaxBuff) tweenAlpha->PlayAnimation();
}

void BuffIconNode::Await() {
  empty->SetAlpha(1);
  tweenAlpha->Host().SetActive(true);
  tweenAlpha->PlayAnimation();
}

Task<> BuffIconNode::PlayGetEffect(const BuffMaster* buff) {
  constexpr float admire = 2;
  getAnimation->Play();
  // The buff appears only when the animation is over. Passing true keeps the tween going even if
  // the board isn't full.
  co_await getAnimation->WaitEnd();
  ChangeData(buff, true);
  flare->SetActive(true);
  co_await Delay(admire);
}

void BuffIconScrollListNode::UpdateData() {
  auto data = Data<BuffIconScrollListData>();
  view->ChangeData(data->Buff, data->IsMaxBuff);
}

void BuffIconScrollList::Render(const RouletteBonusInfoModel& bonus) {
  std::vector<std::shared_ptr<BuffIconScrollListData>> places;
  // Ids without a master are dropped and their places stay empty: 3 ids, one of them unknown, and
  // 5 slots give 2 icons and 3 empty places.
  for (auto id : bonus.RouletteBonusIds)
    if (auto buff = BuffMaster::GetByPK(id)) places.push_back(std::make_shared<BuffIconScrollListData>(buff, bonus.IsMaxRouletteBonus()));
  while (std::ssize(places) < bonus.SlotNum) places.push_back(std::make_shared<BuffIconScrollListData>(nullptr, false));
  MakeList(places);
}

}

DEFINE_COMPONENT(ovo::Gacha::BuffIconNode)
DEFINE_COMPONENT(ovo::Gacha::BuffIconScrollListNode)
DEFINE_COMPONENT(ovo::Gacha::BuffIconScrollList)
