#pragma once
// What the player tells others, outside of the game. True once she has shared it; she may think better of it.
//
//   co_await SNSManager::ShareAsync("読んだよ", imageUrl);
//
// A picture lies on the disk only for as long as that takes.
#include "Device.h"
#include "engine/core/Bytes.h"

namespace SNSManager {
struct ShareOptions {
  bool needsPicture = true;            // with one that can't be had nothing is shared; else the words go alone
};
Task<bool> ShareAsync(std::string message, std::string imageUrl, ShareOptions options = {});
inline Task<bool> ShareAsync(ShareInfoModel info) { return ShareAsync(info.Message(), info.HasImage() ? info.ImageUrl() : ""); }
Task<bool> SharePictureAsync(std::string message, Bytes picture);
}
