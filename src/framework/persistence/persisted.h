#pragma once

#include <memory>

#include "framework/persistence/data_persister.h"

namespace framework {

// A handle to the one stored value of some type. It owns nothing, and its copies are interchangeable.
class IPersisted {
 public:
  IPersisted(IDataPersister& persister, const DataType& type) : persister(&persister), type(&type) {}

  const DataType& Type() const { return *type; }
  std::shared_ptr<void> GetBoxed() const { return persister->Read(*type); }
  // An InvalidCastError unless the value is of the handle's type or absent.
  void UnboxAndUpdate(const DataType& valueType, std::shared_ptr<void> value) const;
  void Delete() const { persister->Erase(*type); }

 protected:
  // A NullReferenceError where the value is absent.
  std::shared_ptr<void> GetPresent() const;

 private:
  IDataPersister* persister;
  const DataType* type;
};

template <class T>
class Persisted : public IPersisted {
 public:
  explicit Persisted(IDataPersister& persister) : IPersisted(persister, DataType::Of<T>()) {}

  std::shared_ptr<T> Get() const { return std::static_pointer_cast<T>(GetBoxed()); }
  // For a chain that keeps the object. The reference lasts until the value is replaced, deleted or read anew.
  T& Value() const { return *static_cast<T*>(GetPresent().get()); }

  // Each of these writes at once.
  void Update(std::shared_ptr<T> value) const { UnboxAndUpdate(Type(), std::move(value)); }
  void Update(T value) const { Update(std::make_shared<T>(std::move(value))); }
  void Save() const { Update(Get()); }
  // The action changes the object in place. If it fails, nothing is written.
  template <class Action>
  void Modify(Action action) const {
    const auto value = std::static_pointer_cast<T>(GetPresent());
    action(*value);
    Update(value);
  }
};

template <class T>
Persisted<T> GetPersistedDataHandle(IDataPersister& persister) {
  return Persisted<T>(persister);
}

// The base of a service whose state is one saved record.
template <class TData>
class ServiceWithPersistedData {
 protected:
  explicit ServiceWithPersistedData(Persisted<TData> persistedData) : persistedData(persistedData) {}
  ~ServiceWithPersistedData() = default;

  // Change it in place and call SavePersistedData. Don't keep the reference: a server's answer may replace the record.
  TData& Data() const { return persistedData.Value(); }
  void SavePersistedData() const { persistedData.Save(); }
  void UpdatePersistedData(TData data) const { persistedData.Update(std::move(data)); }
  void UpdatePersistedData(std::shared_ptr<TData> data) const { persistedData.Update(std::move(data)); }
  void DeletePersistedData() const { persistedData.Delete(); }
  template <class Modifier>
  void ModifyData(Modifier modifier) const {
    persistedData.Modify(modifier);
  }

 private:
  Persisted<TData> persistedData;
};

// The base of a record that knows whether it has changed. The mark is not saved.
class DataRecord {
 public:
  virtual ~DataRecord() = default;

  virtual bool Dirty() const { return dirty; }
  void Reset() { SetDirty(false); }

 protected:
  virtual void SetDirty(bool isDirty = true) { dirty = isDirty; }

  template <class T>
  void Set(T& field, std::type_identity_t<T> value) {
    if (field == value) return;
    field = std::move(value);
    SetDirty();
  }

 private:
  bool dirty = false;
};

}  // namespace framework
