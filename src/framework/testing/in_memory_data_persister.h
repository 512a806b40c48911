#pragma once

#include <map>
#include <memory>

#include "framework/persistence/data_persister.h"

namespace framework {

class InMemoryDataPersister final : public IDataPersister {
 public:
  std::shared_ptr<void> Read(const DataType& type) override { return data[&type]; }
  void Write(const DataType& type, std::shared_ptr<void> value) override { data[&type] = std::move(value); }
  void Erase(const DataType& type) override { data.erase(&type); }

 private:
  std::map<const DataType*, std::shared_ptr<void>> data;
};

}  // namespace framework
