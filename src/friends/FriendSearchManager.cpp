// Looks for people.
#include "FriendListData.h"
#include "foundation/InputFieldEvent.h"
#include "foundation/text/StringExtension.h"
#include "net/SceneRequest.h"
#include "player/Player.h"

namespace Friends {

class FriendSearchManager : public FriendContentManager {
  COMPONENT(FriendSearchManager, FriendContentManager)
  FIELD(inputField, Ref<InputFieldEvent>);
  FIELD(searchButton, Ref<Button>);
  FIELD(playerIdText, Ref<Text>);
  RECORD_END
  void OnCreate() override {
    FriendContentManager::OnCreate();
    inputField->Initialize("");
    // Set silently, so that putting back the trimmed text doesn't count as another edit.
    inputField->onEndEdit.Add(*this, [this](const std::string& text) { inputField->SetSilently(StringExtension::Trim(text)); });
    searchButton->Clicked().Subscribe(*this, [this] { Forget(SearchAsync()); });
    playerIdText->SetText(Player::Instance().UserStatus.userCode);
  }
  Task<> ConnectAsync() override {
    auto reply = co_await Ask<NetworkModel::ResFriendSearch>({.searchParam = inputField->GetText()});
    // Cleared only after the reply, so the earlier results stay in place while the search runs.
    listData.clear();
    for (auto& found : reply.searchList)
      listData.push_back(std::make_shared<FriendListData>(found, static_cast<RelationType>(found.relationType)));
  }
  void Reload() override { list->MakeList(listData); }
  // The click has to do both steps itself. When FriendScene shows a FriendContentManager, it calls
  // the same two in the same order, so a search tab also searches on being opened, with whatever
  // the field holds.
  Task<> SearchAsync() {
    co_await ConnectAsync();
    Reload();
  }
  Rows listData;
};

}
