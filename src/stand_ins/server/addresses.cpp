#include "stand_ins/server/addresses.h"

#include "base/text.h"
#include "stand_ins/server/ledger_copies.h"
#include "stand_ins/server/players.h"
#include "stand_ins/server/server.h"
#include "stand_ins/server/teams/teams.h"

namespace stand_ins {

Addresses::Addresses(Database& database) : database(database) {
  database.Execute("CREATE TABLE IF NOT EXISTS addresses (address TEXT PRIMARY KEY, user INTEGER NOT NULL UNIQUE)");
}

std::optional<std::string> Addresses::Tidied(std::string_view typed) {
  const std::string address = base::ToLower(base::Trim(typed));
  const size_t at = address.find('@');
  const bool hasBothHalves = at != std::string::npos && at > 0 && at + 1 < address.size();
  if (!hasBothHalves || address.find_first_of("@", at + 1) != std::string::npos) return std::nullopt;
  return address.find_first_of(" <>") == std::string::npos ? std::optional(address) : std::nullopt;
}

std::optional<std::string> Addresses::Of(int64_t coreUserId) {
  const auto row = database.First("SELECT address FROM addresses WHERE user = ?", {coreUserId});
  return row ? std::optional(row->front().Text()) : std::nullopt;
}

std::optional<int64_t> Addresses::OwnerOf(const std::string& address) {
  const auto row = database.First("SELECT user FROM addresses WHERE address = ?", {address});
  return row ? std::optional(row->front().Integer()) : std::nullopt;
}

void Addresses::Bind(const std::string& address, int64_t coreUserId) {
  database.Execute("INSERT INTO addresses VALUES (?, ?)", {address, coreUserId});
}

void Addresses::Release(int64_t coreUserId) {
  database.Execute("DELETE FROM addresses WHERE user = ?", {coreUserId});
}

SERVER_METHOD("AccountApi.erase") {
  Teams teams(request);
  if (const auto member = teams.MembershipOf(request.coreUserId)) teams.Leave(*member, request.nowMs);
  Addresses(request.database).Release(request.coreUserId);
  LedgerCopies(request.database).Erase(request.coreUserId);
  Players(request.database).Erase(request.coreUserId);
  return base::JsonValue::Object();
}

}  // namespace stand_ins
