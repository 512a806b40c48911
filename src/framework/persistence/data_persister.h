#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <type_traits>

#include "base/object.h"
#include "base/type.h"

namespace framework {

// Marks for a saved record to derive from.
// Its file is mapped JSON: declared keys, enumerations by name.
struct IQuellsonJson {};
// Each version of the application has a file of its own.
struct IVersionSpecificData {};
// It is never reported to the game server.
struct IClientOnlyData {};

// A described record as the key of a stored value. There is one for each type, so addresses can be compared.
struct DataType {
  template <class T>
  static const DataType& Of() {
    static const DataType dataType{base::TypeOf<T>(), std::is_base_of_v<IQuellsonJson, T>,
                                   std::is_base_of_v<IVersionSpecificData, T>, std::is_base_of_v<IClientOnlyData, T>};
    return dataType;
  }

  std::string Name() const { return std::string(description.name); }

  const base::Type& description;
  bool isMappedJson;
  bool isVersionSpecific;
  bool isClientOnly;
};

// Stores one value for each type. A value is an object that all its readers share; it may be absent.
class IDataPersister : public virtual base::Object {
 public:
  template <class T>
  std::shared_ptr<T> Get() {
    return std::static_pointer_cast<T>(Read(DataType::Of<T>()));
  }
  template <class T>
  void Update(std::shared_ptr<T> value) {
    Write(DataType::Of<T>(), std::move(value));
  }
  template <class T>
  void Delete() {
    Erase(DataType::Of<T>());
  }

  // The same without the C++ type: a value points at an object of exactly that type.
  virtual std::shared_ptr<void> Read(const DataType& type) = 0;
  virtual void Write(const DataType& type, std::shared_ptr<void> value) = 0;
  virtual void Erase(const DataType& type) = 0;
};

class IJsonSerializer : public virtual base::Object {
 public:
  template <class T>
  std::string Serialize(const T& value) const {
    return ToText(DataType::Of<T>(), &value);
  }
  // Absent for the text "null".
  template <class T>
  std::shared_ptr<T> Deserialize(std::string_view json) const {
    return std::static_pointer_cast<T>(FromText(DataType::Of<T>(), json));
  }
  // Overwrites the members that the text has.
  template <class T>
  T& DeserializeInto(std::string_view json, T& existingObject) const {
    FillFromText(DataType::Of<T>(), &existingObject, json);
    return existingObject;
  }

  // The value may be absent.
  virtual std::string ToText(const DataType& type, const void* value) const = 0;
  virtual std::shared_ptr<void> FromText(const DataType& type, std::string_view json) const = 0;
  virtual void FillFromText(const DataType& type, void* existingObject, std::string_view json) const = 0;
};

}  // namespace framework
