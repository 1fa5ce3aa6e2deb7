// A player's profile: her idol, and beside her the pages to leaf through.
#include "PlayerInfoHideSettingPopup.h"
#include "PlayerInfoPanel.h"
#include "cards/lists/CharacterSelectPopup.h"
#include "device/characters/LivingIdol.h"
#include "device/information/ImagePagePopup.h"
#include "foundation/Hook.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/text/MessageManager.h"
#include "friends/FriendRelationButton.h"
#include "idols/characters/CharacterDetailScene.h"
#include "net/SceneRequest.h"
#include "player/Player.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"

namespace Profile {

using MessageManager::GetMessage;

// LoadAsync fetches the model first, because the title, the pages, the favourite mark and the idol
// all draw from it; what the buttons start afterwards changes that same model or leaves the scene.
class PlayerInfoScene : public SceneBase {
  COMPONENT(PlayerInfoScene, SceneBase)
  FIELD(titleText, Ref<Text>);
  FIELD(idol, Ref<LivingIdol>);
  FIELD(panel, Ref<PlayerInfoPanel>);
  FIELD(replayMenu, Ref<LiveLogMenu>);
  FIELD(nameButton, Ref<Button>);
  FIELD(idolButton, Ref<Button>);
  FIELD(hideButton, Ref<Button>);
  FIELD(favoriteButton, Ref<Button>);
  FIELD(favoriteMark, Ref<Object>);
  FIELD(relationButton, Ref<FriendRelationButton>);
  FIELD(playerOnly, std::vector<Ref<Object>>);  // on one's own profile
  RECORD_END

protected:
  Task<> LoadAsync() override;
  void OnEntered() override {
    auto given = SceneManager::Instance().LoadParameter<PlayerInfoLoadParameter>();
    // A missing parameter also means one's own profile, but only an explicit 0 asks for the name.
    if (given && given->UserId == 0) Forget(ChooseNameAsync());
  }
  BackgroundId backgroundId() const override { return BackgroundId::Office; }
  bool hasCover() const override { return true; }
  HelpPopupId firstViewId() const override { return model && model->IsMyStatus ? HelpPopupId::HelpPopupPlayerInfo : HelpPopupId::None; }

private:
  Task<> ChooseNameAsync();
  Task<> ShowIdolAsync(int64_t cardId);
  Task<> ChangeIdolAsync();
  Task<> HideAsync();
  Task<> SetFavoriteAsync();
  void ShowFavorite(RelationType relation, bool isFavorite);     // who is no friend is none
  std::optional<PlayerInfoModel> model;
  Vec2 usualPlace;                               // of the idol
};

// The part of a picture's width behind which nothing is painted any more.
static float ReachOf(const Texture& texture) {
  constexpr int opacity = 3, seen = 100;
  auto picture = texture.Pixels();
  if (!picture || picture->channels <= opacity) return 0;
  // From the right, column by column: the first pixel with an opacity above 100 ends the search.
  // If it lies at x = 799 of a width of 1000, the reach is 0.8. Faint edges do not count, and a
  // picture without an opacity channel or without pixels gives 0.
  for (int x = picture->width; x-- > 0;)
    for (int y = 0; y < picture->height; ++y)
      if (picture->At(x, y)[opacity] > seen) return static_cast<float>(x + 1) / static_cast<float>(picture->width);
  return 0;
}

Task<> PlayerInfoScene::LoadAsync() {
  // Taken before ShowIdolAsync moves the idol, as that reckons from this place and not from where
  // the idol stands.
  usualPlace = idol->Host().AnchoredPosition();
  auto given = SceneManager::Instance().LoadParameter<PlayerInfoLoadParameter>();
  // Neither a missing parameter nor 0 goes to the server; both become the player's own id.
  model.emplace(
    co_await Ask<NetworkModel::ResPlayerMain>({.userId = given && given->UserId ? given->UserId : Player::Instance().UserStatus.userId}));
  titleText->SetText(GetMessage(model->IsMyStatus ? MessageID::PlayerInfo : MessageID::OtherPlayerInfo));
  for (auto& object : playerOnly) object->SetActive(model->IsMyStatus);
  ShowFavorite(static_cast<RelationType>(model->UserStatus.relationType), model->UserStatus.isFavorite);
  idolButton->Clicked().Subscribe(*this, [this] { Forget(ChangeIdolAsync()); });
  hideButton->Clicked().Subscribe(*this, [this] { Forget(HideAsync()); });
  favoriteButton->Clicked().Subscribe(*this, [this] { Forget(SetFavoriteAsync()); });
  panel->Initialize(*model, *replayMenu);
  // A relation that has just changed begins without the mark, whatever it was before.
  relationButton->OnRelationChange().Subscribe(*this, [this](auto& change) { ShowFavorite(change.Relation, false); });
  co_await ShowIdolAsync(model->UserStatus.profileCardId);
}

Task<> PlayerInfoScene::ChooseNameAsync() {
  SceneManager::Instance().ChangeBackParameter({});            // once
  co_await ImagePagePopupUseCase::WaitForFirstViewAsync();
  nameButton->Press();
}

Task<> PlayerInfoScene::ShowIdolAsync(int64_t cardId) {
  auto card = CardMaster::GetOrDefault(cardId);
  if (!card) co_return;
  auto file = card->GetStandUpIllustFileName();
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(file);
  if (!picture) co_return;
  auto& host = idol->Host();
  // The height stays and the width follows the picture: 1000 x 1500 at a height of 1200 becomes
  // 800 wide. A picture height of 0 is taken as 1, against a division by zero.
  host.SetWidth(host.Size().y * static_cast<float>(picture->Width()) / static_cast<float>(std::max(picture->Height(), 1)));
  // Whoever spreads her arms stands further away, and no hand lies on words.
  constexpr float words = 440, smaller = 0.78f, bottom = -60;
  float reach = host.Size().x * ReachOf(*picture);
  bool isWide = usualPlace.x + reach > words;
  host.SetScale(isWide ? smaller : 1);
  // Wide ones are placed by their right edge. From x = -300 with a reach of 800 it would lie at
  // 500, past 440; scaled, the reach is 624, so x becomes -184 and the edge falls on 440.
  host.SetAnchoredPosition(isWide ? Vec2{words - smaller * reach, bottom} : usualPlace);
  idol->SetPicture(std::move(picture), file, card->CharacterId);
}

// First the idol, then on her page the card for the profile.
Task<> PlayerInfoScene::ChangeIdolAsync() {
  auto character = co_await CharacterSelectPopupUseCase::GetSelectCharacterId(CharacterListType::ExistsCard);
  if (!character) co_return;
  auto parameter = std::make_shared<CharacterDetailLoadParameter>(*character);
  parameter->IsProfileIdolSelect = true;
  SceneManager::Instance().LoadScene(Scene::CharacterDetail, parameter);
}

Task<> PlayerInfoScene::HideAsync() {
  auto popup = co_await PopupCreator::CreatePopupAsync<PlayerInfoHideSettingPopup>();
  popup->Initialize(model->HideFlag);
  auto flags = co_await popup->ShowAndWaitHidePopupAsync();
  // The pages need no redrawing, as nothing is hidden on one's own profile; the model only keeps
  // the flags for the next opening.
  if (flags != PlayerInfoHideSettingPopup::CancelValue) model->HideFlag = flags;
}

void PlayerInfoScene::ShowFavorite(RelationType relation, bool isFavorite) {
  favoriteButton->Host().SetActive(relation == RelationType::Friend);
  // Also writes the model, from which SetFavoriteAsync takes the value to reverse.
  favoriteMark->SetActive(model->UserStatus.isFavorite = isFavorite);
}

Task<> PlayerInfoScene::SetFavoriteAsync() {
  auto& status = model->UserStatus;
  auto answer = co_await Orrery::Network::ApiClient::Instance()
                  .MakeRequest<NetworkModel::ResFavoriteResult>({.friendUserId = status.userId, .isFavorite = !status.isFavorite})
                  ->ConnectAsync();
  // The mark changes only after a good answer; an error leaves it and the model as they were.
  if (!answer.isError) ShowFavorite(RelationType::Friend, !status.isFavorite);
}

// Lets a server callback lead to this scene with one number, the player's id; 0 would bring up the
// choice of a name as well.
AT_START {
  ServerCallbackAnalyzer::RegisterScene(
    Scene::PlayerInfo, 1, [](ServerCallbackParameter& pieces) { return std::make_shared<PlayerInfoLoadParameter>(pieces.dequeueInt()); });
}

}
