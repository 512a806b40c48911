#pragma once

#include "board/mat/mat_controller.h"
#include "engine/testing/test_world.h"
#include "precompiled_for_tests.h"
#include "precompiled_game.h"
