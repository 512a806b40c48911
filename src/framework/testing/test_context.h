#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "framework/async/coroutine_runner.h"
#include "framework/async/engine_proxy.h"
#include "framework/context/global_context.h"
#include "framework/persistence/persisted.h"
#include "framework/persistence/persisters.h"
#include "framework/testing/in_memory_data_persister.h"

namespace framework {

// Keeps what is logged.
class RecordingLog final : public ILogWriter {
 public:
  struct Line {
    Tag tag;
    LoggingLevel level;
    // The message, followed by the error's.
    std::string text;
  };

  void Log(const Tag& tag, LoggingLevel level, std::string_view message, const std::exception_ptr& exception,
           const base::Object* context) override;

  std::vector<std::string> Infos() const { return Texts(LoggingLevel::Information); }
  std::vector<std::string> Warnings() const { return Texts(LoggingLevel::Warning); }
  std::vector<std::string> Errors() const { return Texts(LoggingLevel::Error); }

  std::vector<Line> lines;

 private:
  std::vector<std::string> Texts(LoggingLevel level) const;

  std::mutex lock;
};

// Saves that live in memory, with defaults, as the game's chain has them.
class TestSaves {
 public:
  template <class T>
  Persisted<T> Handle() {
    return Persisted<T>(*chain);
  }
  // What was written last; absent if nothing was.
  template <class T>
  std::shared_ptr<T> Written() {
    return storage->Get<T>();
  }
  IDataPersister& Persister() { return *chain; }

 private:
  std::shared_ptr<IDataPersister> storage = std::make_shared<InMemoryDataPersister>();
  std::shared_ptr<IDataPersister> chain = WithCaching(WithDefaultsPreInstantiated(storage));
};

// The global context for as long as it lives. `log` gets both the ILogWriter's lines and those of ConsoleLog.
class TestContext : public GameContext {
 public:
  TestContext();
  ~TestContext() override;

  RecordingLog log;
  TestSaves saves;

 private:
  ConsoleLog::Sink sinkBefore;
};

// Frames without an engine: Step runs what was posted, the delays that are due, the routines and the late update.
class ManualFrames final : public ICoroutineRunner, public IEngineProxy {
 public:
  void Step(float seconds = 1.0f / 60);

  CoroutineHandle StartCoroutine(base::Routine routine) override;
  bool IsMainThread() const override { return std::this_thread::get_id() == mainThread; }
  void Post(std::function<void()> action) override;
  base::Task<> Delay(float seconds, base::CancelToken token) override;

 private:
  struct Alarm {
    double due;
    base::TaskSource<> source;
  };

  std::thread::id mainThread = std::this_thread::get_id();
  std::mutex lock;
  std::vector<std::function<void()>> posted;
  std::vector<Alarm> alarms;
  std::vector<std::shared_ptr<base::RoutineStack>> routines;
  double now = 0;
};

}  // namespace framework
