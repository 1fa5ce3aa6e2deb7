/*
 * Works out the extra waiting frames of automatic play from a configured list, and packs a story's
 * place, options and answers into a bookmark that can load the script again. A bookmark names its
 * script by scenario id where there is one and otherwise by script name, and loading decides by
 * the same id.
 */
#include "AdvOption.h"
#include "device/sound/SoundManager.h"
#include "engine/App.h"
#include "foundation/text/StringExtension.h"
#include "storage/SystemConfigMaster.h"
#include "story/data/ScenarioMasters.h"
#include <cmath>

namespace ovo::Adv {

AdvOption::AdvOption() : OriginalBgm(SoundManager::Instance().CurrentBgm()) {}

const std::array<int32_t, AdvOption::DialogMaxRow>& AdvOption::GetAdditionalAutoFrames() {
  if (additionalAutoFrames) return *additionalAutoFrames;
  auto& frames = additionalAutoFrames.emplace();
  auto config =
    SystemConfigMaster::GetByPK(static_cast<int32_t>(ConfigType::Definition), static_cast<int32_t>(ConfigDefinition::AdvAutoWaitFrames));
  auto seconds = StringExtension::Split(config ? config->Value : "", ",");
  // Unless there is exactly one value for each row, the zeros from emplace() stay. They are kept
  // like a good result, so the config is asked only once.
  if (seconds.size() != frames.size()) return frames;
  // Seconds become whole frames: 0.5 at 60 frames a second gives 30. The clamp comes before the
  // cast, so that a huge number cannot overflow it.
  for (size_t i = 0; i < frames.size(); ++i)
    frames[i] = static_cast<int32_t>(
      std::clamp(std::round(StringExtension::ToFloat(seconds[i]) * static_cast<float>(App::TargetFrameRate())), 0.f, 1e6f));
  return frames;
}

BookMarkData BookMarkData::Create(const AdvScriptJsonModel& episode, int32_t bookMark, AdvOptionRef option) {
  // What comes in is the number of pages done, what is stored is the page to go on with: after 4
  // pages it is 5.
  BookMarkData data{.BookMarkPage = bookMark + BookmarkPageOffsetIndex, .Option = std::move(option)};
  if (episode.ScenarioMaster) data.ScenarioId = episode.ScenarioMaster->ScenarioId;
  else data.ScriptName = episode.AdvScriptName;
  for (auto& page : episode.Pages) std::ranges::copy_if(page.Choices, std::back_inserter(data.Answers), &AdvChoiceJsonModel::IsSelected);
  return data;
}

Task<AdvScript> BookMarkData::LoadScriptAsync() const {
  if (!ScenarioId) return AdvScriptJsonModel::CreateInstanceAsync(ScriptName);
  auto scenario = ScenarioMaster::GetByPK(*ScenarioId);
  return scenario ? AdvScriptJsonModel::CreateInstanceAsync(*scenario) : []() -> Task<AdvScript> { co_return nullptr; }();
}

}
