#pragma once

#include <gtest/gtest.h>

#include "engine/testing/test_world.h"

namespace engine {

// A fixture with a fresh world. The test fails on every error that is logged and not taken.
class EngineTest : public ::testing::Test, public TestWorld {
 public:
  using TestWorld::Run;

  ~EngineTest() override {
    Close();
    for (const std::string& error : TakeErrors()) ADD_FAILURE() << "Logged: " << error;
  }
};

}  // namespace engine
