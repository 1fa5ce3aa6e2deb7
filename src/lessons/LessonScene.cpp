// Where one card is trained: herself at the left, and the five kinds of lessons on tabs.
#include "LessonPresenter.h"
#include "cards/CardImage.h"
#include "cards/detail/CardDetailPopup.h"
#include "cards/detail/Hooks.h"
#include "foundation/SceneBase.h"
#include "foundation/SceneManager.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/DownloadedPictures.h"

namespace Lessons {

using ovo::Idol::LessonSelectSceneLoadParameter;

// One view serves the scene for as long as it lives: each InitializeAsync replaces the card, and
// the click handlers made once in OnCreate use whichever card is there at the time.
class LessonCardView : public Component {
  COMPONENT(LessonCardView, Component)
  FIELD(cardNameText, Ref<Text>);
  FIELD(cardImage, Ref<CardImage>);
  FIELD(buttons, std::vector<Ref<Button>>);     // both open her page
  FIELD(cheering, std::vector<Ref<RawImage>>);  // the little one who tells that nothing is left to learn
  RECORD_END
public:
  Subject<int64_t> OnUpdateUserCard;
  void OnCreate() override {
    for (auto& button : buttons) button->Clicked().Subscribe(*this, [this] { ShowDetail(); });
  }
  void OnDestroy() override { OnUpdateUserCard.Complete(); }
  Task<> InitializeAsync(CardRef newCard) {
    card = newCard;
    cardNameText->SetText(card->CardMaster() ? card->CardMaster()->CardName : "");
    // Without a master the name above is emptied and the little ones keep the texture they had.
    if (auto master = card->CardMaster())
      for (auto& little : cheering) ResourceManager::Instance().LoadTexture(*little, LittleIdolPicture(master->CharacterId, "happy"));
    co_await cardImage->LoadAndRenderAsync(card->CardImageModel());
  }

private:
  void ShowDetail() {
    // Taken now, so that the popup's callback tells of the card it was opened for, not of the one
    // the view holds later.
    auto id = card->UserCardId();
    Popup::CardDetailPopup::Open(
      {{card, false}}, 0, {.OnChanged = [self = Ref<LessonCardView>(this), id](int) { self->OnUpdateUserCard.Publish(id); }});
  }
  CardRef card;
};

class LessonScene : public SceneBase {
  COMPONENT(LessonScene, SceneBase)
  FIELD(tabs, std::vector<Ref<Button>>);        // in the order of the lessons
  FIELD(lessons, std::vector<Ref<LessonPresenter>>);
  FIELD(canSpecialLessonIconObject, Ref<Object>);
  FIELD(cardView, Ref<LessonCardView>);
  RECORD_END
  std::optional<std::string> backgroundByFileName() const override { return "lesson_bg.jpg"; }

  Task<> LoadAsync() override {
    auto parameter = SceneManager::Instance().LoadParameter<LessonSelectSceneLoadParameter>();
    auto card = parameter ? ovo::UserCardModelService::GetUserCardModel(parameter->UserCardId) : nullptr;
    // The first card stands in only where no parameter came at all. A parameter whose id isn't
    // found ends in the exception below.
    if (!card && !parameter) card = FirstCard();
    if (!card) throw std::runtime_error("nobody to train");
    userCardId = card->UserCardId;
    // Tabs and lessons share one index, so there must be a tab for each lesson. The cards go in
    // before SwitchLesson, because FirstLesson asks CanTake, which answers from the models filled
    // here.
    for (size_t i = 0; i < lessons.size(); ++i) {
      lessons[i]->UpdateUserCard(card);
      lessons[i]->OnUpdateUserCard.Subscribe(*this, [this](int64_t id) { UpdateUserCard(id); });
      tabs[i]->Clicked().Subscribe(*this, [this, i] { SwitchLesson(lessons[i]->type); });
    }
    cardView->OnUpdateUserCard.Subscribe(*this, [this](int64_t id) { UpdateUserCard(id); });
    SwitchLesson(parameter && parameter->LessonType ? *parameter->LessonType : FirstLesson());
    co_await ShowCardAsync();
  }

  static Record FirstCard() {
    auto cards = ovo::UserCardModelService::GetUserCardModelList();
    return cards.empty() ? nullptr : cards.front();
  }
  // The result is dereferenced at once, so the scene must hold a presenter for every type asked
  // for, all of firstOnes included.
  LessonPresenter& Lesson(LessonType type) const { return **std::ranges::find(lessons, type, &LessonPresenter::type); }
  // If no lesson can be taken, Group is opened all the same.
  LessonType FirstLesson() const {
    auto found = std::ranges::find_if(firstOnes, [this](auto type) { return Lesson(type).CanTake(); });
    return found == std::end(firstOnes) ? LessonType::Group : *found;
  }

  void SwitchLesson(LessonType type) {
    for (auto& lesson : lessons) lesson->ResetSelectState();
    current = type;
    // Renewed at each switch, so that the back parameter names the card and the tab last open.
    SceneManager::Instance().ChangeBackParameter(std::make_shared<LessonSelectSceneLoadParameter>(userCardId, type));
    for (size_t i = 0; i < tabs.size(); ++i) tabs[i]->Select(lessons[i]->type == type);
    ShowLesson();
  }
  void ShowLesson() {
    for (auto& lesson : lessons) lesson->Hide();
    Lesson(current).Show();
  }

  // Both the lessons and the card view report here; an id other than the scene's is ignored.
  // Hidden lessons get the new record too, since the icon asks the special lesson whatever tab is
  // open.
  void UpdateUserCard(int64_t id) {
    auto card = id == userCardId ? ovo::UserCardModelService::GetUserCardModel(id) : nullptr;
    if (!card) return;
    for (auto& lesson : lessons) lesson->UpdateUserCard(card);
    ShowLesson();
    Forget(ShowCardAsync());
  }
  // No coroutine itself: the icon is set during the call, and the task handed back is the card
  // view's.
  Task<> ShowCardAsync() {
    auto card = ovo::UserCardModelService::GetUserCard(userCardId);
    canSpecialLessonIconObject->SetActive(Lesson(LessonType::Special).CanTake());
    return cardView->InitializeAsync(card);
  }

  // The order of preference: where both Special and Group can be taken, the scene opens on
  // Special.
  static constexpr LessonType firstOnes[] = {
    LessonType::Special, LessonType::Group, LessonType::Sparkle, LessonType::ItemProduce, LessonType::StarLesson};
  int64_t userCardId = 0;
  LessonType current = LessonType::Group;
};

AT_START {
  Hooks::lessonParameter = [](Card::UserCard::Record card) { return std::make_shared<LessonSelectSceneLoadParameter>(card->UserCardId); };
}

}
