#pragma once
// For the makers of charts: whether a chart keeps the rules of the game. The texts are for them.
#include "LiveTypes.h"
#include <map>
#include <string>
#include <vector>

namespace ChartRegulationChecker {

ENUMERATION(RegulationStatus, int32_t, OK = 0, WARNING = 1, ERROR = 2)

struct Report {
  RegulationStatus Status = RegulationStatus::OK;
  std::string Header, NoteDetail, Warnings, Errors;
};
struct Summary {
  std::map<RegulationStatus, int32_t> Counts;
  std::string Text;                             // how many charts of each difficulty were looked at
  std::vector<Report> Failed;
};

Report OneChartRegulationCheck(int32_t musicId, int32_t difficulty);
Summary AllChartRegulationCheck(bool isLimited);

}
