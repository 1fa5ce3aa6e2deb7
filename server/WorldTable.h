#pragma once
// Tables of the sample world that only the server reads: for a record QuestTrial the rows of world/tables/QuestTrial.txt.
#include "engine/files/Table.h"
#include <algorithm>
#include <stdexcept>

namespace Server {

template<class Row> const std::vector<Row>& TableOf() {
  static const auto rows = Engine::ReadGrid<Row>("world/tables/" + std::string(Engine::RecordOf<Row>().name) + ".txt");
  return rows;
}

template<class Row, class Is> const Row& RowWhere(Is is) {
  auto& rows = TableOf<Row>();
  auto found = std::ranges::find_if(rows, is);
  if (found == rows.end()) throw std::runtime_error("a row is missing in the table " + std::string(Engine::RecordOf<Row>().name));
  return *found;
}

}
