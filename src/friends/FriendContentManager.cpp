/*
 * Opens a person's profile when their row is tapped, with the user id taken from the row.
 */
#include "FriendContentManager.h"
#include "foundation/SceneManager.h"
#include "player/profile/PlayerInfoModel.h"

namespace Friends {

void FriendContentManager::OnCreate() {
  list->AddNodeTapEvent([this](int index) {
    // The cast throws std::bad_cast for a row that is no PersonRow.
    auto userId = dynamic_cast<PersonRow&>(list->ListData()[index]).UserId();
    SceneManager::Instance().LoadScene(Scene::PlayerInfo, std::make_shared<PlayerInfoLoadParameter>(userId));
  });
}

}
