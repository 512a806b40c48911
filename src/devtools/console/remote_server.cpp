/*
 * Looks up the media type for a file extension in one fixed table, with a catch-all entry for the
 * rest.
 */
#include "devtools/console/remote_server.h"

namespace devtools::remote {

std::string_view ContentTypeOf(std::string_view extension) {
  // Built once, at the first call. Keys and values view string literals, so a returned view stays
  // valid for the whole run.
  static const std::map<std::string_view, std::string_view> fileTypes{
      {".bmp", "image/bmp"},         {".cs", "text/plain"},
      {".gif", "image/gif"},         {".ico", "image/x-icon"},
      {".jpe", "image/jpeg"},        {".jpeg", "image/jpeg"},
      {".jpg", "image/jpeg"},        {".js", "application/x-javascript"},
      {".json", "application/json"}, {".png", "image/png"},
      {".tif", "image/tiff"},        {".tiff", "image/tiff"},
      {".txt", "text/plain"},        {".map", "text/plain"},
      {".htm", "text/html"},         {".html", "text/html"},
      {".css", "text/css"},          {".csv", "text/csv"},
      {".gz", "application/x-gzip"}, {".zip", "application/x-zip-compressed"},
      {".xml", "text/xml"},          {".mpg", "video/mpeg"},
      {".mpeg", "video/mpeg"},       {".wav", "audio/wav"},
      {".log", "text/plain"},        {".*", "application/octet-stream"},
  };
  // The ".*" entry must stay, or at() would throw for an unknown extension. The match is exact:
  // ".PNG" and "png" both end at application/octet-stream.
  return fileTypes.at(fileTypes.contains(extension) ? extension : ".*");
}

}  // namespace devtools::remote
