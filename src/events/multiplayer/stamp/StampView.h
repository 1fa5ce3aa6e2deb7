/*
 * Puts two ways of displaying stamps behind one ShowStamp call, so that the caller need not know
 * which view it has. The chat view keeps a list of entries and has row nodes draw them, while the
 * random view keeps no list and leaves each copy to end by itself. The sender travels as a small
 * profile of its own.
 */
#pragma once
// Where the stamps of a room are seen: one below the other, or here and there for a moment.
#include "StampMaster.h"
#include "cards/CardIcon.h"
#include "net/messages/UserStatus.h"
#include "ui/lists/ScrollList.h"

struct StampPlayerProfile {
  // Not explicit, so a profile from the network can be passed straight to ShowStamp.
  StampPlayerProfile(const NetworkModel::PlayerProfileNetworkModelBase& profile)
    : StampPlayerProfile(profile.userId, profile.userName, profile.profileCardId) {}
  StampPlayerProfile(int64_t userId, std::string userName, int64_t profileCardId)
    : UserId(userId), UserName(std::move(userName)), ProfileCardId(profileCardId) {}
  int64_t UserId;
  std::string UserName;
  int64_t ProfileCardId;
};

class StampViewBase : public Component {
  ABSTRACT_COMPONENT(StampViewBase, Component)
  RECORD_END
public:
  virtual void ShowStamp(const StampMaster& stamp, const StampPlayerProfile& profile) = 0;
};

struct StampChatListData : IFlexibleSizeListData {
  StampChatListData(const StampMaster& stamp, StampPlayerProfile profile) : Master(&stamp), Profile(std::move(profile)) {}
  // Only the address is kept, so the master must outlive the entry; the profile is owned.
  const StampMaster* Master;
  StampPlayerProfile Profile;
};

class StampChatListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(StampChatListNode, ScrollListNodeBase)
  FIELD(playerSide, Ref<Object>);
  FIELD(playerStampImage, Ref<RawImage>);
  FIELD(otherPlayerSide, Ref<Object>);
  FIELD(otherPlayerStampImage, Ref<RawImage>);
  FIELD(otherPlayerProfileCard, Ref<CardIcon>);
  FIELD(otherPlayerUserName, Ref<Text>);
  RECORD_END
public:
  void UpdateData() override;
};

class StampViewChat : public StampViewBase {
  DECLARE_COMPONENT(StampViewChat, StampViewBase)
  FIELD(list, Ref<ovo::ScrollList>);
  RECORD_END
public:
  static constexpr size_t MaxListDataNum = 10;
  void OnStart() override { list->Initialize(); }               // nobody has sent one yet
  void ShowStamp(const StampMaster& stamp, const StampPlayerProfile& profile) override;

private:
  // Oldest first; the whole list is handed to the scroll list again after each stamp.
  std::vector<std::shared_ptr<StampChatListData>> listDatas;
};

class StampViewRandom : public StampViewBase {
  DECLARE_COMPONENT(StampViewRandom, StampViewBase)
  FIELD(stampArea, Ref<Object>);
  // Copies go under the same parent, and its size is taken off the area's so that they stay
  // inside.
  FIELD(stampBase, Ref<Object>);                // a picture above a name
  FIELD(stampUserName, Ref<Text>);              // within it
  RECORD_END
public:
  static constexpr float StampDestroySeconds = 2;
  void ShowStamp(const StampMaster& stamp, const StampPlayerProfile& profile) override;

private:
  Vec2 FreePlace() const;
  // Takes its arguments by value, because ShowStamp returns without waiting and its references may
  // end before the picture is there.
  Task<> ShowAsync(std::string picture, Ref<Object> shown);
};
