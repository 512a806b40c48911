#pragma once

#include <optional>

#include "contracts/hud/destinations.h"
#include "contracts/services.h"
#include "framework/context/starting_service.h"
#include "framework/cues.h"
#include "framework/persistence/persisted.h"

namespace device {

struct HapticsServiceUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<HapticsServiceUserData>& type);

  bool Enabled = true;
};

// Plays vibrations as sound events on an output of their own, which starts silent. A desktop has no motor behind it.
class SonvaleHapticsService final : public framework::IHapticsService {
 public:
  SonvaleHapticsService();
  ~SonvaleHapticsService() override;

  void TriggerEvent(const framework::HapticsEventId& id) override;
  void SetEnabled(bool isEnabled) const;
  static void SetMotionBusGain(float decibels);
  static void SetHapticsABTestEnabled(bool isEnabled);

 private:
  uint64_t outputDeviceId;
};

// The player's choice. Until the settings are ready it is off, and can't be changed.
class OstrelHapticsService final : public framework::IHapticsService,
                                   public hud::IHapticsSwitch,
                                   public framework::StartingService,
                                   private framework::ServiceWithPersistedData<HapticsServiceUserData> {
 public:
  explicit OstrelHapticsService(framework::Persisted<HapticsServiceUserData> data) : ServiceWithPersistedData(data) {}

  bool Enabled() const override { return motor && Data().Enabled; }
  void SetEnabled(bool isEnabled) override;
  void TriggerEvent(const framework::HapticsEventId& id) override;

 private:
  base::Routine Start() override;

  std::optional<SonvaleHapticsService> motor;
};

}  // namespace device

SERVICE_GETTER(Haptics, device::OstrelHapticsService)
