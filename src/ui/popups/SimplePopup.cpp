/*
 * Builds a popup from parts stacked downwards and shows it when they are done. Most Add methods
 * only put a step into the task queue; ShowWhenBuilt adds the showing as the last step one frame
 * later and starts the queue. A step creates its part, fills it, places it at nextShowY and grows
 * the main object before the next one runs. The Async variants skip the queue and do the same at
 * once. Both ways share nextShowY and the height of main, so parts lie in the order in which they
 * are built.
 */
#include "SimplePopup.h"
#include "DevuPopupCreator.h"
#include "foundation/TransformExtension.h"
#include "foundation/text/StringExtension.h"
#include "engine/text/Utf8.h"

void SimplePopup::initialize() {
  getChild<Button>("CloseArea").Clicked().Subscribe(*this, [this] { Hide(); });
  setCloseButton(false);
  Forget(ShowWhenBuilt());
}

Task<> SimplePopup::ShowWhenBuilt() {
  // Gives the creator this frame to add parts. Show is queued behind them, and nothing runs before
  // Start.
  co_await NextFrame();
  task.Enqueue([this] { Show(); });
  task.Start();
}

// ---- stacking

Object& SimplePopup::MakePart(const std::string& name) {
  auto part = Layouts::Create("Popup/Parts/" + name, main.Get());
  part->name = name;
  return *part;
}

void SimplePopup::GrowBy(Object& part) {
  // The position falls by as much as main grows. From -80, a part 100 high takes 120 with its
  // margin, and the next one goes to -200.
  float height = part.Size().y + ComponentMarginY;
  nextShowY -= height;
  main->SetHeight(main->Size().y + height);
  constexpr float tallest = 440;                   // above more there is no room for her head
  FindChild("Onlooker").SetActive(main->Size().y <= tallest);
}

// The setUp function has to call finish when the part is filled: that places the part and moves
// the queue on. Placing waits until then because filling can change the height that GrowBy reads.
void SimplePopup::addComponent(const std::string& name, std::function<void(Object&, std::function<void()>)> setUp) {
  task.Enqueue([this, name, setUp = std::move(setUp)] {
    auto& part = MakePart(name);
    setUp(part, [this, &part] {
      TransformExtension::AddPositionY(part, nextShowY);
      GrowBy(part);
      task.Next();
    });
  });
}

// For parts that are filled as soon as setUp returns.
void SimplePopup::addComponent(const std::string& name, SetUp setUp) {
  addComponent(name, [setUp = std::move(setUp)](Object& part, std::function<void()> finish) {
    setUp(part);
    finish();
  });
}

// A part that fails to fill itself must not keep the popup, and the touches it blocks, from going on.
Task<> SimplePopup::FinishWhenFilled(Task<> filling, std::function<void()> finish, Ref<SimplePopup> popup) {
  try {
    co_await filling;
  } catch (const std::exception& error) { LogError("a part of a popup is incomplete: {}", error.what()); }
  // The popup may be gone after the wait, and finish works on it and on the part. A failed part
  // still gets here and is placed as far as it came.
  if (popup) finish();
}

// GrowBy comes after setUp, since a text may have made the part higher. The position can be set
// before, as nextShowY changes only in GrowBy.
Task<> SimplePopup::AddNow(std::string name, SetUp setUp) {
  auto& part = MakePart(name);
  TransformExtension::AddPositionY(part, nextShowY);
  setUp(part);
  GrowBy(part);
  co_return;
}

// ---- title and texts

void SimplePopup::AddTitle(SpriteRef sprite) {
  FindChild("FrameWithTitle").SetActive(true);
  FindChild("Frame").SetActive(false);
  // Not queued, so this room is taken before the queued parts are placed: the first of them starts
  // at -80 - 40 = -120.
  nextShowY -= TitleHeight;
  main->SetHeight(main->Size().y + TitleHeight);
  auto& title = getChild<Image>("Title");
  title.Host().SetActive(true);
  // Without a picture the template's own title stays, and the AddTitle for text writes into it.
  if (!sprite) return;
  title.SetSprite(sprite);
  title.SetColor({});
  title.SetNativeSize();
  title.Host().DestroyChildren();                  // the ribbon with the word
}

void SimplePopup::AddTitle(std::string_view title) {
  AddTitle();
  FindChild("Title").GetBelow<Text>()->SetText(title);
}

