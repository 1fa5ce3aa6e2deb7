#pragma once
// The built world as files, and the plan that tells a device what to fetch. The directory holds "plan.json" (written
// by ContentBuilder.h) and the files under the paths that the plan and the index name.
#include "engine/core/Bytes.h"
#include "engine/core/Record.h"
#include "engine/json/Json.h"
#include <optional>
#include <string>
#include <vector>

namespace Server {

struct ContentArchive {
  RECORD(ContentArchive, Engine::NoBase)
  FIELD(path, std::string);                    // below the resource directory
  FIELD(size, int64_t) = 0;
  FIELD(revision, int64_t) = 1;                // that brought it: older devices fetch it
  FIELD(tutorial, bool) = false;               // needed before the first steps of a new player
  RECORD_END
};

struct ContentPlan {
  RECORD(ContentPlan, Engine::NoBase)
  FIELD(revision, int64_t) = 0;
  FIELD(masterRevision, int64_t) = 0;
  FIELD(metaPath, std::string);                // below the resource directory
  FIELD(metaSize, int64_t) = 0;
  FIELD(masterPath, std::string);
  FIELD(masterSize, int64_t) = 0;
  FIELD(archives, std::vector<ContentArchive>);
  FIELD(deleted, std::vector<std::string>);
  FIELD(onDemand, std::vector<std::string>);   // expressions: files fetched only when they are needed
  FIELD(tutorialStart, int32_t) = 0;           // the first step of a new player; 0: no tutorial
  RECORD_END
};

// Where a resource stands below the resource directory: they are spread over sixteen directories, as the index tells.
std::string FolderOf(std::string_view resource);
// Where a picture stands that is given out by itself, when somebody wants to see it. `name` is its plain one.
std::string ImagePathOf(std::string_view name);

class Content {
public:
  explicit Content(std::string directory);
  const ContentPlan& Plan();                   // read anew when the world was built again
  std::optional<std::string> Read(std::string_view path) const;
  template<class T> T ReadAs(std::string_view path) const {      // nothing in it when it is not there, or broken
    auto text = Read(path);
    return text ? Engine::Json::Parse<T>(*text).value_or(T()) : T();
  }
  void PutOnDevice(const std::string& device); // all of it at once, as after every download
  Engine::Json NewPlayer() const;              // "newPlayer.json": what a player has at the start, as in a player's file

private:
  std::string directory;
  std::string seen;
  ContentPlan plan;
};

}
