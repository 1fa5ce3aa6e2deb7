/*
 * Runs ready-made dialogs, one dialog put together from blocks, and the progress popup, and checks
 * what they answer. Ask starts a dialog without waiting for it, Note awaits it and turns its
 * result into text, and both share the string answer, which stays empty while the dialog is open.
 * A test then taps a button by name, lets the hide play and compares the text. Only one dialog may
 * run at a time, since there is just one answer.
 */
#include "PopupFixture.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/NewSimplePopup.h"
#include "ui/popups/ProgressIndicatorPopup.h"
#include "ui/popups/SimplePopup.h"

namespace {

// Runs a dialog and writes down what it answers.
std::string answer;
// Brings the different kinds of result into one form so that a table of cases can compare them as
// text. The dialog is taken by value and thereby lives in this coroutine until it has answered.
template<class T> Task<> Note(Task<T> dialog) {
  if constexpr (std::is_void_v<T>) {
    co_await dialog;
    answer = "done";
  } else {
    T value = co_await dialog;
    // An empty optional and a zero stay apart: reading from the beginning gives "0", backing out
    // gives "none".
    if constexpr (std::is_same_v<T, std::optional<int>>) answer = value ? std::to_string(*value) : "none";
    else if constexpr (std::is_same_v<T, bool>) answer = value ? "yes" : "no";
    else answer = NameOf(value);
  }
}
template<class T> void Ask(Task<T> dialog) {
  // Cleared before the dialog starts, so the answer of the one before can't pass for this one's.
  answer.clear();
  Forget(Note(std::move(dialog)));
  App::Play(0.6);
}
// Looks at inactive texts as well, so a text that is switched off for the moment is still found.
Text& TextAt(std::string_view path) { return *Walks::Find(path).GetBelow<Text>(InactiveToo); }

}

TEST_F(Popups, StandardDialogsAnswerTheirButtons) {
  using namespace DevuPopupCreator;
  // The field buttons holds the names of the expected buttons from first to last with spaces
  // between them; tap is the object to press, which may also be the background.
  struct Case {
    const char* name;
    std::function<void()> ask;
    const char* buttons;
    const char* tap;
    const char* answer;
  };
  // The second model would end at -20. The dialog has to offer both of its buttons even then.
  DevuValueChangeModel enough(1000, 1200, "", 0, 1100), missing(500, -20);
  // Tapping the background counts as backing out, giving "no" or the cancelling answer. With
  // episode 12 marked, reading on gives 12, starting anew gives 0 and cancelling gives none.
  const Case cases[] = {
    {"ok", [] { Ask(OkPopupAsync("通信に失敗しました。\n電波の良い場所で、もう一度お試しください。")); }, "OK", "OK", "done"},
    {"yes", [] { Ask(YesPopupAsync(MessageID::FileExistCheckWaiting, "お知らせ")); }, "はい", "はい", "done"},
    {"okcancel", [] { Ask(OkCancelPopupAsync("このメンバーで出発しますか？")); }, "OK キャンセル", "OK", "yes"},
    {"okcancel-no", [] { Ask(OkCancelPopupAsync("このメンバーで出発しますか？")); }, "OK キャンセル", "キャンセル", "no"},
    {"yesno", [] { Ask(YesNoPopupAsync("チケットを使って、もう一度ひきますか？", MessageID::ScenarioResumeAttention)); }, "はい いいえ",
      "はい", "yes"},
    {"yesno-dim", [] { Ask(YesNoPopupAsync("チケットを使って、もう一度ひきますか？")); }, "はい いいえ", "Background", "no"},
    {"resource",
      [&] { Ask(ResourceUsePopupAsync("ジュエルを使ってスタミナを回復しますか？", enough, "確認", "※使ったジュエルは戻りません。")); },
      "はい いいえ", "はい", "yes"},
    {"resource-missing", [&] { Ask(ResourceUsePopupAsync("ジュエルを使ってスタミナを回復しますか？", missing)); }, "はい いいえ", "いいえ",
      "no"},
    {"save", [] { Ask(SaveConfirmPopupAsync("変更した編成を保存しますか？")); }, "はい 保存しない キャンセル", "保存しない", "NotSave"},
    {"save-two", [] { Ask(SaveConfirmPopupAsync("変更した編成を保存しますか？", true)); }, "はい キャンセル", "Background", "Cansel"},
    {"resume", [] { Ask(ConfirmResumeEpisodePopupAsync(12)); }, "続きから読む 最初から読む キャンセル", "続きから読む", "12"},
    {"resume-anew", [] { Ask(ConfirmResumeEpisodePopupAsync(12)); }, "続きから読む 最初から読む キャンセル", "最初から読む", "0"},
    {"resume-not", [] { Ask(ConfirmResumeEpisodePopupAsync(12)); }, "続きから読む 最初から読む キャンセル", "キャンセル", "none"},
  };
  for (auto& item : cases) {
    SCOPED_TRACE(item.name);
    item.ask();
    Shot(item.name);
    std::string buttons;
    // Joined in the order of the children, so a changed order of buttons fails as well as a wrong
    // set.
    for (auto child : ObjectWorld::FindObject("ButtonGroup")->Children()) buttons += (buttons.empty() ? "" : " ") + child->name;
    EXPECT_EQ(buttons, item.buttons);
    // Nothing may be answered before the tap.
    EXPECT_EQ(answer, "");
    Tap(item.tap);
    App::Play(0.6);
    EXPECT_EQ(answer, item.answer);
  }
  // Without a bookmark the answer is there with no tap at all, and it is the beginning.
  Ask(ConfirmResumeEpisodePopupAsync({}));
  EXPECT_EQ(answer, "0") << "nothing to ask without a bookmark";
}

