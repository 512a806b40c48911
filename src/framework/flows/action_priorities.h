#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/describe_fwd.h"
#include "base/object.h"

namespace framework {

struct ActionPriority {
  static void Describe(base::Describing<ActionPriority>& type);

  std::string ID;
  // The order inside its group: smaller runs first.
  int32_t Value = 0;
  // Whether a finished flow counts towards the scope's limit.
  bool Countable = false;
};

struct ActionPriorityGroup {
  static void Describe(base::Describing<ActionPriorityGroup>& type);

  const ActionPriority* GetPriority(std::string_view id) const;
  bool HasPriority(std::string_view id) const { return GetPriority(id) != nullptr; }
  // Numbers the group and its priorities for that place in the scope, counted from 0.
  void UpdatePriorities(int32_t priority);

  std::string ID;
  // Smaller runs first.
  int32_t Priority = 0;
  // Its flows run even when the scope's limit is reached.
  bool Limitless = false;
  std::vector<ActionPriority> Priorities = {};
};

struct ActionPriorityScope {
  static void Describe(base::Describing<ActionPriorityScope>& type);

  const ActionPriorityGroup* GetPriorityGroup(std::string_view priorityId) const;

  // A scene's name.
  std::string Scope;
  std::vector<ActionPriorityGroup> Groups = {};
};

struct ActionPrioritySettings : virtual base::Object {
  static void Describe(base::Describing<ActionPrioritySettings>& type);

  // A scope without a record of its own uses that of "Meta".
  const ActionPriorityGroup* GetPriorityGroup(std::string_view scope, std::string_view priorityId) const;
  // How many countable flows a scene may show: the first scene, or any later one.
  int32_t GetLimit(bool initial) const { return initial ? StartupLimit : RuntimeLimit; }

  int32_t StartupLimit = 3;
  int32_t RuntimeLimit = 3;
  std::vector<ActionPriorityScope> Scopes;
};

}  // namespace framework
