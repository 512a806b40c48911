#pragma once

#include <string>
#include <vector>

namespace content {

struct Bundle;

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
  // The folder that an activity's content is published in, whatever the machine.
  static constexpr char BuildTarget[] = "Android";

  // From now on the token is replaced in the address of every file that is downloaded. Tokens are replaced in the
  // order in which they were first given.
  static void Remap(const std::string& token, const std::string& value);
  static std::string Transform(std::string address);
  // What the locators that were added list under the label.
  static std::vector<Bundle> Locate(const std::string& label);
};

// Letters, digits, '_', '-' and '.', and no dot in front.
bool IsPlainName(const std::string& name);
// Plain names between single slashes.
bool IsConfinedPath(const std::string& path);

}  // namespace content
