// The player's dresses, and the tickets that buy more of them.
#include "DressMenus.h"
#include "foundation/SceneBase.h"
#include "foundation/SceneManager.h"
#include "player/Player.h"
#include "shop/ResourceOwnNumPresenter.h"

namespace Wardrobe {

class DressScene : public SceneBase {
  COMPONENT(DressScene, SceneBase)
  FIELD(dresses, Ref<GridScrollList>);
  FIELD(models, std::vector<Ref<DressCharacter>>);
  FIELD(tickets, Ref<ovo::Component::ResourceOwnNumPresenter>);
  FIELD(shopButton, Ref<Button>);
  RECORD_END
  bool hasCover() const override { return true; }

  Task<> LoadAsync() override {
    auto& player = Player::Instance();
    std::vector<int64_t> owned;
    for (auto& dress : player.UserDressList) owned.push_back(dress.dressId);
    ListDresses(*dresses, owned);
    DressModels(owned);
    tickets->Render({RewardType::CostumeTicket, 0, player.UserStatus.costumeTicket});
    // Without a shop scene in this build the button is hidden, so its handler below is not reached
    // by a tap.
    shopButton->Host().SetActive(Scenes::Exists(NameOf(Scene::DressShop)));
    shopButton->Clicked().Subscribe(*this, [] { SceneManager::Instance().LoadScene(Scene::DressShop); });
    co_return;
  }

  // Slot i shows the i-th dress owned, and the wearer goes round the idols whom it fits: with
  // three ids, slot 4 takes index 4 % 3 = 1, so neighbouring slots with the same fit show
  // different idols.
  void DressModels(const std::vector<int64_t>& owned) {
    for (size_t i = 0; i < models.size(); ++i) {
      auto dress = i < owned.size() ? LiveDressMaster::GetByPK(owned[i]) : nullptr;
      auto fit = dress ? dress->FitMaster() : nullptr;
      // Also false for a slot beyond the dresses owned. This must be known before the ids are
      // used, as a remainder by an empty list's size would be a division by zero.
      bool isWorn = fit && !fit->CharacterIds.empty();
      models[i]->Host().Parent()->SetActive(isWorn);
      if (isWorn) models[i]->SetData(fit->CharacterIds[i % fit->CharacterIds.size()], owned[i], false);
    }
  }
};

}
