/*
 * Carries a gacha from its offer to the result of a draw. ResGachaTop lists the gachas with their
 * products and what the player owns; the chosen gacha, product and amount go out in
 * ReqGachaLottery, and the answer brings the cards, extras and possibly a new state of the gacha.
 * The rates come by a separate call that needs only the gacha's id. Product, resource and pickup
 * records are shared by the different kinds of gacha, so a change to one of them reaches all its
 * users.
 */
#pragma once
// Gachas: the offer, its rates and its draws.
#include "Acquisition.h"
#include "Message.h"

namespace NetworkModel {

// last and ex are optional, so a missing step stays distinct from step 0. stepupProductIds holds
// 32-bit ids while productId is 64-bit; widen the former when comparing them.
struct GachaStepInfoNetworkModel {
  RECORD(GachaStepInfoNetworkModel, NoBase)
  FIELD(current, int64_t) = 0;
  FIELD(last, std::optional<int64_t>);
  FIELD(ex, std::optional<int64_t>);
  FIELD(description, std::string);
  FIELD(color, std::optional<int64_t>);
  FIELD(stepupProductIds, std::vector<int32_t>);
  RECORD_END
};

struct GachaPickupInfoNetworkModel {
  RECORD(GachaPickupInfoNetworkModel, NoBase)
  FIELD(cardId, int64_t) = 0;
  FIELD(tag, int64_t) = 0;
  RECORD_END
};

struct DreamInfoNetworkModel {
  RECORD(DreamInfoNetworkModel, NoBase)
  FIELD(current, int32_t) = 0;
  FIELD(max, int32_t) = 0;
  FIELD(features, std::vector<GachaPickupInfoNetworkModel>);
  FIELD(logos, std::vector<std::string>);
  RECORD_END
};

// This threshold is unrelated in use to the one in GachaProductNetworkModel, where mere presence
// marks a discount.
struct GachaPartitionInfoNetworkModel {
  RECORD(GachaPartitionInfoNetworkModel, NoBase)
  FIELD(threshold, int32_t) = 0;  // time of the next draw
  FIELD(current, int32_t) = 0;
  FIELD(header, std::string);
  FIELD(description, std::string);
  RECORD_END
};

// A resource is named by type and id together, as in GachaOwnResourceNetworkModel. Compare both
// when looking up what the player holds, then compare the amounts.
struct GachaConsumeResourceNetworkModel {
  RECORD(GachaConsumeResourceNetworkModel, NoBase)
  FIELD(type, int64_t) = 0;
  FIELD(id, int64_t) = 0;
  FIELD(amount, int64_t) = 0;
  RECORD_END
};

struct GachaProductNetworkModel {
  RECORD(GachaProductNetworkModel, NoBase)
  FIELD(productId, int64_t) = 0;
  FIELD(draws, int64_t) = 0;
  FIELD(detail, std::optional<GachaConsumeResourceNetworkModel>);
  FIELD(addition, std::string);
  // Read it with value_or(1): absent gives 1, 5 gives 5, and a 0 that was sent stays 0.
  FIELD(availableOrderAmount, std::optional<int32_t>);  // absent: 1
  // Test presence, not the value: a threshold of 0 that was sent still counts as a discount.
  FIELD(threshold, std::optional<int32_t>);  // present: a discount
  FIELD(attentionMessage, std::string);
  RECORD_END
};

struct NormalGachaInfoNetworkModel {
  RECORD(NormalGachaInfoNetworkModel, NoBase)
  FIELD(button, std::vector<GachaProductNetworkModel>);
  // An optional list has three states: absent, present but empty, and filled. The button hangs on
  // presence, so also check for an empty list before taking the first product.
  FIELD(ticket, std::optional<std::vector<GachaProductNetworkModel>>);  // present: one more button
  FIELD(dailyDiscount, std::optional<std::vector<GachaProductNetworkModel>>);  // present: one more button
  FIELD(partition, std::optional<GachaPartitionInfoNetworkModel>);
  RECORD_END
};

struct UpToMaxTimesGachaInfoNetworkModel {
  RECORD(UpToMaxTimesGachaInfoNetworkModel, NoBase)
  FIELD(button, std::vector<GachaProductNetworkModel>);
  // union is a C++ keyword and cannot name a member, so the field is called isUnion and its
  // outside name is given separately.
  FIELD_AS(isUnion, "union", bool) = false;
  FIELD(campaignType, int32_t) = 0;
  RECORD_END
};

// cardIds are the cards to choose from; the chosen one goes back as selected in ReqGachaLottery,
// which is only 32 bits wide.
struct SelectGachaInfoNetworkModel {
  RECORD(SelectGachaInfoNetworkModel, NoBase)
  FIELD(button, std::vector<GachaProductNetworkModel>);
  FIELD(ticket, std::optional<std::vector<GachaProductNetworkModel>>);  // present: one more button
  FIELD(cardIds, std::vector<int64_t>);
  RECORD_END
};

struct RouletteBonusInfoNetworkModel {
  RECORD(RouletteBonusInfoNetworkModel, NoBase)
  FIELD(slots, int32_t) = 0;
  FIELD(logo, std::string);
  FIELD(buffIds, std::vector<int32_t>);  // won already
  FIELD(gettableBuffIds, std::vector<int32_t>);
  RECORD_END
};

struct RouletteGachaInfoNetworkModel {
  RECORD(RouletteGachaInfoNetworkModel, NoBase)
  FIELD(button, std::vector<GachaProductNetworkModel>);
  FIELD(info, std::optional<RouletteBonusInfoNetworkModel>);
  RECORD_END
};

// normal, caravan, select and roulette describe the kinds of gacha. The type does not enforce that
// exactly one is set, so readers must test each and cope with none. step and dreamInfo are
// optional on their own and can accompany any of them.
struct GachaInfoNetworkModel {
  RECORD(GachaInfoNetworkModel, NoBase)
  FIELD(gachaId, int64_t) = 0;
  FIELD(name, std::string);
  FIELD(menu, std::string);
  FIELD(description, std::string);
  FIELD(logo, std::string);
  FIELD(background, std::string);
  FIELD(charaImage, std::string);
  FIELD(subInfoImage, std::string);
  FIELD(hideDetail, bool) = false;
  // Keep absent apart from 0: value_or(0) compared with the clock would read as a time long past.
  FIELD(endTime, std::optional<int64_t>);
  FIELD(chanceEndTime, std::optional<int64_t>);
  FIELD(features, std::vector<GachaPickupInfoNetworkModel>);
  FIELD(step, std::optional<GachaStepInfoNetworkModel>);
  FIELD(dreamInfo, std::optional<DreamInfoNetworkModel>);
  FIELD(normal, std::optional<NormalGachaInfoNetworkModel>);
  FIELD(caravan, std::optional<UpToMaxTimesGachaInfoNetworkModel>);
  FIELD(select, std::optional<SelectGachaInfoNetworkModel>);
  FIELD(roulette, std::optional<RouletteGachaInfoNetworkModel>);
  FIELD(showRecommendBadge, bool) = false;
  RECORD_END
};

struct GachaOwnResourceNetworkModel {
  RECORD(GachaOwnResourceNetworkModel, NoBase)
  FIELD(type, int64_t) = 0;
  FIELD(id, int64_t) = 0;
  FIELD(amount, int64_t) = 0;
  // Writing if (hidden) asks whether the field was sent, so a sent false would pass.
  // value_or(false) gives the flag itself.
  FIELD(hidden, std::optional<bool>);
  RECORD_END
};

// chanceEndTime exists here for the whole answer and again in each gacha; the two are set
// independently.
struct ResGachaTop : BaseResponse {
  RESPONSE(ResGachaTop, BaseResponse, "gacha/top")
  FIELD(gachaList, std::vector<GachaInfoNetworkModel>);
  FIELD(chanceEndTime, std::optional<int64_t>);
  FIELD(resourceList, std::vector<GachaOwnResourceNetworkModel>);
  FIELD(bgm, std::string);
  RECORD_END
};

// tag combines bits, so test it with &. A value of 3 has two of them set and would fail a
// comparison with either one alone.
struct GachaDetailCardNetworkModel {
  RECORD(GachaDetailCardNetworkModel, NoBase)
  FIELD(cardId, int64_t) = 0;
  FIELD(rate, int64_t) = 0;
  FIELD(chanceRate, int64_t) = 0;
  FIELD(tag, int64_t) = 0;  // bits: new, limited, event bonus, featured
  RECORD_END
};

// Divide by 1000.0 to show a rate: 1500 becomes 1.5, whereas integer division would give 1.
struct GachaDetailRarityNetworkModel {
  RECORD(GachaDetailRarityNetworkModel, NoBase)
  FIELD(rate, int64_t) = 0;  // in thousandths
  FIELD(chanceRate, int64_t) = 0;
  FIELD(details, std::vector<GachaDetailCardNetworkModel>);
  RECORD_END
};

struct GachaDetailStepNetworkModel {
  RECORD(GachaDetailStepNetworkModel, NoBase)
  FIELD(description, std::string);
  FIELD(rates, OrderedMap<int64_t, GachaDetailRarityNetworkModel>);  // by rarity
  RECORD_END
};

struct GachaCautionNetworkModel {
  RECORD(GachaCautionNetworkModel, NoBase)
  FIELD(rates, std::vector<std::string>);
  RECORD_END
};

struct ReqGachaDetail {
  RECORD(ReqGachaDetail, NoBase)
  FIELD(gacha, int64_t) = 0;
  RECORD_END
};
// The rates nest three deep: a step leads to a list of detail steps, each of those to rarities,
// and each rarity to its cards. Both maps may lack a key, so search before reading.
struct ResGachaDetail : BaseResponse {
  RESPONSE(ResGachaDetail, BaseResponse, "gacha/detail")
  using Takes = ReqGachaDetail;
  FIELD(rateInfo, OrderedMap<int64_t, std::vector<GachaDetailStepNetworkModel>>);  // by step
  FIELD(stepImages, std::vector<std::string>);
  FIELD(caution, std::optional<GachaCautionNetworkModel>);
  RECORD_END
};

struct AcquiredCardNetworkModel {
  RECORD(AcquiredCardNetworkModel, NoBase)
  FIELD(cardId, int64_t) = 0;
  FIELD(amount, int64_t) = 0;
  FIELD(newFlg, bool) = false;
  // Skip -1 before adding up: 500, -1 and 500 would otherwise give 999 instead of 1000. The
  // initial 0 is not the mark for a kept card.
  FIELD(money, int64_t) = 0;  // -1: kept
  FIELD(minRarity, int32_t) = 0;  // the draw starts by showing this one
  RECORD_END
};

struct FreebieNetworkModel {
  RECORD(FreebieNetworkModel, NoBase)
  FIELD(rewardType, int64_t) = 0;
  FIELD(rewardId, int64_t) = 0;
  FIELD(amount, int64_t) = 0;
  RECORD_END
};

struct BonusBoxItemNetworkModel {
  RECORD(BonusBoxItemNetworkModel, NoBase)
  FIELD(itemType, int64_t) = 0;
  FIELD(itemId, int64_t) = 0;
  FIELD(itemNum, int64_t) = 0;
  // The initial 0 is not 1, so an item whose type is never set falls on the side of completing the
  // box. itemType is a different matter: with itemId it names what is given.
  FIELD(type, int64_t) = 0;  // 1 normal, else for completing the box
  FIELD(isGet, bool) = false;
  FIELD(isNew, bool) = false;
  FIELD(title, std::string);
  FIELD(message, std::string);
  FIELD(money, int64_t) = 0;
  RECORD_END
};

struct BonusBoxInfoNetworkModel {
  RECORD(BonusBoxInfoNetworkModel, NoBase)
  FIELD(stepNum, int64_t) = 0;
  FIELD(message, std::string);
  FIELD(bonusList, std::vector<BonusBoxItemNetworkModel>);
  RECORD_END
};

// These ids are 32-bit, while gachaId, productId and cardId in the offer are 64-bit, so filling
// the request narrows them. button takes a productId, not the position of the button.
struct ReqGachaLottery {
  RECORD(ReqGachaLottery, NoBase)
  FIELD(gacha, int32_t) = 0;
  FIELD(step, int32_t) = 0;
  FIELD(button, int32_t) = 0;  // the product
  FIELD(amount, int32_t) = 0;
  FIELD(selected, int32_t) = 0;  // a card, when the player chooses one
  RECORD_END
};
// When gachaInfo is present it describes the gacha anew and can replace the entry from ResGachaTop
// with the same gachaId; when absent, the old entry stands. rouletteResult is optional so that a
// result of 0 differs from no result.
struct ResGachaLottery : BaseResponse {
  DEED(ResGachaLottery, BaseResponse, "gacha/lottery")
  using Takes = ReqGachaLottery;
  FIELD(chanceEndTime, std::optional<int64_t>);
  FIELD(winnings, std::vector<AcquiredCardNetworkModel>);
  FIELD(acquisition, std::optional<Acquisition>);
  FIELD(freebies, std::vector<FreebieNetworkModel>);
  FIELD(buffFreebies, std::vector<FreebieNetworkModel>);
  FIELD(bonusBoxInfo, std::vector<BonusBoxInfoNetworkModel>);
  FIELD(rouletteResult, std::optional<int32_t>);
  FIELD(gachaInfo, std::optional<GachaInfoNetworkModel>);
  FIELD(caution, std::string);
  FIELD(resourceList, std::vector<GachaOwnResourceNetworkModel>);
  RECORD_END
};

}

// Lists the responses only; the requests and the records inside them are left out.
DECLARE_RECORD(ResGachaTop)
DECLARE_RECORD(ResGachaDetail)
DECLARE_RECORD(ResGachaLottery)