// Returns the filling as a function because the part doesn't exist yet. The style is applied
// before the text is measured.
SimplePopup::SetUp SimplePopup::information(std::string message, std::function<void(Text&)> style) {
  return [message = std::move(message), style = std::move(style)](Object& part) {
    auto& text = *part.FindChild("Text")->Get<Text>();
    style(text);
    text.SetText(message);
    // A part 60 high with font size 20 and two line breaks becomes 100 high, or 130 if the text
    // prefers that.
    float height = part.Size().y + static_cast<float>(std::ranges::count(message, '\n')) * text.FontSize();
    part.SetHeight(std::max(height, text.PreferredHeight()));        // lines that are broken count too
  };
}

static std::function<void(Text&)> Rich(bool rich) {
  return [rich](Text& text) { text.SetRich(rich); };
}
static std::function<void(Text&)> Aligned(TextAlignment alignment) {
  return [alignment](Text& text) { text.SetAlignment(alignment); };
}

void SimplePopup::AddTopInformation(std::string message, bool rich) {
  addComponent("TopInfoPanel", information(std::move(message), Rich(rich)));
}
Task<> SimplePopup::AddTopInformationAsync(std::string message, bool rich) {
  return AddNow("TopInfoPanel", information(std::move(message), Rich(rich)));
}
void SimplePopup::AddBottomInformation(std::string message, TextAlignment alignment) {
  addComponent("BottomInfoPanel", information(std::move(message), Aligned(alignment)));
}
Task<> SimplePopup::AddBottomInformationAsync(std::string message, TextAlignment alignment) {
  return AddNow("BottomInfoPanel", information(std::move(message), Aligned(alignment)));
}

// ---- what the player writes

void SimplePopup::AddInputField(std::string text, int maxLength, InputFieldOptions options) {
  // Copies its arguments, as the step runs after this call has returned.
  addComponent("InputArea", [=, this](Object& part) { SetUpInput(part, text, maxLength, options); });
}

void SimplePopup::SetUpInput(Object& part, const std::string& text, int maxLength, InputFieldOptions options) {
  auto counter = part.FindChild("Counter/Text")->Get<Text>();
  auto field = part.GetBelow<InputFieldEvent>(InactiveToo);
  field->SetInteractable(options.isInteractable);
  field->Initialize(text, maxLength);
  // Serves both events and the first display below. It reads the field itself and ignores the text
  // that the event brings.
  auto update = [=, this](const std::string&) { updateInputText(*counter, field->GetText(), maxLength); };
  update(text);
  field->onEndEdit.Add(update);
  field->onValueChanged.Add(update);
  inputFields.push_back(field);
  field->multiline = options.isMultiLine;
  // The rest is for a single line: centred, wider by 220, and in a part 55 lower. This happens
  // before GrowBy, so the next part moves up accordingly.
  if (options.isMultiLine) return;
  field->selectsAll = true;
  field->label->SetAlignment(TextAlignment::MiddleCenter);
  field->Host().SetWidth(field->Host().Size().x + 220);
  part.SetHeight(part.Size().y - 55);
}

void SimplePopup::updateInputText(Text& counter, std::string_view value, int maxLength) {
  counter.SetText(Format("{0}/{1}", CountCharacters(value), maxLength));
  // The first button can be pressed only while the text has more than white space. Until a row is
  // built there is no button to switch.
  if (!buttons.empty()) buttons.front()->SetIsEnabled(!StringExtension::IsNullOrWhiteSpace(value));
}

std::vector<std::string> SimplePopup::InputTexts() const {
  std::vector<std::string> texts;
  for (auto& field : inputFields) texts.push_back(field->GetText());
  return texts;
}

// ---- buttons

SimplePopup::SetUp SimplePopup::ButtonRow(std::vector<ButtonConfig> configs) {
  // Runs when the part has been made, so it can use the buttons of the template.
  return [this, configs = std::move(configs)](Object& part) {
    part.name = "Buttons";
    // The first leads on, the others stand back.
    auto models = part.GetAllBelow<CanvasButton>(InactiveToo);
    auto first = models.front(), other = models.back();
    buttons.clear();
    for (auto& config : configs) {
      // The first entry takes the template's first button itself; each further one gets a clone of
      // the last, under the same parent. Three entries thus use one original and two clones.
      auto button = buttons.empty() ? first : other->Host().Clone(first->Host().Parent())->Get<CanvasButton>();
      button->Show();
      button->SetType(config.MessageID);
      // The callback comes before the hiding, so it can still read the popup, such as its
      // SelectedItemNum. An empty one just closes it.
      button->ButtonTapped.Add([this, callback = config.Callback, immediately = config.HideImmediately] {
        if (callback) callback();
        if (immediately) HideImmediately();
        else Hide();
      });
      button->Host().name = config.ObjectName;
      button->SetIsEnabled(!config.Disable);
      buttons.push_back(button);
    }
  };
}

