#pragma once

#include <string>
#include <utility>

#include "base/object.h"

namespace rules {

// Announces that an event was taken back. Subscribe to it apart from the event itself.
template <class E>
struct Undo {
  E Event;

  std::string ToString() const {
    if constexpr (requires { Event.ToString(); }) {
      return "[Undo]" + Event.ToString();
    } else {
      return "[Undo]" + base::NameOf<E>();
    }
  }
};

struct UndoEvent {
  template <class E>
  static Undo<E> From(E event) {
    return {std::move(event)};
  }
};

}  // namespace rules
