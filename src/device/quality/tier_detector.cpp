/*
 * Finds a device's performance tier from its model and graphics names. GetTierAccordingToDatabase
 * tries the sources in a fixed order: the hashed model, the model's rows told apart by graphics,
 * the graphics alone, the Apple model family, and last a decision tree over the processor and
 * memory. The first source with an answer ends the search, and the result says which it was. Names
 * are lowered and unified before they are compared, so the database's names have to be in that
 * same form.
 */
#include "device/quality/tier_detector.h"

#include <re2/re2.h>

#include "base/errors.h"
#include "base/text.h"
#include "base/type.h"
#include "engine/assets/assets.h"
#include "engine/core/registry.h"
#include "engine/platform/app.h"
#include "framework/logging.h"

namespace device {

DESCRIBE(PerformanceTierBase) {
  type.FIELD(models).FIELD(tiers).FIELD(gpuModels).FIELD(gpuNames).FIELD(gpuTiers).FIELD(gpuDeviceCount);
  type.FIELD(iphoneTier).FIELD(ipadTier).FIELD(ignoreDetectionByGPU);
}
DATA_ASSET(PerformanceTierBase);

DESCRIBE(DeviceTierProvider) {
  type.FIELD(PerformanceTierBase);
}
DATA_ASSET(DeviceTierProvider);

namespace {

using enum DetectionType;
using framework::ConsoleLog;

// Gives a value-initialised T past the end, such as 0 for a count, so columns of the database may
// be shorter than others.
template <class T>
T At(const std::vector<T>& values, size_t index) {
  return index < values.size() ? values[index] : T();
}

bool Contains(std::string_view text, std::string_view part) {
  return text.find(part) != std::string_view::npos;
}

bool IsMali(std::string_view name) {
  return Contains(name, "mali") || Contains(name, "immortalis");
}

// Drivers write one processor's name in many ways.
std::string Unified(std::string name) {
  // The patterns are in lower case, so the name must be lowered already. "adreno (tm) 740" becomes
  // "adreno 740".
  RE2::GlobalReplace(&name, R"(\(tm\) )", "");
  RE2::GlobalReplace(&name, " rogue ", " ");
  RE2::GlobalReplace(&name, "samsung ", "");
  // A V3D is called by its version, which later drivers follow with a revision.
  RE2::Replace(&name, R"(^(v3d \d+\.\d+)\..*)", R"(\1)");
  std::string family;
  std::string cores;
  if (IsMali(name)) {
    // Writes the core count in one way: "mali-g710 mc7" gives the family "mali-g710" and 7 cores,
    // hence "mali-g710 mp7".
    const bool hasCores = RE2::PartialMatch(name, R"((\w*[-| ][a-z]\d*)\s?(.*m\w(\d*)))", &family, nullptr, &cores);
    return hasCores ? family + " mp" + cores : name;
  }
  // Cuts off what follows the number. The pattern wants a space after it, so a plain "adreno 740"
  // stays as it is, and a match that doesn't end in a digit is dropped.
  return Contains(name, "adreno") && RE2::PartialMatch(name, R"((\w*\s\d*)\s)", &family) && std::isdigit(family.back())
             ? family
             : name;
}

std::string WithCoreCount(const std::string& name, int32_t cores) {
  // Completes just those Mali names that carry no count yet: with 10 cores "mali-g710" becomes
  // "mali-g710 mp10".
  if (!IsMali(name) || Contains(name, "mc") || Contains(name, "mp")) return name;
  if (cores > 0) return name + " mp" + std::to_string(cores);
  ConsoleLog::Warning("Unable to retrieve core count for mali gpu: " + name);
  return name;
}

bool IsSameGpu(std::string_view listed, std::string_view unified) {
  // Names that don't start with "mali" must be equal. A Mali name may lack the core count that the
  // listed one has.
  if (!unified.starts_with("mali")) return listed == unified;
  const size_t start = listed.find(unified);
  if (start == std::string_view::npos) return false;
  const std::string_view rest = listed.substr(start + unified.size());
  // The name must end here or be followed by a space; otherwise "mali-g7" would match "mali-g710
  // mp7".
  return rest.empty() || rest.front() == ' ';
}

// Needs at least one row. The first row with the same graphics decides; if none has it, or its
// graphics have no tier, the tier of the first row is used.
Tier ByModelAndGpu(const PerformanceTierBase& database, const std::vector<size_t>& rows, std::string_view gpu) {
  for (const size_t row : rows) {
    const auto index = static_cast<size_t>(At(database.gpuModels, row));
    if (!IsSameGpu(At(database.gpuNames, index), gpu)) continue;
    if (const Tier tier = At(database.gpuTiers, index); tier != Tier::None) return tier;
    break;
  }
  return At(database.tiers, rows.front());
}

// An exact name wins at once. Otherwise the candidate with the most devices is taken, the first
// one on a tie. No value means that nothing matched and the search may go on, while Tier::None is
// an answer that ends it.
std::optional<Tier> ByGpu(const PerformanceTierBase& database, std::string_view gpu, std::string_view fullName) {
  std::vector<size_t> candidates;
  for (size_t index = 0; index < database.gpuNames.size(); ++index) {
    if (database.gpuNames[index] == fullName) return At(database.gpuTiers, index);
    if (IsSameGpu(database.gpuNames[index], gpu)) candidates.push_back(index);
  }
  if (candidates.empty()) return std::nullopt;
  const auto devices = [&](size_t index) { return At(database.gpuDeviceCount, index); };
  const size_t commonest = *std::ranges::max_element(candidates, {}, devices);
  // With several candidates and no device counted for them there is nothing to choose by.
  return candidates.size() > 1 && devices(commonest) == 0 ? Tier::None : At(database.gpuTiers, commonest);
}

// That of the family, or of the nearest older one that has one.
Tier ByFamily(const PerformanceTierBase& database, const std::string& model) {
  const bool isPhone = Contains(model, "iphone");
  int family = 0;
  if ((!isPhone && !Contains(model, "ipad")) || !RE2::PartialMatch(model, R"([a-z]*(\d*),\d*)", &family))
    return Tier::None;
  const std::vector<Tier>& tiers = isPhone ? database.iphoneTier : database.ipadTier;
  // Family n is at position n - 1, and a family newer than the list starts from its last entry.
  // With 4 entries, "iphone14,2" begins at the fourth and walks down past None.
  for (size_t count = std::min<size_t>(family, tiers.size()); count > 0; --count) {
    if (tiers[count - 1] != Tier::None) return tiers[count - 1];
  }
  return Tier::None;
}

}  // namespace

int32_t PerformanceTierDetector::GetDeterministicHashCode(std::string_view text) {
  // Characters go to the two sums in turn. The sums are unsigned because they overflow regularly,
  // which wraps for unsigned numbers but is undefined for signed ones. The database stores these
  // hashes, so a change here would make its models unfindable.
  std::array<uint32_t, 2> sums{352654597, 352654597};
  size_t position = 0;
  for (const char16_t unit : base::ToUnits(text)) {
    uint32_t& sum = sums[position++ % 2];
    sum = (sum * 33) ^ unit;
  }
  return static_cast<int32_t>(sums[0] + sums[1] * 1566083941);
}

DetectedTier PerformanceTierDetector::DetectTier() const {
  if (!database) return {Tier::None, ProblemWithDatabase};
  // Detection goes on after the error, as missing counts are read as 0.
  if (database->gpuDeviceCount.size() < database->gpuNames.size()) {
    ConsoleLog::Error("PerformanceTierBase is outdated! Re-Export data from PerformanceTierBaseManager!");
  }
  return GetTierAccordingToDatabase(engine::App::Device().model, engine::App::Device().graphics);
}

// Requires a database; DetectTier checks for it before calling, and other callers have to do so
// themselves.
DetectedTier PerformanceTierDetector::GetTierAccordingToDatabase(std::string_view deviceModel,
                                                                 std::string_view graphicsDeviceName) const {
  const std::string model = base::ToLower(deviceModel);
  const std::string gpu = Unified(base::ToLower(graphicsDeviceName));
  const std::string fullName = WithCoreCount(gpu, maliCoreCount);
  const int32_t hash = GetDeterministicHashCode(model);
  std::vector<size_t> rows;
  for (size_t row = 0; row < database->models.size(); ++row) {
    if (database->models[row] == hash) rows.push_back(row);
  }
  // A model with a single row is settled without looking at its graphics.
  if (rows.size() == 1) return {At(database->tiers, rows.front()), DetectedByModel};
  if (rows.size() > 1 && !model.empty()) return {ByModelAndGpu(*database, rows, gpu), DetectedByModelAndGpu};

  if (!database->ignoreDetectionByGPU && !gpu.empty()) {
    // Ends the search even if the tier is None, so the family and the tree aren't tried then.
    if (const auto tier = ByGpu(*database, gpu, fullName)) return {*tier, DetectedByGpu};
  }
  if (const Tier tier = ByFamily(*database, model); tier != Tier::None) return {tier, DetectedByInference};
  if (!inferenceDecisionTree || !hwCapabilities) return {Tier::None, CanNotDetect};
  const int32_t inferred =
      inferenceDecisionTree->InferTier(hwCapabilities->CollectCPUInfo(), hwCapabilities->GetSystemMemorySize());
  return {static_cast<Tier>(inferred), DetectedByInference};
}

engine::Ref<DeviceTierProvider> DeviceTierProvider::Instance() {
  // Asked first, so that a missing asset is reported with the path where it was expected.
  if (!engine::Assets::Knows<DeviceTierProvider>("TierProvider")) {
    throw base::InvalidDataError("Should have found a DeviceTierProvider DataSheet at path TierProvider");
  }
  return engine::Assets::Get<DeviceTierProvider>("TierProvider");
}

DetectedTier DeviceTierProvider::DetectTier() const {
  const DetectedTier detected = DetectQuietly();
  // Emitted on each call, also when no tier was found, and before the caller gets the result.
  OnTierDetected.Emit(detected);
  return detected;
}

}  // namespace device
