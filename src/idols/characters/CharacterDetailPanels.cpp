/*
 * Fills two pages of an idol: the list of her cards, and the facts about her with the units she
 * sings in. The card panel walks the released cards, makes one node for each picture, and each
 * node shows a base card beside its evolution. A tap on an icon selects it and is published to the
 * outside, while the selection made by Initialize is not published. The profile panel turns master
 * data into texts, where an empty text makes its line disappear. Both can be initialised again for
 * another idol, so they first clear what the last one left.
 */
#include "CharacterDetailPanels.h"
#include "cards/CardRequests.h"
#include "cards/Potential.h"
#include "cards/detail/CardDetailPopup.h"
#include "foundation/SceneManager.h"
#include "foundation/text/MessageManager.h"
#include "live/select/MusicInfoPopup.h"
#include "ui/popups/DevuPopupCreator.h"

using MessageManager::GetMessage;

// ---- her cards

void CharacterDetailCardMark::SetData(const CardMaster& card) {
  ovo::Idol::PotentialModel potential(&card, true, nullptr);
  // Two separate states: a mark that does not apply to the card is hidden, and one that applies
  // but is not yet full is grey.
  auto show = [](const Ref<GrayImageSetter>& mark, bool isThere, bool isReached) {
    mark->Host().SetActive(isThere);
    if (isThere) mark->SetGray(!isReached);
  };
  auto showGauge = [&](const Ref<GrayImageSetter>& mark, PotentialGaugeType type) {
    auto gauge = potential.FirstOf(type);
    // A card without this gauge gives null, which hides the mark. The gauge is returned so that
    // the caller can take the type to draw from it.
    show(mark, gauge, gauge && gauge->IsMaxCurrentPotential());
    return gauge;
  };
  auto showType = [](const Ref<GrayImageSetter>& mark, int32_t type) {
    mark->GetBelow<CardTypeMark>(InactiveToo)->SetType(static_cast<CardType>(type));
  };
  bool isSpecial = card.RarityMaster() && card.RarityMaster()->IsSpecial();
  show(inferiorIntimateMax, card.HasIntimateGauge(), card.IsInferiorIntimateMax());
  // The superior mark asks for a special rarity as well, so an ordinary card with an intimate
  // gauge shows the inferior one alone.
  show(superiorIntimateMax, card.HasIntimateGauge() && isSpecial, card.IsSuperiorIntimateMax());
  showGauge(battleLeaderSkill, PotentialGaugeType::BattleLeaderSkill);
  if (auto gauge = showGauge(subType, PotentialGaugeType::SubType)) showType(subType, gauge->SubTypeId);
  if (auto gauge = showGauge(superiorType, PotentialGaugeType::SuperiorType)) showType(superiorType, gauge->SuperiorOrSelfTypeId);
  showGauge(starLesson, PotentialGaugeType::StarRarity);
}

void CharacterDetailCardIcon::OnCreate() {
  button->Clicked().Subscribe(*this, [this] {
    // A long press that has already opened the details must not select the card too.
    if (!longTap->IsInvoked) OnTapped.Publish();
  });
  longTap->OnLongTap.Add(
    *this, [this] { Popup::CardDetailPopup::Open({Popup::CardDetail::OneCardModel(*Card, IsAcquired)}, 0, {.CannotMoveScene = true}); });
}

void CharacterDetailCardIcon::SetData(const CardMaster* card, const std::vector<int32_t>& acquiredFacialImageIds) {
  Card = card;
  // A null card hides the whole icon. Card and frame are reset before the early return, so a node
  // used again does not keep the earlier choice.
  Host().SetActive(card);
  Select(false);
  if (!card) return;
  // Ownership goes by picture, not by card: any acquired card with the same face lifts the cover.
  IsAcquired = std::ranges::count(acquiredFacialImageIds, card->FacialImageId) > 0;
  cover->SetActive(!IsAcquired);
  cardIcon->SetData(card);
}

