#pragma once
// The store of the local server: nobody pays there. Its receipts are signed with the game's own key, so that only a game
// that belongs to the server can hand them in.
#include "engine/core/Record.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "foundation/BuildSettings.h"

namespace PracticeStore {

struct Article {
  std::string_view id, name;
  int price;                                    // yen
  bool isPass = false;
};
inline constexpr Article articles[]{{"pomoro.coin.first", "はじめてのコイン 500枚", 490},
  {"pomoro.coin.weekend", "週末のコイン 700枚", 1220}, {"pomoro.coin.60", "コイン 60枚", 120}, {"pomoro.coin.320", "コイン 320枚", 610},
  {"pomoro.coin.1100", "コイン 1,100枚", 2000}, {"pomoro.coin.3400", "コイン 3,400枚", 6000}, {"pomoro.box.lemonade", "レモネード便", 980},
  {"pomoro.pass.month", "ポモロパス", 480, true}};
constexpr const Article* Find(std::string_view id) {
  for (auto& article : articles)
    if (article.id == id) return &article;
  return nullptr;
}
inline constexpr int64_t passSeconds = 30 * 86400;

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
