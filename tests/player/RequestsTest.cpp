// What the player does with cards and items at the server, which lives in this process and may fail.
#include "tests/support/AtClient.h"
#include "cards/CardImage.h"
#include "cards/CardRequests.h"
#include "cards/Mail.h"
#include "player/Dormitory.h"
#include "player/Hooks.h"
#include "player/ItemService.h"
#include "player/Recovery.h"
#include "player/StatusViews.h"
#include "presents/RewardSellMaster.h"
#include "server/ContentBuilder.h"

using Server::Fault;

struct RequestsTest : AtClient {
  RequestsTest() {
    // Records the path of every request, so that tests can check how many calls were made, or that
    // none was. A test that sets its own handler has to record the paths itself.
    server.onRequest = [this](auto& request) { paths.push_back(request.path); };
  }
  // These are the server's own stores. Tests compare them with what the client holds in Player and
  // UserCardModelService.
  Server::Cards* cards = &account->Get<Server::Cards>();
  Server::Items* items = &account->Get<Server::Items>();
  std::vector<std::string> paths;
};

TEST_F(RequestsTest, CardsAreLockedInPieces) {
  Card::LockStates states;
  for (int id = 1; id <= 1001; ++id) {
    cards->Add(103, id);
    // Odd ids are to be locked and even ones unlocked, so both directions occur in one call.
    states.emplace_back(id, id % 2);
  }
  EXPECT_TRUE(Finish(Card::SyncCardUseCase::SyncCardAsync()));
  // Forgets the request of the sync, which would otherwise be counted among the pieces below.
  paths.clear();
  EXPECT_EQ(Finish(Card::LockCardUseCase::LockCardsAsync(states))->size(), 1001);
  // 1001 cards take three requests, so one piece holds no more than 500.
  EXPECT_EQ(paths.size(), 3);
  EXPECT_TRUE(ovo::UserCardModelService::GetUserCardModel(1001)->IsLocked);
  EXPECT_FALSE(cards->Find(2)->isLocked);

  // The second piece is refused: nothing changes here, and the third is not sent.
  for (auto& state : states) state.second = !state.second;
  paths.clear();
  // The failure is added while the second request is being taken in and so hits that very request,
  // after the first piece has gone through.
  server.onRequest = [this](auto& request) {
    paths.push_back(request.path);
    if (paths.size() == 2) server.faults.Add("card/lock", Fault::Closed);
  };
  EXPECT_FALSE(Finish(Card::LockCardUseCase::LockCardsAsync(states)));
  EXPECT_EQ(paths.size(), 2);
  EXPECT_TRUE(ovo::UserCardModelService::GetUserCardModel(1001)->IsLocked);
}

TEST_F(RequestsTest, LocksOfTheDeviceMoveToTheServerOnce) {
  for (int id : {1, 2, 3}) cards->Add(103, id);
  // Only card 2 has a saved state, 0 for unlocked. Cards without one count as locked, which is why
  // 1 and 3 end up locked at the server.
  SaveManager::SetInt({SaveKey::cardLocked, 2}, 0);
  server.faults.Add("card/lock", Fault::Closed);
  EXPECT_FALSE(Finish(Card::LockCardUseCase::SendAllCardLockStateAsync(false)));
  // The saved state is deleted only after the server has accepted it; a failed call keeps it for
  // the next try.
  EXPECT_TRUE(SaveManager::HasKey({SaveKey::cardLocked, 2}));
  EXPECT_TRUE(Finish(Card::LockCardUseCase::SendAllCardLockStateAsync(false)));
  EXPECT_FALSE(SaveManager::HasKey({SaveKey::cardLocked, 2}));
  EXPECT_TRUE(cards->Find(1)->isLocked && !cards->Find(2)->isLocked && cards->Find(3)->isLocked);
}

