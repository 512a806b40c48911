#pragma once

#include <string>

#include "engine/assets/asset_type.h"

namespace liveops {

// An event's tuning: the data asset in its content. Derive from LiveopsConfigOf.
class LiveopsConfig : public engine::DataAsset {
 public:
  static void Describe(base::Describing<LiveopsConfig>& type);

  // The asset is one object for the whole process, so each activity works on a copy.
  virtual engine::Ref<LiveopsConfig> Copy() const = 0;
  // A new config of the same class: what the payload doesn't say has its default. Absent for "null" or a blank text.
  engine::Ref<LiveopsConfig> ParsePayload(const std::string& payload) const;
  // Takes what the payload gave, which may be absent.
  virtual void Set(engine::Ref<LiveopsConfig> config, const std::string& payload) = 0;

  // A payload applies only if it was written for this version.
  int32_t version = 1;
  // Whether downloaded content stays on the device after the event has been completed.
  bool preserve = true;
};

// A payload sets the members that have a key:
//
//   DESCRIBE(RegattaConfig) {
//     type.From<liveops::LiveopsConfig>().KeysOnly();
//     type.FIELD(buoys, {.key = "buoys"}).FIELD(popup);
//   }
template <class Self>
class LiveopsConfigOf : public LiveopsConfig {
 public:
  // Where to read what a payload may set: the activity's override, or else this config.
  const Self& Get() const { return remote ? *remote : static_cast<const Self&>(*this); }

  engine::Ref<LiveopsConfig> Copy() const override { return engine::New<Self>(static_cast<const Self&>(*this)); }
  void Set(engine::Ref<LiveopsConfig> config, const std::string&) override { remote = config.As<Self>(); }

 private:
  engine::Ref<Self> remote;
};

}  // namespace liveops
