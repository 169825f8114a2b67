/*
 * Sets up content files in a temporary folder, runs the Packer on them and reads the result back.
 * pack() loads the index that packOf(), fileOf() and animation() search, so it has to run before
 * them, and again after a later write().
 */
#include "tests/packer/content_folder.h"

#include "core/serialization/amf3.h"
#include "core/serialization/deflate.h"
#include "core/serialization/read_file.h"
#include "tools/packer/content_fault.h"
#include "tools/packer/packer.h"

#include <fstream>

namespace quintfell {

ContentFolder::ContentFolder(const std::map<std::string, std::string>& files) {
    write("styles.css", ".red { fill: #ff0000 }");
    write("outlines.css", "* { fill: none !important } .silhouette { fill: #000000 !important }");
    write("packs.yaml", "- {name: boot, format: as, holds: [boot]}\n"
                        "- {name: ui, format: atlas, holds: [ui], preload: true}\n"
                        "- {name: cat, format: atlas, holds: [cat]}\n"
                        "- {name: fine, format: atlas, holds: [fine], scale: 2}\n"
                        "- {name: soft, format: atf, holds: [soft]}\n"
                        "- {name: back, format: webp, holds: [back]}\n"
                        "- {name: animations, format: amf}\n"
                        "- {name: library, format: swf}\n");
    write("names.yaml", "");
    // The test's own files come last, so one with the path of a default file replaces it.
    for (const auto& [path, text] : files)
        write(path, text);
}

void ContentFolder::write(const std::string& path, const std::string& text) const {
    const std::filesystem::path file = m_root.path() / "content" / path;
    std::filesystem::create_directories(file.parent_path());
    // The stream is a temporary and closes here, so the file is complete before anything reads it.
    std::ofstream(file) << text;
}

void ContentFolder::pack() {
    Packer(m_root.path() / "content", client(), work()).run();
    m_index = readAmf3(inflate(readFile(client() / "packs.amf")));
}

// Returns an empty string when the packing succeeds. Errors other than a ContentFault go through
// to the test.
std::string ContentFolder::fault() {
    try {
        pack();
        return "";
    } catch (const ContentFault& fault) {
        // Expects the message to begin with the path of the content folder and cuts off that
        // length, so that "packs.yaml: ..." remains.
        return std::string(fault.what()).substr((m_root.path() / "content/").string().size());
    }
}

// The index lists pack numbers for each resource and locale. The first number is the place in
// "packs", and an empty list gives an empty value.
Value ContentFolder::packOf(const std::string& id, const std::string& locale) const {
    const Value::List& packs = m_index["res"][id][locale].list();
    return packs.empty() ? Value() : m_index["packs"].list().at(static_cast<std::size_t>(packs.front().number()));
}

Value::Bytes ContentFolder::fileOf(const std::string& id, const std::string& locale) const {
    return readFile(client() / packOf(id, locale)["filePath"].text());
}

// The animation is deflated on its own inside the AMF3 file, so it is unpacked after the file has
// been read.
Value::Bytes ContentFolder::animation(const std::string& id) const {
    return inflate(readAmf3(fileOf(id))["common"][id].bytes());
}

} // namespace quintfell
