#pragma once
// How people of the stories stand while they feel and say something.
#include "Cast.h"
#include <optional>

namespace World {

// How a face feels: its eyes, and its mouth if that says something else.
struct Feeling {
  Art::Mood eyes = Art::Mood::Calm, mouth = Art::Mood::Calm;
  bool operator==(const Feeling&) const = default;
};
// The words by which stories name them: those of Art::Mood, and some that are made of two.
std::optional<Feeling> FeelingOf(std::string_view word);
// What somebody feels who hears another say something, unless she has a mood of her own.
Feeling Reaction(Feeling speaker);

// Stand: as she always does.
Art::Stance StanceFor(const Idol& idol, Feeling feeling, std::string_view line);

// Somebody in a posture of her own, as she is painted for the stories that need her so.
struct Acting {
  int idol = 0;
  Art::Outfit outfit = Art::Outfit::Casual;
  Art::Stance stance = Art::Stance::Stand;
  // "adv_chara_001_02", or with a posture "adv_chara_001_02-plead": its face is that of the plain one.
  std::string PictureName() const;
  auto operator<=>(const Acting&) const = default;
};

}
