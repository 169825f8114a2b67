#include "bindings/game_types.h"
#include "core/serialization/type_factory.h"
#include "tests/support/temporary_folder.h"
#include "tools/checker/content_check.h"

#include <gmock/gmock.h>

#include <fstream>

namespace quintfell {

using testing::ElementsAre;
using testing::EndsWith;

TEST(ContentCheckTest, TellsOfEachNameThatTheProgramDoesNotKnow) {
    registerGameTypes(TypeFactory::instance());
    const TemporaryFolder content;
    std::filesystem::create_directory(content.path() / "cat");
    std::ofstream(content.path() / "cat/a.skins.yaml") << "tabby: {}";
    std::ofstream(content.path() / "cat/window.yaml") << R"(
elements:
  - {type: ui/kat}
  - {type: ui/cat, species: taby}
  - {type: ui/cat, species: ^chosen, ^row: 1}
  - {type: ui/cat, specis: tabby}
  - {type: ui/text, links: [{type: link/gamestats, id: home/fihs}, {type: link/gamestats, id: home/fish}]}
  - {type: ui/text, links: [{type: link/merge, parameter: rihgt}, {type: link/merge, parameter: ^side}]}
upgradeWindow: {levlStat: home/fish, levelStat: home/fihs}
)";
    const ContentTree tree(content.path());
    const ContentCheck check(tree, Descriptions(tree, ""),
                             {"elements", "home/fish", "id", "levelStat", "link/gamestats", "link/merge", "links",
                              "parameter", "species", "type", "ui/cat", "ui/text", "upgradeWindow"});
    EXPECT_THAT(check.faults(),
                ElementsAre(EndsWith("cat/window.yaml:3: the program knows no 'ui/kat'"),
                            EndsWith(":4: there is no species 'taby'"), EndsWith(":6: nothing reads the key 'specis'"),
                            EndsWith(":7: the program knows no 'home/fihs'"),
                            EndsWith(":8: 'link/merge' has no parameter 'rihgt'"),
                            EndsWith(":9: nothing reads the key 'levlStat'"),
                            EndsWith(":9: the program knows no 'home/fihs'")));
}

} // namespace quintfell
