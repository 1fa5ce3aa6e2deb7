#include "BattleLoadParameters.h"
#include "foundation/Ids.h"
#include "foundation/SceneManager.h"
#include "live/stage/ConsumeResource.h"

const CardBattleEnemyMaster* PreBossBattleLoadParameter::Enemy() const {
  if (!IsLegend()) return CardBattleEnemyMaster::GetByPK(EnemyId);
  return CardBattleEnemyMaster::GetLegendBoss(AreaId, std::clamp(NextLevel, 1, std::max(CardBattleEnemyMaster::GetMaxLevel(AreaId), 1)));
}

NetworkModel::ReqCardBattleResult PreBossBattleLoadParameter::Asked() const {
  auto enemy = Enemy();
  return {.enemy = enemy ? enemy->EnemyId : 0,
    .boost = IsLegend() ? 1 : ConsumeResourceTypeExtension::GetCoefficient(ConsumeResourceType::Charisma, ConsumeSituation::ScoutBattle)};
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
