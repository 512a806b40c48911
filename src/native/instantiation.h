#pragma once

#include "native/crossing.h"
#include "native/module_table.h"

namespace native {

// The signature of a module's instantiate entry point: a pointer for each module that it needs, then its values.
template <class Api, class = typename Api::InstantiateValues,
          class = std::make_index_sequence<InfoOf(Api::id).needs.size()>>
struct Instantiation;

template <class Api, class... Values, size_t... need>
struct Instantiation<Api, void(Values...), std::index_sequence<need...>> {
  template <size_t>
  using Need = Pointer;

  // The game's side: calls the entry point and frees the values' native forms at once.
  template <class... Given>
  static Pointer Call(AnyFunction entryPoint, [[maybe_unused]] const std::vector<Pointer>& needs,
                      const Given&... values) {
    const auto instantiate = reinterpret_cast<Pointer (*)(Need<need>..., RawOf<Values>...)>(entryPoint);
    Outbound outbound;
    return Arguments<Values...>::Send([&](auto... raws) { return instantiate(needs.at(need)..., raws...); }, outbound,
                                      values...);
  }

  // The library's side: the entry point itself, which leaves the work to `Maker::Make(needs, values...)`.
  template <class Maker>
  static Pointer EntryPoint(Need<need>... needs, RawOf<Values>... raws) {
    return Arguments<Values...>::Receive([&](const auto&... values) { return Maker::Make({needs...}, values...); },
                                         raws...);
  }
};

}  // namespace native
