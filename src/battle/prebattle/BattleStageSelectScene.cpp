/*
 * Shows the stages of the card battle in two tabs, scout areas and legends, and leads on from the
 * one that is tapped. LoadAsync asks the server for the state, and MakeItems joins the reply with
 * the area rows into one item list per tab. ShowList then displays the list that current points
 * to. A tap on a scout area opens AreaSelectPopup, while an unlocked legend goes straight to the
 * battle preparation. Toggles, lists, colours and items share the same index, so their order has
 * to agree.
 */
#include "AreaSelectPopup.h"
#include "battle/BattleLoadParameters.h"
#include "storage/crypt/Manager.h"
#include "foundation/NewReturner.h"
#include "foundation/SceneManager.h"
#include "foundation/text/Format.h"
#include "map/release/ReleaseConditions.h"
#include "net/SceneRequest.h"
#include "player/StatusViews.h"
#include "presents/campaigns/TrainingCampaign.h"
#include "storage/resources/ResourceManager.h"

namespace ovo {

struct BattleStageSelectListData : IFlexibleSizeListData {
  BattleStageSelectListData(BattleStageType type, const CardBattleAreaMaster& area)
    : StageType(type), AreaId(area.AreaId), Name(area.Name) {}
  BattleStageType StageType;
  int32_t AreaId;
  std::string Name;
  int64_t Rate = 0;                             // of rewards today, in hundredths; 0: no word about it
  int64_t WinNum = 0;                           // levels of a legend that are beaten
  // MakeItems stores -1 for a legend without progress. 0 wins therefore means open but not yet
  // beaten.
  bool IsLocked() const { return WinNum < 0; }
};

class BattleStageSelectListNode : public ScrollListNodeBase {
  COMPONENT(BattleStageSelectListNode, ScrollListNodeBase)
  FIELD(thumbnailImage, Ref<RawImage>);
  FIELD(nameText, Ref<Text>);
  FIELD(lockObject, Ref<Object>);
  FIELD(lockText, Ref<Text>);
  FIELD(balloonObject, Ref<Object>);
  FIELD(balloonText, Ref<Text>);
  RECORD_END
  void UpdateData() override {
    auto& data = *Data<BattleStageSelectListData>();
    nameText->SetText(data.Name);
    balloonObject->SetActive(data.Rate > 0);
    // The rate arrives in hundredths: 150 is told as 1.5.
    balloonText->SetText(MessageManager::GetMessage(MessageID::BattleCampaignRewardRateUp, static_cast<float>(data.Rate) / 100));
    lockObject->SetActive(data.IsLocked());
    lockText->SetText(data.IsLocked() ? WhatOpens(data.AreaId) : "");
    // The first number is the stage type plus 1. A locked legend of area 101 loads the picture
    // named battle_stage_thumbnail_02_101_dark.png before conversion.
    ResourceManager::Instance().LoadTexture(*thumbnailImage,
      Orrery::Crypt::Manager::ConvertToNewEncFileName(Format("battle_stage_thumbnail_{0:D2}_{1:D3}{2}.png",
        static_cast<int32_t>(data.StageType) + 1, data.AreaId, data.IsLocked() ? "_dark" : "")));
  }
  // Gives the release condition of the legend in words, or an empty text if the area has no such
  // row.
  static std::string WhatOpens(int32_t areaId) {
    auto condition = ReleaseConditionMaster::GetByPK(ReleaseType::LegendBoss, areaId);
    return condition ? ReleaseConditionModelCreator::Create(*condition).ConditionMessage : "";
  }
};

class BattleStageSelectScene : public SceneBase {
  COMPONENT(BattleStageSelectScene, SceneBase)
  FIELD(toggles, std::vector<Ref<Toggle>>);     // scout battles, legends
  FIELD(stageLists, std::vector<Ref<ScrollList>>);
  FIELD(stageColors, std::vector<Color>);
  FIELD(contentBackImage, Ref<Panel>);
  FIELD(charismaGauge, Ref<ovo::Component::CharismaGauge>);
  FIELD(returner, Ref<NewReturner>);
  FIELD(trainingCampaignIconList, Ref<ovo::Component::TrainingCampaignIconList>);
  RECORD_END
  using Items = std::vector<std::shared_ptr<BattleStageSelectListData>>;
  // The legends' tab index is the enum value 1, and scout battles take 0.
  static constexpr size_t Legends = static_cast<size_t>(BattleStageType::LegendBoss);

