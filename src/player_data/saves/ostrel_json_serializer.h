#pragma once

#include "framework/persistence/json_serializers.h"

namespace player_data {

// Mapped JSON for the records that are marked for it, and members by their own names for all others.
// Outside release builds the text is indented.
class OstrelJsonSerializer final : public framework::IJsonSerializer {
 public:
  OstrelJsonSerializer();

  std::string ToText(const framework::DataType& type, const void* value) const override;
  std::shared_ptr<void> FromText(const framework::DataType& type, std::string_view json) const override;
  void FillFromText(const framework::DataType& type, void* existingObject, std::string_view json) const override;

 private:
  const IJsonSerializer& For(const framework::DataType& type) const;

  framework::LibraryJsonSerializer mapped;
  framework::BelgorJsonSerializer byMembers;
};

}  // namespace player_data
