#include "app/tools/debug_mocks.h"

#include "core/text/joined.h"
#include "world/world.h"

namespace quintfell {

static void mockMerge(World& world) {
    MergeInfo& merge = world.homeGlobals().merge();
    if (HomeCat* second = merge.secondCatOrNull())
        merge.selectFirstCat(*second);
}

static constexpr std::pair<std::string_view, void (*)(World&)> DEBUG_MOCKS[]{
    {"merge", mockMerge},
};

void runDebugMock(World& world, CommandArguments args) {
    std::vector<std::string> names;
    for (const auto& [name, mock] : DEBUG_MOCKS) {
        if (args.size() == 1 && args.text(0) == name)
            return mock(world);
        names.emplace_back(name);
    }
    args.usage(joined(names, "|"));
}

} // namespace quintfell