  Task<> LoadAsync() override {
    // Only LegendBoss opens the second tab; every other type, or no parameter at all, leaves the
    // first.
    if (auto parameter = SceneManager::Instance().LoadParameter<BattleStageSelectLoadParameter>())
      current = parameter->BattleStageType == BattleStageType::LegendBoss ? Legends : 0;
    auto reply = co_await Ask<NetworkModel::ResCardBattle>();
    // The items have to exist before ShowList hands them to a list, and the tap handlers look them
    // up by the index of the tapped node.
    MakeItems(reply);
    trainingCampaignIconList->Host().SetActive(!reply.trainingCampaignList.empty());
    if (!reply.trainingCampaignList.empty()) trainingCampaignIconList->MakeList(TrainingCampaignModel::ListOf(reply.trainingCampaignList));
    stageLists[0]->AddNodeTapEvent([this](int index) { Forget(AreaSelectPopup::OpenAsync(items[0][index]->AreaId)); });
    stageLists[Legends]->AddNodeTapEvent([this](int index) { MeetLegend(*items[Legends][index]); });
    ShowList();
    for (size_t i = 0; i < toggles.size(); ++i) {
      // The toggle is set silently so that the opening state does not count as a switch made by
      // the player.
      toggles[i]->SetSilently(i == current);
      toggles[i]->onValueChanged.Add(*this, [this, i](bool isOn) {
        // A change of tab also turns a toggle off. Only the one turned on may start the switch.
        if (isOn) Forget(SwitchAsync(i));
      });
    }
    returner->SetBackActionFix([] { SceneManager::Instance().LoadScene(Scene::Home); });
    charismaGauge->Initialize();
  }

  void MakeItems(const NetworkModel::ResCardBattle& reply) {
    std::vector<const CardBattleAreaMaster*> areas;
    for (auto& area : CardBattleAreaMaster::Load()) areas.push_back(&area);
    // The pointers are sorted and not the rows, so the master data keeps its order while the lists
    // run by AreaId.
    std::ranges::sort(areas, {}, &CardBattleAreaMaster::AreaId);
    for (auto area : areas)
      if (area->IsScoutBattle()) {
        // The returned pointer shares the item just stored, so setting Rate afterwards changes the
        // one in the list.
        auto item = items[0].emplace_back(std::make_shared<BattleStageSelectListData>(BattleStageType::ScoutBattle, *area));
        // The campaign rate belongs to today's area alone; the others keep 0 and show no balloon.
        if (area->IsSameDayOfWeek()) item->Rate = reply.dailyCampaignRate;
      } else if (area->IsLegendBoss()) {
        auto item = items[Legends].emplace_back(std::make_shared<BattleStageSelectListData>(BattleStageType::LegendBoss, *area));
        auto progress = reply.legendBossProgressList.find(area->AreaId);
        // No entry in the reply means locked, which is not the same as an entry with 0 wins.
        item->WinNum = progress == reply.legendBossProgressList.end() ? -1 : progress->second.wins;
      }
  }

  void ShowList() {
    contentBackImage->SetColor(stageColors[current]);
    for (size_t i = 0; i < stageLists.size(); ++i) stageLists[i]->Host().SetActive(i == current);
    stageLists[current]->MakeList(items[current]);
  }
  // Whoever turns back meanwhile sees the list of the tab that is chosen at the end.
  Task<> SwitchAsync(size_t chosen) {
    // The tab is set before the wait because backgroundByFileName reads it for the new picture.
    // ShowList reads it again after the wait, so with two quick switches both calls end on the
    // later tab.
    current = chosen;
    co_await BackgroundChanger::Instance().SetBackgroundAsync(*backgroundByFileName(), hasCover());
    ShowList();
  }

  // The next level is the one after those beaten: 3 wins lead to level 4, and a legend never
  // beaten starts at level 1. A locked legend does not react, which also keeps its -1 from
  // becoming level 0.
  static void MeetLegend(const BattleStageSelectListData& legend) {
    if (!legend.IsLocked())
      SceneManager::Instance().LoadScene(
        Scene::PreBossBattle, std::make_shared<LegendPreBossBattleLoadParameter>(legend.AreaId, static_cast<int32_t>(legend.WinNum) + 1));
  }

  // Both tabs name a picture, so SwitchAsync can dereference the result without a check.
  std::optional<std::string> backgroundByFileName() const override { return current == 0 ? "bg_001_m.jpg" : "bg_044_m.jpg"; }
  bool hasCover() const override { return true; }

  std::array<Items, 2> items;
  size_t current = 0;                           // the tab
};

}
