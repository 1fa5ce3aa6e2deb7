// The idols' room behind the home screen's button: one of them welcomes the player, and five doors lead on.
#include "cards/CardMaster.h"
#include "device/analytics/AttributionUseCase.h"
#include "device/characters/LivingIdol.h"
#include "engine/core/Random.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Button.h"
#include "foundation/SceneManager.h"
#include "net/SceneRequest.h"
#include "net/messages/CardBattle.h"
#include "storage/resources/ResourceManager.h"
#include "ui/widgets/Tweeners.h"

namespace IdolAdmin {

// Stands beside the button that leads there.
class IdolAdminDoor : public Component {
  COMPONENT(IdolAdminDoor, Component)
  FIELD(scene, Scene) = Scene::None;
  FIELD(code, std::string);                     // by which the visit is counted
  RECORD_END
  void OnCreate() override {
    Get<Button>()->Clicked().Subscribe(*this, [this] {
      // The visit is reported before the change of scene is asked for.
      AttributionUseCase::SendIdolPage(code);
      SceneManager::Instance().LoadScene(scene);
    });
  }
};

// LoadAsync fetches the lines and the picture of the idol, OnEntered has her say the first line,
// and each speech button makes her say another. Lines and position are kept in dialogs and
// current.
class IdolAdminScene : public SceneBase {
  COMPONENT(IdolAdminScene, SceneBase)
  FIELD(idol, Ref<LivingIdol>);
  FIELD(balloon, Ref<TweenerScaleVector3>);
  FIELD(words, Ref<Text>);
  FIELD(speechButtons, std::vector<Ref<Button>>);
  FIELD(characterListNotifyIcon, Ref<Object>);
  RECORD_END
  std::optional<std::string> backgroundByFileName() const override { return "bg_idol_top.jpg"; }
  bool hasTriangles() const override { return false; }

  Task<> LoadAsync() override {
    auto reply = co_await Ask<NetworkModel::ResIdolTop>();
    // Only the lines are moved out; the other fields of the reply are still needed below.
    dialogs = std::move(reply.dialogs);
    auto picture = co_await ResourceManager::Instance().LoadTextureAsync(reply.characterImage);
    // The reply names a picture and no card, so the card is sought by its file name. It supplies
    // the character id, and the else branch does without one.
    auto card = CardMaster::Find([&](auto& row) { return row.GetStandUpIllustFileName() == reply.characterImage; });
    // Cuts at the first hyphen or dot: "abc-01.png" and "abc.png" both give "abc". A name with
    // neither stays whole.
    auto name = reply.characterImage.substr(0, reply.characterImage.find_first_of("-."));
    if (card) idol->SetPicture(picture, reply.characterImage, card->CharacterId);
    else idol->SetPicture(picture, name, name);  // as stories show her, with her own faces
    // Takes the same file as the scene's background, so changing backgroundByFileName changes
    // both. It must go on returning a name, as the result is dereferenced here.
    idol->StandIn(
      co_await ResourceManager::Instance().LoadTextureAsync(*backgroundByFileName(), {.useDummy = false}), {1, 1, 1, 0.7f}, -0.2f);
    characterListNotifyIcon->SetActive(reply.characterNotify);
    for (auto& button : speechButtons) button->Clicked().Subscribe(*this, [this] { SayAnother(); });
  }
  void OnEntered() override { Say(); }

  // Any but the one that she has just said.
  void SayAnother() {
    auto count = std::ssize(dialogs);
    // Steps forward by 1 to count - 1 and wraps around, so the same line can't come up again. With
    // 4 lines, current 2 and a step of 3 it gives 5 % 4 = 1. A single line is simply repeated.
    if (count > 1) current = (current + Random::Shared().Range(int64_t{1}, count)) % count;
    Say();
  }
  void Say() {
    // Without lines the balloon is hidden, and the return below keeps dialogs[current] from
    // reading an empty vector.
    balloon->Host().SetActive(!dialogs.empty());
    if (dialogs.empty()) return;
    auto& line = dialogs[current];
    words->SetText(line);
    idol->Speak(line);
    balloon->PlayAnimation();
  }

  std::vector<std::string> dialogs;
  // Index into dialogs. The remainder in SayAnother keeps it below their number.
  int64_t current = 0;
};

}
