// The way into the stories: a tab for each category, a button for each of its top layers, and episodes by idol.
#include "EpisodeInterruptionPopup.h"
#include "EpisodeTopModel.h"
#include "cards/lists/CharacterSelectPopup.h"
#include "device/analytics/AttributionUseCase.h"
#include "device/information/ImagePagePopup.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "map/Hooks.h"
#include "net/SceneRequest.h"
#include "storage/resources/ResourceManager.h"
#include "story/data/ScenarioRequests.h"
#include "ui/popups/PopupCreator.h"
#include "ui/widgets/SelectionTabs.h"

namespace ovo::Episode {

using namespace Component::Animation::Tweener;

// A badge that is new shakes from time to time, until the next one is shown.
class NewMark : public Engine::Component {
  COMPONENT(NewMark, Component)
  RECORD_END
public:
  // The old shake is cancelled and its source replaced, so that the next one gets a token that is
  // not cancelled already.
  void Show(bool isNew) {
    shaking.Cancel();
    shaking = {};
    Host().SetActive(isNew);
    if (isNew)
      TweenerShakeAnimator::PlayAnimationAsync(Host(), TweenerShakeAnimationModelPreset::BalloonShakeAnimationModel, shaking.Token());
  }
  void OnDestroy() override { shaking.Cancel(); }

private:
  CancelSource shaking;
};

// One look of a tab; it has one for when it is chosen.
class EpisodeCategoryView : public Engine::Component {
  COMPONENT(EpisodeCategoryView, Component)
  FIELD(categoryNameText, Ref<Text>);
  FIELD(readNumText, Ref<Text>);
  FIELD(totalNumText, Ref<Text>);
  FIELD(newBadge, Ref<NewMark>);
  RECORD_END
public:
  void Render(const EpisodeCategoryModel& model) {
    categoryNameText->SetText(EpisodeCategoryExtension::GetName(model.EpisodeCategory));
    readNumText->SetText(std::to_string(model.EpisodesReadNum));
    totalNumText->SetText(std::to_string(model.EpisodesTotalNum));
    newBadge->Show(model.IsExistNewEpisode());
  }
};

class EpisodeSubCategoryButtonView : public Engine::Component {
  COMPONENT(EpisodeSubCategoryButtonView, Component)
  FIELD(picture, Ref<RawImage>);
public:
  FIELD(button, Ref<Button>);
private:
  FIELD(numText, Ref<Text>);
  FIELD(newBadge, Ref<NewMark>);
  FIELD(lockMask, Ref<Object>);
  RECORD_END
public:
  void Initialize(const EpisodeSubCategoryModel& model) {
    ResourceManager::Instance().LoadTexture(model.ButtonImageFileName, [shown = picture](const TextureRef& texture) {
      // The picture may arrive after the button is gone, hence the captured reference and this
      // check.
      if (!shown) return;
      // The dummy picture is fitted in whole, while a real one covers the button. Either keeps its
      // own proportions: 300 by 200 gives 1.5, where whole numbers would give 1.
      bool isMissing = texture == ResourceManager::Instance().DummySprite()->texture;
      auto& shape = *shown->Get<KeepAspect>();
      shape.ratio = static_cast<float>(texture->Width()) / static_cast<float>(texture->Height());
      shape.mode = isMissing ? AspectMode::FitInParent : AspectMode::CoverParent;
      shown->SetTexture(texture);
      shown->Host().SetActive(true);
    });
    numText->SetText(Format("{0} / {1}", model.EpisodesReadNum, model.EpisodesTotalNum));
    // A closed layer shows its mask but no badge, even if it holds unread episodes.
    newBadge->Show(model.IsExistNewEpisode() && model.IsOpened);
    lockMask->SetActive(!model.IsOpened);
  }
};

// The buttons of one category.
class EpisodeSubCategoryView : public Engine::Component {
  COMPONENT(EpisodeSubCategoryView, Component)
public:
  FIELD(group, Ref<CanvasGroup>);
private:
  FIELD(buttons, std::vector<Ref<EpisodeSubCategoryButtonView>>);
  RECORD_END
public:
  Subject<EpisodeSubCategoryModel> OnTappedSubCategoryButton;

