#pragma once
// Hair as an illustrator colours it: a second tone and slim lights whose edges run along the strands of each lock.
#include "Mesh.h"

namespace World::Form::Hairs {

// Ways to draw a lock, from sleek to wild, first those that lie above, then as many for what is seen between them; then come a strand
// of a braid, a plain one and its inner side.
constexpr int designs = 12, woven = 2 * designs, plain = woven + 1, inner = woven + 2;

// What is drawn on a lock. Of `paint` the whole part of x is its design, the rest where across it; y runs from its root to its tip,
// in a braid from one crossing to the next.
struct Strand {
  float shade = 0;                             // within a stroke of the second tone
  float turn = 0;                              // how much earlier than others it turns dark
  float ring = 0, core = 0;                    // within the glow of the ring of light around the head; within that ring itself
};
// `ring`: 0 in the middle of that ring, above 0 towards the crown. `shown`: how much of it is left there, as it runs out to both sides.
// `dot`: a dot of the picture, as a share of a lock's width.
Strand StrandAt(Vec2 paint, float ring, float shown, float dot);

// The colours of hair at one place along it.
struct Tones {
  Color light, dark, deep, ring, shine;
};
// Hair runs into the colour of its tips where it hangs, and into that of its front before a face.
struct Dyes {
  Tones root, end, fringe;
  Dyes() = default;
  Dyes(Color hair, Color tip, Color front, Color shade);
  Tones At(float tone) const;                  // see Point::tone
};

}
