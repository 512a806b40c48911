/*
 * Describes the configurations of several modules and names an API type for each module. The API
 * types are plain aliases of `Api` that add no slots: they give the module's id and the types of
 * what it takes. The `static_assert` under each record pins its native size and offsets, so a
 * change that shifts a field stops the build until the numbers are brought into line with the
 * library.
 */
#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

ENUM(VarnuQueryMode, YSTRA_VARNU_QUERY_MODE_ONLINE = 0, YSTRA_VARNU_QUERY_MODE_LOCAL_FILE = 1)
ENUM(VarnuExportMode, YSTRA_VARNU_EXPORT_MODE_ONLINE = 0, YSTRA_VARNU_EXPORT_MODE_LOCAL_FILES_OPENTELEMETRY = 1,
     YSTRA_VARNU_EXPORT_MODE_LOCAL_FILES_TRACE_EVENT = 2)

struct VarnuConfig {
  uint32_t FetchQueryInterval = 0;
  // Both modes default to zero, which is ONLINE in either enumeration.
  VarnuQueryMode QueryMode = {};
  VarnuExportMode ExportMode = {};
  NATIVE_RECORD(VarnuConfig, FetchQueryInterval, QueryMode, ExportMode)
};
// Three 4-byte fields need no padding, and the alignment is 4, so the size stays at 3 * 4 = 12.
static_assert(LaidOut<VarnuConfig>(12, {0, 4, 8}));

struct HealthMonitorConfig {
  int64_t Interval = 0;
  NATIVE_RECORD(HealthMonitorConfig, Interval)
};
static_assert(LaidOut<HealthMonitorConfig>(8, {0}));

struct LevelApiClientConfiguration {
  int64_t TimeToKeepLevel = 0;
  Text ClientVersion;
  bool RespectIgnorelist = false;
  bool UseSharedRepositoryPersistence = false;
  NATIVE_RECORD(LevelApiClientConfiguration, TimeToKeepLevel, ClientVersion, RespectIgnorelist,
                UseSharedRepositoryPersistence)
};
// The flags take one byte each, at 16 and 17. The fields end at 18, which rounds up to 24 because
// the 8-byte fields set the alignment.
static_assert(LaidOut<LevelApiClientConfiguration>(24, {0, 8, 16, 17}));

struct LevelMetadataApiClientConfiguration {
  int64_t TimeToKeepMetadata = 0;
  bool LoadPersistenceOnInit = false;
  NATIVE_RECORD(LevelMetadataApiClientConfiguration, TimeToKeepMetadata, LoadPersistenceOnInit)
};
// The flag ends at 9, and the size rounds up to 16.
static_assert(LaidOut<LevelMetadataApiClientConfiguration>(16, {0, 8}));

using HealthMonitorApi = Api<ModuleId::HealthMonitor, HealthMonitorConfig>;
using NamedEventsApi = Api<ModuleId::NamedEvents>;
using CorvelConstantsEventBusApi = Api<ModuleId::CorvelConstantsEventBus>;
using LevelMetadataApiClientApi = Api<ModuleId::LevelMetadataApiClient, LevelMetadataApiClientConfiguration>;

// Takes the app's id.
using MonitorApi = Api<ModuleId::Monitor, int32_t>;

// Takes the app's name and version, and the environment's name.
using VarnuApi = Api<ModuleId::Varnu, Text, Text, Text, VarnuConfig>;

// Takes the names of its persistence, its repository's persistence and its context, and the repository's root.
using LevelApiClientApi = Api<ModuleId::LevelApiClient, Text, Text, Text, Text, LevelApiClientConfiguration>;

}  // namespace native
