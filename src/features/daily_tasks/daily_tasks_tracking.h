#pragma once
// Each reads the active cycle as it is at the call, so there must be one.

#include <cstdint>
#include <string>

#include "telemetry/gui_ids.h"

namespace daily_tasks::tracking {

// Counted from 1 through both tiers.
int32_t StageIndexOf(size_t deckIndex);
std::string PhaseDetails();

void EventStart();
void StageProgressed(size_t deckIndex, int64_t increment);
void StageCompleted(size_t deckIndex);
void Claimed(size_t deckIndex, int32_t tokens, int32_t stageIndex);
void RewardUnlocked(int32_t tokensRequired);
void PhaseCompleted();
void EventEnd();

void PopupShown(telemetry::GuiPlace source);
void PhaseCompletedShown();
// The popup's close or info button.
void ButtonTapped(telemetry::GuiElement element);
void ClaimButtonTapped(size_t deckIndex);
void CardTapped(size_t deckIndex);
void RewardBarInfoTapped();

}  // namespace daily_tasks::tracking
