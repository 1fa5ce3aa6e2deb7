/*
 * Opens popups of four families and ends them in many ways: by button, background, back key, from
 * outside, twice, halfway through an animation or by destroying them. The small classes on top are
 * the popups, and the Open functions are flows that await them and write what they learned to told
 * and closes. Tests drive these flows through played time and compare the two variables, the count
 * of held input blocks and what is left in the world. Further tests cover an opener that goes
 * away, stacking, early answers and the picture behind a popup.
 */
#include "PopupFixture.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/graphics/Image.h"
#include "foundation/SceneManager.h"
#include "ui/popups/BasePopUp.h"

// One popup of each family, opened and awaited as screens do it.
class NotePopup : public PopupBase<NotePopup> {
  COMPONENT(NotePopup, PopupBase<NotePopup>)
  RECORD_END
};
class ChoicePopup : public BooleanPopupBase<ChoicePopup> {
  COMPONENT(ChoicePopup, BooleanPopupBase<ChoicePopup>)
  RECORD_END
};
// A part of a screen that opens them.
class Opener : public Component {
  COMPONENT(Opener, Component)
  RECORD_END
public:
  // The answer is thrown away; what matters is what becomes of the question when this component is
  // destroyed during one of the waits.
  Task<> AskAsync() {
    auto popup = co_await PopupCreator::CreatePopupAsync<ChoicePopup>();
    co_await popup->ShowAndWaitHidePopupAsync();
  }
  Task<> TellAsync() {
    auto popup = co_await PopupCreator::CreatePopupAsync<NotePopup>();
    co_await popup->ShowAndWaitHidePopupAsync();
  }
  // Hides the notice as soon as it has come, so the opener can be destroyed while the hide is
  // under way.
  Task<> TellInPassingAsync() {
    auto popup = co_await PopupCreator::CreatePopupAsync<NotePopup>();
    co_await popup->ShowAsync();
    co_await popup->HideAsync();
  }
};
class PlainPopup : public BasePopUp<PlainPopup> {
  COMPONENT(PlainPopup, BasePopUp<PlainPopup>)
  RECORD_END
  std::vector<PopupButtonType> getExistButtonTypes() const override {
    // Change is among the buttons but in neither list that OpenPlain passes to ShowAsync.
    return {PopupButtonType::OK, PopupButtonType::Cancel, PopupButtonType::Change};
  }
};
// The result is optional, so closing without the button is told apart from a number: it stays
// empty and the flow writes "none".
class NumberPopup : public GetValuePopupBase<NumberPopup, std::optional<int>> {
  COMPONENT(NumberPopup, GetValuePopupBase<NumberPopup, std::optional<int>>)
  FIELD(seven, Ref<Button>);
  RECORD_END
  void initialize() override {
    seven->Clicked().Subscribe(*this, [this] {
      // The result must be set before the hide begins, since the waiting flow is given what is
      // stored by then.
      result = 7;
      Hide();
    });
  }
};

namespace {

// What the flow that opened the popup has seen.
std::string told;
// How often the flow has learned that its popup closed. Anything above 1 means that one popup
// reported its end twice.
int closes;

// Runs when the coroutine's frame goes, even if the flow never gets past its await. "ended" thus
// stands for a flow that was dropped without an answer; an answer already written is kept.
struct AtEnd {
  ~AtEnd() {
    if (told.empty()) told = "ended";
  }
};

Task<> OpenNote() {
  AtEnd end;
  auto popup = co_await PopupCreator::CreatePopupAsync<NotePopup>();
  co_await popup->ShowAndWaitHidePopupAsync();
  // Here the count rises when the await returns, while the flows of PlainPopup and NumberPopup
  // count through OnClose.
  ++closes;
  told = "closed";
}
Task<> OpenChoice() {
  AtEnd end;
  auto popup = co_await PopupCreator::CreatePopupAsync<ChoicePopup>();
  bool answer = co_await popup->ShowAndWaitHidePopupAsync();
  ++closes;
  told = answer ? "yes" : "no";
}
Task<> OpenPlain() {
  AtEnd end;
  auto popup = co_await PlainPopup::CreateInstanceAsync(PopUpAlphaType::Light);
  popup->OnClose.Add([] { ++closes; });
  // The first list holds the buttons that answer true, the second those that answer false.
  told = co_await popup->ShowAsync({PopupButtonType::OK}, {PopupButtonType::Cancel}) ? "yes" : "no";
}
Task<> OpenNumber() {
  AtEnd end;
  auto popup = co_await NumberPopup::CreateInstanceFromTemplateRootComponentAsync();
  popup->OnClose.Add([] { ++closes; });
  co_await popup->ShowAsync();
  // Showing and waiting are two steps in this family, and the value comes from the second.
  auto number = co_await popup->WaitHidePopupAsync();
  told = number ? std::to_string(*number) : "none";
}

template<class T> T* Open() { return ObjectWorld::Find<T>(InactiveToo); }
// Takes away the canvas with the popup on it, without any hide, as when a whole screen is torn
// down.
void DestroyPopup() { ObjectWorld::FindObject("PopupCanvas")->Destroy(); }

}

