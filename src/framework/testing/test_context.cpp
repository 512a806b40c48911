/*
 * Gives tests a global context whose log is recorded, and frames that are advanced by hand.
 * ConsoleLog's lines pass through WriteToTestLog to the log writer in force, for which TestContext
 * registers its own log. ManualFrames has its own clock, which moves only in Step.
 */
#include "framework/testing/test_context.h"

#include "base/errors.h"

namespace framework {
namespace {

void WriteToTestLog(LoggingLevel level, std::string_view message, const std::exception_ptr& exception) {
  if (ILogWriter* writer = Log::TryGetInstance()) writer->Log(Tag::Default, level, message, exception, nullptr);
}

// Advances until the routine yields or is done, so other outcomes continue within the same frame.
// An exception is logged and goes no further.
void StepRoutine(base::RoutineStack& routine) {
  try {
    while (!routine.IsDone() && routine.Advance() != base::RoutineStack::Outcome::Yielded) continue;
  } catch (...) {
    ConsoleLog::Exception(std::current_exception());
  }
}

}  // namespace

void RecordingLog::Log(const Tag& tag, LoggingLevel level, std::string_view message,
                       const std::exception_ptr& exception, const base::Object*) {
  const std::lock_guard guard(lock);
  lines.push_back({tag, level, std::string(message) + (exception ? base::MessageOf(exception) : "")});
}

std::vector<std::string> RecordingLog::Texts(LoggingLevel level) const {
  std::vector<std::string> texts;
  for (const Line& line : lines) {
    if (line.level == level) texts.push_back(line.text);
  }
  return texts;
}

TestContext::TestContext() : sinkBefore(ConsoleLog::SetSink(WriteToTestLog)) {
  GlobalContext::Set(this);
  RegisterService<ILogWriter>(log);
}

TestContext::~TestContext() {
  // The former sink comes back last, so what ConsoleLog gets during disposal still goes to
  // WriteToTestLog.
  Dispose();
  services.Clear();
  ConsoleLog::SetSink(sinkBefore);
}

void ManualFrames::Step(float seconds) {
  now += seconds;
  std::unique_lock guard(lock);
  // Taken out under the lock but run without it: an action may call Post itself, and what it posts
  // waits for the next Step.
  const auto actions = std::exchange(posted, {});
  guard.unlock();
  for (const auto& action : actions) action();
  for (const Alarm& alarm : std::vector(alarms)) {
    if (alarm.due <= now) alarm.source.TrySetResult();
  }
  std::erase_if(alarms, [](const Alarm& alarm) { return alarm.source.IsDone(); });
  // Walks a copy, as a routine may start another and so reallocate the list.
  for (const auto& routine : std::vector(routines)) StepRoutine(*routine);
  std::erase_if(routines, [](const auto& routine) { return routine->IsDone(); });
  LateUpdateTicked.Emit(seconds);
}

CoroutineHandle ManualFrames::StartCoroutine(base::Routine routine) {
  // A shared pointer of its own, which keeps the stack alive for the handle after Step has erased
  // the finished routine.
  const auto running = routines.emplace_back(std::make_shared<base::RoutineStack>(std::move(routine)));
  StepRoutine(*running);
  return CoroutineHandle([running] { running->Clear(); });
}

void ManualFrames::Post(std::function<void()> action) {
  const std::lock_guard guard(lock);
  posted.push_back(std::move(action));
}

base::Task<> ManualFrames::Delay(float seconds, base::CancelToken token) {
  alarms.push_back({now + seconds, {}});
  return alarms.back().source.GetTask().WithCancellation(token);
}

}  // namespace framework
