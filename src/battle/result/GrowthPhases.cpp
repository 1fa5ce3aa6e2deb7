// What the unit takes home from a battle: closeness to the player, and levels of its idols.
#include "BattleResultPhase.h"
#include "live/result/AuraList.h"
#include "live/result/IntimatePhase.h"
#include "player/Player.h"
#include "units/Types.h"

// Shows the closeness gained, with the card that FaceOf picks from the battle unit for the second
// group. The model is set up even from an empty list; the return value of Read then makes the
// scene drop the screen.
class BattleResultIntimatePresenter : public ResultIntimatePhase<BattleResultPhaseBase> {
  COMPONENT(BattleResultIntimatePresenter, ResultIntimatePhase<BattleResultPhaseBase>)
  RECORD_END
public:
  bool Read(const BattleLoadParameter& battle) override {
    auto card = FaceOf(Player::Instance().GetBattleUnit(), UnitGroupId::Second);
    // The card may be missing, in which case the master is passed as null.
    Initialize(ovo::ResultIntimateModel(battle.Response->intimate), card ? card->CardMaster() : nullptr);
    return !battle.Response->intimate.empty();
  }
};

class BattleResultAuraStatusPresenter : public ResultGrowthPhase<BattleResultPhaseBase> {
  COMPONENT(BattleResultAuraStatusPresenter, ResultGrowthPhase<BattleResultPhaseBase>)
  FIELD(list, Ref<ResultAuraList>);
  RECORD_END
public:
  // Fills status, which the later steps dereference without a check. They may do so because the
  // scene keeps a phase only after Read has returned true.
  bool Read(const BattleLoadParameter& battle) override {
    if (!battle.Response->aura) return false;
    status.emplace(*battle.Response->aura, Player::Instance().GetBattleUnit().GetGroupLeaderCharacterIdList());
    return !status->CharacterList.empty();
  }
  Task<> InitializeAsync() override { return list->InitializeAsync(*status); }
  Task<> UnskippedShowAsync() override { return list->PlayTotalLevelUpAsync(); }

protected:
  void ShowBefore() override { list->ShowBefore(entry); }
  Task<> FillAsync(CancelToken token) override { return list->FillAsync(std::move(token)); }

private:
  std::optional<AuraStatusData> status;
};
