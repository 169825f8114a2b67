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

TEST(ContentCheckTest, TellsOfEachNumberThatTheSandboxNeverReads) {
    const TemporaryFolder content;
    const ContentTree tree(content.path());
    ContentCheck check(tree, Descriptions(tree, ""), {"type"});
    const SourceFile numbers{.path = "numbers.yaml", .data = R"(
goods: {yarn: {type: fish}}
boss: {restTime: 5, restTme: 5}
levels: [{reward: {yarn: 5}}, {reward: {yrn: 5}}, {reward: fihs}]
)"};
    check.checkNumbers(Description::read(numbers), {"boss.restTime", "fish", "goods", "levels", "reward"});
    EXPECT_THAT(check.faults(),
                ElementsAre("numbers.yaml:3: nothing reads the key 'restTme'",
                            "numbers.yaml:4: nothing reads the key 'yrn'", "numbers.yaml:4: nobody knows 'fihs'"));
}

} // namespace quintfell
