#include "framework/persistence/persisters.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "base/text.h"
#include "framework/persistence/persistence.h"
#include "framework/persistence/save_together.h"

namespace framework {

std::shared_ptr<void> DataPersisterWithCachedValue::Read(const DataType& type) {
  if (const auto cached = cache.find(&type); cached != cache.end()) return cached->second;
  std::shared_ptr<void> value = DataPersisterDecorator::Read(type);
  cache[&type] = value;
  return value;
}

void DataPersisterWithCachedValue::Write(const DataType& type, std::shared_ptr<void> value) {
  cache[&type] = value;
  DataPersisterDecorator::Write(type, std::move(value));
}

void DataPersisterWithCachedValue::Erase(const DataType& type) {
  DataPersisterDecorator::Erase(type);
  InvalidateCachedValue(type);
}

std::shared_ptr<void> DataPersisterWithDefaultValues::Read(const DataType& type) {
  const std::shared_ptr<void> stored = DataPersisterDecorator::Read(type);
  return stored ? stored : CreateDefault(type);
}

void DataPersisterWithDefaultValues::AddFactory(const DataType& type, Factory factory) {
  if (defaultValuesFactory.emplace(&type, std::move(factory)).second) return;
  throw base::DuplicateKeyError("key", fmt::format("{} has a default already.", type.Name()));
}

std::shared_ptr<void> DataPersisterWithDefaultValues::CreateDefault(const DataType& type) const {
  const auto factory = defaultValuesFactory.find(&type);
  return factory == defaultValuesFactory.end() ? type.description.Create() : factory->second();
}

std::shared_ptr<void> JsonFileDataPersister::Read(const DataType& type) {
  const std::string content = SaveSteps::Read(filePathResolver(type)).value_or("");
  const std::string_view text = base::WithoutByteOrderMark(content);
  return base::IsBlank(text) ? nullptr : jsonSerializer->FromText(type, text);
}

void JsonFileDataPersister::Write(const DataType& type, std::shared_ptr<void> value) {
  constexpr const char* byteOrderMark = "\xEF\xBB\xBF";
  SaveSteps::Save(filePathResolver(type), byteOrderMark + jsonSerializer->ToText(type, value.get()));
}

void JsonFileDataPersister::Erase(const DataType& type) {
  SaveSteps::Save(filePathResolver(type), std::nullopt);
}

std::shared_ptr<DataPersisterWithCachedValue> WithCaching(std::shared_ptr<IDataPersister> persister) {
  return std::make_shared<DataPersisterWithCachedValue>(std::move(persister));
}

std::shared_ptr<DataPersisterWithDefaultValues> WithDefaultsPreInstantiated(std::shared_ptr<IDataPersister> persister) {
  if (auto withDefaults = std::dynamic_pointer_cast<DataPersisterWithDefaultValues>(persister)) return withDefaults;
  return std::make_shared<DataPersisterWithDefaultValues>(std::move(persister));
}

}  // namespace framework
