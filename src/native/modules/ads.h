#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

ENUM(AdsStatus, YSTRA_ADS_STATUS_UNLOADED = 0, YSTRA_ADS_STATUS_LOADING = 1, YSTRA_ADS_STATUS_CAPPED = 2,
     YSTRA_ADS_STATUS_READY = 3, YSTRA_ADS_STATUS_SHOWING = 4, YSTRA_ADS_STATUS_COMPLETED = 5,
     YSTRA_ADS_STATUS_UNAVAILABLE = 6)
ENUM(AdsLoadResult, YSTRA_ADS_LOAD_RESULT_SUBMITTED = 0, YSTRA_ADS_LOAD_RESULT_INVALID_PLACEMENT = 1,
     YSTRA_ADS_LOAD_RESULT_NETWORK_UNAVAILABLE = 2, YSTRA_ADS_LOAD_RESULT_CAPPED = 3,
     YSTRA_ADS_LOAD_RESULT_INVALID_STATE = 4, YSTRA_ADS_LOAD_RESULT_DEVICE_UNSUPPORTED = 5,
     YSTRA_ADS_LOAD_RESULT_EXPIRED = 6, YSTRA_ADS_LOAD_RESULT_TIMEOUT = 7, YSTRA_ADS_LOAD_RESULT_OK = 8,
     YSTRA_ADS_LOAD_RESULT_NO_FILL = 9)
ENUM(AdsShowResult, YSTRA_ADS_SHOW_RESULT_INVALID_PLACEMENT = 0, YSTRA_ADS_SHOW_RESULT_INVALID_STATE = 1,
     YSTRA_ADS_SHOW_RESULT_FAILED = 2, YSTRA_ADS_SHOW_RESULT_ABORTED = 3, YSTRA_ADS_SHOW_RESULT_COMPLETED = 4)
ENUM(AdsRewardType, YSTRA_ADS_REWARD_TYPE_INVALID = -1, YSTRA_ADS_REWARD_TYPE_DURNHALL = 0,
     YSTRA_ADS_REWARD_TYPE_CATALOG = 2)
ENUM(AdsSignalType, YSTRA_ADS_SIGNAL_TYPE_BOOL = 0, YSTRA_ADS_SIGNAL_TYPE_INT32 = 1, YSTRA_ADS_SIGNAL_TYPE_DOUBLE = 2,
     YSTRA_ADS_SIGNAL_TYPE_STRING = 3)
ENUM(AdsCtaError, YSTRA_ADS_CTA_ERROR_ADS_LOGIC = 0, YSTRA_ADS_CTA_ERROR_GAME_LOGIC = 1)

struct AdsConfig {
  int32_t AppId = 0;
  Text AppVersion;
  Text MediationApiKey;
  NATIVE_RECORD(AdsConfig, AppId, AppVersion, MediationApiKey)
};
static_assert(LaidOut<AdsConfig>(24, {0, 8, 16}));

struct AdsGameSignal {
  Text Key;
  AdsSignalType ValueType = {};
  std::vector<uint8_t> Value;
  NATIVE_RECORD(AdsGameSignal, Key, ValueType, Value)
};
static_assert(LaidOut<AdsGameSignal>(32, {0, 8, 16}));

struct AdsApi : Api<ModuleId::Ads, AdsConfig> {
  using Placement = Pointer;
  using Rewards = Pointer;
  using OnLoaded = Callback<Placement, AdsLoadResult, std::string, UserData>;
  using OnPrompted = Callback<Placement, uint32_t, UserData>;
  using OnRewarded = Callback<Placement, Rewards, UserData>;
  using OnFinished = Callback<Placement, AdsShowResult, std::string, UserData>;

  SLOT(0, init, void(bool didLastSessionCrash));
  SLOT(1, create_placement, Placement(std::string name, OnLoaded, OnPrompted, OnRewarded, OnFinished, UserData));
  SLOT(2, destroy_placement, void(Placement));
  SLOT(4, get_status, AdsStatus(Placement));
  SLOT(10, get_ad_count, uint32_t(Placement));
  SLOT(12, cta_not_shown, void(Placement, AdsCtaError, std::string message));
  SLOT(13, set_studio_funnel_id, void(Placement, std::string funnelId));
  SLOT(14, load, AdsLoadResult(Placement));
  SLOT(15, is_ready, bool(Placement));
  SLOT(16, start, bool(Placement));
  SLOT(17, do_continue, bool(Placement, uint32_t remainingMs));
  SLOT(18, do_abort, bool(Placement, uint32_t remainingMs));
  SLOT(20, get_reward_item_count, uint32_t(Rewards));
  SLOT(21, get_reward_type_at, AdsRewardType(Rewards, uint32_t index));
  SLOT(22, get_reward_id_at, std::string(Rewards, uint32_t index));
  SLOT(23, get_reward_quantity_at, uint32_t(Rewards, uint32_t index));
  SLOT(28, debug_mock_placement_config_for_dev_platforms, void(std::string config));
  SLOT(35, set_game_signals, bool(Array<AdsGameSignal, "signals">, Count<uint32_t>));
  SLOT(38, prepare_game_signals_per_placement, bool(Placement));
};

}  // namespace native
