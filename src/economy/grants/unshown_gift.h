#pragma once

#include <optional>
#include <string>
#include <vector>

#include "contracts/economy/reward_bundle.h"
#include "ui/popups/granted_rewards_popup.h"

namespace economy {

// Items that were granted outside the game's flow. They are noted as an owed reward that holds nothing more to grant,
// until the player has been told of them on the home screen.
struct UnshownGift {
  static void Describe(base::Describing<UnshownGift>& type);

  // The kind of the note. Its details are the gift as JSON.
  static constexpr char owedKind[] = "UnshownGift";

  void Note() const;

  ui::GenericGrantedRewardsPopupType popupType{};
  std::vector<SerializableItemWithQuantity> items{};
  std::optional<std::string> customPopupPrefix{};
};

}  // namespace economy
