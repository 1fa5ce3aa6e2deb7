/*
 * Runs the screen on which the player chooses what her home screen shows. Loading fetches the
 * characters and the current choice, then wires tabs, lists, toggles and buttons. Tabs, lists and
 * toggles write into Info(), the state they share, and Render or the preview draws from it, so a
 * handler has to change Info() first and draw afterwards. The choice goes out only in DecideAsync,
 * which then loads the home scene.
 */
#include "HomeCustomScene.h"
#include "cards/CardMaster.h"
#include "cards/Character.h"
#include "cards/lists/CharacterSelectPopup.h"
#include "foundation/SceneManager.h"
#include "net/SceneRequest.h"
#include "storage/resources/ResourceManager.h"

namespace ovo::Home {

void HomeCustomCardSelectListNode::ChangeData(int dataId, IListData& data) {
  // The cast is unchecked: this node works only in a list whose items are
  // HomeCustomCardSelectListData.
  cardIcon->SetData(CardMaster::GetByPK(static_cast<HomeCustomCardSelectListData&>(data).CardId));
  ScrollListNodeBase::ChangeData(dataId, data);
}

void HomeCustomBackgroundSelectListNode::ChangeData(int dataId, IListData& data) {
  auto id = static_cast<BackgroundId>(static_cast<HomeCustomBackgroundSelectListData&>(data).BackgroundId);
  ResourceManager::Instance().LoadTexture(*backgroundImage, BackgroundMaster::GetFileName(id));
  ScrollListNodeBase::ChangeData(dataId, data);
}

// ---- the screen

Task<> HomeCustomScene::LoadAsync() {
  if (!co_await Character::CharacterRepository::Instance().FetchAsync()) throw QuietEnd{};
  model.emplace(co_await Ask<NetworkModel::ResHomeCustom>());
  // Info() dereferences BackgroundInfo and the card list starts from CharaInfo, so both must be
  // there before the setup below runs.
  if (!model->BackgroundInfo || !Info().CharaInfo) throw std::runtime_error("the home screen has nobody to choose from");
  SetUpTabs();
  SetUpLists();
  coverToggle->onValueChanged.Add(
    [this](bool isOn) {
      Info().SetIsShowCover(isOn);
      preview->Show(Info());
    },
    this);
  speechToggle->onValueChanged.Add(
    [this](bool isOn) {
      Info().SetIsShowSpeech(isOn);
      preview->Show(Info());
    },
    this);
  idolChangeButton->Clicked().Subscribe(*this, [this] { Forget(ChangeIdolAsync()); });
  decideButton->Clicked().Subscribe(*this, [this] { Forget(DecideAsync()); });
  Render();
}

static void ShowPages(const std::vector<Ref<Object>>& pages, int shown) {
  for (int i = 0; i < std::ssize(pages); ++i) pages[i]->SetActive(i == shown);
}

// Tabs count from 0 but the enum values they stand for from 1: the second image tab passes 2 to
// onChosen, and Render subtracts 1 again to show the page at index 1.
void HomeCustomScene::SetUpTabs() {
  auto listen = [this](std::vector<Ref<Toggle>>& tabs, int first, auto onChosen) {
    for (int i = 0; i < std::ssize(tabs); ++i) {
      auto& tab = *tabs[i];
      // Set before the listener is added, so that the starting tab is not taken for a choice.
      tab.SetSilently(i == first);
      tab.onValueChanged.Add(
        [=, this](bool isOn) {
          // A tab that goes off reports too; only the one that goes on is a choice.
          if (!isOn) return;
          onChosen(i + 1);
          Render();
        },
        this);
    }
  };
  listen(typeTabs, Info().GetBackgroundTypeToggleIndex(), [this](int type) { Info().UpdateBackgroundType(HomeBackgroundType(type)); });
  listen(imageTabs, 0, [this](int type) { Info().UpdateBackgroundImageType(HomeBackgroundImageType(type)); });
}

void HomeCustomScene::SetUpLists() {
  auto listen = [this](GridScrollList& list, auto onChosen) {
    // Leaves exactly the tapped item marked and stores the choice before Render reads it. The list
    // is held by reference and must outlive its tap event; onChosen is copied, because the
    // original is gone once SetUpLists returns.
    list.AddNodeTapEvent([=, this, &list](int index) {
      auto& items = list.ListData();
      for (int i = 0; i < items.Count(); ++i) items[i].IsSelected = i == index;
      list.UpdateAllNode();
      onChosen(items[index]);
      Render();
    });
  };
  auto pictureOf = [](IListData& item) { return static_cast<HomeCustomBackgroundSelectListData&>(item).BackgroundId; };
  listen(*cardSelectList, [this](auto& item) { Info().UpdateCharacterCard(static_cast<HomeCustomCardSelectListData&>(item).CardId); });
  listen(*backgroundSelectList, [=, this](auto& item) { Info().UpdateBackground(pictureOf(item)); });
  // Illustrations share the item type of the backgrounds, so here BackgroundId carries the
  // illustration's id.
  listen(*illustSelectList, [=, this](auto& item) { Info().UpdateIllust(pictureOf(item)); });
  ShowCardsOf(Info().CharaInfo->CharacterId);
  backgroundSelectList->MakeList(model->BackgroundDataList);
  illustSelectList->MakeList(model->IllustDataList);
}

void HomeCustomScene::ShowCardsOf(int32_t characterId) {
  auto cards = model->GetCardDataList(characterId);
  cardSelectList->MakeList(cards ? *cards : HomeCustomModel::CardList());
}

void HomeCustomScene::Render() {
  auto& info = Info();
  // An idol can be decided on at once. For the illustration type, HasIllust makes the button and
  // the cover toggle appear, and CanPreviewIllust() then makes the button answer.
  bool isIdol = info.IsBackgroundTypeChara(), canDecide = isIdol || info.HasIllust;
  ShowPages(typePages, info.GetBackgroundTypeToggleIndex());
  ShowPages(imagePages, static_cast<int>(info.BackgroundImageType) - 1);
  coverToggle->SetSilently(info.IsShowCoverButtonCheckMark());
  speechToggle->SetSilently(info.IsShowSpeechButtonCheckMark());
  coverToggle->Host().SetActive(canDecide);
  speechToggle->Host().SetActive(isIdol);
  idolChangeButton->Host().SetActive(isIdol && info.IsBackgroundImageTypeCard());
  decideButton->Host().SetActive(canDecide);
  decideButton->SetInteractable(isIdol || info.CanPreviewIllust());
  preview->Show(info);
}

// Her cards are there to choose from; the chosen one stays until another is.
Task<> HomeCustomScene::ChangeIdolAsync() {
  if (auto id = co_await CharacterSelectPopupUseCase::GetSelectCharacterId(CharacterListType::ExistsCard))
    ShowCardsOf(static_cast<int32_t>(*id));
}

Task<> HomeCustomScene::DecideAsync() {
  // Only the fields of the chosen type are filled; the others keep their defaults.
  NetworkModel::ReqHomeCustomResult choice;
  if (Info().IsBackgroundTypeChara()) {
    auto& idol = *Info().CharaInfo;
    choice = {.cardId = idol.CardId, .backgroundId = idol.BackgroundId, .showCover = idol.IsShowCover, .showSpeech = idol.IsShowSpeech};
  } else {
    auto& illustration = Info().IllustInfo;
    choice = {.illustId = illustration.IllustId, .showIllustCover = illustration.IsShowIllustCover};
  }
  co_await Ask<NetworkModel::ResHomeCustomResult>(choice);
  // Reached only when the request has not thrown; otherwise the player stays on this screen.
  SceneManager::Instance().LoadScene(Scene::Home);
}

}

DEFINE_COMPONENT(ovo::Home::HomeCustomCardSelectListNode)
DEFINE_COMPONENT(ovo::Home::HomeCustomBackgroundSelectListNode)
DEFINE_COMPONENT(ovo::Home::HomeCustomScene)
