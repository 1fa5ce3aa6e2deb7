/*
 * Builds the sentence of a mission from its row. GetDescription chooses by category which
 * parameters fill the places in Description, and the helpers turn numbers into icon, evaluation
 * and rank names first. A category without a case returns its text unfilled.
 */
#include "CoopliveMissionMaster.h"
#include "foundation/text/Format.h"
#include "foundation/text/MessageManager.h"
#include "live/stage/LiveTypes.h"

static std::string_view IconName(int32_t icon) {
  using enum CoopliveMissionMaster::RhythmIconNameType;
  switch (static_cast<CoopliveMissionMaster::RhythmIconNameType>(icon)) {
    case Tap: return "タップアイコン";
    case Long: return "ロングアイコン";
    case Flick: return "フリックアイコン";
    case Sky: return "スカイアイコン";
    case Skill: return "スキルアイコン";
  }
  return "";
}

// The best of a kind stands alone; with any other, better ones count too.
static std::string OrBetter(std::string name, bool isBest) { return isBest ? name : name + MessageManager::GetMessage(MessageID::Above); }

static std::string EvaluationName(int32_t value) {
  std::string name(Engine::NameOf(static_cast<Evaluation>(value)));
  std::ranges::transform(name, name.begin(), [](char letter) { return static_cast<char>(std::toupper(letter)); });
  // A number without a name is shown as its digits, so the sentence has no gap.
  return name.empty() ? std::to_string(value) : name;
}

std::string CoopliveMissionMaster::GetDescription() const {
  using enum MeteorsMissionCategory;
  switch (static_cast<MeteorsMissionCategory>(Category)) {
    case TotalScore:
    case TotalMaxCombo:
    case TotalTension:
    case SkillActivationNum: return Format(Description, Param1);
    case ScoreClearNum:
    case MaxComboClearNum:
    case TensionClearNum: return Format(Description, Param1, Param2);
    case NoteTapNum: return Format(Description, IconName(Param1), Param2);
    // Param1 is one above the Evaluation value: 1 means value 0, the best, and stands alone, while
    // 2 means value 1 and gets the Above text after its name.
    case EvaluationNum: return Format(Description, OrBetter(EvaluationName(Param1 - 1), Param1 == 1), Param2);
    case ScoreRankClearNum:
      return Format(Description,
        OrBetter(std::string(Engine::NameOf(static_cast<ScoreRank>(Param1))), Param1 == static_cast<int32_t>(ScoreRank::S)), Param2);
    default: return Description;
  }
}
