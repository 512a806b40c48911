#pragma once

#include "precompiled_for_tests.h"
#include "precompiled_game.h"
