#include "native/modules/deeplinks.h"

#include "stand_ins/sdk/subscribers.h"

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

// No link arrives by itself. The command "open" stands for one, with the value of its parameter GO_TO.
struct Deeplinks : Module {
  using Api = DeeplinksApi;

  void Start(const Text&) {
    Serve(Api::register_handler, [this](const auto&, auto handler) { return handlers.Add(handler); });
    Serve(Api::unregister_handler, [this](int64_t handle) { handlers.Remove(handle); });
    Serve(Api::subscribe_listener, [](const auto&...) { return NewHandle(); });
    Serve(Api::get_configuration_param_string, &TextParameter);
    Accept(Api::unsubscribe_listener);
    Accept(Api::handler_invocation_result);
    Accept(Api::enable_deeplinks_processing);
    AddCommand("open", [this](const std::string& value) {
      const DeeplinksExecutionData link{.Configurations = {{.Name = "GO_TO", .Value = {value}}}};
      handlers.Notify(std::optional(link), NewHandle(), NewHandle());
      return "";
    });
  }

  Subscribers<Api::OnStep> handlers{*this};
};

}  // namespace

EXPORT_ANDROID_MODULE(Deeplinks, deeplinks)

}  // namespace stand_ins
