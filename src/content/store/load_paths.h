#pragma once

#include <string>

namespace content {

// Where remote content lies: ROOT/VERSION/CATALOG/. The values last as long as the process.
struct AddressableProfilesVariables {
  static constexpr char DefaultCatalogId[] = "base";
  // Stands for the application's own version.
  static constexpr char DefaultBundleVersion[] = "[BundleVersion]";

  static AddressableProfilesVariables& Current();

  // Ends in a slash. An InvalidDataError when the catalog id or the version would lead out of the root.
  std::string CatalogFolder() const;

  // A folder, or an http or https address. It is empty unless "-remoteContent" names one: all content has shipped.
  std::string RemoteBaseLoadPath;
  std::string BundleVersion = DefaultBundleVersion;
  std::string CatalogId = DefaultCatalogId;
};

struct AddressableToolkit {
  // From now on the token is replaced in the address of every file that is downloaded. Tokens are replaced in the
  // order in which they were first given.
  static void Remap(const std::string& token, const std::string& value);
  static std::string Transform(std::string address);
};

// Names of letters, digits, '_', '-' and '.' between single slashes, none of which begins with a dot.
bool IsConfinedPath(const std::string& path);

}  // namespace content
