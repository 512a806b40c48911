/*
 * Describes the answers about players and turns each client method into one remote call. Each call
 * passes its continuations to Invoke, followed by the parameters if there are any. The header
 * merely declares AllPlayerDataDto, so its full definition is included here, where the record is
 * passed on.
 */
#include "player_data/api/player_apis.h"

#include "base/believable.h"
#include "base/type.h"
#include "player_data/api/all_player_data_dto.h"

namespace player_data {

DESCRIBE(UpdatePlayerNameResponseDto) {
  type.FIELD(resultCodeId);
}

DESCRIBE(OstrelAppHardCurrencyBalanceDto) {
  type.FIELD(resultCode).FIELD(paidHardCurrency).FIELD(freeHardCurrency).FIELD(refreshTimestampInMillis);
  type.FIELD(showPaidHardCurrency).FIELD(isBalanceInfoAvailable).FIELD(hasPerformedAnyTransactions);
}
// Limits name the members by text, so a member renamed in the header must be renamed here too. The
// lower bound rules out negative amounts; the upper one is simply the top of int32_t.
LIMITS(OstrelAppHardCurrencyBalanceDto, {"paidHardCurrency", 0, INT32_MAX}, {"freeHardCurrency", 0, INT32_MAX});

DESCRIBE(PlayerProfileDto) {
  type.FIELD(coreUserId).FIELD(playerCustomizationData).FIELD(teamId).FIELD(teamName).FIELD(starTournamentUserStats);
  type.FIELD(endOfContentUserData).FIELD(lastTimeActiveTimestampSeconds).FIELD(serverTimestampSeconds);
  type.FIELD(unlockedCardBackItemTypeIds);
}

void OstrelAllPlayerDataApi::UpdatePlayerName(const std::string& name,
                                              OnResponse<UpdatePlayerNameResponseDto> onResponse, OnError onError) {
  Invoke("OstrelAllPlayerDataApi.updatePlayerName", onResponse, onError, name);
}

void OstrelAllPlayerDataApi::UpdateAllPlayerDataIgnoringNulls(const AllPlayerDataDto& record,
                                                              OnResponse<VoidResult> onResponse, OnError onError) {
  // Nothing in this method takes absent sections out of the record. That they change nothing is a
  // rule of the remote call.
  Invoke("OstrelAllPlayerDataApi.updateAllPlayerDataIgnoringNulls", onResponse, onError, record);
}

void OstrelAllPlayerDataApi::GetAllPlayerData(OnResponse<std::optional<AllPlayerDataDto>> onResponse, OnError onError) {
  Invoke("OstrelAllPlayerDataApi.getAllPlayerData", onResponse, onError);
}

void OstrelAppHardCurrencyBreakdownApi::GetBalance(OnResponse<OstrelAppHardCurrencyBalanceDto> onResponse,
                                                   OnError onError) {
  Invoke("OstrelAppHardCurrencyBreakdownApi.getBalance", onResponse, onError);
}

void OstrelPlayerProfileApi::GetPlayerProfiles(const std::vector<int64_t>& coreUserIds,
                                               OnResponse<std::vector<PlayerProfileDto>> onResponse, OnError onError) {
  // The players go as one list in one call, so several profiles do not need a call each.
  Invoke("OstrelPlayerProfileApi.getPlayerProfiles", onResponse, onError, coreUserIds);
}

}  // namespace player_data
