/*
 * Turns the number of a background into the name of its picture file.
 */
#include "Ids.h"
#include "text/Format.h"

namespace BackgroundMaster {

std::string GetFileName(BackgroundId id) {
  switch (id) {
    case BackgroundId::None: return {};
    case BackgroundId::OldScene: return "bg_01.jpg";
    case BackgroundId::WhiteOneStripeBlue: return "bg_02.jpg";
    case BackgroundId::WhiteOnly: return "bg_03.jpg";
    // Padded to three digits: Stage, 14, gives bg_014.jpg.
    default: return Format("bg_{0:D3}.jpg", static_cast<int32_t>(id));
  }
}

}
