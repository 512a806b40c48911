/*
 * Builds the telemetry of the sticker collection in two forms. Events have numbered values:
 * EventOf declares the names, the caller fills positions 6 to 12, and Send adds the collection's
 * state at 13 and sends it. Interface events carry a JSON text instead, put together from
 * PlayerDetails and WithNewsAndScreen. Names and values are matched by position alone, so a change
 * to one list needs the same change in the other.
 */
#include "features/stickers/sticker_tracker.h"

#include <fmt/core.h>

#include "base/json.h"
#include "base/type.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "liveops/liveops_tracking.h"
#include "scenes/scene_manager.h"
#include "scenes/scene_names.h"
#include "telemetry/details.h"
#include "telemetry/gui_tracking.h"

namespace stickers {
namespace {

using base::JsonObjectBuilder;
using telemetry::Generic;
using telemetry::GuiPlace;
using Tracker = StickerCollectionTracker;

uint32_t Tokens() {
  return Services::Inventory().GetStickerTokens().RealBalance();
}

int32_t Level() {
  return Services::CurrentLevelProgression().LevelOrdinal();
}

std::string Screen() {
  return scenes::GetSceneName(scenes::OSceneManager::GetCurrentScene());
}

// `middle` names the positions from 6 to 12.
Generic EventOf(std::string_view trigger, Tracker::Collection model, const std::string& middle) {
  // `middle` is joined as it stands, so it must not end in a comma. Position 13 is named here and
  // filled in Send, so an event from here has to go out through Send.
  return liveops::BeginEvent(trigger, model, middle + ", 13:'collection'");
}

void Send(Generic& event, Tracker::Collection model) {
  liveops::SendEvent(event.At(13, Tracker::GenerateCollectionState(model)));
}

// For a set, a capstone or a chest, which have up to three values of their own.
void TrackWithProgress(std::string_view trigger, Tracker::Collection model, std::string_view ownNames,
                       std::initializer_list<telemetry::Argument> own) {
  const CollectionProgress progress = model.Progress();
  const std::string names = fmt::format(
      "{}, 9:'stickers_obtained', 10:'sets_complete', 11:'capstones_complete', 12:'token_amount'", ownNames);
  Generic event = EventOf(trigger, model, names);
  // The own values start at 6. A set or a capstone has just one, and a chest fills 6, 7 and 8. The
  // shared values are therefore placed by number: appended, a set's sticker count would land at 7
  // instead of 9.
  event.With(own).At(9, progress.stickers).At(10, progress.sets).At(11, progress.capstones).At(12, Tokens());
  Send(event, model);
}

JsonObjectBuilder PlayerDetails(Tracker::Collection model) {
  return JsonObjectBuilder().Add("liveops_id", model.ID()).Add("level_ordinal", Level()).Add("token_balance", Tokens());
}

std::string WithNewsAndScreen(JsonObjectBuilder details, bool hasNew) {
  // These two fields come last, so a caller's own field, such as set_id, has to be added to the
  // builder before it is handed over.
  return details.AddBare("has_new", hasNew ? "true" : "false").Add("screen", Screen()).ToString();
}

}  // namespace

void Tracker::TrackEvent(const std::string& trigger, Collection model) {
  const CollectionProgress progress = model.Progress();
  Generic event = EventOf(trigger, model,
                          "6:'stickers_total', 7:'stickers_obtained', 8:'sets_total', 9:'sets_complete', "
                          "10:'capstones_total', 11:'capstones_complete', 12:'token_amount'");
  // The values follow the order of the names: these four take positions 6 to 9, and the three in
  // the next call take 10 to 12.
  event.With({model.Config().GetStickers().size(), progress.stickers, model.Collection().size(), progress.sets});
  Send(event.With({model.Config().Capstones().size(), progress.capstones, Tokens()}), model);
}

void Tracker::TrackPackEvent(Collection model, const OpenedPack& pack) {
  std::vector<std::string> names;
  for (const Sticker* sticker : pack.AllStickers()) names.push_back(sticker->reference);
  // Duplicates are counted among the drawn stickers, and the new ones are what is left of all
  // names. With 5 names and 2 duplicates, new_amount is 3 and dup_amount is 2.
  const int64_t duplicates = std::ranges::count_if(pack.drawn, &DrawnSticker::isDuplicate);
  Generic event = EventOf("sticker_pack_open", model,
                          "6:'pack_type', 7:'pack_drop', 8:'new_amount', 9:'dup_amount', 10:'token_delta', "
                          "11:'token_amount', 12:'capstones_complete'");
  // std::ssize gives a signed count, so the subtraction stays in signed numbers.
  event.With({pack.type, base::ToJson(names), std::ssize(names) - duplicates, duplicates});
  // pack.Tokens() is what this pack brought, and Tokens() is the whole balance at the time of the
  // call.
  Send(event.With({pack.Tokens(), Tokens(), model.Progress().capstones}), model);
}

void Tracker::TrackSetEvent(Collection model, int32_t setId) {
  TrackWithProgress("sticker_set", model, "6:'set_id'", {setId});
}

void Tracker::TrackCapstoneEvent(Collection model, int32_t capstoneId) {
  TrackWithProgress("sticker_capstone", model, "6:'capstone_id'", {capstoneId});
}

// The chest is known by its index in the config: index 0 is reported as token_chest_0. Its
// contents become a JSON list of texts, each with the reward's type, a colon and the amount.
void Tracker::TrackChestEvent(Collection model, size_t chestIndex) {
  const TokenChest& chest = model.Config().Chests().at(chestIndex);
  std::vector<std::string> drop;
  for (const economy::SingleReward& each : chest.Contents()) {
    drop.push_back(fmt::format("{0}:{1}", base::TextOf(each.type), each.amount));
  }
  TrackWithProgress("sticker_token_chest", model, "6:'chest_type', 7:'chest_cost', 8:'chest_drop'",
                    {fmt::format("token_chest_{0}", chestIndex), chest.tokenCost, base::ToJson(drop)});
}

void Tracker::TrackGuiInteractionEvent(GuiPlace place, telemetry::GuiElement element, Collection model) {
  telemetry::TrackGuiInteraction(Services::Tracking(), place, element, GenerateGameDetails(model));
}

void Tracker::TrackSetShown(Collection model, const StickerSet& set) {
  const std::string details =
      WithNewsAndScreen(PlayerDetails(model).Add("set_id", model.IdOf(set)), model.HasNewStickers(set));
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::StickerCollectionSetPopup, details);
}

