/*
 * Runs web requests and host lookups, which block, on detached threads, while a coroutine on the
 * main thread looks once a frame whether they are done. The two sides share a job that lives until
 * both have let go of it. Cancelling raises a flag in the job, which curl's progress callback sees
 * and ends the transfer. When a replacement is set, no thread is started: the function answers on
 * the main thread one frame later.
 */
#include "engine/platform/web_request.h"

#include <curl/curl.h>
#include <netdb.h>

#include <atomic>
#include <memory>
#include <thread>

#include "engine/core/frames.h"
#include "engine/core/loop.h"

namespace engine {
namespace {

constexpr size_t largestAnswer = size_t{256} << 20;

std::function<WebAnswer(const WebRequest&)> replacement;

const ResetHook forgetReplacement([] { replacement = nullptr; });

// What the main thread and a worker share.
template <class Result>
struct Job {
  std::atomic<bool> done = false;
  std::atomic<bool> abandoned = false;
  Result result;
};

template <class Result>
base::Task<Result> OnOwnThread(std::function<Result(std::atomic<bool>& abandoned)> work, base::CancelToken token) {
  // Shared, because after a cancel the worker may go on for a while and still needs a place for
  // its result.
  const auto job = std::make_shared<Job<Result>>();
  // Goes off when the coroutine ends, cancelled or not. After a finished job the flag no longer
  // matters.
  const base::Subscription abandon([job] { job->abandoned = true; });
  std::thread([job, work] {
    job->result = work(job->abandoned);
    // Set last: whoever sees it true also sees the whole result.
    job->done = true;
  }).detach();
  while (!job->done) co_await Frames::Next(token);
  co_return std::move(job->result);
}

size_t Receive(char* data, size_t, size_t count, void* target) {
  auto& body = *static_cast<std::string*>(target);
  body.append(data, count);
  // Returning less than `count` makes curl fail the transfer, which bounds the memory that an
  // answer can take.
  return body.size() > largestAnswer ? 0 : count;
}

int IsAbandoned(void* flag, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
  // Anything but 0 makes curl abort.
  return *static_cast<std::atomic<bool>*>(flag) ? 1 : 0;
}

// A line break would begin a header of its own.
bool HasLineBreak(std::string_view text) {
  return text.find_first_of("\r\n") != std::string_view::npos;
}

void Prepare(CURL* curl, const WebRequest& request) {
  curl_easy_setopt(curl, CURLOPT_URL, request.address.c_str());
  // Any other scheme, such as file:, fails inside curl and comes back as a connection error.
  curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 8L);
  // Without this curl may use signals for its timeouts, which doesn't go with several threads.
  curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
  // 0.05 seconds become 50 ms; 0 stays 0, which curl takes as no limit.
  curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeLimitSeconds * 1000));
  curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, request.method.c_str());
  // The custom method changes just the word that is sent. For HEAD curl must also know that no
  // body follows, or it would wait for one.
  curl_easy_setopt(curl, CURLOPT_NOBODY, request.method == "HEAD" ? 1L : 0L);
  if (!request.body.empty()) {
    // The size is given because the body may hold zero bytes. Curl doesn't copy the body, so the
    // request must outlive the transfer.
    curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.data());
  }
}

WebAnswer Perform(const WebRequest& request, std::atomic<bool>& abandoned) {
  std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers(nullptr, &curl_slist_free_all);
  for (const auto& [name, value] : request.headers) {
    const std::string line = name + ": " + value;
    if (HasLineBreak(line)) return {.error = "A header holds a line break."};
    headers.reset(curl_slist_append(headers.release(), line.c_str()));
  }
  WebAnswer answer;
  const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> curl(curl_easy_init(), &curl_easy_cleanup);
  Prepare(curl.get(), request);
  curl_easy_setopt(curl.get(), CURLOPT_HTTPHEADER, headers.get());
  curl_easy_setopt(curl.get(), CURLOPT_WRITEFUNCTION, &Receive);
  curl_easy_setopt(curl.get(), CURLOPT_WRITEDATA, &answer.body);
  curl_easy_setopt(curl.get(), CURLOPT_XFERINFOFUNCTION, &IsAbandoned);
  curl_easy_setopt(curl.get(), CURLOPT_XFERINFODATA, &abandoned);
  // Curl calls the progress function only when this is off, and cancelling depends on it.
  curl_easy_setopt(curl.get(), CURLOPT_NOPROGRESS, 0L);
  // Drops a body received in part: the new answer has the default result, a connection error, and
  // status 0.
  if (const CURLcode code = curl_easy_perform(curl.get()); code != CURLE_OK) return {.error = curl_easy_strerror(code)};

  long status = 0;
  curl_easy_getinfo(curl.get(), CURLINFO_RESPONSE_CODE, &status);
  answer.status = static_cast<int>(status);
  answer.result = status < 400 ? WebAnswer::Success : WebAnswer::ProtocolError;
  if (status >= 400) answer.error = "HTTP " + std::to_string(status);
  return answer;
}

// Takes the request by value, as the caller's own may be gone when the frame comes.
base::Task<WebAnswer> AskReplacement(WebRequest request, base::CancelToken token) {
  co_await Frames::Next(token);
  co_return replacement(request);
}

std::optional<std::string> Resolve(const std::string& host) {
  addrinfo wanted{};
  wanted.ai_flags = AI_CANONNAME;
  addrinfo* found = nullptr;
  if (getaddrinfo(host.c_str(), nullptr, &wanted, &found) != 0) return std::nullopt;
  // Copied before the list is freed, since the name belongs to it.
  std::string name = found->ai_canonname != nullptr ? found->ai_canonname : host;
  freeaddrinfo(found);
  return name;
}

base::Task<std::optional<std::string>> AskReplacementFor(std::string host, base::CancelToken token) {
  WebRequest request;
  request.address = host;
  const WebAnswer answer = co_await AskReplacement(request, token);
  if (answer.result == WebAnswer::ConnectionError) co_return std::nullopt;
  co_return host;
}

}  // namespace

base::Task<WebAnswer> WebRequest::Send(base::CancelToken token) const {
  if (replacement) return AskReplacement(*this, token);
  // A static is initialised once, even with several callers, and here before the first worker uses
  // curl.
  [[maybe_unused]] static const CURLcode started = curl_global_init(CURL_GLOBAL_DEFAULT);
  // The worker gets its own copy of the request, since it may outlive this one.
  return OnOwnThread<WebAnswer>([request = *this](auto& abandoned) { return Perform(request, abandoned); }, token);
}

base::Task<std::optional<std::string>> Network::LookUpHost(std::string host, base::CancelToken token) {
  if (replacement) return AskReplacementFor(host, token);
  // A lookup can't be broken off. Cancelling ends the wait, and the thread finishes by itself.
  return OnOwnThread<std::optional<std::string>>([host](auto&) { return Resolve(host); }, token);
}

void Network::Replace(std::function<WebAnswer(const WebRequest&)> server) {
  replacement = std::move(server);
}

}  // namespace engine
