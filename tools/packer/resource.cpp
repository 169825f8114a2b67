#include "tools/packer/resource.h"

#include "core/serialization/deflate.h"
#include "tools/packer/cat_animations_source.h"
#include "tools/packer/composite_source.h"
#include "tools/packer/content_fault.h"
#include "tools/packer/descriptions.h"
#include "tools/packer/emitter_source.h"
#include "tools/packer/font_source.h"
#include "tools/packer/skeleton_source.h"
#include "tools/packer/synthesizer.h"
#include "tools/packer/text_source.h"

#include <map>

namespace quintfell {

Resource Resource::asset(std::string id, std::string_view kind, Value::Bytes data) {
    return {std::move(id), ValueMap(), ValueMap{{"kind", kind}, {"data", std::move(data)}}};
}

Resource Resource::record(std::string id, const Value::Bytes& record) {
    return asset(std::move(id), "binary", deflate(record));
}

static std::vector<Resource> readDescription(const SourceFile& file, const ResourceContext& context) {
    return {Resource::described(file.id, context.descriptions.read(file))};
}

static std::vector<Resource> readSound(const SourceFile& file, const ResourceContext& context) {
    Resource sound = Resource::asset(file.id, "sound", {file.data.begin(), file.data.end()});
    sound.description = context.tree.description(file);
    return {std::move(sound)};
}

static std::vector<Resource> readByOthers(const SourceFile&, const ResourceContext&) {
    return {};
}

std::vector<Resource> readResources(const SourceFile& file, const ResourceContext& context) {
    using Reader = std::vector<Resource> (*)(const SourceFile&, const ResourceContext&);
    static const std::map<std::string_view, Reader> READERS{
        {".yaml", readDescription},
        {".pieces.yaml", readByOthers},
        {".texts.yaml", readTexts},
        {".composite.yaml", readComposite},
        {".composites.yaml", readComposites},
        {".skeleton.yaml", readSkeleton},
        {".skins.yaml", readByOthers},
        {".cats.yaml", readCatAnimations},
        {".emitter.xml", readEmitter},
        {".synth.yaml", synthesizeSound},
        {".font.yaml", readFont},
        {".wav", readSound},
        {".flac", readSound},
        {".ogg", readSound},
    };
    const auto found = READERS.find(file.ending);
    if (found == READERS.end())
        throw ContentFault(file.path, 0, concat("no kind of content ends in '", file.ending, "'"));
    try {
        return found->second(file, context);
    } catch (const ContentFault&) {
        throw;
    } catch (const std::exception& fault) {
        throw ContentFault(file.path, 0, fault.what());
    }
}

} // namespace quintfell
