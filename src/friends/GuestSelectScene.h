/*
 * Declares the guest list from the row's data up to the scene. Each row's data pairs a guest with
 * the song's type, so a node can mark suiting leaders without knowing the scene. Taps travel from
 * the list through OnTapNode to the scene, which looks up the guest by index in its own vector.
 */
#pragma once
// Somebody comes along to every live. Whose leaders suit the song stand first.
#include "device/characters/StandingIdol.h"
#include "GuestModel.h"
#include "live/select/LiveViews.h"
#include "player/HonorIcon.h"
#include "foundation/SceneBase.h"
#include "ui/lists/ScrollList.h"
#include "ui/widgets/LoopTexts.h"

struct GuestSelectScrollListData : IFlexibleSizeListData {
  // The member MusicType hides the type of that name inside the struct, hence the leading colons.
  GuestSelectScrollListData(GuestModel guest, ::MusicType musicType) : GuestData(std::move(guest)), MusicType(musicType) {}
  GuestModel GuestData;
  ::MusicType MusicType;
};

class GuestSelectScrollListNode : public ScrollListNodeBase {
  DECLARE_COMPONENT(GuestSelectScrollListNode, ScrollListNodeBase)
  FIELD(idol, Ref<StandingIdol>);               // who leads them
  FIELD(guestName, Ref<Text>);
  FIELD(unitName, Ref<Text>);
  FIELD(level, Ref<Text>);
  FIELD(profileButton, Ref<Button>);
  FIELD(friendPoint, Ref<Text>);
  FIELD(friendPointPlate, Ref<Object>);
  FIELD(friendIcon, Ref<Object>);
  FIELD(honors, Ref<PlayerHonorView>);
  FIELD(icons, std::vector<Ref<LiveStageIcon>>);
  FIELD(suits, std::vector<Ref<Object>>);       // under the leaders whom the song suits
  FIELD(group, Ref<CanvasGroup>);
  RECORD_END
public:
  static constexpr float FadeTime = 0.5f;
  void onCreate() override;
  void UpdateData() override;
  // Leaves the row invisible; only ResetNodeAlpha brings it back, so a choice that comes to
  // nothing has to call it.
  Task<> PlayFadeOutAnimationAsync() { co_await Tween::Alpha(*group, 0, FadeTime); }
  void ResetNodeAlpha() { group->SetAlpha(1); }
};

class GuestSelectScrollList : public ovo::ScrollList {
  DECLARE_COMPONENT(GuestSelectScrollList, ovo::ScrollList)
  RECORD_END
public:
  Stream<int> OnTapNode() { return tapped; }    // once the others have faded
  void ResetNodeAlpha();
  void OnStart() override;
  void OnDestroy() override {
    ovo::ScrollList::OnDestroy();
    tapped.Complete();
  }

private:
  Task<> ChooseAsync(int dataId);
  // Carries the index of the tapped row and is completed in OnDestroy, so subscribers hear of the
  // end.
  Subject<int> tapped;
};

class GuestSelectScene : public SceneBase {
  DECLARE_COMPONENT(GuestSelectScene, SceneBase)
  FIELD(list, Ref<GuestSelectScrollList>);
  FIELD(chartInfo, Ref<ChartInfoView>);
  FIELD(message, Ref<Text>);
  FIELD(usualGuests, std::string);               // an answer in JSON, for when the server knows nobody
  RECORD_END
public:
  using Guests = std::vector<std::shared_ptr<GuestSelectScrollListData>>;
  // Static and without side effects on the scene: it copies the guests and returns new rows.
  static Guests Sorted(const std::vector<NetworkModel::GuestProfileNetworkModel>& guests, MusicType musicType);

protected:
  Task<> LoadAsync() override;
  std::optional<std::string> bgmByName() const override { return chartBgmName; }
  std::optional<std::string> backgroundByFileName() const override { return songBGFileName; }
  bool hasTriangles() const override { return false; }

private:
  void Choose(int index);
  Guests guests;
  // Filled in LoadAsync once the guests have arrived; the two overrides above hand out whatever
  // stands here.
  std::string chartBgmName, songBGFileName;
};
