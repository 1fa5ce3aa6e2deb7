#include "ConnectLives.h"
#include "live/select/SongSelectScene.h"
#include "live/stage/LiveStageBehavior.h"

void ConnectLives() {
  LiveStageBehavior::songSelectParameter = [] {
    auto parameter = std::make_shared<SongSelectLoadParameter>();
    parameter->CanRetry = true;
    return parameter;
  };
}
