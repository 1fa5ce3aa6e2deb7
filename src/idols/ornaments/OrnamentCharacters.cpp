/*
 * Draws idols and their ornaments as cards, in a list or inside a popup. The list makes a node
 * when an idol first appears and reuses it by her id; each Render then decides anew which cards
 * are shown, in what order, and what may be tapped. Taps on a card or its slots both leave as her
 * id through OnTap.
 */
#include "OrnamentCharacters.h"
#include "cards/CharacterData.h"
#include "storage/resources/ResourceManager.h"
#include "ui/popups/PopupCreator.h"
#include "ui/skin/Theme.h"

bool OrnamentCharacter::CanBeSelected(OrnamentEditMode mode) const {
  // Attaching takes an open slot; the other modes also require that she wears something.
  return Character->Slot > 0 &&
    (mode == OrnamentEditMode::Attach || !Ornament::OrnamentRepository::Instance().GetByCharacterId(Character->CharacterId).empty());
}

// ---- one idol

void OrnamentCharacterNode::Initialize(const CharacterMaster& master) {
  WearColorOf(master.CharacterId, *theme);
  ResourceManager::Instance().LoadTexture(*face, master.GetPosterFileName());
  nameText->SetText(master.CharacterName);
}

void OrnamentCharacterNode::Render(const OrnamentCharacter& character, OrnamentEditMode mode) {
  // Outside the selecting modes the card is locked and the mark hidden, even if IsSelected is set.
  bool canSelect = CanSelect(mode);
  cardButton->SetInteractable(canSelect && character.CanBeSelected(mode));
  selectionMark->SetActive(canSelect && character.IsSelected);
  slots->Show(character.Character->CharacterId);
  atkText->Render(character.Character->OrnamentBonusAtk);
  hpText->Render(character.Character->OrnamentBonusHp);
}

// ---- several

void OrnamentCharacterListView::OnDestroy() {
  // Ends both streams for their subscribers when the view goes.
  OnTap.Complete();
  OnReload.Complete();
}

OrnamentCharacterNode& OrnamentCharacterListView::NodeOf(const OrnamentCharacter& character) {
  auto id = character.Character->CharacterId;
  // Refers to the entry in the map, so the new node below is stored by the assignment itself.
  auto& node = nodes[id];
  if (node) return *node;
  node = nodeBase->Host().Clone(nodeBase->Host().Parent())->Get<OrnamentCharacterNode>();
  node->Host().name = fmt::format("Idol{}", id);
  node->Initialize(*character.Character->Master());
  // Subscribed only when the node is made; doing so in Render would publish a tap several times.
  node->cardButton->Clicked().Subscribe(*this, [this, id] { OnTap.Publish(id); });
  node->slots->OnReload.Subscribe(*this, [this] { OnReload.Publish(); });
  return *node;
}

void OrnamentCharacterListView::Render(const std::vector<OrnamentCharacter>& characters, OrnamentEditMode mode) {
  nodeBase->Host().SetActive(false);
  // All go off first, so idols missing from this call stay hidden.
  for (auto& [id, node] : nodes) node->Host().SetActive(false);
  for (auto& character : characters) {
    auto& node = NodeOf(character);
    node.Host().SetActive(true);
    node.Host().MoveLast();
    // Clears the handler of an earlier mode, as Simple sets none of its own. In other modes a
    // handler is set even for an idol who can't be chosen and then does nothing; `can` holds until
    // the next Render.
    node.slots->OnTap = {};
    if (mode != OrnamentEditMode::Simple)
      node.slots->OnTap = [this, id = character.Character->CharacterId, can = CanSelect(mode) && character.CanBeSelected(mode)] {
        if (can) OnTap.Publish(id);
      };
    node.Render(character, mode);
  }
}

// ---- before and after

Task<bool> OrnamentCharactersPopup::AskAsync(
  MessageID title, MessageID description, std::vector<OrnamentCharacter> characters, bool isQuestion) {
  auto popup = co_await PopupCreator::CreatePopupAsync<OrnamentCharactersPopup>();
  popup->titleText->SetText(MessageManager::GetMessage(title));
  popup->descriptionText->SetText(MessageManager::GetMessage(description));
  // A mere notice has nothing to decline, so only the OK button remains.
  popup->cancelButton->Host().SetActive(isQuestion);
  popup->okText->SetText(MessageManager::GetMessage(isQuestion ? MessageID::ButtonLabelYes : MessageID::ButtonLabelOK));
  popup->characters->Render(characters, OrnamentEditMode::NoEdit);
  co_return co_await popup->ShowAndWaitHidePopupAsync();
}

DEFINE_COMPONENT(OrnamentCharacterNode)
DEFINE_COMPONENT(OrnamentCharacterListView)
DEFINE_COMPONENT(OrnamentCharactersPopup)
