// What the client makes of a gacha's description, and what its result offers next.
#include "cards/Types.h"
#include "gacha/GachaResultModel.h"
#include "gacha/info/GachaDetailModel.h"
#include "tests/support/NewPlayer.h"

using namespace ovo::Gacha;
using namespace NetworkModel;

struct GachaModelTest : NewPlayer {
  // The clock stands at `now` before a model is built, so thresholds such as now + 60 lie ahead
  // and now - 1 lies behind.
  GachaModelTest() { Orrery::Common::Utility::SetUnixTime(now, now); }
  // By default one draw costs 10 coins; an item as price also needs its id in `resource`, or it
  // would not match what is owned.
  static GachaProductNetworkModel Product(int64_t id, RewardType type = RewardType::ZenithCoin, int64_t price = 10, int64_t resource = 0) {
    return {.productId = id,
      .draws = 1,
      .detail = GachaConsumeResourceNetworkModel{.type = static_cast<int64_t>(type), .id = resource, .amount = price}};
  }
  // A purse with a single kind of resource in it; other prices then find nothing to pay with.
  static OwnedResources Owned(RewardType type, int64_t amount, int64_t id = 0) {
    return {{.type = static_cast<int64_t>(type), .id = id, .amount = amount}};
  }
};

TEST_F(GachaModelTest, SaysWhatCanBeDrawn) {
  // Buttons by product id, one alone is large; the last kind that is there decides, the first one says what it costs.
  GachaInfoNetworkModel info{.name = "星", .step = GachaStepInfoNetworkModel{.current = 2, .last = 3}};
  // Given as 9 and 4 on purpose: the first button has to be 4, so the order of the reply does not
  // count.
  info.normal = NormalGachaInfoNetworkModel{.button = {Product(9), Product(4)}};
  GachaModel normal(info, Owned(RewardType::ZenithCoin, 25));
  EXPECT_EQ(normal.GachaType, GachaType::Normal);
  auto& buttons = normal.NormalGachaModel->DrawButtonModels;
  EXPECT_EQ(buttons[0].Product.ProductId, 4);
  // 25 coins at 10 a draw make two draws, and the rest of 5 is dropped.
  EXPECT_EQ(buttons[0].Product.DrawableCount, 2);
  EXPECT_EQ(buttons[0].Product.GachaName, "星 Step2");
  EXPECT_FALSE(buttons[0].IsLarge);

  // This removes product 4, so 9 is left alone and becomes large.
  info.normal->button.pop_back();
  EXPECT_TRUE(GachaModel(info, {}).NormalGachaModel->DrawButtonModels[0].IsLarge);
  info.normal->ticket.emplace();
  EXPECT_FALSE(GachaModel(info, {}).NormalGachaModel->DrawButtonModels[0].IsLarge);              // an empty list has a place, too
  // The normal part is still there. The type turns to Caravan, yet the first resource remains the
  // coins of the normal button and not the friend points asked here. Campaign 9 is unknown and
  // becomes Undefined instead of failing.
  info.caravan = UpToMaxTimesGachaInfoNetworkModel{.button = {Product(5, RewardType::FriendPoint, 0)}, .campaignType = 9};
  GachaModel caravan(info, {});
  EXPECT_EQ(caravan.GachaType, GachaType::Caravan);
  EXPECT_EQ(caravan.GachaResources[0].RewardData.Type, RewardType::ZenithCoin);
  EXPECT_EQ(caravan.UpToMaxTimesGachaModel->CampaignType, CaravanCampaignType::Undefined);
  EXPECT_EQ(caravan.UpToMaxTimesGachaModel->Button1DrawNum(), 10);
  EXPECT_EQ(caravan.UpToMaxTimesGachaModel->Button2DrawNum(), 100);
  // A description without any kind of draw gives an empty list, not an error.
  EXPECT_EQ(GachaModel({}, {}).GetGachaProductModels(true).size(), 0u);

  // More than a small number can hold.
  GachaProductModel rich(Product(1, RewardType::Item, int64_t{1} << 32, 63), Owned(RewardType::Item, int64_t{3} << 32, 63), "");
  // 3 << 32 divided by 1 << 32. Cut to 32 bits, both the price and the amount would be 0.
  EXPECT_EQ(rich.DrawableCount, 3);
  EXPECT_EQ(GachaProductModel(Product(1, RewardType::PaidCoin), {}, "").Addition, "gacha_balloon_paid_coin_limited.png");
}

