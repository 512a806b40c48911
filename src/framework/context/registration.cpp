/*
 * Runs the groups of services in the order in which their names are given, and records each name
 * so that a group left out can be reported at the end.
 */
#include "framework/context/registration.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/errors.h"

namespace framework {

void Registration::AddGroup(std::string_view name) {
  turns.push_back(name);
  const std::vector<const ServiceGroup*> groups = ServiceGroup::All();
  const auto count = std::ranges::count(groups, name, &ServiceGroup::name);
  // Two groups of one name are refused. No group is accepted unless a running feature has that
  // name.
  if (count > 1 || (count == 0 && base::Features::Runs(name))) {
    throw base::InvalidOperationError(fmt::format("There are {} groups of services called \"{}\".", count, name));
  }
  if (count == 1) (*std::ranges::find(groups, name, &ServiceGroup::name))->add(*this);
}

void Registration::CheckThatAllGroupsHadTheirTurn() const {
  for (const ServiceGroup* group : ServiceGroup::All()) {
    // Only the name counts, whatever the group added.
    if (std::ranges::count(turns, group->name) > 0) continue;
    throw base::InvalidOperationError(
        fmt::format("src/app/service_registration.cpp lacks the line AddGroup(\"{}\");", group->name));
  }
}

}  // namespace framework
