/*
 * Runs the screen before a media jack battle, from a JackBattleLoadParameter that LoadAsync takes
 * from the SceneManager and the later steps share. The panels are filled from it, and the gimmick
 * button keeps the chosen items until the fight is asked for. The battle button leads through
 * StartAsync, which settles whether a boost is used, to FightAsync, which sends the choice and
 * passes the reply to the battle scene. The saved copy of the battle is renewed when stamina is
 * refilled and deleted once a reply has come or the battle is refused as over.
 */
#include "JackBattlePanels.h"
#include "JackGimmicks.h"
#include "battle/BattleLoadParameters.h"
#include "events/core/top/EventCpGauge.h"
#include "foundation/SceneManager.h"
#include "net/SceneRequest.h"
#include "net/messages/Refusals.h"
#include "player/Player.h"
#include "storage/SaveManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/Ticker.h"

// Both sides face each other. It is paid for already: what is left to choose is what to bring along.
class JackBattlePreparationManager : public JackSceneBase {
  COMPONENT(JackBattlePreparationManager, JackSceneBase)
  FIELD(header, Ref<JackTeamColors>);
  FIELD(playerPanel, Ref<JackPlayerPanel>);
  FIELD(enemyPanel, Ref<JackEnemyPanel>);
  FIELD(boostPanel, Ref<ovo::Component::EventCpGauge>);
  FIELD(gimmickButton, Ref<JackBattleGimmickButton>);
  FIELD(battleButton, Ref<Button>);
  RECORD_END

  Task<> LoadAsync() override {
    // Checked before any panel is touched, since the panels and the later steps read param without
    // a test.
    param = SceneManager::Instance().LoadParameter<JackBattleLoadParameter>();
    if (!param || !param->IsValid()) throw std::runtime_error("there is nobody to fight");
    EventDataStore::Instance().UpdateEventData(param->Data.eventInfo);
    header->SetTeam(param->Data.teamId);
    playerPanel->Initialize(param->Data.teamId);
    enemyPanel->Initialize(param);
    boostPanel->Initialize(OpenEventType::Jack);
    boostPanel->OnRecovered.Add(*this, [this] { KeepStamina(); });
    // Runs after each decision in the menu and renews just the power shown. The ids themselves
    // stay in the button's Choice, where FightAsync reads them.
    gimmickButton->Initialize([this](auto& choice) {
      playerPanel->UpdatePowerUp(JackGimmickChoice::EffectOf(choice.AtkId), JackGimmickChoice::EffectOf(choice.HpId));
    });
    battleButton->Clicked().Subscribe(*this, [this] { Forget(StartAsync()); });
    return {};
  }
  void OnEntered() override {
    SceneManager::Instance().ClearStackToBackScene(Scene::JackMap);            // also from a battle that was resumed
    // Neither animation is awaited, so both sides move at once and the buttons need not wait for
    // them.
    Forget(playerPanel->ShowAnimationAsync());
    Forget(enemyPanel->ShowAnimationAsync());
  }

  // A battle that is resumed knows what was refilled for it.
  void KeepStamina() {
    auto& stamina = EventDataStore::Instance().EventCp();
    // Without stamina, or without cpInfo in the parameter, there is nothing to overwrite and
    // nothing is saved.
    if (!stamina || !param->Data.eventInfo || !param->Data.eventInfo->cpInfo) return;
    *param->Data.eventInfo->cpInfo = {.current = stamina->Current,
      .max = stamina->Max,
      .recoveryTime = stamina->LastRecoveryUnixTime,
      .interval = stamina->RecoveryInterval};
    param->Save();
  }

  // Asks until the start is settled. Free and Consume end the loop at once, None leaves without a
  // request, and Recovery ends it only if the refill succeeds. After a refill that was called off
  // the popup is made anew, with the points read again.
  Task<> StartAsync() {
    auto start = JackBattleStart::Recovery;
    for (bool isReady = false; !isReady;) {     // whoever does not refill after all can still fight without
      auto popup = co_await PopupCreator::CreatePopupAsync<JackBoostConsumeSelectPopup>();
      popup->SetData(GaugeUtility::GetCurrentRecoveryPoint(GaugeUtility::CreateGaugeModel(GaugeType::Event)));
      start = co_await popup->ShowAndWaitHidePopupAsync();
      if (start == JackBattleStart::None) co_return;
      isReady = start != JackBattleStart::Recovery || co_await boostPanel->ShowRecoveryItemSelectPopupAsync();
    }
    // A successful refill leaves start at Recovery, so it counts as a boosted start just like
    // Consume.
    bool useBoost = start != JackBattleStart::Free;
    if (param->IsUser()) co_await FightAsync<NetworkModel::ResJackBattleUserResult>(useBoost);
    else co_await FightAsync<NetworkModel::ResJackBattleBossResult>(useBoost);
  }

  template<class Response> Task<> FightAsync(bool useBoost) {
    auto request = Orrery::Network::ApiClient::Instance().MakeRequest<Response>({.atkItemId = gimmickButton->Choice.AtkId,
      .hpItemId = gimmickButton->Choice.HpId,
      .useBoost = useBoost,
      .bossPartyId = param->IsUser() ? 0 : param->EnemyInfo().bossInfo->bossPartyId,
      .resourceConsumeRate = param->Asked.resourceConsumeRate});
    // The request keeps this handler, so the handler takes a plain pointer: an owning one would
    // let the request hold itself.
    request->OnRefusal([request = request.get()](const Orrery::Network::Error& error) {
      if (error.errorCode == NetworkModel::BattleIsOver) Forget(LeaveAsync(error.errorMessage));
      else request->ShowError(error);
    });
    Ticker::Pause quiet;                        // until the battle is over
    auto reply = std::make_shared<Response>(co_await Ask(request));
    IsFirstShow(FirstShowType::GetPoint);
    // Comes after the awaited reply: if Ask throws, this is not reached and the saved battle stays
    // to be resumed.
    ForgetBattle();
    if (reply->acquisition) reply->acquisition->ReceiveData();
    EventDataStore::Instance().UpdateEventData(reply->eventInfo);
    SceneManager::Instance().LoadScene(
      Scene::Battle, std::make_shared<BattleLoadParameter>(reply, BattleStageType::Jack, 0, 0, std::nullopt, 0));
  }
  // It was fought, but the game had ended before the answer came.
  static Task<> LeaveAsync(std::string reason) {
    // Done before the message is shown, so a game closed while it is open does not leave the
    // finished battle behind.
    ForgetBattle();
    co_await DevuPopupCreator::OkPopupAsync(reason);
    SceneManager::Instance().BackTo(Scene::JackTop);
  }
  static void ForgetBattle() {                  // it is not to be resumed
    SaveManager::DeleteKey(SaveKey::JackBattleStatus);
    SaveManager::Save();
  }

  std::optional<std::string> bgmByName() const override {
    // While param is still empty, the boss music is the answer.
    return std::string(BgmIDExtension::GetBgmName(param && param->IsUser() ? BgmID::JackUser : BgmID::JackBoss));
  }
  std::optional<std::string> backgroundByFileName() const override { return std::string(JackMapBlurFileName); }

  std::shared_ptr<JackBattleLoadParameter> param;
};
