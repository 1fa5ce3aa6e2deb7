#pragma once
// Turns the files of a world into what a device can download: single files with their index, archives, master tables,
// and the plan. Building again raises the revision only when something has changed, and devices fetch only that.
//
//   ContentBuilder content("build/world/");
//   content.Add("bgm_002.acb", bytes, "music");
//   content.AddEnciphered("card_0001.png", bytes, EncVersion::Ver1);
//   content.AddMaster(songs);
//   content.Write();
#include "Content.h"
#include "storage/MasterBase.h"
#include "storage/crypt/Manager.h"
#include <map>

namespace Server {

class ContentBuilder {
public:
  explicit ContentBuilder(std::string directory);         // ends in "/"

  // The name is the one the client asks for. Files of one archive are downloaded together; without an archive a file
  // is fetched only when it is needed.
  void Add(const std::string& name, Engine::ByteView content, const std::string& archive = "main");
  // Under the name that the format gives it. Returns that name.
  std::string AddEnciphered(const std::string& plainName, Engine::ByteView content, Orrery::Crypt::EncVersion version, bool lz4 = false,
    const std::string& archive = "main");
  int64_t SizeOf(const std::string& name) const;          // as it is downloaded; 0 without such a file
  // A file beside the resources, "images/banner.jpg", which nobody downloads beforehand.
  void AddPlain(const std::string& path, Engine::ByteView content);
  // The same, enciphered: a large picture that the server gives out when somebody looks at it.
  void AddImage(const std::string& plainName, Engine::ByteView content);
  template<class T> void AddMaster(const std::vector<T>& rows) {
    auto plain = Orrery::Crypt::Manager::ConvertFileName(T::fileName(), Orrery::Crypt::EncVersion::Ver2, Orrery::Crypt::EncVersion::NoEnc);
    AddMasterDump(plain, WriteSqlDump(rows, plain.substr(0, plain.size() - 4)));
  }
  void AddMasterDump(const std::string& plainName, const std::string& dump);

  std::map<std::string, int> parts;                       // how many a large archive becomes: "cards-0", "cards-1" and so on
  std::vector<std::string> tutorialArchives;              // needed for a new player's first steps
  int32_t tutorialStart = 0;
  std::vector<std::string> onDemand;                      // expressions: what devices fetch only when they need it
  int64_t leastRevision = 1;                              // of what has changed: above those of worlds built elsewhere before
  Engine::Json newPlayer = Engine::Json::Map{};

  const ContentPlan& Write();

private:
  struct File {
    std::string archive;
    std::string md5;
    int64_t size = 0;
  };
  struct Known {                                          // the last build
    RECORD(Known, Engine::NoBase)
    FIELD(files, std::map<std::string, std::string>);
    FIELD(archives, std::map<std::string, std::string>);
    FIELD(masters, std::string);
    RECORD_END
  };
  std::string PathOf(const std::string& name) const;
  void Store(const std::string& path, Engine::ByteView content);
  void Divide();
  Known DigestAll() const;
  void PackArchives(const Known& built);
  void ZipArchive(const std::string& archive, const std::string& target) const;
  void DeleteWhatIsGone();
  void WriteIndex();
  void WriteMasters();

  std::string directory;
  std::map<std::string, File> files;
  std::map<std::string, std::string> masters;
  Known known;
  ContentPlan plan;
};

}
