/*
 * Declares the clients that BackendAPIProvider builds and hands out by interface, with the types
 * of their answers. Each interface has one class under it, which adds the JSON-RPC base privately,
 * so callers cannot get at Invoke. Calls deliver their end through the two continuations. A
 * refusal can also come inside a response, as a result code, so reaching onResponse is not yet a
 * success.
 */
#pragma once
// The calls about players: one's own record and balance, and anybody's profile.

#include "player_data/api/calls.h"
#include "player_data/api/sections/progress_sections.h"
#include "player_data/api/sections/tournament_sections.h"

namespace player_data {

// A declaration is enough for the signatures below. A caller that builds or reads a record
// includes all_player_data_dto.h itself.
struct AllPlayerDataDto;

// The values start at 1, so the 0 that resultCodeId begins with is none of them and cannot be
// mistaken for OK.
ENUM(UpdatePlayerNameResponseType, OK = 1, GENERAL_ERROR = 2, INVALID_PARAMETER = 3);

struct UpdatePlayerNameResponseDto {
  static void Describe(base::Describing<UpdatePlayerNameResponseDto>& type);

  int32_t resultCodeId = 0;  // An UpdatePlayerNameResponseType
};

struct OstrelAppHardCurrencyBalanceDto {
  static void Describe(base::Describing<OstrelAppHardCurrencyBalanceDto>& type);

  int32_t resultCode = 0;
  // This amount and the next may each come up to INT32_MAX, so add them as int64_t: 2147483647 + 1
  // is already too much for int32_t.
  int32_t paidHardCurrency = 0;
  int32_t freeHardCurrency = 0;
  int64_t refreshTimestampInMillis = 0;
  bool showPaidHardCurrency = false;
  bool isBalanceInfoAvailable = false;
  bool hasPerformedAnyTransactions = false;
};

struct PlayerProfileDto {
  static void Describe(base::Describing<PlayerProfileDto>& type);

  int64_t coreUserId = 0;
  std::optional<PlayerCustomizationDataDto> playerCustomizationData{};
  int64_t teamId = 0;
  base::OptionalText teamName{};
  std::optional<StarTournamentUserStatsDto> starTournamentUserStats{};
  std::optional<EndOfContentUserDataDto> endOfContentUserData{};
  // In seconds, like the server's time below, so the two can be subtracted directly: 1700000600
  // less 1700000000 is 600 seconds, or ten minutes. The refresh time of the balance above is in
  // milliseconds.
  int64_t lastTimeActiveTimestampSeconds = 0;
  int64_t serverTimestampSeconds = 0;
  WireList<int64_t> unlockedCardBackItemTypeIds{std::in_place};
};

class IOstrelAllPlayerDataApi : public virtual base::Object {
 public:
  virtual void UpdatePlayerName(const std::string& name, OnResponse<UpdatePlayerNameResponseDto> onResponse,
                                OnError onError) = 0;
  virtual void UpdateAllPlayerDataIgnoringNulls(const AllPlayerDataDto& record, OnResponse<VoidResult> onResponse,
                                                OnError onError) = 0;
  // An answer can arrive and still be without a record, so check it before reading a section.
  virtual void GetAllPlayerData(OnResponse<std::optional<AllPlayerDataDto>> onResponse, OnError onError) = 0;
};

class OstrelAllPlayerDataApi : public IOstrelAllPlayerDataApi, private sdk::JsonRpcApiBase {
 public:
  using JsonRpcApiBase::JsonRpcApiBase;

  void UpdatePlayerName(const std::string& name, OnResponse<UpdatePlayerNameResponseDto> onResponse,
                        OnError onError) override;
  void UpdateAllPlayerDataIgnoringNulls(const AllPlayerDataDto& record, OnResponse<VoidResult> onResponse,
                                        OnError onError) override;
  void GetAllPlayerData(OnResponse<std::optional<AllPlayerDataDto>> onResponse, OnError onError) override;
};

class IOstrelAppHardCurrencyBreakdownApi : public virtual base::Object {
 public:
  virtual void GetBalance(OnResponse<OstrelAppHardCurrencyBalanceDto> onResponse, OnError onError) = 0;
};

class OstrelAppHardCurrencyBreakdownApi : public IOstrelAppHardCurrencyBreakdownApi, private sdk::JsonRpcApiBase {
 public:
  using JsonRpcApiBase::JsonRpcApiBase;

  void GetBalance(OnResponse<OstrelAppHardCurrencyBalanceDto> onResponse, OnError onError) override;
};

class IOstrelPlayerProfileApi : public virtual base::Object {
 public:
  // Nothing in the signature promises a profile for each player asked for, nor their order, so
  // match the results by coreUserId.
  virtual void GetPlayerProfiles(const std::vector<int64_t>& coreUserIds,
                                 OnResponse<std::vector<PlayerProfileDto>> onResponse, OnError onError) = 0;
};

class OstrelPlayerProfileApi : public IOstrelPlayerProfileApi, private sdk::JsonRpcApiBase {
 public:
  using JsonRpcApiBase::JsonRpcApiBase;

  void GetPlayerProfiles(const std::vector<int64_t>& coreUserIds, OnResponse<std::vector<PlayerProfileDto>> onResponse,
                         OnError onError) override;
};

}  // namespace player_data
