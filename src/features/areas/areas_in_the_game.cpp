// Where the areas join the game: their services, their section of the server's record, and their answers to sound and
// tracking.

#include "contracts/audio/game_situation.h"
#include "contracts/hud/destinations.h"
#include "economy/payments/payments.h"
#include "features/areas/area_progression_service.h"
#include "features/areas/areas_lesson.h"
#include "features/areas/postcard/area_progression_controller.h"
#include "features/areas/tasks/task_presentation.h"
#include "features/areas/tasks/tasks_popup.h"
#include "framework/context/registration.h"
#include "kit/home/home_feature.h"
#include "kit/late_prizes.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "rewards/popup/claim_and_show.h"
#include "telemetry/feature_facts.h"

namespace areas {
namespace {

using player_data::PlayerAreaProgressDataDto;

class AreasAtHome final : public hud::ITasksEntrance, public kit::HomeFeature {
 public:
  AreasAtHome() : HomeFeature(kit::HomePlace::Postcard) {}

  void OpenTasksPopup() override { TasksPopup::Open(); }
  void OnHomeCreated(Home) override {
    if (const auto postcard = AreaProgressionController::AtHome()) postcard->Refresh(true);
  }

 private:
  // For a game that was ended between an area's last task and its rewards.
  kit::LatePrizes lateRewards{owedAreaReward, &ShowAreaReward};
};

const framework::ServiceGroup services("areas", [](framework::Registration& game) {
  game.Add<progression::IAreaContent, AreaProgressionService>(game.Saved<AreaProgressionUserData>(), game.bus);
  game.Add<hud::ITasksEntrance, AreasAtHome>();
  game.Add<tutorials::IPostcardHints, PostcardHints>();
});

const kit::HomeWidget postcard(kit::HomePlace::Postcard, "areas/home_postcard");
const kit::HomeWidget tasksButton(kit::HomePlace::Tasks, "areas/tasks_button");

// The energy for these tasks is gone, so a server that has not heard of them must not undo them.
bool IsAhead(const AreaProgressionUserData& local, const PlayerAreaProgressDataDto& section) {
  const auto remote = player_data::SameMembers<AreaProgressionUserData>(section);
  return std::pair(local.AreaIndex, local.CompletedTasksCount()) >
         std::pair(remote.AreaIndex, remote.CompletedTasksCount());
}

const player_data::ServerSectionOf<AreaProgressionUserData> serverSection(
    &player_data::AllPlayerDataDto::playerAreaProgressDataDto, &IsAhead);

std::vector<std::string> AreaNames() {
  std::vector<std::string> names;
  for (const AreaSettings& area : Settings::AreaProgression().GetAllAreas()) names.push_back(area.name);
  return names;
}

const audio::SituationAnswers answers([](audio::GameSituation& situation) {
  situation.areAreasReady = [] { return Services::AreaProgression().IsInitialized(); };
  situation.areaNames = &AreaNames;
  situation.currentAreaIndex = [] { return Services::AreaProgression().AreaIndex(); };
  situation.showsEndOfContentPostcard = [] {
    const AreaProgressionService& areas = Services::AreaProgression();
    return areas.ShouldShowEndOfContentPostcard(areas.CurrentArea());
  };
});

const telemetry::FeatureFactAnswers factAnswers([](telemetry::FeatureFacts& facts) {
  facts.areaName = [](int32_t index) { return Services::AreaProgression().AreaName(index); };
});

}  // namespace
}  // namespace areas
