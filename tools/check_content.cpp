// Checks the content and the sandbox's numbers against the program, and lists the names that windows can use. A step of
// every build.

#include "bindings/game_types.h"
#include "core/serialization/read_file.h"
#include "core/serialization/type_factory.h"
#include "core/text/concat.h"
#include "tools/checker/content_check.h"
#include "ui/link/ui_query.h"
#include "ui/ui_types.h"

#include <cstdio>
#include <exception>
#include <fstream>

namespace quintfell {
namespace {

// Returns all texts in quotation marks in the sources.
std::set<std::string> literalsIn(const std::filesystem::path& sources) {
    std::set<std::string> literals;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
        if (entry.path().extension() != ".cpp" && entry.path().extension() != ".h")
            continue;
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);)
            for (std::size_t from = line.find('"'); from != std::string::npos; from = line.find('"', from)) {
                const std::size_t to = line.find('"', from + 1);
                if (to == std::string::npos)
                    break;
                literals.insert(line.substr(from + 1, to - from - 1));
                from = to + 1;
            }
    }
    return literals;
}

void listTypes(const std::string& path) {
    std::ofstream list(path);
    list << "# What windows can name\n\nMade by the build from the program's own tables.\n\n| type | key | its words "
            "|\n|---|---|---|\n";
    for (const std::string& type : TypeFactory::instance().debug_names()) {
        const auto table = debug_typeWords().find(type);
        const bool hasWords = table != debug_typeWords().end() && !table->second.words.empty();
        list << "| `" << type << "` | " << (hasWords ? concat("`", table->second.key, "`") : "") << " | ";
        if (hasWords)
            for (const std::string_view word : table->second.words)
                list << word << ' ';
        list << "|\n";
    }
    if (!list.flush())
        throw std::runtime_error(concat(path, ": can't be written"));
}

int run(const std::filesystem::path& project, const std::string& list) {
    const std::filesystem::path content = project / "content";
    const std::filesystem::path sandbox = project / "sandbox";
    registerUITypes(TypeFactory::instance());
    registerGameTypes(TypeFactory::instance());
    const ContentTree tree(content);
    const Descriptions descriptions(tree, SourceFile::read(content, content / "styles.css").data);
    ContentCheck check(tree, descriptions, literalsIn(project / "src"));
    const SourceFile numbers = SourceFile::read(project, sandbox / "numbers.yaml");
    check.checkNumbers(Description::read(numbers), literalsIn(sandbox));
    for (const std::string& fault : check.faults())
        std::fprintf(stderr, "%s\n", fault.c_str());
    if (!check.faults().empty())
        return 1;
    listTypes(list);
    return 0;
}

} // namespace
} // namespace quintfell

int main(int count, char** arguments) {
    if (count != 3) {
        std::fputs(
            "check_content PROJECT LIST: checks the content in the folder PROJECT against the program, and writes "
            "to LIST what windows can name\n",
            stderr);
        return 2;
    }
    try {
        return quintfell::run(arguments[1], arguments[2]);
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "%s\n", fault.what());
        return 1;
    }
}
