/*
 * Describes the priority records under their stored field names and finds the group that a
 * priority belongs to in a scope. A lookup goes from scope to group to priority, and at each level
 * the first match wins. The pointers it returns lead into the settings' own vectors, so changing
 * those vectors can leave them dangling.
 */
#include "framework/flows/action_priorities.h"

#include <algorithm>

#include "base/type.h"

namespace framework {

DESCRIBE(ActionPriority) {
  type.Add<&ActionPriority::ID>("_id").Add<&ActionPriority::Value>("_value").Add<&ActionPriority::Countable>(
      "_countable");
}

DESCRIBE(ActionPriorityGroup) {
  type.Add<&ActionPriorityGroup::ID>("_id")
      .Add<&ActionPriorityGroup::Priority>("_priority")
      .Add<&ActionPriorityGroup::Limitless>("_limitless")
      .Add<&ActionPriorityGroup::Priorities>("_priorities");
}

DESCRIBE(ActionPriorityScope) {
  type.Add<&ActionPriorityScope::Scope>("_scope").Add<&ActionPriorityScope::Groups>("_groups");
}

DESCRIBE(ActionPrioritySettings) {
  type.Add<&ActionPrioritySettings::StartupLimit>("_startupLimit")
      .Add<&ActionPrioritySettings::RuntimeLimit>("_runtimeLimit")
      .Add<&ActionPrioritySettings::Scopes>("_scopes");
}

const ActionPriority* ActionPriorityGroup::GetPriority(std::string_view id) const {
  const auto found = std::ranges::find(Priorities, id, &ActionPriority::ID);
  return found == Priorities.end() ? nullptr : &*found;
}

// For place 0 the group gets 1 and its entries 1001, 1002 and so on; for place 2 it gets 3 and
// they start at 3001. Entries are numbered as they stand in the vector, so reordering it calls for
// another update.
void ActionPriorityGroup::UpdatePriorities(int32_t priority) {
  Priority = priority + 1;
  int32_t value = Priority * 1000;
  for (ActionPriority& entry : Priorities) entry.Value = ++value;
}

const ActionPriorityGroup* ActionPriorityScope::GetPriorityGroup(std::string_view priorityId) const {
  const auto found = std::ranges::find_if(Groups, [&](const auto& group) { return group.HasPriority(priorityId); });
  return found == Groups.end() ? nullptr : &*found;
}

const ActionPriorityGroup* ActionPrioritySettings::GetPriorityGroup(std::string_view scope,
                                                                    std::string_view priorityId) const {
  auto found = std::ranges::find(Scopes, scope, &ActionPriorityScope::Scope);
  // Only a scope with no record falls back. One that has a record but lacks the priority gives
  // null, even if "Meta" has it.
  if (found == Scopes.end()) found = std::ranges::find(Scopes, "Meta", &ActionPriorityScope::Scope);
  return found == Scopes.end() ? nullptr : found->GetPriorityGroup(priorityId);
}

}  // namespace framework
