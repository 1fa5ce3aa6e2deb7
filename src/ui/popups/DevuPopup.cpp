/*
 * Builds a message dialog out of block templates and turns a button press into its answer. The
 * methods that add blocks only queue jobs; initialize() queues the fitting behind them and starts
 * the queue, so blocks are built in the order of the calls and measured last. Each job ends with
 * task.Next() to let the following one run. The title and the onlooker bypass the queue and change
 * at once.
 */
#include "DevuPopup.h"
#include "ui/widgets/DownloadedPictures.h"

namespace Blocks = ovo::Component::DevuPopup;
namespace ButtonConfig = ovo::Component::DevuButtonConfigModel;

// The job keeps its own copy of the name, since the caller's view may be gone when it runs. The
// callback comes before task.Next(), so later jobs can count on what it sets, such as buttonGroup.
void DevuPopup::addComponent(std::string_view name, std::function<void(Object&)> callback) {
  task.Enqueue([this, name = std::string(name), callback = std::move(callback)] {
    auto block = Layouts::Create("Popup/DevuBlocks/" + name, componentParent.Get());
    block->name = name;
    callback(*block);
    task.Next();
  });
}

void DevuPopup::UpdateTitle(std::string_view title) {
  titleText->SetText(title);
  titleFrame->SetActive(!title.empty());
  constexpr float edge = -3, ribbonsEdge = 22;  // she looks over whatever is upmost
  onlooker->SetAnchoredPosition(Vec2{0, title.empty() ? edge : ribbonsEdge});
}

// A picture gets smaller when the sheet would be higher than the screen.
static void FitPicture(Object& column) {
  constexpr float aroundColumn = 204;              // news may come in at the upper edge, above the title
  float over = MeasureLayout(column).preferred.y + aroundColumn - ObjectWorld::CanvasSize().y;
  auto picture = column.FindChild("Image");
  if (over <= 0 || !picture) return;
  // Both sides shrink by one factor that takes the excess off the height: 104 too much on a
  // picture 400 high gives 1 - 104 / 400 = 0.74, so 296 remain. The floor of 0.3 holds even if the
  // sheet then stays too high.
  auto size = picture->Size() * std::max(0.3f, 1 - over / picture->Size().y);
  auto place = picture->Get<LayoutElement>();
  place->Set(place->preferred, size);
  picture->SetSize(size);
}

void DevuPopup::initialize() {
  task.Enqueue([this] {
    // buttonNum goes up as the buttons are built, so it is complete only in this last job.
    if (buttonNum >= ButtonConfig::ManyButtonsBorder) {
      buttonGroup->spacing = ButtonConfig::MarginForManyButtons;
      buttonGroup->Refresh();
    }
    // The picture goes first, because its new width counts in FitWidth.
    FitPicture(*componentParent);
    FitWidth();
    task.Next();
  });
  task.Start();
}

// A short message needs no large sheet.
void DevuPopup::FitWidth() {
  constexpr float narrowest = 480, margin = 56;
  // Starts at 480 - 2 * 56 = 368. A widest block of 500 then asks for a sheet of 612, but a frame
  // of 600 stays at 600, as it is only ever made narrower.
  float widest = narrowest - 2 * margin;
  for (auto block : componentParent->Children()) {
    auto text = block->Get<Blocks::DevuText>();
    bool isButtons = buttonGroup && block == &buttonGroup->Host();
    widest = std::max(widest, text ? text->Width() : isButtons ? MeasureLayout(*block).preferred.x : block->Size().x);
  }
  frame->SetWidth(std::min(frame->Size().x, widest + 2 * margin));
}

void DevuPopup::AddOnlooker(std::string_view message) {
  constexpr int mostBreaks = 3;                    // above more lines there is no room for her
  if (std::ranges::count(message, '\n') > mostBreaks) return;
  if (message.contains("ません")) return;           // nobody smiles at what went wrong
  // The hash makes equal messages choose the same picture. She may still be inactive here, hence
  // InactiveToo.
  onlooker->GetBelow<PaintedSign>(InactiveToo)->SetPicture(LittleIdolPicture(std::hash<std::string_view>{}(message), "writing"));
  onlooker->SetActive(true);
}

