#pragma once
// What the player of stories asks of the screens that lead to it.
#include "foundation/Hook.h"
#include "net/messages/Scenario.h"
#include "story/script/AdvScript.h"

namespace Hooks {

// Whether to play it, asked with what it brings and how much is still to be fetched. No answer is one to play with voices.
struct EpisodeAnswer {
  bool isPlay = false, isWithVoice = false;
};
inline Hook<Task<EpisodeAnswer>(AdvScript script, bool isHideCloseButton)> confirmEpisode = [](AdvScript, bool) -> Task<EpisodeAnswer> {
  co_return EpisodeAnswer{.isPlay = true, .isWithVoice = true};
};
inline Hook<void()> hideTutorialPointer;
// After an episode that others may hear of.
inline Hook<Task<>(int64_t scenarioId, NetworkModel::ResScenarioResult result)> offerEpisodeShare;

// The present screen is to open with this episode again once its files have been fetched: for those that are about one.
inline Hook<void(const ScenarioMaster& scenario)> keepEpisodeForReturn;

}