TEST_F(Popups, CloseOnceAndGiveEverythingBackWhateverEndsThem) {
  using Act = std::function<void()>;
  // Copies the name and the fixture pointer, since the action is kept in the table and runs later.
  auto tap = [this](const char* name) { return Act([=, this] { Tap(name); }); };
  Act dim = tap("Background"), back = [this] { PressBack(); };
  // told and closes are what the flow must have noted. With early set, the action comes after 0.1
  // seconds, while the popup is still coming in, and not after 0.6.
  struct Way {
    const char* name;
    Act act;
    const char* told;
    int closes = 1;
    bool early = false;
  };
  struct Family {
    const char* name;
    Task<> (*open)();
    std::vector<Way> ways;
  };
  const Family families[] = {
    {"without an answer", OpenNote,
      {{"button", tap("Close"), "closed"}, {"dim", dim, "closed"}, {"back key", back, "closed"},
        {"outside", [] { Forget(Open<NotePopup>()->HideAsync()); }, "closed"},
        {"twice",
          [] {
            // The second hide meets the first on its way, and the flow must still hear of one
            // closing.
            Forget(Open<NotePopup>()->HideAsync());
            Forget(Open<NotePopup>()->HideAsync());
          },
          "closed"},
        {"while it comes", [] { Forget(Open<NotePopup>()->HideAsync()); }, "closed", 1, true},
        {"destroyed while it comes", DestroyPopup, "ended", 0, true},
        {"destroyed while it goes",
          [] {
            // This family answers when the hide is complete, so destroying it after 0.1 seconds
            // leaves its flow without an answer.
            Forget(Open<NotePopup>()->HideAsync());
            App::Frame(0.1);
            DestroyPopup();
          },
          "ended", 0}}},
    {"with an answer", OpenChoice,
      {{"yes", tap("Yes"), "yes"}, {"no", tap("No"), "no"}, {"dim", dim, "no"}, {"back key", back, "no"},
        {"outside", [] { Open<ChoicePopup>()->Hide(); }, "no"},
        {"two buttons at once",
          [] {
            // Pressed directly and in the same frame, before the first press can put the second
            // button out of reach. The first one decides.
            auto root = Open<ChoicePopup>()->Host().Children();
            root[0]->Get<Button>()->Press();
            root[1]->Get<Button>()->Press();
          },
          "yes"},
        {"destroyed while it comes", DestroyPopup, "ended", 0, true}, {"destroyed", DestroyPopup, "ended", 0}}},
    {"telling", OpenPlain,
      {{"truthy button", tap("OK"), "yes"}, {"falsy button", tap("Cancel"), "no"}, {"close button", tap("CloseButton"), "no"},
        {"dim", dim, "no"}, {"back key", back, "no"},
        {"outside",
          [] {
            Open<PlainPopup>()->Hide();
            Open<PlainPopup>()->Hide();
            // Both hides hold a block of their own while they run. The loop below checks that both
            // are given back.
            EXPECT_EQ(InputBlocker::Instance().Count(), 2);
          },
          "no"},
        {"at once",
          [] {
            Open<PlainPopup>()->HideImmediately();
            Open<PlainPopup>()->HideImmediately();
          },
          "no"},
        {"while it comes", [] { Open<PlainPopup>()->Hide(); }, "no", 1, true},
        {"at once while it comes", [] { Open<PlainPopup>()->HideImmediately(); }, "no", 1, true},
        {"destroyed while it comes", DestroyPopup, "ended", 0, true},
        {"destroyed while it goes",
          [] {
            // Unlike NotePopup, this one has given its answer by the time it is destroyed, so the
            // flow reads "no" and counts one closing.
            Open<PlainPopup>()->Hide();
            App::Frame(0.1);
            DestroyPopup();
          },
          "no"},
        {"destroyed", DestroyPopup, "ended", 0}}},
    {"awaited", OpenNumber,
      {{"button", tap("Seven"), "7"}, {"dim", dim, "none"}, {"back key", back, "none"},
        {"outside", [] { Open<NumberPopup>()->Hide(); }, "none"}, {"at once", [] { Open<NumberPopup>()->HideImmediately(); }, "none"},
        {"destroyed while it comes", DestroyPopup, "ended", 0, true},
        {"destroyed while it goes",
          [] {
            // The wait for the number ends in the same way, with an empty result and not with a
            // dropped flow.
            Open<NumberPopup>()->Hide();
            App::Frame(0.1);
            DestroyPopup();
          },
          "none"}}},
  };
  // Something is open below and somebody else blocks touches meanwhile.
  Button& below =
    *Layouts::CreateFromText(R"(<template name="Below" anchor="stretch"><Canvas/><Panel/><Button/></template>)")->Get<Button>();
  int pressed = 0;
  below.Clicked().Subscribe(below, [&] { ++pressed; });
  // The button below takes the back key whenever no popup does. It thereby shows whether a popup
  // has let go of the key.
  ButtonExtensionForAndroidBackButton::SetAndroidBackButton(below);
  for (auto& family : families)
    for (auto& way : family.ways) {
      SCOPED_TRACE(std::string(family.name) + ": " + way.name);
      told.clear();
      closes = 0;
      Forget(family.open());
      // The block is held from the very start, before the popup can be seen, so no touch slips
      // through while it is made.
      EXPECT_EQ(InputBlocker::Instance().Count(), 1);
      App::Play(way.early ? 0.1 : 0.6);
      // Given back once the popup has come in; at 0.1 seconds it is still held.
      EXPECT_EQ(InputBlocker::Instance().Count(), way.early ? 1 : 0);
      way.act();
      App::Play(0.8);
      EXPECT_EQ(told, way.told);
      EXPECT_EQ(closes, way.closes);
      EXPECT_EQ(InputBlocker::Instance().Count(), 0);
      // Inactive objects are searched as well, so a canvas that was just switched off would be
      // noticed.
      EXPECT_EQ(ObjectWorld::FindObject("PopupCanvas", InactiveToo), nullptr);
      // Neither the tap nor the back key meant for the popup may have reached the button below.
      EXPECT_EQ(pressed, 0);
      PressBack();
      // Puts the counter back to zero for the next way while checking it.
      EXPECT_EQ(std::exchange(pressed, 0), 1) << "the back key belongs to the screen again";
    }
}

