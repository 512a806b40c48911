#pragma once

#include <map>
#include <memory>

#include "native/control.h"
#include "native/instantiation.h"
#include "native/sheets.h"
#include "stand_ins/sdk/call_text.h"
#include "stand_ins/sdk/world.h"

// Gives a module its two entry points, `ystra_NAME_instantiate` and `ystra_NAME_free`. At namespace level.
#define EXPORT_MODULE(Class, name) EXPORT_ENTRY_POINTS(Class, name, ystra_##name##_instantiate)
#define EXPORT_ANDROID_MODULE(Class, name) EXPORT_ENTRY_POINTS(Class, name, ystra_##name##_instantiate_android)

// Every instantiate entry point has a signature of its own, which a template works out. A C name cannot stand for a
// template's function, so the symbol is an indirect one: the loader asks the resolver for its address.
#define EXPORT_ENTRY_POINTS(Class, name, instantiate)                                                   \
  extern "C" {                                                                                          \
  __attribute__((no_sanitize("address", "thread", "undefined"))) native::AnyFunction resolve_##name() { \
    return reinterpret_cast<native::AnyFunction>(stand_ins::Maker<Class>::entryPoint);                  \
  }                                                                                                     \
  __attribute__((visibility("default"), ifunc("resolve_" #name))) void instantiate();                   \
  __attribute__((visibility("default"))) void ystra_##name##_free(native::Pointer instance) {           \
    stand_ins::Module::Free(instance);                                                                  \
  }                                                                                                     \
  }

namespace stand_ins {

using namespace native;

// Not used before in this process, and above 0.
int64_t NewHandle();

// The far side of one of the game's module wrappers. A module names its `Api`, and has a `Start` that takes the values
// of the instantiate entry point and serves the slots. modules/json_rpc.cpp shows the use.
class Module {
 public:
  Module() = default;
  Module(const Module&) = delete;
  Module& operator=(const Module&) = delete;
  virtual ~Module();

  static void Free(Pointer instance);

  // Delivers an answer from the task queue, in the way that a test asked for the running call. As it may run twice or
  // never, `answer` calls the game and changes nothing. It is dropped when the module is freed.
  void Later(std::function<void()> answer);

  // `Later`, for one callback.
  template <class... Parameters, class... Values>
  void Answer(Callback<Parameters...> callback, Values... values) {
    Later([=] { callback(values...); });
  }

 protected:
  // `function` takes the slot's arguments as plain values, without counts and user data, and answers its result. An
  // error that leaves it is reported and makes the result all zeros, so catch it where zero means success.
  template <size_t index, class Result, class... Parameters, class Function>
  void Serve(Slot<index, Result(Parameters...)> slot, Function function) {
    const auto thunk = &Thunk<Function, index, Result, Parameters...>;
    Install(index, slot.name, reinterpret_cast<AnyFunction>(thunk), std::make_shared<Function>(std::move(function)));
  }

  // For a slot that has nothing to do here: its calls are only recorded.
  template <size_t index, class... Parameters>
  void Accept(Slot<index, void(Parameters...)> slot) {
    Serve(slot, [](const auto&...) {});
  }

  // For the slot that takes a `Lent` result back.
  template <size_t index, class T>
  void ServeRelease(Slot<index, void(Lent<T>)> slot) {
    Install(index, slot.name, reinterpret_cast<AnyFunction>(&ReleaseThunk<index, RawOf<T>>), nullptr);
  }

  // Lets a test make something happen from outside, under "module_name.command". See `IControl::Command`.
  void AddCommand(std::string_view command, std::function<std::string(const std::string& argument)> handler);

  // Whether a test wants the running call to fail.
  static bool Failing();
  static const Fault& RunningFault();
  template <class T>
  static std::optional<T> UnlessFailing(T value) {
    return Failing() ? std::optional<T>() : std::move(value);
  }
  // Makes the running call go by a second name too, for faults.
  static void AlsoKnownAs(const std::string& call);

  // Work of the module's own for the next frame, with the running call's fault. It runs once.
  void NextFrame(std::function<void()> work);

  // Has a sheet shown above all popups, when those before it are answered, and answers its id for `Sheets`.
  // `onAnswer` runs at most once, with the running call's fault. The sheet goes unanswered when the module is freed.
  int64_t Ask(Sheet sheet, std::function<void(const SheetAnswer&)> onAnswer);
  // `onTap` runs if the player taps it.
  int64_t Announce(Banner banner, std::function<void()> onTap = {});

  // Shared by all modules, and there before `Start`.
  const std::shared_ptr<World> world = World::Join();

 private:
  template <class Class>
  friend struct Maker;

  // Marks the time during which the library works on one call.
  class RunningCall {
   public:
    explicit RunningCall(const std::string& name);
    explicit RunningCall(const Fault& fault);
    ~RunningCall();

   private:
    Fault outer;
  };

  struct Served {
    std::string name;
    std::shared_ptr<void> function;
  };

  template <class... Values>
  static void Record(const std::string& call, const Values&... values) {
    if (IsRecording()) RecordTexts(call, {CallText(values)...});
  }

  template <class Function, size_t index, class Result, class... Parameters>
  static RawOf<Result> Thunk(ModuleState state, RawOf<Parameters>... raws) noexcept {
    Module& module = *static_cast<Module*>(state.impl);
    const Served served = module.slots[index];
    const RunningCall running(served.name);
    const auto call = [&](const auto&... values) {
      Record(served.name, values...);
      return (*static_cast<Function*>(served.function.get()))(values...);
    };
    try {
      if constexpr (std::is_void_v<Result>) {
        Arguments<Parameters...>::Receive(call, raws...);
      } else {
        return module.Return<Result>(Arguments<Parameters...>::Receive(call, raws...));
      }
    } catch (...) {
      base::ReportError(std::current_exception());
      return RawOf<Result>();
    }
  }

  template <size_t index, class Raw>
  static void ReleaseThunk(ModuleState state, Raw lent) noexcept {
    Module& module = *static_cast<Module*>(state.impl);
    Record(module.slots[index].name);
    module.TakeBack(BytesOf(lent));
  }

  template <class Result, class Value>
  RawOf<Result> Return(const Value& value) {
    Outbound outbound;
    const RawOf<Result> raw = Crossing<Result>::Send(value, outbound);
    if constexpr (requires { Crossing<Result>::isLent; }) {
      Lend(BytesOf(raw), std::move(outbound));
    } else if (!outbound.allocators.empty()) {
      lastResult = std::move(outbound);
    }
    return raw;
  }

  template <class Raw>
  static std::string BytesOf(const Raw& raw) {
    return {reinterpret_cast<const char*>(&raw), sizeof raw};
  }

  static bool IsRecording();
  static void RecordTexts(const std::string& call, std::vector<std::string> arguments);
  static Pointer Instantiate(ModuleId id, const std::vector<Pointer>& needs, const std::vector<std::string>& values,
                             const std::function<std::unique_ptr<Module>()>& make,
                             const std::function<void(Module&)>& start) noexcept;
  void LayOutRecord(ModuleId moduleId);
  void Install(size_t index, std::string_view name, AnyFunction thunk, std::shared_ptr<void> function);
  void Lend(std::string raw, Outbound memory);
  void TakeBack(const std::string& raw);
  std::string FullName(std::string_view call) const;

  ModuleId id = {};
  // The native module record: the two words of the state, then the function table.
  std::vector<Pointer> record;
  std::vector<Served> slots;
  std::vector<std::string> commands;
  std::multimap<std::string, Outbound> lentResults;
  // What a result that nobody hands back points to. It lasts until the next one.
  Outbound lastResult;
  std::shared_ptr<bool> alive = std::make_shared<bool>(true);
};

// A module that only exists.
template <class ModuleApi>
struct Passive : Module {
  using Api = ModuleApi;
  void Start(const auto&...) {}
};

template <class Class>
struct Maker {
  template <class... Values>
  static Pointer Make(const std::vector<Pointer>& needs, const Values&... values) {
    std::vector<std::string> texts;
    if (Module::IsRecording()) texts = {CallText(values)...};
    return Module::Instantiate(
        Class::Api::id, needs, texts, [] { return std::make_unique<Class>(); },
        [&](Module& module) { static_cast<Class&>(module).Start(values...); });
  }

  static constexpr auto entryPoint = &Instantiation<typename Class::Api>::template EntryPoint<Maker>;
};

}  // namespace stand_ins
