#pragma once

#include "features/cup/cup_model.h"
#include "kit/home_button.h"

namespace cup {

// The cup's button. It also watches the clock, and has the model refreshed when the player's stage starts or ends.
class RavUriroTournamentWidget final : public kit::HomeButton {
 public:
  // Absent away from home.
  static engine::Ref<RavUriroTournamentWidget> Current();

  // One at a time: while one runs, this is the same.
  base::Task<> RefreshModelAsync();
  // After a failure: the clock alone starts no refresh for half a minute.
  void BackOff();
  // Refreshes the model, and opens the popup that fits.
  base::Task<> OnPressedAsync();

 private:
  std::optional<Look> CurrentLook() const override;
  void OnPressed() override { OnPressedAsync().Forget(); }
  void OnRefreshed() override;
  void Tick(const RavUriroTournamentModel& model);
  base::Task<> Refresh(ModelPtr model);
  void OpenWhatFits(const ModelPtr& model);

  base::Task<> refresh;
  // In real seconds.
  double timeOfNextTick = 0;
};

}  // namespace cup
