#include "LegendStory.h"
#include "story/data/ScenarioMasters.h"
#include "story/data/ScenarioRepository.h"
#include "story/player/AdvUseCase.h"

Task<> PlayLegendStoryAsync(int32_t areaId, bool isBefore) {
  auto scenarioId = ScenarioUtility::GetLegendEpisodeId(areaId, isBefore);
  auto known = ovo::ScenarioRepository::Instance().GetByScenarioId(scenarioId);
  auto master = ScenarioMaster::GetByPK(scenarioId);
  if (!known || known->HasRead || !master) co_return;
  auto option = std::make_shared<ovo::Adv::AdvOption>();
  option->IsBetweenSteps = !isBefore;           // the result of the battle is still to be told
  try {
    co_await ovo::Adv::AdvUseCase::PlayScenarioAsync(*master, option);
  } catch (const QuietEnd&) {}                  // it was told why; the battle goes on without it
}