// Puts its object together by itself, because step_id stands between the id and the level, and
// has_new is left out.
void Tracker::TrackTutorialStep(Collection model, std::string_view step) {
  JsonObjectBuilder details;
  details.Add("liveops_id", model.ID()).Add("step_id", step).Add("level_ordinal", Level());
  details.Add("token_balance", Tokens()).Add("screen", Screen());
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::StickerCollectionTutorial, details.ToString());
}

std::string Tracker::GenerateGameDetails(Collection model) {
  return WithNewsAndScreen(PlayerDetails(model), model.HasNewStickers());
}

std::string Tracker::GenerateTransactionDetails(const CollectionProgress& progress) {
  JsonObjectBuilder details;
  // The counts are turned into text first, so they are added as strings and not as numbers.
  details.Add("stickers", std::to_string(progress.stickers)).Add("sets", std::to_string(progress.sets));
  return details.Add("capstones", std::to_string(progress.capstones)).ToString();
}

std::string Tracker::GenerateCollectionState(Collection model) {
  std::vector<int32_t> sets;
  for (const StickerSet& set : model.Collection()) {
    uint32_t bits = 0;
    // The shift comes after the bit is set, so the last sticker ends at bit 1. Obtained, missing,
    // obtained runs 2, 4, 10, which is binary 1010. The first of n stickers ends at bit n, so a
    // set can have up to 31 stickers before its first bit drops out.
    for (const Sticker& sticker : set.stickers) bits = (bits | model.IsStickerObtained(sticker)) << 1;
    // The bits are kept as they are, so a set of 31 with its first sticker obtained shows as a
    // negative number.
    sets.push_back(static_cast<int32_t>(bits));
  }
  return base::ToJson(sets);
}

}  // namespace stickers
