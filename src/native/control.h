#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace native {

// What is to go wrong with a call into the library.
struct Fault {
  int slowFrames = 0;            // Its answers wait this many more pumps of the task queue.
  bool fails = false;            // It fails in its own way: a failure code, a failure callback, no module.
  bool twice = false;            // Each answer comes twice.
  bool otherThread = false;      // Answers come on another thread than the one that pumps.
  bool atOnce = false;           // Answers come before the call has returned.
  bool silent = false;           // No answer comes at all.
  const char* result = nullptr;  // The game server answers this text, and the call never reaches its method.
  int times = -1;                // How many calls are hit; all of them when negative.
};

// One call into the library, with its arguments written out.
struct RecordedCall {
  std::string name;
  std::vector<std::string> arguments;
};

// The back door of our own SDK library, for tests and developer tools; the game itself never uses it. Calls go by
// module and slot: "json_rpc.invoke", "logger.instantiate", "logger.free". A server call also goes by its method.
struct IControl {
  virtual void Inject(const std::string& call, const Fault& fault) = 0;

  // Every result of the embedded server passes through this on its way out, as JSON. An empty function ends that.
  using AnswerFilter = std::function<std::string(const std::string& method, const std::string& result)>;
  virtual void FilterAnswers(AnswerFilter filter) = 0;
  virtual std::vector<std::string> ServerMethods() const = 0;

  // Keeps every call from now on, in memory only.
  virtual void StartRecording() = 0;
  virtual std::vector<RecordedCall> Calls() const = 0;

  virtual void SetOffline(bool offline) = 0;

  // The clock of library and game server, in Unix milliseconds.
  virtual void SetClock(std::function<int64_t()> nowMs) = 0;

  // Makes something happen that would come from outside, such as "identity.expire_session", and answers what the
  // command answers. Fails when no living module knows the command.
  virtual std::string Command(const std::string& name, const std::string& argument = {}) = 0;

  // How many results the game has not handed back yet.
  virtual size_t LentCount() const = 0;

  // Forgets faults, filter, record, clock and offline state.
  virtual void Reset() = 0;

 protected:
  ~IControl() = default;
};

// The library's entry point that answers its `IControl*`.
inline constexpr char controlEntryPoint[] = "ystra_stand_in_control";

}  // namespace native
