#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "base/enum.h"
#include "base/text.h"

namespace telemetry {

// One parameter of an event, written by its exact type.
class EventValue {
 public:
  EventValue(std::nullopt_t) : json("null") {}
  EventValue(bool flag) : json(flag ? "true" : "false") {}
  EventValue(int32_t number) : json(std::to_string(number)) {}
  EventValue(int64_t number) : json(std::to_string(number)) {}
  // Fifteen digits, and a decimal if it is whole. What is not finite is written as 0.
  EventValue(double number);
  EventValue(std::string_view text);
  EventValue(const char* text) : EventValue(std::string_view(text)) {}
  EventValue(const std::string& text) : EventValue(std::string_view(text)) {}
  EventValue(const base::OptionalText& text) : EventValue(text ? EventValue(*text) : EventValue(std::nullopt)) {}
  template <base::NamedEnum E>
  EventValue(E value) : EventValue(base::TextOf(value)) {}

  const std::string& Json() const { return json; }

 private:
  std::string json;
};

// The identifiers that the SDK writes over the placeholders at the front of an event's parameters.
enum class FilledIds { UserAndInstall, UserOnly };

// The envelope: {"ver":2,"id":...,"category":[...],"params":[...],"fill":[...]}. The placeholders are added here.
std::string CreateEventJson(int32_t id, std::string_view category, const std::vector<EventValue>& params,
                            FilledIds filled = FilledIds::UserAndInstall);

}  // namespace telemetry
