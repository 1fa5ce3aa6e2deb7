/*
 * Plays a recorded battle from the greeting to the outcome, then leads on to the result scene.
 * Loading cleans the record, fetches the pictures and prepares a Battler for each side. PlayAsync
 * runs the phases one after another as a single task, which the scene keeps so that a tap can
 * cancel it. Both the natural end and the skip arrive at ShowOutcome, which sets isOver and so
 * turns the next tap into the way out. When canPlay is false the Battlers are never initialized,
 * and only the outcome is shown.
 */
#include "Battler.h"
#include "battle/BattleLoadParameters.h"
#include "cards/CardMaster.h"
#include "device/sound/SoundManager.h"
#include "foundation/SceneManager.h"
#include "foundation/SequenceExtension.h"
#include "foundation/TaskExtensions.h"
#include "foundation/text/MessageManager.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/Ticker.h"
#include <set>

// Plays back what the server has worked out. The first tap leads straight to the end, the next one on to the result.
class BattleScene : public SceneBase {
  COMPONENT(BattleScene, SceneBase)
  FIELD(battlePlayer, Ref<Battler>);
  FIELD(battleEnemy, Ref<Battler>);
  FIELD(lines, std::vector<Ref<Text>>);         // what both leaders say; their parents are the balloons
  FIELD(raidBoss, Ref<RawImage>);               // far too large for a line
  FIELD(versus, Ref<Object>);
  FIELD(bonuses, std::vector<Ref<Text>>);       // of each side
  FIELD(pipkin, Ref<Object>);                   // tells what happens
  FIELD(pipkinAbove, Ref<Object>);              // the same where all who have come fill the ground
  FIELD(countdown, Ref<Text>);
  FIELD(skipHint, Ref<Object>);
  FIELD(win, Ref<Object>);
  FIELD(lose, Ref<Object>);
  RECORD_END

  Task<> LoadAsync() override {
    parameter = BattleLoadParameter::Current();
    // Changes the record in place, so it must come before the pictures are gathered and before the
    // Battlers take pointers into it.
    canPlay = MakePlayable(*parameter->Response->battle);
    if (!canPlay) co_return;
    co_await LoadPicturesAsync();
    co_await FacePositions::LoadAsync();
    if (auto raid = std::dynamic_pointer_cast<RaidBattleLoadParameter>(parameter); raid && !raid->BossImageName.empty())
      raidBoss->SetTexture(co_await ResourceManager::Instance().LoadTextureAsync(raid->BossImageName));
    battlePlayer->Initialize(Battle(), Player::Instance().UserStatus.userName);
    battleEnemy->Initialize(Battle(), Battle().bossName);
    // Needs both sides, so it waits until each Battler has been initialized.
    Battler::ArrangeLineUps(*battleEnemy, *battlePlayer);
  }
  // Nobody arrives late. They are kept for as long as the battle is played.
  Task<> LoadPicturesAsync() {
    // A set, so that a picture used by several cards is loaded only once.
    std::set<std::string> files;
    for (auto unit : {&Battle().playerUnit, &Battle().enemyUnit})
      for (auto& team : (*unit)->teamList)
        for (auto& card : team.cardList)
          if (auto master = CardMaster::GetByPK(card.surfaceCardId)) files.insert(master->GetStandUpIllustFileName());
    for (auto& file : files) pictures.push_back(co_await ResourceManager::Instance().LoadTextureAsync(file));
  }
  void OnEntered() override {
    // Keeping the task is what lets OnUpdate stop the playback in the middle.
    if (canPlay) playing = PlayAsync();
    else ShowOutcome();
  }
  void OnUpdate() override {
    SceneBase::OnUpdate();
    // Taps during loading are ignored, since the Battlers may not be ready by then.
    if (!DidFinishLoad() || !TaskExtensions::WasTapped()) return;
    // This check comes first: once the outcome stands there is nothing left to cancel, and the tap
    // leaves the scene.
    if (isOver) return EndScene();
    // Without the cancel the old sequence would go on moving the figures and would show the
    // outcome a second time.
    playing.Cancel();
    SkipToEnd();
  }

