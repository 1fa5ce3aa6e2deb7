/*
 * Describes the four replay exchanges as records: list, download, favorite and upload. Where a
 * reply has a Takes alias, it names the request record that belongs to it; the list names none.
 * Favorite and upload answer with the same user status, because the upload reply derives from the
 * favorite one.
 */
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

struct ReqReplayDownload {
  RECORD(ReqReplayDownload, NoBase)
  FIELD(userId, int64_t) = 0;
  FIELD(startTime, int64_t) = 0;
  RECORD_END
};
struct ResReplayDownload : BaseResponse {
  RESPONSE(ResReplayDownload, BaseResponse, "replay/download")
  using Takes = ReqReplayDownload;
  FIELD(url, std::string);
  RECORD_END
};

struct UserStatusForReplayFavorite {
  RECORD(UserStatusForReplayFavorite, NoBase)
  FIELD(favoriteReplayStartTime, int64_t) = 0;
  RECORD_END
};

struct ReqReplayFavorite {
  RECORD(ReqReplayFavorite, NoBase)
  FIELD(playId, int64_t) = 0;
  // The field starts at 0, not at -1, so a request for no favorite has to set -1 itself.
  FIELD(startTime, int64_t) = 0;  // -1: none
  RECORD_END
};
struct ResReplayFavorite : BaseResponse {
  RESPONSE(ResReplayFavorite, BaseResponse, "replay/favorite")
  using Takes = ReqReplayFavorite;
  FIELD(userStatus, std::optional<UserStatusForReplayFavorite>);
  RECORD_END
};

struct ReqReplayUpload {
  RECORD(ReqReplayUpload, NoBase)
  FIELD(playId, int64_t) = 0;
  FIELD(musicId, int64_t) = 0;
  FIELD(difficulty, int64_t) = 0;
  FIELD(score, int64_t) = 0;
  FIELD(scoreRank, int64_t) = 0;
  FIELD(combo, int64_t) = 0;
  FIELD(comboRank, int64_t) = 0;
  FIELD(startTime, int64_t) = 0;
  // Starts true, so a caller that does not want the upload as favorite has to set false.
  FIELD(isFavorite, bool) = true;
  RECORD_END
};
// Inherits userStatus from ResReplayFavorite. Its own Takes hides the inherited one, which would
// otherwise name ReqReplayFavorite.
struct ResReplayUpload : ResReplayFavorite {
  RESPONSE(ResReplayUpload, ResReplayFavorite, "replay/upload")
  using Takes = ReqReplayUpload;
  RECORD_END
};

}

DECLARE_RECORD(ResReplayList)
DECLARE_RECORD(ResReplayDownload)
DECLARE_RECORD(ResReplayFavorite)
DECLARE_RECORD(ResReplayUpload)
