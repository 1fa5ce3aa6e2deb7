#include "foundation/text/MessageManager.h"
#include <gtest/gtest.h>

#if __has_feature(address_sanitizer)
// The font library keeps the patterns of its fonts where the sanitizer does not look.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig"; }
#endif

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  MessageManager::Initialize();
  return RUN_ALL_TESTS();
}
