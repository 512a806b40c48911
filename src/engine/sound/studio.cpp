/*
 * Callers and one worker thread share a queue under a mutex. A recording enters at the back, moves
 * to the front when requested, and is synthesized with the lock released. The map holds weak
 * pointers, so a name leads to the same recording as long as somebody owns it.
 */
#include "engine/sound/studio.h"

namespace engine {

// The worker is the last member: the lock and queue exist before it starts and outlive its join.
Studio::Studio() : worker([this](const std::stop_token& stop) { Work(stop); }) {}

void Studio::Prepare(const Recipe& recipe) {
  const std::scoped_lock lock(mutex);
  kept.push_back(RecordingOf(recipe));
}

std::shared_ptr<const Recording> Studio::Request(const Recipe& recipe) {
  const std::scoped_lock lock(mutex);
  const std::shared_ptr<Recording> recording = RecordingOf(recipe);
  // Nothing is erased if the recording is already made or in the making, and then it mustn't be
  // queued again.
  if (std::erase(queue, recording) > 0) queue.push_front(recording);
  return recording;
}

std::shared_ptr<Recording> Studio::RecordingOf(const Recipe& recipe) {
  std::weak_ptr<Recording>& known = recordings[recipe.name];
  if (std::shared_ptr<Recording> recording = known.lock()) return recording;
  auto recording = std::make_shared<Recording>(recipe);
  known = recording;
  queue.push_back(recording);
  queueChanged.notify_one();
  return recording;
}

void Studio::Work(const std::stop_token& stop) {
  while (const std::shared_ptr<Recording> recording = TakeNext(stop)) {
    recording->Make();
  }
}

std::shared_ptr<Recording> Studio::TakeNext(const std::stop_token& stop) {
  std::unique_lock lock(mutex);
  while (queueChanged.wait(lock, stop, [this] { return !queue.empty(); }) && !stop.stop_requested()) {
    std::shared_ptr<Recording> next = std::move(queue.front());
    queue.pop_front();
    // A count of one means that only `next` holds it. It is dropped unmade, and a later request
    // queues a new one.
    const bool isStillWanted = next.use_count() > 1;
    if (isStillWanted) return next;
  }
  return nullptr;
}

}  // namespace engine
