// Remote settings and feature configurations are files in the server's folder, read anew at every call and passed on
// unchecked: settings/*.json in the order of their names, and features/NAME.json.

#include <fstream>
#include <map>
#include <sstream>

#include "base/text.h"
#include "stand_ins/server/server.h"

namespace stand_ins {
namespace {

namespace fs = std::filesystem;
using base::JsonValue;

// A name from a request is looked up here, and never becomes part of a path.
std::map<std::string, fs::path> TextsIn(const fs::path& folder) {
  std::map<std::string, fs::path> files;
  if (!fs::is_directory(folder)) return files;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
    if (entry.is_regular_file() && entry.path().extension() == ".json") files[entry.path().stem()] = entry.path();
  }
  return files;
}

std::string Read(const fs::path& file) {
  std::ifstream stream(file, std::ios::binary);
  if (!stream) throw base::IoError("Cannot read " + file.filename().string());
  std::ostringstream text;
  text << stream.rdbuf();
  return std::string(base::WithoutByteOrderMark(text.str()));
}

}  // namespace

SERVER_METHOD("OstrelConfigApi.getLatestSettings") {
  JsonValue overrides = JsonValue::Array();
  for (const auto& [name, file] : TextsIn(request.folder / "settings")) overrides.Append(Read(file));
  return overrides;
}

SERVER_METHOD("OstrelGamePluginApi.getPluginConfigByName") {
  const std::string& name = request.params[1].AsText();
  const auto files = TextsIn(request.folder / "features");
  JsonValue parameters = JsonValue::Array();
  if (files.contains(name)) {
    JsonValue payload = JsonValue::Object();
    payload.Set("key", "payload");
    payload.Set("value", Read(files.at(name)));
    parameters.Append(payload);
  }
  JsonValue config = JsonValue::Object();
  config.Set("name", name);
  config.Set("enabled", files.contains(name));
  config.Set("parameters", parameters);
  return config;
}

}  // namespace stand_ins