void DevuPopup::AddText(std::string text, DevuTextConfigModel config) {
  addComponent(Blocks::DevuText::TemplateName, [text, config](Object& block) { block.Get<Blocks::DevuText>()->Initialize(text, config); });
}

void DevuPopup::AddScrollText(std::string text, DevuTextConfigModel config) {
  addComponent(
    Blocks::DevuScrollText::TemplateName, [text, config](Object& block) { block.Get<Blocks::DevuScrollText>()->Initialize(text, config); });
}

// The picture takes taps only with a buttonType other than None, even when an action is given; the
// action then runs in place of the answer.
void DevuPopup::AddImage(SpriteRef image, Action onTapWithoutHide, ButtonType buttonType) {
  addComponent("Image", [=, this](Object& block) {
    auto picture = block.Get<Image>();
    picture->SetSprite(image);
    picture->SetNativeSize();
    auto button = block.Get<Button>();
    button->SetInteractable(buttonType != ButtonType::None);
    button->Clicked().Subscribe(*button, [=, this] {
      if (onTapWithoutHide) onTapWithoutHide();
      else setResultValue(buttonType);
    });
  });
}

void DevuPopup::AddDevuValueChangeView(DevuValueChangeModel model) {
  addComponent(Blocks::DevuValueChangeView::TemplateName,
    [model](Object& block) { Forget(block.Get<Blocks::DevuValueChangeView>()->RenderAsync(model)); });
}

void DevuPopup::AddDevuButton(std::string label, DevuButtonOptions options) {
  // The group is queued once, ahead of the first button, and holds that place in the column:
  // button, text, button puts both buttons above the text. The flag is needed because buttonGroup
  // stays null until the queue runs.
  if (!std::exchange(isExistButtonGroup, true))
    addComponent("ButtonGroup", [this](Object& block) { buttonGroup = block.Get<HorizontalLayout>(); });
  addComponent(Blocks::DevuButton::TemplateName, [=, this](Object& block) {
    auto button = block.Get<Blocks::DevuButton>();
    button->Initialize(label, options.sound, options.designType, options.isAndroidBackButton, options.isInteractable);
    button->OnTappedButton().Subscribe(*button, [=, this] {
      if (options.onTapWithoutHide) options.onTapWithoutHide();
      else setResultValue(options.buttonType);
    });
    block.SetParent(&buttonGroup->Host());
    ++buttonNum;
  });
}

void DevuPopup::AddCommonButton(
  DevuCommonButtonType commonButtonType, Action onTapWithoutHide, ButtonType buttonType, std::optional<Design> designType) {
  struct Kind {
    MessageID label;
    ControlSound sound;
    Design design;
  };
  // The enum's number is the index, so the rows must keep its order: 2 gives the Cancel label with
  // the cancel sound in white.
  static constexpr Kind kinds[] = {
    {MessageID::ButtonLabelOK, ControlSound::Tap, Design::DefaultBlue},
    {MessageID::ButtonLabelOK, ControlSound::Tap, Design::DefaultWhite},
    {MessageID::ButtonLabelCancel, ControlSound::Cancel, Design::DefaultWhite},
    {MessageID::ButtonLabelYes, ControlSound::Tap, Design::DefaultBlue},
    {MessageID::ButtonLabelNo, ControlSound::Cancel, Design::DefaultWhite},
    {MessageID::ButtonLabelClose, ControlSound::Cancel, Design::DefaultWhite},
    {MessageID::ButtonLabelYes, ControlSound::Tap, Design::DefaultWhite},
  };
  auto index = static_cast<size_t>(commonButtonType);
  if (index >= std::size(kinds)) return;
  auto& kind = kinds[index];
  AddDevuButton(kind.label,
    {.onTapWithoutHide = std::move(onTapWithoutHide),
      .designType = designType.value_or(kind.design),
      .buttonType = buttonType,
      .sound = kind.sound});
}

// Toggle() has nothing to give until the queue has built this block. After a second call it refers
// to the later box.
void DevuPopup::AddToggle(MessageID label, bool defaultState) {
  addComponent("Toggle", [=, this](Object& block) {
    block.GetBelow<Text>(InactiveToo)->SetText(MessageManager::GetMessage(label));
    toggle = block.GetBelow<Engine::Toggle>(InactiveToo);
    toggle->Set(defaultState);
  });
}

DEFINE_COMPONENT(DevuPopup)