  // ---- the phases

  Task<> PlayAsync() {
    co_await GreetAsync();
    co_await ShowVersusAsync();
    co_await ShowCombosAsync();
    co_await CountDownAsync();
    co_await PlayTurnsAsync();
    // Reached only if nobody has tapped; a cancelled task ends before it.
    ShowOutcome();
  }

  Task<> GreetAsync() {
    Battler* sides[]{battlePlayer.Get(), battleEnemy.Get()};
    // Index 0 is the player and 1 the enemy, in lines as well as in sides.
    for (size_t i = 0; i < 2; ++i) {
      if (sides[i] == battleEnemy.Get()) ShowRaidBoss();       // what the player's leader says would cover it
      auto words = LineOf(*sides[i]);
      sides[i]->ShowLeader(true);
      lines[i]->SetText(words);
      // A leader without words still gets her time on the screen, only without a balloon.
      lines[i]->Host().Parent()->SetActive(!words.empty());
      co_await Delay(1.5f);
      lines[i]->Host().Parent()->SetActive(false);
      sides[i]->ShowLeader(false);
    }
  }
  void ShowRaidBoss() {
    // Only a raid with a named boss picture has loaded a texture; in other battles this does
    // nothing.
    if (raidBoss->GetTexture()) raidBoss->Host().SetActive(true);
  }
  static std::string LineOf(const Battler& battler) {
    // The seventh message of the card. A card with six or fewer leaves the leader silent.
    constexpr size_t beforeBattle = 6;
    auto card = battler.Side().Unit->LeaderCardMaster();
    auto messages = card ? card->CardMessageMasterList() : std::vector<const CardMessageMaster*>();
    return messages.size() > beforeBattle ? messages[beforeBattle]->Message : "";
  }

  Task<> ShowVersusAsync() {
    PlaySE(SE::BattleShow);
    battlePlayer->LineUp();
    battleEnemy->LineUp();
    versus->SetActive(true);
    co_await Delay(1.6f);
    versus->SetActive(false);
    bool any = ShowBonus(0, *battlePlayer);
    // The call stands to the left of the "or" on purpose: turned round, it would be skipped when
    // the player has a bonus, and the enemy's text would not be set.
    any = ShowBonus(1, *battleEnemy) || any;
    // Without any bonus there is neither sound nor pause, and the combos follow at once.
    if (!any) co_return;
    PlaySE(SE::BattlePowerUp);
    ShowPipkin(*pipkinAbove, MessageManager::GetMessage(MessageID::BattlePipkinBonus));
    co_await Delay(1.5f);
    HideWords();
  }
  // Equal types, or the better one.
  bool ShowBonus(size_t side, const Battler& battler) {
    std::vector<std::string> words;
    for (auto& effect : *battler.Side().TypeEffects)
      words.push_back(effect.effectType == 1 ? "タイプ一致ボーナス！" : Format("{0}人がタイプ有利！", effect.positionList.size()));
    bonuses[side]->SetText(SequenceExtension::Join(words, "\n"));
    bonuses[side]->Host().Parent()->SetActive(!words.empty());
    return !words.empty();
  }

  Task<> ShowCombosAsync() {
    // Only combos of the player bring up the pipkin. It then stays through those of the enemy too,
    // until HideWords.
    if (!battlePlayer->Side().Combos->empty()) ShowPipkin(*pipkinAbove, MessageManager::GetMessage(MessageID::BattlePipkinCombo));
    co_await battlePlayer->ShowCombosAsync();
    co_await battleEnemy->ShowCombosAsync();
    HideWords();
  }

  Task<> CountDownAsync() {
    // Exchanges the line-up for the fighting team and fills the HP gauge before the count begins.
    battlePlayer->TakePlaces();
    battleEnemy->TakePlaces();
    PlaySE(SE::BattleCountDown);
    countdown->Host().SetActive(true);
    for (auto word : {"3", "2", "1", "GO!"}) {
      countdown->SetText(word);
      // Each word starts large and shrinks to its normal size in 0.45 seconds, so the four
      // together take about 1.8.
      countdown->Host().SetScale(1.8f);
      co_await Tween::Scale(countdown->Host(), 1, 0.45f).SetEase(Ease::OutCubic);
    }
    countdown->Host().SetActive(false);
  }

