#include "engine/sound/studio.h"

#include <algorithm>

namespace engine {

Studio::Studio() : worker([this](const std::stop_token& stop) { Work(stop); }) {}

void Studio::Prepare(const Recipe& recipe) {
  std::shared_ptr<Recording>& recording = recordings[recipe.name];
  if (recording) return;
  recording = std::make_shared<Recording>(recipe);
  const std::scoped_lock lock(mutex);
  queue.push_back(recording);
  queueChanged.notify_one();
}

std::shared_ptr<const Recording> Studio::Request(const Recipe& recipe) {
  Prepare(recipe);
  const std::shared_ptr<Recording>& recording = recordings[recipe.name];
  const std::scoped_lock lock(mutex);
  if (std::erase(queue, recording) > 0) queue.push_front(recording);
  return recording;
}

void Studio::Work(const std::stop_token& stop) {
  while (const std::shared_ptr<Recording> recording = TakeNext(stop)) {
    recording->Make();
  }
}

std::shared_ptr<Recording> Studio::TakeNext(const std::stop_token& stop) {
  std::unique_lock lock(mutex);
  queueChanged.wait(lock, stop, [this] { return !queue.empty(); });
  if (stop.stop_requested()) return nullptr;
  std::shared_ptr<Recording> next = std::move(queue.front());
  queue.pop_front();
  return next;
}

}  // namespace engine
