/*
 * Puts the developers' button and window over the game. A task started at launch waits for the
 * first scene and then asks for the instance, which brings the panel into being; OnCreate builds
 * the layout, connects the buttons and adds the tabs. From then on OnUpdate keeps the button's
 * colour and words current, while SetOpen shows either the window or the button.
 */
#include "DebugPanel.h"
#include "engine/scene/graphics/Canvas.h"
#include "foundation/Hook.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "live/stage/LiveStagePlayStatus.h"

static constexpr std::string_view panelXml = R"(<template name="DebugPanel" anchor="stretch">
  <Canvas sortingOrder="32765"/>
  <Theme main="#4a76ff"/>
  <object name="Open" anchor="left" position="6,150" size="74,42">
    <CanvasGroup/>
    <Panel radius="17" color="#2b2f4acc" border="2" borderColor="#ffffffa0"/>
    <object name="Label" anchor="stretch"><Text font="title" size="14" text="Show&#10;Debug" color="#fff"/></object>
    <Button/>
  </object>
  <object name="Window" anchor="stretch" active="false">
    <Panel color="#10132ab0"/>
    <object name="Frame" anchor="center" size="1090,604">
      <Panel radius="30" color="@paper" shadowColor="@shadow" shadowBlur="24"/>
      <object name="Tabs" anchor="stretch-left" position="16,0" size="176,-40">
        <VerticalLayout spacing="8" controlWidth="true" expandWidth="true" alignment="UpperCenter"/>
        <ToggleGroup/>
      </object>
      <object name="Pages" anchor="stretch" insets="212,18,24,18"/>
      <use template="Skin/RoundButton" name="Close" icon="close" sound="Cancel" anchor="top-right" position="14,14" size="54,54"/>
    </object>
  </object>
</template>)",
                                  pageXml = R"(<template name="Page" anchor="stretch">
  <Panel color="clear"/>
  <RectMask/>
  <object name="Column" anchor="stretch-top" size="0,100">
    <VerticalLayout padding="4,0,20,24" spacing="6" controlWidth="true" expandWidth="true"/>
    <FitSize/>
  </object>
  <use template="Skin/ScrollBar" name="Bar" anchor="stretch-right" size="8,-16"/>
  <ScrollView content="Column" verticalBar="Bar"/>
</template>)";

static const Color calm = Color::Hex(0x2b2f4a, 0.8f), blocked = Color::Hex(0xff2d3d);

void DebugPanel::OnCreate() {
  auto root = Layouts::CreateFromText(panelXml);              // as large as the screen
  // The references below are taken once, so the root has to outlive the scene in which it was
  // made.
  root->KeepAcrossScenes();
  root->Get<Canvas>()->SetCamera(SceneManager::Instance().Over3dCamera());
  button = root->FindChild("Open");
  buttonFace = button->Get<Panel>();
  buttonText = button->GetBelow<Text>();
  buttonLook = button->Get<CanvasGroup>();
  window = root->FindChild("Window");
  tabs = window->FindChild("Frame/Tabs");
  pages = window->FindChild("Frame/Pages");
  button->Get<Button>()->Clicked().Subscribe(*this, [this] { ShowPanel(); });
  window->FindChild("Frame/Close")->Get<Button>()->Clicked().Subscribe(*this, [this] { Close(); });
  AddPage("基本項目", DebugPages::AddBasics);
  AddPage("テストプレイ", DebugPages::AddTestPlay);
  AddPage("ログ", DebugPages::AddLogs);
  AddPage("データ管理", DebugPages::AddData);
  AddPage("その他", DebugPages::AddOthers);
}

// Its rows are made when it is first looked at: some of them need the tables.
void DebugPanel::AddPage(std::string_view title, void (*fill)(DebugPage& page)) {
  Ref tab = Layouts::Create("Skin/Tab", tabs.Get())->Get<Toggle>();
  tab->Host().GetBelow<Text>(InactiveToo)->SetText(std::string(title));
  Ref<Object> shown = Layouts::CreateFromText(pageXml, pages.Get());
  shown->SetActive(false);
  // Each tab's closure owns its `isFilled`. The first switching on finds false, sets it and fills
  // the page; later ones only show it. Switching off returns before the exchange, so it never
  // counts as a filling.
  tab->onValueChanged.Add([shown, fill, isFilled = false](bool isOn) mutable {
    shown->SetActive(isOn);
    if (!isOn || std::exchange(isFilled, true)) return;
    DebugPage page(*shown->FindChild("Column"));
    fill(page);
  });
}

void DebugPanel::ShowPanel() {
  // While the button is red a tap only releases the input, and ends the loading state if there is
  // one; it takes another tap to open the window.
  if (!InputBlocker::Instance().IsBlocking()) return SetOpen(true);
  InputBlocker::Instance().ForceRelease();
  if (SceneManager::Instance().IsLoadingScene()) SceneManager::Instance().SetIsLoadingFalse();
}

// Swaps 1 and 0. The button stays active and merely can't be seen.
void DebugPanel::ToggleHideDebugButton() { buttonLook->SetAlpha(1 - buttonLook->Alpha()); }

void DebugPanel::SetOpen(bool isOpen) {
  window->SetActive(isOpen);
  button->SetActive(!isOpen);
  // At the first opening no tab is chosen, so the first is switched on, and its handler from
  // AddPage fills the page. Later openings keep the tab chosen last.
  if (auto first = tabs->GetBelow<Toggle>(InactiveToo); isOpen && !tabs->Get<ToggleGroup>()->Active()) first->Set(true);
}

void DebugPanel::OnUpdate() {
  buttonFace->SetColor(InputBlocker::Instance().IsBlocking() ? blocked : calm);
  auto play = Live::Play::Current();
  std::string text = "Show\nDebug";
  // Counts a bar as four beats, 240 / BPM seconds. At 120 BPM that is 2 s, so 5 s gives 2.5, cut
  // to 2, plus 1: bar 3. The text starts from the usual words in every frame, so they return when
  // the live is over.
  if (auto status = LiveStagePlayStatus::Instance(); play && status && DisplayBarNumber)
    text = Format(
      "小節 {0}", static_cast<int64_t>(play->Time() * static_cast<float>(status->Chart->SongAt(play->Notes.SongIndex()).Bpm) / 240) + 1);
  buttonText->SetText(text);
}

static Task<> AppearAsync() {
  // Existing is asked first, so the wait doesn't call Instance before there is a manager; OnCreate
  // needs its camera.
  co_await WaitUntil([] { return SceneManager::Existing() && SceneManager::Instance().CurrentScene() != Scene::None; });
  DebugPanel::Instance();
}

AT_START { Forget(AppearAsync()); }

DEFINE_COMPONENT(DebugPanel)