// Nobody is left to take the answer to a question. A notice can still be read.
TEST_F(Popups, LeaveNothingBehindWhenTheirOpenerGoes) {
  // answer is a button tapped just before the opener goes, which leaves the popup halfway through
  // its hide. stays tells whether the popup must still be there afterwards.
  struct {
    const char* name;
    Task<> (Opener::*open)();
    double seconds;                             // until the opener goes
    const char* answer = nullptr;               // just before
    bool stays = false;
  } ways[]{{"a question that comes", &Opener::AskAsync, 0.1}, {"a question", &Opener::AskAsync, 0.6},
    {"one that goes", &Opener::AskAsync, 0.6, "Yes"}, {"a notice that comes", &Opener::TellAsync, 0.1, nullptr, true},
    {"a notice", &Opener::TellAsync, 0.6, nullptr, true}, {"one that goes as well", &Opener::TellInPassingAsync, 0.5}};
  for (auto& way : ways) {
    SCOPED_TRACE(way.name);
    // A new opener for every round, because the round destroys it.
    auto opener = Object::Create("Opener")->Add<Opener>();
    Forget((opener->*way.open)());
    App::Play(way.seconds);
    if (way.answer) Tap(way.answer);
    opener->Host().Destroy();
    App::Play(0.6);
    // The blocks must be given back even if the opener went while one was held, or the screen
    // would stay dead to touches.
    EXPECT_EQ(InputBlocker::Instance().Count(), 0);
    EXPECT_EQ(ObjectWorld::FindObject("PopupCanvas") != nullptr, way.stays);
    // Closes the notices that stayed, so that every round ends with an empty world.
    PressBack();
    App::Play(0.6);
    EXPECT_EQ(ObjectWorld::FindObject("PopupCanvas", InactiveToo), nullptr);
  }
}

