#pragma once
// The less frequent destinations, behind the menu button.
#include "HomeMenus.h"
#include "ui/popups/PopupCreator.h"
#include "BattleStageLockedButton.h"

ENUMERATION(HomeSubMenuType, int32_t, PlayerInfo = 0, Friend = 1, BattleStage = 2, Option = 4, Item = 5, CostumeShop = 6, Costume = 7,
  Coin = 8, NewInfo = 9, CacheClear = 10, Inherit = 11, GeoLocation = 12, Credit = 13, UpdateInfo = 14, Help = 15, Contact = 16,
  Homepage = 17, Twitter = 18, ReturnTitle = 19)

class HomeSubMenuPopup : public PopupBase<HomeSubMenuPopup> {
  DECLARE_COMPONENT(HomeSubMenuPopup, PopupBase<HomeSubMenuPopup>)
  using Buttons = OrderedMap<HomeSubMenuType, Ref<HomeMenuButtonView>>;
  FIELD(menuButtonViews, Buttons);
  FIELD(battleStageLockedButton, OptionalRef<BattleStageLockedButton>);
  RECORD_END
public:
  // False when the state of the battle stage could not be read: then nothing is to be shown.
  Task<bool> InitializeAsync(const ovo::Home::HomeModel& model);
  Task<> PlayIfCanBattleStageUnlockAsync();
  Stream<> OnShowUpdateInfo() { return onShowUpdateInfo; }
  Stream<> OnUpdateUserStatus() { return onUpdateUserStatus; }
  Stream<> OnReadNews() { return onReadNews; }
  void Discard();                               // without ever having been shown

private:
  void Choose(HomeSubMenuType type);
  Task<> CheckInAsync();
  bool isSaleCoin = false;
  Subject<HomeSubMenuType> chosen;
  Subject<> onShowUpdateInfo, onUpdateUserStatus, onReadNews;
};