void CharacterDetailCardNode::Initialize(const CardMaster& card, const std::vector<int32_t>& acquiredFacialImageIds) {
  auto evolution = EvolutionMaster::GetByBaseCardId(card.CardId);
  auto evolved = evolution ? CardMaster::GetByPK(evolution->EvolutionCardId) : nullptr;
  nameText->SetText(card.CardName);
  baseCardIcon->SetData(&card, acquiredFacialImageIds);
  evolvedCardIcon->SetData(evolved, acquiredFacialImageIds);
  arrow->SetActive(evolved);
  // The marks describe the evolved card if there is one, since it stands for the last stage of
  // this node.
  cardMark->SetData(evolved ? *evolved : card);
}

void CharacterDetailCardPanel::OnCreate() {
  profileChangeButton->Clicked().Subscribe(*this, [this] { Forget(ChangeProfileAsync()); });
}

void CharacterDetailCardPanel::Initialize(Character::IReadOnlyCharacterModel& character, bool isProfileIdolSelect) {
  nodeBase->Host().SetActive(false);
  nodes.Initialize(*nodeBase, {}, {}, [this](auto& node) {
    for (auto& icon : {node.baseCardIcon, node.evolvedCardIcon})
      icon->OnTapped.Subscribe(*this, [this, icon] {
        Select(*icon);
        OnCardSelected.Publish(icon->Card);
      });
  });
  goesBack = isProfileIdolSelect;
  hasGPlusCard = false;
  nodes.ReturnAll();
  // The icon selected before belongs to a node that has just gone back to the pool. Forgetting it
  // keeps Select from touching the frame of an icon that may now show another card.
  selected = nullptr;
  std::vector<int32_t> faces;
  CharacterDetailCardIcon* first = nullptr;
  for (auto card : CardMaster::GetReleasedAllCards()) {
    if (card->CharacterId != character.CharacterId || card->IsNft()) continue;
    // Has to come before the next check, so that evolved cards and repeated pictures count as
    // well. The scene reads the result through HasGPlusCard.
    hasGPlusCard |= card->Rarity() == Rarity::GoldPlus || card->Rarity() == Rarity::GoldPlusS;
    // Evolved cards already appear beside their base card. Of the others one node is made for each
    // picture: two cards that share face 101 give a single node.
    if (card->IsEvolved() || std::ranges::count(faces, card->FacialImageId)) continue;
    faces.push_back(card->FacialImageId);
    // The picture id is used as a card id here. If no card has that id, the card at hand is shown
    // itself.
    auto original = CardMaster::GetByPK(card->FacialImageId);                 // whose picture it was first
    auto& node = nodes.Get(nodeBase->Host().Parent());
    node.Initialize(original ? *original : *card, character.AcquiredFacialImageIds);
    // A node from the pool may sit anywhere among its siblings, so it is moved to keep the order
    // of the loop.
    node.Host().MoveLast();
    // The lowest card id is selected at first, wherever it stands in the list: of 205, 120 and 310
    // it is 120.
    if (!first || node.baseCardIcon->Card->CardId < first->Card->CardId) first = node.baseCardIcon.Get();
  }
  warning->SetActive(!first);
  profileChangeButton->Host().SetActive(first);
  if (first) Select(*first);
  list->SetNormalizedPosition({0, 1});
  cardsNumText->SetText(std::to_string(character.CardKinds));
  userRegisteredCardsNumText->SetText(Format("{0}/{1}", character.AcquiredCardKinds, character.CardKinds));
  userRegisteredIntimateMaxCardsNumText->SetText(Format("{0}/{1}", character.AchievedIntimateMaxCounts, character.IntimateMaxCounts));
}

void CharacterDetailCardPanel::Select(CharacterDetailCardIcon& icon) {
  if (selected) selected->Select(false);
  selected = &icon;
  icon.Select(true);
  // Both icons of a node come through here, so the button follows the face that was chosen: it has
  // to be acquired and must not be an NFT.
  profileChangeButton->SetInteractable(icon.IsAcquired && !icon.Card->IsNft());
}

Task<> CharacterDetailCardPanel::ChangeProfileAsync() {
  // Without a change there is neither a way back nor a message.
  if (!co_await Card::ProfileCardUseCase::ChangeAsync(selected->Card->CardId)) co_return;
  if (goesBack) SceneManager::Instance().Back();
  else co_await DevuPopupCreator::OkPopupAsync(MessageID::ProfileIdolChanged);
}

