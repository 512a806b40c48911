#include "ui/tooltips/tooltip.h"

#include "contracts/economy/store_status.h"
#include "contracts/services.h"
#include "engine/core/transform.h"
#include "engine/drawing/sprite.h"
#include "sdk/host/device_info_service.h"
#include "ui/items/item_icons.h"

namespace ui {

GenericTooltipItem::GenericTooltipItem(framework::AssetPath iconPath, std::string quantity)
    : iconPath(std::move(iconPath)), quantity(std::move(quantity)) {}

GenericTooltipItem::GenericTooltipItem(const economy::SingleReward& reward, ItemFormat format)
    : GenericTooltipItem(GetIconPath(economy::ToItemType(reward.type)),
                         Format(economy::ToItemType(reward.type), reward.amount, format)) {}

engine::Ref<engine::Sprite> GenericTooltipItem::Pic() {
  if (!icon) icon = engine_support::LoadResource<engine::Sprite>(iconPath);
  return icon.LoadedAsset();
}

TooltipBuilder TooltipShowEvent::CreateBuilder(engine::Vec3 position) {
  return TooltipBuilder(position);
}

TooltipBuilder& TooltipBuilder::WithRewards(const std::vector<economy::SingleReward>& rewards) {
  TooltipItemList items;
  for (const economy::SingleReward& reward : rewards) {
    items.push_back(std::make_shared<GenericTooltipItem>(reward, ItemFormat::None));
  }
  return WithItems(std::move(items));
}

void TooltipBuilder::Show() const {
  Services::EventBus().Publish(Build());
}

void TooltipHelper::Explain(const engine::Transform& target, std::string_view textKey, std::string_view clickSource,
                            ToolTipOrientation orientation) {
  TooltipBuilder tooltip(target.Position());
  tooltip.AsInfo().WithDescription(textKey).WithClickSource(clickSource).WithOrientation(orientation).Show();
}

void TooltipHelper::ShowNoInternetTooltip(const Parameters& parameters) {
  const engine::Transform* target = parameters.Target.Get();
  TooltipBuilder builder(target != nullptr ? target->Position() : engine::Vec3(0));
  builder.AsInfo().WithTitle(parameters.TitleKey).WithDescription(parameters.DescriptionKey);
  builder.WithOrientation(parameters.Orientation);
  if (target != nullptr) builder.WithClickSource(target->Name());
  if (parameters.IsWorldSpace) builder.InWorldSpace();
  builder.Show();
}

bool TooltipHelper::ShowNoInternetTooltipIfNoInternet(const Parameters& parameters) {
  if (Services::GetService<sdk::IDeviceInfoService>().GetHasInternetAccess()) return false;
  ShowNoInternetTooltip(parameters);
  return true;
}

bool TooltipHelper::ShowNoInternetTooltipIfNoInternet(engine::Ref<engine::Transform> target, bool isWorldSpace,
                                                      ToolTipOrientation orientation) {
  return ShowNoInternetTooltipIfNoInternet(
      {.Target = target, .IsWorldSpace = isWorldSpace, .Orientation = orientation});
}

bool TooltipHelper::ShowNoInternetIfProductsNotUpdatedInThisSession(const Parameters& parameters) {
  if (Services::GetService<economy::IStoreStatus>().UpdatedInThisSession()) return false;
  ShowNoInternetTooltip(parameters);
  return true;
}

}  // namespace ui