TEST_F(GachaModelTest, KnowsStepsRestsAndBadges) {
  struct Step {
    int64_t current;
    std::optional<int64_t> last, ex;
    std::string text;
  };
  // The first step has no label here, whether a last step is given or not. Step 4 of 5 with ex 4
  // reads StepEx, but step 3 of 3 with ex 3 stays Step3: being ex does not change the label when
  // it is the last step as well.
  for (auto& [current, last, ex, text] :
    {Step{1, {}, {}, ""}, {1, 1, {}, ""}, {2, 3, {}, "Step2"}, {3, 3, 3, "Step3"}, {4, 5, 4, "StepEx"}, {3, 5, 4, "Step3"}})
    EXPECT_EQ(GachaStepInfoModel({.current = current, .last = last, .ex = ex}).CurrentStepString(), text) << current;

  // The badge of a gacha with one button, from its price, the time of its next draw and the
  // server's recommendation.
  auto badge = [](int64_t price, int32_t nextDraw, bool recommended) {
    GachaInfoNetworkModel info{.showRecommendBadge = recommended};
    info.normal = NormalGachaInfoNetworkModel{
      .button = {Product(1, RewardType::ZenithCoin, price)}, .partition = GachaPartitionInfoNetworkModel{.threshold = nextDraw}};
    return GachaModel(info, {}).GachaBannerModel->GachaBadge;
  };
  auto soon = static_cast<int32_t>(now) + 60;
  EXPECT_EQ(badge(0, 0, false), GachaBadgeType::Free);
  // A price of 0 earns the Free badge only once the next draw is due; a minute early there is
  // none. The recommendation below shows even while it rests.
  EXPECT_EQ(badge(0, soon, false), GachaBadgeType::None);
  EXPECT_EQ(badge(5, 0, false), GachaBadgeType::None);
  EXPECT_EQ(badge(0, soon, true), GachaBadgeType::Recommend);
  auto discount = Product(1);
  discount.threshold = soon;
  EXPECT_FALSE(GachaProductModel(discount, {}, "").CanPressButton());
  // The border belongs to the open side: a threshold equal to the present second can be pressed
  // already.
  discount.threshold = static_cast<int32_t>(now);
  EXPECT_TRUE(GachaProductModel(discount, {}, "").CanPressButton());
}

