#pragma once
// The way to every story:
//
//   auto option = std::make_shared<ovo::Adv::AdvOption>();
//   option->OnFinish = [] { … };
//   co_await ovo::Adv::AdvUseCase::PlayScenarioAsync(*ScenarioMaster::GetByPK(1001), option);
//
// A story that leads to other screens is played in a scene of its own: the task ends when the way there has begun, and OnFinish is
// called from there.
#include "AdvPlayer.h"
#include "foundation/SceneBase.h"
#include "story/data/TutorialScenarioMaster.h"

namespace ovo::Adv {

struct AdvModel {
  AdvScript EpisodeData;
  int32_t BookMarkPage = 0;
  AdvOptionRef Option;
};
struct AdvSceneLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(AdvSceneLoadParameter, ISceneLoadParameter)
  RECORD_END
  AdvSceneLoadParameter() = default;
  explicit AdvSceneLoadParameter(AdvModel model) : Model(std::move(model)) {}
  AdvModel Model;
};

class AdvScene : public SceneBase {
  DECLARE_COMPONENT(AdvScene, SceneBase)
  FIELD(player, Ref<AdvPlayer>);
  RECORD_END
  BgmID bgm() const override { return BgmID::None; }
  bool hasTriangles() const override { return false; }
  Task<> LoadAsync() override;
  void OnEntered() override { Forget(PlayAsync()); }
  Task<> PlayAsync();
  std::shared_ptr<AdvPlayerModel> model;
};

namespace AdvUseCase {

enum class Offer { Missing, Failed, Canceled, Played };

struct PlayOptions {
  int32_t bookmarkPage = 0;
  bool isShowPopup = false;                      // asks first
  bool isHideCloseButton = false;                // without a way to decline
  Ref<Object> parent = {};
};
// False when it was not played: the player declined, or there is no such story, and has been told.
Task<bool> PlayScenarioAsync(const ScenarioMaster& master, AdvOptionRef option = {}, PlayOptions options = {});
Task<bool> CreateAndPlayAsync(std::string fileName, AdvOptionRef option = {}, bool withDownload = true, Ref<Object> parent = {});
Task<> PlaySystemAdvAsync(SystemAdvId id);
Task<AdvScript> FindAsync(std::string fileName);               // as the episode that it is, if it is one
Task<> CreateAndPlayFromAcbAsync(std::string fileName, Ref<Object> parent = {});

// An episode that the player has chosen, from where to begin to its end: a bookmark is used up only once all is here that the
// story needs. `asks`: whether to play it, and with voices. `onPlay`: it begins now, and what covers it should go.
Task<Offer> OfferAsync(const ScenarioMaster& master, AdvOptionRef option, bool asks, std::function<void()> onPlay = {});
Task<Offer> OfferListedAsync(const ScenarioMaster& master, std::function<void()> onPlay = {});            // from a list of episodes

}

namespace AdvCreator {
inline constexpr std::string_view TemplateName = "Adv/AdvPlayer";
Task<Ref<AdvPlayer>> CreateAdvPlayerAsync(Ref<Object> parent = {});
// Over the whole screen and the music of the scene, with nothing but a way past it. Nothing happens when there is none.
Task<> PlayTutorialAdvAsync(TutorialScenarioId tutorialScenarioId, Ref<Object> parent = {});
}

namespace AdvUtility {
Task<> DownloadResourcesIfLacksAsync(std::shared_ptr<AdvPlayerModel> model);             // without a dialog
Task<> DownloadResourceAsync(AdvScript episode, bool useVoice);                          // what the player has agreed to
Task<bool> IsAnythingToComeAsync(AdvScript episode, bool useVoice);      // missing here, and to be had
}

}
