/*
 * Describes the records and the one slot through which JSON-RPC calls go to the SDK library.
 * JsonRpcConfig is the module's configuration. `invoke` sends the url, method and params as
 * strings, and its callback gets an optional JsonRpcResponse, which may in turn carry a
 * JsonRpcError.
 */
#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

ENUM(JsonRpcCompressionOption, YSTRA_JSON_RPC_COMPRESSION_ON = 0, YSTRA_JSON_RPC_COMPRESSION_OFF = 1)
ENUM(JsonRpcParseOption, YSTRA_JSON_RPC_PARSING_STRICT = 0, YSTRA_JSON_RPC_PARSING_RELAXED = 1)
ENUM(JsonRpcFlag, YSTRA_JSON_RPC_FLAG_NONE = 0, YSTRA_JSON_RPC_FLAG_HIGH_PRIORITY = 1)
ENUM(JsonRpcResult, YSTRA_JSON_RPC_RESULT_OK = 1, YSTRA_JSON_RPC_RESULT_RPC_ERROR = 2,
     YSTRA_JSON_RPC_RESULT_BACKOFF_ACTIVE = 3, YSTRA_JSON_RPC_RESULT_ERROR = 4)

struct JsonRpcConfig {
  uint32_t BatchSize = 0;
  uint32_t BatchSizeBytes = 0;
  // The zero default means compression is on, because ON is 0 in this enumeration.
  JsonRpcCompressionOption Compression = {};
  int64_t HttpRequestTimeoutMilliseconds = 0;
  JsonRpcParseOption Parsing = {};
  NATIVE_RECORD(JsonRpcConfig, BatchSize, BatchSizeBytes, Compression, HttpRequestTimeoutMilliseconds, Parsing)
};
static_assert(LaidOut<JsonRpcConfig>(32, {0, 4, 8, 16, 24}));

struct JsonRpcError {
  int32_t Code = 0;
  Text Message;
  Text Data;
  NATIVE_RECORD(JsonRpcError, Code, Message, Data)
};
static_assert(LaidOut<JsonRpcError>(24, {0, 8, 16}));

struct JsonRpcResponse {
  int64_t Id = 0;
  // The zero default matches none of the named results, which start at 1.
  JsonRpcResult Result = {};
  Text Data;
  // Native memory holds a pointer here, so the field takes 8 bytes at 24 and not the 24 bytes of a
  // JsonRpcError.
  std::optional<JsonRpcError> Error;
  NATIVE_RECORD(JsonRpcResponse, Id, Result, Data, Error)
};
static_assert(LaidOut<JsonRpcResponse>(32, {0, 8, 16, 24}));

struct JsonRpcApi : Api<ModuleId::JsonRpc, JsonRpcConfig> {
  using OnResponse = Callback<std::optional<JsonRpcResponse>, UserData>;
  SLOT(0, invoke, int64_t(std::string url, std::string method, std::string params, JsonRpcFlag, OnResponse, UserData));
};

}  // namespace native
