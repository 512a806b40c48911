#include "native/module_table.h"

#include <cctype>

namespace native {

std::string SnakeNameOf(ModuleId id) {
  std::string snake;
  for (char letter : InfoOf(id).name) {
    if (std::isupper(letter) && !snake.empty()) snake += '_';
    snake += static_cast<char>(std::tolower(letter));
  }
  return snake;
}

}  // namespace native
