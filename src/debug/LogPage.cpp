// What went over the wire, and what went wrong.
#include "DebugPanel.h"
#include "engine/Program.h"
#include "engine/core/Log.h"
#include "engine/crypt/Encoding.h"
#include "engine/text/Utf8.h"
#include "foundation/text/Format.h"
#include "foundation/text/StringExtension.h"
#include "net/ErrorLogGenerator.h"
#include "net/Hooks.h"
#include "storage/SaveManager.h"
#include <mutex>

namespace DebugLogs {

// What an area shows; errors are written from any thread.
class Area : public Component {
  COMPONENT(Area, Component)
  RECORD_END
public:
  void Follow(std::string& source) { followed = &source; }
  void Show(std::string newText) {
    constexpr size_t mostShown = 6000;            // the rest can be copied
    text = std::move(newText);
    size_t end = std::min(text.size(), mostShown);
    if (end < text.size()) end = PreviousPosition(text, end + 1);           // not within a character
    Get<Text>()->SetText(text.substr(0, end));
  }
  void Clear() {
    std::lock_guard lock(mutex);
    if (followed) followed->clear();
    Show("");
  }
  void Copy() {
    if (auto program = Program::Current()) program->GetWindow().SetClipboard(text);
  }
  void OnUpdate() override {
    std::lock_guard lock(mutex);
    if (followed && *followed != text) Show(*followed);
  }
  static inline std::mutex mutex;

private:
  std::string* followed = nullptr;
  std::string text;
};

static std::string lastRequest, lastReply, lastError;

static Ref<Area> Add(DebugPage& page, std::string_view title, std::string* source) {
  page.Row(title);
  auto area = std::make_shared<Ref<Area>>();
  page.Do("消去", [area] { (*area)->Clear(); });
  page.Do("コピー", [area] { (*area)->Copy(); });
  if (!source)
    page.Do("表示", [area] {
      std::string text;
      for (int64_t number = 0;
        auto& entry : StringExtension::Split(SaveManager::GetString(SaveKey::ErrorLogHolder, ""), ErrorLogGenerator::Separator))
        text += Format("[ログ{0}]\n{1}\n\n", ++number, Engine::UnescapeUrl(entry));
      (*area)->Show(text);
    });
  *area = page.Words()->Host().GetOrAdd<Area>();
  if (source) (*area)->Follow(*source);
  return *area;
}

AT_START {
  static double asked = 0;
  Hooks::watchRequest = [](auto& address) {
    lastRequest = address;
    asked = Time::Seconds();
  };
  Hooks::watchReply = [](auto& reply) {
    lastReply = reply;
    DebugPanel::ResponseSeconds = Time::Seconds() - asked;
  };
  static LogListener errors([](const LogEntry& entry) {
    if (entry.level != LogLevel::Error) return;
    std::lock_guard lock(Area::mutex);
    lastError = entry.message + "\n\n" + entry.origin;
  });
}

}

void DebugPages::AddLogs(DebugPage& page) {
  using namespace DebugLogs;
  Add(page, "リクエスト", &lastRequest);
  Add(page, "レスポンス", &lastReply);
  Add(page, "エラー", &lastError);
  Add(page, "保存されたエラー", nullptr);
}
