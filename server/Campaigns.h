#pragma once
// What is easier for a while, and how songs and battles announce it.
#include "Calendar.h"
#include "net/messages/EventInfo.h"

namespace Server {

// From Friday to Monday, always at four in the morning, lives bring half as much money again.
inline bool IsWeekend(int64_t now) { return BeginOf(Period::Day, now) - BeginOf(Period::Week, now) >= 4; }
inline int64_t StartOfWeekend(int64_t now) { return StartOfDay(BeginOf(Period::Week, now) + 4); }
inline int32_t WithWeekend(int32_t money, int64_t now) { return IsWeekend(now) ? money * 3 / 2 : money; }

inline std::vector<NetworkModel::TrainingCampaignNetworkModel> CampaignsOf(int64_t now) {
  if (!IsWeekend(now)) return {};
  return {{.imagePath = "icon_gold.jpg",
    .endTime = EndOf(Period::Week, now),
    .name = "週末は、ライブ日和！",
    .description = "月曜の朝4時（日本時間）まで、ライブでもらえるマネーが1.5倍になります。"}};
}

// On the other days battles teach half as much again.
inline int64_t WithWeekdays(int64_t exp, int64_t now) { return IsWeekend(now) ? exp : exp * 3 / 2; }

inline std::vector<NetworkModel::TrainingCampaignNetworkModel> BattleCampaignsOf(int64_t now) {
  if (IsWeekend(now)) return {};
  return {{.imagePath = "icon_exp.jpg",
    .endTime = StartOfWeekend(now),
    .name = "平日は、バトル日和！",
    .description = "金曜の朝4時（日本時間）まで、バトルステージでもらえる経験値が1.5倍になります。"}};
}

// All Sunday the rarest idols come twice as often to the auditions that have chances.
inline std::optional<int64_t> ChanceEndAt(int64_t now) {
  bool isSunday = BeginOf(Period::Day, now) - BeginOf(Period::Week, now) == 6;
  return isSunday ? std::optional(EndOf(Period::Week, now)) : std::nullopt;
}

}
