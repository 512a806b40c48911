#pragma once

#include "base/enum.h"
#include "native/api.h"

namespace native {

ENUM(DeviceSubplatform, YSTRA_DEVICE_INFO_SUBPLATFORM_STANDARD = 0, YSTRA_DEVICE_INFO_SUBPLATFORM_AMAZON = 1,
     YSTRA_DEVICE_INFO_GOOGLE_PLAY_GAMES_ON_WINDOWS = 2, YSTRA_DEVICE_INFO_SUBPLATFORM_QUILLANT = 3,
     YSTRA_DEVICE_INFO_SUBPLATFORM_FB_INSTANT_GAMES = 4)
ENUM(CellularNetworkType, YSTRA_CELLULAR_NETWORK_TYPE_NONE = 0, YSTRA_CELLULAR_NETWORK_TYPE_UNKNOWN = 1,
     YSTRA_CELLULAR_NETWORK_TYPE_ONEXRTT = 2, YSTRA_CELLULAR_NETWORK_TYPE_CDMA = 3,
     YSTRA_CELLULAR_NETWORK_TYPE_EDGE = 4, YSTRA_CELLULAR_NETWORK_TYPE_EHRPD = 5, YSTRA_CELLULAR_NETWORK_TYPE_EDVO0 = 6,
     YSTRA_CELLULAR_NETWORK_TYPE_EDVOA = 7, YSTRA_CELLULAR_NETWORK_TYPE_EDVOB = 8,
     YSTRA_CELLULAR_NETWORK_TYPE_EDVOC = 9, YSTRA_CELLULAR_NETWORK_TYPE_GPRS = 10, YSTRA_CELLULAR_NETWORK_TYPE_GSM = 11,
     YSTRA_CELLULAR_NETWORK_TYPE_HSPA = 12, YSTRA_CELLULAR_NETWORK_TYPE_HSPAP = 13,
     YSTRA_CELLULAR_NETWORK_TYPE_HSDPA = 14, YSTRA_CELLULAR_NETWORK_TYPE_HSUPA = 15,
     YSTRA_CELLULAR_NETWORK_TYPE_IDEN = 16, YSTRA_CELLULAR_NETWORK_TYPE_IWLAN = 17,
     YSTRA_CELLULAR_NETWORK_TYPE_LTE = 18, YSTRA_CELLULAR_NETWORK_TYPE_TDSCDMA = 19,
     YSTRA_CELLULAR_NETWORK_TYPE_UMTS = 20)
ENUM(DownloadStore, YSTRA_DOWNLOAD_STORE_UNDEFINED = 0, YSTRA_DOWNLOAD_STORE_APPLE_APP_STORE = 1,
     YSTRA_DOWNLOAD_STORE_MICROSOFT_STORE = 2, YSTRA_DOWNLOAD_STORE_GOOGLE_PLAY_STORE = 3,
     YSTRA_DOWNLOAD_STORE_AMAZON_APP_STORE = 4, YSTRA_DOWNLOAD_STORE_SAMSUNG_GALAXY_STORE = 5,
     YSTRA_DOWNLOAD_STORE_HUAWEI_APP_GALLERY = 6, YSTRA_DOWNLOAD_STORE_ONE_STORE = 7,
     YSTRA_DOWNLOAD_STORE_XIAOMI_GET_APPS = 8, YSTRA_DOWNLOAD_STORE_APTOIDE = 9, YSTRA_DOWNLOAD_STORE_DT_GAMES_HUB = 10,
     YSTRA_DOWNLOAD_STORE_SAMSUNG_INSTANT_PLAYS = 11, YSTRA_DOWNLOAD_STORE_WSA = 12)

struct DeviceLocaleInfo {
  Text CountryIso3166;
  Text LanguageIso639;
  Text CorvelLocale;
  Text ScriptIso15924;
  NATIVE_RECORD(DeviceLocaleInfo, CountryIso3166, LanguageIso639, CorvelLocale, ScriptIso15924)
};
static_assert(LaidOut<DeviceLocaleInfo>(32, {0, 8, 16, 24}));

// The time zone's offset is in seconds, the memory in bytes.
struct DeviceSpecificInfo {
  Text Manufacturer;
  Text Id;
  Text ModelName;
  Text ModelVersion;
  uint32_t ScreenWidth = 0;
  uint32_t ScreenHeight = 0;
  Text TimeZone;
  Text TimeZoneName;
  int64_t TimeZoneOffset = 0;
  uint32_t ScreenDpiX = 0;
  uint32_t ScreenDpiY = 0;
  uint64_t RamMemory = 0;
  Text CpuInfo;
  DeviceLocaleInfo LocaleInfo;
  NATIVE_RECORD(DeviceSpecificInfo, Manufacturer, Id, ModelName, ModelVersion, LocaleInfo, ScreenWidth, ScreenHeight,
                TimeZone, TimeZoneName, TimeZoneOffset, ScreenDpiX, ScreenDpiY, RamMemory, CpuInfo)
};
static_assert(LaidOut<DeviceSpecificInfo>(120, {0, 8, 16, 24, 32, 64, 68, 72, 80, 88, 96, 100, 104, 112}));

struct DeviceSimInfo {
  Text OperatorId;
  Text OperatorName;
  Text OperatorCountry;
  Text NetworkId;
  Text NetworkName;
  Text NetworkCountry;
  CellularNetworkType NetworkType = {};
  bool NetworkHasRoaming = false;
  NATIVE_RECORD(DeviceSimInfo, OperatorId, OperatorName, OperatorCountry, NetworkId, NetworkName, NetworkCountry,
                NetworkType, NetworkHasRoaming)
};
static_assert(LaidOut<DeviceSimInfo>(56, {0, 8, 16, 24, 32, 40, 48, 52}));

struct DownloadStoreInfo {
  native::DownloadStore DownloadStore = {};
  Text DownloadStoreUrl;
  NATIVE_RECORD(DownloadStoreInfo, DownloadStore, DownloadStoreUrl)
};
static_assert(LaidOut<DownloadStoreInfo>(16, {0, 8}));

struct DeviceInfoApi : Api<ModuleId::DeviceInfo, DeviceSubplatform> {
  SLOT(1, create_device_specific_info, Lent<std::optional<DeviceSpecificInfo>>());
  SLOT(3, create_device_sim_info, Lent<std::optional<DeviceSimInfo>>());
  SLOT(4, create_download_store_info, Lent<std::optional<DownloadStoreInfo>>());
  SLOT(6, free_device_specific_info, void(Lent<std::optional<DeviceSpecificInfo>>));
  SLOT(8, free_device_sim_info, void(Lent<std::optional<DeviceSimInfo>>));
  SLOT(9, free_download_store_info, void(Lent<std::optional<DownloadStoreInfo>>));
  SLOT(10, get_consumed_memory, uint64_t());
  SLOT(13, has_internet_access, bool());
  SLOT(15, detect_headset, bool());
  SLOT(18, get_hardware_output_volume, float());
};

}  // namespace native
