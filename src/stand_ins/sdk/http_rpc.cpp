#include "stand_ins/sdk/http_rpc.h"

#include <curl/curl.h>
#include <fmt/core.h>

#include "base/errors.h"
#include "base/json_text.h"
#include "base/json_value.h"

namespace stand_ins {
namespace {

using native::JsonRpcResponse;
using enum native::JsonRpcResult;

constexpr size_t maxBodySize = 32 << 20;
constexpr int pollIntervalMs = 50;

size_t Collect(char* bytes, size_t, size_t count, void* collected) {
  auto& body = *static_cast<std::string*>(collected);
  if (body.size() + count > maxBodySize) return 0;
  body.append(bytes, count);
  return count;
}

// Works in short steps, so that quitting the game never waits for a server.
bool Transfer(CURL* transfer, const std::atomic<bool>& givenUp) {
  const std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)> driver(curl_multi_init(), &curl_multi_cleanup);
  curl_multi_add_handle(driver.get(), transfer);
  int running = 1;
  while (!givenUp && curl_multi_perform(driver.get(), &running) == CURLM_OK && running > 0) {
    curl_multi_poll(driver.get(), nullptr, 0, pollIntervalMs, nullptr);
  }
  int remaining = 0;
  const CURLMsg* outcome = curl_multi_info_read(driver.get(), &remaining);
  const bool succeeded = outcome && outcome->data.result == CURLE_OK;
  curl_multi_remove_handle(driver.get(), transfer);
  return succeeded;
}

std::optional<std::string> Post(const HttpRpc::Request& request, const std::atomic<bool>& givenUp) {
  const std::string message = fmt::format(R"({{"jsonrpc":"2.0","id":{},"method":{},"params":{}}})", request.id,
                                          base::Quoted(request.method), request.params);
  curl_slist* lines = curl_slist_append(nullptr, "Content-Type: application/json");
  lines = curl_slist_append(lines, ("X-Session-Key: " + request.sessionKey).c_str());
  const std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers(lines, &curl_slist_free_all);
  const std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> transfer(curl_easy_init(), &curl_easy_cleanup);

  std::string body;
  CURL* curl = transfer.get();
  curl_easy_setopt(curl, CURLOPT_URL, request.url.c_str());
  curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(curl, CURLOPT_SSL_VERIFYPEER, 1L);
  curl_easy_setopt(curl, CURLOPT_SSL_VERIFYHOST, 2L);
  curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeout.count()));
  curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");
  curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers.get());
  curl_easy_setopt(curl, CURLOPT_POSTFIELDS, message.c_str());
  curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Collect);
  curl_easy_setopt(curl, CURLOPT_WRITEDATA, &body);
  if (!Transfer(curl, givenUp)) return std::nullopt;
  return body;
}

native::JsonRpcError ErrorOf(const base::JsonValue& error) {
  const base::JsonValue& data = error["data"];
  native::JsonRpcError record{static_cast<int32_t>(error["code"].AsInteger()), error["message"].AsText()};
  if (!data.IsNull()) record.Data = data.GetKind() == base::JsonValue::Kind::Text ? data.AsText() : data.ToString();
  return record;
}

JsonRpcResponse ResponseOf(int64_t id, const std::optional<std::string>& body) {
  try {
    const base::JsonValue answer = base::JsonValue::Parse(body.value_or("null"));
    if (!answer["error"].IsNull()) return {id, YSTRA_JSON_RPC_RESULT_RPC_ERROR, {}, ErrorOf(answer["error"])};
    if (const auto* result = answer.Find("result")) return {id, YSTRA_JSON_RPC_RESULT_OK, result->ToString()};
  } catch (const base::JsonError&) {
    // What is no JSON-RPC, a proxy's error page for one, counts as no answer.
  }
  return {id, YSTRA_JSON_RPC_RESULT_ERROR};
}

}  // namespace

HttpRpc::HttpRpc(Request request) {
  [[maybe_unused]] static const CURLcode initialized = curl_global_init(CURL_GLOBAL_DEFAULT);
  response = std::async(std::launch::async, [this, request = std::move(request)] {
    return ResponseOf(request.id, Post(request, givenUp));
  });
}

std::optional<JsonRpcResponse> HttpRpc::Poll() {
  if (!response.valid() || response.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return std::nullopt;
  return response.get();
}

}  // namespace stand_ins
