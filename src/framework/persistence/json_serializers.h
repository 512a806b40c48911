#pragma once

#include "base/json.h"
#include "framework/persistence/data_persister.h"

namespace framework {

// Logs a failure, with the text that was being read, and lets the same error go on to the caller.
class StyledJsonSerializer : public IJsonSerializer {
 public:
  std::string ToText(const DataType& type, const void* value) const override;
  std::shared_ptr<void> FromText(const DataType& type, std::string_view json) const override;
  void FillFromText(const DataType& type, void* existingObject, std::string_view json) const override;

 protected:
  // {0} is the error, {1} the JSON.
  struct Complaints {
    std::string_view writing;
    std::string_view reading;
    std::string_view filling;
  };

  StyledJsonSerializer(const base::JsonStyle& style, bool prettyPrint, const Complaints& complaints)
      : style(style), prettyPrint(prettyPrint), complaints(complaints) {}

 private:
  base::JsonStyle style;
  bool prettyPrint;
  Complaints complaints;
};

// Declared keys, enumerations by name, and "$type" where an object's class is not the declared one.
class LibraryJsonSerializer final : public StyledJsonSerializer {
 public:
  explicit LibraryJsonSerializer(bool prettyPrint);
};

// Members under their own names, enumerations by number.
class BelgorJsonSerializer final : public StyledJsonSerializer {
 public:
  explicit BelgorJsonSerializer(bool prettyPrint);
};

}  // namespace framework
