#pragma once

#include <optional>
#include <string>

#include "engine/core/object.h"
#include "rewards/feature_hook.h"
#include "rewards/play/betup_tier.h"

namespace rewards {

class PlayPopupController;

// The order in which the features are asked, and in which their widgets stand.
enum class PlayPlace {
  Betup,
  OnFire,
  EpisodeRace,
  EpisodeChase,
  EndOfContent,
  CrownCards,
  StickerCollection,
  CatchTheTroll,
  Other
};

// A feature's part in the play popup. It hangs its widget into one of the popup's places, and writes what it adds to
// the round into the popup's `Options()`.
class PlayFeature : public FeatureHook<PlayFeature, PlayPlace> {
 public:
  using FeatureHook::FeatureHook;
  using Popup = engine::Ref<PlayPopupController>;

  // Before anything is known of the round: the place for the events' widgets.
  virtual void OnOpened(Popup popup) {}
  // The first answer counts. For a later choice of the player, call `SetTier`.
  virtual std::optional<BetupTier> StartingTier(Popup popup) { return {}; }
  // Also for the starting tier.
  virtual void OnTierChanged(Popup popup, const BetupTier& tier) {}
  // The place for the widget of a collection. The popup's opener may leave these out.
  virtual void ShowCollection(Popup popup) {}
  virtual void OnRetry(Popup popup) {}
  // On the home screen only. Answers the key of the message, if it has shown a tooltip about what is to come.
  virtual std::optional<std::string> Foreshadow(Popup popup) { return {}; }

  // From the press of the play button until the payment has failed.
  virtual void OnPayingChanged(Popup popup, bool isPaying) {}
  // The entry is paid and the boosters are chosen; these coins were spent on them.
  virtual void OnGameStarting(Popup popup, int64_t boosterSpend) {}
  virtual void OnClosing(Popup popup) {}
};

}  // namespace rewards
