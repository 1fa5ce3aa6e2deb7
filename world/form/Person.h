#pragma once
// Everything of which a person is made. Each of these adds its bodies, already where `bones` has them.
#include "Bones.h"
#include "Render.h"

namespace World::Form {

void AddHead(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones);        // Head.cpp: skull, ears, features
void AddHair(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones);  // Hair.cpp: with what she wears in it
void AddSkin(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones);  // Skin.cpp: neck, trunk, arms, hands, legs
void AddHeld(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones);  // HandsHold.cpp: what is in her hands
void AddClothes(Bodies& bodies, const Art::Look& look, const Art::Pose& pose, const Bones& bones);  // Clothes.cpp: with shoes

// A thing alone, its middle at the origin: some 100 units large.
Bodies MakeThing(Art::Glyph glyph, Color color);

struct Person {
  Bones bones;
  Bodies skin, clothes, head, hair;
  Crowd All() const;
  void MoveTo(const Frame& place);  // among others
};
Crowd Together(const std::vector<Person>& people);
Person MakePerson(const Art::Look& look, const Art::Pose& pose);
Person MakePerson(const Art::Look& look, const Art::Pose& pose, const Bones& bones);  // however she stands
Material SkinOf(const Art::Look& look);

// A figure made of less than everything, as the old paper dolls: see Art::Pose::Show. `camera` looks at the middle of her head.
Art::Canvas Paint(const Art::Look& look, const Art::Pose& pose, const Camera& camera, const Lamp& lamp, int width, int height);

// Of a picture of her head, all that a mood changes.
Art::Canvas CutFeatures(const Art::Canvas& picture, const Art::Pose& pose, const Camera& camera);

// To look at: from all sides, and her face from near.
void PaintSheet(const Art::Look& look, const Art::Pose& pose, const std::string& file);

}
