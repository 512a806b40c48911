#include "stand_ins/sdk/account.h"

#include <fmt/core.h>

#include <fstream>

#include "base/text.h"
#include "stand_ins/sdk/commerce/belongings.h"
#include "stand_ins/sdk/world.h"
#include "stand_ins/server/ledger_copies.h"
#include "stand_ins/server/players.h"

namespace stand_ins {
namespace {

using base::JsonValue;

constexpr char userKey[] = "identity.coreUserId";
constexpr char noteName[] = "account.json";

// Set once the server's copy is part of the user's rows on this device.
std::string FetchedKey(int64_t user) {
  return fmt::format("ledger.fetched.{}", user);
}

int64_t ReadNote(const std::filesystem::path& file) {
  try {
    return std::max<int64_t>(JsonValue::Parse(ReadTextFile(file).value_or(""))["coreUserId"].AsInteger(), 0);
  } catch (const base::JsonError&) {
    return 0;
  }
}

// The database has the user too, so a note that a kill cuts short is written again at the next start.
void WriteNote(const std::filesystem::path& file, int64_t user) {
  if (ReadNote(file) != user) std::ofstream(file) << fmt::format("{{\"coreUserId\": {}}}\n", user);
}

}  // namespace

Account::Account(World& world) : world(world) {
  const int64_t storedUser = StoredUser();
  Belongings(world.Db()).MakeTables();
  if (storedUser == 0) return;
  if (IsLostOnServer(storedUser)) {
    Forget(storedUser);
  } else {
    Remember(storedUser);
  }
}

void Account::Remember(int64_t signedInUser) {
  world.Db().Transaction([&] {
    world.Db().Set(userKey, std::to_string(signedInUser));
    Belongings(world.Db()).HandOver(0, signedInUser);
  });
  WriteNote(world.DataFile(noteName), signedInUser);
  user = signedInUser;
  if (owner == 0) owner = signedInUser;
  Synchronize();
}

void Account::Erase() {
  world.CallServer("AccountApi.erase", "[]");
  Belongings(world.Db()).Erase(user);
  isOwnerErased = owner == user;
}

void Account::Synchronize() {
  if (owner == 0 || isOwnerErased || world.IsOffline() || world.Db().ChangeCount() == changesWhenSent) return;
  try {
    FetchCopyOnce();
    SendCopy();
  } catch (const base::Error&) {
    base::ReportError(std::current_exception());
  }
  changesWhenSent = world.Db().ChangeCount();
}

int64_t Account::StoredUser() {
  const int64_t inDatabase = base::ParseInt64(world.Db().Get(userKey).value_or("")).value_or(0);
  return inDatabase != 0 ? inDatabase : ReadNote(world.DataFile(noteName));
}

bool Account::IsLostOnServer(int64_t storedUser) {
  try {
    return !world.IsOffline() && !Players(world.GameServer().Db()).Knows(storedUser);
  } catch (const base::IoError&) {
    base::ReportError(std::current_exception());
    return false;
  }
}

void Account::Forget(int64_t lostUser) {
  WriteNote(world.DataFile(noteName), 0);
  world.Db().Transaction([&] {
    world.Db().Remove(userKey);
    Belongings(world.Db()).HandOver(lostUser, 0);
  });
}

void Account::FetchCopyOnce() {
  if (world.Db().Get(FetchedKey(owner))) return;
  const JsonValue copy = LedgerCopies(world.GameServer().Db()).Of(owner);
  world.Db().Transaction([&] {
    Belongings(world.Db()).Add(owner, copy);
    world.Db().Set(FetchedKey(owner), "yes");
  });
  if (!copy.IsNull()) restored();
}

void Account::SendCopy() {
  LedgerCopies(world.GameServer().Db()).Keep(owner, Belongings(world.Db()).Of(owner));
}

}  // namespace stand_ins
