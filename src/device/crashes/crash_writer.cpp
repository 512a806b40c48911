/*
 * Writes crash reports as JSON files in two ways: SaveCrashReport builds one in ordinary code, and
 * a signal handler writes one with raw system calls when a fatal signal arrives.
 * InitializeCrashHandlers prepares the path, the fixed members and a spare stack, since a handler
 * may not allocate. Both ways take the breadcrumbs from the current trail, which already holds
 * them as JSON text. One writer at a time is tied to the signals, through handlingWriter.
 */
#include "device/crashes/crash_writer.h"

#include <dlfcn.h>
#include <execinfo.h>
#include <fcntl.h>
#include <fmt/core.h>
#include <unistd.h>

#include <charconv>
#include <csignal>
#include <ctime>

#include "base/clock.h"
#include "base/digest.h"
#include "base/json.h"
#include "base/json_text.h"
#include "base/type.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"

namespace device {

// WriteNativeCrash spells the same names by hand. A field renamed here must be renamed there too,
// or native reports lose it when they are read.
DESCRIBE(CrashReportDto) {
  type.FIELD(TimeStampUtc).FIELD(OsVersion).FIELD(GameVersion).FIELD(EngineName).FIELD(EngineVersion).FIELD(Message);
  type.FIELD(LoadAddress).FIELD(BelgorFrameworkLoadAddress).FIELD(NativeStackTrace).FIELD(InternalStackTrace);
  type.FIELD(InternalMessage).FIELD(Breadcrumbs);
}

namespace {

constexpr std::string_view crashReportPrefix = "CrashReport-";
constexpr size_t filesKept = 50;
// Keeps one item far below half a trail: 2000 bytes, even at six characters each once escaped,
// make 12000 of 131072.
constexpr size_t longestBreadcrumb = 2000;
constexpr std::array fatalSignals{SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT};

// The writer that a fatal signal will use. Whoever swaps it for null has the sole right to write
// the native file.
std::atomic<const CrashWriter*> handlingWriter = nullptr;
std::array<struct sigaction, fatalSignals.size()> formerActions;

void RestoreFormerActions() {
  for (size_t i = 0; i < fatalSignals.size(); ++i) sigaction(fatalSignals[i], &formerActions[i], nullptr);
}

// So that the handler runs when the main thread's stack has overflowed.
void ProvideSpareStack() {
  // Static, because the system goes on using this memory after the function has returned.
  static std::array<char, 64 << 10> spare;
  stack_t stack{};
  sigaltstack(nullptr, &stack);
  // SS_DISABLE means that the thread has no spare stack yet. One that is already there is kept.
  if (!(stack.ss_flags & SS_DISABLE)) return;
  stack = {.ss_sp = spare.data(), .ss_flags = 0, .ss_size = spare.size()};
  sigaltstack(&stack, nullptr);
}

// Any address inside this binary would do for the lookup. A frame minus this base gives its offset
// in the binary: 0x5000 loaded at 0x4000 is 0x1000.
std::string LoadAddress() {
  Dl_info program{};
  dladdr(reinterpret_cast<void*>(&RestoreFormerActions), &program);
  return fmt::format("{}", program.dli_fbase);
}

// Uses only what may be called in a signal handler.
struct RawFile {
  explicit RawFile(const char* path) : descriptor(open(path, O_WRONLY | O_CREAT | O_TRUNC, 0644)) {}
  ~RawFile() { close(descriptor); }

  void Write(std::string_view text) const {
    // A single write may take only part of the text, so the rest is tried again. After an error it
    // gives up; if the file could not be opened, each write fails at once and nothing is stored.
    while (!text.empty()) {
      const ssize_t written = write(descriptor, text.data(), text.size());
      if (written <= 0) return;
      text.remove_prefix(written);
    }
  }
  void Write(uint64_t number, int radix) const {
    // Twenty digits hold the largest 64-bit number in decimal, and hexadecimal needs sixteen. A
    // radix below 10 could need more.
    std::array<char, 20> digits;
    Write({digits.data(), std::to_chars(digits.data(), digits.data() + digits.size(), number, radix).ptr});
  }

