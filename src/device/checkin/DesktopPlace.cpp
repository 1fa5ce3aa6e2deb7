#include "device/Hooks.h"
#include "engine/files/Files.h"
#include "foundation/text/StringExtension.h"
#include <cstdlib>
#include <filesystem>

// Asia/Tokyo: what the environment says, else how the machine was set up.
static std::string TimeZone() {
  if (auto* zone = std::getenv("TZ"); zone && *zone) return zone + (*zone == ':');
  std::error_code none;
  auto file = std::filesystem::canonical("/etc/localtime", none).string();
  constexpr std::string_view folder = "zoneinfo/";
  auto at = file.find(folder);
  return at == file.npos ? "" : file.substr(at + folder.size());
}

// +353916 and +1394441: degrees, minutes, and seconds where they are known.
static float Degrees(std::string_view text, size_t digits) {
  auto part = [&](size_t at, size_t length) {
    return at + length <= text.size() ? static_cast<float>(StringExtension::ToInt(text.substr(at, length)).value_or(0)) : 0;
  };
  float value = part(1, digits) + part(1 + digits, 2) / 60 + part(3 + digits, 2) / 3600;
  return text.starts_with('-') ? -value : value;
}

// The largest city of its time zone, which is near enough to say hello.
static std::optional<Hooks::Place> FindPlace() {
  auto zone = TimeZone();
  auto table = Files::ReadText("/usr/share/zoneinfo/zone.tab").value_or("");
  for (auto& line : StringExtension::Split(table, "\n")) {
    auto fields = StringExtension::Split(line, "\t");
    if (fields.size() < 3 || fields[2] != zone) continue;
    std::string_view place = fields[1];
    auto middle = place.find_first_of("+-", 1);
    if (middle != place.npos) return Hooks::Place{Degrees(place.substr(0, middle), 2), Degrees(place.substr(middle), 3)};
  }
  return std::nullopt;
}

AT_START {
  Hooks::isLocationEnabled = [] { return FindPlace().has_value(); };
  Hooks::locationStatus = [] { return LocationStatus::Running; };
  Hooks::lastPlace = [] { return FindPlace().value_or(Hooks::Place()); };
}