// Which draw the result offers, whether it can be had, and why not.
TEST_F(GachaModelTest, OffersTheNextDraw) {
  using enum GachaResultButtonType;
  // With a maximum of 10, a current value of 12 is a full gauge beyond its end, and 2 is one still
  // filling.
  auto dream = [](int32_t current) { return DreamInfoNetworkModel{.current = current, .max = 10}; };
  GachaInfoNetworkModel coins{.normal = NormalGachaInfoNetworkModel{.button = {Product(1)}}};
  // Copies of the plain coin gacha. Each gets one difference below, so a changed offer can be
  // traced to that difference.
  auto steps = coins, full = coins, filling = coins, tickets = coins, resting = coins, daily = coins;
  steps.step = GachaStepInfoNetworkModel{.current = 1, .last = 3, .stepupProductIds = {1}};
  full.dreamInfo = dream(12);
  filling.dreamInfo = dream(2);
  tickets.normal->ticket = {Product(7, RewardType::Item, 1, 63)};
  resting.normal->partition = GachaPartitionInfoNetworkModel{.threshold = static_cast<int32_t>(now) + 60};
  daily.normal->dailyDiscount = {Product(1)};
  (*daily.normal->dailyDiscount)[0].threshold = static_cast<int32_t>(now) + 60;
  GachaInfoNetworkModel select{.select = SelectGachaInfoNetworkModel{.button = {Product(1)}}};
  // `usual` is copied while both have campaign 3; the next line changes the copy alone, and
  // `lunch` keeps 3.
  GachaInfoNetworkModel lunch{.caravan = UpToMaxTimesGachaInfoNetworkModel{.button = {Product(1)}, .campaignType = 3}}, usual = lunch;
  usual.caravan->campaignType = 1;
  struct Case {
    const char* what;
    // These point at the descriptions above, which have to outlive the loop. A null `next` leaves
    // the reply without a gacha, as when it is over.
    const GachaInfoNetworkModel &drawn, *next;
    int64_t product, ticketsLeft;
    GachaResultButtonType button;
    bool isDrawable;
    const char* caution = "";
  };
  // `drawn` is the state before the draw and `next` the state after it. With the gauge it is the
  // later state that decides: full to full offers a choice again, full to filling refuses,
  // although the gacha is otherwise the same.
  for (auto& wanted :
    {Case{"again", coins, &coins, 1, 0, Repurchase, true}, {"over", coins, nullptr, 1, 0, Repurchase, false, "本日の分は終了しました"},
      {"next step", steps, &steps, 1, 0, NextStep, true}, {"gauge is full", coins, &full, 1, 0, IdolSelect, true},
      {"gauge was spent", full, &filling, 1, 0, Repurchase, false, "ガチャトップから、また引けます"},
      {"spent, and full again", full, &full, 1, 0, IdolSelect, true}, {"a ticket left", tickets, &tickets, 7, 1, Repurchase, true},
      {"no ticket left", tickets, &tickets, 7, 0, Repurchase, false, "チケットがなくなりました"},
      {"rests", coins, &resting, 1, 0, Repurchase, false, "本日の分は終了しました"},
      {"discount was had", daily, &daily, 1, 0, Repurchase, false, "本日の分は終了しました"},
      {"chosen", select, &select, 1, 0, IdolSelect, true}, {"same caravan", usual, &usual, 1, 0, Repurchase, true},
      {"lunch is over", lunch, &usual, 1, 0, Repurchase, false, "本日の分は終了しました"}}) {
    SCOPED_TRACE(wanted.what);
    // The same purse serves before the draw and in the reply. Product 7 costs one ticket, so 1
    // left allows another draw and 0 does not.
    auto owned = Owned(RewardType::Item, wanted.ticketsLeft, 63);
    GachaModel before(wanted.drawn, owned);
    auto products = before.GetGachaProductModels(true);
    // Each case must name a product that its `drawn` offers, as the found iterator is dereferenced
    // at once.
    auto product = *std::ranges::find(products, wanted.product, &GachaProductModel::ProductId);
    ResGachaLottery reply{.resourceList = owned};
    if (wanted.next) reply.gachaInfo = *wanted.next;
    GachaResultModel result(reply, GachaDrawModel(before, product, 1));
    auto& again = result.RepurchaseModel;
    EXPECT_EQ(again.ButtonType, wanted.button);
    EXPECT_EQ(again.IsDrawableNextGacha, wanted.isDrawable);
    EXPECT_EQ(again.CautionMessage, wanted.caution);
    if (!wanted.isDrawable) {
      // When the next draw is refused, the server's own words replace the client's; an empty
      // caution leaves the client's text standing.
      reply.caution = "また明日";
      EXPECT_EQ(GachaResultModel(reply, GachaDrawModel(before, product, 1)).RepurchaseModel.CautionMessage, "また明日");
    }
  }
}

