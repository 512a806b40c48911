/*
 * Declares what the settings calls carry and the clients that make them. Callers can depend on an
 * interface, and the class under it adds the JSON-RPC base privately, so Invoke cannot be reached
 * from outside. A result arrives through onResponse and a failure through onError, not as a return
 * value.
 */
#pragma once
// The calls that fetch settings: all overrides at the start, and the configuration of one feature by its name.

#include "player_data/api/calls.h"

namespace player_data {

struct ClientInfoDto {
  static void Describe(base::Describing<ClientInfoDto>& type);

  base::OptionalText countryCode{};
  base::OptionalText buildVersion{};
  base::OptionalText platform{};
};

struct PluginConfigParameterDto {
  static void Describe(base::Describing<PluginConfigParameterDto>& type);

  base::OptionalText key{};
  // Text, whatever the setting stands for: its reader has to parse it, and to expect that the key
  // or the value is absent.
  base::OptionalText value{};
};

struct ServiceConfigurationDto {
  static void Describe(base::Describing<ServiceConfigurationDto>& type);

  WireList<PluginConfigParameterDto> parameters{std::in_place};
};

struct PluginConfigDto {
  static void Describe(base::Describing<PluginConfigDto>& type);

  base::OptionalText name{};
  // Off unless the answer says otherwise, so a configuration that was never filled in counts as
  // disabled.
  bool enabled = false;
  WireList<PluginConfigParameterDto> parameters{std::in_place};
  // Each entry is a further group of parameters, kept apart from the list above, so the same key
  // may occur in both.
  WireList<ServiceConfigurationDto> serviceConfigurations{std::in_place};
};

class IOstrelConfigApi : public virtual base::Object {
 public:
  virtual void GetLatestSettings(const TextMap& featureFlags, OnResponse<std::vector<std::string>> onResponse,
                                 OnError onError) = 0;
};

class OstrelConfigApi : public IOstrelConfigApi, private sdk::JsonRpcApiBase {
 public:
  using JsonRpcApiBase::JsonRpcApiBase;

  void GetLatestSettings(const TextMap& featureFlags, OnResponse<std::vector<std::string>> onResponse,
                         OnError onError) override;
};

class IOstrelGamePluginApi : public virtual base::Object {
 public:
  virtual void GetPluginConfigByName(const ClientInfoDto& clientInfo, const std::string& name,
                                     OnResponse<PluginConfigDto> onResponse, OnError onError) = 0;
};

class OstrelGamePluginApi : public IOstrelGamePluginApi, private sdk::JsonRpcApiBase {
 public:
  using JsonRpcApiBase::JsonRpcApiBase;

  void GetPluginConfigByName(const ClientInfoDto& clientInfo, const std::string& name,
                             OnResponse<PluginConfigDto> onResponse, OnError onError) override;
  // Not part of IOstrelGamePluginApi, so a caller needs this class itself to get at it.
  virtual void GetContentPluginConfigs(const ClientInfoDto& clientInfo,
                                       OnResponse<std::vector<PluginConfigDto>> onResponse, OnError onError);
};

}  // namespace player_data
