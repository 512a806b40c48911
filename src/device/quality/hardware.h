#pragma once
// For a machine that no database knows: what its processor is made of, and a tree that turns that into a tier.

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

#include "base/describe_fwd.h"
#include "engine/assets/asset_type.h"

namespace device {

// Cores of one kind.
struct Cluster {
  // In kHz; -1 where none is listed.
  int32_t maxFrequency = -1;
  int32_t descriptor = 0;
  int32_t manufacturer = 0;
  int32_t count = 1;
};

class IHWCapabilities {
 public:
  virtual ~IHWCapabilities() = default;

  // That of the last processor first. None if they can't be read.
  virtual std::vector<Cluster> CollectCPUInfo() const = 0;
  // In megabytes.
  virtual int32_t GetSystemMemorySize() const;
};

class HWCapabilities final : public IHWCapabilities {
 public:
  // No library here can count them.
  static int32_t GetMaliGPUCoreCount() { return 0; }

  // The folder that has proc/ and sys/.
  explicit HWCapabilities(std::filesystem::path root = "/") : root(std::move(root)) {}

  std::vector<Cluster> CollectCPUInfo() const override;
  // Of the first core: its highest, or in a virtual machine its present one. 0 if neither can be read.
  int32_t ProcessorMegahertz() const;

 private:
  std::filesystem::path root;
};

// The lists have an entry for each node; the first is the root.
struct DecisionTree : engine::DataAsset {
  static void Describe(base::Describing<DecisionTree>& type);

  // A Tier's number, or -1.
  int32_t InferTier(const std::vector<Cluster>& clusters, int32_t memoryMegabytes) const;

  // Both are -1 at a leaf.
  std::vector<int32_t> leftChildren;
  std::vector<int32_t> rightChildren;
  // A place in featureNames. A value up to the threshold goes left.
  std::vector<int32_t> feature;
  std::vector<float> threshold;
  std::vector<int32_t> tier;

  // "C1 Frequency" to "C3 Frequency", in GHz; "C1 Layout" to "C3 Layout"; "Memory".
  std::vector<std::string> featureNames;
};

}  // namespace device
