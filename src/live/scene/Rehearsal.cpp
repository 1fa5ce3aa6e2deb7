/*
 * Switches on everything below the stage, sets off its particles and makes it opaque, has it built
 * once, then puts the visible state back. What was changed is noted on the way in and undone after
 * the build, so the order of the steps matters.
 */
#include "Rehearsal.h"
#include "engine/anim/Clip.h"
#include "engine/anim/ParticleSystem.h"
#include "engine/anim/Tween.h"
#include "engine/scene/graphics/Canvas.h"
#include "engine/scene/graphics/Graphic.h"
#include "engine/scene/text/Text.h"
#include "engine/scene/ui/Pointer.h"
#include "foundation/Basics.h"

// Each object shown comes before those inside it.
static void Show(Object& object, const Object& except, std::vector<Ref<Object>>& hidden) {
  // Leaves out the excepted object together with all below it.
  if (&object == &except) return;
  Ref known = &object;                           // the first one takes memory, the others share it
  if (!object.IsActiveSelf()) {
    hidden.push_back(&object);
    object.SetActive(true);
  }
  // Goes by index and asks for the size each time, so children added by an activation neither
  // break the loop nor are missed.
  for (size_t i = 0; i < object.Children().size(); ++i) Show(*object.Children()[i], except, hidden);
}

void Rehearsal::Play(Object& stage, const Object& except) {
  std::vector<Ref<Object>> hidden;
  Show(stage, except, hidden);
  for (auto* text : stage.GetAllBelow<Text>()) text->Foresee("0123456789+/ABCDEFGIMOPRST");
  for (auto* player : stage.GetAllBelow<ClipPlayer>()) player->Foresee();
  auto sparks = stage.GetAllBelow<ParticleSystem>();
  // Systems already playing are dropped from the list, or the Clear below would wipe their
  // particles too.
  std::erase_if(sparks, [](auto* system) { return system->IsPlaying(); });
  for (auto* system : sparks) {
    system->Play();
    system->Emit(1);
  }
  Tween::Scale(stage, stage.Scale(), 0);

  std::vector<std::pair<CanvasGroup*, float>> groups;
  struct Look {
    Graphic* graphic;
    float opacity, alpha;
  };
  std::vector<Look> graphics;
  for (auto* group : stage.GetAllBelow<CanvasGroup>()) {
    groups.emplace_back(group, group->Alpha());
    group->SetAlpha(1);
  }
  for (auto* graphic : stage.GetAllBelow<Graphic>()) {
    graphics.push_back({graphic, graphic->Opacity(), graphic->GetAlpha()});
    graphic->SetOpacity(1);
    graphic->SetAlpha(1);
  }
  // Has to run while everything is active and opaque, before any value is put back.
  Drawing::Build();
  Pointer::HitTest({});
  for (auto* system : sparks) system->Clear();
  for (auto& [group, alpha] : groups) group->SetAlpha(alpha);
  for (auto& [graphic, opacity, alpha] : graphics) {
    graphic->SetOpacity(opacity);
    graphic->SetAlpha(alpha);
  }

  // Backwards, so inner objects go off before those around them; an object destroyed meanwhile is
  // skipped.
  for (size_t i = hidden.size(); i-- > 0;)
    if (hidden[i]) hidden[i]->SetActive(false);
}
