#pragma once

#include <string>

#include "contracts/economy/reward_bundle.h"
#include "telemetry/gui_ids_fwd.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace kit {

// Whether it is shown as a chest: it names one, or has several items.
bool LooksLikeAChest(const economy::RewardBundle& bundle);
// Its chest's, else a chest by the number of its items, else its one item's. A chest's open picture is named like the
// closed one, with "-open".
std::string PictureOf(const economy::RewardBundle& bundle, bool isOpen = false);
// "1,250" for coins, "30m" for a booster that lasts, otherwise "×2".
std::string AmountText(const rules::InventoryItem& item);

// What the books are told of a tooltip. Without a source it is the name of the target; without a place, the scene's.
struct TooltipTracking {
  std::string clickSource{};
  std::string details{};
  telemetry::GuiPlace place{};
};

// A tooltip with the bundle's items, which points at the target.
void ShowContents(const economy::RewardBundle& bundle, const engine::SceneObject& target,
                  const TooltipTracking& tracking = {});

// One item with its amount, or a chest that shows its contents when it is tapped. Templates: kit/reward,
// kit/reward_plate.
class RewardView : public ui::UiControl {
 public:
  static void Describe(base::Describing<RewardView>& type);

  void Show(const rules::InventoryItem& item);
  // An empty bundle switches it off.
  void Show(economy::RewardBundle newBundle);
  // For a chest of the feature's own, after `Show`.
  void SetPicture(std::string_view picture);
  void SetOpen(bool isOpen);
  void SetTooltipTracking(TooltipTracking value) { tracking = std::move(value); }
  // Offline a tap then says so, in place of the contents.
  void RequireInternet() { needsInternet = true; }
  const economy::RewardBundle& Bundle() const { return bundle; }

 private:
  void OnCreated() override;
  void OnPressed();

  engine::Ref<engine::Image> icon;
  engine::Ref<engine::Label> amount;
  engine::Ref<engine::Button> button;
  economy::RewardBundle bundle;
  std::string closedPicture;
  TooltipTracking tracking;
  bool needsInternet = false;
};

// Each item of a bundle by itself, in a row that shrinks to fit the node. Template: kit/bundle.
class BundleView : public ui::UiControl {
 public:
  static void Describe(base::Describing<BundleView>& type);

  // The items pop in one after another.
  void Show(const economy::RewardBundle::Items& rewards);

 private:
  engine::Ref<RewardView> item;
  engine::Ref<engine::SceneObject> items;
};

}  // namespace kit
