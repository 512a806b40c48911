#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "contracts/economy/time_limited_boosters_service.h"
#include "contracts/rewards/play_events.h"
#include "levels/data/starting_game_options.h"
#include "rewards/play/betup_tier.h"
#include "rules/level/level_data.h"
#include "ui/popups/confirmation_popup.h"

namespace engine {
class Label;
}
namespace ui {
class Localized;
}

namespace rewards {

class BoosterButton;
class EntryCostController;

// Stands before every level: names it, offers the boosters, and takes the entry fee.
//
//   const auto popup = PlayPopupController::Open(level.Type);
//   ui::WhenAccepted(popup, [](const levels::StartingGameOptions& options) { ... });
//   popup->Init({});
//
// Features join in through `PlayFeature`.
class PlayPopupController : public ui::OstrelPopupController, public ui::IConfirmationPopup {
 public:
  // In the order in which they are spent.
  static constexpr std::array Boosters{rules::ItemType::ColorBombPreGameBooster, rules::ItemType::UfoPreGameBooster,
                                       rules::ItemType::Plus2PreGameBooster};

  struct Flags {
    bool isRetry = false;
    bool canShowDaradEvezsWidget = true;
    bool canShowStickerCollectionWidget = true;
    bool canShowCatchTheTrollWidget = true;
  };

  static void Describe(base::Describing<PlayPopupController>& type);

  static engine::Ref<PlayPopupController> Open(rules::LevelType popupType);
  static std::string GetPlayPopupPath(rules::LevelType popupType);

  void Init(const Flags& flags);
  // Accepted or Canceled, once the player has decided.
  std::optional<ui::ConfirmationStatus> Status() const override { return status; }
  void ClearPopupClosedEvent();

  // Boosters that were bought at another stake are refunded.
  void SetTier(const BetupTier& tier);
  levels::StartingGameOptions& Options() { return selectedStartingGameOptions; }
  // For what the popup shows of the level's pay. Once it no longer holds, say because an event has ended, the popup
  // closes as by its close button.
  void Promise(std::function<bool()> holds) { promises.push_back(std::move(holds)); }

  // Where features hang their widgets. That of the end of content gives way to any collection.
  engine::Ref<engine::SceneObject> BetupRoot() const { return betupRoot; }
  engine::Ref<engine::SceneObject> EventsRoot() const { return eventsRoot; }
  engine::Ref<engine::SceneObject> CollectionsRoot() const { return setOfCollectionsAvailable; }
  engine::Ref<engine::SceneObject> EndOfContentWidgetRoot() const { return endOfContentWidgetRoot; }

  // For tutorials to point at.
  engine::Ref<BoosterButton> ColorBomb() const { return colorBombBooster; }
  engine::Ref<BoosterButton> Ufo() const { return ufoBooster; }
  engine::Ref<BoosterButton> Plus2() const { return plus2Booster; }
  engine::Ref<engine::Button> PlayButton() const { return playButton; }

 private:
  void OnCreated() override;
  void OnUpdate(float seconds) override;
  void OnClosing(bool isCloseButtonClicked) override;

  std::array<engine::Ref<BoosterButton>, 3> BoosterButtons() const;
  BetupTier StartingTier();
  void ShowLevel();
  void ShowCollections(const Flags& flags);
  void UpdateAdmittance();
  void TrackShown();

  void OnPlayPressed();
  void SetPaying(bool value);
  // False if the player can't pay.
  bool TryToStartGame();
  void SetStatus(ui::ConfirmationStatus value);
  void OnOutOfCoins(int64_t price);

  engine::OptionalRef<EntryCostController> entryController;
  engine::Ref<engine::Label> levelLabel;
  engine::Ref<BoosterButton> colorBombBooster;
  engine::Ref<BoosterButton> ufoBooster;
  engine::Ref<BoosterButton> plus2Booster;
  engine::Ref<engine::Button> playButton;
  engine::Ref<ui::Localized> playButtonText;
  engine::Ref<engine::SceneObject> betupRoot;
  engine::Ref<engine::SceneObject> eventsRoot;
  engine::Ref<engine::SceneObject> setOfCollectionsAvailable;
  engine::Ref<engine::SceneObject> endOfContentWidgetRoot;

  std::vector<std::function<bool()>> promises;
  levels::StartingGameOptions selectedStartingGameOptions;
  std::optional<ui::ConfirmationStatus> status;
  // Ends when other flows may run again. After an accepted popup none may, for the scene is about to go.
  base::TaskSource<> completion;
  bool isPaying = false;
};

}  // namespace rewards
