/*
 * Shows the stamps sent in a room, either as a chat or as loose pictures. In the chat, each stamp
 * joins a capped list that is rebuilt and scrolled to its end, and a row picks its side by
 * comparing the sender's id with the player's own. As a loose picture, a stamp is a copy of a
 * template, placed away from those still visible, which loads its picture, stays for a moment and
 * destroys itself.
 */
#include "StampView.h"
#include "engine/core/Random.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"

void StampChatListNode::UpdateData() {
  auto item = Data<StampChatListData>();
  if (!item) return;
  bool isMine = item->Profile.UserId == Player::Instance().UserStatus.userId;
  playerSide->SetActive(isMine);
  otherPlayerSide->SetActive(!isMine);
  ResourceManager::Instance().LoadTexture(isMine ? *playerStampImage : *otherPlayerStampImage, item->Master->ImagePath);
  if (isMine) return;
  otherPlayerProfileCard->SetData(CardMaster::GetByPK(item->Profile.ProfileCardId));
  otherPlayerUserName->SetText(item->Profile.UserName);
}

void StampViewChat::ShowStamp(const StampMaster& stamp, const StampPlayerProfile& profile) {
  listDatas.push_back(std::make_shared<StampChatListData>(stamp, profile));
  // The new entry is already in, so the eleventh stamp pushes out the oldest and ten remain.
  if (listDatas.size() > MaxListDataNum) listDatas.erase(listDatas.begin());
  list->MakeList(listDatas);
  Forget(list->ScrollTo(static_cast<int>(listDatas.size()) - 1, 0, Ease::Linear, ovo::ScrollList::AlignmentType::Bottom));
}

// Anywhere in the area, as far from the others as some tries find it; where it is smaller than a stamp, in its middle.
Vec2 StampViewRandom::FreePlace() const {
  constexpr int tries = 8;
  auto room = stampArea->Size() - stampBase->Size();
  auto within = [](float length) { return Random::Shared().Range(-std::max(length, 0.f) / 2, std::max(length, 0.f) / 2); };
  Vec2 best;
  float farthest = 0;
  for (int i = 0; i < tries; ++i) {
    Vec2 place{within(room.x), within(room.y)};
    // With a room of 300 by 200 this starts at 500, more than the 361 or so between opposite
    // corners. If no stamp is active, the first try wins and later ones only tie.
    float nearest = room.x + room.y;
    for (auto other : stampBase->Parent()->Children())
      if (other->IsActiveSelf()) nearest = std::min(nearest, (Vec2(other->AnchoredPosition()) - place).Length());
    if (nearest <= farthest) continue;
    best = place;
    farthest = nearest;
  }
  return best;
}

void StampViewRandom::ShowStamp(const StampMaster& stamp, const StampPlayerProfile& profile) {
  // Written into the template before it is cloned, so that the copy carries the sender's name.
  stampUserName->SetText(profile.UserName);
  auto shown = stampBase->Clone(stampBase->Parent());
  shown->SetAnchoredPosition(FreePlace());
  Forget(ShowAsync(stamp.ImagePath, shown));
}

Task<> StampViewRandom::ShowAsync(std::string picture, Ref<Object> shown) {
  auto texture = co_await ResourceManager::Instance().LoadTextureAsync(picture);
  shown->GetBelow<RawImage>(InactiveToo)->SetTexture(texture);
  // Shown only once the texture is set, so loading time doesn't eat into the two seconds.
  shown->SetActive(true);
  co_await Delay(StampDestroySeconds);
  shown->Destroy();
}

DEFINE_COMPONENT(StampChatListNode)
DEFINE_COMPONENT(StampViewChat)
DEFINE_COMPONENT(StampViewRandom)