  // The buttons are a fixed set from the layout: with 6 buttons and 4 layers the last 2 are
  // hidden. Meant to be called once for a view, since each call subscribes to the clicks again.
  void Initialize(const EpisodeCategoryModel& model) {
    for (size_t i = 0; i < buttons.size(); ++i) {
      bool isUsed = i < model.EpisodeSubCategoryModelList.size();
      buttons[i]->Host().SetActive(isUsed);
      if (!isUsed) continue;
      auto& layer = model.EpisodeSubCategoryModelList[i];
      buttons[i]->Initialize(layer);
      // The layer is captured as a copy, so the handler does not hang on the model's list; the
      // position is kept for the analytics code.
      buttons[i]->button->Clicked().Subscribe(*this, [this, i, layer] {
        AttributionUseCase::SendEpisode(CodeOf(layer.EpisodeCategory, i));
        OnTappedSubCategoryButton.Publish(layer);
      });
    }
  }
  // Brings the alpha back to 1, because SelectCategoryAsync fades the group to 0 before hiding it.
  void SetActive(bool isActive) {
    Host().SetActive(isActive);
    if (isActive) group->SetAlpha(1);
  }
  void OnDestroy() override { OnTappedSubCategoryButton.Complete(); }

private:
  // The code goes by the button's position, not by the layer's id: the first of Sub gives
  // "TapAura". A fifth button, or a category other than Main and Sub, gives an empty code.
  static std::string_view CodeOf(EpisodeCategory category, size_t index) {
    static constexpr std::string_view main[] = {"", "TapAge2", "", "TapAge4"},
                                      sub[] = {"TapAura", "TapBirthday", "TapFriendship", "TapOther"};
    if (index >= std::size(main)) return "";
    return category == EpisodeCategory::Main ? main[index] : category == EpisodeCategory::Sub ? sub[index] : "";
  }
};

// A category's number ties the parts together: it indexes the tabs, the model's Categories and
// subCategoryViews, so their order in the layout must be that of the enumeration. LoadAsync fills
// the model before it subscribes the handlers, which use it unchecked.
class EpisodeTopScene : public SceneBase {
  COMPONENT(EpisodeTopScene, SceneBase)
  FIELD(categoryTabs, Ref<SingleSelectableTabList>);
  FIELD(categoryViews, std::vector<Ref<EpisodeCategoryView>>);                   // two for each category: chosen or not
  FIELD(subCategoryViews, std::vector<Ref<EpisodeSubCategoryView>>);             // one for each
  FIELD(campaignMissionButton, Ref<ovo::Component::CampaignMissionButton>);
  FIELD(searchButton, Ref<Button>);
  FIELD(interruptButton, Ref<Button>);
  RECORD_END

protected:
  HelpPopupId firstViewId() const override { return HelpPopupId::HelpPopupEpisodeTop; }

  Task<> LoadAsync() override {
    if (!co_await SyncScenarioUseCase::SyncScenarioAsync()) throw Orrery::Network::CompleteException();
    auto reply = co_await Network::ScenarioNetworkService::ConnectMainAsync();
    if (!reply) throw Orrery::Network::CompleteException();
    model.emplace(*reply);

    campaignMissionButton->Initialize(model->ChallengeCampaignInfo);
    interruptButton->SetInteractable(EpisodeTopModel::IsExistsBookmark());
    // Views 0 and 1 get category 0, views 2 and 3 category 1. With more pairs than categories,
    // at() throws and the load fails.
    for (size_t i = 0; i < categoryViews.size(); ++i) categoryViews[i]->Render(model->Categories.at(i / 2));
    for (size_t i = 0; i < subCategoryViews.size(); ++i) {
      auto& view = *subCategoryViews[i];
      view.SetActive(false);
      view.Initialize(model->Categories.at(i));
      view.OnTappedSubCategoryButton.Subscribe(*this, [this](auto& layer) { Tap(layer); });
    }
    categoryTabs->OnClickedTab().Subscribe(*this, [this](int index) {
      static constexpr std::string_view codes[] = {"", "TapSub", "TapEvent"};
      AttributionUseCase::SendEpisode(codes[index]);
      Forget(SelectCategoryAsync(static_cast<EpisodeCategory>(index)));
    });
    searchButton->Clicked().Subscribe(*this, [this] { Forget(SearchCharacterAsync()); });
    interruptButton->Clicked().Subscribe(*this, [this] { Forget(ShowInterruptionPopupAsync()); });
    // Without a parameter the default stays, whose type None leads to the Main category.
    if (auto given = SceneManager::Instance().LoadParameter<EpisodeTopSceneLoadParameter>()) parameter = *given;
  }

