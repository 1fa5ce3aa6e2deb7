/*
 * Builds the download directory of a world from contents handed in one after another. The
 * constructor loads what the last build left: built.json with its digests and plan.json with its
 * revisions. Add puts bytes on disk at once and notes them in files, while master dumps wait in
 * memory. Write then compares the new digests with the old ones, packs, indexes and saves. Public
 * settings such as parts and leastRevision are read there, so set them before that call.
 */
#include "ContentBuilder.h"
#include "Players.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include "storage/Meta.h"

namespace Server {

using namespace Engine;
using namespace Orrery::Crypt;

static std::string DigestText(ByteView data) { return ToHex(Md5(data)); }

// Follows from what is enciphered: the same world gives the same bytes, and devices fetch only what has changed.
static Bytes StartVector(std::string_view name, ByteView content) {
  // The name goes in too, so equal contents under two names start differently.
  Digest digest(DigestKind::Md5);
  digest.Add(AsBytes(name));
  digest.Add(content);
  return digest.Finish();
}

static void ZipAll(const std::string& path, const std::vector<std::pair<std::string, Bytes>>& contents) {
  std::vector<Files::ZipEntry> entries;
  for (auto& [name, content] : contents) entries.push_back({name, content});
  Files::Zip(path, entries);
}

// A missing document and one that does not parse both give an empty T, so a first build goes the
// same way as later ones.
template<class T> static T ReadDocument(const std::string& path) {
  auto text = Files::ReadText(path);
  return text ? Json::Parse<T>(*text).value_or(T{}) : T{};
}

// The parameter has been moved from by the time the documents are read, hence this->directory.
// That works because directory is declared before known and plan.
ContentBuilder::ContentBuilder(std::string directory)
  : directory(std::move(directory)),
    known(ReadDocument<Known>(this->directory + "built.json")),
    plan(ReadDocument<ContentPlan>(this->directory + "plan.json")) {
  Files::MakeDirectory(this->directory + "resource");
}

std::string ContentBuilder::PathOf(const std::string& name) const { return directory + "resource/" + FolderOf(name) + "/" + name; }

void ContentBuilder::Store(const std::string& path, ByteView content) {
  Files::MakeDirectory(path.substr(0, path.rfind('/')));
  FileWriter writer(path);
  writer.Write(content);
  writer.Close();
}

void ContentBuilder::Add(const std::string& name, ByteView content, const std::string& archive) {
  if (name.find(',') != name.npos || !Files::IsInside(name)) throw std::runtime_error("not a name for a resource: " + name);
  File file{archive, DigestText(content), static_cast<int64_t>(content.size())};
  auto before = known.files.find(name);
  // Content is written only when its digest differs from the last build's or the file has
  // vanished. The digest is that of the bytes handed in here, after any enciphering.
  if (before == known.files.end() || before->second != file.md5 || !Files::Exists(PathOf(name))) Store(PathOf(name), content);
  if (!files.emplace(name, std::move(file)).second) throw std::runtime_error("two resources are called " + name);
}

std::string ContentBuilder::AddEnciphered(
  const std::string& plainName, ByteView content, EncVersion version, bool lz4, const std::string& archive) {
  auto name = Manager::ConvertFileName(plainName, EncVersion::NoEnc, version);
  Add(name, Manager::Encrypt(content, lz4, version, StartVector(name, content)).value(), archive);
  return name;
}

int64_t ContentBuilder::SizeOf(const std::string& name) const {
  auto file = files.find(name);
  return file == files.end() ? 0 : file->second.size;
}

// These paths never enter files, so the index, the archives and DeleteWhatIsGone pass them by.
// With no digest kept, the old bytes on disk are compared instead.
void ContentBuilder::AddPlain(const std::string& path, ByteView content) {
  auto target = Files::Inside(directory, path);
  if (!target) throw std::runtime_error("not a path below the content: " + path);
  auto old = Files::Map(*target);
  if (!old || !std::ranges::equal(old->View(), content)) Store(*target, content);
}

void ContentBuilder::AddImage(const std::string& plainName, ByteView content) {
  AddPlain(ImagePathOf(plainName), Manager::Encrypt(content, false, EncVersion::Ver2, StartVector(plainName, content)).value());
}

// A second dump of the same name replaces the first, whereas Add refuses a second file.
void ContentBuilder::AddMasterDump(const std::string& plainName, const std::string& dump) { masters[plainName] = dump; }

// A file's part follows from its name alone: a new one moves no other.
void ContentBuilder::Divide() {
  // With 4 parts and a first digest byte of 43, 43 % 4 = 3 makes "cards" into "cards-3". A single
  // byte decides, so no more than 256 parts can fill, and the count must be above 0. DigestAll
  // groups by the changed archive names, so this runs first.
  for (auto& [name, file] : files)
    if (auto number = parts.find(file.archive); number != parts.end())
      file.archive += "-" + std::to_string(Md5(AsBytes(name))[0] % number->second);
}

ContentBuilder::Known ContentBuilder::DigestAll() const {
  Known built;
  std::map<std::string, std::string> archives;
  // The map is sorted by name, so the order of the Add calls does not touch the digests. Files
  // without an archive count in files alone.
  for (auto& [name, file] : files) {
    built.files[name] = file.md5;
    if (!file.archive.empty()) archives[file.archive] += name + file.md5;
  }
  for (auto& [archive, text] : archives) built.archives[archive] = DigestText(AsBytes(text));
  std::string masterText;
  for (auto& [name, dump] : masters) masterText += name + DigestText(AsBytes(dump));
  built.masters = DigestText(AsBytes(masterText));
  return built;
}

// An archive whose files are the same stays as it is, revision and all.
void ContentBuilder::PackArchives(const Known& built) {
  auto before = std::exchange(plan.archives, {});
  for (auto& [archive, digest] : built.archives) {
    auto path = "archives/" + archive + ".zip", target = directory + "resource/" + path;
    auto old = std::ranges::find(before, path, &ContentArchive::path);
    // Kept only if the last plan lists it, its digest is unchanged and the zip still exists.
    // Otherwise it gets plan.revision, which Write has already raised if files or archives differ.
    bool isSame = old != before.end() && known.archives[archive] == digest && Files::Exists(target);
    if (!isSame) ZipArchive(archive, target);
    // The part number is cut off for the comparison: "cards-3" is looked up as "cards", and "main"
    // stays whole. A name in tutorialArchives must therefore hold no dash.
    plan.archives.push_back({.path = path,
      .size = static_cast<int64_t>(Files::Size(target).value()),
      .revision = isSame ? old->revision : plan.revision,
      .tutorial = std::ranges::count(tutorialArchives, archive.substr(0, archive.find('-'))) > 0});
  }
}

void ContentBuilder::ZipArchive(const std::string& archive, const std::string& target) const {
  std::vector<std::pair<std::string, Bytes>> contents;
  for (auto& [name, file] : files)
    if (file.archive == archive) contents.push_back({name, Files::Read(PathOf(name)).value()});
  Files::MakeDirectory(directory + "resource/archives");
  ZipAll(target, contents);
}

void ContentBuilder::DeleteWhatIsGone() {
  for (auto& [name, digest] : known.files) {
    if (files.contains(name)) continue;
    plan.deleted.push_back(name);
    Files::Delete(PathOf(name));
  }
  // The list carries over from earlier builds, so a name that has come back must leave it again.
  std::erase_if(plan.deleted, [&](auto& name) { return files.contains(name); });
}

void ContentBuilder::WriteIndex() {
  std::vector<OvoSystem::Resource::Meta> records;
  for (auto& [name, file] : files) records.push_back({name, FolderOf(name), file.md5, static_cast<uint32_t>(file.size)});
  auto texts = OvoSystem::Resource::WriteMetaFiles(std::move(records));
  std::map<std::string, std::string> sorted(texts.begin(), texts.end());
  std::vector<Files::ZipEntry> entries;
  for (auto& [name, text] : sorted) entries.push_back({name, AsBytes(text)});
  plan.metaPath = "meta" + std::to_string(plan.revision) + ".zip";
  Files::Zip(directory + "resource/" + plan.metaPath, entries, true);
  plan.metaSize = static_cast<int64_t>(Files::Size(directory + "resource/" + plan.metaPath).value());
}

void ContentBuilder::WriteMasters() {
  std::vector<std::pair<std::string, Bytes>> tables;
  for (auto& [name, dump] : masters)
    tables.push_back({Manager::ConvertFileName(name, EncVersion::NoEnc, EncVersion::Ver2),
      Manager::Encrypt(AsBytes(dump), true, EncVersion::Ver2, StartVector(name, AsBytes(dump))).value()});
  // Master tables count their own revisions: after 7 comes 8, or 100 if leastRevision is 100.
  plan.masterRevision = std::max(plan.masterRevision + 1, leastRevision);
  plan.masterPath = "master" + std::to_string(plan.masterRevision) + ".zip";
  ZipAll(directory + plan.masterPath, tables);
  plan.masterSize = static_cast<int64_t>(Files::Size(directory + plan.masterPath).value());
}

const ContentPlan& ContentBuilder::Write() {
  Divide();
  auto built = DigestAll();
  bool isNew = plan.revision == 0;
  // Archives are compared as well, since a file that only moves to another archive leaves files
  // equal.
  bool hasNewFiles = isNew || built.files != known.files || built.archives != known.archives;
  if (hasNewFiles) plan.revision = std::max(plan.revision + 1, leastRevision);
  PackArchives(built);
  DeleteWhatIsGone();
  if (hasNewFiles) WriteIndex();
  if (isNew || built.masters != known.masters) WriteMasters();
  plan.tutorialStart = tutorialStart;
  plan.onDemand = onDemand;

  Files::Write(directory + "newPlayer.json", Pretty(newPlayer) + "\n");
  Files::Write(directory + "built.json", Json::Stringify(built));
  Files::Write(directory + "plan.json", Pretty(Json::ParseAny(Json::Stringify(plan)).value()) + "\n");   // last: now the server sees it
  // Old masters and indexes go only after the new plan is written; until then the plan on disk
  // still names them.
  for (auto& name : Files::List(directory, "master*.zip"))
    if (name != plan.masterPath) Files::Delete(directory + name);
  for (auto& name : Files::List(directory + "resource", "meta*.zip"))
    if (name != plan.metaPath) Files::Delete(directory + "resource/" + name);
  for (auto& name : Files::List(directory + "resource/archives", "*.zip"))
    if (!built.archives.contains(name.substr(0, name.size() - 4))) Files::Delete(directory + "resource/archives/" + name);
  return plan;
}

}
