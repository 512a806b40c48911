/*
 * Describes the settings types and turns each client method into one remote call. Invoke gets the
 * remote method's full name, the two continuations and then the call's parameters.
 */
#include "player_data/api/config_apis.h"

#include "base/type.h"

namespace player_data {

DESCRIBE(ClientInfoDto) {
  type.FIELD(countryCode).FIELD(buildVersion).FIELD(platform);
}

DESCRIBE(PluginConfigParameterDto) {
  type.FIELD(key).FIELD(value);
}

DESCRIBE(ServiceConfigurationDto) {
  type.FIELD(parameters);
}

DESCRIBE(PluginConfigDto) {
  type.FIELD(name).FIELD(enabled).FIELD(parameters).FIELD(serviceConfigurations);
}

void OstrelConfigApi::GetLatestSettings(const TextMap& featureFlags, OnResponse<std::vector<std::string>> onResponse,
                                        OnError onError) {
  // The remote name is text that the compiler does not check, so it must stay as the server knows
  // it, whatever the C++ method is called.
  Invoke("OstrelConfigApi.getLatestSettings", onResponse, onError, featureFlags);
}

void OstrelGamePluginApi::GetPluginConfigByName(const ClientInfoDto& clientInfo, const std::string& name,
                                                OnResponse<PluginConfigDto> onResponse, OnError onError) {
  // Parameters come after the continuations, here clientInfo and then name; swapping them would
  // change what is sent.
  Invoke("OstrelGamePluginApi.getPluginConfigByName", onResponse, onError, clientInfo, name);
}

void OstrelGamePluginApi::GetContentPluginConfigs(const ClientInfoDto& clientInfo,
                                                  OnResponse<std::vector<PluginConfigDto>> onResponse,
                                                  OnError onError) {
  Invoke("OstrelGamePluginApi.getContentPluginConfigs", onResponse, onError, clientInfo);
}

}  // namespace player_data
