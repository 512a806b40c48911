/*
 * Turns a key into the text of the current label: UpdateText looks the key up, fills in the stored
 * parameters and hands the result to SetText. A new key, changed fields and the start of the
 * component all lead there. The parameters outlive a change of key, so the next text is filled
 * with them too.
 */
#include "ui/localization/localized.h"

#include "base/text.h"
#include "contracts/services.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "ui/localization/localization_source.h"

namespace ui {

COMPONENT(Localized);

void Localized::Describe(base::Describing<Localized>& type) {
  type.FIELD(key).FIELD(textComponent);
}

void Localized::SetKey(std::string newKey) {
  key = std::move(newKey);
  UpdateText();
}

void Localized::Localize(std::string newKey, framework::TextParameters newParameters) {
  // The parameters go in first because SetKey redraws at once and would fill the new text with the
  // old values.
  parameters = std::move(newParameters);
  SetKey(std::move(newKey));
}

void Localized::UpdateText() {
  if (base::IsBlank(key)) return;
  const LocalizedString text = Services::LocalizationService().Localize(key);
  SetText(parameters.empty() ? text : text.WithParameters(parameters));
}

void Localized::SetText(std::string_view text) {
  TextComponent().SetText(text);
}

engine::Label& Localized::TextComponent() const {
  return textComponent ? *textComponent : *Get<engine::Label>();
}

void Localized::OnCreated() {
  isCreated = true;
  OnFieldsChanged();
}

void Localized::OnFieldsChanged() {
  // Now, if it can be, so that the first frame is laid out with the words in it.
  const auto* provider = Services::TryGetService<framework::ILocalizationProvider>();
  // A provider that isn't a game service counts as ready. Otherwise OnStarted brings the text
  // later.
  const auto* service = dynamic_cast<const framework::IGameService*>(provider);
  if (isCreated && provider && (!service || service->IsInitialized())) UpdateText();
}

void Localized::OnCheck(engine::Problems& problems) const {
  static const LanguageDictionary english = ResourcesLocalizationSource().LoadLanguageDictionary("en");
  if (!textComponent && !Get<engine::Label>()) problems.push_back("There is no label for the text " + key + ".");
  if (!base::IsBlank(key) && !english.Get(key)) problems.push_back("No language file has the key " + key + ".");
}

framework::TextParameters Localized::Numbered(const std::vector<framework::TextArgument>& values) {
  framework::TextParameters numbered;
  // The size before each insertion is the name, so the values 7 and 9 become "0" and "1".
  for (const framework::TextArgument& value : values) numbered.emplace(std::to_string(numbered.size()), value);
  return numbered;
}

}  // namespace ui
