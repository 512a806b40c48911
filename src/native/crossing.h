/*
 * Converts typed values to the raw arguments of a C function and back. Arguments walks a parameter
 * list and leaves each parameter to its Crossing: Send puts native memory into an Outbound,
 * Receive copies out of raw memory. Callback uses the same path the other way, from the library to
 * the game. Raw pointers made by Send hold only as long as their Outbound, so it must outlive the
 * native call.
 */
#pragma once

#include <functional>
#include <list>
#include <tuple>
#include <utility>

#include "native/api.h"
#include "native/marshalling.h"

// How arguments and results cross between game and library, in both directions. Each declared parameter has a raw
// form, which is what the C interface passes, and a value, which is what the code on either side works with.
namespace native {

// The native memory of one call's arguments, or of one result. It is freed when this goes.
struct Outbound {
  // One allocator for each argument, because laying out a second record would replace the first
  // one's block. The list keeps earlier allocators in place as it grows.
  MultiLevelStructAllocator& NewAllocator() { return allocators.emplace_back(); }
  // Call it after the native function has returned, while this and the records passed in still
  // live: the stored functions refer to both.
  void ReadBack() const {
    for (const auto& read : readBacks) read();
  }

  UserData userData = {};
  std::list<MultiLevelStructAllocator> allocators = {};
  std::vector<std::function<void()>> readBacks = {};
};

// A record as it is passed by value.
template <Record R>
struct ByValue {
  // Size and alignment come from the native layout, so a function type can take the record by
  // value.
  alignas(ExtentOf<R>().alignment) std::byte bytes[sizeOf<R>];
};

template <class T>
struct Crossing {
  // Catches a type that has no specialization below, instead of passing its C++ form to a C
  // function.
  static_assert(std::is_scalar_v<T>, "This type cannot cross to the SDK library.");
  using Raw = T;
  static Raw Send(T value, Outbound&) { return value; }
  static T Receive(Raw raw) { return raw; }
};

template <>
struct Crossing<void> {
  using Raw = void;
};

template <>
struct Crossing<bool> {
  using Raw = uint8_t;
  static Raw Send(bool value, Outbound&) { return value ? 1 : 0; }
  // Any byte but zero counts as true, so a raw 2 is accepted.
  static bool Receive(Raw raw) { return raw != 0; }
};

template <IsText T>
struct Crossing<T> {
  using Raw = const char*;
  static Raw Send(const Text& text, Outbound& outbound) { return outbound.NewAllocator().StringToPtr(text); }
  // Read expects the address of a pointer field, hence &raw. A null pointer gives an empty T.
  static T Receive(Raw raw) { return Read<T>(&raw); }
};

template <Record R>
struct Crossing<R> {
  using Raw = ByValue<R>;
  static Raw Send(const R& record, Outbound& outbound) {
    // Copies only the record's own bytes out of the block. Its texts and lists are still pointers
    // into the Outbound's memory.
    return detail::Load<Raw>(outbound.NewAllocator().Marshal(record));
  }
  static R Receive(const Raw& raw) { return Read<R>(raw.bytes); }
};

template <Reference T>
struct Crossing<T> {
  using Raw = const void*;
  static Raw Send(const T& record, Outbound& outbound) {
    return record ? outbound.NewAllocator().Marshal(*record) : nullptr;
  }
  static T Receive(Raw raw) { return Read<T>(&raw); }
};

template <class T>
struct Crossing<Lent<T>> : Crossing<T> {
  static constexpr bool isLent = true;
};

template <class R>
struct Crossing<InOut<R>> : Crossing<std::optional<R>> {
  // Takes the record by non-const reference, as ReadBack later overwrites it with what the callee
  // left in native memory. An absent record crosses as null and is not read back.
  static const void* Send(std::optional<R>& record, Outbound& outbound) {
    const void* address = Crossing<std::optional<R>>::Send(record, outbound);
    if (address) outbound.readBacks.push_back([&record, address] { record = Read<R>(address); });
    return address;
  }
};

template <class Element, Name name>
struct Crossing<Array<Element, name>> {
  using Raw = const void*;
  using Elements = std::vector<Element>;

  static Raw Send(const Elements& elements, Outbound& outbound) {
    return outbound.NewAllocator().MarshalArray(elements);
  }
  static Raw Send(const std::optional<Elements>& elements, Outbound& outbound) {
    return elements ? Send(*elements, outbound) : nullptr;
  }
  template <size_t position, class Raws>
  static Elements ReceiveAmong(const Raws& raws) {
    // The count must be declared directly after its array. It is widened with its own sign, so -1
    // stays -1 and an unsigned 4294967295 stays that number; both are then refused.
    const auto count = std::get<position + 1>(raws);
    using Wide = std::conditional_t<std::is_signed_v<decltype(count)>, int64_t, uint64_t>;
    return ReadArray<Element>(std::get<position>(raws), CheckedArgumentCount(name.letters, Wide{count}));
  }
};

template <class Integer>
struct Crossing<Count<Integer>> {
  using Raw = Integer;
  static constexpr bool implied = true;

