// Whom to train: all cards, or those that a kind of lesson would still bring on.
#include "CardViews.h"
#include "LessonPresenter.h"
#include "cards/detail/CardDetailPopup.h"
#include "foundation/SceneBase.h"
#include "foundation/SceneManager.h"
#include "idols/StorageViews.h"
#include "player/Hooks.h"
#include "storage/SaveManager.h"

namespace ovo::Idol {

// Who is selected first.
struct IdolSelectSceneLoadParameter : ISceneLoadParameter {
  LOAD_PARAMETER(IdolSelectSceneLoadParameter, ISceneLoadParameter)
  FIELD(UserCardId, int64_t) = 0;
  RECORD_END
  IdolSelectSceneLoadParameter() = default;
  // MoveLessonSelectScene stores one of these as the back parameter, so that the same card is
  // selected on return.
  explicit IdolSelectSceneLoadParameter(int64_t userCardId) : UserCardId(userCardId) {}
};

}

namespace ovo {

// Passes cards that the lesson would still bring on; the player's choice is kept.
class CardLessonFilterModel {
public:
  CardLessonFilterModel() : current(SaveManager::GetInt(SaveKey::IdolSelectLessonFilter, 0)) {
    // The saved number may not fit the labels. With six of them 0 to 5 are kept, and anything else
    // falls back to 0, which shows all cards.
    if (current < 0 || current > std::ssize(labels) - 1) current = 0;
  }
  void UpdateToNextFilterType() {
    // Goes round: after index 5 comes 0 again, the choice without a filter.
    current = (current + 1) % static_cast<int32_t>(std::ssize(labels));
    SaveManager::SetInt(SaveKey::IdolSelectLessonFilter, current);
  }
  MessageID Label() const { return labels[current]; }
  std::optional<LessonType> CurrentLessonType() const {
    // Index 0 stands for no filter, and each further index is the value of a LessonType plus one.
    // So index 1 gives the type with value 0, and the labels must stay in the order of the enum.
    return current ? std::optional(static_cast<LessonType>(current - 1)) : std::nullopt;
  }
  bool CanDisplay(const Card::UserCard& card) const {
    auto type = CurrentLessonType();
    if (!type) return true;
    auto star = card.PotentialModel().StarRarityPotential();
    switch (*type) {
      case LessonType::Group: return !card.IsLevelMax();
      case LessonType::Special: return EvolutionMaster::CanEvolveCard(static_cast<int32_t>(card.UserCardModel().CardId));
      case LessonType::Sparkle: return !card.SparkleModel().IsCountMax();
      case LessonType::ItemProduce:
        // all_of is true for an empty list, so a card without such gauges is left out just like
        // one whose gauges are all full.
        return !std::ranges::all_of(card.PotentialModel().ItemProducePotentialList(), &Idol::PotentialGaugeModel::IsMaxCurrentPotential);
      // A card without a star potential fails at the first test, which also keeps the second from
      // reading through nothing.
      case LessonType::StarLesson: return star && !star->IsMaxCurrentPotential();
    }
    return true;
  }

private:
  static constexpr MessageID labels[] = {MessageID::AllCards, MessageID::CanGroupLesson, MessageID::CanSpecialLesson,
    MessageID::CanIdolSparkleLesson, MessageID::CanItemProduce, MessageID::CanStarLesson};
  int32_t current;
};

}

namespace Lessons {

using ovo::Idol::IdolSelectSceneLoadParameter, ovo::Idol::LessonSelectSceneLoadParameter;

// Keeps one selection across the list, the detail view and the decide button. The lesson filter
// narrows all cards to those handed to the list, PickUp finds the selected card again among the
// displayed ones, and Select brings the marks, the id and the views into line.
class IdolSelectScene : public SceneBase {
  COMPONENT(IdolSelectScene, SceneBase)
  FIELD(cards, Ref<CardIconList>);
  FIELD(detail, Ref<ovo::Idol::SelectedUserCardStatusView>);
  FIELD(dormitoryStatusView, Ref<ovo::DormitoryStatusView>);
  FIELD(lessonFilterButton, Ref<Button>);       // on to the next kind
  FIELD(lessonFilterText, Ref<Text>);
  FIELD(decideButton, Ref<Button>);
  RECORD_END
  std::optional<std::string> backgroundByFileName() const override { return "lesson_bg.jpg"; }
  HelpPopupId firstViewId() const override { return HelpPopupId::HelpPopupIdolSelect; }

