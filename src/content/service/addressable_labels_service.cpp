/*
 * Keeps the list of content labels with their download options, read from a text asset and then
 * changed in memory. Updates go through a single method that overwrites a known label or appends a
 * new one, and the queries search the same list in its order.
 */
#include "content/service/addressable_labels_service.h"

#include <fmt/core.h>

#include "base/json.h"
#include "base/lists.h"
#include "content/store/addressable_logger.h"
#include "engine/assets/assets.h"

namespace content {
namespace {

struct AddressableLabelsSettings {
  static void Describe(base::Describing<AddressableLabelsSettings>& type) { type.FIELD(labelDefinitions); }

  std::vector<AddressableLabelDefinition> labelDefinitions;
};

void Note(const std::string& line) {
  AddressableLogger::Log("[AddressableLabelsService.TryUpdateLabelDefinitionByNameMap] " + line);
}

}  // namespace

DESCRIBE(AddressableLabelDefinition) {
  type.FIELD(labelName).FIELD(downloadOption);
}

void IAddressableLabelsService::TryUpdateLabelDefinitionsByNameMap(const LabelOptions& options) {
  // Applied in order, so the last entry wins when a label occurs twice.
  for (const auto& [label, option] : options) TryUpdateLabelDefinitionByNameMap(label, option);
}

std::vector<std::string> IAddressableLabelsService::GetAllLabelNamesByDownloadOption(
    AddressableLabelDownloadOption option) const {
  // Returns copies of the names, which stay good while options change, and an empty list when no
  // label has the option.
  std::vector<std::string> names;
  for (const AddressableLabelDefinition& label : GetAllLabelDefinitions()) {
    if (label.downloadOption == option) names.push_back(label.labelName);
  }
  return names;
}

AddressableLabelDownloadOption IAddressableLabelsService::GetDownloadOptionByLabelName(const std::string& label) const {
  const auto* known = base::FindBy(GetAllLabelDefinitions(), &AddressableLabelDefinition::labelName, label);
  return known ? known->downloadOption : AddressableLabelDownloadOption::None;
}

AddressableLabelsService::AddressableLabelsService() {
  constexpr char path[] = "AddressableLabelsSettings";
  // A missing asset leaves the list empty, and labels can still be added by updates.
  if (const auto file = engine::Assets::Load<engine::TextAsset>(path).Asset()) {
    definitions =
        base::FromJson<AddressableLabelsSettings>(file->Text(), base::mappedJson, "addressable_labels_settings.json")
            .labelDefinitions;
  }
}

void AddressableLabelsService::TryUpdateLabelDefinitionByNameMap(const std::string& label,
                                                                 AddressableLabelDownloadOption option) {
  const std::string optionName = base::TextOf(option);
  Note(fmt::format("Will try updating label definition {0} with download option {1}", label, optionName));
  if (auto* known = base::FindBy(definitions, &AddressableLabelDefinition::labelName, label)) {
    // Changed in place, so the label keeps its position and with it its turn in the downloads.
    known->downloadOption = option;
    Note(fmt::format("Label definition {0} got its download option updated to {1}", label, optionName));
  } else {
    // Growing the vector can move its elements, so pointers to single definitions must not be held
    // across an update.
    definitions.push_back({label, option});
    Note(
        fmt::format("Dynamic label definition {0} with download option {1} was added to the model", label, optionName));
  }
}

}  // namespace content
