#include "tools/packer/cat_animations_source.h"

#include "core/text/concat.h"
#include "tools/packer/descriptions.h"
#include "tools/packer/skins.h"
#include "tools/packer/source_node.h"

namespace quintfell {

static Value choiceBySpecies(const Skins& skins, const std::string& animation) {
    Value::List customs;
    for (const Skins::Skin& skin : std::span(skins.all()).subspan(1))
        customs.push_back(ValueMap{{"species", skin.name}, {"resource", concat(skin.figure, "_", animation)}});
    return ValueMap{{"default", concat(skins.all().front().figure, "_", animation)}, {"customs", std::move(customs)}};
}

static Value readHitArea(const SourceNode& node) {
    node.allowOnly({"x", "y", "width", "height"});
    ValueMap area;
    for (const auto& [key, number] : node.entries())
        area.set(key, number.number());
    return area;
}

std::vector<Resource> readCatAnimations(const SourceFile& file, const ResourceContext& context) {
    const SourceNode source = SourceNode::parse(file.path, file.data);
    source.allowOnly({"figure", "hitArea", "animations"});
    const Skins skins(context.tree, source.get("figure").text());

    std::vector<Resource> resources;
    for (const auto& [name, row] : source.get("animations").entries()) {
        row.allowOnly({"cyclic", "effect", "hitArea", "sound"});
        ValueMap description{{"animation", choiceBySpecies(skins, name)},
                             {"cyclic", row.flag("cyclic", false)},
                             {"hitArea", readHitArea((row.get("hitArea").exists() ? row : source).get("hitArea"))},
                             {"sound", row.text("sound", "")}};
        context.descriptions.mention(file, concat(skins.all().front().figure, "_", name), row.line());
        for (const char* key : {"effect", "sound"})
            if (const SourceNode named = row.get(key); named.exists())
                context.descriptions.mention(file, named.text(), named.line());
        if (const SourceNode effect = row.get("effect"); effect.exists())
            description.set("effect", ValueMap{{"default", effect.text()}});
        resources.push_back(Resource::described(concat(file.id, "_", name), std::move(description)));
    }
    return resources;
}

} // namespace quintfell
