/*
 * Settles which enemy a battle is against and what the server is asked, then holds the server's
 * answer for the battle itself. Enemy looks the enemy up, and Asked builds the request from it.
 * The response goes into a BattleLoadParameter, which Current fetches from the scene manager; it
 * throws if there is no parameter, no response or no battle in it.
 */
#include "BattleLoadParameters.h"
#include "foundation/Ids.h"
#include "foundation/SceneManager.h"
#include "live/stage/ConsumeResource.h"
#include "storage/SystemConfigMaster.h"

const CardBattleEnemyMaster* PreBossBattleLoadParameter::Enemy() const {
  if (!IsLegend()) return CardBattleEnemyMaster::GetByPK(EnemyId);
  // The inner maximum keeps the upper bound at 1 or more, since std::clamp needs bounds in order.
  // Level 12 of at most 10 becomes 10.
  return CardBattleEnemyMaster::GetLegendBoss(AreaId, std::clamp(NextLevel, 1, std::max(CardBattleEnemyMaster::GetMaxLevel(AreaId), 1)));
}

NetworkModel::ReqCardBattleResult PreBossBattleLoadParameter::Asked() const {
  auto enemy = Enemy();
  // As it is shown: what was saved when more was allowed is not asked for.
  auto boost = std::min(ConsumeResourceTypeExtension::GetCoefficient(ConsumeResourceType::Charisma, ConsumeSituation::ScoutBattle),
    std::max(GetValue(ConfigBattleStage::MaxCharismaCoefficientForScoutBattle), 1));
  // An enemy that is not found is asked for as 0. Legends are fought with a boost of 1, whatever
  // is set.
  return {.enemy = enemy ? enemy->EnemyId : 0, .boost = IsLegend() ? 1 : boost};
}

BattleLoadParameter::BattleLoadParameter(std::shared_ptr<NetworkModel::ResCardBattleResult> response, BattleStageType type, int32_t areaId,
  int32_t nextLevel, std::optional<std::string> bgImageName, int64_t enemyId)
  : BattleType(type),
    BgImageName(bgImageName ? std::move(*bgImageName) : BackgroundMaster::GetFileName(BackgroundId::Audition)),
    AreaId(areaId),
    NextLevel(nextLevel),
    EnemyId(enemyId),
    Response(std::move(response)) {}

std::shared_ptr<BattleLoadParameter> BattleLoadParameter::Current() {
  auto parameter = SceneManager::Instance().LoadParameter<BattleLoadParameter>();
  if (!parameter || !parameter->Response || !parameter->Response->battle) throw std::runtime_error("no battle was fought");
  return parameter;
}