TEST_F(Popups, LieAboveEachOtherAndAnswerTheBackKeyInTurn) {
  std::string answers;
  // Opens a question and renames its object, so that the helpers below can find it and the order
  // of closing can be read from answers.
  auto ask = [&](const char* name, PopupBaseModel model) {
    auto creation = PopupCreator::CreatePopupAsync<ChoicePopup>({}, model);
    struct Flow {
      // The name is taken as a string of its own, since the flow goes on after ask has returned.
      static Task<> Run(Task<Ref<ChoicePopup>> creation, std::string* answers, std::string name) {
        auto popup = co_await creation;
        popup->Host().name = name;
        co_await popup->ShowAndWaitHidePopupAsync();
        *answers += name + " ";
      }
    };
    Forget(Flow::Run(std::move(creation), &answers, name));
    App::Play(0.6);
  };
  auto order = [](const char* name) { return ObjectWorld::FindObject(name)->GetAbove<Canvas>()->SortingOrder(); };
  auto dim = [](const char* name) {
    return ObjectWorld::FindObject(name)->GetAbove<Canvas>()->Host().FindChild("Background")->Get<Graphic>()->GetAlpha();
  };
  ask("first", {});
  ask("second", {.PopupAlphaType = PopUpAlphaType::Light});
  // Opened third, but in a lower layer: it lies at 1500, under the two that start from 2000.
  ask("low", {.OrderInLayer = OrderInLayer::Adv, .IsPlayAnimation = false});
  ask("firm", {.IsDisableBackgroundButton = true});
  EXPECT_EQ(order("first"), 2000);
  EXPECT_EQ(order("second"), 2001);
  EXPECT_EQ(order("low"), 1500);
  EXPECT_FLOAT_EQ(dim("first"), 0.5f);
  EXPECT_FLOAT_EQ(dim("second"), 0.2f);
  // The last one opened has its background switched off and doesn't close on the back key either.
  // The key must not fall through to the popups under it.
  PressBack();
  App::Play(0.6);
  EXPECT_EQ(answers, "") << "only its own buttons close the last one";
  ObjectWorld::FindObject("firm")->Get<ChoicePopup>()->Hide();
  App::Play(0.6);
  ObjectWorld::FindObject("first")->Get<ChoicePopup>()->Hide();
  App::Play(0.6);
  EXPECT_EQ(answers, "firm first ");
  // With the first one gone, the second moves down from 2001 to 2000, while the other layer keeps
  // its own number.
  EXPECT_EQ(order("second"), 2000);
  EXPECT_EQ(order("low"), 1500);
  for (int i = 0; i < 2; ++i) {
    PressBack();
    App::Play(0.6);
  }
  // The key goes by the order of opening, not by layer: low came after second and closes first,
  // although it lies below it.
  EXPECT_EQ(answers, "firm first low second ");
}

TEST_F(Popups, AnswerEarlyWhenNobodyWaitsForTheHide) {
  struct Flow {
    static Task<> Run() {
      auto popup = co_await PopupCreator::CreatePopupAsync<ChoicePopup>();
      // With false the answer comes at the press, without waiting for the popup to disappear.
      told = co_await popup->ShowAndWaitHidePopupAsync(false) ? "yes" : "no";
    }
  };
  told.clear();
  Forget(Flow::Run());
  App::Play(0.6);
  Tap("Yes");
  // No time has been played since the tap, so the answer is there while the popup still exists.
  EXPECT_EQ(told, "yes");
  EXPECT_TRUE(Open<ChoicePopup>());
  App::Play(0.6);
  EXPECT_FALSE(Open<ChoicePopup>());
}

TEST_F(Popups, HaveTheScreenBehindThemAndNothingElse) {
  // The canvas is held to 400 of the 640 in height. The picture behind the popup must follow the
  // limited shape, 1136 / 400 = 2.84, or it would look stretched.
  ObjectWorld::SetCanvasLimit({1136, 400});      // in a window of unusual shape
  Drawing::Capture(1136, 640);                   // somebody looks
  // Reads the pixels of the picture that the popup shows as its background, after checking its
  // proportions.
  auto behind = [] {
    auto texture = std::dynamic_pointer_cast<RenderTexture>(ObjectWorld::FindObject("Screen")->Get<RawImage>()->GetTexture());
    EXPECT_NEAR(static_cast<float>(texture->Width()) / static_cast<float>(texture->Height()), 1136 / 400.f, 0.01f);
    return Renderer::Get().Read(*texture).pixels;
  };
  Forget(OpenPlain());
  App::Play(0.6);
  auto screen = behind();
  for (auto open : {OpenPlain, OpenNote, OpenPlain}) {         // each while the one before it leaves
    // Taken before the next popup opens, because both canvases bear the same name.
    auto before = ObjectWorld::FindObject("PopupCanvas");
    // A PlainPopup sits on the canvas object itself, a NotePopup on an object below it, hence the
    // two ways to find them.
    if (auto plain = before->Get<PlainPopup>()) plain->Hide();
    else Forget(before->GetBelow<NotePopup>()->HideAsync());
    Forget(open());
    App::Play(0.6);
    // The same pixels as the first time: neither the leaving popup nor its dimming may get into
    // the new picture.
    EXPECT_EQ(behind(), screen);
  }
  auto look = [] { return Drawing::Capture(284, 160).pixels; };
  auto quiet = look();
  ConnectingManager::Instance().Activate();
  App::Play(1);
  EXPECT_NE(look(), quiet) << "a popup hides that the server is being asked";
  // The connecting sign and the canvas limit are shared by the whole program, so both are put back
  // for the tests that follow.
  ConnectingManager::Instance().Deactivate();
  ObjectWorld::SetCanvasLimit({INFINITY, INFINITY});
}
