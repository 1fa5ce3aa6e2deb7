// Master tables after deciphering.
#include "Fuzz.h"
#include "storage/SqlParser.h"

struct Row {
  RECORD(Row, Engine::NoBase)
  FIELD(Id, int32_t) = 0;
  FIELD(Name, std::string);
  FIELD(Rate, float) = 0;
  FIELD(List, std::vector<int32_t>);
  FIELD(Long, int64_t) = 0;
  FIELD(Flag, bool) = false;
  FIELD(Big, uint64_t) = 0;
  RECORD_END
};

void Try(ByteView data) {
  try {
    // Only SqlParseError counts as a proper refusal; any other exception ends the run.
    SqlParser<Row>::Parse(data);
  } catch (const SqlParseError&) {}
}
std::vector<Bytes> Seeds() {
  std::vector<Row> rows(3);
  // The apostrophe needs escaping in the dump, and the rows around this one keep their defaults,
  // so empty values are written too.
  rows[1] = {.Id = -5, .Name = "It's", .Rate = 1.5f, .List = {1, -2}, .Flag = true};
  return {CopyBytes(AsBytes(WriteSqlDump(rows, "m_row")))};
}
