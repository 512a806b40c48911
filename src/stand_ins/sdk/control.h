#pragma once

#include <atomic>
#include <map>
#include <mutex>

#include "native/control.h"

namespace stand_ins {

// What a test has asked of the library. It outlives the modules.
class Control final : public native::IControl {
 public:
  using CommandHandler = std::function<std::string(const std::string& argument)>;

  static Control& Instance();

  void Inject(const std::string& call, const native::Fault& fault) override;
  void FilterAnswers(AnswerFilter filter) override { answerFilter = std::move(filter); }
  std::vector<std::string> ServerMethods() const override;
  void StartRecording() override;
  std::vector<native::RecordedCall> Calls() const override;
  void SetOffline(bool offline) override { isOffline = offline; }
  void SetClock(std::function<int64_t()> nowMs) override { clock = std::move(nowMs); }
  std::string Command(const std::string& name, const std::string& argument) override;
  size_t LentCount() const override { return lentCount; }
  void Reset() override;

  // The fault for this call, which counts as one of its times; none when nothing is to go wrong.
  std::optional<native::Fault> TakeFault(const std::string& call);
  std::string Filtered(const std::string& method, const std::string& result) const;
  bool IsRecording() const { return isRecording; }
  void Record(native::RecordedCall call);
  bool IsOffline() const { return isOffline; }
  int64_t NowMs() const;
  // What -openLink has named, once. The command "process.open_link" stands for that argument.
  std::optional<std::string> TakeLaunchLink() { return std::exchange(launchLink, std::nullopt); }

  std::map<std::string, CommandHandler> commands;
  std::atomic<size_t> lentCount = 0;

 private:
  Control();

  std::optional<std::string> launchLink;
  mutable std::mutex mutex;
  std::map<std::string, native::Fault> faults;
  std::vector<native::RecordedCall> calls;
  std::atomic<bool> isRecording = false;
  std::atomic<bool> isOffline = false;
  std::function<int64_t()> clock;
  AnswerFilter answerFilter;
};

}  // namespace stand_ins