  Task<> LoadAsync() override {
    // Without a parameter selectedId stays 0, and PickUp falls back to the first displayed card
    // unless a card with that id is found.
    if (auto last = SceneManager::Instance().LoadParameter<IdolSelectSceneLoadParameter>()) selectedId = last->UserCardId;
    all = CardIconListData::OfAllCards();
    cards->SetUp(SortFilterSlotSaveKey::IdolSelect);
    // Subscribed before the first MakeList at the end of this method, so that a change reported
    // while the list is made isn't missed.
    cards->sortFilter->OnFilterChanged().Subscribe(*this, [this] { PickUp(); });
    cards->OnTapped().Subscribe(*this, [this](CardIconListData* item) {
      // The first tap selects a card, and a tap on the card already selected goes on like the
      // decide button.
      if (item->IsSelected) MoveLessonSelectScene();
      else Select(item);
    });
    cards->OnLongTapped().Subscribe(*this, [this](int index) {
      Popup::CardDetailPopup::Open(*cards, index, {.OnChanged = [this](int changed) {
        // The popup reports a position in the displayed list. The detail view shows just the
        // selected card, so a change to another one needs no new rendering there.
        if (auto& item = cards->Displayed()[changed]; item->IsSelected) Select(item.get());
      }});
    });
    detail->OnChanged.Subscribe(*this, [this] { cards->UpdateAllNode(); });
    lessonFilterButton->Clicked().Subscribe(*this, [this] {
      lessonFilter.UpdateToNextFilterType();
      MakeList();
    });
    decideButton->Clicked().Subscribe(*this, [this] { MoveLessonSelectScene(); });
    dormitoryStatusView->OnClickExtendButton().Subscribe(
      *this, [] { Forget(Hooks::openShop(RewardType::Item, static_cast<int64_t>(ItemID::CardExtension))); });
    dormitoryStatusView->Render({});
    MakeList();
    return {};
  }

  void MakeList() {
    lessonFilterText->SetText(MessageManager::GetMessage(lessonFilter.Label()));
    // Copies the pointers and not the items. Marks that Select sets through the full list are
    // therefore seen in the filtered one too.
    CardIconListData::Items fitting;
    std::ranges::copy_if(
      all, std::back_inserter(fitting), [this](auto& item) { return lessonFilter.CanDisplay(*item->UserCardData.UserCard); });
    cards->MakeList(std::move(fitting), all);
  }
  // Whoever was selected stays so while she is displayed; else the first one is.
  void PickUp() {
    auto& displayed = cards->Displayed();
    auto found = std::ranges::find(displayed, selectedId, [](auto& item) { return item->UserCardData.UserCard->UserCardId(); });
    // Calls the base class's MakeList by name, not the CardIconList version that takes two lists,
    // and passes the position of the selected card along with the same items.
    if (found != displayed.end()) cards->GridScrollList::MakeList(displayed, static_cast<int>(found - displayed.begin()));
    else found = displayed.begin();
    // In an empty list found is the end and must not be dereferenced, so nothing is selected
    // instead.
    Select(displayed.empty() ? nullptr : found->get());
  }
  void Select(CardIconListData* item) {
    // Goes through all cards and not just the displayed ones, so that a card hidden by the filter
    // loses its mark as well. A null item matches none and clears every mark.
    for (auto& other : all) other->IsSelected = other.get() == item;
    selectedId = item ? item->UserCardData.UserCard->UserCardId() : 0;
    detail->Render(item ? item->UserCardData.UserCard : nullptr);
    decideButton->SetInteractable(item);
    cards->UpdateAllNode();
  }

  void MoveLessonSelectScene() {
    // Stores the present selection, not the one this scene was opened with, as what the scene gets
    // on the way back.
    SceneManager::Instance().ChangeBackParameter(std::make_shared<IdolSelectSceneLoadParameter>(selectedId));
    SceneManager::Instance().LoadScene(
      Scene::LessonSelect, std::make_shared<LessonSelectSceneLoadParameter>(selectedId, lessonFilter.CurrentLessonType()));
  }

  // The full set, loaded once. Each change of the lesson filter picks from it anew, so cards that
  // one filter hid can come back with the next.
  CardIconListData::Items all;
  ovo::CardLessonFilterModel lessonFilter;
  int64_t selectedId = 0;
};

}
