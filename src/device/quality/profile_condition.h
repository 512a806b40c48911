#pragma once

#include <string>
#include <vector>

#include "device/quality/tier_detector.h"

namespace device {

ENUM(DeviceSpecField, DeviceType = 0, DeviceModel = 1, GraphicsDeviceType = 2, GraphicsDeviceName = 3,
     GraphicsMemorySize = 4, SystemMemorySize = 5, ScreenDpi = 6, DeviceTier = 7, RuntimePlatform = 8)
// The last three are for texts only.
ENUM(Comparison, Equal = 0, Greater = 1, Less = 2, GreaterEqual = 3, LessEqual = 4, EqualIgnoreCase = 5, Regex = 6,
     RegexIgnoreCase = 7)

struct DeviceSpecs {
  static DeviceSpecs OfThisMachine(Tier tier);

  // 1 is a desktop.
  int32_t DeviceType = 1;
  std::string DeviceModel = {};
  // 0 is drawing in software, 1 a graphics processor.
  int32_t GraphicsDeviceType = 0;
  std::string GraphicsDeviceName = {};
  // In megabytes.
  int32_t GraphicsMemorySize = 0;
  int32_t SystemMemorySize = 0;
  float ScreenDpi = 0;
  Tier DeviceTier = Tier::None;
  // 1 is Linux.
  int32_t RuntimePlatform = 1;
};

struct DeviceSpecsComparison {
  static void Describe(base::Describing<DeviceSpecsComparison>& type);

  bool Evaluate(const DeviceSpecs& specs) const;

  DeviceSpecField field{};
  Comparison comparison{};
  // The one of the field's kind counts.
  int32_t IntValue = 0;
  std::string StringValue = {};
  float FloatValue = 0;
};

// It holds if all comparisons of any one group do, or if it has no group.
struct ProfileCondition {
  struct Group {
    static void Describe(base::Describing<Group>& type);

    std::vector<DeviceSpecsComparison> Comparisons;
  };

  static void Describe(base::Describing<ProfileCondition>& type);

  bool Evaluate(const DeviceSpecs& specs) const;

  std::vector<Group> comparisonsWithOr;
};

}  // namespace device
