#pragma once
// What the page of a card asks of the screens that it leads to.
#include "cards/UserCard.h"
#include "foundation/Hook.h"
#include "foundation/Scene.h"

namespace Hooks {

// Of Scene::LessonSelect, for this card. Until somebody answers there is no way there.
inline Hook<SceneParameter(Card::UserCard::Record card)> lessonParameter;

}
