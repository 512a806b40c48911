#pragma once

#include <functional>
#include <optional>
#include <string>

#include "rewards/play/betup_tier.h"
#include "rules/economy/currency.h"
#include "ui/controls/ui_control.h"

namespace economy {
struct InventoryItemUpdatedEvent;
}
namespace engine {
class Animator;
class Label;
}  // namespace engine
namespace ui {
class SimplePulsation;
class StateRoot;
}  // namespace ui

namespace rewards {

// One booster in the play popup: a tap uses it, buys it or puts it back. Its states are Locked, Selected, SelectedTLB,
// UnavailableTLB, and Available or Unavailable followed by USE or BUY. Template: `booster_slot`.
class BoosterButton : public ui::UiControl {
 public:
  static void Describe(base::Describing<BoosterButton>& type);

  // A slot that holds nothing yet.
  void Initialize();
  void Initialize(rules::ItemType booster, BetupTier stake, int64_t round, bool isForcedLocked);
  // Selects it for good.
  void ForceSelect();

  const std::string& State() const;
  engine::Ref<engine::Button> Button() const { return button; }

  std::function<void(int64_t price)> OnOutOfCoins;

 private:
  void OnCreated() override;
  void OnTimeLimitedBoosterUpdated();
  void OnItemUpdated(const economy::InventoryItemUpdatedEvent& update);

  void OnTapped();
  void Use();
  void Buy();
  void Select();
  void Unselect();
  void SetSelected(bool value);

  void ShowHint(std::string_view text);
  void HideHint();
  void FlashHint(std::string_view text);
  base::Routine HideHintLater();
  std::string LockedHint() const;
  std::string UnlockLevel() const;

  rules::Currency Price() const;
  std::string StateNow() const;
  void UpdateAmount();
  void UpdateState();
  void UpdatePulse();

  engine::Ref<ui::StateRoot> root;
  engine::Ref<engine::Button> button;
  engine::Ref<engine::Label> amountLabel;
  engine::Ref<engine::Label> costLabel;
  engine::Ref<engine::Label> hintLabel;
  engine::Ref<engine::Label> unlockLabel;
  engine::Ref<ui::SimplePulsation> pulsation;
  // With the clips Select, Unselect and Refuse.
  engine::Ref<engine::Animator> animator;
  std::string hint;

  std::optional<rules::ItemType> item;
  BetupTier tier;
  int64_t gameRoundId = 0;
  bool forceStateLocked = false;
  bool forceStateSelected = false;
  engine::RoutineHandle hintFlash;
};

}  // namespace rewards
