#pragma once
// How people of the stories stand while they feel and say something.
#include "Cast.h"

namespace World {

// Stand: as she always does.
Art::Stance StanceFor(const Idol& idol, Art::Mood mood, std::string_view line);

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
