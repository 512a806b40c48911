#include "native/modules/ads.h"

#include "stand_ins/sdk/module.h"

namespace stand_ins {
namespace {

// Placements exist, but no ad ever fills one.
class Ads : public Module {
 public:
  using Api = AdsApi;

  void Start(const AdsConfig&) {
    Serve(Api::create_placement, [this](const std::string& name, Api::OnLoaded onLoaded, const auto&...) {
      return name.empty() || Failing() ? nullptr : Create(onLoaded);
    });
    Serve(Api::destroy_placement, [this](Pointer placement) { placements.erase(placement); });
    Serve(Api::load, [this](Pointer placement) { return Load(placement); });
    Serve(Api::get_status, [](Pointer) { return AdsStatus::YSTRA_ADS_STATUS_UNAVAILABLE; });
    Serve(Api::get_ad_count, [](Pointer) { return 0u; });
    Serve(Api::is_ready, [](Pointer) { return false; });
    Serve(Api::start, [](Pointer) { return false; });
    Serve(Api::do_continue, [](Pointer, uint32_t) { return false; });
    Serve(Api::do_abort, [](Pointer, uint32_t) { return false; });
    Serve(Api::set_game_signals, [](const auto&) { return !Failing(); });
    Serve(Api::prepare_game_signals_per_placement, [](Pointer) { return !Failing(); });
    Accept(Api::init);
    Accept(Api::cta_not_shown);
    Accept(Api::set_studio_funnel_id);
    Accept(Api::debug_mock_placement_config_for_dev_platforms);
  }

 private:
  using enum AdsLoadResult;

  Pointer Create(Api::OnLoaded onLoaded) {
    return placements.emplace(reinterpret_cast<Pointer>(NewHandle()), onLoaded).first->first;
  }

  AdsLoadResult Load(Pointer placement) {
    if (!placements.contains(placement)) return YSTRA_ADS_LOAD_RESULT_INVALID_PLACEMENT;
    if (Failing() || world->IsOffline()) return YSTRA_ADS_LOAD_RESULT_NETWORK_UNAVAILABLE;
    Later([this, placement, onLoaded = placements.at(placement)] {
      if (placements.contains(placement)) onLoaded(placement, YSTRA_ADS_LOAD_RESULT_NO_FILL, "No ad is available.");
    });
    return YSTRA_ADS_LOAD_RESULT_SUBMITTED;
  }

  std::map<Pointer, Api::OnLoaded> placements;
};

}  // namespace

EXPORT_ANDROID_MODULE(Ads, ads)

}  // namespace stand_ins
