#include "foundation/Basics.h"
#include "engine/App.h"
#include "engine/scene/Layout.h"
#include <gtest/gtest.h>

// A part, setting or template that got another name is found here, with the file and line that still use the old one.
TEST(Layouts, EachOneFindsWhatItNames) {
  App::Start({.stepped = true});
  Layouts::AddFolder("src");
  auto aside = Object::Create("Aside");
  aside->SetActive(false);                       // so that nothing in them runs
  for (auto& name : Layouts::Names()) EXPECT_NO_THROW(Layouts::Create(name, aside)) << name;
  EXPECT_GT(aside->Children().size(), 200u);
  App::End();
}
