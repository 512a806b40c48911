#pragma once

#include <vector>

namespace engine {

// The components of one kind that are effective, in the order in which they became so.
template <class T>
struct Roll {
  static void Join(T& member) { Members().push_back(&member); }
  static void Leave(T& member) { std::erase(Members(), &member); }

  static std::vector<T*>& Members() {
    // Never destroyed: members may leave while the program ends.
    static auto* const members = new std::vector<T*>;
    return *members;
  }
};

}  // namespace engine
