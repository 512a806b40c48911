/*
 * Takes each placement through a cycle: a load makes it READY, a start prompts, a continue shows a
 * poster, and the end makes it COMPLETED until the next load. Slots return their verdict at once,
 * while the callbacks go through the task queue. The rewards come from the mock configuration and
 * are found by the placement's name, so a load has an ad only for names configured before it.
 * Between steps the code keeps the id and looks the placement up again, because the game may
 * destroy it at any time.
 */
#include "native/modules/ads.h"

#include "stand_ins/sdk/daily_count.h"
#include "stand_ins/sdk/module.h"
#include "stand_ins/sdk/sheets.h"

namespace stand_ins {
namespace {

using enum AdsLoadResult;
using enum AdsShowResult;
using enum AdsStatus;

// Counted for each placement name. After three rewards in a day, the next load of that name
// reports CAPPED.
constexpr int32_t rewardsADay = 3;
// The posters count the same seconds down.
constexpr int64_t adMilliseconds = 6000;
constexpr std::array posters{"ads/moon_mallows", "ads/lemon_fizzle", "ads/honey_hum"};

// Fills the placements of the game's mock configuration with ads for made-up sweets.
class Ads : public Module {
 public:
  using Api = AdsApi;

  void Start(const AdsConfig&) {
    Serve(Api::debug_mock_placement_config_for_dev_platforms, [this](const std::string& config) { Configure(config); });
    Serve(Api::create_placement, [this](const std::string& name, const auto&... callbacks) {
      // Null is the only sign of failure that the game gets here, as no callback follows.
      return name.empty() || Failing() ? nullptr : Create({name, callbacks...});
    });
    Serve(Api::destroy_placement, [this](Pointer id) { Destroy(id); });
    Serve(Api::load, [this](Pointer id) { return Load(id); });
    Serve(Api::get_status, [this](Pointer id) { return StatusOf(id); });
    Serve(Api::get_ad_count, [this](Pointer id) { return IsReady(id) ? 1u : 0u; });
    Serve(Api::is_ready, [this](Pointer id) { return IsReady(id); });
    Serve(Api::start, [this](Pointer id) { return Prompt(id); });
    Serve(Api::do_continue, [this](Pointer id, uint32_t) { return Show(id); });
    Serve(Api::do_abort, [this](Pointer id, uint32_t) { return Abort(id); });
    Serve(Api::set_game_signals, [](const auto&) { return !Failing(); });
    Serve(Api::prepare_game_signals_per_placement, [](Pointer) { return !Failing(); });
    ServeRewards();
    Accept(Api::init);
    Accept(Api::cta_not_shown);
    Accept(Api::set_studio_funnel_id);
  }

 private:
  struct Reward {
    AdsRewardType type;
    std::string id;
    uint32_t quantity;
  };
  using Rewards = std::vector<Reward>;

  // The name and the four callbacks are filled by position from the arguments of
  // `create_placement`, so these fields must keep the slot's order.
  struct Placement {
    std::string name;
    Api::OnLoaded onLoaded;
    Api::OnPrompted onPrompted;
    Api::OnRewarded onRewarded;
    Api::OnFinished onFinished;
    AdsStatus status = YSTRA_ADS_STATUS_UNLOADED;
    // Set by a start and cleared at the end. Without it, continue and abort are refused.
    bool hasPrompted = false;
    // The id from `Ask`, kept so that the poster can be withdrawn when its time is up or its
    // placement is destroyed.
    int64_t sheet = 0;
  };

  void Configure(const std::string& config) {
    const base::JsonValue all = base::JsonValue::Parse(config);
    for (const base::JsonValue& placement : all.Items()) {
      // A name that is configured again has its rewards replaced, not extended. Names that the new
      // configuration leaves out keep theirs.
      Rewards& rewards = rewardsByName[placement["name"].AsText()] = {};
      // Only the rewards of a placement's first ad are taken.
      for (const base::JsonValue& reward : placement["ads"][0]["rewards"].Items()) {
        rewards.push_back({static_cast<AdsRewardType>(reward["type"].AsInteger()), reward["id"].AsText(),
                           static_cast<uint32_t>(reward["quantity"].AsInteger())});
      }
    }
  }

  void ServeRewards() {
    // The pointer is the one that `PlayUntil` hands to `onRewarded`, so it must be cast back to
    // the same type. An index past the end throws in `at`, which is reported and gives the game a
    // zero result.
    static constexpr auto listAt = [](Pointer rewards) -> const Rewards& { return *static_cast<Rewards*>(rewards); };
    Serve(Api::get_reward_item_count, [](Pointer rewards) { return static_cast<uint32_t>(listAt(rewards).size()); });
    Serve(Api::get_reward_type_at, [](Pointer rewards, uint32_t index) { return listAt(rewards).at(index).type; });
    Serve(Api::get_reward_id_at, [](Pointer rewards, uint32_t index) { return listAt(rewards).at(index).id; });
    Serve(Api::get_reward_quantity_at,
          [](Pointer rewards, uint32_t index) { return listAt(rewards).at(index).quantity; });
  }

  Pointer Create(Placement placement) {
    // The id is a handle number in the shape of a pointer and must not be dereferenced. Handles
    // are above 0 and not reused, so an id is not mistaken for the null of a failure, nor an old
    // one for a newer placement.
    return placements.emplace(reinterpret_cast<Pointer>(NewHandle()), std::move(placement)).first->first;
  }

  void Destroy(Pointer id) {
    // The entry leaves the map before the sheet is withdrawn, so nothing that follows finds the
    // placement any more. An unknown id does nothing.
    if (const auto gone = placements.extract(id)) Sheets::Instance().Withdraw(gone.mapped().sheet);
  }

