/*
 * Plays the growth of the idols and of the player's total level after a live. InitializeAsync
 * makes a node for each idol and must be finished first, since the other calls read its status and
 * nodes. ShowBefore puts up the old values, FillAsync runs the gauges to the new ones, and
 * PlayTotalLevelUpAsync celebrates a higher total level. Whether a node's gauge runs through or is
 * cancelled, it ends on the same final values.
 */
#include "AuraList.h"
#include "Hooks.h"
#include "LiveResultPhase.h"
#include "cards/AuraLevelMasters.h"
#include "device/sound/SoundManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/skin/Theme.h"
#include "ui/widgets/AnimationUtility.h"

namespace AuraPhase {

class ResultAuraListNode : public Component {
  COMPONENT(ResultAuraListNode, Component)
public:
  FIELD(theme, Ref<Theme>);
  FIELD(segment, Ref<Theme>);                   // of the group to which she belongs
  FIELD(tween, Ref<FrameTween>);
  FIELD(charaImage, Ref<RawImage>);
  FIELD(leader, Ref<Object>);
  FIELD(leaderSize, Vec2);                      // of who led a group
  FIELD(auraLevel, Ref<Text>);
  FIELD(auraLevelEcho, Ref<Text>);
  FIELD(auraLevelUpIcon, Ref<Object>);
  FIELD(sparks, Ref<ParticleSystem>);
  FIELD(nextLvGauge, Ref<Object>);
  FIELD(diff, Ref<Text>);
  FIELD(atk, Ref<Text>);
  FIELD(hp, Ref<Text>);
  RECORD_END
  static constexpr float GaugeDuration = 6;     // of a whole level

  Task<> InitializeAsync(CharacterAuraStatusData data, bool isLeader, AuraCharacterImageArrangeInfo place) {
    idol = std::move(data);
    if (auto colors = CharacterData::Load()) theme->SetMain(colors->GetLiveResultAuraCharaColor(idol.CharacterId));
    leader->SetActive(isLeader);
    if (isLeader) GrowToLeader();
    auto& image = charaImage->Host();
    // Added to the position that the template gave, so a second call on the same node would shift
    // her twice.
    image.SetAnchoredPosition(image.AnchoredPosition() + Vec3(place.Position));
    image.SetScale(place.Scale);
    // Comes before the wait for the texture, so that her numbers stand while the picture loads.
    Show(idol.Before, 0);
    auto master = idol.Master();
    if (!master) co_return;
    segment->SetMain(IdolSegmentTheme::Get(master->SegmentType()));
    charaImage->SetTexture(
      co_await ResourceManager::Instance().LoadTextureAsync(CardMaster::GetStandUpIllustFileName(master->CharaNormalImageId)));
  }

  void ShowBefore() {
    auraLevelUpIcon->SetActive(false);
    auraLevelEcho->Host().SetActive(false);
    Show(idol.Before, 0);
  }

  Task<> PlayStatusAnimationAsync(CancelToken token) {
    auto row = [group = idol.Group](int level) -> std::optional<ILevelMaster> {
      auto master = AuraPersonalLevelMaster::GetByPK(level, group);
      return master ? std::optional(ILevelMaster{master->Level, master->NecessaryExp, master->AccumulateExp()}) : std::nullopt;
    };
    try {
      // Needs points won and rows for both this level and the next. Otherwise, as at the end of
      // the curve, she goes straight to her final values.
      if (idol.GetAuraPoint() > 0 && row(idol.Before.Level) && row(idol.Before.Level + 1))
        co_await ovo::Component::Animation::AnimationUtility::PlayLevelGauge(
          {.earnedExp = idol.GetAuraPoint(),
            .startLevel = idol.Before.Level,
            .startExp = idol.Before.Point,
            .masterByLevel = row,
            .onUpdate = [this](auto& progress) { SetGaugeAndDiff(progress.Rate, progress.Exp); },
            .onLevelUp = [this](int level) { PlayLevelUp(level); },
            .gaugeDuration = GaugeDuration},
          token);
    } catch (const Canceled&) {
      // A cancel makes one leap of the rise: from level 3 to 6 there is a single level up that
      // shows 6. Caught here, it does not break off the wait for the other idols.
      if (idol.After.Level > idol.Before.Level) PlayLevelUp(idol.After.Level);
    }
    // Reached with or without a gauge run. Only here do the bonuses change to their new values.
    Show(idol.After, idol.GetAuraPoint());
  }

