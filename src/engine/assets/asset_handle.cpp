/*
 * Hands out handles to assets that are loaded at once or in the next frame. Both ways create a
 * shared Request and end in Finish, which keeps the asset or the error and then sets done.
 */
#include "engine/assets/assets.h"
#include "engine/core/frames.h"
#include "engine/core/loop.h"

namespace engine {
namespace {

int requestCount = 0;

base::Task<> FinishNextFrame(AssetHandle handle) {
  // The handle is taken by value, so the request outlives the wait even if the caller drops its
  // own.
  co_await Frames::Next();
  handle.Finish();
}

}  // namespace

struct AssetHandle::Request {
  Request(std::string_view assetPath, AssetType assetType) : path(assetPath), type(assetType) { ++requestCount; }
  // A copy would be counted down but not up.
  Request(const Request&) = delete;
  ~Request() { --requestCount; }

  std::string path;
  AssetType type;
  Ref<Object> asset;
  std::string error;
  base::TaskSource<> done;
};

bool AssetHandle::IsDone() const {
  return !request || request->done.IsDone();
}

bool AssetHandle::HasFailed() const {
  return !Error().empty();
}

std::string AssetHandle::Error() const {
  return request ? request->error : "";
}

Ref<Object> AssetHandle::Untyped() const {
  return request ? request->asset : nullptr;
}

void AssetHandle::OnDone(std::function<void()> completion) const {
  Done().Then([completion = std::move(completion)] { Guarded(completion); });
}

base::Task<> AssetHandle::Done(base::CancelToken token) const {
  if (!request) return {};
  return token.CanBeCancelled() ? request->done.GetTask().WithCancellation(token) : request->done.GetTask();
}

void AssetHandle::Finish() const {
  if (IsDone()) return;
  // A completion may release this very handle.
  const std::shared_ptr<Request> held = request;
  try {
    held->asset = Assets::Get(held->path, held->type);
  } catch (...) {
    held->error = base::MessageOf(std::current_exception());
  }
  // Set after a failure too: completions run in both cases and tell them apart by the error, which
  // has to be in place before.
  held->done.TrySetResult();
}

AssetHandle Assets::Load(std::string_view path, AssetType type) {
  AssetHandle handle;
  handle.request = std::make_shared<AssetHandle::Request>(path, type);
  handle.Finish();
  return handle;
}

AssetHandle Assets::LoadAsync(std::string_view path, AssetType type) {
  AssetHandle handle;
  handle.request = std::make_shared<AssetHandle::Request>(path, type);
  FinishNextFrame(handle).Forget();
  return handle;
}

int Assets::HandleCount() {
  // Counts requests, not handles: copies of a handle share one, and it goes with the last of them.
  return requestCount;
}

}  // namespace engine