  AdsStatus StatusOf(Pointer id) const {
    // An unknown id has a status too, which lets `IsReady` and `IsOffered` take any id.
    return placements.contains(id) ? placements.at(id).status : YSTRA_ADS_STATUS_UNAVAILABLE;
  }
  bool IsReady(Pointer id) const { return StatusOf(id) == YSTRA_ADS_STATUS_READY; }
  bool IsOffered(Pointer id) const { return IsReady(id) && placements.at(id).hasPrompted; }

  // Goes by name and not by id, so creating a placement anew does not reset its count.
  DailyCount RewardsOf(const Placement& placement) const { return {*world, "ads." + placement.name}; }

  // A placement that is destroyed meanwhile hears nothing.
  template <class Callback, class... Values>
  void Tell(Pointer id, Callback Placement::* callback, Values... values) {
    // The lookup happens when the task runs, not when it is queued. The callback is copied before
    // the call, so the game may destroy the placement from inside it.
    Later([this, id, callback, values...] {
      if (placements.contains(id)) Callback(placements.at(id).*callback)(id, values...);
    });
  }

  AdsLoadResult Load(Pointer id) {
    if (!placements.contains(id)) return YSTRA_ADS_LOAD_RESULT_INVALID_PLACEMENT;
    // These early results come without a callback. Only SUBMITTED means that `onLoaded` will tell
    // the outcome.
    if (Failing() || world->IsOffline()) return YSTRA_ADS_LOAD_RESULT_NETWORK_UNAVAILABLE;
    Placement& placement = placements.at(id);
    if (!rewardsByName.contains(placement.name)) {
      placement.status = YSTRA_ADS_STATUS_UNAVAILABLE;
      Tell(id, &Placement::onLoaded, YSTRA_ADS_LOAD_RESULT_NO_FILL, std::string("No ad is available."));
    } else if (RewardsOf(placement).Today() >= rewardsADay) {
      placement.status = YSTRA_ADS_STATUS_CAPPED;
      Tell(id, &Placement::onLoaded, YSTRA_ADS_LOAD_RESULT_CAPPED, std::string("That was all for today."));
    } else {
      placement.status = YSTRA_ADS_STATUS_READY;
      Tell(id, &Placement::onLoaded, YSTRA_ADS_LOAD_RESULT_OK, std::string());
    }
    return YSTRA_ADS_LOAD_RESULT_SUBMITTED;
  }

  bool Prompt(Pointer id) {
    if (Failing() || !IsReady(id)) return false;
    placements.at(id).hasPrompted = true;
    Tell(id, &Placement::onPrompted, 0u);
    return true;
  }

  bool Abort(Pointer id) {
    // Works only between the prompt and the show: once the ad is SHOWING it is no longer offered,
    // and the player ends it with the sheet's button.
    if (!IsOffered(id)) return false;
    Finish(id, YSTRA_ADS_SHOW_RESULT_ABORTED);
    return true;
  }

  bool Show(Pointer id) {
    if (Failing() || !IsOffered(id)) return false;
    // Must be set before `PlayUntil`, which gives up on any other status.
    placements.at(id).status = YSTRA_ADS_STATUS_SHOWING;
    // The posters take turns: with three of them, shows 0, 1, 2 and 3 use posters 0, 1, 2 and 0.
    const Sheet ad{.show = posters[adsShown++ % posters.size()], .fillsWindow = true, .buttons = {{"Close"}}};
    placements.at(id).sheet = Ask(ad, [this, id](const SheetAnswer&) { Finish(id, YSTRA_ADS_SHOW_RESULT_ABORTED); });
    PlayUntil(id, world->NowMs() + adMilliseconds);
    return true;
  }

  void PlayUntil(Pointer id, int64_t endMs) {
    // Checks once a frame until the time is up. It stops here if the player closed the ad, which
    // is then COMPLETED, or if the placement is gone.
    if (StatusOf(id) != YSTRA_ADS_STATUS_SHOWING) return;
    // A date that is set back lengthens no ad.
    endMs = std::min(endMs, world->NowMs() + adMilliseconds);
    // An ad begun at 10000 ends at 16000. If the clock is set back to 4000, the end moves to
    // 10000, so at most six seconds are left.
    if (world->NowMs() < endMs) return NextFrame([this, id, endMs] { PlayUntil(id, endMs); });
    const Placement& placement = placements.at(id);
    Sheets::Instance().Withdraw(placement.sheet);
    // Counted only for an ad that ran to its end, so closing one early uses up none of the day's
    // rewards.
    RewardsOf(placement).Add();
    // The game gets a pointer into the map. It stays good because map entries do not move and none
    // is erased here.
    Tell(id, &Placement::onRewarded, static_cast<Pointer>(&rewardsByName.at(placement.name)));
    Finish(id, YSTRA_ADS_SHOW_RESULT_COMPLETED);
  }

  void Finish(Pointer id, AdsShowResult result) {
    // The first result wins. An ad that is already COMPLETED is not finished again, so
    // `onFinished` is queued once for each show.
    if (!placements.contains(id) || StatusOf(id) == YSTRA_ADS_STATUS_COMPLETED) return;
    placements.at(id).status = YSTRA_ADS_STATUS_COMPLETED;
    placements.at(id).hasPrompted = false;
    Tell(id, &Placement::onFinished, result, std::string());
  }

  std::map<std::string, Rewards> rewardsByName;
  std::map<Pointer, Placement> placements;
  size_t adsShown = 0;
};

}  // namespace

EXPORT_ANDROID_MODULE(Ads, ads)

}  // namespace stand_ins