  int descriptor;
};

}  // namespace

std::vector<std::filesystem::path> CrashFilesIn(const std::filesystem::path& folder) {
  std::vector<std::filesystem::path> files = engine::Files::List(folder);
  std::erase_if(files, [](const std::filesystem::path& file) {
    return !file.filename().string().starts_with(crashReportPrefix) || file.extension() != ".json";
  });
  // The names start with the same prefix and then the time down to the minute, so descending names
  // are newest first. Within one minute the random part decides.
  std::ranges::sort(files, std::greater());
  return files;
}

// trails is declared before trail, so it exists when its address is taken. The text starts out
// unset, and size 0 keeps it from being read.
CrashWriter::CrashWriter(std::filesystem::path folder)
    : folder(std::move(folder)), trails(new Trail[2]), trail(&trails[0]) {
  std::filesystem::create_directories(this->folder);
  blank.OsVersion = engine::App::Device().operatingSystem;
  blank.GameVersion = engine::App::Version();
  blank.EngineName = "Belgor";
  blank.EngineVersion = engine::App::Version();
}

CrashWriter::~CrashWriter() {
  const CrashWriter* self = this;
  // Puts the former actions back only if this writer holds the signals. Another writer's handlers
  // stay as they are.
  if (handlingWriter.compare_exchange_strong(self, nullptr)) RestoreFormerActions();
}

void CrashWriter::InitializeCrashHandlers() {
  if (handlingWriter) return;
  // Done now, because the handler can't list or delete files.
  MakeRoom();
  // The name carries the time of this call and not of the crash, so a native report sorts by when
  // its handlers were set up.
  nativePath = NewPath();
  nativeMembers =
      fmt::format(R"("OsVersion":{},"GameVersion":{},"EngineName":{},"EngineVersion":{},"LoadAddress":"{}")",
                  base::Quoted(blank.OsVersion), base::Quoted(blank.GameVersion), base::Quoted(blank.EngineName),
                  base::Quoted(blank.EngineVersion), LoadAddress());
  // The first call loads the unwinder, which a signal handler must not do.
  void* frame = nullptr;
  backtrace(&frame, 1);
  ProvideSpareStack();

  // Set before the handlers are installed, so that a signal arriving in between finds its writer.
  handlingWriter = this;
  struct sigaction action{};
  action.sa_handler = &OnSignal;
  action.sa_flags = SA_ONSTACK;
  for (size_t i = 0; i < fatalSignals.size(); ++i) sigaction(fatalSignals[i], &action, &formerActions[i]);
}

// The exchange lets only the first signal write; a second one, from another thread or from the
// handler itself, finds null. The raised signal stays blocked until this function returns, and
// then the former action deals with it.
void CrashWriter::OnSignal(int signal) {
  if (const CrashWriter* writer = handlingWriter.exchange(nullptr)) writer->WriteNativeCrash(signal);
  RestoreFormerActions();
  std::raise(signal);
}

void CrashWriter::WriteNativeCrash(int signal) const {
  std::array<void*, 64> frames;
  const int depth = backtrace(frames.data(), frames.size());
  const RawFile file(nativePath.c_str());
  file.Write(R"({"TimeStampUtc":)");
  file.Write(std::time(nullptr), 10);
  file.Write(",");
  file.Write(nativeMembers);
  file.Write(R"(,"Message":"Signal )");
  file.Write(signal, 10);
  file.Write(R"(","NativeStackTrace":")");
  for (const void* frame : std::span(frames).first(depth)) {
    file.Write("0x");
    file.Write(reinterpret_cast<uintptr_t>(frame), 16);
    // Writes a backslash and an n, which JSON reads as a line break. A raw one would not be
    // allowed inside the string.
    file.Write("\\n");
  }
  file.Write(R"(","Breadcrumbs":[)");
  file.Write(trail.load()->Text());
  file.Write("]}");
}

void CrashWriter::AddBreadcrumb(std::string_view line) {
  const std::string quoted = base::Quoted(line.substr(0, longestBreadcrumb), true);
  // The 2 stands for the comma and line break that join the items.
  if (trail.load()->size + quoted.size() + 2 > trail.load()->text.size()) ForgetOlderBreadcrumbs();
  Trail& now = *trail;
  // A raw line break occurs only between items, as quoting escapes those inside.
  // ForgetOlderBreadcrumbs finds its cut by this.
  const std::string item = now.size == 0 ? quoted : ",\n" + quoted;
  std::ranges::copy(item, now.text.begin() + now.size);
  // Grows only after the text is in place, so a signal in between sees whole items.
  now.size += item.size();
}

void CrashWriter::ForgetOlderBreadcrumbs() {
  const std::string_view all = trail.load()->Text();
  // Keeps what follows the first line break in the second half. With 131000 characters the search
  // starts at 65500; a break at 65540 keeps everything from 65541 on.
  const std::string_view newer = all.substr(all.find('\n', all.size() / 2) + 1);
  Trail& spare = trails[trail == &trails[0] ? 1 : 0];
  std::ranges::copy(newer, spare.text.begin());
  spare.size = newer.size();
  // Switches only when the copy and its size are complete. Until then a signal still reads the old
  // trail.
  trail = &spare;
}

void CrashWriter::SaveCrashReport(std::string_view message, std::string_view stackTrace) {
  CrashReportDto report = blank;
  report.TimeStampUtc = base::Clock::UtcNow().ToUnixSeconds();
  report.Message = message;
  report.InternalMessage = message;
  report.InternalStackTrace = stackTrace;
  report.Breadcrumbs = base::FromJson<std::vector<std::string>>(fmt::format("[{}]", trail.load()->Text()));
  // Leaves room for this report, so that it becomes the fiftieth at most.
  MakeRoom();
  engine::Files::Replace(NewPath(), base::ToJson(report));
}

std::filesystem::path CrashWriter::NewPath() const {
  return folder / fmt::format("{}{}{}.json", crashReportPrefix, base::Format(base::Clock::Now(), "yyyyMMddHHmm"),
                              base::NewGuid());
}

void CrashWriter::MakeRoom() const {
  const std::vector<std::filesystem::path> files = CrashFilesIn(folder);
  // Starts at index 49: of 52 files the three oldest go and 49 stay. With fewer than 50 nothing is
  // deleted.
  for (size_t i = filesKept - 1; i < files.size(); ++i) engine::Files::Delete(files[i]);
}

void CrashWriter::SimulateNativeCrash() {
  std::raise(SIGSEGV);
  // Reached only if the raised signal did not end the process; the function must not return.
  std::abort();
}

}  // namespace device
