/*
 * Turns sound ids into cue names and passes them to the playSE hook; the id overloads drop None
 * and end in the string one.
 */
#include "Sounds.h"
#include "Hooks.h"
#include "engine/scene/ui/Button.h"

namespace BgmIDExtension {
std::string_view GetBgmName(BgmID id) {
  static constexpr std::string_view names[] = {"", "bgm_title_default", "bgm_003", "bgm_012", "bgm_014", "bgm_system_002", "bgm_002",
    "bgm_011", "bgm_title_default", "bgm_004", "bgm_system_004", "bgm_system_006", "bgm_system_009"};
  // A negative id becomes a huge index and fails the check below, as 13 does; both give an empty
  // name. The table's order must follow BgmID's values.
  auto index = static_cast<size_t>(id);
  return index < std::size(names) ? names[index] : std::string_view{};
}
}

namespace SEExtension {
std::string GetCueName(SE se) { return fmt::format("se_{:03}", static_cast<int32_t>(se)); }
}

void PlaySE(SE se) {
  if (se != SE::None) PlaySE(SEExtension::GetCueName(se));
}
void PlaySE(CueName cue) {
  if (cue != CueName::None) PlaySE(NameOf(cue));
}
void PlaySE(std::string_view cueName) { Hooks::playSE(cueName); }

// What a tap on any button or toggle sounds like.
static const auto tapSounds =
  Engine::Tappable::PlaySound = [](ControlSound sound) { PlaySE(sound == ControlSound::Cancel ? SE::ButtonCancel : SE::ButtonTap); };
