/*
 * Declares the popup that lists granted rewards and the control for one entry in its grid. Callers
 * can only go through the static Open functions; SetTexts, Init and CreateRewardItems are private
 * steps that those run on a popup the manager has already opened.
 */
#pragma once

#include <string>
#include <vector>

#include "base/enum.h"
#include "rules/economy/inventory_item.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace engine {
class Grid;
class Image;
class Label;
}  // namespace engine

namespace ui {

// The names matter as well as the numbers: they become part of the localization keys and the
// reason sent to telemetry, so renaming one changes both.
ENUM(GenericGrantedRewardsPopupType, PreReg = 0, Claim = 1, Compensation = 2, FreeRecovery = 3);

class GenericRewardItem : public UiControl {
 public:
  static void Describe(base::Describing<GenericRewardItem>& type);

  // Meant for a fresh copy of the template, once per reward.
  void Init(rules::ItemType type, int64_t amount);

 private:
  engine::Ref<engine::Image> rewardIcon;
  engine::Ref<engine::Label> rewardAmount;
};

// Lists items that the player has already been given.
class GenericGrantedRewardsPopupController : public OstrelPopupController {
 public:
  using Items = std::vector<rules::InventoryItem>;

  static void Describe(base::Describing<GenericGrantedRewardsPopupController>& type);

  // Its texts are those of Meta.<prefix>Popup.*, where the prefix is the type's name unless one is given.
  static engine::Ref<GenericGrantedRewardsPopupController> Open(GenericGrantedRewardsPopupType popupType,
                                                                const Items& rewardItems,
                                                                std::string_view customPopupPrefixValue = {});
  // Takes four complete localization keys, with no prefix added.
  static engine::Ref<GenericGrantedRewardsPopupController> Open(const Items& rewardItems, std::string_view titleKey,
                                                                std::string_view subtitleKey,
                                                                std::string_view descriptionKey,
                                                                std::string_view buttonKey);

 private:
  // These are keys, not finished texts; each is looked up when set.
  void SetTexts(std::string_view titleKey, std::string_view subtitleKey, std::string_view descriptionKey,
                std::string_view buttonKey);
  void Init(GenericGrantedRewardsPopupType popupType, const Items& rewardItems);
  void CreateRewardItems(const Items& rewardItems);

  engine::Ref<engine::Label> titleText;
  engine::Ref<engine::Label> subtitleText;
  engine::Ref<engine::Label> descriptionText;
  engine::Ref<engine::Label> buttonText;
  engine::Ref<engine::Button> acknowledgeButton;
  engine::Ref<engine::Grid> rewardItemsGroup;
  // Copied once for each reward, as a child of the group's node.
  engine::Ref<GenericRewardItem> rewardItemTemplet;
};

}  // namespace ui
