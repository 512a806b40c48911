#pragma once
// The links of a chain of persisters. The game's is: tracking, cache, defaults, file.

#include <filesystem>
#include <functional>
#include <map>
#include <memory>

#include "framework/maybe_owned.h"
#include "framework/persistence/data_persister.h"

namespace framework {

// Passes everything on.
class DataPersisterDecorator : public IDataPersister {
 public:
  std::shared_ptr<void> Read(const DataType& type) override { return actualPersister->Read(type); }
  void Write(const DataType& type, std::shared_ptr<void> value) override { actualPersister->Write(type, value); }
  void Erase(const DataType& type) override { actualPersister->Erase(type); }

 protected:
  explicit DataPersisterDecorator(MaybeOwned<IDataPersister> actualPersister)
      : actualPersister(std::move(actualPersister)) {}

 private:
  MaybeOwned<IDataPersister> actualPersister;
};

// Hands out the object that was last read or written, even an absent one.
class DataPersisterWithCachedValue final : public DataPersisterDecorator {
 public:
  explicit DataPersisterWithCachedValue(MaybeOwned<IDataPersister> actualPersister)
      : DataPersisterDecorator(std::move(actualPersister)) {}

  template <class T>
  void InvalidateCachedValue() {
    InvalidateCachedValue(DataType::Of<T>());
  }
  void InvalidateCachedValue(const DataType& type) { cache.erase(&type); }
  void InvalidateAllCachedValues() { cache.clear(); }

  std::shared_ptr<void> Read(const DataType& type) override;
  void Write(const DataType& type, std::shared_ptr<void> value) override;
  void Erase(const DataType& type) override;

 private:
  std::map<const DataType*, std::shared_ptr<void>> cache;
};

// Answers a new default where nothing is stored. The default is not written.
class DataPersisterWithDefaultValues final : public DataPersisterDecorator {
 public:
  explicit DataPersisterWithDefaultValues(MaybeOwned<IDataPersister> actualPersister)
      : DataPersisterDecorator(std::move(actualPersister)) {}

  // In place of T's default constructor; once for each type.
  template <class T>
  void AddDefault(std::function<T()> factory) {
    AddFactory(DataType::Of<T>(), [factory = std::move(factory)] { return std::make_shared<T>(factory()); });
  }
  template <class T>
  std::shared_ptr<T> CreateDefault() const {
    return std::static_pointer_cast<T>(CreateDefault(DataType::Of<T>()));
  }

  std::shared_ptr<void> Read(const DataType& type) override;

 private:
  using Factory = std::function<std::shared_ptr<void>()>;
  void AddFactory(const DataType& type, Factory factory);
  std::shared_ptr<void> CreateDefault(const DataType& type) const;

  std::map<const DataType*, Factory> defaultValuesFactory;
};

// One JSON file for each type, in the folder that `SaveSteps` covers. It is replaced in one step, so that it is whole
// whenever the process ends. A failed write is logged and leaves the earlier file until the next one works; readers get
// the new value. A damaged file fails every read.
class JsonFileDataPersister final : public IDataPersister {
 public:
  using PathResolver = std::function<std::filesystem::path(const DataType&)>;

  JsonFileDataPersister(MaybeOwned<IJsonSerializer> jsonSerializer, PathResolver filePathResolver)
      : jsonSerializer(std::move(jsonSerializer)), filePathResolver(std::move(filePathResolver)) {}

  std::shared_ptr<void> Read(const DataType& type) override;
  void Write(const DataType& type, std::shared_ptr<void> value) override;
  void Erase(const DataType& type) override;

 private:
  MaybeOwned<IJsonSerializer> jsonSerializer;
  PathResolver filePathResolver;
};

std::shared_ptr<DataPersisterWithCachedValue> WithCaching(std::shared_ptr<IDataPersister> persister);
// The persister itself when it supplies defaults already.
std::shared_ptr<DataPersisterWithDefaultValues> WithDefaultsPreInstantiated(std::shared_ptr<IDataPersister> persister);

template <class T>
std::shared_ptr<DataPersisterWithDefaultValues> WithDefault(std::shared_ptr<IDataPersister> persister,
                                                            std::function<T()> factory) {
  auto withDefaults = WithDefaultsPreInstantiated(std::move(persister));
  withDefaults->AddDefault<T>(std::move(factory));
  return withDefaults;
}

}  // namespace framework
