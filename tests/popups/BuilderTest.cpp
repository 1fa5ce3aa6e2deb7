/*
 * Builds popups out of parts and checks how they are laid out, what they show and what their
 * buttons set off. Most of it goes through SimplePopup, whose parts are added in a callback or
 * awaited one by one; the last test does the same with NewSimplePopup. A test opens a popup, plays
 * enough time for it to appear, finds parts by their object names and taps buttons by theirs.
 * Amounts of gold come from hooks, and the count of InputBlocker tells whether a popup has given
 * back its hold on touches.
 */
#include "PopupFixture.h"
#include "ui/popups/NewSimplePopup.h"
#include "ui/popups/SimplePopup.h"

namespace {

// The result of the search is used without a check, so the object has to be there when this is
// called.
Object& Part(std::string_view name) { return *ObjectWorld::FindObject(name); }
std::string ShownIn(std::string_view path) { return Walks::Find(path).GetBelow<Text>()->GetText(); }
// From the top of the popup.
float TopOf(std::string_view part) {
  // Corner 1 is an upper one, and y grows upwards. Taking the part's top from the popup's
  // therefore gives a distance downwards that is positive inside the popup.
  auto top = [](Object& object) {
    Vec3 corners[4];
    object.WorldCorners(corners);
    return corners[1].y;
  };
  return top(Part("SimplePopup")) - top(Part(part));
}
float HeightOf(std::string_view part) { return Part(part).Size().y; }

}