  template <class Element>
  static Raw Send(const std::vector<Element>& elements, Outbound&) {
    // Gets the same vector as the array before it. The cast loses nothing for 32-bit counts, since
    // MarshalArray throws above 2147483647 elements and the call is then not made.
    return static_cast<Raw>(elements.size());
  }
  template <class Element>
  static Raw Send(const std::optional<std::vector<Element>>& elements, Outbound&) {
    return elements ? static_cast<Raw>(elements->size()) : 0;
  }
};

template <>
struct Crossing<UserData> {
  using Raw = UserData;
  static constexpr bool implied = true;
  // Ignores the value it is given; the user data was put into the Outbound beforehand.
  static Raw Send(const auto&, Outbound& outbound) { return outbound.userData; }
};

template <class T>
using RawOf = typename Crossing<T>::Raw;

template <class... Parameters>
struct Crossing<Callback<Parameters...>> {
  using Raw = void (*)(RawOf<Parameters>...);

  template <class Route>
  static Raw Send(const Route&, Outbound&) {
    // Only the type of the route matters here: it picks a static function. What tells one call
    // from another has to travel in the user data.
    return &Route::template Arrive<Parameters...>;
  }
  template <size_t position, class Raws>
  static Callback<Parameters...> ReceiveAmong(const Raws& raws) {
    // Looked up by type, so the list must hold exactly one UserData or this does not compile.
    return {std::get<position>(raws), std::get<UserData>(raws)};
  }
};

// Converts whole argument lists. Counts and user data have no value of their own: they are implied.
template <class... Parameters>
class Arguments {
 public:
  // Calls `function` with the raw forms of the values.
  template <class Function, class... Values>
  static auto Send(Function&& function, Outbound& outbound, Values&&... values) {
    static_assert(sizeof...(Values) == valueCount, "Pass one value for each parameter but counts and user data.");
    // std::ignore takes index 0, for implied parameters that come before the first value. The
    // tuple holds references, which lets an InOut record be changed.
    return SendAll(function, outbound, std::tie(std::ignore, values...), std::index_sequence_for<Parameters...>());
  }

  // Calls `function` with copies of all that the raw forms hold or point to.
  template <class Function>
  static auto Receive(Function&& function, RawOf<Parameters>... raws) {
    return ReceiveAll(function, std::tuple<RawOf<Parameters>...>(raws...), std::make_index_sequence<valueCount>());
  }

 private:
  template <class Parameter>
  static constexpr bool isImplied = requires { Crossing<Parameter>::implied; };
  static constexpr std::array<bool, sizeof...(Parameters)> hasValue = {!isImplied<Parameters>...};
  static constexpr size_t valueCount = std::count(hasValue.begin(), hasValue.end(), true);

  // Counts the values up to and including this position. For setup_products (array, count,
  // callback, user data) it gives 1, 1, 2, 2, so the count shares the array's value.
  static constexpr size_t ValuesThrough(size_t position) {
    return std::count(hasValue.begin(), hasValue.begin() + position + 1, true);
  }

  // The reverse: the parameter that holds the given value. In the same example value 0 is at
  // position 0, and value 1 at position 2, past the count.
  static constexpr size_t PositionOf(size_t value) {
    size_t position = 0;
    while (ValuesThrough(position) <= value) ++position;
    return position;
  }

  template <class Function, class Values, size_t... position>
  static auto SendAll(Function& function, [[maybe_unused]] Outbound& outbound, [[maybe_unused]] const Values& values,
                      std::index_sequence<position...>) {
    return function(Crossing<Parameters>::Send(std::get<ValuesThrough(position)>(values), outbound)...);
  }

  template <size_t position, class Raws>
  static auto ReceiveOne(const Raws& raws) {
    using Parameter = Crossing<std::tuple_element_t<position, std::tuple<Parameters...>>>;
    // Arrays and callbacks need a neighbouring raw argument as well, so they have no Receive and
    // get the whole tuple.
    if constexpr (requires { Parameter::Receive(std::get<position>(raws)); }) {
      return Parameter::Receive(std::get<position>(raws));
    } else {
      return Parameter::template ReceiveAmong<position>(raws);
    }
  }

  template <class Function, class Raws, size_t... value>
  static auto ReceiveAll(Function& function, [[maybe_unused]] const Raws& raws, std::index_sequence<value...>) {
    return function(ReceiveOne<PositionOf(value)>(raws)...);
  }
};

// The library's hold on a callback of the game.
template <class... Parameters>
class Callback {
 public:
  Callback() = default;
  Callback(void (*function)(RawOf<Parameters>...), UserData userData) : function(function), userData(userData) {}

  template <class... Values>
  void operator()(const Values&... values) const {
    // Freed when this call ends, so the callee must copy whatever it wants to keep.
    Outbound outbound{userData};
    // A default-made callback, or one received as null, does nothing.
    if (function) Arguments<Parameters...>::Send(function, outbound, values...);
  }

 private:
  void (*function)(RawOf<Parameters>...) = nullptr;
  UserData userData = {};
};

}  // namespace native
