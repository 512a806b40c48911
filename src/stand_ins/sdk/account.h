#pragma once

#include <cstdint>

#include "base/handlers.h"

namespace stand_ins {

class World;

// Whose device this is, and what the library keeps for them: balances, orders, claims and deliveries. Every such row
// has its user, and the server has a copy of them, so that neither side's file is the only one.
class Account {
 public:
  // Finds the user in the database, or else in the note beside it. One whom the server has lost is forgotten: the game
  // then signs up anew, and sends all that it has.
  explicit Account(World& world);

  // Who has signed in last; 0 for nobody.
  int64_t User() const { return user; }
  // Whose rows this run works on. It is still the old user after a login as another, until the game has restarted.
  int64_t Owner() const { return owner; }
  // What was earned without an account goes to the first one.
  void Remember(int64_t signedInUser);
  // The server and this device forget the signed-in user, and all that they own. Sign in as another next.
  void Erase();

  // Sends the copy if anything has changed, after fetching it for an owner of whom this device knows nothing.
  // Does nothing offline, and reports its errors.
  void Synchronize();

  // The server's copy has been added to the rows.
  base::Handlers<> restored;

 private:
  int64_t StoredUser();
  bool IsLostOnServer(int64_t storedUser);
  void Forget(int64_t lostUser);
  void FetchCopyOnce();
  void SendCopy();

  World& world;
  int64_t user = 0;
  int64_t owner = 0;
  bool isOwnerErased = false;
  int64_t changesWhenSent = -1;
};

}  // namespace stand_ins
