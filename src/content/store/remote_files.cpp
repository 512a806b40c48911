/*
 * Fetches one content file, from the web or from this machine's disk, and turns every failed
 * delivery into a RemoteProviderError. FetchFile chooses the route by IsWebAddress, and both
 * routes start from the same token. RemoteProviderError::In finds such an error again after other
 * errors have been wrapped around it.
 */
#include "content/store/remote_files.h"

#include "engine/core/frames.h"
#include "engine/platform/files.h"
#include "engine_support/request.h"

namespace content {

constexpr int notFound = 404;
constexpr int secondsForAnAttempt = 30;

// The base is built first, so the message is put together before location and reason are moved
// into the members.
RemoteProviderError::RemoteProviderError(std::string location, RequestResult result, int responseCode,
                                         std::string reason)
    : Error("Unable to load " + location + ": " + reason),
      location(std::move(location)),
      result(result),
      responseCode(responseCode),
      reason(std::move(reason)) {}

const RemoteProviderError* RemoteProviderError::In(const std::exception_ptr& error) {
  try {
    if (error) std::rethrow_exception(error);
  } catch (const RemoteProviderError& remote) {
    // This handler has to stand before the one for base::Error, which would also match and then
    // look only at the inner error.
    return &remote;
  } catch (const base::Error& outer) {
    return In(outer.Inner());
  } catch (...) {
  }
  return nullptr;
}

bool IsWebAddress(const std::string& location) {
  return location.starts_with("http://") || location.starts_with("https://");
}

base::Task<std::string> FetchFile(std::string location, base::CancelToken token, int attempts) {
  if (IsWebAddress(location)) {
    const base::Task<engine::WebAnswer> sending =
        engine_support::Request(location).Retries(attempts).Timeout(secondsForAnAttempt).Execute(token);
    engine::WebAnswer answer = co_await sending;
    // A cancelled request ends as a cancellation here, before its answer can be taken for a failed
    // delivery.
    token.ThrowIfCancelled();
    if (answer.result == engine::WebAnswer::Success) co_return std::move(answer.body);
    const bool hasAnswered = answer.result == engine::WebAnswer::ProtocolError;
    throw RemoteProviderError(location, hasAnswered ? RequestResult::ProtocolError : RequestResult::ConnectionError,
                              answer.status, answer.error);
  }
  co_await engine::Frames::Next(token);
  std::optional<std::string> bytes = engine::Files::Read(location);
  // A missing local file carries 404, as a missing web file does, so one check serves both routes.
  if (!bytes) throw RemoteProviderError(location, RequestResult::ProtocolError, notFound, "There is no such file");
  co_return std::move(*bytes);
}

}  // namespace content
