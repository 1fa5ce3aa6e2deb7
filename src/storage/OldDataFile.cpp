/*
 * Reads and writes a binary file of key and value texts, and carries the old settings over into
 * SaveManager, Revision and the player's options. The constructor fills the map from the file, and
 * Save writes the same layout back: a count, then each key and value with its length before it.
 * TransferFromOldApp does its work only while the old file exists, and its last steps remove that
 * file and the old sound files.
 */
#include "OldDataFile.h"
#include "LocalPath.h"
#include "Revision.h"
#include "SaveManager.h"
#include "foundation/text/StringExtension.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

using namespace Engine;
using OvoSystem::Resource::LocalPath;

// Numbers begin with their highest byte; each character of a text is one byte.
static std::optional<std::map<std::string, std::string>> ReadEntries(ByteView file) {
  ByteReader reader(file);
  auto readNumber = [&] { return static_cast<int32_t>(__builtin_bswap32(reader.Read<uint32_t>())); };
  auto readText = [&] {
    auto length = readNumber();
    std::string text;
    // A negative length asks for one byte more than is left, so the reader fails and the whole
    // file is refused.
    for (uint8_t byte : reader.Take(length < 0 ? reader.Left() + 1 : static_cast<size_t>(length))) {
      // Bytes from 0x80 up become two bytes of UTF-8: 0xE9 turns into 0xC3 0xA9.
      if (byte < 0x80) text += static_cast<char>(byte);
      else text += {static_cast<char>(0xc0 | byte >> 6), static_cast<char>(0x80 | (byte & 0x3f))};
    }
    return text;
  };
  std::map<std::string, std::string> entries;
  for (auto count = readNumber(); count > 0; --count) {
    // The two declarations are carried out from left to right, so the key is read before its
    // value, as the file has them.
    auto key = readText(), value = readText();
    // A key that comes twice counts as damage, just like a text that is cut short.
    if (reader.Failed() || !entries.emplace(std::move(key), std::move(value)).second) return std::nullopt;
  }
  return reader.Failed() ? std::nullopt : std::optional(std::move(entries));
}

OldDataFile::OldDataFile(std::string path) : filePath(std::move(path)) {
  auto file = Files::Map(filePath);
  auto entries = file ? ReadEntries(file->View()) : std::nullopt;
  // Only the map part is assigned; filePath keeps the value it was given above.
  if (entries) static_cast<std::map<std::string, std::string>&>(*this) = std::move(*entries);
}

void OldDataFile::Save() const {
  ByteWriter writer;
  auto writeNumber = [&](size_t number) { writer.Write(__builtin_bswap32(static_cast<uint32_t>(number))); };
  auto writeText = [&](const std::string& text) {
    std::string bytes;
    for (size_t i = 0; i < text.size(); ++i) {
      auto first = static_cast<uint8_t>(text[i]);
      // Turns the pairs made by ReadEntries back into single bytes: 0xC3 0xA9 gives 0xE9 again,
      // since the cast drops the higher bits. The length is written after this step because it
      // counts these bytes, not those of the text in memory.
      bytes += first < 0x80 || i + 1 == text.size() ? text[i] : static_cast<char>(first << 6 | (text[++i] & 0x3f));
    }
    writeNumber(bytes.size());
    writer.Append(AsBytes(bytes));
  };
  writeNumber(size());
  for (auto& [key, value] : *this) {
    writeText(key);
    writeText(value);
  }
  Files::Write(filePath, writer.data);
}

void OldDataFile::Delete() const { Files::Delete(filePath); }

void OldDataFile::TransferFromOldApp(const std::function<void(const Options&)>& keepOptions) {
  auto base = LocalPath::Instance().BasePath();
  auto path = base + "/savedata.dat";
  if (!Files::Exists(path)) return;
  // A damaged file reads as empty: keepOptions then gets an Options with nothing taken over, and
  // the file is deleted all the same.
  OldDataFile old(path);
  Options options;
  // Percent become a fraction: 80 is taken over as 0.8.
  auto volume = [](const std::string& value) { return StringExtension::ToFloat(value) / 100; };
  for (auto& [key, value] : old) {
    auto number = StringExtension::ToInt(value);              // what is none is passed over
    if (key == "BgmVolume") options.BgmVolume = volume(value);
    else if (key == "SeVolume") options.SEVolume = volume(value);
    else if (key == "VoiceVolume") options.VoiceVolume = volume(value);
    else if (key == "StageBgmVolume") options.LiveVolume = volume(value);
    else if (key == "TextSpeed") options.TextSpeed = number;
    else if (key == "rev" && number) OvoSystem::Resource::Revision::Instance().SetResource(*number);
    else if (key == "LiveMyPageBackground" && number) SaveManager::SetInt(SaveKey::BackgroundID, *number);
    else if (key.starts_with("__FirstDisplay_"))
      SaveManager::SetInt(StringExtension::Replace(StringExtension::Replace(key, "_", ""), "Display", "ViewFlag"), 1);
  }
  // Should the run end before the deletion, the next call finds the file again and repeats the
  // transfer with the same values.
  keepOptions(options);
  old.Delete();
  auto downloads = LocalPath::Instance().ResourceDir();
  if (Files::IsDirectory(downloads))
    for (auto& name : Files::List(downloads, "*.ogg")) Files::Delete(downloads + name);
}
