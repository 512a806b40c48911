/*
 * Writes the log lines of the content code and decides how loud a failure is. LogException has
 * GetExtraContext name the kind of failure, which for a download comes from Explain and ClassOf,
 * and then picks the level with IsOffline. Other failures go to LogError with their full text.
 */
#include "content/store/addressable_logger.h"

#include <fmt/core.h>

#include "base/clock.h"
#include "base/text.h"
#include "content/store/remote_files.h"
#include "engine_support/request.h"
#include "framework/logging.h"

namespace content {
namespace {

using framework::ConsoleLog;

// The single codes must be tested before the range: 504 is a Timeout, though it also lies between
// 500 and 599. 503 is a ServerError, and 429 falls through to Protocol.
const char* ClassOf(int responseCode) {
  if (responseCode == 401 || responseCode == 403) return "Unauthorized";
  if (responseCode == 404) return "NotFound";
  if (responseCode == 408 || responseCode == 504) return "Timeout";
  return responseCode >= 500 && responseCode <= 599 ? "ServerError" : "Protocol";
}

std::string Explain(const RemoteProviderError& error) {
  switch (error.result) {
    case RequestResult::Success:
      return "Success: Shouldn't get here if we're in an exception";
    case RequestResult::ConnectionError:
      return "ConnectionError: DNS failure, no internet, refused, etc";
    case RequestResult::ProtocolError:
      // Only here does the response code say more than the result: 404 gives "ProtocolError
      // (ResponseCode 404): NotFound".
      return fmt::format("ProtocolError (ResponseCode {}): {}", error.responseCode, ClassOf(error.responseCode));
    case RequestResult::DataProcessingError:
      return "DataProcessingError: Corrupt bundle, bad JSON, etc";
  }
  return "<unknown>";
}

// Dresses the error up as a web answer so that the rule for ordinary requests judges it too. A
// connection error that this rule doesn't rate as a warning still counts as an error.
bool IsOffline(const RemoteProviderError& error) {
  const engine::WebAnswer answer{.result = engine::WebAnswer::ConnectionError, .error = error.reason};
  return error.result == RequestResult::ConnectionError &&
         engine_support::GetRequestResultLevel(answer) == engine::Console::Warning;
}

}  // namespace

void AddressableLogger::Log(const std::string& message) {
  if (IsNonErrorLoggingEnabled) ConsoleLog::Info(message);
}

void AddressableLogger::LogWarning(const std::string& message) {
  ConsoleLog::Warning(message);
}

// The time goes out as information, so one failure makes one error line. Local time and UTC are
// both given, which also shows the time zone.
void AddressableLogger::LogError(const std::string& message) {
  constexpr std::string_view pattern = "hh:mm:ss on dd/MM/yyyy";
  ConsoleLog::Info(
      fmt::format("[AddressableLogger.LogDateTimeNowError] Exception occurred on the device at {}, UTC at {}",
                  base::Format(base::Clock::Now(), pattern), base::Format(base::Clock::UtcNow(), pattern)));
  ConsoleLog::Error(message);
}

void AddressableLogger::LogException(const std::exception_ptr& error, std::string context) {
  if (context.empty()) context = "[AddressableLogger.LogException] <unknown>";
  const std::string line = fmt::format("{0} | {1}: {2}", context, GetExtraContext(error), base::FullText(error));
  const RemoteProviderError* remote = RemoteProviderError::In(error);
  if (!remote) return LogError(line);
  // The full text of a failed download is only information. The line that follows at the higher
  // level has just the reason.
  ConsoleLog::Info(line);
  const auto log = IsOffline(*remote) ? &LogWarning : &LogError;
  log("[AddressableLogger.LogException] " + remote->reason);
}

// A download error is classed by its result alone, even if its text speaks of a timeout. For
// others the message is searched in lower case, so "Timed Out" gives "Timeout"; a null error gives
// "<unknown>".
std::string AddressableLogger::GetExtraContext(const std::exception_ptr& error) {
  if (const RemoteProviderError* remote = RemoteProviderError::In(error)) return Explain(*remote);
  return error && base::Contains(base::ToLower(base::MessageOf(error)), "timed out") ? "Timeout" : "<unknown>";
}

}  // namespace content
