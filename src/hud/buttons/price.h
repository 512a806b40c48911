#pragma once

#include "engine/widgets/label.h"
#include "ui/formatting/item_format.h"

namespace hud {

inline void ShowPrice(engine::Label& label, int64_t coins) {
  label.SetText(ui::Format(rules::ItemType::Coins, coins, ui::ItemFormat::ThousandsK));
}

}  // namespace hud
