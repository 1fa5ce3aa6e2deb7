#pragma once
// A show between the draw and its result. However it ends, what was drawn comes next, and it cannot be come back to.
#include "GachaResultModel.h"
#include "foundation/SceneBase.h"
#include "foundation/SceneManager.h"

namespace ovo::Gacha {

class GachaSceneBase : public AnimationSceneBase {
  ABSTRACT_COMPONENT(GachaSceneBase, AnimationSceneBase)
  RECORD_END
public:
  void OnCreate() override {
    AnimationSceneBase::OnCreate();
    param = SceneManager::Instance().LoadParameter<GachaResultLoadParameter>();
  }

protected:
  const std::vector<GachaResultGetCardModel>& Cards() const { return param->ResultModel->GetCards; }
  const GachaResultGetCardModel& currentCard() const { return Cards().at(currentIndex); }
  bool isLast() const { return currentIndex + 1 == Cards().size(); }
  std::optional<std::string> bgmByName() const override { return param->ResultModel->DrawGachaModel.ResultBgmName(); }
  // Nobody has drawn, or nothing that this version knows: there is nothing to show.
  bool LeadOnWhenEmpty() {
    if (param && !Cards().empty()) return false;
    SceneManager::Instance().Redirect(param ? Scene::GachaResult : Scene::Gacha, param);
    return true;
  }
  void onFinish() override {
    SceneManager::Instance().LeaveForGood(Scene::Gacha);
    SceneManager::Instance().LoadScene(Scene::GachaResult, param);
  }

  std::shared_ptr<GachaResultLoadParameter> param;
  size_t currentIndex = 0;
};

}
