#pragma once
// A type of event adds itself to the game with one line, in any .cpp of its folder:
//
//   const liveops::LiveopsTypeOf<RegattaModel, RegattaData> regatta("Regatta");
//
// With that the build supports the type, saves its data, and reads "RegattaConfig" as a data asset.

#include <memory>
#include <string>

#include "base/errors.h"
#include "base/registry.h"
#include "engine/core/registry.h"
#include "liveops/liveops_model.h"

namespace liveops {

class LiveopsType : public base::Registry<LiveopsType> {
 public:
  // Null for one that this program doesn't have.
  static const LiveopsType* Find(const std::string& name);

  std::string DataName() const { return name + "Data"; }
  virtual const framework::DataType& DataType() const = 0;
  virtual ILiveopsData* AsData(void* savedValue) const = 0;
  virtual std::shared_ptr<LiveopsRecord> CreateRecord(const std::string& id) const = 0;
  // An InvalidCastError for the config of another type.
  virtual std::shared_ptr<ILiveopsModel> CreateModel(const Activity& activity, const engine::Ref<LiveopsConfig>& config,
                                                     const std::shared_ptr<LiveopsRecord>& record) const = 0;

  const std::string name;
  // Of the content's format. Raise it when the code can no longer read what was published for the last one.
  const int32_t generation;

 protected:
  LiveopsType(std::string name, int32_t generation, base::Origin origin)
      : Registry(origin), name(std::move(name)), generation(generation) {}
  ~LiveopsType() = default;
};

template <class Model, class Data>
class LiveopsTypeOf final : public LiveopsType {
 public:
  explicit LiveopsTypeOf(std::string name, int32_t generation = 1, base::Origin origin = base::Origin::current())
      : LiveopsType(std::move(name), generation, origin), configClass(this->name + "Config") {}

  const framework::DataType& DataType() const override { return framework::DataType::Of<Data>(); }
  ILiveopsData* AsData(void* savedValue) const override { return static_cast<Data*>(savedValue); }
  std::shared_ptr<LiveopsRecord> CreateRecord(const std::string& id) const override {
    return std::make_shared<Record>(id);
  }
  std::shared_ptr<ILiveopsModel> CreateModel(const Activity& activity, const engine::Ref<LiveopsConfig>& config,
                                             const std::shared_ptr<LiveopsRecord>& record) const override {
    if (!config.As<Config>()) throw base::InvalidCastError("The config is no " + name + "Config.");
    return std::make_shared<Model>(activity, config.As<Config>(), std::static_pointer_cast<Record>(record));
  }

 private:
  using Config = typename Model::ConfigType;
  using Record = typename Model::RecordType;
  static_assert(std::is_base_of_v<LiveopsData<Record>, Data>, "The data is a list of the model's records.");

  engine::Registration<Config> configClass;
};

}  // namespace liveops
