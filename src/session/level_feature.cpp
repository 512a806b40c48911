#include "session/level_feature.h"

#include <algorithm>

namespace session {
namespace {

std::vector<LevelFeature*>& Features() {
  static std::vector<LevelFeature*> features;
  return features;
}

}  // namespace

LevelFeature::LevelFeature(int order) : order(order) {
  Features().insert(std::ranges::upper_bound(Features(), order, {}, &LevelFeature::order), this);
}

LevelFeature::~LevelFeature() {
  std::erase(Features(), this);
}

const std::vector<LevelFeature*>& LevelFeature::All() {
  return Features();
}

}  // namespace session
