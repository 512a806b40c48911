/*
 * Finds the template for a popup's class by its simple name. The configured list is asked first,
 * then the engine's own templates; Get relies on TryGetByTypeName and turns a miss into an
 * exception.
 */
#include "ui/popups/ui_definitions.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "base/type.h"
#include "contracts/settings.h"
#include "engine/assets/assets.h"
#include "engine/templates/template.h"

namespace ui {

DESCRIBE(UIDefinition) {
  type.FIELD(name).FIELD(assetPath).FIELD(assetPaths);
}

DESCRIBE(UIDefinitionProviderSettings) {
  type.FIELD(uiDefinitionsByName);
}
SETTINGS_SECTION(UIDefinitionProviderSettings);

std::string UIDefinition::ToString() const {
  return fmt::format("[UIDefinition] name: {}, assetPath: {}, assetPaths: {}", name, assetPath, assetPaths.size());
}

UIDefinition UIDefinitionProviderSettings::Get(std::string_view typeName) const {
  if (std::optional<UIDefinition> found = TryGetByTypeName(typeName)) return *found;
  throw base::Error(fmt::format("[UIDefinitionProviderSettings] No UIDefinition found for {}", typeName));
}

std::optional<UIDefinition> UIDefinitionProviderSettings::TryGetByTypeName(std::string_view typeName) const {
  // The first entry of a name wins, so a later duplicate has no effect.
  for (const UIDefinition& definition : uiDefinitionsByName) {
    if (definition.name == typeName) return definition;
  }
  if (!engine::Assets::Knows<engine::Template>(typeName)) return std::nullopt;
  // The name doubles as the path: TrialPopup yields "TrialPopup" for both, with assetPaths empty.
  return UIDefinition{std::string(typeName), std::string(typeName)};
}

}  // namespace ui
