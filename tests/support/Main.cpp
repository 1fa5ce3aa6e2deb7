#include "foundation/text/MessageManager.h"
#include <gtest/gtest.h>

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  MessageManager::Initialize();
  return RUN_ALL_TESTS();
}
