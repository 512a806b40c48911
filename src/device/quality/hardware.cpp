/*
 * Reads what a Linux system tells about its processor and places the machine in a tier.
 * CollectCPUInfo merges equal cores into clusters, and InferTier turns these and the memory size
 * into named features and walks a decision tree with them. A processor that can't be read gives an
 * empty list, which InferTier answers with -1.
 */
#include "device/quality/hardware.h"

#include <fmt/core.h>
#include <re2/re2.h>

#include <fstream>
#include <sstream>

#include "base/type.h"
#include "engine/core/registry.h"
#include "engine/platform/app.h"
#include "framework/logging.h"

namespace device {

DESCRIBE(DecisionTree) {
  type.FIELD(leftChildren).FIELD(rightChildren).FIELD(feature).FIELD(threshold).FIELD(tier).FIELD(featureNames);
}
DATA_ASSET(DecisionTree);

namespace {

using framework::ConsoleLog;

// The system's files don't know their size.
std::optional<std::string> ReadToTheEnd(const std::filesystem::path& file) {
  std::ifstream stream(file);
  if (!stream) return std::nullopt;
  std::ostringstream text;
  text << stream.rdbuf();
  return text.str();
}

// The pattern must have one group, the digits. Each match moves rest forward, so the loop ends
// when no match is left. With radix 16 the prefix may stay: "0xd05" gives 3333.
std::vector<int32_t> NumbersIn(const std::string& text, const char* pattern, int radix) {
  const RE2 expression(pattern);
  std::vector<int32_t> numbers;
  re2::StringPiece rest(text);
  for (std::string digits; RE2::FindAndConsume(&rest, expression, &digits);) {
    numbers.push_back(static_cast<int32_t>(std::strtol(digits.c_str(), nullptr, radix)));
  }
  return numbers;
}

// The list rises or falls, and may have an odd value at its end.
int32_t PeakFrequency(const std::string& list) {
  const std::vector<int32_t> all = NumbersIn(list, R"((\d+))", 10);
  // Handles short lists first, since size() - 2 would wrap around below two entries.
  if (all.size() < 2) return all.empty() ? -1 : all.front();
  // For "300000 1800000 2400000 998400" the candidates are 300000, 998400 and 2400000, and the
  // last of these wins.
  return std::max({all.front(), all.back(), all[all.size() - 2]});
}

// New kinds go to the end, so clusters stay in the order in which they were first met; "C1" to
// "C3" count on that.
void AddCore(std::vector<Cluster>& clusters, const Cluster& core) {
  const auto same = std::ranges::find_if(clusters, [&](const Cluster& each) {
    return each.maxFrequency == core.maxFrequency && each.descriptor == core.descriptor &&
           each.manufacturer == core.manufacturer;
  });
  if (same == clusters.end()) return clusters.push_back(core);
  ++same->count;
}

std::optional<float> ValueOf(const std::string& name, const std::vector<Cluster>& clusters, int32_t memoryMegabytes) {
  if (name == "Memory") return memoryMegabytes;
  size_t ordinal = 0;
  std::string what;
  if (!RE2::FullMatch(name, "C([1-3]) (Frequency|Layout)", &ordinal, &what)) return std::nullopt;
  // A machine with two clusters answers 0 for "C3 Frequency", so the tree can still be walked. No
  // value at all is kept for names that aren't understood.
  if (ordinal > clusters.size()) return 0;
  const Cluster& cluster = clusters[ordinal - 1];
  // From kHz to GHz: 2400000 gives 2.4.
  return what == "Layout" ? static_cast<float>(cluster.count) : static_cast<float>(cluster.maxFrequency) * 0.000001f;
}

}  // namespace

int32_t IHWCapabilities::GetSystemMemorySize() const {
  return engine::App::Device().memoryMegabytes;
}

std::vector<Cluster> HWCapabilities::CollectCPUInfo() const {
  const std::string text = ReadToTheEnd(root / "proc/cpuinfo").value_or("");
  // Only the number of matches counts, so one digit is enough, and "processor : 12" is still one
  // match.
  const size_t processors = NumbersIn(text, R"(processor[^\d]*(\d))", 10).size();
  const auto parts = NumbersIn(text, R"((?i)CPU part[^\d]*(0[xX][0-9a-fA-F]+))", 16);
  const auto implementers = NumbersIn(text, R"((?i)CPU implementer[^\d]*(0[xX][0-9a-fA-F]+))", 16);
  // Parts and implementers are assigned to cores by position, which needs equal counts. An
  // unreadable file gives three zeros, passes, and ends in an empty list without the warning.
  if (parts.size() != processors || implementers.size() != processors) {
    ConsoleLog::Warning("Unable to grab CPU info due to parsing data count mismatch.");
    return {};
  }
  std::vector<Cluster> clusters;
  // The test comes before the decrement, so with 8 processors the body sees 7 down to 0.
  for (size_t core = processors; core-- > 0;) {
    const auto frequencies =
        ReadToTheEnd(root / fmt::format("sys/devices/system/cpu/cpu{}/cpufreq/scaling_available_frequencies", core));
    // One core without its file voids the whole result, as a partial list would give wrong counts.
    if (!frequencies) return {};
    AddCore(clusters, {PeakFrequency(*frequencies), parts[core], implementers[core]});
  }
  return clusters;
}

int32_t HWCapabilities::ProcessorMegahertz() const {
  const auto firstIn = [this](const char* file, const char* pattern) {
    const std::vector<int32_t> numbers = NumbersIn(ReadToTheEnd(root / file).value_or(""), pattern, 10);
    return numbers.empty() ? 0 : numbers.front();
  };
  const int32_t kilohertz = firstIn("sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq", R"((\d+))");
  // The first file is in kHz, the fallback in MHz already. Its pattern stops at the decimal point,
  // so 2419.2 gives 2419.
  return kilohertz > 0 ? kilohertz / 1000 : firstIn("proc/cpuinfo", R"(cpu MHz\s*:\s*(\d+))");
}

int32_t DecisionTree::InferTier(const std::vector<Cluster>& clusters, int32_t memoryMegabytes) const {
  if (clusters.empty()) return -1;
  std::vector<float> values;
  for (const std::string& name : featureNames) {
    const std::optional<float> value = ValueOf(name, clusters, memoryMegabytes);
    if (!value) {
      ConsoleLog::Warning("Unrecognized inference feature: " + name);
      return -1;
    }
    values.push_back(*value);
  }
  // A sound tree has no way that is longer than its list of nodes.
  size_t node = 0;
  for (size_t step = 0; step < tier.size() && node < tier.size(); ++step) {
    if (leftChildren.at(node) == -1 && rightChildren.at(node) == -1) return tier[node];
    // With a threshold of 2, a value of 1.8 goes left and 2.4 right. A node without a left child
    // goes right whatever the value.
    const bool goesLeft = leftChildren[node] != -1 && values.at(feature.at(node)) <= threshold.at(node);
    // A missing right child, -1, becomes a huge unsigned number, which ends the loop and gives -1.
    node = goesLeft ? leftChildren[node] : rightChildren.at(node);
  }
  return -1;
}

}  // namespace device
