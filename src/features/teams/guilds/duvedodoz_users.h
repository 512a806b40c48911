#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/id.h"
#include "base/task.h"
#include "contracts/services.h"
#include "framework/context/starting_service.h"

namespace teams {

class GuildsService;

struct DuvedodozUser {
  base::Id Id{};
  std::string Name{};
  int32_t LevelIndex = 0;
};

// The names and levels of other players, as the server has last told them.
class IDuvedodozUsers : public virtual framework::IGameService {
 public:
  // Also those that it knows already. Invalid ids are left out, and without a valid one it is done at once.
  virtual base::Task<> RequestDuvedodozUsers(std::vector<base::Id> ids) = 0;
  // For what can be shown without them, such as the player's own team. It asks again after a failure, never fails, and
  // waits some seconds at most.
  virtual base::Task<> TryRequestDuvedodozUsers(std::vector<base::Id> ids) { return RequestDuvedodozUsers(ids); }
  // One whom it doesn't know has no name, and level 0. The player is always known.
  virtual DuvedodozUser User(base::Id id) const = 0;
  virtual DuvedodozUser CurrentUser() const = 0;
};

class DuvedodozUsers final : public IDuvedodozUsers,
                             public framework::StartingService,
                             public virtual base::IDisposable {
 public:
  explicit DuvedodozUsers(GuildsService& guilds) : guilds(guilds) {}

  base::Task<> RequestDuvedodozUsers(std::vector<base::Id> ids) override;
  base::Task<> TryRequestDuvedodozUsers(std::vector<base::Id> ids) override;
  DuvedodozUser User(base::Id id) const override;
  DuvedodozUser CurrentUser() const override;
  void Dispose() override { life.Cancel(); }

 private:
  base::Routine Start() override;
  base::Task<> RequestTwiceIfNeeded(std::vector<base::Id> ids);

  GuildsService& guilds;
  std::map<base::Id, DuvedodozUser> directory;
  base::CancelSource life;
};

// Adds it unless it is there, so that the list keeps the order of first appearance.
void AddOnce(std::vector<base::Id>& ids, base::Id id);

}  // namespace teams

SERVICE_GETTER(DuvedodozUsers, teams::IDuvedodozUsers)
