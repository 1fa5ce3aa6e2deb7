/*
 * Shows the songs of a medley as a row of nodes and plays either the medley's music or the one
 * song being listened to. Initialize clones the nodes once and must run first; after that
 * UpdateInfo only fills, shows or hides them.
 */
#include "MedleyChartList.h"
#include "device/sound/SoundManager.h"
#include "engine/anim/Tween.h"
#include "foundation/Sounds.h"
#include "storage/resources/ResourceManager.h"

// ---- a song

void MedleyChartInfoNode::SetData(const MedleyElementModel& newElement) {
  element = newElement;
  ResourceManager::Instance().LoadTexture(*jacket, element.JacketName);
  songName->SetText(element.MusicName);
  levelText->SetText(std::to_string(element.Level));
  orderText->SetText(std::to_string(Index + 1));
}

void MedleyChartInfoNode::PlayInAnimation() {
  Tween::KillAll(*face);
  face->SetAnchoredPosition(Vec2{0, -500});
  face->SetRotation(-8);
  // Each node starts 0.15 seconds after the one before it: index 0 at once, index 2 after 0.3
  // seconds. The sound waits just as long.
  float delay = AnimationInterval * static_cast<float>(Index);
  Tween::Rotation(*face, {}, 0.4f).SetEase(Ease::OutBack).SetDelay(delay);
  Tween::Anchored(*face, {}, 0.4f).SetEase(Ease::OutBack).SetDelay(delay);
  Tween::Sequence().Wait(delay).Append([] { PlaySE(SE::Flick); }).SetTarget(*face);
}

void MedleyChartInfoNode::PlayLevelTextAnimation() {
  auto& host = levelText->Host();
  Tween::KillAll(host);
  host.SetScale(1.5f);
  Tween::Scale(host, 1, 0.3f).SetEase(Ease::OutBack);
}

void MedleyChartInfoNode::Listen() const {
  SoundManager::Instance().PlayBGM(element.BgmName, {.loop = true, .startTime = element.MusicStartTime});
}

// ---- all of them

void MedleyChartListView::Initialize(std::string newMedleyBgmName, size_t nodeNum) {
  medleyBgmName = std::move(newMedleyBgmName);
  for (size_t i = 0; i < nodeNum; ++i) {
    auto node = nodeBase->Host().Clone(nodeBase->Host().Parent())->Get<MedleyChartInfoNode>();
    node->Index = static_cast<int>(i);
    if (auto button = node->ListenButton()) button->onValueChanged.Add(*this, [this, node = Ref(node)](bool isOn) { Listen(*node, isOn); });
    nodes.emplace_back(node);
  }
  nodeBase->Host().SetActive(false);
  for (auto& node : nodes) node->Host().SetActive(false);
}

void MedleyChartListView::Listen(MedleyChartInfoNode& node, bool isOn) {
  if (!isOn) return PlayMedleyBGM();
  // Switched off silently, as an off event would come back here and start the medley's music over
  // the chosen song.
  for (auto& other : nodes)
    if (other.Get() != &node) other->ListenButton()->SetSilently(false);
  node.Listen();
}

void MedleyChartListView::PlayMedleyBGM() const { SoundManager::Instance().PlayBGM(medleyBgmName); }

void MedleyChartListView::UpdateInfo(const std::vector<MedleyElementModel>& elements, bool isChangeDifficultyOnly) {
  for (size_t i = 0; i < nodes.size(); ++i) {
    auto& node = *nodes[i];
    node.Host().SetActive(i < elements.size());
    // Nodes beyond the list stay hidden, and songs beyond the nodes are not shown.
    if (i >= elements.size()) continue;
    node.SetData(elements[i]);
    node.PlayLevelTextAnimation();
    // Another difficulty keeps the same songs, so the nodes do not come in again and whatever is
    // being listened to plays on.
    if (isChangeDifficultyOnly) continue;
    node.PlayInAnimation();
    if (auto button = node.ListenButton()) button->SetSilently(false);
  }
  if (!isChangeDifficultyOnly) PlayMedleyBGM();
}

DEFINE_COMPONENT(MedleyChartInfoNode)
DEFINE_COMPONENT(MedleyChartListView)
