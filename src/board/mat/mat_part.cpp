/*
 * Lets parts find their mat and share its list of subscriptions for the game, and keeps the hooks
 * that add modules.
 */
#include "board/mat/mat_part.h"

#include <map>

#include "board/mat/mat_controller.h"

namespace board {
namespace {

// A local static exists from its first use, so hooks at namespace level can register before main
// in whatever order their files are initialized. Equal numbers keep the order of registration.
std::multimap<int, std::function<void(MatController&)>>& ModuleHooks() {
  static std::multimap<int, std::function<void(MatController&)>> hooks;
  return hooks;
}

}  // namespace

MatController& MatComponent::Mat() const {
  if (mat.Identity() == nullptr) mat = Owner().Above<MatController>();
  return *mat;
}

rules::DuvedodozSimulator& MatComponent::Simulator() const {
  return Mat().Simulator();
}

void MatComponent::KeepForThisGame(base::Subscription subscription) {
  Mat().gameSubscriptions.push_back(std::move(subscription));
}

MatModuleHook::MatModuleHook(int order, std::function<void(MatController&)> addModules) {
  ModuleHooks().emplace(order, std::move(addModules));
}

void MatModuleHook::RunAll(MatController& mat) {
  for (const auto& [order, addModules] : ModuleHooks()) addModules(mat);
}

}  // namespace board
