/*
 * Keeps handlers in an unchanging vector behind a shared pointer. Adding and removing copy the
 * living slots, alter the copy and swap it in, so ended slots fall out on the way and whoever
 * still holds the old vector is undisturbed. An ending subscription touches just its flag, not the
 * list.
 */
#include "base/handlers.h"

#include <algorithm>
#include <iterator>

namespace base {
namespace {

// A slot from Add has no flag and lives until it is removed.
bool IsLiving(const HandlerList::Slot& slot) {
  return !slot.ended || !*slot.ended;
}

auto Holds(const AnyHandler& handler) {
  return [&handler](const HandlerList::Slot& slot) { return IsLiving(slot) && slot.handler == handler; };
}

}  // namespace

void HandlerList::Add(AnyHandler handler) {
  if (!handler) return;
  std::vector<Slot> next = LivingSlots();
  next.push_back({std::move(handler), nullptr});
  Replace(std::move(next));
}

void HandlerList::RemoveFirst(const AnyHandler& handler) {
  std::vector<Slot> next = LivingSlots();
  const auto first = std::find_if(next.begin(), next.end(), Holds(handler));
  if (first != next.end()) next.erase(first);
  Replace(std::move(next));
}

void HandlerList::RemoveLast(const AnyHandler& handler) {
  std::vector<Slot> next = LivingSlots();
  const auto last = std::find_if(next.rbegin(), next.rend(), Holds(handler));
  // A reverse iterator's base lies one past its element, so step once more: in [a, b, a] the last
  // a gives index 2.
  if (last != next.rend()) next.erase(std::next(last).base());
  Replace(std::move(next));
}

Subscription HandlerList::Subscribe(AnyHandler handler) {
  if (!handler) return {};
  auto ended = std::make_shared<bool>(false);
  std::vector<Slot> next = LivingSlots();
  next.push_back({std::move(handler), ended});
  Replace(std::move(next));
  return Subscription([ended] { *ended = true; });
}

bool HandlerList::Contains(const AnyHandler& handler) const {
  return slots && std::ranges::any_of(*slots, Holds(handler));
}

size_t HandlerList::Count() const {
  return slots ? std::ranges::count_if(*slots, IsLiving) : 0;
}

std::vector<HandlerList::Slot> HandlerList::LivingSlots() const {
  std::vector<Slot> living;
  if (slots) std::ranges::copy_if(*slots, std::back_inserter(living), IsLiving);
  return living;
}

void HandlerList::Replace(std::vector<Slot> next) {
  // An empty list is a null pointer, which the readers test for first.
  slots = next.empty() ? nullptr : std::make_shared<const std::vector<Slot>>(std::move(next));
}

}  // namespace base
