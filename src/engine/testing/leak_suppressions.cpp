// SDL connects to the desktop's message bus when a window opens, and that library keeps some memory for good. So do
// those of OpenGL, which SDL has unloaded by the time their leaks are found.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:libdbus-1.so\nleak:<unknown module>\n";
}
