#pragma once
// What a draw has brought: the cards, what came besides, and the way to the next one.
#include "GachaAcquiredCards.h"
#include "GachaBonusItemBox.h"
#include "gacha/DreamGauge.h"
#include "foundation/SceneBase.h"
#include "foundation/TaskQueue.h"
#include "ui/widgets/ClearMessage.h"
#include "ui/skin/Icon.h"
#include "ui/skin/Theme.h"
#include "ui/widgets/LoopTexts.h"

namespace ovo::Gacha {

struct ResultButtonLook {
  RECORD(ResultButtonLook, NoBase)
  FIELD(type, GachaResultButtonType) = GachaResultButtonType::None;
  FIELD(color, Color);
  FIELD(icon, std::string);
  RECORD_END
};

// Once more, the next step, or whom to choose. Over one that can't be pressed lies another, which says why.
class GachaResultRepurchaseButtonPresenter : public Engine::Component {
  DECLARE_COMPONENT(GachaResultRepurchaseButtonPresenter, Engine::Component)
  FIELD(button, Ref<Button>);
  FIELD(buttonLabelText, Ref<Text>);
  FIELD(buttonIcon, Ref<Icon>);
  FIELD(looks, std::vector<ResultButtonLook>);
  FIELD(cautionButton, Ref<Button>);
  FIELD(textAlert, Ref<TextAlert>);
  RECORD_END
public:
  void Initialize(const GachaResultModel& resultModel);
  Subject<GachaDrawModel> OnRepurchase;
  void OnDestroy() override { OnRepurchase.Complete(); }

private:
  Task<> RepurchaseAsync(GachaResultRepurchaseModel model);
  Task<> repurchase;                            // one at a time
  bool isKept = false;                          // the first draw
};

class GachaResultScene : public SceneBase {
  DECLARE_COMPONENT(GachaResultScene, SceneBase)
  FIELD(titleText, Ref<Text>);
  FIELD(logo, Ref<RawImage>);                   // of what was drawn
  FIELD(stageScreen, Ref<Theme>);               // in the colour of the best card's idol
  FIELD(givenName, Ref<Text>);                  // on it
  FIELD(familyName, Ref<Text>);
  FIELD(messageBar, Ref<MessageBar>);
  FIELD(shareButton, Ref<Button>);
  FIELD(detailButton, Ref<Button>);
  FIELD(repurchaseButtonPresenter, Ref<GachaResultRepurchaseButtonPresenter>);
  FIELD(acquiredCardsScrollList, Ref<GachaAcquiredCardsScrollList>);
  FIELD(acquiredFreebiesView, Ref<GachaAcquiredFreebiesView>);
  FIELD(dreamGauge, Ref<DreamGaugeView>);
  RECORD_END
protected:
  Task<> LoadAsync() override;
  void OnEntered() override { Forget(PlayEntryAsync()); }
  std::optional<std::string> bgmByName() const override { return param->ResultModel->DrawGachaModel.ResultBgmName(); }

private:
  void LightStage(const std::vector<GachaResultGetCardModel>& cards);
  Task<> ShowChanceAsync(int64_t end);
  Task<> PlayEntryAsync();
  void QueuePopups();
  Task<> ShowBonusBoxAsync(NetworkModel::BonusBoxInfoNetworkModel box, bool isStamped);
  std::shared_ptr<GachaResultLoadParameter> param;
  TaskQueue popups;
};

}
