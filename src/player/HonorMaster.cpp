/*
 * Gives an honor's image name, its texts with event number and rank filled in, and the decoration
 * for a rank.
 */
#include "HonorMaster.h"
#include "foundation/text/Format.h"

std::string HonorMaster::GetFileName(int64_t honorId) { return Format("honor_{0:D5}.png", honorId); }

// Texts from the table: one that cannot be filled in is shown as it stands.
static std::string Fill(const std::string& text, int32_t eventNum, int64_t rank) {
  try {
    return Format(text, eventNum, rank);
  } catch (const FormatError&) { return text; }
}
std::string HonorMaster::GetName(int64_t rank) const { return Fill(HonorName, EventNum, rank); }
std::string HonorMaster::GetDescription(int64_t rank) const { return Fill(Description, EventNum, rank); }

const HonorDecoMaster* HonorDecoMaster::Get(int32_t honorDecoId, int64_t rank) {
  // Both ends of a range belong to it: a row from 2 to 10 fits rank 10 but not 11. The first
  // fitting row wins.
  for (auto row : AllBy<&HonorDecoMaster::HonorDecoId>(honorDecoId))
    if (row->UpperRank <= rank && rank <= row->LowerRank) return row;
  return nullptr;
}
