/*
 * Answers questions about experiments from a cached map that the game fills with names and a fetch
 * fills with cases. Each fetch looks up every registered name in the game server's storage,
 * notifies the data-sync listeners of the names whose data changed, and then answers success.
 * Reads never go to the storage, so they show the state of the last fetch.
 */
#include "native/modules/ab_tests.h"

#include "base/json_value.h"
#include "stand_ins/sdk/subscribers.h"

namespace stand_ins {
namespace {

using enum AbTestExperimentDataState;

constexpr int32_t transportError = -32300;

// The game server's experiments.json says in which case everybody is. The command "assign" with "NAME=CASE" puts this
// player in another. Both show with the next fetch.
class AbTest : public Module {
 public:
  using Api = AbTestApi;

  void Start(const Text&) {
    Serve(Api::register_experiment, [this](const std::string& name) {
      // A name that is registered again keeps its entry, so data already fetched does not fall
      // back to INITIAL.
      experiments.try_emplace(name, AbTestExperimentData{.State = YSTRA_AB_TEST_EXPERIMENT_DATA_STATE_INITIAL});
    });
    Serve(Api::fetch_assignments, [this](Api::OnSuccess onSuccess, Api::OnFailure onFailure) {
      Fetch(onSuccess, onFailure);
      return NewHandle();
    });
    Serve(Api::subscribe_data_sync, [this](Api::OnDataSync callback) { return listeners.Add(callback); });
    Serve(Api::unsubscribe_data_sync, [this](int64_t id) { return listeners.Remove(id); });
    Serve(Api::get_experiment_data, [this](const std::string& name) {
      // An unregistered name gets default data instead of an error.
      return experiments.contains(name) ? experiments.at(name) : AbTestExperimentData{};
    });
    AddCommand("assign", [this](const std::string& assignment) {
      const size_t equals = assignment.find('=');
      // "color=2" stores "2" under "ab_test.color". The number is parsed before anything is
      // written, so a case that is not a number throws and leaves the old assignment.
      world->GameServer().Db().Set(KeyOf(assignment.substr(0, equals)),
                                   std::to_string(std::stoul(assignment.substr(equals + 1))));
      return "";
    });
  }

 private:
  static std::string KeyOf(const std::string& experiment) { return "ab_test." + experiment; }

  AbTestExperimentData AssignmentOf(const std::string& experiment) {
    const std::optional<std::string> own = world->GameServer().Db().Get(KeyOf(experiment));
    // The player's own case wins; the shared file is read only if there is none.
    const uint32_t caseNumber = own ? static_cast<uint32_t>(std::stoul(*own)) : EverybodysCaseOf(experiment);
    return {caseNumber, 1, YSTRA_AB_TEST_EXPERIMENT_DATA_STATE_FETCHED};
  }

  // A missing file counts as an empty object, and an experiment it does not list is case 0. A
  // `base::Error` is reported and gives 0 too, so one bad file does not stop the fetch.
  uint32_t EverybodysCaseOf(const std::string& experiment) {
    try {
      const std::string file = world->GameServer().Files().Read("experiments.json").value_or("{}");
      const base::JsonValue cases = base::JsonValue::Parse(file);
      return cases[experiment].IsNull() ? 0 : static_cast<uint32_t>(cases[experiment].AsInteger());
    } catch (const base::Error&) {
      base::ReportError(std::current_exception());
      return 0;
    }
  }

  void Fetch(Api::OnSuccess onSuccess, Api::OnFailure onFailure) {
    // Leaves before any entry is touched, so a failed fetch keeps the data of the last good one.
    if (Failing() || world->IsOffline()) return Answer(onFailure, JsonRpcError{transportError, "No connection", ""});
    std::vector<std::string> changed;
    for (auto& [name, data] : experiments) {
      const AbTestExperimentData before = std::exchange(data, AssignmentOf(name));
      if (data != before) changed.push_back(name);
    }
    if (!changed.empty()) listeners.Notify(changed);
    Answer(onSuccess);
  }

  std::map<std::string, AbTestExperimentData> experiments;
  Subscribers<Api::OnDataSync> listeners{*this};
};

}  // namespace

EXPORT_MODULE(AbTest, ab_test)

}  // namespace stand_ins
