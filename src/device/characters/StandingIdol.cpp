// An idol who keeps the player company on a screen of things, such as the one behind the counter: <StandingIdol character="11"/>.
#include "cards/CharacterMaster.h"
#include "LivingIdol.h"
#include "storage/resources/ResourceManager.h"

namespace Standing {

class StandingIdol : public Component {
  COMPONENT(StandingIdol, Component)
  FIELD(character, int32_t) = 1;
  RECORD_END
  void OnStart() override { Forget(ShowAsync()); }

  Task<> ShowAsync() {
    auto master = CharacterMaster::GetByPK(character);
    if (!master) co_return;
    auto file = master->GetNormalStandingIllustFileName();
    auto picture = co_await ResourceManager::Instance().LoadTextureAsync(file, 1, true, false);
    if (!picture) co_return;
    Get<RawImage>()->SetEnabled(true);
    Get<LivingIdol>()->SetPicture(std::move(picture), file, character);
  }
};

}
