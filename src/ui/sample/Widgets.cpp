#include "Widgets.h"
#include "foundation/Utility.h"
#include "ui/skin/Icon.h"
#include "ui/skin/Toast.h"
#include "ui/widgets/Ticker.h"
#include "ui/widgets/TouchSwipeEffect.h"
#include "ui/widgets/TweenExtension.h"

// ---- the column

void SampleWidgets::OnStart() {
  std::vector<TabListMenuDataRef> items;
  for (size_t i = 0; i < pages.size(); ++i) items.push_back(std::make_shared<TabListMenuData>());
  Forget(menu->Initialize({items}, this, 0));
  menu->Nodes.back()->UpdateNotify(true);
  Layouts::Create<TouchSwipeEffect>("TouchSwipeEffect", &Host())->Show();
}

void SampleWidgets::Activate(TabListMenuNode& node) {
  menu->OnPickup(node);
  for (int i = 0; i < static_cast<int>(pages.size()); ++i) pages[i]->SetActive(i == node.Index);
}

// ---- pages

void SampleTouches::OnStart() {
  field->Clicked().Subscribe(*this, [this] {
    star->SetWorldPosition(field->PressedPosition);
    star->SetScale(0.4f);
    Tween::Scale(*star, 1, 0.35f).SetEase(Ease::OutBack);
  });
  for (auto toggle : lights->GetAllBelow<Toggle>())
    toggle->onValueChanged.Add(*this, [this](bool isOn) {
      auto name = ToggleGroupExtension::GetActiveText(*lights);
      if (isOn && name) chosen->SetText(name->GetText() + "のライトがついた！");
    });
  hold->OnDown.Add(*this, [this] { holdLabel->SetText("ラララ～♪"); });
  hold->OnUp.Add(*this, [this] { holdLabel->SetText("おしている間だけ歌う"); });
  constexpr const char* things[]{"home", "clover", "star", "flag", "heart", "note", "gift"};
  for (size_t row = 0; row < rows.size(); ++row)
    for (size_t i = 0; i < 24; ++i) {
      auto thing = Layouts::Create<Icon>("Sample/Thing", rows[row].Get());
      thing->SetName(things[(i * 3 + row) % std::size(things)]);
      thing->Host().SetSize({rows[row]->Size().y, rows[row]->Size().y});
    }
}

void SampleTexts::OnEnable() { showing = ShowAsync(); }

Task<> SampleTexts::ShowAsync() {
  co_await NextFrame();                      // the texts below are shown just now
  title->SetText(std::string("きらきらデイズ ～あしたの空へ届くまで歌いつづけるよ～"));
  bar->UpdateText("イベント「はるかぜフェスタ」は残り{0}時間{1}分{2}秒！　みんなで盛りあがろう",
    Orrery::Common::Utility::GetUnixTime() + 7384, MessageBar::Config{});
  paragraph->SetText(
    "「ねえ、今日のレッスン、すごく楽しかったね！」そう言って笑う彼女は、まるでスポットライトの中にいるみたいだった。NEXT LIVE は12月24日（木）、星見ホールで。");
  constexpr ImageString::Type types[]{ImageString::Type::LiveStageScore48, ImageString::Type::LiveResultRankingScore,
    ImageString::Type::LiveStageScoreBlue, ImageString::Type::MyPageLevel};
  for (size_t i = 0; i < digits.size(); ++i) {
    digits[i]->Initialize(types[i % std::size(types)]);
    digits[i]->StartNumberAnimation(45, 0, i == 3 ? 128 : 1234567 / static_cast<int>(i + 1));
  }
  timer->StartTimer(Orrery::Common::Utility::GetUnixTime() + 754);
}

void SampleMotions::OnStart() {
  again->Clicked().Subscribe(*this, [this] {
    for (auto tween : cards->GetAllBelow<FrameTween>(InactiveToo)) tween->Initialize();
    cards->Show();
    filling = FillAsync();
  });
  back->Clicked().Subscribe(*this, [this] { cards->Hide(); });
  cards->Show();
  filling = FillAsync();
}

Task<> SampleMotions::FillAsync() {
  static const ILevelMaster rows[]{{8, 100, 100}, {9, 120, 220}, {10, 140, 360}};
  level->SetText("7");
  auto row = [](int number) { return number >= 8 && number <= 10 ? &rows[number - 8] : nullptr; };
  co_await ovo::Component::Animation::AnimationUtility::PlayLevelGaugeAnimation(
    250, 7, 30, row, [this](auto& progress) { gauge->Set(progress.Rate * gauge->Maximum()); },
    [this](int number) { level->SetText(std::to_string(number)); }, 0.8f);
}

static Task<> ShowBanner(int number) {
  auto banner = co_await ClearMessage::CreateInstanceAsync(static_cast<ClearMessageType>(number));
  co_await banner->ShowAsync(2, true);
}

void SampleNews::OnStart() {
  ticker->Clicked().Subscribe(*this, [] {
    Ticker::ShowMessage("新しい衣装「ほしぞらドレス」がショップに並びました！");
    Ticker::ShowMessage("明日の午前5時からメンテナンスを行います。");
  });
  banner->Clicked().Subscribe(*this, [this] { Forget(ShowBanner(shown++ % 9)); });
  menuButton->Clicked().Subscribe(*this, [this] { slideMenu->Show(); });
  warn->Clicked().Subscribe(*this, [this] { alert->Show(std::string("いまはこのボタンを押せません"), warn->Host()); });
  cover->Initialize([] { return false; }, [this] { Forget(cover->PlayUnlockedAnimation(true)); });
}

Task<> SamplePages::loadAsync() {
  constexpr struct {
    const char *icon, *title, *text;
  } contents[]{{"microphone", "うたう", "好きな曲でライブをはじめよう"}, {"dress", "きがえる", "衣装は一着ごとに思い出がある"},
    {"book", "よむ", "みんなの物語は今日もつづく"}, {"gift", "おくる", "ありがとうを形にして"}};
  auto& content = contents[currentIndex];
  co_await Delay(0.1);
  icon->Get<Icon>()->SetName(content.icon);
  title->SetText(content.title);
  text->SetText(content.text);
}
