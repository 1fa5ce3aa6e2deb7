/*
 * Lists the idols as posters under tabs for their generations. LoadAsync fetches them, keeps those
 * that have a segment, clones a node for each and then wires the sort button and the tabs, which
 * both lead to Arrange. The nodes are made once and afterwards only moved, shown or hidden:
 * `idols` holds the current order, and `nodes` finds the view for an id. A tap passes the ids of
 * all listed idols on to the detail page, not just those of the open tab.
 */
#include "CharacterSelectScene.h"
#include "AuraLevelRewardPopup.h"
#include "CharacterDetailScene.h"
#include "cards/AuraLevelView.h"
#include "cards/sorting/CharacterSortGroup.h"
#include "foundation/SceneManager.h"
#include "storage/Hooks.h"
#include "storage/resources/ResourceManager.h"

using Character::CharacterRepository;

namespace CharacterSelect {

using Idol = std::shared_ptr<Character::IReadOnlyCharacterModel>;

// One idol, as tall as she is.
class AuraCharacterSelectNode : public Component {
  COMPONENT(AuraCharacterSelectNode, Component)
public:
  FIELD(button, Ref<Button>);
private:
  FIELD(theme, Ref<Theme>);
  FIELD(characterImage, Ref<RawImage>);
  FIELD(nameText, Ref<Text>);
  FIELD(levelView, Ref<AuraLevelView>);         // of those who have a level
  FIELD(cardsNumText, Ref<Text>);
  FIELD(userRegisteredIntimateMaxCardsNumText, Ref<Text>);
  FIELD(mailBadge, Ref<Object>);
  RECORD_END
public:
  void Initialize(Character::IReadOnlyCharacterModel& idol) {
    auto& master = *idol.Master();
    WearColorOf(idol.CharacterId, *theme);
    ResourceManager::Instance().LoadTexture(*characterImage, master.GetPosterFileName());
    nameText->SetText(master.CharacterName);
    cardsNumText->SetText(Format("{0}/{1}", idol.AcquiredCardKinds, idol.CardKinds));
    userRegisteredIntimateMaxCardsNumText->SetText(Format("{0}/{1}", idol.AchievedIntimateMaxCounts, idol.IntimateMaxCounts));
    mailBadge->SetActive(idol.NewAcquiredMails > 0);
    // Idols without an aura status hide the level view, since the clone would otherwise show what
    // the template holds.
    if (idol.HasAuraStatus()) levelView->Render(idol, master.SegmentType(), idol.IsLock);
    else levelView->Host().SetActive(false);
  }
};

class CharacterSelectScene : public SceneBase {
  COMPONENT(CharacterSelectScene, SceneBase)
  FIELD(categoryTabs, Ref<ovo::Component::ToggleGroupView>);
  FIELD(sortButton, Ref<CharacterSortButton>);
  FIELD(auraTotalLevelView, Ref<AuraLevelView>);
  FIELD(auraLevelRewardButton, Ref<Button>);
  FIELD(comicViewButton, Ref<Button>);
  FIELD(nodeBase, Ref<AuraCharacterSelectNode>);
  FIELD(list, Ref<ScrollView>);
  RECORD_END
  HelpPopupId firstViewId() const override { return HelpPopupId::HelpPopupCharacterSelect; }
  bool hasCover() const override { return true; }

  Task<> LoadAsync() override {
    // A failed fetch leaves by exception before anything is built or subscribed.
    if (!co_await CharacterRepository::Instance().FetchAsync()) throw QuietEnd();
    auto given = SceneManager::Instance().LoadParameter<CharacterSelectLoadParameter>();
    // Entered without a parameter, the scene starts on Age4. The tabs have to exist before
    // Arrange, because Category() reads them.
    categories.emplace(SegmentTabs([](auto&) { return true; }, given ? given->DefaultSegmentCategory : IdolSegmentCategoryType::Age4));
    for (auto& idol : CharacterRepository::Instance().GetAll())
      if (idol->SegmentMaster()) idols.push_back(idol);
    // Arrange and OpenDetail use SegmentMaster() unchecked and rely on the filter above. The nodes
    // must be there before the first Arrange, which looks up every idol in `nodes`.
    MakeNodes();
    sortButton->Initialize(Scene::CharacterSelect);
    sortButton->OnSorted().Subscribe(*this, [this] { Arrange(); });
    categoryTabs->Show(*categories);
    categoryTabs->OnValueChanged().Subscribe(*this, [this] {
      Arrange();
      // The way back gets the tab just chosen, in the same parameter type that LoadAsync reads for
      // its first tab.
      SceneManager::Instance().ChangeBackParameter(std::make_shared<CharacterSelectLoadParameter>(Category()));
    });
    Arrange();

    auto& store = CharacterRepository::Instance();
    auraTotalLevelView->Render(store.AuraTotalLevel, store.AuraNextTotalLevelNecessaryPoint,
      store.AuraNormalizedNextTotalLevelNecessaryPoint, IdolSegmentType::Total, false);
    auraLevelRewardButton->Clicked().Subscribe(*this, [] { Forget(AuraLevelRewardPopup::ShowAndWaitHideAsync()); });
    comicViewButton->Clicked().Subscribe(*this, [] { Hooks::openInformationPage(Hooks::InformationPage::Comic); });
  }

  void MakeNodes() {
    for (auto& idol : idols) {
      auto node = nodeBase->Host().Clone(nodeBase->Host().Parent())->Get<AuraCharacterSelectNode>();
      node->Initialize(*idol);
      node->button->Clicked().Subscribe(*this, [this, id = idol->CharacterId] { OpenDetail(id); });
      nodes[idol->CharacterId] = node;
    }
  }

  // Those of the chosen generation, as they are sorted.
  void Arrange() {
    // Sorts the member itself, so that OpenDetail later starts from the same order.
    sortButton->Sort().Apply(idols);
    for (auto& idol : idols) {
      auto& node = nodes[idol->CharacterId]->Host();
      node.SetActive(idol->SegmentMaster()->SegmentCategory == Category());
      // Each node goes to the end in turn, hidden ones too, so the siblings finish in the order of
      // `idols`: for 3, 1, 2 the last three moves leave 3, 1, 2.
      node.MoveLast();
    }
    list->SetNormalizedPosition({0, 1});
  }

  // Her page leafs through all idols, generation by generation.
  void OpenDetail(int64_t characterId) {
    // A copy is grouped by generation, because the list on screen must keep its own order.
    auto shown = idols;
    SortByKey(shown, true, [](auto& idol) { return idol->SegmentMaster()->SegmentCategory; });
    std::vector<int64_t> ids;
    for (auto& idol : shown) ids.push_back(idol->CharacterId);
    SceneManager::Instance().LoadScene(Scene::CharacterDetail, std::make_shared<CharacterDetailLoadParameter>(characterId, std::move(ids)));
  }

  IdolSegmentCategoryType Category() const { return static_cast<IdolSegmentCategoryType>(categories->SelectedValue()); }
  std::optional<RadioButtonGroupModel> categories;
  std::vector<Idol> idols;
  std::map<int32_t, Ref<AuraCharacterSelectNode>> nodes;
};

}