void SimplePopup::AddButton(std::vector<ButtonConfig> configs) { addComponent("Button", ButtonRow(std::move(configs))); }
Task<> SimplePopup::AddButtonAsync(std::vector<ButtonConfig> configs) { return AddNow("Button", ButtonRow(std::move(configs))); }

void SimplePopup::AddButton(MessageID first, std::function<void()> onFirst, MessageID second, std::function<void()> onSecond,
  bool isFirstDisabled, bool isSecondDisabled, bool isHideImmediately) {
  std::vector<ButtonConfig> configs{{first, std::move(onFirst), isFirstDisabled, isHideImmediately}};
  // With None there is a single button, and onSecond is not used.
  if (second != MessageID::None) configs.push_back({second, std::move(onSecond), isSecondDisabled, isHideImmediately});
  AddButton(std::move(configs));
}

// ---- amounts

static std::function<void(Object&)> BeforeAfter(
  PopupPartBeforeAfter::Type type, int64_t beforeNum, int64_t afterNum, std::string itemName, SpriteRef icon) {
  // Captures copies, because the queued variant calls this later.
  return [=](Object& part) { part.Get<PopupPartBeforeAfter>()->SetData(type, beforeNum, afterNum, itemName, icon); };
}
void SimplePopup::AddBeforeAfterArea(
  PopupPartBeforeAfter::Type type, int64_t beforeNum, int64_t afterNum, std::string itemName, SpriteRef icon) {
  addComponent("BeforeAfterPanel", BeforeAfter(type, beforeNum, afterNum, std::move(itemName), std::move(icon)));
}
Task<> SimplePopup::AddBeforeAfterAreaAsync(
  PopupPartBeforeAfter::Type type, int64_t beforeNum, int64_t afterNum, std::string itemName, SpriteRef icon) {
  return AddNow("BeforeAfterPanel", BeforeAfter(type, beforeNum, afterNum, std::move(itemName), std::move(icon)));
}
void SimplePopup::AddSellArea(int64_t achieveGold) {
  addComponent("SellArea", [=](Object& part) { part.Get<PopupPartSell>()->SetData(achieveGold); });
}

// The number is read after the popup has closed, so the last choice counts.
Task<int64_t> SimplePopup::WaitItemNumAsync(CancelToken token) {
  co_await WaitHidePopupAsync(token);
  co_return SelectedItemNum;
}

// ---- exchanges

void SimplePopup::ShowTradePrizePopup(PrizeTradeTexts trade, std::function<void(int64_t)> callback, int64_t num) {
  // Compares with the price of one: with 20 owned and a price of 30 the player only gets the
  // message, and the callback isn't called.
  if (trade.CurrencyNum < trade.Price)
    return Forget(DevuPopupCreator::OkPopupAsync(MessageManager::GetMessage(MessageID::ItemShortage, trade.CurrencyName)));
  CreateInstance([=](SimplePopup& popup) {
    popup.AddTitle();
    popup.AddTopInformation(trade.IsCostumeTicket ? MessageID::DressShopTradeSelect : MessageID::PrizeShopTradeSelect, trade.PrizeName);
    // Set before the select area is added, so that the area can change it from there on.
    popup.SelectedItemNum = num;
    if (trade.AddSelectArea) trade.AddSelectArea(popup, num);
    // Reads the number at the tap and not while building, so the callback gets what the player has
    // chosen by then.
    popup.AddButton(MessageID::ButtonLabelTrade, [callback, &popup] { callback(popup.SelectedItemNum); }, MessageID::ButtonLabelCancel);
  });
}

// Here the number is settled: the area shows num, and the callback gets the same num. Cancel has
// no callback and only closes the popup.
void SimplePopup::ShowTradeConfirmPopup(PrizeTradeTexts trade, std::function<void(int64_t)> callback, int64_t num) {
  CreateInstance([=](SimplePopup& popup) {
    popup.AddTitle();
    popup.AddTopInformation(MessageID::PrizeShopTradeConfirm, trade.PrizeName);
    if (trade.AddConfirmArea) trade.AddConfirmArea(popup, num);
    popup.AddButton(MessageID::ButtonLabelTrade, [=] { callback(num); }, MessageID::ButtonLabelCancel);
  });
}

DEFINE_COMPONENT(SimplePopup)