TEST_F(Popups, PartsStackAndThePopupGrowsWithThem) {
  // Selling for 500 would lead to 10,300, which is above the maximum, so the sell area has to stop
  // at 10,000.
  Hooks::playerGold = [] { return 9'800; };
  Hooks::maxGold = [] { return 10'000; };
  std::string log;
  auto open = [&](std::function<void(SimplePopup&)> build) {
    SimplePopup::CreateInstance(std::move(build));
    // Long enough for the popup to have come in, so that positions are measured at rest.
    App::Play(0.6);
  };
  for (bool titled : {false, true}) {
    // A title pushes the parts below it down by 40; the distances between them stay as they are.
    float extra = titled ? 40 : 0;
    open([&](SimplePopup& popup) {
      if (titled) popup.AddTitle("衣装の売却");
      popup.AddTopInformation("いつもの衣装を\n売却します。\nよろしいですか？");
      popup.AddSellArea(500);
      popup.AddBottomInformation("※売った衣装は戻りません。", TextAlignment::MiddleCenter);
      popup.AddButton(MessageID::ButtonLabelOK, [&] { log += "ok "; }, MessageID::ButtonLabelCancel, [&] { log += "cancel "; });
    });
    Shot(titled ? "simple-title" : "simple");
    float step = TopOf("SellArea") - TopOf("TopInfoPanel");
    // The next part begins 20 below the end of the one before it, whatever height the text gave
    // that one.
    EXPECT_FLOAT_EQ(step, HeightOf("TopInfoPanel") + 20);
    EXPECT_FLOAT_EQ(TopOf("BottomInfoPanel") - TopOf("SellArea"), HeightOf("SellArea") + 20);
    EXPECT_FLOAT_EQ(TopOf("TopInfoPanel"), 36 + extra);
    // The amount after the sale is searched for and not compared whole, because a capped amount is
    // wrapped in a colour tag.
    EXPECT_FLOAT_EQ(ShownIn("SellArea/Before") == "9,800" && ShownIn("SellArea/After").contains("10,000"), true);
    // However tall the parts make it, the popup stays at the middle.
    EXPECT_FLOAT_EQ(Part("SimplePopup").WorldPosition().y, 0);
    // The round without a title presses OK and the one with it presses Cancel, which gives the log
    // its order.
    Tap(titled ? "Button#2" : "Button#1");
    App::Play(0.6);
  }
  EXPECT_EQ(log, "ok cancel ");
  // One line feed more makes it one font size higher.
  open([](SimplePopup& popup) {
    popup.AddTopInformation("一行");
    popup.AddButton(MessageID::ButtonLabelOK, {});
  });
  // Has to be measured while this popup is open, since the next one has parts of the same names.
  float one = HeightOf("TopInfoPanel");
  Tap("Button");
  App::Play(0.6);
  open([](SimplePopup& popup) {
    popup.AddTopInformation("一行\n二行\n三行");
    popup.AddButton(MessageID::ButtonLabelOK, {});
  });
  // Three lines have two line feeds more than one line, so the panel grows by 2 * 24 = 48.
  EXPECT_FLOAT_EQ(HeightOf("TopInfoPanel"), one + 2 * 24);
}

TEST_F(Popups, WhatIsWrittenDecidesWhetherItMayBeSent) {
  std::vector<std::string> sent;
  // The OK handler runs long after the building callback has returned, so the popup is kept in a
  // variable that lives as long as the test.
  SimplePopup* popup = nullptr;
  SimplePopup::CreateInstance([&](SimplePopup& made) {
    popup = &made;
    made.AddTitle("名前の変更");
    made.AddTopInformation("新しい名前を入力してください。");
    made.AddInputField("ポモロ", 10);
    made.AddInputField("よろしくね", 30, {.isMultiLine = true});
    made.AddButton({{MessageID::ButtonLabelOK, [&] { sent = popup->InputTexts(); }, false, true}});
  });
  App::Play(0.6);
  Shot("input");
  // Two input areas exist and this reads the one found first, the name with its limit of 10.
  auto counter = [] { return ObjectWorld::FindObject("InputArea")->FindChild("Counter/Text")->Get<Text>()->GetText(); };
  auto field = ObjectWorld::FindObject("InputArea")->GetBelow<InputFieldEvent>();
  auto ok = Walks::Find("Button").Get<Button>();
  // Characters are counted, not bytes: the three kana would be nine bytes in UTF-8.
  EXPECT_EQ(counter(), "3/10");
  field->SetText("");
  EXPECT_EQ(counter(), "0/10");
  EXPECT_FALSE(ok->IsInteractable());
  // The field needs the focus before the window's typing can reach it.
  Tap("Field");
  program.GetWindow().Type("はるか");
  App::Frame(0.03);
  EXPECT_EQ(counter(), "3/10");
  EXPECT_TRUE(ok->IsInteractable());
  Tap("Button");
  App::Frame(0.03);
  // The texts come in the order in which the fields were added, and a field nobody touched gives
  // the text it started with.
  EXPECT_EQ(sent, (std::vector<std::string>{"はるか", "よろしくね"}));
  EXPECT_FALSE(ObjectWorld::FindObject("PopupCanvas"));
}

TEST_F(Popups, ShownByItselfAndByItsCallerItGivesBackItsBlockOnce) {
  // The flow is a static function with the log as its parameter, because a coroutine made from a
  // capturing lambda loses its captures once the lambda object is gone.
  struct Flow {
    static Task<> Run(std::string* log) {
      auto popup = co_await SimplePopup::CreateInstanceAsync();
      popup->OnShow.Add([=] { *log += "shown "; });
      co_await popup->AddTopInformationAsync("シンクロ期間を延長しますか？");
      co_await popup->AddBeforeAfterAreaAsync(PopupPartBeforeAfter::Type::Coin, 3250, 3000);
      // The strings at the end name the button objects. The test taps OK and Cancel by these
      // names, though the labels say yes and no.
      co_await popup->AddButtonAsync(
        {{MessageID::ButtonLabelYes, {}, false, false, "OK"}, {MessageID::ButtonLabelNo, {}, false, false, "Cancel"}});
      *log += co_await popup->ShowAsync({PopupButtonType::OK}, {PopupButtonType::Cancel}) ? "yes" : "no";
    }
  };
  for (auto button : {"OK", "Cancel"}) {
    std::string log;
    // A second block is held while the popup opens. A count of 1 afterwards means that the popup
    // gave back its own and left this one alone.
    InputBlock somebodyElse;
    Forget(Flow::Run(&log));
    App::Play(0.6);
    Shot("extend");
    EXPECT_EQ(InputBlocker::Instance().Count(), 1);
    // Has to end before the tap, which would otherwise meet a blocked screen.
    somebodyElse.End();
    Tap(button);
    App::Play(0.6);
    EXPECT_EQ(log, std::string("shown ") + (button == std::string("OK") ? "yes" : "no"));
    EXPECT_EQ(InputBlocker::Instance().Count(), 0);
  }
}

TEST_F(Popups, ExchangesAskHowManyAndTellTheNumber) {
  int64_t traded = 0;
  // One prize costs 20 and only 10 are there, so the first opening must give the notice of too few
  // medals instead of the trade.
  PrizeTradeTexts trade{.PrizeName = "きらきらリボン", .Price = 20, .CurrencyName = "メダル", .CurrencyNum = 10};
  trade.AddSelectArea = [](SimplePopup& popup, int64_t num) {
    popup.AddPart<PopupPartBeforeAfter>("BeforeAfterPanel", [&popup, num](PopupPartBeforeAfter& part) -> Task<> {
      struct Fill {
        // The part is ready only after 0.2 seconds, and the popup has to wait for this task before
        // it shows itself. The references are taken by value so that they last through the delay.
        static Task<> Run(Ref<SimplePopup> popup, Ref<PopupPartBeforeAfter> part, int64_t num) {
          co_await Delay(0.2);
          part->SetData(PopupPartBeforeAfter::Type::Medal, 100, 100 - 20 * num);
          // Stands for a choice made in the select area. The trade must then report 3 and not the
          // 1 it was opened with.
          popup->SelectedItemNum = 3;
        }
      };
      return Fill::Run(&popup, &part, num);
    });
  };
  // Refers to trade itself, so the change of CurrencyNum below reaches the second opening.
  auto open = [&] { SimplePopup::ShowTradePrizePopup(trade, [&](int64_t num) { traded = num; }, 1); };
  open();
  App::Play(0.6);
  EXPECT_TRUE(Walks::Shows("メダルが足りません。"));
  Tap("OK");
  App::Play(0.6);
  trade.CurrencyNum = 100;
  open();
  // Less than the delay of 0.2 seconds, so the part is still being filled.
  App::Play(0.15);
  EXPECT_EQ(InputBlocker::Instance().Count(), 1) << "not shown before its parts are ready";
  App::Play(0.8);
  Shot("trade");
  Tap("Button");
  App::Play(0.6);
  EXPECT_EQ(traded, 3);
  // The confirmation has no select area, so the number passed in comes back unchanged.
  SimplePopup::ShowTradeConfirmPopup(trade, [&](int64_t num) { traded = num; }, 2);
  App::Play(0.6);
  Tap("Button");
  EXPECT_EQ(traded, 2);
}

TEST_F(Popups, AmountsAreRedWhereTheyLeaveTheirRange) {
  auto part = Layouts::Create<PopupPartBeforeAfter>(
    "Popup/Parts/BeforeAfterPanel", Layouts::CreateFromText(R"(<template name="T" anchor="stretch"><Canvas/></template>)"));
  // Comes before the first SetData, so an update has to work on a part that was not set up yet.
  part->UpdateData(1, 2);
  struct Case {
    PopupPartBeforeAfter::Type type;
    int64_t before, after, least, limit;
    const char* shownBefore;
    const char* shownAfter;
  };
  using enum PopupPartBeforeAfter::Type;
  constexpr auto none = PopupPartBeforeAfter::NoLimit;
  // With a least value of 5, the 4 turns red but stays 4. With a limit of 100, the 120 turns red
  // and is also cut to 100. Reaching 0 is still within the range when the least value is 0.
  for (auto& item : {Case{Num, 5, 4, 0, none, "5", "4"}, Case{Num, 5, 4, 5, none, "5", "<color=#ff0066>4</color>"},
         Case{Gold, 90, 120, 0, 100, "90", "<color=#ff0066>100</color>"}, Case{Coin, 1234567, 0, 0, none, "1,234,567", "0"}}) {
    part->SetData(item.type, item.before, item.after, "", {}, item.least, item.limit);
    EXPECT_EQ(part->Host().FindChild("Before/Text")->Get<Text>()->GetText(), item.shownBefore);
    EXPECT_EQ(part->Host().FindChild("After/Text")->Get<Text>()->GetText(), item.shownAfter);
  }
  // Ten below the largest number that fits, so adding 500 directly would overflow. The sum has to
  // stop at the largest number and be marked red.
  Hooks::playerGold = [] { return std::numeric_limits<int64_t>::max() - 10; };
  auto sale = Layouts::Create<PopupPartSell>("Popup/Parts/SellArea", part->Host().Parent());
  sale->SetData(500);
  EXPECT_EQ(sale->Host().FindBelow("After")->GetBelow<Text>()->GetText(), "<color=#ff0066>9,223,372,036,854,775,807</color>")
    << "no sum may turn negative";
  EXPECT_EQ(sale->Host().FindBelow("Gold")->FindChild("Label")->Get<Text>()->GetText(), "所持");
  EXPECT_TRUE(sale->Host().FindBelow("Gold")->FindChild("Icon/Sign")->IsActive()) << "the money's sign says of what";
}

TEST_F(Popups, ANewerBuilderArrangesItsPartsByItself) {
  std::string log;
  struct Flow {
    static Task<> Run(std::string* log) {
      using namespace Popup::NewSimplePopupExtension;
      // The parts are awaited one after the other, so they are added in the order in which they
      // are written here.
      auto popup = co_await Popup::NewSimplePopup::CreateInstanceFromTemplateRootComponentAsync(PopUpAlphaType::Light);
      popup->SetTitle("ミッション変更");
      auto message = co_await AddMessage(popup);
      message->SetText("ミッションをシャッフルします。\nよろしいですか？");
      co_await AddBeforeAfterArea(popup, 1000, 900, {}, "ジュエル");
      co_await AddAttention(popup, "※今日はあと2回できます。");
      co_await AddOKOrCancelButtons(
        popup, false, [=] { *log += "ok "; },
        [=] {
          *log += "cancel ";
          // Begins the hide that the flow waits for below; "closed" can be written only after it.
          popup->Hide();
        });
      // Not awaited, so the flow is already waiting for the hide while the popup still comes in.
      Forget(popup->ShowAsync());
      co_await popup->WaitHidePopupAsync();
      *log += "closed";
    }
  };
  Forget(Flow::Run(&log));
  App::Play(0.6);
  Shot("new");
  Tap("OK");
  // OK has a handler, yet tapping it must write nothing, and the popup must stay open for the tap
  // on Cancel.
  EXPECT_EQ(log, "");
  Tap("Cancel");
  App::Play(0.6);
  EXPECT_EQ(log, "cancel closed");
}
