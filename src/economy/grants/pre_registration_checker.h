#pragma once

#include <string>

#include "engine/platform/app.h"

namespace economy {

struct PreRegistrationProductChecker {
  // Only the store of one platform tells of a pre-registration by a purchase.
  static bool IsPreRegistrationProduct(const std::string& sku, const std::string& platform) {
    return platform == engine::App::Platform() && sku == "com.fenlow.iap.pellarsolitaire.pqxpreregistration";
  }
};

}  // namespace economy
