#pragma once
// Reads the dump of a master table in one pass: a column list and rows of quoted values.
//
//   INSERT INTO `m_song` (`id`,`music_name`) VALUES ('1','It''s me'),('2','…');
//
// Columns find their fields by name (music_name → MusicName); those without one are skipped.
#include "engine/core/Bytes.h"
#include "engine/core/TypeInfo.h"
#include <stdexcept>

struct SqlParseError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

namespace SqlParserDetail {
// `addRow` makes one more record; it is told how many may still come.
void Parse(Engine::ByteView data, const Engine::RecordInfo& record, void* list, void* (*addRow)(void* list, size_t expected));
}

template<class T> struct SqlParser {
  static std::vector<T> Parse(Engine::ByteView data) {
    std::vector<T> rows;
    SqlParserDetail::Parse(data, Engine::RecordOf<T>(), &rows, [](void* list, size_t expected) -> void* {
      auto& rows = *static_cast<std::vector<T>*>(list);
      if (expected) rows.reserve(rows.size() + expected);
      return &rows.emplace_back();
    });
    return rows;
  }
};

// The dump of a table, as the world builder writes it: what Parse reads back.
std::string WriteSqlDump(const Engine::TypeInfo& listType, const void* list, std::string_view tableName);
template<class T> std::string WriteSqlDump(const std::vector<T>& rows, std::string_view tableName) {
  return WriteSqlDump(Engine::TypeOf<std::vector<T>>(), &rows, tableName);
}