// ---- who she is

namespace CharacterProfile {

static std::string Secret() { return GetMessage(MessageID::SecretName); }
// An empty value stays empty instead of becoming a label with nothing in it, so that
// CharacterDetailFact hides the line.
static std::string With(MessageID message, const std::string& value) { return value.empty() ? "" : GetMessage(message, value); }
// Numbers count from 1, so 1 gives the first message itself and 3 the one two places after it. The
// messages of such a group must stay consecutive and in this order.
static MessageID Nth(MessageID first, int32_t number) { return static_cast<MessageID>(static_cast<int32_t>(first) + number - 1); }

static std::string ThreeSizes(const CharacterMaster& idol) {
  // One known size is enough to show the line; it goes away only when all three are empty.
  if (idol.Bust.empty() && idol.Waist.empty() && idol.Hips.empty()) return "";
  return GetMessage(MessageID::LibraryThreeSize, idol.Bust, idol.Waist, idol.Hips);
}
static std::string BloodType(int32_t type) { return type < 1 || type > 4 ? Secret() : GetMessage(Nth(MessageID::LibraryBloodTypeA, type)); }
static std::string Birthday(const CharacterMaster& idol) {
  // Secret only if all three are 0. With a date but a constellation outside 1 to 12, the date is
  // shown and the secret text takes the place of the sign.
  if (!idol.BirthMonth && !idol.Birthday && !idol.Constellation) return Secret();
  bool hasStars = idol.Constellation >= 1 && idol.Constellation <= 12;
  return GetMessage(MessageID::LibraryBirthday, idol.BirthMonth, idol.Birthday,
    hasStars ? GetMessage(Nth(MessageID::LibraryConstellationAries, idol.Constellation)) : Secret());
}

}

void CharacterDetailProfilePanel::Initialize(const CharacterMaster& character) {
  using namespace CharacterProfile;
  auto data = CharacterData::Load();
  descriptionText->SetText(data ? data->GetDescriptionForDownload(character.CharacterId) : "");
  nickNameText->SetText(character.Nickname);
  ageText->SetText(With(MessageID::LibraryAge, character.Age));
  heightText->SetText(With(MessageID::LibraryHeight, character.Height));
  weightText->SetText(With(MessageID::LibraryWeight, character.Weight));
  threeSizeText->SetText(ThreeSizes(character));
  cupText->SetText(character.Cup);
  bloodTypeText->SetText(BloodType(character.BloodType));
  birthdayText->SetText(Birthday(character));
  favoriteText->SetText(character.Favorite);
  specialAbilityText->SetText(character.SpecialAbility);
  affiliationText->SetText(character.Affiliation);
  cvText->SetText(character.Cv);
  ShowUnits(character.CharacterId);
  list->SetNormalizedPosition({0, 1});
}

void CharacterDetailProfilePanel::ShowUnits(int32_t characterId) {
  // These are clones made for the idol shown before; without this her units would stay in front of
  // the new ones. The template itself is not in the list and is only hidden.
  for (auto& unit : units) unit->Host().Destroy();
  units.clear();
  unitBase->Host().SetActive(false);
  for (auto artist : LiveArtistMaster::GetByCharacterId(characterId)) {
    auto unit = units.emplace_back(unitBase->Host().Clone(unitBase->Host().Parent())->Get<Button>());
    unit->Host().SetActive(true);
    unit->GetBelow<Text>(InactiveToo)->SetText(artist->ArtistName);
    unit->Clicked().Subscribe(*this, [artist] { Forget(ArtistInfoPopup::ShowAndWaitHideAsync(artist)); });
  }
  unitContainer->SetActive(!units.empty());
}

DEFINE_COMPONENT(CharacterDetailCardMark)
DEFINE_COMPONENT(CharacterDetailCardIcon)
DEFINE_COMPONENT(CharacterDetailCardNode)
DEFINE_COMPONENT(CharacterDetailCardPanel)
DEFINE_COMPONENT(CharacterDetailFact)
DEFINE_COMPONENT(CharacterDetailProfilePanel)
