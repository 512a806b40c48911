#pragma once
// Sound and vibration by name, for code that knows nothing of how they are played.

#include <string>

#include "base/object.h"

namespace framework {

struct AudioEventId {
  AudioEventId() = default;
  AudioEventId(std::string id) : Id(std::move(id)) {}
  AudioEventId(const char* id) : Id(id) {}

  // Through the global context's IAudioService, which must be there.
  void Trigger() const;
  bool operator==(const AudioEventId&) const = default;

  std::string Id;
};

class IAudioService : public virtual base::Object {
 public:
  virtual void TriggerEvent(const AudioEventId& id) = 0;
};

class HapticsEventId {
 public:
  explicit HapticsEventId(std::string id) : id(std::move(id)) {}

  // Through the global context's IHapticsService; without one it only warns.
  void Trigger() const;
  const std::string& ToString() const { return id; }
  auto operator<=>(const HapticsEventId&) const = default;

 private:
  std::string id;
};

class IHapticsService : public virtual base::Object {
 public:
  virtual void TriggerEvent(const HapticsEventId& id) = 0;
};

class NoopHapticsService final : public IHapticsService {
 public:
  void TriggerEvent(const HapticsEventId&) override {}
};

}  // namespace framework
