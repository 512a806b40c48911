/*
 * Plain data for an HTTP and WebSocket server, and a lookup of media types. Server is the root: it
 * holds the routes, the requests kept as RequestContext, and the WebSocketServer with its
 * settings, callbacks and sockets. A RequestContext carries a request, which carries its own
 * response, so a route's callback gets both through one reference. A WebSocketRequest pairs a
 * route with a handler, the kind of object that the route's factory returns for a socket.
 */
#pragma once
// The records of a server through which a browser could reach the console. None is ever started, and no port opens.

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/subscription.h"

namespace devtools::remote {

using Bytes = std::vector<uint8_t>;
using Headers = std::map<std::string, std::string>;

// For ".html", say. An extension that it doesn't know is plain bytes.
std::string_view ContentTypeOf(std::string_view extension);

struct HttpResponse {
  bool IsClosed = false;
  std::string Encoding;
  int Code = 0;
  std::string Reason;
  // The type is qualified because the member takes the same name; a bare Headers would change its
  // meaning within the struct.
  remote::Headers Headers;
};

struct HttpRequest {
  static constexpr size_t LimitPostSize = 0;
  static constexpr size_t HeaderBufferSize = 8192;
  static inline uint32_t nextId = 0;

  // Drawn from the shared counter when a request is made: 0, then 1. A copy keeps the ID of its
  // source. The counter is a plain integer, so requests must not be made on two threads at once.
  uint32_t ID = nextId++;
  remote::Headers Headers;
  std::string Method;
  std::string URL;
  std::string QueryParameters;
  Bytes Body;
  HttpResponse Response;
};

struct RequestContext {
  HttpRequest request;
  std::vector<std::string> match;
  bool pass = false;
  std::string path;
  int currentRoute = 0;
  bool disposeAutomaticaly = false;
};

struct ServerRoute {
  // Both are patterns.
  std::string route;
  std::string methods;
  bool runOnMainThread = false;
  std::function<void(RequestContext&)> callback;
};

// The numbers are those that the WebSocket protocol puts in a frame's header, so they can't be
// renumbered.
enum class WebSocketOpCode : uint8_t { Continue = 0, Text = 1, Binary = 2, Close = 8, Ping = 9, Pong = 10 };

struct WebSocketFrame {
  enum class Reading { Header = 0, Payload = 1, Complete = 2 };
  // Room enough: the protocol's longest header has 2 bytes, 8 of extended length and 4 of mask, 14
  // in all.
  static constexpr size_t MaxFrameHeaderSize = 16;

  Bytes Payload;
  bool IsFinal = false;
  bool IsMasked = false;
  WebSocketOpCode OpCode = WebSocketOpCode::Continue;
  Reading state = Reading::Header;
  std::array<uint8_t, 4> mask{};
};

struct WebSocket {
  enum class State { Connecting = 0, Open = 1, Closing = 2, Closed = 3 };
  static constexpr size_t MaxPayload = 2 << 20;
  static constexpr size_t MaxMessage = 8 << 20;
  static constexpr size_t BufferSize = 8192;
  static constexpr size_t MaxFrameSize = 128 << 10;
  // In milliseconds.
  static constexpr int Heartbeat = 30'000;
  static constexpr int CloseTimeout = 3000;
  static constexpr int PingPongTimeout = 12'000;

  uint32_t ID = 0;
  std::string URL;
  bool IsServer = false;
  State Connection = State::Connecting;
  std::function<void(WebSocket&, const Bytes& message, bool isText)> OnMessage;
  WebSocketFrame frame;
  std::vector<Bytes> fragmentPayloads;
  std::vector<Bytes> sendQueue;
};

struct WebSocketHandler : virtual base::IDisposable {
  // Not owned: the socket must outlive every use of this pointer.
  WebSocket* websocket = nullptr;
};

struct WebSocketRoute {
  std::string route;
  std::function<std::unique_ptr<WebSocketHandler>(WebSocket&)> socketHandlerFactory;
};

struct WebSocketRequest {
  WebSocketRoute route;
  // Owned here, so the record can be moved but not copied.
  std::unique_ptr<WebSocketHandler> socketHandler;
};

struct Dispatcher {
  std::function<void(HttpRequest&)> OnWebRequest;
  std::function<void(WebSocket&)> OnSocketRequest;
  std::function<void(WebSocket&)> OnSocketOpen;
  std::function<void(WebSocket&)> OnSocketClose;
};

struct Settings {
  std::string Address = "0.0.0.0";
  uint16_t Port = 8342;
  int Timeout = 3000;
  size_t PostLimit = 1 << 20;
};

struct WebSocketServer {
  remote::Settings Settings;
  remote::Dispatcher Dispatcher;
  bool isListening = false;
  std::vector<WebSocket> webSockets;
};

struct Server {
  static constexpr int PORT_IN_USE_ERROR_CODE = 10048;

  std::vector<ServerRoute> routes;
  std::vector<WebSocketRoute> webSocketRoutes;
  std::string fileRoot;
  std::vector<RequestContext> mainRequests;
  WebSocketServer webSocketServer;
  std::vector<WebSocketRequest> activeWebSockets;
  bool autoIncrementPort = true;
  uint32_t port = 55055;
  uint32_t websocketPort = 0;
  bool serverStarted = false;
};

}  // namespace devtools::remote
