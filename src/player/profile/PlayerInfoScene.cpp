#include "PlayerInfoScene.h"
#include "cards/detail/CardDetailPopup.h"
#include "cards/lists/CharacterSelectPopup.h"
#include "device/options/Option.h"
#include "device/options/SyncOptionUseCase.h"
#include "engine/Program.h"
#include "events/core/EventDataStore.h"
#include "events/live/medley/MedleyUnitEditScene.h"
#include "idols/characters/CharacterDetailScene.h"
#include "foundation/SceneManager.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/TimeUtility.h"
#include "foundation/text/NumberExtension.h"
#include "foundation/text/OvoColor.h"
#include "foundation/text/StringExtension.h"
#include "friends/FriendRelationButton.h"
#include "home/Hooks.h"
#include "live/select/LiveViews.h"
#include "live/stage/LiveRecord.h"
#include "net/SceneRequest.h"
#include "player/Player.h"
#include "player/PlayerNameChange.h"
#include "player/UserLevel.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/DevuPopupCreator.h"
#include "ui/popups/PopupCreator.h"
#include "ui/popups/SimplePopup.h"

namespace Profile {

using MessageManager::GetMessage;

void PlayerInfoPage::Pickup() { panel->ShowPlace(*this); }

// ---- who she is

void PlayerStatusHonorIcon::SetData(const NetworkModel::HonorRewardInfoNetworkModel* honor, bool isMe, int index) {
  icon->Host().SetActive(honor);
  if (honor) icon->SetData(HonorInfoModel(*honor));
  emptyImage->SetActive(!honor);
  Host().SetActive(honor || isMe);
  changeButton->Host().SetActive(isMe);
  changeButton->Clicked().Subscribe(*this, [index] {
    SceneManager::Instance().LoadScene(
      Scene::Honor, std::make_shared<HonorLoadParameter>(static_cast<HonorSlotType>(index), std::nullopt, HonorFilterType::All));
  });
}

void PlayerStatusNode::Initialize(const PlayerInfoModel& model, PlayerInfoPanel& newPanel) {
  panel = &newPanel;
  auto& status = model.UserStatus;
  typeMark->SetType(static_cast<CardType>(status.userTypeId));
  nameText->SetText(status.userName);
  commentText->SetText(status.comment);
  lastLoginText->Host().SetActive(!model.IsMyStatus);
  lastLoginText->SetText("最終ログイン " + TimeUtility::GetLastLoginTimeString(status.lastLoginTime));
  auto type = static_cast<RelationType>(status.relationType);
  ShowRelation(type);
  others->SetActive(!model.IsMyStatus);
  greetingButton->UpdateData(status.userId);
  relationButton->UpdateData(status.userId, status.friendRequestId, type, status.currentFriendNum, status.maxFriendNum);
  relationButton->OnRelationChange().Subscribe(*this, [this](auto& change) { ShowRelation(change.Relation); });
  for (size_t i = 0; i < honors.size(); ++i)
    honors[i]->SetData(i < status.honorInfoList.size() ? &status.honorInfoList[i] : nullptr, model.IsMyStatus, static_cast<int>(i));

  ShowLevel(model);
  auraLevelText->SetText(std::to_string(status.auraTotalLevel));
  auraNextExpText->SetText(std::to_string(status.auraNextLvExp));
  friendText->SetText(StringExtension::ToRed(std::to_string(status.currentFriendNum), status.currentFriendNum >= status.maxFriendNum) +
    "/" + std::to_string(status.maxFriendNum));
  codeText->SetText(status.userCode);

  nameButton->Clicked().Subscribe(*this, [this] {
    PlayerNameChangePopupCreator::CreateInstance(
      Player::Instance().UserStatus.userName, [this](std::string chosen) { Forget(SendNameAsync(std::move(chosen))); });
  });
  commentButton->Clicked().Subscribe(*this, [this] { EditComment(commentText->GetText()); });
  friendButton->Clicked().Subscribe(
    *this, [] { SceneManager::Instance().LoadScene(Scene::Friend, Hooks::friendParameter(Hooks::FriendPage::Friend)); });
  copyButton->Clicked().Subscribe(*this, [code = status.userCode] {
    if (auto program = Program::Current()) program->GetWindow().SetClipboard(code);
    Forget(DevuPopupCreator::OkPopupAsync(MessageID::CopyCompleted));
  });
}

void PlayerStatusNode::ShowRelation(RelationType type) {
  auto name = RelationName(type);
  relation->SetActive(!name.empty());
  relationText->SetText(name);
}

void PlayerStatusNode::ShowLevel(const PlayerInfoModel& model) {
  auto& status = model.UserStatus;
  bool isMax = UserLevelMaster::IsMax(status.level);
  levelText->SetText(std::to_string(status.level));
  if (isMax) levelText->SetColor(OvoColorExtension::ToColor(OvoColor::LevelMax));
  nextExpTitle->SetText(GetMessage(isMax ? MessageID::NextSubExpTitle : MessageID::NextLevelTitle));
  auto missing = std::to_string(status.nextLvExp);
  if (isMax) {
    auto row = UserLevelMaster::GetByPK(status.level);         // how far others are is not told
    missing = model.IsMyStatus && row ? std::to_string(row->NecessaryExp - Player::Instance().UserStatus.subExp) : "-";
  }
  nextExpText->SetText(missing);
}

Task<> PlayerStatusNode::SendNameAsync(std::string name) {
  if (co_await SyncOptionUseCase::SendOptionAsync(Option::Current(), name)) nameText->SetText(name);
}

void PlayerStatusNode::EditComment(std::string comment) {
  SimplePopup::CreateInstance([this, comment](SimplePopup& popup) {
    popup.AddTopInformation(MessageID::EditComment);
    popup.AddInputField(comment, MaxCommentLength, true, true);
    popup.AddBottomInformation(MessageID::EditCommentAttention, TextAlignment::MiddleCenter);
    popup.AddButton(
      MessageID::ButtonLabelConfirm, [this, &popup] { ConfirmComment(popup.InputTexts().front()); }, MessageID::ButtonLabelCancel);
  });
}
void PlayerStatusNode::ConfirmComment(std::string comment) {
  SimplePopup::CreateInstance([this, comment](SimplePopup& popup) {
    popup.AddTitle();
    popup.AddInputField(comment, MaxCommentLength, false, true);
    popup.AddBottomInformation(MessageID::EditCommentAttention, TextAlignment::MiddleLeft);
    popup.AddButton(
      MessageID::ButtonLabelDecide, [this, comment] { Forget(SendCommentAsync(comment)); }, MessageID::ButtonLabelModify,
      [this, comment] { EditComment(comment); });
  });
}
Task<> PlayerStatusNode::SendCommentAsync(std::string comment) {
  auto answer =
    co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResPlayerCommentEdit>({.comment = comment})->ConnectAsync();
  if (!answer.isError) commentText->SetText(comment);
}

// ---- with whom she sings

void PlayerUnitCard::OnCreate() {
  button->Clicked().Subscribe(*this, [this] {
    if (!longTap->IsInvoked) OnTapped.Publish();
  });
  longTap->OnLongTap.Add(*this, [this] {
    if (button->IsInteractable()) OnTapped.Publish();
  });
}

void PlayerUnitCard::SetData(std::shared_ptr<Card::UserCard> card) {
  button->SetInteractable(card != nullptr);
  if (card) icon->SetData(card, true);
  else icon->Clear();
}

void PlayerAppealUnitNode::Initialize(const PlayerInfoModel& model, PlayerInfoPanel& newPanel) {
  panel = &newPanel;
  unitNameText->SetText(model.AppealUnitName);
  members.assign(cards.size(), nullptr);
  OrderedMap<int64_t, int64_t> attacks;         // by group
  OrderedMap<int64_t, std::shared_ptr<Card::UserCard>> leaders;
  int64_t hp = 0, attack = 0;
  for (size_t i = 0; auto& place : model.UnitUserCardModelList) {
    if (i < members.size()) members[i++] = place.UserCard;
    if (!place.UserCard) continue;
    auto own = place.UserCard->GetAtk(false, true, true);
    attacks[place.Group] += own;
    attack += own;
    hp += place.UserCard->GetHP(false, true, true);
    auto& leader = leaders[place.Group];
    if (place.Position == 1) leader = place.UserCard;
  }
  for (size_t i = 0; i < cards.size(); ++i) {
    cards[i]->SetData(members[i]);
    cards[i]->OnTapped.Subscribe(*this, [this, i] { ShowDetail(i); });
  }
  for (auto& [group, sum] : attacks)
    if (group >= 1 && group <= std::ssize(groupAttackTexts)) groupAttackTexts[group - 1]->SetText(NumberExtension::ToCommaString(sum));
  attackText->SetText(NumberExtension::ToCommaString(attack));
  hpText->SetText(NumberExtension::ToCommaString(hp));
  LiveSkillPopup::Leaders chosen;
  for (auto& [group, leader] : leaders) chosen.push_back(leader);
  leaderSkillButton->Clicked().Subscribe(*this, [chosen] { LiveSkillPopup::CreateInstance(chosen, MusicType::All, true); });
  medleyUnitButton->Host().SetActive(!model.IsMyStatus && EventDataStore::Instance().EventType() == OpenEventType::Medlive);
  medleyUnitButton->Clicked().Subscribe(*this, [id = model.UserStatus.userId] { MedleyUnitEditLoadParameter::Open(false, id); });
}

// Whatever is changed there shows here, too.
void PlayerAppealUnitNode::ShowDetail(size_t tapped) {
  Popup::CardDetailPopup::Cards shown;
  std::vector<size_t> places;
  int first = 0;
  for (size_t i = 0; i < members.size(); ++i)
    if (members[i]) {
      if (i == tapped) first = static_cast<int>(shown.size());
      shown.emplace_back(members[i], false);
      places.push_back(i);
    }
  auto redraw = [view = Ref<PlayerAppealUnitNode>(this), places](int index) {
    if (!view) return;
    auto place = places.at(index);
    view->cards[place]->SetData(view->members[place]);
  };
  Popup::CardDetailPopup::Open(std::move(shown), first, {.OnChanged = redraw});
}

// ---- what she has reached

void PlayerRecordNode::Initialize(const PlayerInfoModel& model, PlayerInfoPanel& newPanel) {
  panel = &newPanel;
  totalRate->Render(model.Record.totalRating, TotalRatingNumber::IsMaxRate(model.Record.totalRating), false);
  songCountText->SetText(GetMessage(MessageID::AllLiveMusicNum, model.Record.maxMusicCount));
  for (size_t i = 0; i < records.size(); ++i)
    if (auto record = model.RecordOf(static_cast<Difficulty>(i + 1))) records[i]->Initialize(*record);
  auto menu = panel->ReplayMenu;
  replay->Initialize(menu.Get());
  if (auto shown = model.Replay()) replay->SetData(shown, model.UserStatus.userId);
  replayButton->Host().SetActive(model.IsMyStatus);
  if (!model.IsMyStatus) return;
  menu->Initialize([this](const ReplayInformation* chosen) { replay->SetData(chosen); });
  replayButton->Clicked().Subscribe(*this, [menu] { Forget(menu->ShowAsync()); });
}

void PlayerOtherAchievementView::Render(const PlayerOtherAchievementModel& model) {
  auto current = model.CurrentValue.value_or(0);
  currentText->SetText(std::to_string(current));
  if (!model.MaxValue) return;
  currentText->SetColor(
    OvoColorExtension::ToColor(current < *model.MaxValue ? OvoColor::OtherAchievementText : OvoColor::OtherAchievementMax));
  if (maxText) maxText->SetText("/" + std::to_string(*model.MaxValue));
}

void PlayerOtherAchievementNode::Initialize(const PlayerInfoModel& model, PlayerInfoPanel& newPanel) {
  panel = &newPanel;
  for (auto& [type, view] : views) view->Render({model.Record, type});
}

// ---- the pages

void PlayerInfoPanel::Initialize(const PlayerInfoModel& model, LiveLogMenu& menu) {
  ReplayMenu = &menu;
  std::vector<HideTarget*> hidden;
  std::vector<Color> colors;                    // before the pages give them others: that of a full score tells it
  auto& flags = EnumOf<PlayerInfoHideFlag>().Items();
  for (size_t i = 0; i < std::min(flags.size(), hideTargets.size()); ++i) {
    if (!model.Hides(static_cast<PlayerInfoHideFlag>(flags[i].value))) continue;
    hidden.push_back(&hideTargets[i]);
    for (auto& text : hideTargets[i].texts) colors.push_back(text->GetColor());
  }
  std::vector<CarouselNode*> nodes;
  for (auto& page : pages) {
    page->Initialize(model, *this);
    nodes.push_back(page.Get());
  }
  for (auto color = colors.begin(); auto target : hidden) {
    for (auto& text : target->texts) {
      text->SetText(GetMessage(MessageID::PlayerInfoHide));
      text->SetColor(*color++);
    }
    for (auto& object : target->objects) object->SetActive(false);
  }
  arrowLeft->Clicked().Subscribe(*this, [this] { carousel->MovePickup(Carousel::MoveDir::Left); });
  arrowRight->Clicked().Subscribe(*this, [this] { carousel->MovePickup(Carousel::MoveDir::Right); });
  carousel->Initialize(std::move(nodes), 0, false, Carousel::MoveDir::None);
}

void PlayerInfoPanel::ShowPlace(const PlayerInfoPage& page) {
  for (size_t i = 0; i < dots.size(); ++i) dots[i]->SetActive(pages.at(i).Get() == &page);
  arrowLeft->Host().SetActive(&page != pages.front().Get());
  arrowRight->Host().SetActive(&page != pages.back().Get());
}

// ---- the scene

Task<> PlayerInfoScene::LoadAsync() {
  auto given = SceneManager::Instance().LoadParameter<PlayerInfoLoadParameter>();
  model.emplace(co_await Ask<NetworkModel::ResPlayerMain>({.userId = given ? given->UserId : Player::Instance().UserStatus.userId}));
  titleText->SetText(GetMessage(model->IsMyStatus ? MessageID::PlayerInfo : MessageID::OtherPlayerInfo));
  for (auto& object : playerOnly) object->SetActive(model->IsMyStatus);
  ShowFavorite(static_cast<RelationType>(model->UserStatus.relationType), model->UserStatus.isFavorite);
  idolButton->Clicked().Subscribe(*this, [this] { Forget(ChangeIdolAsync()); });
  hideButton->Clicked().Subscribe(*this, [this] { Forget(HideAsync()); });
  favoriteButton->Clicked().Subscribe(*this, [this] { Forget(SetFavoriteAsync()); });
  panel->Initialize(*model, *replayMenu);
  relationButton->OnRelationChange().Subscribe(*this, [this](auto& change) { ShowFavorite(change.Relation, false); });
  co_await ShowIdolAsync(model->UserStatus.profileCardId);
}

Task<> PlayerInfoScene::ShowIdolAsync(int64_t cardId) {
  auto card = CardMaster::GetOrDefault(cardId);
  if (!card) co_return;
  auto file = card->GetStandUpIllustFileName();
  auto picture = co_await ResourceManager::Instance().LoadTextureAsync(file);
  if (!picture) co_return;
  auto& host = idol->Host();
  host.SetWidth(host.Size().y * static_cast<float>(picture->Width()) / static_cast<float>(std::max(picture->Height(), 1)));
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
  auto popup = co_await PopupCreator::CreateValuePopupAsync<PlayerInfoHideSettingPopup>();
  popup->Initialize(model->HideFlag);
  auto flags = co_await popup->ShowAndWaitHidePopupAsync();
  if (flags != PlayerInfoHideSettingPopup::CancelValue) model->HideFlag = flags;
}

void PlayerInfoScene::ShowFavorite(RelationType relation, bool isFavorite) {
  favoriteButton->Host().SetActive(relation == RelationType::Friend);
  favoriteMark->SetActive(model->UserStatus.isFavorite = isFavorite);
}

Task<> PlayerInfoScene::SetFavoriteAsync() {
  auto& status = model->UserStatus;
  auto answer = co_await Orrery::Network::ApiClient::Instance()
                  .MakeRequest<NetworkModel::ResFavoriteResult>({.friendUserId = status.userId, .isFavorite = !status.isFavorite})
                  ->ConnectAsync();
  if (!answer.isError) ShowFavorite(RelationType::Friend, !status.isFavorite);
}

AT_START {
  ServerCallbackAnalyzer::RegisterScene(
    Scene::PlayerInfo, 1, [](ServerCallbackParameter& pieces) { return std::make_shared<PlayerInfoLoadParameter>(pieces.dequeueInt()); });
}

// ---- what others may see

void PlayerInfoHideSettingPopup::Initialize(int32_t hideFlag) {
  auto& flags = EnumOf<PlayerInfoHideFlag>().Items();
  for (size_t i = 0; i < switches.size(); ++i) switches[i]->Initialize((hideFlag & flags.at(i).value) != 0);
  okButton->Clicked().Subscribe(*this, [this] { Forget(SaveAsync()); });
}

Task<> PlayerInfoHideSettingPopup::SaveAsync() {
  auto& flags = EnumOf<PlayerInfoHideFlag>().Items();
  int32_t hideFlag = 0;
  for (size_t i = 0; i < switches.size(); ++i)
    if (switches[i]->Value()) hideFlag |= static_cast<int32_t>(flags.at(i).value);
  auto answer =
    co_await Orrery::Network::ApiClient::Instance().MakeRequest<NetworkModel::ResHideFlagSet>({.hideFlag = hideFlag})->ConnectAsync();
  if (!answer.isError) setResultValue(hideFlag);
}

DEFINE_COMPONENT(PlayerStatusHonorIcon)
DEFINE_COMPONENT(PlayerStatusNode)
DEFINE_COMPONENT(PlayerUnitCard)
DEFINE_COMPONENT(PlayerAppealUnitNode)
DEFINE_COMPONENT(PlayerRecordNode)
DEFINE_COMPONENT(PlayerOtherAchievementView)
DEFINE_COMPONENT(PlayerOtherAchievementNode)
DEFINE_COMPONENT(PlayerInfoPanel)
DEFINE_COMPONENT(PlayerInfoScene)
DEFINE_COMPONENT(PlayerInfoHideSettingPopup)

}
