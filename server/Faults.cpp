/*
 * Decides for a request whether its answer is to go wrong, and how. Take asks the request's own
 * wish first, then rereads the watched file and uses up the first entry that fits.
 */
#include "Faults.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include <charconv>
#include <fnmatch.h>
#include <sstream>

namespace Server {

std::optional<Planned> ParseFault(std::string_view kind) {
  static constexpr std::pair<std::string_view, Fault> names[] = {{"lost", Fault::Lost}, {"short", Fault::Short},
    {"wrong", Fault::WrongBytes}, {"signature", Fault::Signature}, {"stall", Fault::Stall}, {"closed", Fault::Closed},
    {"tooold", Fault::TooOld}, {"withdrawn", Fault::Withdrawn}, {"nolength", Fault::NoLength}};
  for (auto& [name, fault] : names)
    if (kind == name) return Planned{fault};
  // Anything else must begin with a number from 400 to 599; what from_chars cannot read leaves 0
  // and so no fault.
  int status = 0;
  std::from_chars(kind.data(), kind.data() + kind.size(), status);
  if (status >= 400 && status < 600) return Planned{Fault::Status, status};
  return std::nullopt;
}

void FaultPlan::Add(std::string path, Fault fault, int times, int status, int skip) {
  entries.push_back({std::move(path), {fault, status}, times, skip});
}

Planned FaultPlan::Take(const Request& request) {
  if (auto own = ParseFault(request.fault)) return *own;
  ReadFile();
  for (size_t i = 0; i < entries.size(); ++i) {
    auto& entry = entries[i];
    if (::fnmatch(entry.path.c_str(), request.path.c_str(), 0) != 0) continue;
    // With skip 2 and times 1 the third matching request fails. A skipped entry lets later ones
    // strike the same request.
    if (entry.skip > 0) {
      --entry.skip;
      continue;
    }
    auto planned = entry.planned;
    if (--entry.times <= 0) entries.erase(entries.begin() + static_cast<ptrdiff_t>(i));
    return planned;
  }
  return {};
}

void FaultPlan::Watch(std::string path) { file = std::move(path); }

void FaultPlan::ReadFile() {
  if (file.empty()) return;
  auto text = Engine::Files::ReadText(file).value_or("");
  // Used-up entries come back only when the text changes, and then those of Add go, too.
  if (text == seen) return;
  seen = text;
  entries.clear();
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line);
    std::string path, kind;
    int times = 1;
    if (!(words >> path >> kind) || path.starts_with('#')) continue;
    words >> times;
    // A missing or unreadable count ends as 1.
    if (auto planned = ParseFault(kind)) entries.push_back({path, *planned, std::max(times, 1), 0});
    else Engine::LogWarning("{}: there is no fault \"{}\"", file, kind);
  }
}

}
