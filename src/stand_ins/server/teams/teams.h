#pragma once

#include <optional>
#include <string>
#include <vector>

#include "stand_ins/server/server.h"

namespace stand_ins {

// With the numbers of the guilds module.
enum class Rank { Member = 0, Owner = 1, Admin = 2 };

struct Member {
  int64_t coreUserId = 0;
  int64_t teamId = 0;
  Rank rank = Rank::Member;
  // The feed's message about their latest join; 0 for one who has been there from the start.
  int64_t joinMessageId = 0;
};

struct Team {
  int64_t id = 0;
  std::string name{};
  std::string description{};
  // What the game calls "icon". The server only keeps it.
  std::string icon{};
  // Only of one that a player has founded.
  std::optional<int64_t> foundedMs{};
  // How many have come since then.
  int32_t arrivals = 0;
  // Up to here its made-up members have done their doings; 0 before a player has met it.
  int64_t livedUntilMs = 0;
};

// Who is in which team. It asks for nobody's rights: the methods do. What happens is posted in the team's feed.
class Teams {
 public:
  static constexpr int32_t mostMembers = 30;

  // The caller's team has then caught up on the time since the last call.
  explicit Teams(const Request& request);

  std::optional<Team> Find(int64_t teamId);
  std::vector<Team> All();
  // In the order of joining.
  std::vector<Member> MembersOf(int64_t teamId);
  std::optional<Member> MembershipOf(int64_t coreUserId);
  bool IsIn(int64_t coreUserId, int64_t teamId);

  // Answers its id.
  int64_t Found(const Team& team, int64_t ownerId);
  void Update(const Team& team);

  void Admit(int64_t coreUserId, int64_t teamId, int64_t atMs);
  // An owner is followed by the oldest member, and a team ends with its last one.
  void Leave(const Member& member, int64_t atMs);
  void Kick(const Member& member, int64_t atMs);
  void SetRank(int64_t coreUserId, Rank rank);
  // The owner until now stays as an admin.
  void HandOver(const Member& heir, int64_t atMs);

 private:
  void MakeTables();
  int64_t Insert(const Team& team);
  void Insert(const Member& member);

  Database& database;
};

}  // namespace stand_ins