TEST_F(RequestsTest, ItemsAreSoldAndUsed) {
  ItemMaster::Provide({{.ItemId = 3, .MaxNum = 99, .ItemCategory = 1, .EffectType = 2, .EffectKind = 1, .Effect = 100}});
  RewardSellMaster::Provide({{.SellType = 2, .SellId = 3, .RewardType = 3, .RewardNum = 100}});
  // This stocks the server only. The client learns of the 10 items through ConnectItemMainAsync
  // below, which therefore has to come first.
  items->Change(3, 10);
  auto& player = Player::Instance();
  player.UserStatus = {.charisma = 1, .maxCharisma = 100};
  EXPECT_TRUE(Finish(ovo::Network::ItemNetworkService::ConnectItemMainAsync()));
  // Three pieces at 100 each: 10 - 3 = 7 remain and money becomes 300.
  EXPECT_TRUE(Finish(ovo::Network::ItemNetworkService::ConnectItemSellAsync(3, 3)));
  EXPECT_EQ(player.GetItemNum(3), 7);
  EXPECT_EQ(player.UserStatus.money, 300);
  EXPECT_TRUE(Finish(ConnectUseItemUseCase::ConnectUseItemAsync(3, 2)));
  EXPECT_EQ(player.GetItemNum(3), 5);
  auto sell = [&] { return Finish(ovo::Network::ItemNetworkService::ConnectItemSellAsync(3, 1)); };
  int left = 5;
  for (auto fault : {Fault::Status, Fault::Short, Fault::Signature, Fault::Lost}) {        // asked again, and sold once
    // Each kind of failure is added for one call. The client must get through by asking again, and
    // both sides must agree on one item less, from 5 down to 1.
    server.faults.Add("item/sell", fault);
    EXPECT_TRUE(sell());
    EXPECT_EQ(player.GetItemNum(3), --left);
    EXPECT_EQ(items->Count(3), left);
  }
  server.faults.Add("item/sell", Fault::Closed);                 // a call that is refused sells nothing
  EXPECT_FALSE(sell());
  EXPECT_EQ(player.GetItemNum(3), left);
  EXPECT_THROW(Finish(ConnectUseItemUseCase::ConnectUseEventItemAsync(OpenEventType::Raid, 3, 1)), std::invalid_argument);

  // What is unknown is asked again, what is known until it is over.
  auto& times = ItemExpirationCache::Instance();
  server.faults.Add("item/expiration", Fault::Status);
  // A failed question gives 0, and this 0 is not kept: the next call asks the server again and
  // gets a time in the future.
  EXPECT_EQ(Finish(times.GetExpirationAsync(3)), 0);
  EXPECT_GT(Finish(times.GetExpirationAsync(3)), now);
  paths.clear();
  Finish(times.GetExpirationAsync(3));
  // The time is known now and not yet over, so the answer comes without a request.
  EXPECT_TRUE(paths.empty());
}

// The whole way by hand: no, back, away; then a cake is eaten.
TEST_F(RequestsTest, StaminaIsRefilledWithItems) {
  // Items 3 and 4 restore 50 and 25 percent of the maximum. Item 9 has no effect kind of this
  // gauge and must not be offered.
  ItemMaster::Provide({{.ItemId = 3,
                         .ItemName = "カリスマケーキ",
                         .Description = "カリスマが全部回復します。",
                         .MaxNum = 99,
                         .ItemCategory = 1,
                         .EffectType = 2,
                         .EffectKind = 1,
                         .Effect = 50},
    {.ItemId = 4,
      .ItemName = "カリスマクッキー",
      .Description = "カリスマが半分回復します。",
      .MaxNum = 99,
      .ItemCategory = 1,
      .EffectType = 2,
      .EffectKind = 1,
      .Effect = 25},
    {.ItemId = 9, .ItemName = "ほかのあめ", .ItemCategory = 1, .EffectType = 2}});
  items->Change(3, 5);
  auto& player = Player::Instance();
  // The client's list is copied straight from the server's store without a request, so that paths
  // stays empty until an item is really used.
  player.UserItemList = items->items;
  // Only item 3 is in the shop, which is what makes the "Buy" button appear.
  player.ShopLineup = ShopLineupModel({{.rewardType = static_cast<int32_t>(RewardType::Item), .rewardId = 3}});
  player.CharismaRecoverySecond = 180;
  player.UserStatus.charisma = 30;
  player.UserStatus.maxCharisma = 100;
  // Recovery starts at this moment and a point takes 180 seconds, so the gauge stays at 30 during
  // the taps.
  player.UserStatus.charismaRecoveryTime = Engine::Time::UtcMilliseconds() / 1000;
  auto screen = Engine::Layouts::CreateFromText(
    R"(<template name="Test" anchor="stretch"><Canvas/><Theme/><use template="Skin/Backdrop"/><use template="Player/CharismaGauge" name="Gauge" anchor="top"/></template>)");
  auto gauge = screen->FindChild("Gauge")->Get<ovo::Component::CharismaGauge>();
  gauge->Initialize();
  // Lets 0.8 seconds pass after each tap, so that a popup has opened or closed before the next
  // step looks at it.
  auto tap = [&](const char* name) {
    Walks::Tap(program, name);
    App::Play(0.8);
  };
  // Looks the stepper up on every call, because popups come and go between the taps.
  auto value = [] { return ObjectWorld::Find<ovo::Component::Stepper>()->Value(); };
  App::Play(0.2);
  tap("Gauge/Plus");
  EXPECT_TRUE(Walks::Shows("カリスマクッキー"));
  EXPECT_FALSE(Walks::Shows("ほかのあめ"));
  EXPECT_TRUE(Walks::Shows("5/99"));
  EXPECT_TRUE(Walks::Has("Use") && Walks::Has("Buy"));         // of what is sold there can be more
  Shot("recovery-list");
  tap("Use");
  tap("Stepper/Plus");
  tap("Stepper/Plus");
  EXPECT_EQ(value(), 3);                        // 30 + 3 * 50 of 200
  // 30 + 3 * 50 = 180 still fits below twice the maximum, a fourth item would make 230, so the
  // button is switched off at 3.
  EXPECT_FALSE(ObjectWorld::Find<ovo::Component::Stepper>()->Host().FindChild("Plus")->Get<Button>()->IsInteractable());
  Shot("recovery-number");
  tap("OK");
  tap("いいえ");
  // Saying no goes back to the number popup, which still has the chosen 3.
  EXPECT_EQ(value(), 3);
  tap("Cancel");
  EXPECT_TRUE(Walks::Shows("カリスマクッキー"));
  tap("CloseButton");
  EXPECT_FALSE(ObjectWorld::Find<ItemUseListPopup>());
  EXPECT_TRUE(paths.empty());

  tap("Gauge/Plus");
  tap("Use");
  tap("OK");
  tap("はい");
  // The second round leaves the number at its start of 1, and the whole way sends one request,
  // after the final yes.
  EXPECT_EQ(paths, std::vector<std::string>{"item/result"});
  EXPECT_TRUE(Walks::Shows("カリスマケーキを使いました！"));
  EXPECT_EQ(gauge->Model()->CurrentNum, player.UserStatus.charisma);
  EXPECT_EQ(player.GetItemNum(3), 4);
}

