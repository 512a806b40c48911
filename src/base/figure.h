#pragma once

#include <chrono>
#include <map>
#include <string>

// In a *_bench.cpp file: FIGURE(json_ratio) { ...; return value; } is what `tools/bench json_ratio` prints.
#define FIGURE(name)                                                                           \
  static double Measure_##name();                                                              \
  static const bool registered_##name = base::Figures().emplace(#name, Measure_##name).second; \
  static double Measure_##name()

namespace base {

inline std::map<std::string, double (*)()>& Figures() {
  static std::map<std::string, double (*)()> figures;
  return figures;
}

// How long the work takes on the wall clock.
template <class Work>
double SecondsFor(Work&& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace base
