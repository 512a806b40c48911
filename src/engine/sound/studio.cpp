#include "engine/sound/studio.h"

#include <algorithm>

namespace engine {

Studio::Studio() : worker([this](const std::stop_token& stop) { Work(stop); }) {}

void Studio::Prepare(const Recipe& recipe) {
  EntryOf(recipe).isKept = true;
}

std::shared_ptr<const Recording> Studio::Request(const Recipe& recipe) {
  ForgetEnded();
  const std::shared_ptr<Recording>& recording = EntryOf(recipe).recording;
  const std::scoped_lock lock(mutex);
  if (std::erase(queue, recording) > 0) queue.push_front(recording);
  return recording;
}

Studio::Entry& Studio::EntryOf(const Recipe& recipe) {
  Entry& entry = entries[recipe.name];
  if (entry.recording) return entry;
  entry.recording = std::make_shared<Recording>(recipe);
  const std::scoped_lock lock(mutex);
  queue.push_back(entry.recording);
  queueChanged.notify_one();
  return entry;
}

// Whoever plays or makes a recording shares it.
void Studio::ForgetEnded() {
  std::erase_if(entries,
                [](const auto& entry) { return !entry.second.isKept && entry.second.recording.use_count() == 1; });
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
