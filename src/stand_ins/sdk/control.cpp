#include "stand_ins/sdk/control.h"

#include <fstream>

#include "base/clock.h"
#include "base/errors.h"
#include "stand_ins/sdk/sheets.h"
#include "stand_ins/server/server.h"

namespace stand_ins {
namespace {

bool WasStartedWith(std::string_view option) {
  std::ifstream commandLine("/proc/self/cmdline");
  for (std::string argument; std::getline(commandLine, argument, '\0');) {
    if (argument == option) return true;
  }
  return false;
}

std::optional<std::string> ArgumentAfter(std::string_view option) {
  std::ifstream commandLine("/proc/self/cmdline");
  for (std::string argument; std::getline(commandLine, argument, '\0');) {
    if (argument == option && std::getline(commandLine, argument, '\0')) return argument;
  }
  return {};
}

}  // namespace

Control::Control() {
  commands["process.open_link"] = [this](const std::string& link) {
    launchLink = link;
    return "";
  };
  Reset();
}

Control& Control::Instance() {
  static auto* instance = new Control;
  return *instance;
}

void Control::Inject(const std::string& call, const native::Fault& fault) {
  const std::lock_guard lock(mutex);
  faults[call] = fault;
}

std::vector<std::string> Control::ServerMethods() const {
  return Server::MethodNames();
}

std::string Control::Filtered(const std::string& method, const std::string& result) const {
  return answerFilter ? answerFilter(method, result) : result;
}

void Control::StartRecording() {
  const std::lock_guard lock(mutex);
  calls.clear();
  isRecording = true;
}

std::vector<native::RecordedCall> Control::Calls() const {
  const std::lock_guard lock(mutex);
  return calls;
}

std::string Control::Command(const std::string& name, const std::string& argument) {
  const auto command = commands.find(name);
  if (command == commands.end()) throw base::KeyNotFoundError("No module of the SDK library knows the command " + name);
  return command->second(argument);
}

void Control::Reset() {
  const std::lock_guard lock(mutex);
  faults.clear();
  calls.clear();
  isRecording = false;
  isOffline = WasStartedWith("-simulateOffline");
  launchLink = ArgumentAfter("-openLink");
  clock = nullptr;
  answerFilter = nullptr;
  Sheets::Instance().Reset();
}

std::optional<native::Fault> Control::TakeFault(const std::string& call) {
  const std::lock_guard lock(mutex);
  const auto found = faults.find(call);
  if (found == faults.end() || found->second.times == 0) return std::nullopt;
  if (found->second.times > 0) --found->second.times;
  return found->second;
}

void Control::Record(native::RecordedCall call) {
  const std::lock_guard lock(mutex);
  calls.push_back(std::move(call));
}

int64_t Control::NowMs() const {
  return clock ? clock() : base::Clock::UtcNow().ToUnixMilliseconds();
}

}  // namespace stand_ins

extern "C" __attribute__((visibility("default"))) native::IControl* ystra_stand_in_control() {
  return &stand_ins::Control::Instance();
}