TEST_F(Popups, ADialogIsMadeOfBlocks) {
  auto texture = std::make_shared<Texture>(Picture(80, 40), "icon");
  // Stands in for loading: the texture comes back for icon.png or when a dummy is asked for, and
  // null otherwise. Null is how the second value row below gets no picture.
  Hooks::loadTexture = [=](std::string name, TextureOptions options) -> Task<TextureRef> {
    co_return name == "icon.png" || options.useDummy ? texture : nullptr;
  };
  int opened = 0;
  struct Flow {
    static Task<> Run(int* opened, SpriteRef picture) {
      // The popup doesn't take the back key for itself here, which leaves it to the button that
      // asks for it further down.
      auto popup = co_await DevuPopupCreator::CreateInstanceAsync({}, PopupBaseModel{.IsAddAndroidBackButton = false});
      popup->UpdateTitle("プレゼントを贈る");
      popup->AddText("はるかに渡しますか？", {.HasFrame = true});
      // Ten lines at font size 20 need at least 200, well over the 120 allowed, so the frame has
      // to stop growing and the text scrolls.
      popup->AddScrollText("贈り物のあとは、しばらく\nはるかの機嫌がよくなります。\n3\n4\n5\n6\n7\n8\n9\n10",
        {.FontSize = 20, .HasFrame = true, .MaxFrameHeight = 120});
      // The picture acts as a button too; pressing it ends the dialog with the type given here.
      popup->AddImage(picture, {}, DevuPopup::ButtonType::Tertiary);
      for (auto icon : {"icon.png", "missing.png"}) popup->AddDevuValueChangeView(DevuValueChangeModel(12, 11, icon));
      popup->AddToggle();
      // Such a button runs its action and leaves the dialog open, so two taps count two.
      popup->AddDevuButton("くわしく", {.onTapWithoutHide = [=] { ++*opened; }});
      popup->AddDevuButton("渡す",
        {.designType = DevuPopup::Design::DefaultBlue,
          .buttonType = DevuPopup::ButtonType::Primary,
          .isAndroidBackButton = true,
          .isInteractable = false});
      auto pressed = co_await popup->ShowAndWaitHidePopupAsync();
      answer = std::string(NameOf(pressed)) + (popup->Toggle()->IsOn() ? " on" : " off");
    }
  };
  Forget(Flow::Run(&opened, Sprite::Make(texture)));
  App::Play(0.6);
  Shot("blocks");
  EXPECT_TRUE(Walks::Has("Now/Icon"));
  EXPECT_FALSE(Walks::Has("Now/Icon#2")) << "there is no such picture";
  Tap("くわしく");
  Tap("くわしく");
  EXPECT_EQ(opened, 2);
  // Tapped once and expected to be off in the end, so the toggle starts switched on.
  Tap("Check");
  PressBack();
  App::Play(0.6);
  EXPECT_TRUE(ObjectWorld::FindObject("DevuPopup")) << "the back key presses the button that asked for it, which can't be pressed now";
  EXPECT_LE(ObjectWorld::FindObject("DevuScrollText")->Size().y, 120);
  Tap("Image");
  App::Play(0.6);
  EXPECT_EQ(answer, "Tertiary off");
}

TEST_F(Popups, ProgressIsShownUntilItsWorkEndsOrIsCancelled) {
  std::string log;
  // Writes "early" when the cache is cleared while the popup still exists, so the log also tells
  // the order of the two.
  Hooks::clearResourceCache = [&] { log += ObjectWorld::FindObject("ProgressIndicatorPopup") ? "early " : "cleared "; };
  for (bool cancels : {false, true}) {
    log.clear();
    auto creation = PopupCreator::CreatePopupAsync<ProgressIndicatorPopup>({}, PopupBaseModel{.IsDisableBackgroundButton = true});
    App::Frame(0.03);
    // Found in the world because the test can't await the creation. It has not been shown yet, so
    // inactive objects have to be searched too.
    auto popup = ObjectWorld::Find<ProgressIndicatorPopup>(InactiveToo);
    popup->Initialize(MessageID::FileExistCheck, MessageID::FileExistCheckWaiting, [&] { log += "cancel "; }, cancels);
    Forget(popup->ShowAsync());
    App::Play(0.6);
    EXPECT_EQ(TextAt("Number").GetText(), "0.00");
    // At zero the fill is switched off and not drawn with no width.
    EXPECT_FALSE(Walks::Find("Gauge").FindBelow("Fill")->IsActive());
    // The share runs from 0 to 1 and is shown as a percentage with two decimals, so 0.625 becomes
    // 62.50.
    popup->Manager().UpdateProgress(0.625f);
    EXPECT_EQ(TextAt("Number").GetText(), "62.50");
    Shot(cancels ? "progress" : "progress-only");
    // Turns false once the popup is destroyed, which the checks below use. The back key must not
    // get that far, whether cancelling is offered or not.
    Ref<ProgressIndicatorPopup> alive = popup;
    PressBack();
    App::Play(0.6);
    EXPECT_TRUE(alive);
    if (cancels) Tap("Cancel");
    // In the round with Cancel, two hides meet here. The handler and the clearing of the cache
    // must still happen once; without a cancel neither happens.
    Forget(popup->HideAsync());          // the work ends just then
    App::Play(0.8);
    EXPECT_EQ(log, cancels ? "cancel cleared " : "");
    EXPECT_FALSE(alive);
  }
}
