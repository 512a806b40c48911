// The main function of every FOLDER_pictures program.
//   FOLDER_pictures              checks the folder's gallery entries
//   FOLDER_pictures DIR [NAME]   also draws them, or those whose names contain NAME
#include <fmt/core.h>

#include "engine/testing/gallery.h"

int main(int count, char** arguments) {
  const std::string_view folder = count > 1 ? arguments[1] : "";
  if (folder.starts_with('-')) {
    fmt::print(stderr, "Usage: {} [DIR [NAME]]\n", arguments[0]);
    return 1;
  }
  return engine::Gallery::Run(folder, count > 2 ? arguments[2] : "");
}
