/*
 * Turns links into calls of the game's handler for GO_TO. Links wait in a queue until the game
 * enables processing; each is then announced, checked and handed to the handler. The handler's
 * result arrives by a separate slot and is matched to its link by the invocation number. Listeners
 * hear the start of each resolved link, and its end either at once, when it is invalid or has no
 * handler, or after that result.
 */
#include "native/modules/deeplinks.h"

#include <algorithm>
#include <cctype>

#include "stand_ins/sdk/control.h"
#include "stand_ins/sdk/subscribers.h"

namespace stand_ins {
namespace {

// The first text parameter of that name wins. A missing execution, an unknown name and a parameter
// of another type all give no value.
Text TextParameter(const std::optional<DeeplinksExecutionData>& execution, const std::string& name) {
  if (!execution) return std::nullopt;
  for (const DeeplinksExecutionDataConfigurationParam& parameter : execution->Configurations) {
    const bool isText = parameter.Type == DeeplinksTypedParamType::YSTRA_DEEPLINKS_TYPED_PARAM_STRING;
    if (isText && parameter.Name == name) return parameter.Value.S;
  }
  return std::nullopt;
}

constexpr char goTo[] = "GO_TO";
constexpr std::string_view linkStart = "ostrel://go/";
constexpr size_t longestLink = 100;

// A link is its start and one word.
std::optional<std::string> GoToValueOf(const std::string& link) {
  // The start has 12 characters, which leaves 1 to 88 for the word. After it, "Shop" passes, while
  // "Shop/1" fails the check below because of its slash.
  if (!link.starts_with(linkStart) || link.size() == linkStart.size() || link.size() > longestLink) return {};
  const std::string word = link.substr(linkStart.size());
  // Takes the letter as unsigned because `isalnum` is undefined for negative values, which a plain
  // char can have.
  const bool isAWord = std::ranges::all_of(word, [](unsigned char letter) { return std::isalnum(letter) != 0; });
  return isAWord ? std::optional(word) : std::nullopt;
}

// A link comes with the program's arguments, and waits until the game wants links. The command "open" stands for one,
// with the value of its parameter GO_TO.
struct Deeplinks : Module {
  using Api = DeeplinksApi;
  using enum DeeplinksDeeplinkResolutionResult;

  // Filled by position from the callbacks of `subscribe_listener`, so the order of the fields must
  // match the slot's.
  struct Listener {
    Api::OnStarted onStarted;
    Api::OnExecuting onExecuting;
    Api::OnCompleted onCompleted;
    Api::OnFinished onFinished;
  };

  void Start(const Text&) {
    Serve(Api::register_handler, [this](const std::string& name, Api::OnStep onStep) {
      const int64_t handle = handlers.Add(onStep);
      // The name is kept under the same handle as the callback, because `Resolve` searches by
      // name. Both must be added and removed together.
      handlerNames[handle] = name;
      return handle;
    });
    Serve(Api::unregister_handler, [this](int64_t handle) {
      handlers.Remove(handle);
      handlerNames.erase(handle);
    });
    Serve(Api::subscribe_listener, [this](auto... callbacks) { return listeners.Add({callbacks...}); });
    Serve(Api::unsubscribe_listener, [this](int64_t handle) { listeners.Remove(handle); });
    Serve(Api::get_configuration_param_string, &TextParameter);
    Serve(Api::handler_invocation_result,
          [this](int64_t invocation, int64_t, DeeplinksExecutionStepOutcome outcome, int32_t status, const Text&) {
            Complete(invocation, {outcome, status});
          });
    Serve(Api::enable_deeplinks_processing, [this] {
      // Must come before `ResolveWaiting`, which does nothing while this is false. The launch link
      // queues behind links that "open" left earlier.
      isEnabled = true;
      if (const auto link = Control::Instance().TakeLaunchLink()) waiting.push_back(*link);
      ResolveWaiting();
    });
    AddCommand("open", [this](const std::string& value) {
      // Takes the same way as a launch link, checks included, so a value with a space in it ends
      // as a validation error.
      waiting.push_back(std::string(linkStart) + value);
      ResolveWaiting();
      return "";
    });
  }

  void ResolveWaiting() {
    if (!isEnabled) return;
    // The queue is emptied before the first link is resolved, so a link that arrives meanwhile
    // goes into a fresh list and does not disturb this loop.
    for (const std::string& link : std::exchange(waiting, {})) Resolve(link);
  }

  void Resolve(const std::string& link) {
    // Listeners log it.
    const std::string shown = link.substr(0, longestLink);
    listeners.Each([shown](const Listener& listener) { listener.onStarted(shown); });
    const std::optional<std::string> value = GoToValueOf(link);
    if (!value) return Finish(shown, YSTRA_DEEPLINKS_RESOLUTION_RESULT_VALIDATION_ERROR);
    // The map is ordered by handle, so of several handlers with this name the one with the lowest
    // handle is called, and no other.
    const auto handler = std::ranges::find_if(handlerNames, [](const auto& entry) { return entry.second == goTo; });
    if (handler == handlerNames.end()) {
      return Finish(shown, YSTRA_DEEPLINKS_RESOLUTION_RESULT_EXECUTION_STEP_HANDLER_NOT_FOUND);
    }
    listeners.Each([](const Listener& listener) { listener.onExecuting(DeeplinksExecutionStepInfo{goTo}); });
    const int64_t invocation = NewHandle();
    // Noted before the handler is notified, so that its result finds the link however soon it
    // comes.
    running[invocation] = link;
    const DeeplinksExecutionData data{.Configurations = {{.Name = goTo, .Value = {value}}}};
    handlers.NotifyOne(handler->first, std::optional(data), invocation, NewHandle());
  }

  void Complete(int64_t invocation, DeeplinksExecutionStepResult result) {
    // Taking the entry out lets each invocation complete once. A repeated or unknown number is
    // ignored.
    const auto link = running.extract(invocation);
    if (!link) return;
    listeners.Each(
        [result](const Listener& listener) { listener.onCompleted(DeeplinksExecutionStepInfo{goTo}, result); });
    const bool hasWorked = result.Outcome == DeeplinksExecutionStepOutcome::YSTRA_DEEPLINKS_STEP_OUTCOME_SUCCESS;
    // Only links within the length limit get this far, so this is the same text that `onStarted`
    // showed.
    Finish(link.mapped(), hasWorked ? YSTRA_DEEPLINKS_RESOLUTION_RESULT_SUCCESS
                                    : YSTRA_DEEPLINKS_RESOLUTION_RESULT_EXECUTION_STEP_FAILED);
  }

  void Finish(const std::string& link, DeeplinksDeeplinkResolutionResult result) {
    listeners.Each([link, result](const Listener& listener) {
      listener.onFinished(link, result, std::optional<DeeplinksServerStepExecutionError>());
    });
  }

  Subscribers<Api::OnStep> handlers{*this};
  std::map<int64_t, std::string> handlerNames;
  Subscribers<Listener> listeners{*this};
  std::vector<std::string> waiting;
  // By the invocation whose result is awaited.
  std::map<int64_t, std::string> running;
  // Never set back, so from then on a link from "open" is resolved at once.
  bool isEnabled = false;
};

}  // namespace

EXPORT_ANDROID_MODULE(Deeplinks, deeplinks)

}  // namespace stand_ins
