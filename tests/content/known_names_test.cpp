#include "core/serialization/amf3.h"
#include "core/serialization/deflate.h"
#include "core/serialization/read_file.h"
#include "core/text/concat.h"
#include "display/animation/composite_animation_desc.h"
#include "display/particles/particles_config_desc.h"
#include "display/skeleton/skeleton_animation_desc.h"
#include "resources/compiled_in_pack.h"
#include "resources/res_pack_manager.h"
#include "tests/content/known_names.h"
#include "tests/content/packed_content.h"

#include <gtest/gtest.h>

#include <map>
#include <sstream>

namespace quintfell {

static std::vector<std::string> wordsOf(std::string_view text) {
    std::istringstream words{std::string(text)};
    return {std::istream_iterator<std::string>(words), {}};
}

template <class Content>
static std::shared_ptr<const Content> contentOf(const std::string& name) {
    loadResource(name);
    return ResPackManager::getHandler(name).res<Content>();
}

TEST(KnownNames, LeadToAnimations) {
    readIndex();
    for (const std::string& name : wordsOf(KNOWN_SKELETONS)) {
        const auto skeleton = contentOf<SkeletonAnimationDesc>(name);
        ASSERT_TRUE(skeleton) << name;
        const std::string& animation = ResPackManager::getHandler(name).desc()["animation"].text();
        EXPECT_TRUE(skeleton->skeleton()->animations.contains(animation)) << name << " can be played by itself";
    }
    for (const std::string& name : wordsOf(KNOWN_COMPOSITES))
        EXPECT_TRUE(contentOf<CompositeAnimationDesc>(name)) << name;
    for (const std::string& name : wordsOf(KNOWN_PARTICLES))
        EXPECT_TRUE(contentOf<ParticlesConfigDesc>(name)) << name;
}

// Reads the libraries from their files, because the game itself only loads the library of its own language.
TEST(KnownNames, HaveTextsInEachLanguage) {
    const Value index = readAmf3(inflate(readFile(CLIENT_FOLDER "/packs.amf")));
    const Value carried = readAmf3(compiledInPack());
    std::map<std::string, Value> libraries;
    for (const char* locale : {"en", "dev"})
        for (const std::string& name : wordsOf(KNOWN_TEXTS)) {
            const Value::List& packs = index["res"][name][locale].list();
            ASSERT_FALSE(packs.empty()) << name;
            const Value& pack = index["packs"].list().at(static_cast<std::size_t>(packs.front().number()));
            const std::string& path = pack["filePath"].text();
            if (!path.empty() && !libraries.contains(path))
                libraries[path] = readAmf3(readFile(concat(CLIENT_FOLDER "/", path)));
            const Value& text = path.empty() ? carried[concat("com.brasswick.quintfell.Embeds_", locale)][name]
                                             : libraries[path][concat("Embeds_", locale)][name];
            EXPECT_FALSE(text.text().empty()) << name << " in " << locale;
        }
}

} // namespace quintfell
