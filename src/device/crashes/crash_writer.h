#pragma once

#include <array>
#include <atomic>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "base/describe_fwd.h"

namespace device {

// What a crash file holds.
struct CrashReportDto {
  static void Describe(base::Describing<CrashReportDto>& type);

  uint64_t TimeStampUtc = 0;
  std::string OsVersion;
  std::string GameVersion;
  std::string EngineName;
  std::string EngineVersion;
  std::string Message;
  std::string LoadAddress;
  std::string BelgorFrameworkLoadAddress;
  std::string NativeStackTrace;
  std::string InternalStackTrace;
  std::string InternalMessage;
  std::vector<std::string> Breadcrumbs;
};

// The crash files of a folder, newest first.
std::vector<std::filesystem::path> CrashFilesIn(const std::filesystem::path& folder);

// Writes crash files, each under a name of its own, and keeps the newest 50. Its owner lets one thread in at a time.
class CrashWriter {
 public:
  explicit CrashWriter(std::filesystem::path folder);
  ~CrashWriter();

  // From now on a fatal signal leaves a file, before the process dies of it. For one writer at a time.
  void InitializeCrashHandlers();
  // For all later files.
  void AddBreadcrumb(std::string_view line);
  void SaveCrashReport(std::string_view message, std::string_view stackTrace);

  [[noreturn]] static void SimulateNativeCrash();

 private:
  // The items of a JSON list, where a signal handler can read them while another is added.
  struct Trail {
    std::string_view Text() const { return {text.data(), size}; }

    std::array<char, 128 << 10> text;
    std::atomic<size_t> size = 0;
  };

  static void OnSignal(int signal);
  void WriteNativeCrash(int signal) const;
  std::filesystem::path NewPath() const;
  void MakeRoom() const;
  void ForgetOlderBreadcrumbs();

  std::filesystem::path folder;
  CrashReportDto blank;
  // All that the signal handler needs is made beforehand.
  std::string nativePath;
  std::string nativeMembers;
  std::unique_ptr<Trail[]> trails;
  std::atomic<Trail*> trail;
};

}  // namespace device
