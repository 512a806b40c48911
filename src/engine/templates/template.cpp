/*
 * Loads `.templet` and `.asset` files and turns a parsed plan into trees of nodes. Parsing makes
 * the plan once; making a copy, a prototype or a trial for checking each starts an Instantiation
 * from that same plan and differs in how it is finished. The prototype is built on first request
 * and then kept.
 */
#include "engine/templates/template.h"

#include "base/believable.h"
#include "base/errors.h"
#include "engine/assets/assets.h"
#include "engine/core/registry.h"
#include "engine/templates/instantiation.h"
#include "engine/templates/styles.h"
#include "engine/templates/values.h"

namespace engine {
namespace {

Ref<Template> LoadTemplate(const AssetFile& file) {
  return Template::Parse(file.Read(), file.name);
}

// `firstItem` skips the class name on the opening line. Indented lines start at 0 and lead further
// down, so fields may be spread over lines of any depth.
void ReadFields(const ObjectClass& type, Object& asset, const Line& line, size_t firstItem) {
  for (size_t i = firstItem; i < line.items.size(); ++i) {
    if (type.fields == nullptr) line.items[i].FailExpecting("no field, since " + type.name + " has none");
    ReadField(type.fields(), type.record(asset), line.items[i]);
  }
  for (const Line& child : line.children) ReadFields(type, asset, child, 0);
}

Ref<DataAsset> LoadDataAsset(const AssetFile& file) {
  const std::vector<Line> lines = New<Styles>()->Apply(ParseLines(file.Read(), file.name));
  if (lines.empty()) Location{std::make_shared<std::string>(file.name), 1}.Fail("expected the name of a class");
  const ObjectClass* type = ObjectClass::Find(lines[0].items[0].text);
  // An unknown class, one that can't be made and one that is no DataAsset all end as null, and
  // share the error below.
  const Ref<DataAsset> asset = type != nullptr && type->make != nullptr ? type->make().As<DataAsset>() : nullptr;
  if (!asset) lines[0].items[0].FailExpecting("a class that is registered as a data asset");
  for (const Line& line : lines) ReadFields(*type, *asset, line, &line == &lines[0] ? 1 : 0);
  if (type->fields != nullptr) base::RequireBelievable(type->fields(), type->record(*asset));
  return asset;
}

const AssetLoader templates(".templet", &LoadTemplate);
const AssetLoader dataAssets(".asset", &LoadDataAsset);

}  // namespace

Ref<Template> Template::Parse(std::string_view text, std::string_view file) {
  Ref<Template> parsed = New<Template>(std::make_shared<NodePlan>(ReadPlan(text, file)));
  parsed->SetName(parsed->root->name);
  return parsed;
}

Ref<SceneObject> Template::Instantiate(Ref<SceneObject> parent, Keep keep) const {
  return Instantiation(root).Wake(parent, keep);
}

Ref<SceneObject> Template::Prototype() const {
  if (!prototype) {
    // Binding may ask for this same prototype while it is being built, as when a template's field
    // names the template itself. The flag turns that endless recursion into an error.
    if (isBuildingPrototype) root->place.where.Fail("expected no reference that leads back to this template");
    isBuildingPrototype = true;
    // Clears the flag when the block is left, by an exception too; otherwise later calls would
    // report a loop after one failed build.
    const base::Subscription built([this] { isBuildingPrototype = false; });
    prototype = Instantiation(root).KeepAsPrototype();
  }
  return prototype;
}

Problems Template::Check() const {
  try {
    const Instantiation trial(root);
    // An abstract template must still build without errors, but references left unbound in it are
    // not reported.
    return root->abstract ? Problems() : trial.Check();
  } catch (const base::Error& error) {
    return {error.what()};
  }
}

}  // namespace engine