  // Both sides change their teams after each has attacked.
  Task<> PlayTurnsAsync() {
    ShowPipkin(*pipkin, MessageManager::GetMessage(MessageID::BattlePipkinTurnBegin));
    for (auto& turn : Battle().turn) {
      // The change comes before turns 3, 5, 7 and so on, where TeamAt moves on: turns 1 and 2 give
      // index 0, turn 3 gives (3 - 1) / 2 = 1. The first team already stands there from
      // Initialize.
      if (turn.turnNum >= 3 && turn.turnNum % 2 == 1)
        co_await WhenAll(battlePlayer->ChangeTeamAsync(turn.turnNum), battleEnemy->ChangeTeamAsync(turn.turnNum));
      // Skill descriptions are given for the player only; the enemy gets an empty callback, which
      // PlayTurnAsync checks for.
      if (turn.attacker == BattleSide::Player)
        co_await battlePlayer->PlayTurnAsync(turn, [this](auto description) { ShowPipkin(*pipkin, description); });
      else co_await battleEnemy->PlayTurnAsync(turn, {});
      pipkin->SetActive(false);                // the next skill is another one
    }
  }

  static void ShowPipkin(Object& pipkin, std::string_view words) {
    pipkin.GetBelow<Text>(InactiveToo)->SetText(words);
    // Switched off first, so that a pipkin already in view is activated anew. Empty words leave it
    // off.
    pipkin.SetActive(false);
    pipkin.SetActive(!words.empty());
  }
  void HideWords() {
    pipkin->SetActive(false);
    pipkinAbove->SetActive(false);
    for (auto& text : bonuses) text->Host().Parent()->SetActive(false);
    for (auto& line : lines) line->Host().Parent()->SetActive(false);
  }

  // ---- the end

  void SkipToEnd() {
    // A cancelled playback can leave these two standing. Words are cleared by ShowOutcome, line-up
    // and combo title by ToLastState.
    versus->SetActive(false);
    countdown->Host().SetActive(false);
    ShowOutcome();
  }
  void ShowOutcome() {
    isOver = true;
    HideWords();
    skipHint->SetActive(false);
    // Repeated here, because a skip during the player's greeting comes before the boss has
    // appeared.
    ShowRaidBoss();
    // Without a playable record the Battlers have no side, and ToLastState would need one.
    if (canPlay) {
      battlePlayer->ToLastState();
      battleEnemy->ToLastState();
    }
    (parameter->IsWin() ? battlePlayer : battleEnemy)->Feel(IdolFeeling::Laugh);
    (parameter->IsWin() ? battleEnemy : battlePlayer)->Feel(IdolFeeling::Sad);
    (parameter->IsWin() ? win : lose)->SetActive(true);
    PlaySE(parameter->IsWin() ? SE::BattleWin : SE::BattleLose);
  }
  void EndScene() {
    // Further taps while the next scene is loading must not request it again.
    if (SceneManager::Instance().IsLoadingScene()) return;
    SoundManager::Instance().StopSE();
    quiet.End();
    SceneManager::Instance().LeaveForGood();
    // The same parameter travels on, so the result scene reads the response that was played here.
    SceneManager::Instance().LoadScene(
      parameter->BattleType == BattleStageType::Jack ? Scene::JackBattleResult : Scene::BattleResult, parameter);
  }

  const NetworkModel::BattleResult& Battle() const { return parameter->Battle(); }
  bool isAnimationScene() const override { return true; }
  BgmID bgm() const override { return BgmID::None; }
  std::optional<std::string> backgroundByFileName() const override {
    // There is no parameter before LoadAsync has begun, and so no background name either.
    return parameter ? std::optional(parameter->BgImageName) : std::nullopt;
  }

  std::shared_ptr<BattleLoadParameter> parameter;
  std::vector<TextureRef> pictures;
  Ticker::Pause quiet;
  Task<> playing;
  bool canPlay = false, isOver = false;
};
