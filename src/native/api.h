#pragma once

#include "native/module_id.h"
#include "native/record.h"

// Declares one function of a module's table: `SLOT(2, cancel, bool(int64_t id))`. The state that every function takes
// first is left out. A parameter or result is anything that a record's field may be, except a list, or one of the
// kinds below. Slots that the game never calls need no declaration.
#define SLOT(index, name, ...)                               \
  static constexpr ::native::Slot<index, __VA_ARGS__> name { \
    #name                                                    \
  }

namespace native {

// What game and library agree on about a module. `Values` are the arguments of its instantiate entry point that
// follow the modules it needs. A module with operations derives from this and declares its slots.
template <ModuleId module, class... Values>
struct Api {
  static constexpr ModuleId id = module;
  using InstantiateValues = void(Values...);
};

template <size_t index, class Signature>
struct Slot {
  std::string_view name;
};

// The game's ticket for the callbacks of one call. Neither side's code passes or sees it: the bridge fills it in.
enum class UserData : intptr_t {};

// A function of the game that the library calls back. One of its parameters is `UserData`.
template <class... Parameters>
class Callback;

template <size_t size>
struct Name {
  constexpr Name(const char (&text)[size]) { std::copy_n(text, size, letters); }
  char letters[size] = {};
};

// The pointer of an array, which its `Count` follows. Both sides see the two as one `std::vector`.
template <class Element, Name name>
struct Array;

template <class Integer>
struct Count;

// A result that stays the library's until it is handed back, unchanged, to a slot that takes a `Lent` of the same
// type.
template <class T>
struct Lent;

// A record passed by address and read back after the call. The caller passes a `std::optional` variable.
template <class R>
struct InOut;

// The first words of every native module record; the function table follows.
struct ModuleState {
  void* impl = nullptr;
  void* internalYstraData = nullptr;
};
static_assert(sizeof(ModuleState) == 16 && offsetof(ModuleState, internalYstraData) == 8);

using AnyFunction = void (*)();

}  // namespace native
