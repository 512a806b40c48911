#pragma once

#include <string>
#include <vector>

#include "base/describe_fwd.h"
#include "base/enum.h"
#include "framework/serializable_pair.h"

namespace content {

// Not ahead of use, in the background, or before play.
ENUM(AddressableLabelDownloadOption, None = 0, Optional = 1, Mandatory = 2);

using LabelOptions = std::vector<framework::SerializablePair<std::string, AddressableLabelDownloadOption>>;

struct AddressableLabelDefinition {
  static void Describe(base::Describing<AddressableLabelDefinition>& type);

  std::string labelName;
  AddressableLabelDownloadOption downloadOption{};
};

// The labels under which content is downloaded, in the order of downloading. Changes are never saved.
class IAddressableLabelsService : public virtual base::Object {
 public:
  // An unknown label is added at the end.
  virtual void TryUpdateLabelDefinitionByNameMap(const std::string& label, AddressableLabelDownloadOption option) = 0;
  virtual const std::vector<AddressableLabelDefinition>& GetAllLabelDefinitions() const = 0;

  void TryUpdateLabelDefinitionsByNameMap(const LabelOptions& options);
  std::vector<std::string> GetAllLabelNamesByDownloadOption(AddressableLabelDownloadOption option) const;
  // None for an unknown label.
  AddressableLabelDownloadOption GetDownloadOptionByLabelName(const std::string& label) const;
};

// Begins with config/addressable_labels_settings.json.
class AddressableLabelsService final : public IAddressableLabelsService {
 public:
  AddressableLabelsService();

  void TryUpdateLabelDefinitionByNameMap(const std::string& label, AddressableLabelDownloadOption option) override;
  const std::vector<AddressableLabelDefinition>& GetAllLabelDefinitions() const override { return definitions; }

 private:
  std::vector<AddressableLabelDefinition> definitions;
};

}  // namespace content
