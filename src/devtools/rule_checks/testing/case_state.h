#pragma once

#include <string_view>
#include <utility>

#include "base/json_value.h"
#include "devtools/rule_checks/testing/headless_game.h"

namespace devtools {

// The player's items, as a written-down game calls them.
inline constexpr std::pair<std::string_view, rules::ItemType> caseItems[] = {
    {"coins", rules::ItemType::Coins},       {"undo", rules::ItemType::Undo},
    {"wildcard", rules::ItemType::WildCard}, {"extraCards", rules::ItemType::ExtraCards},
    {"lollipop", rules::ItemType::Lollipop},
};

// The table, the balances and the prices, as a written-down game has them after each move.
base::JsonValue CaseStateOf(HeadlessGame& game);

}  // namespace devtools
