/*
 * Tests how a device's tier is found and how profiles are chosen and combined from it. The
 * detector is fed small hand-made databases and a decision tree, and the hardware reader gets a
 * fake system root under the test's own folder. Conditions are tried alone first, then through
 * ProfileManager with the low and base profiles from the assets. Expected values depend on the
 * exact order of rows in these tables, so a row can't be moved without checking the cases.
 */
#include <gmock/gmock.h>

#include "base/errors.h"
#include "device/quality/game_profiles.h"
#include "device/quality/profile_manager.h"
#include "engine/assets/assets.h"
#include "engine/platform/files.h"
#include "engine/testing/test_world.h"

namespace device {
namespace {

using enum DetectionType;
using enum Tier;

class Quality : public testing::Test, public engine::TestWorld {};

TEST_F(Quality, AModelsHashIsTheSameOnEveryMachine) {
  EXPECT_EQ(PerformanceTierDetector::GetDeterministicHashCode(""), 757602046);
  // Here "a" and "c" go into the first sum and "b" into the second, so both halves take part; the
  // negative result also pins the conversion to a signed number.
  EXPECT_EQ(PerformanceTierDetector::GetDeterministicHashCode("abc"), -320589142);
}

TEST_F(Quality, AMachineIsFoundByItsModelItsGraphicsOrItsFamily) {
  const auto hash = PerformanceTierDetector::GetDeterministicHashCode;
  const auto database = engine::New<PerformanceTierBase>();
  // Hashed in lower case, because the detector lowers the model before hashing it. "twice" has two
  // rows, so its graphics must decide between them.
  database->models = {hash("once"), hash("twice"), hash("twice")};
  database->tiers = {UltraLow, Low, Low};
  // Positions in gpuNames: the first two models point to "mali-g710 mp7", the third to "adreno
  // 740".
  database->gpuModels = {0, 0, 2};
  database->gpuNames = {"mali-g710 mp7", "mali-g710 mp10", "adreno 740", "v3d 4.2", "mali-g78 mp14", "mali-g78 mp20"};
  database->gpuTiers = {Medium, High, Ultra, Low, Low, Medium};
  // One short: the last counts as 0.
  database->gpuDeviceCount = {9, 1, 1, 1, 3};
  // Family n is at position n - 1. Family 3 has None and falls back to 2, which is Low; family 14
  // is past the end and starts from the last entry, High.
  database->iphoneTier = {Unsupported, Low, None, High};
  const PerformanceTierDetector detector{.database = database.Get(), .maliCoreCount = 10};

  // "Mali-G710" gets " mp10" from the core count and so matches the second name exactly, although
  // the first has more devices. "Mali-G78" becomes "mp10" too, which isn't listed, so the commoner
  // of its two entries wins, 3 devices against 0. "Mali-G7" must not match "mali-g710" or
  // "mali-g78" merely as a prefix.
  const std::tuple<const char*, const char*, DetectedTier> cases[] = {
      {"Once", "Adreno (TM) 740", {UltraLow, DetectedByModel}},
      {"Twice", "Adreno (TM) 740", {Ultra, DetectedByModelAndGpu}},
      {"Twice", "Other", {Low, DetectedByModelAndGpu}},
      {"New", "Mali-G710", {High, DetectedByGpu}},
      {"New", "Mali-G710 MC7", {Medium, DetectedByGpu}},
      {"New", "Mali-G78", {Low, DetectedByGpu}},
      {"New", "Mali-G7", {None, CanNotDetect}},
      {"New", "V3D 4.2.14.0", {Low, DetectedByGpu}},
      {"iPhone3,1", "", {Low, DetectedByInference}},
      {"iPhone14,2", "", {High, DetectedByInference}},
  };
  for (const auto& [model, graphics, expected] : cases) {
    EXPECT_EQ(detector.GetTierAccordingToDatabase(model, graphics), expected) << model << " with " << graphics;
  }
  EXPECT_EQ(PerformanceTierDetector().DetectTier(), (DetectedTier{None, ProblemWithDatabase}));
}

TEST_F(Quality, AnUnknownMachineIsJudgedByItsFastestCores) {
  std::string processors;
  for (int core = 0; core < 3; ++core) {
    const bool isBig = core == 2;
    processors += std::string("processor\t: ") + std::to_string(core) + "\nCPU implementer\t: 0x41\nCPU part\t: ";
    // Cores 0 and 1 share a part number and frequencies, while core 2 differs in both, which
    // should give two clusters.
    processors += isBig ? "0xd41\n\n" : "0xd05\n\n";
    const auto folder = Folder() / "sys/devices/system/cpu" / ("cpu" + std::to_string(core)) / "cpufreq";
    engine::Files::Replace(folder / "scaling_available_frequencies", isBig ? "300000 2800000\n" : "300000 1800000\n");
  }
  engine::Files::Replace(Folder() / "proc/cpuinfo", processors);
  const HWCapabilities hardware(Folder());
  const auto clusters = hardware.CollectCPUInfo();
  // Has to stop the test on failure, as the next line reads the second cluster. That one has the
  // two slower cores, so the faster cluster comes first.
  ASSERT_THAT(clusters, testing::SizeIs(2));
  EXPECT_EQ(clusters[1].count, 2);

  const auto tree = engine::New<DecisionTree>();
  tree->featureNames = {"C1 Frequency"};
  // Node 0 compares the feature with 2.5 and leads to node 1 or 2. Those have -1 for children and
  // carry the tiers 3 and 5.
  tree->leftChildren = {1, -1, -1};
  tree->rightChildren = {2, -1, -1};
  tree->feature = {0, -1, -1};
  tree->threshold = {2.5f, 0, 0};
  tree->tier = {0, 3, 5};
  // An empty database makes the lookups by model and graphics miss, so the question reaches the
  // tree.
  const auto nothingKnown = engine::New<PerformanceTierBase>();
  const PerformanceTierDetector detector{nothingKnown.Get(), tree.Get(), &hardware};
  EXPECT_EQ(detector.GetTierAccordingToDatabase("New", "Other"), (DetectedTier{High, DetectedByInference}));
}

TEST_F(Quality, TheProcessorsSpeedIsItsHighestWhereTheSystemKnowsIt) {
  const HWCapabilities hardware(Folder());
  EXPECT_EQ(hardware.ProcessorMegahertz(), 0);
  std::filesystem::create_directories(Folder() / "proc");
  engine::Files::Replace(Folder() / "proc/cpuinfo", "cpu family\t: 6\ncpu MHz\t\t: 1200.500\n");
  // The fraction is dropped: 1200.500 becomes 1200.
  EXPECT_EQ(hardware.ProcessorMegahertz(), 1200);
  const auto core = Folder() / "sys/devices/system/cpu/cpu0/cpufreq";
  std::filesystem::create_directories(core);
  // This file counts in kilohertz, so 3400000 is 3400 MHz, and it takes precedence over the speed
  // in cpuinfo, which is still there.
  engine::Files::Replace(core / "cpuinfo_max_freq", "3400000\n");
  EXPECT_EQ(hardware.ProcessorMegahertz(), 3400);
}

TEST_F(Quality, AComparisonReadsTheFieldItNames) {
  using enum Comparison;
  using enum DeviceSpecField;
  const DeviceSpecs specs{.DeviceModel = "Slate", .GraphicsDeviceName = "Big Painter 3", .ScreenDpi = 400};
  // The numbers and texts after the comparison fill IntValue, StringValue and FloatValue in that
  // order, so a ScreenDpi case has to pass the first two to reach the third.
  const std::pair<DeviceSpecsComparison, bool> cases[] = {
      {{DeviceModel, Equal, 0, "slate"}, false},
      {{DeviceModel, EqualIgnoreCase, 0, "slate"}, true},
      {{DeviceModel, Less, 0, "apple"}, true},
      {{GraphicsDeviceName, Regex, 0, "Painter"}, true},
      {{GraphicsDeviceName, Regex, 0, "painter"}, false},
      {{GraphicsDeviceName, RegexIgnoreCase, 0, "painter"}, true},
      {{ScreenDpi, GreaterEqual, 0, "", 400}, true},
      {{ScreenDpi, Greater, 0, "", 400}, false},
  };
  for (const auto& [comparison, holds] : cases) EXPECT_EQ(comparison.Evaluate(specs), holds) << comparison.StringValue;
  EXPECT_THROW(DeviceSpecsComparison({SystemMemorySize, Regex}).Evaluate(specs), base::NotImplementedError);
  EXPECT_TRUE(ProfileCondition().Evaluate(specs));
  // A group without comparisons holds, just as a condition without groups does.
  EXPECT_TRUE(ProfileCondition{{ProfileCondition::Group()}}.Evaluate(specs));
}

TEST_F(Quality, TheLowProfileIsForLowTiersAndForLittleMemory) {
  ProfileManager& manager = ProfileManager::Instance();
  // Registered before the base profile on purpose of the last check: the names come out by
  // priority, not in this order.
  manager.Register(engine::Assets::Get<Profile>("low_profile"));
  manager.Register(engine::Assets::Get<Profile>("base_profile"));
  // High with 2999 is caught by its memory alone, and Unsupported with 8000 by its tier alone.
  // None with 3000 escapes both, so an unknown tier doesn't count as low.
  const std::tuple<Tier, int32_t, float> cases[] = {
      {Low, 4000, 0.75f}, {Medium, 4000, 1}, {High, 2999, 0.75f}, {None, 3000, 1}, {Unsupported, 8000, 0.75f}};
  for (const auto& [tier, memory, scale] : cases) {
    // Stands in for the real machine, so the results don't depend on where the test runs.
    manager.userDeviceSpecs = DeviceSpecs{.SystemMemorySize = memory, .DeviceTier = tier};
    manager.Apply();
    EXPECT_EQ(GetComponent<GeneralSettingsComponent>(manager.Stack()).RenderScale.value, scale) << memory;
  }
  EXPECT_EQ(manager.ActiveProfileNames(), "base_profile, low_profile, ");
}

}  // namespace
}  // namespace device
