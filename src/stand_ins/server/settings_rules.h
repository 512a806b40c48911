#pragma once
// The settings that the server works out for a player, from the files rules/*.json. docs/sdk.md has their format.

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "stand_ins/server/schedule.h"
#include "stand_ins/server/server.h"

namespace stand_ins {

// What one rule gives the caller just now.
struct RuleOutcome {
  // The names under which it is also served as a feature's configuration.
  std::vector<std::string> configurations;
  base::JsonValue settings;
};

// In the order of the files' names. A rule that cannot be read is reported and left out.
std::vector<RuleOutcome> WorkOutRules(const Request& request);

// Lets rules say "$name" for a value that takes code to find. At namespace level, in any file of this folder:
//
//     const RuleValue invites("invites", [](const Request& request, const Occurrence& season) { return ...; });
//
// The occurrence is the rule's latest. That of a rule without days began in 1970 and ends in 2100.
struct RuleValue {
  using Finder = std::function<base::JsonValue(const Request&, const Occurrence&)>;
  RuleValue(const std::string& name, Finder find);
};

// A FormatError unless the rule is an object that has only such members.
void CheckMembers(const base::JsonValue& rule, std::span<const std::string_view> members);

// Objects are merged member by member; anything else is replaced.
void MergeInto(base::JsonValue& settings, const base::JsonValue& more);

}  // namespace stand_ins