// Cards of which this version knows nothing are left out; the others and all that came besides stay.
TEST_F(GachaModelTest, TellsWhatADrawHasBrought) {
  GachaInfoNetworkModel info{.normal = NormalGachaInfoNetworkModel{.button = {Product(1)}}};
  GachaModel gacha(info, {});
  ResGachaLottery reply;
  reply.gachaInfo = info;
  // The reply names a buff, but the gacha describes no wheel, so the result must not report it.
  reply.rouletteResult = 3;
  // 999'999 is the unknown one. It is dropped from the middle, so the second card of the result is
  // 103.
  for (int64_t card : {101, 999'999, 103}) reply.winnings.push_back({.cardId = card, .amount = 1, .newFlg = true, .money = -1});
  // Zero money still means sold: the test is for -1, not for a positive sum.
  reply.winnings[0].money = 0;
  // Type, id and amount. The list is put in a new order, and the buff's extra item 3 takes its
  // place between 4 and 63 instead of being added at the end.
  reply.freebies = {{3, 0, 5}, {2, 63, 1}, {2, 4, 1}};
  reply.buffFreebies = {{2, 3, 1}};
  GachaResultModel result(reply, GachaDrawModel(gacha, gacha.GetGachaProductModels(false)[0], 1));
  ASSERT_EQ(result.GetCards.size(), 2u);
  EXPECT_TRUE(result.GetCards[0].SoldFlg);
  EXPECT_FALSE(result.GetCards[1].SoldFlg);
  EXPECT_EQ(result.TweetCards().size(), 1u);
  reply.winnings = {{.cardId = 9013, .amount = 1, .money = -1}};
  EXPECT_TRUE(GachaResultModel(reply, GachaDrawModel(gacha, gacha.GetGachaProductModels(false)[0], 1)).TweetCards().empty());  // a letter
  std::vector<int64_t> items;
  for (auto& item : result.AcquiredItemList) items.push_back(item.Id);
  EXPECT_EQ(items, (std::vector<int64_t>{4, 3, 63, 0}));  // refreshments, tickets, money
  EXPECT_FALSE(result.AcquiredBuffId);  // no wheel
  EXPECT_EQ(result.GachaResultTitle, "ガチャ結果");
}

TEST_F(GachaModelTest, ListsRatesAsTheyAreOpened) {
  // The raised chance ended one second ago, so neither its rates nor the row that switches to them
  // may appear.
  GachaModel gacha({.gachaId = 1, .chanceEndTime = now - 1}, {});
  auto reply = Ask<ResGachaDetail>({.gacha = 1});
  GachaDetailModel model(reply, gacha);
  EXPECT_FALSE(model.DisplayedChanceUpRate);  // it has passed
  EXPECT_FALSE(model.IsStepGacha());
  auto count = [&](GachaDetailListNodeType type) {
    // Rows are made anew at each call, so a flag changed in the model shows in the next count.
    return std::ranges::count_if(MakeDetailRows(model, 1), [=](auto& row) { return row->Type == type; });
  };
  using enum GachaDetailListNodeType;
  EXPECT_EQ(count(CategoryCaption), 2);
  EXPECT_EQ(count(SwitchChanceUp), 0);
  auto cards = count(CardRate), rarities = count(RarityCaption);
  // A reference into the model, not a copy; otherwise the flags set below would not reach the
  // rows.
  auto& first = model.StepInfoList[1][0];
  first.RarityRateList[0].IsShowCardRate = false;
  // Folding a rarity takes away just its card lines; its caption stays, so that it can be opened
  // again.
  EXPECT_EQ(count(CardRate), cards - first.RarityRateList[0].CardListLineCount());
  EXPECT_EQ(count(RarityCaption), rarities);
  first.IsShowCategoryCard = false;
  // Folding the whole category takes the captions of its rarities as well.
  EXPECT_EQ(count(RarityCaption), rarities - std::ssize(first.RarityRateList));
  EXPECT_EQ(MakeDetailRows(model, 7).size(), 2u);  // no such step: the heading and the note alone
  EXPECT_EQ(ToRateText(0.125f), "0.125%");
}
