#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/describe_fwd.h"
#include "base/object.h"

namespace ui {

struct UIDefinition {
  static void Describe(base::Describing<UIDefinition>& type);
  std::string ToString() const;

  // The simple name of the popup's class.
  std::string name;
  std::string assetPath;
  std::vector<std::string> assetPaths = {};
};

// Which template a popup's class stands for: the one that is named after it, unless the list gives another.
struct UIDefinitionProviderSettings : virtual base::Object {
  static void Describe(base::Describing<UIDefinitionProviderSettings>& type);

  // Throws if there is none.
  UIDefinition Get(std::string_view typeName) const;
  std::optional<UIDefinition> TryGetByTypeName(std::string_view typeName) const;

  std::vector<UIDefinition> uiDefinitionsByName;
};

}  // namespace ui
