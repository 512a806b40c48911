#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/id.h"
#include "telemetry/details.h"

namespace telemetry {

// A flat details object whose values are all texts, in the order of adding. A name can be added only once.
// Features derive from it and add a shortcut for each of their properties.
class TrackingBuilder {
 public:
  TrackingBuilder& WithProperty(std::string_view name, std::string_view text);
  TrackingBuilder& WithProperty(std::string_view name, int64_t number);
  TrackingBuilder& WithProperty(std::string_view name, base::Id id) { return WithProperty(name, id.Value); }
  std::string ToString() const;

 private:
  ExtraDetails properties;
};

}  // namespace telemetry
