// The ways on from a scout battle or a legend: once more, further up, or somewhere else.
#include "BattleResultPhase.h"
#include "foundation/SceneManager.h"
#include "player/StatusViews.h"

// Offers different ways on after a win and after a defeat. The continue button needs a win and the
// battle button a defeat, so they are not shown together and can share Continue().
class BattleStageResultFrontPresenter : public BattleResultFrontBase {
  COMPONENT(BattleStageResultFrontPresenter, BattleResultFrontBase)
  FIELD(charismaGauge, Ref<ovo::Component::CharismaGauge>);
  FIELD(continueButton, Ref<Button>);
  FIELD(battleButton, Ref<Button>);             // once more, after a defeat
  FIELD(battleSelectButton, Ref<Button>);
  FIELD(lessonButton, Ref<Button>);
  FIELD(gachaButton, Ref<Button>);
  RECORD_END
public:
  void Initialize(std::shared_ptr<BattleLoadParameter> newBattle, std::function<void(Command)> onCommand) override {
    // Both arguments are moved into the base here, so neither can be used further down.
    BattleResultFrontBase::Initialize(std::move(newBattle), std::move(onCommand));
    charismaGauge->Initialize();
    for (auto* button : {&continueButton, &battleButton}) (*button)->Clicked().Subscribe(*this, [this] { Continue(); });
    LeadTo(battleSelectButton, Scene::BattleStageSelect);
    LeadTo(lessonButton, Scene::IdolSelect);
    LeadTo(gachaButton, Scene::Gacha);
  }

protected:
  void ShowButtons(const BattleResultTransitionModel&) override {
    bool isWin = battle->IsWin();
    Show(continueButton, CanContinue());
    Show(battleSelectButton, isWin);
    for (auto* button : {&lessonButton, &gachaButton, &battleButton}) Show(*button, !isWin);
  }

private:
  void LeadTo(const Ref<Button>& button, Scene scene) {
    // The scene is captured by value, because the parameter is gone by the time of the press.
    button->Clicked().Subscribe(*this, [scene] { SceneManager::Instance().LoadScene(scene); });
  }

  // A legend goes on for as long as there are levels.
  bool CanContinue() const {
    // A defeat answers no and a win outside the legends yes; only a won legend battle goes on to
    // the level check.
    if (!battle->IsWin() || !IsLegend()) return battle->IsWin();
    auto& progress = battle->Response->legendBossProgressList;
    auto area = progress.find(battle->AreaId);
    // With a highest level of 10, nine wins leave one more fight and ten leave none. An area
    // without progress counts as finished.
    return area != progress.end() && area->second.wins < CardBattleEnemyMaster::GetMaxLevel(battle->AreaId);
  }
  void Continue() {
    if (!IsLegend()) return SceneManager::Instance().Back();
    // If NextLevel is 4, a win leads to level 5, while a defeat offers level 4 again.
    SceneManager::Instance().Back(
      std::make_shared<LegendPreBossBattleLoadParameter>(battle->AreaId, battle->NextLevel + (battle->IsWin() ? 1 : 0)));
  }
  bool IsLegend() const { return battle->BattleType == BattleStageType::LegendBoss; }
};