// Cards go to a dormitory and back; the client's lists follow the server's.
TEST_F(RequestsTest, CardsLiveInDormitories) {
  SystemConfigMaster::Provide({{.Type = 5, .Id = 18, .Value = "100"}});
  auto& status = server.players.Find(Orrery::Network::ApiClient::Instance().UserId())->Get<NetworkModel::UserStatus>();
  // The coins are free ones and last exactly for buying and extending one room, as the 0 below
  // shows; the second room can then not be paid.
  status.coin = status.freeCoin = 400;
  status.maxCardNum = 5;
  // The second argument is not the card's id: the server numbers the five cards 1 to 5, and the
  // lists below use those ids.
  for (int i = 0; i < 5; ++i) cards->Add(103, i);
  EXPECT_TRUE(Finish(Card::SyncCardUseCase::SyncCardAsync()));
  // Answers the price question in the player's place: yes up to 300 coins, no above that.
  Hooks::confirmCoin = [](int32_t price, std::string) -> Task<bool> { co_return price <= 300; };

  using namespace ovo;
  Idol::DormitoryModel rooms(*Finish(GetDormitoryInfoModelListUseCase::GetDormitoryInfoModelListAsync()));
  // A reference into the model's list, so changes made by the later calls are seen through it.
  auto& room = rooms.DormitoryInfoList[0];
  EXPECT_FALSE(room.IsBoughtDormitory());
  // The call does not store the new id in the room; the caller takes it from the reply, and the
  // calls below work on the bought room.
  room.UserDormitoryId = Finish(BuyDormitoryUseCase::BuyDormitoryAsync(room))->userDormitoryId;
  EXPECT_TRUE(Finish(ExtendDormitoryUseCase::ExtendAsync(&room)));
  EXPECT_EQ(room.CardMaxNum, 100);
  EXPECT_FALSE(room.CanExtend());
  EXPECT_EQ(Player::Instance().UserStatus.coin, 0);
  EXPECT_FALSE(Finish(BuyDormitoryUseCase::BuyDormitoryAsync(rooms.DormitoryInfoList[1])));         // no coins left
  EXPECT_TRUE(Finish(RenameDormitoryUseCase::RenameDormitoryAsync(&room, "ねこの間")));

  // Joins the ids without a separator, which is clear only while each has a single digit.
  auto ids = [](const Idol::DormitoryModel::CardList& list) {
    std::string text;
    for (auto& card : list) text += std::to_string(card->UserCardId);
    return text;
  };
  // Takes the cards from the client's own list, so it has to run before they are moved away.
  auto owned = [](std::vector<int64_t> ids) {
    Idol::DormitoryModel::CardList list;
    for (auto id : ids) list.push_back(UserCardModelService::GetUserCardModel(id));
    return list;
  };
  // The two numbers are the place the cards leave and the place they go to; 0 is the player's own
  // list and 1 the dormitory.
  EXPECT_TRUE(Finish(MoveCardsDormitoryUseCase::MoveCardsAsync(rooms, 0, 1, owned({1, 2, 3}))));
  EXPECT_EQ(ids(UserCardModelService::GetUserCardModelList()), "45");
  EXPECT_EQ(room.CardNum, 3);
  paths.clear();
  auto inside = *Finish(GetDormitoryCardListUseCase::GetDormitoryCardListAsync(rooms, 1));
  EXPECT_EQ(ids(inside), "123");
  EXPECT_EQ(ids(*Finish(DormitoryUtility::RemoveDormitoryCardAsync(rooms, 1, {2}))), "13");       // sold: the caller stores who is left
  // Loading the list cost one request. Removing a card works on the list already held and sends
  // none.
  EXPECT_EQ(paths, std::vector<std::string>{"dormitory/main"});
  EXPECT_TRUE(Finish(MoveCardsDormitoryUseCase::MoveCardsAsync(rooms, 1, 0, {inside[0]})));
  // Card 2 is still here because the shortened list from above was never stored in rooms.
  EXPECT_EQ(ids(*rooms.GetDormitoryCardList(1)), "23");
  EXPECT_TRUE(UserCardModelService::GetUserCardModel(1));

  // A locked card is locked in the dormitory's list, too; and a refused move changes nothing.
  auto locked = Finish(Card::LockCardUseCase::LockCardAsync(2, true, 1));
  rooms.UpdateCard(1, locked);
  EXPECT_TRUE(rooms.GetDormitoryCardList(1)->front()->IsLocked);
  // Card 1 has already left the dormitory, so moving it out a second time is refused and the
  // number stays at 2.
  EXPECT_FALSE(Finish(MoveCardsDormitoryUseCase::MoveCardsAsync(rooms, 1, 0, {inside[0]})));
  EXPECT_EQ(room.CardNum, 2);
  server.faults.Add("dormitory/main", Fault::Status);
  // Nothing is held for dormitory 9, so its list must be asked for, and the failing request makes
  // the whole call fail.
  EXPECT_FALSE(Finish(DormitoryUtility::RemoveDormitoryCardAsync(rooms, 9, {})));
}

