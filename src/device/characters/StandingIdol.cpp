// An idol who keeps the player company on a screen of things, such as the one behind the counter: <StandingIdol character="11"/>.
#include "foundation/text/Format.h"
#include "LivingIdol.h"
#include "storage/resources/ResourceManager.h"

namespace Standing {

class StandingIdol : public Component {
  COMPONENT(StandingIdol, Component)
  FIELD(character, int32_t) = 1;
  RECORD_END
  void OnStart() override { Forget(ShowAsync()); }

  Task<> ShowAsync() {
    auto file = Format("adv_chara_{0:D3}_03.png", character);       // dressed for the stage, in her own way to stand
    auto picture = co_await ResourceManager::Instance().LoadTextureAsync(file, 1, true, false);
    if (!picture) co_return;
    Get<RawImage>()->SetEnabled(true);
    Get<LivingIdol>()->SetPicture(std::move(picture), file, character);
  }
};

}
