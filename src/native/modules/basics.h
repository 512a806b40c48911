#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

ENUM(LoggerLevel, YSTRA_LOGGER_TRACE = 0, YSTRA_LOGGER_DEBUG = 1, YSTRA_LOGGER_INFO = 2, YSTRA_LOGGER_WARNING = 3,
     YSTRA_LOGGER_ERROR = 4)

struct HttpConfig {
  uint32_t NumThreadsOnAndroid = 0;
  NATIVE_RECORD(HttpConfig, NumThreadsOnAndroid)
};
static_assert(LaidOut<HttpConfig>(4, {0}));

struct DownloaderConfig {
  uint8_t MaxConcurrentDownloads = 0;
  NATIVE_RECORD(DownloaderConfig, MaxConcurrentDownloads)
};
static_assert(LaidOut<DownloaderConfig>(1, {0}));

using LoggerApi = Api<ModuleId::Logger, LoggerLevel>;
using TimeApi = Api<ModuleId::Time>;
using ServerTimeApi = Api<ModuleId::ServerTime>;
using UrlLauncherApi = Api<ModuleId::UrlLauncher>;
using FileSystemApi = Api<ModuleId::FileSystem>;
using LocalDatabaseManagerApi = Api<ModuleId::LocalDatabaseManager>;
using KeyValueStoreManagerApi = Api<ModuleId::KeyValueStoreManager>;
using HttpApi = Api<ModuleId::Http, HttpConfig>;
using DownloaderApi = Api<ModuleId::Downloader, DownloaderConfig>;
using CloudstorageApi = Api<ModuleId::Cloudstorage>;
using AndroidInfoApi = Api<ModuleId::AndroidInfo>;

// Takes the activity that hosts the game.
using AndroidActivityProviderApi = Api<ModuleId::AndroidActivityProvider, Pointer>;

// Takes the app's version.
using AppVersionNotifierApi = Api<ModuleId::AppVersionNotifier, Text>;

// Takes the app's id and version.
using CorvelHttpHeadersApi = Api<ModuleId::CorvelHttpHeaders, int32_t, Text>;

// Takes the folders for the cache, synced files, other files and the shipped assets.
using RootDirProviderApi = Api<ModuleId::RootDirProvider, std::string, std::string, std::string, std::string>;

// Takes the endpoints for JSON-RPC, tracking, direct messages, avatar uploads, the contact form, shared logs and the
// telemetry collector, and the collector's key.
using UrlProviderApi = Api<ModuleId::UrlProvider, Text, Text, Text, Text, Text, Text, Text, Text>;

}  // namespace native
