/*
 * Decides whether a machine fits a profile by comparing its specs with constants from the
 * profile's data. ProfileCondition::Evaluate asks its groups, a group asks its comparisons, and a
 * comparison picks one spec by its field and hands it to Compare or, for texts, to CompareTexts.
 * No state is kept between calls, so the answer depends on the condition and the DeviceSpecs
 * passed in. A comparison that doesn't suit the kind of value throws instead of answering false.
 */
#include "device/quality/profile_condition.h"

#include <re2/re2.h>

#include "base/errors.h"
#include "base/text.h"
#include "base/type.h"
#include "engine/platform/app.h"

namespace device {

DESCRIBE(DeviceSpecsComparison) {
  type.FIELD(field).FIELD(comparison).FIELD(IntValue).FIELD(StringValue).FIELD(FloatValue);
}

DESCRIBE(ProfileCondition::Group) {
  type.FIELD(Comparisons);
}

DESCRIBE(ProfileCondition) {
  type.FIELD(comparisonsWithOr);
}

namespace {

// Floats are compared exactly, without a tolerance. Strings go by their characters' codes, so
// "Slate" is less than "apple", because capitals come first.
template <class T>
bool Compare(const T& device, Comparison comparison, const T& constant) {
  switch (comparison) {
    case Comparison::Equal:
      return device == constant;
    case Comparison::Greater:
      return device > constant;
    case Comparison::Less:
      return device < constant;
    case Comparison::GreaterEqual:
      return device >= constant;
    case Comparison::LessEqual:
      return device <= constant;
    case Comparison::EqualIgnoreCase:
      throw base::NotImplementedError("Case insensitive equality comparison only supported for strings");
    case Comparison::Regex:
      throw base::NotImplementedError("Regex comparison only supported for strings");
    case Comparison::RegexIgnoreCase:
      throw base::NotImplementedError("Regex case insensitive comparison only supported for strings");
  }
  throw base::ArgumentOutOfRangeError("comparison", base::TextOf(comparison));
}

bool Search(const std::string& text, const std::string& pattern) {
  // Compiled anew on each call. Quiet keeps RE2 from logging a bad pattern, which the exception
  // below reports instead.
  const RE2 expression(pattern, RE2::Quiet);
  if (!expression.ok()) throw base::FormatError(expression.error());
  // The pattern may match anywhere in the text; one that must cover it all needs its own ^ and $.
  return RE2::PartialMatch(text, expression);
}

// Takes out the three text-only comparisons first, since Compare throws for them.
bool CompareTexts(const std::string& device, Comparison comparison, const std::string& constant) {
  if (comparison == Comparison::EqualIgnoreCase) return base::EqualsAnyCase(device, constant);
  if (comparison == Comparison::Regex) return Search(device, constant);
  if (comparison == Comparison::RegexIgnoreCase) return Search(device, "(?i)" + constant);
  return Compare(device, comparison, constant);
}

}  // namespace

DeviceSpecs DeviceSpecs::OfThisMachine(Tier tier) {
  const engine::DeviceRecord& machine = engine::App::Device();
  // DeviceType and RuntimePlatform aren't set here and keep the struct's defaults.
  return {.DeviceModel = machine.model,
          .GraphicsDeviceType = machine.graphics == "Software" ? 0 : 1,
          .GraphicsDeviceName = machine.graphics,
          .GraphicsMemorySize = machine.graphicsMegabytes,
          .SystemMemorySize = machine.memoryMegabytes,
          .ScreenDpi = machine.dotsPerInch,
          .DeviceTier = tier};
}

bool DeviceSpecsComparison::Evaluate(const DeviceSpecs& specs) const {
  switch (field) {
    case DeviceSpecField::DeviceType:
      return Compare(specs.DeviceType, comparison, IntValue);
    case DeviceSpecField::DeviceModel:
      return CompareTexts(specs.DeviceModel, comparison, StringValue);
    case DeviceSpecField::GraphicsDeviceType:
      return Compare(specs.GraphicsDeviceType, comparison, IntValue);
    case DeviceSpecField::GraphicsDeviceName:
      return CompareTexts(specs.GraphicsDeviceName, comparison, StringValue);
    case DeviceSpecField::GraphicsMemorySize:
      return Compare(specs.GraphicsMemorySize, comparison, IntValue);
    case DeviceSpecField::SystemMemorySize:
      return Compare(specs.SystemMemorySize, comparison, IntValue);
    case DeviceSpecField::ScreenDpi:
      return Compare(specs.ScreenDpi, comparison, FloatValue);
    case DeviceSpecField::DeviceTier:
      // The tier is compared as its number, so Less and Greater follow the enumerators' values.
      return Compare(static_cast<int32_t>(specs.DeviceTier), comparison, IntValue);
    case DeviceSpecField::RuntimePlatform:
      return Compare(specs.RuntimePlatform, comparison, IntValue);
  }
  throw base::ArgumentOutOfRangeError("field", base::TextOf(field));
}

bool ProfileCondition::Evaluate(const DeviceSpecs& specs) const {
  const auto holds = [&specs](const Group& group) {
    // A group without comparisons holds. The check stops at the first comparison that fails, so a
    // later one that would throw isn't reached.
    return std::ranges::all_of(group.Comparisons, [&specs](const auto& each) { return each.Evaluate(specs); });
  };
  return comparisonsWithOr.empty() || std::ranges::any_of(comparisonsWithOr, holds);
}

}  // namespace device