TEST_F(RequestsTest, LargePicturesComeOneByOne) {
  auto screen = Engine::Layouts::CreateFromText(R"(<template name="Cards" anchor="stretch"><Canvas/><Theme/><use template="Skin/Backdrop"/>
    <use template="Card/Image" name="Small" position="-260,0" size="160,240"/><use template="Card/Image" name="Large" position="120,0"/></template>)");
  auto small = screen->FindBelow("Small")->Get<CardImage>(), large = screen->FindBelow("Large")->Get<CardImage>();
  // A copy of the table's row, so that the signature flag does not reach other users of card 103.
  auto signedCard = *CardMaster::GetByPK(103);
  signedCard.SignFlg = 1;
  CardImageModel model(CardMaster::GetByPK(101), {}, {}, false), other(&signedCard, {}, {}, true);
  // Wraps the call to give Finish a result to return. The parameters are taken by value, because a
  // coroutine keeps its own copies of them while it waits.
  auto draw = [](Ref<CardImage> image, CardImageModel model) -> Task<bool> {
    co_await image->LoadAndRenderAsync(model);
    co_return true;
  };
  Finish(draw(small, model));
  Finish(draw(large, model));
  EXPECT_TRUE(large->Host().FindBelow("CharaName")->IsActive());
  // The badge grows with the image: on the large one it is twice as wide as on the small one.
  EXPECT_NEAR(large->Host().FindBelow("TypeRarity")->Size().x, 2 * small->Host().FindBelow("TypeRarity")->Size().x, 0.01f);

  // There is none, then one that is no picture, then a sound one.
  auto picture = [&] { return large->Host().FindBelow("Picture")->Get<Engine::RawImage>()->GetTexture(); };
  auto before = picture();
  EXPECT_FALSE(Finish(large->LoadAndRenderLargeCardAsync(other)));
  Server::ContentBuilder(directory + "world/").AddImage("card_l_00103.jpg", Engine::AsBytes("not a picture"));
  EXPECT_FALSE(Finish(large->LoadAndRenderLargeCardAsync(other)));
  // After both failures the old picture and the name are still shown; a large picture replaces
  // them only once it has been loaded and decoded.
  EXPECT_EQ(picture(), before);
  EXPECT_TRUE(large->Host().FindBelow("CharaName")->IsActive());
  // The height of 6 tells this picture from the one before. It is stored as PNG under a .jpg name,
  // so its content decides how it is read.
  Engine::Picture plain(4, 6, 4);
  Server::ContentBuilder(directory + "world/").AddImage("card_l_00103.jpg", Engine::EncodePng(plain));
  EXPECT_TRUE(Finish(large->LoadAndRenderLargeCardAsync(other)));
  EXPECT_EQ(picture()->Height(), 6);
  EXPECT_FALSE(large->Host().FindBelow("CharaName")->IsActive());            // she has signed it
  Finish(draw(large, model));
  Shot("card-images");
}
