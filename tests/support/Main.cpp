#include "foundation/text/MessageManager.h"
#include <gtest/gtest.h>

#if __has_feature(address_sanitizer)
// What fonts and the graphics device hold until the process ends lies partly where the sanitizer does not look.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\nleak:swrast_dri\n"; }
#endif

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  MessageManager::Initialize();
  return RUN_ALL_TESTS();
}