  bool IsEarnedExp() const { return idol.GetAuraPoint() > 0; }

private:
  void GrowToLeader() {
    // The ratio needs the old width, so it comes before the resizing: 240 over 200 makes the
    // figure 1.2 times as large. Afterwards it would come out as 1.
    charaImage->Host().Parent()->SetScale(leaderSize.x / Host().Size().x);
    Host().SetSizeDelta(leaderSize);
  }
  void Show(const CharacterAuraStatusData::Status& status, int32_t earned) {
    auraLevel->SetText(std::to_string(status.Level));
    SetGaugeAndDiff(AuraPersonalLevelMaster::GetRateForNextLevel(status.Level, status.Point, idol.Group), earned);
    for (auto [text, bonus] : {std::pair{atk, status.BonusAtk}, {hp, status.BonusHp}}) {
      text->SetText(Format("{0}%", bonus));
      text->Host().Parent()->SetActive(bonus > 0);
    }
  }
  // Only a full level looks full.
  void SetGaugeAndDiff(float rate, int32_t earned) {
    // A rate of 0.5 ends at 0.49 and one of 0.999 at about 0.979, so the step to full can be seen.
    nextLvGauge->SetAnchors({0, 0}, {std::clamp(rate, 0.f, 1.f) * (rate >= 1 ? 1 : 0.98f), 1});
    diff->SetText(Format("+{0}", earned));
  }
  void PlayLevelUp(int level) {
    PlaySE(CueName::GaugeMax);
    auraLevel->SetText(std::to_string(level));
    auraLevelEcho->SetText(std::to_string(level));
    auraLevelEcho->Host().SetActive(true);
    // Scale and alpha go back to their start, because each level up uses the same echo again.
    auraLevelEcho->Host().SetScale(1);
    auraLevelEcho->SetAlpha(0.9f);
    Tween::Scale(auraLevelEcho->Host(), 2.6f, 0.6f);
    Tween::Alpha(*auraLevelEcho, 0, 0.6f);
    auraLevelUpIcon->SetActive(true);
    auraLevelUpIcon->SetScale(0.3f);
    Tween::Scale(*auraLevelUpIcon, 1, 0.4f).SetEase(Ease::OutBack);
    sparks->Play();
    // She jumps for joy.
    auto& figure = *charaImage->Host().Parent();
    // A jump still under way is finished before the ground is read. Otherwise a quick second level
    // up would take her height in the air for the ground and leave her there.
    Tween::CompleteAll(figure);
    auto ground = Vec2(figure.AnchoredPosition());
    Tween::Sequence()
      .SetTarget(figure)
      .Append(Tween::Anchored(figure, ground + Vec2{0, 16}, 0.13f).SetEase(Ease::OutQuad))
      .Append(Tween::Anchored(figure, ground, 0.16f).SetEase(Ease::InQuad))
      .SetLoops(2);
  }
  CharacterAuraStatusData idol;
};

}

Task<> ResultAuraList::InitializeAsync(AuraStatusData newStatus) {
  status = std::move(newStatus);
  auto places = co_await AuraStatusUseCase::GetFacePositionAsync();
  for (auto& idol : status->CharacterList) {
    auto node = Layouts::Create<AuraPhase::ResultAuraListNode>("Result/AuraIdol", content.Get());
    // The start frames run 6, 7, 8 and so on, so the idols come in one after the other.
    node->tween->SetStartFrame(6 + static_cast<int>(nodes.size()));
    nodes.push_back(node);
    auto place = places.find(idol.CharacterId);
    co_await node->InitializeAsync(
      idol, status->IsLeader(idol.CharacterId), place == places.end() ? AuraCharacterImageArrangeInfo() : place->second);
  }
  FitOnScreen();
  // Without the hook there is nothing to open, so the button is hidden.
  rewardButton->Host().SetActive(static_cast<bool>(Hooks::showAuraLevelRewards));
  rewardButton->Clicked().Subscribe(*this, [] { Forget(Hooks::showAuraLevelRewards()); });
}

// More than one unit may have been on the stage.
void ResultAuraList::FitOnScreen() {
  float wide = 0;
  for (auto& node : nodes) wide += node->Host().Size().x + content->Get<HorizontalLayout>()->spacing;
  // Four idols 200 wide with a spacing of 20 count as 880; on 660 they shrink to 0.75. A row that
  // fits is not enlarged, and the lower bound of 1 keeps an empty list from dividing by zero.
  content->SetScale(std::min(1.f, content->Size().x / std::max(wide, 1.f)));
}

void ResultAuraList::ShowTotal(const AuraStatusData::Total& total) {
  auraTotalLevelView->Render(total.Level, total.NecessaryExp(), total.NextLevel(), IdolSegmentType::Total, false);
}

void ResultAuraList::ShowBefore(CancelToken entry) {
  auraTotalLevelUp->Host().SetActive(false);
  for (auto& node : nodes) node->ShowBefore();
  ShowTotal(status->Before);
  Forget(PlayEntrySoundsAsync(std::move(entry)));
}

Task<> ResultAuraList::PlayEntrySoundsAsync(CancelToken token) {
  co_await ResultParts::WaitAsync(0.2f, token);
  for (size_t i = 0; i < nodes.size() && !token.IsCanceled(); ++i) {
    PlaySE(SE::Flick);
    co_await ResultParts::WaitAsync(0.01f, token);
  }
}

Task<> ResultAuraList::FillAsync(CancelToken token) {
  std::vector<Task<>> playing;
  for (auto& node : nodes) playing.push_back(node->PlayStatusAnimationAsync(token));
  // One sound serves all gauges, and there is none if the token is already cancelled or nobody has
  // won points.
  if (!token.IsCanceled() && std::ranges::any_of(nodes, [](auto& node) { return node->IsEarnedExp(); }))
    SoundManager::Instance().PlaySE(CueName::GaugeUp, {.startTime = 0.2f});
  co_await WhenAll(std::move(playing));
  ShowTotal(status->After);
  co_await ResultParts::WaitAsync(0.2f, token);
}

Task<> ResultAuraList::PlayTotalLevelUpAsync() {
  // There is no token here: once begun, the animation takes its full 1.45 seconds.
  if (status->Before.Level >= status->After.Level) co_return;
  PlaySE(SE::AuraLevelUp);
  auto& letters = auraTotalLevelUp->Host();
  letters.SetActive(true);
  letters.SetScale(0.2f);
  auraTotalLevelUp->SetAlpha(1);
  sparks->Play();
  co_await Tween::Scale(letters, 1, 0.45f).SetEase(Ease::OutBack);
  co_await Delay(0.7);
  // Not awaited, as it runs beside the fade, which takes just as long.
  Tween::Scale(letters, 1.3f, 0.3f);
  co_await Tween::Alpha(*auraTotalLevelUp, 0, 0.3f);
  letters.SetActive(false);
}

DEFINE_COMPONENT(ResultAuraList)
