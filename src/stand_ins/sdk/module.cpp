#include "stand_ins/sdk/module.h"

#include <thread>

#include "stand_ins/sdk/control.h"
#include "stand_ins/sdk/sheets.h"

namespace stand_ins {
namespace {

constexpr size_t stateWords = sizeof(ModuleState) / sizeof(Pointer);

thread_local Fault runningFault;

Module& ModuleAt(Pointer instance) {
  return *static_cast<Module*>(*static_cast<Pointer*>(instance));
}

int64_t UnservedSlot() {
  base::ReportError(std::make_exception_ptr(base::NotSupportedError("The SDK library doesn't serve this function.")));
  return 0;
}

}  // namespace

int64_t NewHandle() {
  static std::atomic<int64_t> last = 0;
  return ++last;
}

Module::RunningCall::RunningCall(const std::string& name)
    : RunningCall(Control::Instance().TakeFault(name).value_or(Fault{})) {}

Module::RunningCall::RunningCall(const Fault& fault) : outer(std::exchange(runningFault, fault)) {}

Module::RunningCall::~RunningCall() {
  runningFault = outer;
}

Module::~Module() {
  Sheets::Instance().WithdrawAllOf(this);
  for (const std::string& command : commands) Control::Instance().commands.erase(command);
  Control::Instance().lentCount -= lentResults.size();
}

void Module::Free(Pointer instance) {
  const std::unique_ptr<Module> module(&ModuleAt(instance));
  Record(module->FullName("free"));
}

void Module::Later(std::function<void()> answer) {
  const Fault fault = runningFault;
  const auto deliver = [answer = std::move(answer), fault, living = std::weak_ptr(alive)] {
    if (living.expired()) return;
    if (fault.otherThread) return std::thread(answer).join();
    answer();
  };
  const int count = fault.silent ? 0 : fault.twice ? 2 : 1;
  for (int sent = 0; sent < count; ++sent) {
    if (fault.atOnce) {
      deliver();
    } else {
      world->tasks.Post(deliver, fault.slowFrames);
    }
  }
}

void Module::NextFrame(std::function<void()> work) {
  world->tasks.Post([work = std::move(work), fault = runningFault, living = std::weak_ptr(alive)] {
    const RunningCall running(fault);
    if (!living.expired()) work();
  });
}

int64_t Module::Ask(Sheet sheet, std::function<void(const SheetAnswer&)> onAnswer) {
  return Sheets::Instance().Add(this, std::move(sheet), [this, onAnswer, fault = runningFault](SheetAnswer answer) {
    const RunningCall running(fault);
    NextFrame([onAnswer, answer] { onAnswer(answer); });
  });
}

int64_t Module::Announce(Banner banner, std::function<void()> onTap) {
  return Sheets::Instance().Add(this, std::move(banner), [this, onTap] {
    if (onTap) NextFrame(onTap);
  });
}

void Module::AddCommand(std::string_view command, std::function<std::string(const std::string&)> handler) {
  const std::string name = commands.emplace_back(FullName(command));
  Control::Instance().commands[name] = [name, handler = std::move(handler)](const std::string& argument) {
    const RunningCall running(name);
    return handler(argument);
  };
}

const Fault& Module::RunningFault() {
  return runningFault;
}

bool Module::Failing() {
  return runningFault.fails;
}

void Module::AlsoKnownAs(const std::string& call) {
  runningFault = Control::Instance().TakeFault(call).value_or(runningFault);
}

bool Module::IsRecording() {
  return Control::Instance().IsRecording();
}

void Module::RecordTexts(const std::string& call, std::vector<std::string> arguments) {
  Control::Instance().Record({call, std::move(arguments)});
}

Pointer Module::Instantiate(ModuleId id, const std::vector<Pointer>& needs, const std::vector<std::string>& values,
                            const std::function<std::unique_ptr<Module>()>& make,
                            const std::function<void(Module&)>& start) noexcept {
  const std::string call = SnakeNameOf(id) + ".instantiate";
  const RunningCall running(call);
  if (IsRecording()) {
    std::vector<std::string> arguments;
    for (Pointer need : needs) arguments.emplace_back(need ? InfoOf(ModuleAt(need).id).name : "null");
    arguments.insert(arguments.end(), values.begin(), values.end());
    RecordTexts(call, arguments);
  }
  if (Failing()) return nullptr;
  try {
    std::unique_ptr<Module> module = make();
    module->LayOutRecord(id);
    start(*module);
    return module.release()->record.data();
  } catch (...) {
    base::ReportError(std::current_exception());
    return nullptr;
  }
}

void Module::LayOutRecord(ModuleId moduleId) {
  id = moduleId;
  slots.resize(InfoOf(id).slotCount);
  record = {this, world.get()};
  record.resize(stateWords + slots.size(), reinterpret_cast<Pointer>(&UnservedSlot));
}

void Module::Install(size_t index, std::string_view name, AnyFunction thunk, std::shared_ptr<void> function) {
  slots.at(index) = {FullName(name), std::move(function)};
  record[stateWords + index] = reinterpret_cast<Pointer>(thunk);
}

void Module::Lend(std::string raw, Outbound memory) {
  lentResults.emplace(std::move(raw), std::move(memory));
  ++Control::Instance().lentCount;
}

void Module::TakeBack(const std::string& raw) {
  const auto lent = lentResults.find(raw);
  if (lent == lentResults.end()) return;
  lentResults.erase(lent);
  --Control::Instance().lentCount;
}

std::string Module::FullName(std::string_view call) const {
  return fmt::format("{}.{}", SnakeNameOf(id), call);
}

}  // namespace stand_ins
