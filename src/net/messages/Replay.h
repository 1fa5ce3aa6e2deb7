#pragma once
// Replays that the server keeps.
#include "Message.h"
#include "UserStatus.h"

namespace NetworkModel {

struct ResReplayList : BaseResponse {
  RESPONSE(ResReplayList, BaseResponse, "replay/list")
  FIELD(replayList, std::vector<ReplayInformation>);
  RECORD_END
};

struct ResReplayDownload : BaseResponse {
  RESPONSE(ResReplayDownload, BaseResponse, "replay/download")
  FIELD(url, std::string);
  RECORD_END
};

struct UserStatusForReplayFavorite {
  RECORD(UserStatusForReplayFavorite, NoBase)
  FIELD(favoriteReplayStartTime, int64_t) = 0;
  RECORD_END
};

struct ResReplayFavorite : BaseResponse {
  RESPONSE(ResReplayFavorite, BaseResponse, "replay/favorite")
  FIELD(userStatus, std::optional<UserStatusForReplayFavorite>);
  RECORD_END
};

struct ResReplayUpload : ResReplayFavorite {
  RESPONSE(ResReplayUpload, ResReplayFavorite, "replay/upload")
  RECORD_END
};

}

DECLARE_RECORD(ResReplayList)
DECLARE_RECORD(ResReplayDownload)
DECLARE_RECORD(ResReplayFavorite)
DECLARE_RECORD(ResReplayUpload)
