// The main function of every FOLDER_pictures program.
//   FOLDER_pictures              checks the folder's gallery entries
//   FOLDER_pictures DIR [NAME]   also draws them, or those whose names contain NAME
#include "engine/testing/gallery.h"

int main(int count, char** arguments) {
  return engine::Gallery::Run(count > 1 ? arguments[1] : "", count > 2 ? arguments[2] : "");
}
