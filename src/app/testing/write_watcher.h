#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/subscription.h"
#include "base/time.h"

namespace app {

// The data folder as a kill would have left it.
struct Moment {
  // Into the data folder, while no game runs. The clock goes back too.
  void Restore() const;

  base::DateTime time;
  std::map<std::filesystem::path, std::shared_ptr<const std::string>> files;
  // The names of those that differ from the moment before.
  std::vector<std::string> written;
};

// Keeps every state that the data folder goes through while this lives. It looks after each frame, after each write
// of a saved record, and at each change of an item. Logs are left out: nothing reads them back.
class WriteWatcher {
 public:
  WriteWatcher();
  WriteWatcher(const WriteWatcher&) = delete;
  ~WriteWatcher();

  void Look();
  // The first is from before any write.
  const std::vector<Moment>& Moments() const { return moments; }

 private:
  std::vector<Moment> moments;
  base::Subscription saves;
  base::Subscription itemChanges;
};

}  // namespace app
