/*
 * Types a page's line letter by letter into a box that opens and closes as pages need it.
 * PrepareAsync empties the box, and closes it if the page has no text; PlayAsync then sets name
 * and colour, opens the box, fixes the line breaks and types. Initialize must come first, as the
 * font size it notes is the upper limit for later lines. While typing, a touch noted by Screen or
 * fast forward shows the rest at once.
 */
#include "TextArea.h"
#include "cards/CharacterMaster.h"
#include "device/options/Option.h"
#include "engine/text/Utf8.h"
#include "story/player/AdvPlayerModel.h"

namespace ovo::Adv {

int32_t TextSpeedExtension::GetSpeed(int32_t speed) {
  // A setting of 1 gives 50 ms; one outside the table gives 0.
  constexpr int32_t delays[]{100, 50, 10, 0};
  return speed >= 0 && speed < std::ssize(delays) ? delays[speed] : 0;
}

static const CharacterClientMaster* IdolOf(const std::string& name) {
  return CharacterClientMaster::Find([&](auto& row) { return !name.empty() && row.FirstName == name; });
}

// An idol has hers, also while she is not seen; other people a quiet one, the player and the narrator that of the game.
static Color ColorOfSpeaker(const std::string& name) {
  Color color = Color::Hex(name.empty() || name == NameOfPlayer() ? 0xff5a9d : 0x8f7f8c);
  if (auto idol = IdolOf(name)) Color::FromText(color, idol->StageColor);
  return color;
}

static std::string LatinNameOf(const std::string& name) {
  auto idol = IdolOf(name);
  auto person = idol ? CharacterMaster::GetByPK(idol->CharacterId) : nullptr;
  return person ? person->EnglishName : "";
}

void TextArea::Initialize(bool isFullScreen) {
  fontSize = dialogueText->FontSize();
  if (!isFullScreen) return;
  auto& box = Host();
  box.SetAnchors({0.5f, 0}, {0.5f, 0});
  box.SetPivot({0.5f, 0});
  box.SetAnchoredPosition(Vec2{0, FullScreenPositionY});
}

void TextArea::Move(bool open) {
  isOpen = open;
  frameAnimation->Play(open ? "Open" : "Close");
}
Task<> TextArea::MoveAsync(bool open) {
  Move(open);
  if (Mode == AdvPlayMode::FastForward) frameAnimation->Show(frameAnimation->Playing(), 1);
  else co_await frameAnimation->WaitEnd();
}

Task<> TextArea::PrepareAsync(const AdvPageJsonModel& page, AdvOption& option) {
  isTyping = false;
  dialogueRow = 0;
  nextMark->SetActive(false);
  dialogueText->SetText("");
  if (page.HasSeenText()) co_return;
  nameText->SetText("");
  if (isOpen) co_await MoveAsync(false);
}

// As it will stand: where its lines end is known before the first letter, so that no word jumps to the next one.
std::string TextArea::SetLines(const std::string& dialogue) {
  // Long texts shrink to 60 percent at the least, from 30 to 18 for example.
  dialogueText->SetAutoSize(true, fontSize * 0.6f, fontSize);
  dialogueText->SetText(dialogue);
  auto& layout = dialogueText->Layout();
  std::string text;
  for (auto& line : layout.Lines()) {
    if (!text.empty()) text += '\n';
    text += std::string_view(dialogue).substr(line.begin, line.end - line.begin);
  }
  // The size found is read before the text is emptied, and then fixed, or the first letters alone
  // would be fitted anew.
  auto size = layout.Size();
  dialogueText->SetAutoSize(false, 0, 0);
  dialogueText->SetFontSize(size);
  dialogueText->SetText("");
  return text;
}

Task<> TextArea::PlayAsync(const AdvPageJsonModel& page, bool isShowLogMenu) {
  if (!page.HasSeenText()) co_return;
  auto& name = page.TextArea->Name;
  theme->SetMain(ColorOfSpeaker(name));
  namePlate->SetActive(!name.empty());
  nameText->SetText(name);
  latinName->SetText(LatinNameOf(name));
  if (!isOpen && !isShowLogMenu) co_await MoveAsync(true);
  co_await TypeAsync(SetLines(page.TextArea->Dialogue));
  // An empty text counts as 0 lines, for which Screen adds no reading time.
  dialogueRow = dialogueText->GetText().empty() ? 0 : dialogueText->LineCount();
  // The mark shows when the page waits for a touch: no choice to make and no time set.
  nextMark->SetActive(page.Choices.empty() && page.AutoMoveFrame <= 0);
}

Task<> TextArea::TypeAsync(std::string text) {
  // Its destructor clears the flag also when the coroutine is left early or destroyed in mid-line.
  struct Typing {
    bool& flag;
    explicit Typing(bool& flag) : flag(flag) { flag = true; }
    ~Typing() { flag = false; }
  } typing(isTyping);
  auto delay = TextSpeedExtension::GetSpeed(Option::Current().Game.TextSpeed) / 1000.0;
  for (size_t at = 0, next = 0; at < text.size(); at = next) {
    NextCharacter(text, next);
    dialogueText->Append(std::string_view(text).substr(at, next - at));
    // DidTap is left set here; Screen's WaitAsync clears it when it begins.
    if (screen->DidTap || Mode == AdvPlayMode::FastForward) {
      dialogueText->SetText(text);
      break;
    }
    co_await Delay(delay);
  }
}

DEFINE_COMPONENT(TextArea)

}