  void OnEntered() override { Forget(EnterAsync()); }

private:
  // The idol search has no tab of its own: coming back from an idol's episodes selects Main and
  // opens the search again. Otherwise the reminder may follow, but only after the wait for the
  // first-view pages, so that the two do not overlap.
  Task<> EnterAsync() {
    co_await SelectCategoryAsync(parameter.FirstSelectCategory());
    if (parameter.SceneType == EpisodeSceneType::Character) co_await SearchCharacterAsync();
    else if (model->IsForceInterruptionPopup) {
      co_await ImagePagePopupUseCase::WaitForFirstViewAsync();
      co_await ShowInterruptionPopupAsync();
    }
  }

  Task<> SelectCategoryAsync(EpisodeCategory category) {
    // Lives to the end of the coroutine, over both waits, so that a second tap does not start
    // another change in the middle of this one.
    InputBlock block;
    auto before = std::exchange(model->SelectedCategory, category);
    categoryTabs->Select(static_cast<int>(category));
    // On entry there is no category before, and a tap on the present tab leaves it the same; in
    // neither case is anything faded out.
    if (before && *before != category) {
      auto& old = *subCategoryViews.at(static_cast<size_t>(*before));
      co_await Tween::Alpha(*old.group, 0, 0.12f);
      old.SetActive(false);
    }
    subCategoryViews.at(static_cast<size_t>(category))->SetActive(true);         // glides in
    co_await Delay(0.2f);
  }

  void Tap(const EpisodeSubCategoryModel& layer) {
    if (layer.IsOpened) return Open({layer.EpisodeCategory, layer.LayerId});
    auto id = ScenarioLayerUtility::GetLayerUniqueId(static_cast<int32_t>(layer.EpisodeCategory), layer.LayerId);
    // The id is a parameter and not a capture: the lambda is a temporary and is gone while its
    // coroutine still waits, but parameters are kept in the coroutine's frame.
    Forget([](int32_t layerId) -> Task<> { co_await Hooks::showReleaseConditions(ReleaseType::ScenarioLayer, layerId); }(
                                 static_cast<int32_t>(id)));
  }

  // Only the type goes into the way back, so the return selects the same category or reopens the
  // idol search. The campaign ids go along to the episode scene, which spares it a request.
  void Open(const EpisodeTopSelectData& selected) {
    if (selected.SceneType == EpisodeSceneType::None) return;
    SceneManager::Instance().ChangeBackParameter(std::make_shared<EpisodeTopSceneLoadParameter>(selected.SceneType));
    SceneManager::Instance().LoadScene(
      Scene::Episode, std::make_shared<EpisodeSceneLoadParameter>(selected, model->CampaignScenarioIdsTable));
  }

  Task<> SearchCharacterAsync() {
    auto characterId = co_await CharacterSelectPopupUseCase::GetSelectCharacterId(CharacterListType::ExistsEpisode);
    if (characterId) Open(EpisodeTopSelectData(static_cast<int32_t>(*characterId)));
  }

  Task<> ShowInterruptionPopupAsync() {
    auto popup = co_await PopupCreator::CreatePopupAsync<EpisodeInterruptionPopup>();
    popup->Initialize(EpisodeInterruptionPopupModel(model->CampaignScenarioIdsTable));
    co_await popup->ShowAndWaitHidePopupAsync();
    // Bookmarks may have changed while the popup was open, so the button is set anew.
    interruptButton->SetInteractable(EpisodeTopModel::IsExistsBookmark());
  }

  std::optional<EpisodeTopModel> model;
  EpisodeTopSceneLoadParameter parameter;
};

}
