#pragma once

#include <optional>

#include "features/cup/api/cup_stage.h"
#include "ui/localization/localized.h"

namespace cup {

// The cup's texts that have to be worked out. All others are plain keys.
ENUM(LocKey, CupStageName, CupStageSubName, CupStageFullName, PlayerName, PlayerRank, PlayerRankHashtag,
     PlayerTokenCount, QualifyLimitDescription, CupStageRemainingTime, CupStageTokensToAvoidElimination,
     TimeUntilNextCupStage, RoundsCount, StageEndedTitle);

// What a text speaks of. Without a stage it is the current one, and without a participant the player.
struct TextSubject {
  CupStagePtr stage = {};
  std::optional<Id> participant = {};
  int64_t rounds = 0;
};

// Shows such a text, from the moment that its screen has given it a subject. Without a cup it stays as it is.
// Field: ravUriroKey.
class RavUriroTournamentLocalization final : public ui::Localized {
 public:
  static void Describe(base::Describing<RavUriroTournamentLocalization>& type);
  // Also those that are switched off.
  static void InitAllBelow(const engine::SceneObject& root, const TextSubject& subject = {});

 private:
  void OnCreated() override {}
  void OnStarted() override {}
  void OnFieldsChanged() override { Refresh(); }
  void OnUpdate(float seconds) override;
  void Refresh();

  LocKey ravUriroKey{};
  std::optional<TextSubject> subject;
  int64_t secondOfRefresh = 0;
};

}  // namespace cup
