#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

ENUM(HelpCenterPage, YSTRA_HELP_CENTER_PAGE_MAIN = 0, YSTRA_HELP_CENTER_PAGE_DELETE_ACCOUNT = 1)

struct HelpCenterAbTest {
  Text Name;
  int32_t TestCase = 0;
  NATIVE_RECORD(HelpCenterAbTest, Name, TestCase)
};
static_assert(LaidOut<HelpCenterAbTest>(16, {0, 8}));

struct HelpCenterBoosterInventoryItem {
  int32_t Id = 0;
  int32_t Amount = 0;
  NATIVE_RECORD(HelpCenterBoosterInventoryItem, Id, Amount)
};
static_assert(LaidOut<HelpCenterBoosterInventoryItem>(8, {0, 4}));

struct HelpCenterOption {
  Text Name;
  Text Value;
  NATIVE_RECORD(HelpCenterOption, Name, Value)
};
static_assert(LaidOut<HelpCenterOption>(16, {0, 8}));

struct HelpCenterOptionalParams {
  Text LastLevel;
  int32_t GoldBalance = 0;
  UnsignedList<HelpCenterAbTest> ActiveAbTests;
  UnsignedList<HelpCenterBoosterInventoryItem> BoosterInventoryItems;
  UnsignedList<HelpCenterOption> Options;
  NATIVE_RECORD(HelpCenterOptionalParams, LastLevel, GoldBalance, ActiveAbTests, BoosterInventoryItems, Options)
};
static_assert(LaidOut<HelpCenterOptionalParams>(64, {0, 8, 16, 32, 48}));

// Takes the app's version and id, the article and the section on deleting an account, and the support chat's handle.
struct HelpCenterApi : Api<ModuleId::HelpCenter, Text, int32_t, Text, Text, Text> {
  using OnClosed = Callback<UserData>;
  SLOT(0, show, int64_t(HelpCenterPage, HelpCenterOptionalParams, OnClosed, UserData));
};

}  // namespace native
