#pragma once
// The store of the local server: nobody pays there. Its receipts are signed with the game's own key, so that only a game
// that belongs to the server can hand them in.
#include "engine/core/Record.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "foundation/BuildSettings.h"

namespace PracticeStore {

struct Receipt {
  RECORD(Receipt, Engine::NoBase)
  FIELD(orderId, std::string);                  // a purchase is credited once
  FIELD(productId, std::string);
  FIELD(purchaseTime, int64_t) = 0;
  FIELD(purchaseState, int32_t) = 0;            // 1: cancelled
  RECORD_END
};

inline std::string Sign(std::string_view receipt) {
  return Engine::ToBase64(Engine::HmacSha1(Engine::AsBytes(Orrery::BuildSettings::Get().signingKey), Engine::AsBytes(receipt)));
}

}
