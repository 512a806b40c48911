#pragma once

#include "framework/localized_string.h"

namespace ui {

// Answers each key with itself.
class MockLocalizationService final : public framework::ILocalizationProvider {
 public:
  framework::LocalizedString Localize(std::string_view key) override { return {std::string(key), std::string(key)}; }
};

}  // namespace ui
