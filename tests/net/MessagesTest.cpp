#include "net/messages/ResponseTop.h"
#include <gtest/gtest.h>
TEST(Messages, X) { EXPECT_EQ(NetworkModel::Messages().size(), 201u); }
