#include "stand_ins/sdk/machine_locale.h"

#include <cstdlib>
#include <cstring>

namespace stand_ins {

std::string LocaleOfTheMachine() {
  std::string name = "en_US";
  // Settings such as "de_AT.UTF-8".
  for (const char* variable : {"LANG", "LC_MESSAGES", "LC_ALL"}) {
    const char* value = std::getenv(variable);
    if (value && std::strchr(value, '_')) name = value;
  }
  return name.substr(0, name.find_first_of(".@"));
}

const base::Culture& CultureOfTheMachine() {
  return base::Culture::Get(LocaleOfTheMachine());
}

}  // namespace stand_ins
