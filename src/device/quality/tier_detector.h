#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/enum.h"
#include "base/signal.h"
#include "device/quality/hardware.h"
#include "engine/core/object.h"

namespace device {

SIZED_ENUM(Tier, uint8_t, None = 0, Unsupported = 1, UltraLow = 2, Low = 3, Medium = 4, High = 5, Ultra = 6)
ENUM(DetectionType, CanNotDetect = 0, DetectedByModel = 1, DetectedByModelAndGpu = 2, DetectedByGpu = 3,
     ProblemWithDatabase = 4, DetectedByInference = 5)

struct DetectedTier {
  bool operator==(const DetectedTier&) const = default;

  Tier tier = Tier::None;
  DetectionType detectionType = DetectionType::CanNotDetect;
};

// The machines that we know. Within a group the lists run side by side; a missing entry counts as 0.
struct PerformanceTierBase : engine::DataAsset {
  static void Describe(base::Describing<PerformanceTierBase>& type);

  // The hash of a model's name in lower case. A model stands once for each graphics processor that it comes with.
  std::vector<int32_t> models;
  std::vector<Tier> tiers;
  // Places in the next group.
  std::vector<int32_t> gpuModels;

  std::vector<std::string> gpuNames;
  std::vector<Tier> gpuTiers;
  std::vector<int32_t> gpuDeviceCount;

  // By family, from 1.
  std::vector<Tier> iphoneTier;
  std::vector<Tier> ipadTier;
  bool ignoreDetectionByGPU = false;
};

struct PerformanceTierDetector {
  static int32_t GetDeterministicHashCode(std::string_view text);

  // Of this machine.
  DetectedTier DetectTier() const;
  DetectedTier GetTierAccordingToDatabase(std::string_view deviceModel, std::string_view graphicsDeviceName) const;

  const PerformanceTierBase* database = nullptr;
  // With both, the tier of an unknown machine is inferred from its processor and memory.
  const DecisionTree* inferenceDecisionTree = nullptr;
  const IHWCapabilities* hwCapabilities = nullptr;
  int32_t maliCoreCount = HWCapabilities::GetMaliGPUCoreCount();
};

// The game's detector, with the shipped database.
class DeviceTierProvider : public engine::DataAsset {
 public:
  static void Describe(base::Describing<DeviceTierProvider>& type);
  static engine::Ref<DeviceTierProvider> Instance();

  // At every detection.
  static inline base::Signal<DetectedTier> OnTierDetected;

  DetectedTier DetectTier() const;
  // The same without the event.
  DetectedTier DetectQuietly() const {
    return PerformanceTierDetector{.database = PerformanceTierBase.Get()}.DetectTier();
  }

 private:
  engine::OptionalRef<device::PerformanceTierBase> PerformanceTierBase;
};

}  // namespace device
