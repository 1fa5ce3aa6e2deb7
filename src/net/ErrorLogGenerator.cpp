/*
 * Gathers logged errors and keeps them as escaped texts over restarts. The listener, which any
 * thread may call, only puts entries into the inbox under its lock; OnUpdate takes them out,
 * formats them through Keep and writes the whole list to the save data as one joined string.
 * OnCreate splits that string again before it starts to listen, so a new run goes on with the old
 * list. SendErrorLog posts the list and leaves it as it is.
 */
#include "ErrorLogGenerator.h"
#include "ApiClient.h"
#include "engine/App.h"
#include "foundation/Hooks.h"
#include "foundation/TimeUtility.h"
#include "foundation/Utility.h"
#include "foundation/text/MessageManager.h"
#include "messages/Account.h"
#include "net/Hooks.h"
#include "storage/SaveManager.h"
#include <mutex>

using namespace Orrery::Network;

struct ErrorInbox {
  std::mutex guard;
  std::vector<LogEntry> entries;
};

void ErrorLogGenerator::OnCreate() {
  auto held = SaveManager::GetString(SaveKey::ErrorLogHolder, "");
  // Empty pieces are skipped. After the last separator find gives npos, which min turns into the
  // size, so start moves past the end and the loop stops.
  for (size_t start = 0; start < held.size();) {
    auto end = std::min(held.find(Separator, start), held.size());
    if (end > start) errorLogs.push_back(held.substr(start, end - start));
    start = end + Separator.size();
  }
  inbox = std::make_shared<ErrorInbox>();
  // The callback holds its own share of the inbox, so an entry has a place to go for as long as
  // the callback exists.
  listener = std::make_unique<LogListener>([inbox = inbox](const LogEntry& entry) {
    if (entry.level != LogLevel::Error) return;
    std::lock_guard lock(inbox->guard);
    inbox->entries.push_back(entry);
  });
}

void ErrorLogGenerator::OnUpdate() {
  std::vector<LogEntry> entries;
  {
    std::lock_guard lock(inbox->guard);
    // Swapping keeps the lock short. An error logged while the entries are formatted or saved
    // finds the lock free and waits for the next update.
    entries.swap(inbox->entries);
  }
  if (entries.empty()) return;
  for (auto& entry : entries) Keep(entry);
  std::string held;
  for (auto& log : errorLogs) held += (held.empty() ? "" : std::string(Separator)) + log;
  SaveManager::SetString(SaveKey::ErrorLogHolder, held);
  // Also for a game that ends right here; but that nothing can be saved is no reason to save.
  if (!std::ranges::all_of(entries, [](auto& entry) { return entry.message.starts_with(SaveManager::notSaved); })) SaveManager::Save();
}

void ErrorLogGenerator::Keep(const LogEntry& entry) {
  auto device = Hooks::describeDevice();
  auto scene = Scenes::Current() ? std::string(Scenes::NameOf(Scenes::Current())) : std::string();
  auto text = MessageManager::GetMessage(MessageID::ErrorLogTemplate, ApiClient::Instance().UserId(), "Error", scene,
    TimeUtility::UnixTimeToDateString(Orrery::Common::Utility::GetUnixTime(), DateFormatType::Default), entry.message, device.osVersion,
    device.platform, "", entry.origin);
  errorLogs.push_back(NetworkUtil::EscapeRfc3986(text));
  if (errorLogs.size() > MaxHold) errorLogs.erase(errorLogs.begin());
}

void ErrorLogGenerator::SendErrorLog() { ApiClient::Instance().MakeRequest<NetworkModel::ResErrorLog>({.logs = errorLogs})->OldConnect(); }
