/*
 * Fills rows from rank entries and shows them as a list scrolled to the player's row. Dividers are
 * nodes that stand among the rows by sibling index, so they are placed again both when new entries
 * are shown and when a divider is added.
 */
#include "kit/views/leaderboard.h"

#include <fmt/core.h>

#include "engine/core/key.h"
#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "ui/controls/state_root.h"
#include "ui/formatting/item_format.h"
#include "ui/localization/localization.h"

namespace kit {
namespace {

using engine::Ref;

constexpr int avatarCount = 16;
constexpr std::array placeChests{"chest-gold", "chest-silver", "chest-bronze"};

// Bounded by the array of chests, so that rank - 1 can index it: 1 to 3 pass, and 0 does not.
bool HasMedal(int rank) {
  return rank >= 1 && rank <= std::ssize(placeChests);
}

// Below 0 if there is none.
int IndexOfPlayer(const std::vector<RankEntry>& entries) {
  const auto found = std::ranges::find_if(entries, &RankEntry::isPlayer);
  return found == entries.end() ? -1 : static_cast<int>(found - entries.begin());
}

}  // namespace

std::string AvatarPicture(int64_t number) {
  // Unsigned, so that a negative number also lands in 0 to 15: -1 gives avatar_15, where a signed
  // remainder would give -1.
  return fmt::format("avatar_{}", static_cast<uint64_t>(number) % avatarCount);
}

std::string AvatarPictureFor(std::string_view name) {
  return AvatarPicture(engine::Key(name).Hash() >> 8);
}

DESCRIBE(RankRow) {
  type.FIELD(medal).FIELD(rank).FIELD(name).FIELD(score).FIELD(avatar).FIELD(prize);
}
COMPONENT(RankRow);

void RankRow::OnDataChanged() {
  const RankEntry& entry = Data();
  Get<ui::StateRoot>()->SetState(entry.isPlayer ? "Own" : "Other");
  ShowRank(entry.rank);
  const bool isYou = entry.isPlayer && entry.name.empty();
  name->SetText(isYou ? ui::Localization::Get("General.Leaderboard.You").Value : entry.name);
  const std::string number = ui::LocalizationUtilities::CurrencyAmountToNumericString(entry.score);
  score->SetText(entry.scoreText.empty() ? number : entry.scoreText);
  if (avatar) avatar->SetSpriteNamed(entry.avatar.empty() ? AvatarPictureFor(entry.name) : entry.avatar);
  if (prize) ShowPrize(entry);
}

void RankRow::ShowRank(int place) {
  medal->Owner().SetActive(HasMedal(place));
  if (HasMedal(place)) medal->SetSpriteNamed(fmt::format("medal-{}", place));
  rank->Owner().SetActive(!HasMedal(place));
  rank->SetText(place > 0 ? std::to_string(place) : "–");
}

void RankRow::ShowPrize(const RankEntry& entry) {
  prize->Show(entry.prize);
  prize->SetTooltipTracking(entry.prizeTracking);
  // This has to follow `Show`, which picks a picture from the bundle. Three items at rank 1 would
  // lie in chest-medium and now lie in chest-gold, while a bundle with a chest type keeps its own.
  if (HasMedal(entry.rank) && LooksLikeAChest(entry.prize) && !entry.prize.ChestType) {
    prize->SetPicture(placeChests[static_cast<size_t>(entry.rank - 1)]);
  }
}

DESCRIBE(Leaderboard) {
  type.From<ScrollableListView>();
}
COMPONENT(Leaderboard);

void Leaderboard::Show(const std::vector<RankEntry>& entries) {
  SetDataSource(entries);
  PlaceDividers();
  ScrollToItem(IndexOfPlayer(entries), false);
}

void Leaderboard::PutBelow(int rows, const Ref<engine::SceneObject>& divider) {
  // A divider that is put in again moves, since its earlier entry goes first.
  std::erase_if(dividers, [&](const auto& entry) { return entry.second == divider; });
  divider->SetParent(&ContentRoot(), engine::Keep::Local);
  dividers.emplace_back(rows, divider);
  PlaceDividers();
}

void Leaderboard::PlaceDividers() {
  std::erase_if(dividers, [](const auto& entry) { return !entry.second; });
  for (const auto& [rows, divider] : dividers) {
    const bool isFollowed = rows >= 0 && rows < std::ssize(ActiveViews());
    divider->SetActive(isFollowed);
    // At the end the divider no longer shifts the indices of the rows. It then takes the index of
    // the first row after it: with `rows` = 3 that is the fourth row, which moves down by one.
    divider->SetAsLastSibling();
    if (isFollowed) divider->SetSiblingIndex(ActiveViews()[static_cast<size_t>(rows)]->Owner().SiblingIndex());
  }
  UpdateRange();
}

}  // namespace kit
