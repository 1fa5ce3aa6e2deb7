#pragma once
// Which songs make up the medley. The server draws them; they can be drawn anew for money, or chosen for an item: then they
// stay until they have been sung.
#include "engine/scene/graphics/Image.h"
#include "live/stage/LiveTypes.h"
#include "net/messages/Medley.h"
#include "player/ItemMaster.h"
#include "shop/MoveToShop.h"
#include "ui/popups/PopupBase.h"
#include "ui/skin/Theme.h"
#include "ui/widgets/LoopTexts.h"

namespace ovo::Network::MedleyLotteryNetworkService {
using Reply = Task<std::optional<NetworkModel::ResMedleyLottery>>;             // none when it failed: the player has been told
Reply ConnectFirstLotteryAsync();
Reply ConnectShuffleLotteryAsync();
Reply ConnectSelectMedleyAsync(std::vector<int32_t> musicIds);
}

// Other songs cost money.
namespace MedleyShuffle {
Task<bool> ConfirmAsync(int64_t price);
}

namespace ovo::Event::Medley {

// The choice: songs in the order in which they were picked. One that is taken back leaves its place to the next.
class MedleySongSelectPopupModel {
public:
  static constexpr size_t MedleySongNum = 4;
  static constexpr ItemID SelectItemId = ItemID::MedleySongSelect;
  explicit MedleySongSelectPopupModel(const NetworkModel::ResMedleyLottery& draw);

  const bool IsChangeableMedley;
  const Difficulty MedleyDifficulty;
  const std::vector<int32_t> LotteryMusicIds;
  const std::vector<int32_t>& SelectedMusicIds() const { return selected; }      // by place, 0: free
  std::optional<size_t> PlaceOf(int32_t musicId) const;
  // False when nothing changes: all places are taken, or the songs stay as they are.
  bool Tap(int32_t musicId);
  int32_t LevelOf(int32_t musicId) const;
  int32_t TotalLevel() const;
  bool IsTapableDecideButton() const { return IsChangeableMedley && !PlaceOf(0); }

private:
  std::vector<int32_t> selected;
};

class MedleySongSelectPopupNode : public Engine::Component {
  DECLARE_COMPONENT(MedleySongSelectPopupNode, Engine::Component)
  FIELD(jacket, Ref<RawImage>);
  FIELD(button, Ref<Button>);
  FIELD(musicName, Ref<LoopRichText>);
  FIELD(level, Ref<Text>);
  FIELD(colorImage, Ref<Object>);               // around a picked one
  FIELD(numberStamp, Ref<Text>);
  RECORD_END
public:
  int32_t MusicId = 0;
  void SetData(int32_t musicId, int32_t levelNumber);
  void ShowPlace(std::optional<size_t> place);
  Stream<> OnTapped() { return button->Clicked(); }
};

// Answers with the new medley once it is fixed.
class MedleySongSelectPopup : public ValuePopupBase<MedleySongSelectPopup, std::optional<NetworkModel::ResMedleyLottery>> {
  DECLARE_COMPONENT(MedleySongSelectPopup, ValuePopupBase<MedleySongSelectPopup, std::optional<NetworkModel::ResMedleyLottery>>)
  FIELD(difficultyText, Ref<Text>);
  FIELD(difficultyPlate, Ref<Panel>);
  FIELD(description, Ref<Text>);
  FIELD(selectedJackets, std::vector<Ref<RawImage>>);           // by place
  FIELD(contentHolder, Ref<Object>);
  FIELD(nodeBase, Ref<MedleySongSelectPopupNode>);
  FIELD(itemIcon, Ref<RawImage>);
  FIELD(itemName, Ref<Text>);
  FIELD(itemNum, Ref<Text>);
  FIELD(shopButton, Ref<ItemShopButton>);
  FIELD(songsTotalLevel, Ref<Text>);
  FIELD(decideButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(std::shared_ptr<MedleySongSelectPopupModel> model);

private:
  void Render();
  Task<> DecideAsync();
  std::shared_ptr<MedleySongSelectPopupModel> model;
  std::vector<Ref<MedleySongSelectPopupNode>> nodes;
};

namespace SelectMedleyUseCase {
// Asks, and uses up the item.
Task<std::optional<NetworkModel::ResMedleyLottery>> SelectMedleyAsync(std::vector<int32_t> musicIds);
}

}
