/*
 * Writes and unpacks zip archives with libzip. Both functions hold the archive in a pointer that
 * discards it when an exception is thrown. Unzip checks each entry's name and kind, unpacks it
 * through a FileWriter and moves it into place; files finished before an error stay.
 */
#include "Files.h"
#include <cerrno>
#include <memory>
#include <sys/stat.h>
#include <zip.h>

namespace Engine::Files {

// Unix systems keep the file mode in the upper 16 bits: 0xA1FF0000 gives 0xA1FF, octal 120777, a
// link.
static bool IsLink(zip_t* archive, zip_uint64_t index) {
  zip_uint8_t system = 0;
  zip_uint32_t attributes = 0;
  return zip_file_get_external_attributes(archive, index, 0, &system, &attributes) == 0 && system == ZIP_OPSYS_UNIX &&
    S_ISLNK(attributes >> 16);
}

void Zip(const std::string& path, const std::vector<ZipEntry>& entries, bool pack) {
  int code = 0;
  std::unique_ptr<zip_t, decltype(&zip_discard)> archive(zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &code), &zip_discard);
  if (!archive) throw FileError("cannot write", path, errno);
  for (auto& entry : entries) {
    // The content is not copied, so it must stay valid until zip_close, which does the actual
    // writing.
    auto* source = zip_source_buffer(archive.get(), entry.content.data(), entry.content.size(), 0);
    auto index = source ? zip_file_add(archive.get(), entry.name.c_str(), source, ZIP_FL_ENC_UTF_8) : -1;
    if (index < 0) throw FileError("cannot pack " + entry.name + " into", path, EINVAL);
    auto number = static_cast<zip_uint64_t>(index);
    zip_set_file_compression(archive.get(), number, pack ? ZIP_CM_DEFLATE : ZIP_CM_STORE, 0);
    zip_file_set_dostime(archive.get(), number, 0, 0x5c21, 0);   // always the same day
  }
  if (zip_close(archive.get()) != 0) throw FileError("cannot write", path, errno);
  // After a successful close the handle is already freed, and discarding it would free it twice.
  static_cast<void>(archive.release());                          // closed
}

int Unzip(const std::string& path, const std::string& directory, const std::function<bool()>& goOn) {
  int code = 0;
  std::unique_ptr<zip_t, decltype(&zip_discard)> archive(zip_open(path.c_str(), ZIP_RDONLY, &code), &zip_discard);
  if (!archive) throw FileError("not a zip archive", path, code == ZIP_ER_NOENT ? ENOENT : EINVAL);
  std::string base = directory.ends_with('/') ? directory : directory + "/";
  Bytes buffer(256 * 1024);
  int count = 0;
  auto entries = zip_get_num_entries(archive.get(), 0);
  for (zip_uint64_t i = 0; i < static_cast<zip_uint64_t>(entries); ++i) {
    // Asked before every entry, not within one.
    if (goOn && !goOn()) throw FileError("broken off", path, ECANCELED);
    zip_stat_t info;
    if (zip_stat_index(archive.get(), i, 0, &info) != 0 || !(info.valid & ZIP_STAT_NAME)) throw FileError("damaged archive", path, EINVAL);
    std::string_view name = info.name;
    auto target = Inside(base, name);
    if (!target || IsLink(archive.get(), i)) throw FileError("archive with a name that leads elsewhere", path, EINVAL);
    if (name.ends_with('/')) {
      MakeDirectory(*target);
      continue;
    }
    // An archive need not list its folders: for a/b/c.txt, a/b is made here.
    if (name.find('/') != name.npos) MakeDirectory(target->substr(0, target->rfind('/')));
    std::unique_ptr<zip_file_t, decltype(&zip_fclose)> entry(zip_fopen_index(archive.get(), i, 0), &zip_fclose);
    if (!entry) throw FileError("damaged archive", path, EINVAL);
    // Under another name first: a damaged entry must not replace a good file.
    auto temporary = *target + ".unzip";
    FileWriter writer(temporary);
    for (;;) {
      auto size = zip_fread(entry.get(), buffer.data(), buffer.size());   // checks the entry's sum at its end
      // Stops as soon as an entry yields more than its stated size, before the surplus is written.
      if (size < 0 || writer.Written() + static_cast<uint64_t>(size) > info.size) throw FileError("damaged archive", path, EINVAL);
      if (size == 0) break;
      writer.Write(ByteView(buffer).first(size));
    }
    if (writer.Written() != info.size) throw FileError("damaged archive", path, EINVAL);
    // Must come before Move: it reports late write errors and keeps the writer's destructor from
    // removing the file.
    writer.Close();
    Move(temporary, *target);
    ++count;
  }
  return count;
}

}
