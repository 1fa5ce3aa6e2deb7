/*
 * Paints a head in two passes under the same tilt, so that neck and shoulders can come between
 * them.
 */
#include "Head.h"

#include "Trinkets.h"

namespace World::Art {

void Head::PaintBehind() {
  auto placed = c.Place({}, 1, pose.tilt);
  hair.PaintBehind();
}

void Head::PaintFront() {
  auto placed = c.Place({}, 1, pose.tilt);
  face.PaintSkin();
  face.PaintShade(hair.OverFace());
  face.PaintFeatures();
  hair.PaintFront();
  face.PaintThroughHair();
  PaintTrinket(c, look, skull);
}

}
