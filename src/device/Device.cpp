#include "Sharing.h"
#include "engine/Program.h"
#include "engine/crypt/Digest.h"
#include "engine/crypt/Encoding.h"
#include "engine/files/Files.h"
#include "foundation/ServerCallbackAnalyzer.h"
#include "foundation/Utility.h"
#include "foundation/text/StringExtension.h"
#include "net/ApiClient.h"
#include "net/Hooks.h"
#include "storage/Hooks.h"
#include "storage/resources/MemoryManager.h"
#include <sys/utsname.h>
#include <unistd.h>

const Hooks::DeviceFacts& UniDeviceInfo::DeviceInfo::Get() {
  static const auto facts = Hooks::deviceFacts();
  return facts;
}
bool UniDeviceInfo::DeviceInfo::HasMuchMemory() {
  constexpr int64_t largeMemorySize = 1500;     // megabytes
  return Get().memoryMegabytes > largeMemorySize;
}

int32_t UniStorage::StorageAvailableMb() { return static_cast<int32_t>(std::min<int64_t>(MemoryManager::availableMegabytes(), INT32_MAX)); }

bool ShareInfoModel::HasImage() const { return !StringExtension::IsNullOrWhiteSpace(imageUrl); }

static bool staysAwake = false;
static void KeepAwake(bool awake) {
  if (std::exchange(staysAwake, awake) != awake) Hooks::keepScreenOn(awake);
}
void SleepTimeManager::NeverSleep() { KeepAwake(true); }
void SleepTimeManager::SystemSetting() { KeepAwake(false); }

Task<bool> UniTwitter::ShareAsync(std::string message, std::string image) { return Hooks::share(std::move(message), std::move(image)); }

static Task<> TellAsync(Task<bool> sharing, std::function<void()> onTweeted, std::function<void()> onCanceled) {
  auto& next = co_await sharing ? onTweeted : onCanceled;
  if (next) next();
}
void UniTwitter::Share(std::string message, std::string image, std::function<void()> onTweeted, std::function<void()> onCanceled) {
  Forget(TellAsync(ShareAsync(std::move(message), std::move(image)), std::move(onTweeted), std::move(onCanceled)));
}

// ---- a desktop

static Hooks::DeviceFacts DesktopFacts() {
  utsname system{};
  uname(&system);
  // Known to nobody but this game, and the same after every start.
  auto machine = Files::ReadText("/etc/machine-id").value_or(system.nodename);
  return {.os = std::string(system.sysname) + " " + system.release,
    .osVersion = system.release,
    .version = Orrery::Common::Utility::GetVersionString(),
    .buildVersion = "1",
    .deviceName = "Desktop",
    .deviceModel = system.machine,
    .deviceId = ToHex(DigestOf(DigestKind::Sha256, AsBytes("pomoro " + machine))).substr(0, 32),
    .memoryMegabytes = int64_t{sysconf(_SC_PHYS_PAGES)} * sysconf(_SC_PAGESIZE) >> 20};
}

AT_START {
  Hooks::deviceFacts = DesktopFacts;
  Hooks::keepScreenOn = [](bool awake) {
    if (auto program = Program::Current()) program->GetWindow().KeepAwake(awake);
  };
  Hooks::stayAwake = KeepAwake;
  Hooks::describeDevice = [] {
    auto& facts = UniDeviceInfo::DeviceInfo::Get();
    return Orrery::Network::CommonParameters{
      .build = facts.buildVersion, .device = facts.deviceName, .platform = facts.deviceModel, .osVersion = facts.osVersion};
  };
  ServerCallbackAnalyzer::RegisterCommand("share", [](const std::string& value) {
    auto comma = value.find(',');                // others stand escaped in the message
    Forget(SNSManager::ShareAsync(UnescapeUrl(value.substr(0, comma)), comma == value.npos ? "" : value.substr(comma + 1)));
  });
}
