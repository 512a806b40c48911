// SDL connects to the desktop's message bus when a window opens, and that library keeps some memory for good.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:libdbus-1.so\n";
}
