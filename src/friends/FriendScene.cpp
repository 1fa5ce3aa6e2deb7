// The player's friends, those who are to become friends, whom she might look for, and what others have written to her.
#include "FriendLoadParameters.h"
#include "FriendManager.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "home/Hooks.h"
#include "ui/widgets/TabListSceneBase.h"

namespace Friends {

class FriendScene : public TabListSceneBase {
  COMPONENT(FriendScene, TabListSceneBase)
  FIELD(friendManager, Ref<FriendManager>);
  FIELD(contents, std::vector<Ref<FriendContentManager>>);       // by FriendSceneType
  RECORD_END
  bool hasCover() const override { return true; }
  Task<> LoadAsync() override;
  void Activate(TabListMenuNode& node) override;
  Task<> ShowAsync(Ref<TabListMenuNode> node);
};

Task<> FriendScene::LoadAsync() {
  auto given = SceneManager::Instance().LoadParameter<FriendTopLoadParameter>();
  // Opened without a parameter, the scene uses the defaults of FriendTopLoadParameter.
  if (!given) given = std::make_shared<FriendTopLoadParameter>();
  // Must come before ShowAsync, whose Reload reads the relation and the order set here.
  friendManager->Initialize(given->SubParam.RelationType);
  co_await initialize(Row(menu->LabelCount()), static_cast<int>(given->Type));
  co_await ShowAsync(menu->SelectedNode());
}

// Each time anew, and seen once it is there.
void FriendScene::Activate(TabListMenuNode& node) {
  // While the scene loads, the base class only marks the tab, since LoadAsync ends with a
  // ShowAsync of its own. Later taps fetch the tab's data again.
  if (DidFinishLoad()) Forget(ShowAsync(&node));
  else TabListSceneBase::Activate(node);
}

Task<> FriendScene::ShowAsync(Ref<TabListMenuNode> node) {
  auto& chosen = *contents.at(node->Index);
  // The fetch comes first, so the old tab stays visible until the new one has its data.
  co_await chosen.ConnectAsync();
  TabListSceneBase::Activate(*node);
  for (auto& content : contents) content->Host().SetActive(content.Get() == &chosen);
  // Has to stand before Reload: FriendManager's Show sets the parameter again with the relation it
  // really shows, and the plain Friend given here would overwrite that.
  SceneManager::Instance().ChangeBackParameter(
    std::make_shared<FriendTopLoadParameter>(static_cast<FriendSceneType>(node->Index), RelationType::Friend));
  chosen.Reload();
}

AT_START {
  Hooks::friendParameter = [](Hooks::FriendPage page) -> SceneParameter {
    return std::make_shared<FriendTopLoadParameter>(static_cast<FriendSceneType>(page), RelationType::Friend);
  };
  ServerCallbackAnalyzer::RegisterScene(Scene::Friend, 1, [](ServerCallbackParameter& pieces) {
    auto type = static_cast<FriendSceneType>(pieces.dequeueInt());
    // The second piece is optional; with the page alone the relation is Friend.
    return std::make_shared<FriendTopLoadParameter>(
      type, pieces.Count() ? static_cast<RelationType>(pieces.dequeueInt()) : RelationType::Friend);
  });
}

}
