/*
 * Keeps one list of the components that want a call in each animation pass. Enabling a component
 * adds it, and the pass itself drops those that are no longer effective. The `isListed` flag
 * inside the component mirrors its place in the list.
 */
#include "engine/animation/animated.h"

#include <deque>

#include "engine/core/loop.h"
#include "engine/core/time.h"

namespace engine {
namespace {

struct Member {
  bool IsEffective() const { return component && component->IsEffective(); }

  Ref<Component> component;
  bool* isListed;
  std::function<void(float)> animate;
};

// A member that is running stays where it is when others join.
std::deque<Member>& Members() {
  static auto* members = new std::deque<Member>;
  return *members;
}

void RunPass() {
  // The count is taken first, so a member that joins during the pass has its first turn in the
  // next.
  for (size_t i = 0, count = Members().size(); i < count; ++i) {
    const Member& member = Members()[i];
    if (member.IsEffective()) Guarded([&] { member.animate(Time::Delta()); }, &*member.component);
  }
  // Clearing the flag lets a dropped component join again.
  for (const Member& member : Members()) *member.isListed = member.IsEffective();
  std::erase_if(Members(), [](const Member& member) { return !member.IsEffective(); });
}

const PhaseHook afterTweens(Phase::Animation, &RunPass, 1);
const ResetHook forgetMembers([] { Members().clear(); });

}  // namespace

void JoinAnimationPass(Component& component, bool& isListed, std::function<void(float)> animate) {
  // A component switched off and on between two passes is still listed and must not be added
  // twice.
  if (!std::exchange(isListed, true)) Members().push_back({&component, &isListed, std::move(animate)});
}

void Animated::OnEnabled() {
  JoinAnimationPass(*this, isListed, [this](float seconds) { Animate(seconds); });
}

}  // namespace engine
