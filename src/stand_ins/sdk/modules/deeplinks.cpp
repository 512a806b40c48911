#include "native/modules/deeplinks.h"

#include "stand_ins/sdk/module.h"

namespace stand_ins {
namespace {

Text TextParameter(const std::optional<DeeplinksExecutionData>& execution, const std::string& name) {
  if (!execution) return std::nullopt;
  for (const DeeplinksExecutionDataConfigurationParam& parameter : execution->Configurations) {
    const bool isText = parameter.Type == DeeplinksTypedParamType::YSTRA_DEEPLINKS_TYPED_PARAM_STRING;
    if (isText && parameter.Name == name) return parameter.Value.S;
  }
  return std::nullopt;
}

/// No link ever arrives.
struct Deeplinks : Module {
  using Api = DeeplinksApi;

  void Start(const Text&) {
    Serve(Api::register_handler, [](const auto&...) { return NewHandle(); });
    Serve(Api::subscribe_listener, [](const auto&...) { return NewHandle(); });
    Serve(Api::get_configuration_param_string, &TextParameter);
    Accept(Api::unregister_handler);
    Accept(Api::unsubscribe_listener);
    Accept(Api::handler_invocation_result);
    Accept(Api::enable_deeplinks_processing);
  }
};

}  // namespace

EXPORT_ANDROID_MODULE(Deeplinks, deeplinks)

}  // namespace stand_ins
