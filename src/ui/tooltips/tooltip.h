#pragma once
// A bubble that points at something:
//
//   ui::TooltipHelper::Explain(Place(), "Meta.DiceRoll.NoDiceTooltip", "DiceRollButtonRollView");
//   ui::TooltipBuilder(Place().Position()).AsReward().WithRewards(rewards).Show();

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/enum.h"
#include "base/routine.h"
#include "contracts/economy/single_reward.h"
#include "engine/core/object.h"
#include "engine/math/shapes.h"
#include "engine_support/resources/resources.h"
#include "telemetry/gui_ids_fwd.h"
#include "ui/formatting/item_format.h"

namespace engine {
class Sprite;
class Transform;
}  // namespace engine

namespace ui {

ENUM(TooltipType, Reward = 0, Info = 1, WaitForCoins = 2, WithButton = 3, Generic = 4);
// Beside the target, or above or below it.
ENUM(ToolTipOrientation, Horizontal = 0, Vertical = 1);
// The side of the target on which the tooltip stands.
ENUM(ToolTipAnchor, Left = 0, Right = 1, Bottom = 2, Top = 3);
ENUM(ToolTipSource, Meta = 0, Core = 1);
ENUM(TooltipOrigin, NoTooltip = 0, Generic = 1, Undo = 2, Wildcard = 3, MoreCards = 4, Lollipop = 5);

class ITooltipItem : public virtual base::IDisposable {
 public:
  virtual engine::Ref<engine::Sprite> Pic() = 0;
  virtual std::string Quantity() const = 0;
  bool Equals(ITooltipItem& other) {
    return this == &other || (Pic() == other.Pic() && Quantity() == other.Quantity());
  }
};

using TooltipItemList = std::vector<std::shared_ptr<ITooltipItem>>;

// Loads its picture when that is first asked for.
class GenericTooltipItem final : public ITooltipItem {
 public:
  GenericTooltipItem(framework::AssetPath iconPath, std::string quantity);
  GenericTooltipItem(const economy::SingleReward& reward, ItemFormat format);

  engine::Ref<engine::Sprite> Pic() override;
  std::string Quantity() const override { return quantity; }
  void Dispose() override { icon = {}; }

 private:
  framework::AssetPath iconPath;
  std::string quantity;
  engine_support::IReleasableAsset<engine::Sprite> icon;
};

struct TooltipData {
  ui::TooltipType TooltipType = ui::TooltipType::Generic;
  // In the space of the screens, or with `IsWorldPos` of the board.
  engine::Vec3 Position{};
  bool IsWorldPos = false;
  TooltipItemList TooltipItems;
  // These three are keys of texts.
  std::string Title;
  std::string Description;
  std::string ButtonDescription;
  std::function<base::Routine()> ButtonAction;
  ui::ToolTipOrientation ToolTipOrientation = ui::ToolTipOrientation::Horizontal;
  // On the screen. The other orientation is taken if that hides fewer of them.
  std::vector<engine::Rect> KeptInSight;
  // For tracking only. Without a place it is the scene's.
  std::string ClickSource;
  std::string TooltipDetails;
  telemetry::GuiPlace GuiPlace{};
};

class TooltipBuilder;

struct TooltipShowEvent {
  static TooltipBuilder CreateBuilder(engine::Vec3 position);

  TooltipData Data;
};

struct TooltipCloseEvent {};

class TooltipBuilder {
 public:
  explicit TooltipBuilder(engine::Vec3 position) { data.Position = position; }

  TooltipBuilder& AsReward() { return Set(data.TooltipType, TooltipType::Reward); }
  TooltipBuilder& AsInfo() { return Set(data.TooltipType, TooltipType::Info); }
  TooltipBuilder& AsWaitForCoins() { return Set(data.TooltipType, TooltipType::WaitForCoins); }
  TooltipBuilder& WithButton() { return Set(data.TooltipType, TooltipType::WithButton); }
  TooltipBuilder& InWorldSpace() { return Set(data.IsWorldPos, true); }
  TooltipBuilder& InScreenSpace() { return Set(data.IsWorldPos, false); }
  TooltipBuilder& WithClickSource(std::string_view source) { return Set(data.ClickSource, source); }
  TooltipBuilder& WithTitle(std::string_view titleKey) { return Set(data.Title, titleKey); }
  TooltipBuilder& WithDescription(std::string_view descriptionKey) { return Set(data.Description, descriptionKey); }
  TooltipBuilder& WithDetails(std::string_view details) { return Set(data.TooltipDetails, details); }
  // The tooltip closes when the routine has ended.
  TooltipBuilder& WithButtonAction(std::string_view buttonTextKey, std::function<base::Routine()> action) {
    return Set(data.ButtonDescription, buttonTextKey).Set(data.ButtonAction, std::move(action));
  }
  TooltipBuilder& WithItems(TooltipItemList items) { return Set(data.TooltipItems, std::move(items)); }
  TooltipBuilder& WithRewards(const std::vector<economy::SingleReward>& rewards);
  TooltipBuilder& WithOrientation(ToolTipOrientation orientation) { return Set(data.ToolTipOrientation, orientation); }
  TooltipBuilder& KeepInSight(std::vector<engine::Rect> things) { return Set(data.KeptInSight, std::move(things)); }
  TooltipBuilder& WithGuiPlace(telemetry::GuiPlace guiPlace) { return Set(data.GuiPlace, guiPlace); }
  TooltipShowEvent Build() const { return {data}; }
  void Show() const;

 private:
  template <class Field, class Value>
  TooltipBuilder& Set(Field& field, Value value) {
    field = std::move(value);
    return *this;
  }

  TooltipData data;
};

struct TooltipHelper {
  // The text of that key. The source is for tracking.
  static void Explain(const engine::Transform& target, std::string_view textKey, std::string_view clickSource,
                      ToolTipOrientation orientation = ToolTipOrientation::Horizontal);

  // These tell the player that something needs the internet. The questions answer whether they have.
  struct Parameters {
    engine::Ref<engine::Transform> Target = {};
    bool IsWorldSpace = false;
    std::string TitleKey = "General.NoInternet.Text";
    std::string DescriptionKey = "General.NoInternet.Description";
    ToolTipOrientation Orientation = ToolTipOrientation::Horizontal;
  };

  static void ShowNoInternetTooltip(const Parameters& parameters);
  static bool ShowNoInternetTooltipIfNoInternet(const Parameters& parameters);
  static bool ShowNoInternetTooltipIfNoInternet(engine::Ref<engine::Transform> target, bool isWorldSpace,
                                                ToolTipOrientation orientation);
  static bool ShowNoInternetIfProductsNotUpdatedInThisSession(const Parameters& parameters);
};

}  // namespace ui
