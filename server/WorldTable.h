#pragma once
// Tables of the sample world that only the server reads: for a record QuestTrial the rows of world/tables/QuestTrial.txt.
#include "engine/files/Table.h"

namespace Server {

template<class Row> const std::vector<Row>& TableOf() {
  static const auto rows = Engine::ReadGrid<Row>("world/tables/" + std::string(Engine::RecordOf<Row>().name) + ".txt");
  return rows;
}

}
