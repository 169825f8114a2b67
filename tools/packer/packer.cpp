#include "tools/packer/packer.h"

#include "core/serialization/amf3.h"
#include "core/serialization/byte_reader.h"
#include "core/serialization/read_file.h"
#include "core/text/concat.h"
#include "tools/packer/atlas.h"
#include "tools/packer/content_fault.h"
#include "tools/packer/drawing.h"
#include "tools/packer/picture_files.h"
#include "tools/packer/skins.h"
#include "tools/packer/source_node.h"

#include <openssl/sha.h>

#include <array>
#include <fstream>

namespace quintfell {

using Content = PackSettings::Content;

static std::string hashOf(std::span<const std::uint8_t> data) {
    constexpr std::size_t ENOUGH = 8;
    std::array<std::uint8_t, SHA256_DIGEST_LENGTH> digest{};
    SHA256(data.data(), data.size(), digest.data());
    std::string text;
    for (const std::uint8_t byte : std::span(digest).first(ENOUGH)) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

static void writeIfChanged(const std::filesystem::path& path, const Value::Bytes& data) {
    if (std::filesystem::exists(path) && readFile(path) == data)
        return;
    std::filesystem::create_directories(path.parent_path());
    std::ofstream out(path, std::ios::binary);
    out.write(reinterpret_cast<const char*>(data.data()), static_cast<std::streamsize>(data.size()));
    if (!out.flush())
        throw std::runtime_error(concat(path.string(), ": can't be written"));
}

Packer::Packer(const std::filesystem::path& content, std::filesystem::path client, std::filesystem::path work)
    : m_content(content),
      m_client(std::move(client)),
      m_work(std::move(work)),
      m_tree(content),
      m_plan(SourceFile::read(content, content / "packs.yaml")),
      m_otherNames(SourceFile::read(content, content / "names.yaml")),
      m_styles{SourceFile::read(content, content / "styles.css").data,
               SourceFile::read(content, content / "outlines.css").data},
      m_descriptions(m_tree, m_styles.normal) {}

void Packer::run() {
    checkDrawings();
    for (const PackSettings& pack : m_plan.packs())
        if (pack.hasPages())
            packPages(pack);
    m_budget.check(m_plan.path());
    gatherLoosePictures();
    gatherResources();
    addOtherNames();
    checkMentions();
    for (const PackSettings& pack : m_plan.packs())
        if (!pack.hasPages())
            packData(pack);
    writeIfChanged(m_client / "packs.amf", m_index.write());
    removeOldPacks();
}

void Packer::checkDrawings() const {
    std::string folder;
    std::string styles;
    for (const SourceFile& file : m_tree.files()) {
        if (file.ending != ".svg")
            continue;
        if (styles.empty() || file.folder != folder)
            styles = concat(m_styles.normal, m_styles.outlines, Skins(m_tree, file.folder).styleSheet({}));
        folder = file.folder;
        checkClasses(file, styles);
    }
}

const PackSettings& Packer::packOf(const SourceFile& picture) const {
    const bool isDrawnByTheGame = isClip(m_tree.description(picture));
    return m_plan.packFor(picture.path, picture.id, isDrawnByTheGame ? Content::OTHER : Content::PICTURE);
}

// Reuses pages that were made from the same sources. When the packer itself has changed, the build removes them.
void Packer::packPages(const PackSettings& pack) {
    const std::filesystem::path kept = m_work / "pages" / pack.name;
    const std::string key = fingerprint(pack);
    Value pages;
    try {
        if (std::filesystem::exists(kept))
            pages = readAmf3(readFile(kept));
    } catch (const DataError&) { // the file is incomplete, so the pages are made again
    }
    if (pages["key"].text() != key) {
        ValueMap made = makePages(pack).map();
        made.set("key", key);
        pages = std::move(made);
        writeIfChanged(kept, writeAmf3(pages));
    }

    int number = 0;
    for (const Value& page : pages["pages"].list())
        addPage(pack, ++number, page);
    for (const auto& [id, source] : pages["sources"].map())
        m_index.addSource(id, source);
}

void Packer::addPage(const PackSettings& pack, int number, const Value& page) {
    const std::string pageId = concat(pack.name, "_page", number);
    if (pack.inside.empty()) {
        const std::string name = concat(pack.name, number);
        const char* ending = pack.format == "atlas" ? ".png" : pack.format == "atf" ? ".astc" : ".webp";
        ValueMap file = writePack(name + ending, page["data"].bytes());
        file.set("size", page["size"]);
        m_budget.add(pack.name,
                     static_cast<std::int64_t>(page["size"]["width"].number() * page["size"]["height"].number()));
        m_index.addResource(pageId, Resource::EVERYWHERE, m_index.addPack(pack, name, file));
    } else {
        gather(pack.inside, Resource::asset(pageId, "picture", page["data"].bytes()));
    }
    m_index.describe(pack.name, pageId, ValueMap());
    for (const auto& [id, description] : page["pictures"].map()) {
        ValueMap complete = description.map();
        if (complete.contains("frames"))
            complete.set("atlas", pageId);
        m_index.describe(id, id, complete);
        if (!pack.inside.empty())
            gather(pack.inside, Resource::described(id, complete));
    }
}

std::string Packer::fingerprint(const PackSettings& pack) const {
    Value::List parts{m_styles.normal, m_styles.outlines, pack.format, pack.scale};
    for (const SourceFile& file : m_tree.files())
        if (isPicture(file) && &packOf(file) == &pack)
            parts.insert(parts.end(), {file.id, file.folder, isLimb(file), file.data, m_tree.description(file)});
        else if (file.ending == ".skins.yaml")
            parts.insert(parts.end(), {file.id, file.data});
    return hashOf(writeAmf3(parts));
}

std::vector<std::vector<PagePicture>> Packer::drawPictures(const PackSettings& pack, ValueMap& sources) {
    std::vector<std::vector<PagePicture>> folders;
    std::string last;
    for (const SourceFile& file : m_tree.files()) {
        if (!isPicture(file) || &packOf(file) != &pack)
            continue;
        if (folders.empty() || file.folder != last)
            folders.emplace_back();
        last = file.folder;
        const Skins skins(m_tree, file.folder);
        for (PagePicture& picture : skins.draw(file, m_tree.description(file), m_styles, pack.scale)) {
            for (PagePicture::Frame& frame : picture.frames)
                if (!isLimb(file))
                    frame.trim();
            sources.set(picture.id, sourceOf(file, picture.id));
            folders.back().push_back(std::move(picture));
        }
    }
    return folders;
}

Value Packer::makePages(const PackSettings& pack) {
    Value::List pages;
    ValueMap sources;
    for (const AtlasPage& page : AtlasPage::arrange(drawPictures(pack, sources))) {
        std::vector<ValueMap::Entry> pictures;
        for (const AtlasPage::Entry& entry : page.entries)
            pictures.emplace_back(entry.id, entry.description);
        pages.push_back(ValueMap{{"data", pack.format == "atlas" ? writePng(page.pixels)
                                          : pack.format == "atf" ? writeAstc(page.pixels)
                                                                 : writeWebp(page.pixels)},
                                 {"size", ValueMap{{"width", page.pixels.width}, {"height", page.pixels.height}}},
                                 {"pictures", ValueMap(std::move(pictures))}});
    }
    return ValueMap{{"pages", std::move(pages)}, {"sources", std::move(sources)}};
}

// Adds the pictures of packs without pages, where each is a separate file.
void Packer::gatherLoosePictures() {
    for (const SourceFile& file : m_tree.files()) {
        if (!isPicture(file))
            continue;
        const PackSettings& pack = packOf(file);
        if (pack.hasPages())
            continue;
        if (const Value description = m_tree.description(file); isClip(description)) {
            const Resource clip = readClip(file, description, m_styles.normal, pack.scale);
            describe(file, clip);
            gather(pack.name, clip);
            continue;
        }
        for (const PagePicture& picture : readPictures(file, m_tree.description(file), m_styles, pack.scale)) {
            if (picture.frames.size() > 1)
                throw ContentFault(file.path, 0, "only packs of pages hold pictures with several frames");
            Resource resource = Resource::described(picture.id, picture.description);
            if (!picture.frames.empty()) {
                const PagePicture::Frame& frame = picture.frames.front();
                resource.content = Resource::asset("", "picture", writePng(frame.pixels)).content;
                ValueMap description = picture.description.map();
                description.set("frames", Value::List{frame.describe(0, 0)});
                resource.description = std::move(description);
            }
            describe(file, resource);
            if (!resource.content.isNone() || pack.format == "as")
                gather(pack.name, resource);
        }
    }
}

void Packer::gatherResources() {
    const ResourceContext context{m_tree, m_descriptions,
                                  [&](const std::string& id) { return m_index.description(id); }};
    for (const SourceFile& file : m_tree.files()) {
        if (isPicture(file))
            continue;
        for (const Resource& resource : readResources(file, context)) {
            describe(file, resource);
            const bool isAnimation = resource.content["kind"].text() == "binary";
            const PackSettings& pack =
                m_plan.packFor(file.path, resource.id, isAnimation ? Content::ANIMATION : Content::OTHER);
            const auto holdsIt = [&](const auto& other) {
                const auto known = other.second.find(resource.locale);
                return known != other.second.end() && known->second.contains(resource.id);
            };
            if (!resource.content.isNone() && std::ranges::any_of(m_data, holdsIt))
                throw ContentFault(file.path, 0, concat("there is another resource '", resource.id, "'"));
            if (!resource.content.isNone() || pack.format == "as")
                gather(pack.name, resource);
        }
    }
}

void Packer::gather(const std::string& pack, const Resource& resource) {
    m_data[pack][resource.locale].set(resource.id, resource.content);
}

// Returns the source of a resource: the file, and the resource's name in it. The name leaves out the file's id, with
// which most ids begin. Those of the pictures of a figure's skins begin with the figure's id instead.
Value Packer::sourceOf(const SourceFile& file, const std::string& id) const {
    std::string name = id == file.id ? "" : id;
    for (const std::string& beginning : {file.id + "_", file.folder + "_"})
        if (name.starts_with(beginning)) {
            name.erase(0, beginning.size());
            break;
        }
    return ValueMap{{"p", std::filesystem::path(file.path).lexically_relative(m_content).string()}, {"n", name}};
}

void Packer::describe(const SourceFile& file, const Resource& resource) {
    m_index.describe(file.path, resource.id, resource.description);
    m_index.addSource(resource.id, sourceOf(file, resource.id));
}

void Packer::addOtherNames() {
    for (const auto& [name, resource] : SourceNode::parse(m_otherNames.path, m_otherNames.data).entries()) {
        if (m_index.description(resource.text()).isNone())
            resource.fail(concat("there is no resource '", resource.text(), "'"));
        if (!m_index.description(name).isNone())
            resource.fail(concat("there is a resource '", name, "' already"));
        describe(m_otherNames, Resource::described(name, describeOnceMore(resource.text())));
    }
}

// Returns the description for another name of a resource. Its "res" refers to the resource with the data, which for an
// animation of a figure is the skeleton.
Value Packer::describeOnceMore(const std::string& id) const {
    Value description = m_index.description(id);
    const auto holdsIt = [&](const Classes& locales) {
        return std::ranges::any_of(locales, [&](const auto& locale) {
            const Value* content = locale.second.find(id);
            return content && !content->isNone();
        });
    };
    const bool hasData = std::ranges::any_of(m_data, [&](const auto& pack) { return holdsIt(pack.second); });
    const Value& skeleton = description["skeleton"];
    if (!hasData && !skeleton.isText())
        return description;
    ValueMap alias = description.map();
    alias.set("res", hasData ? Value(id) : skeleton);
    return alias;
}

// Checks that all named resources exist. Resources in the compiled-in pack may only use others from that pack, because
// they are shown when no other pack can be loaded.
void Packer::checkMentions() const {
    std::set<std::string> carried;
    for (const PackSettings& pack : m_plan.packs())
        if (pack.format == "as" && m_data.contains(pack.name))
            for (const auto& [locale, resources] : m_data.at(pack.name))
                for (const auto& [id, content] : resources)
                    carried.insert(id);
    for (const auto& [by, word] : m_descriptions.mentions()) {
        const std::string& id = word.scalar.text();
        if (!m_index.knows(id))
            word.fail(concat("there is no resource '", id, "' (a word in quotes is not taken for one)"));
        if (carried.contains(by) && !carried.contains(id))
            word.fail(concat("the program carries '", by, "', so packs.yaml must give it '", id, "' too"));
    }
}

void Packer::packData(const PackSettings& pack) {
    const Classes& locales = m_data[pack.name];
    const auto addResources = [&](const std::string& locale, const ValueMap& resources, int number) {
        for (const auto& [id, content] : resources)
            if (!content.isNone())
                m_index.addResource(id, locale, number);
    };
    if (pack.format == "swf") { // makes a library for each language, so that players don't load the texts of others
        for (const auto& [locale, resources] : locales) {
            const std::string name = concat(pack.name, "_", locale);
            const ValueMap file = writePack(name + ".lib", writeAmf3(ValueMap{{"Embeds_" + locale, resources}}));
            addResources(locale, resources, m_index.addPack(pack, name, file));
        }
        return;
    }

    ValueMap content;
    for (const auto& [locale, resources] : locales) {
        if (pack.format == "as") {
            content.set("com.brasswick.quintfell.Embeds_" + locale, withDescriptions(resources));
            continue;
        }
        ValueMap records;
        for (const auto& [id, asset] : resources)
            records.set(id, asset["data"]);
        content.set(locale, std::move(records));
    }
    const Value::Bytes data = writeAmf3(content);
    ValueMap file;
    if (pack.format == "as") {
        writeCompiledIn(data);
        file.set("compile", "as");
    } else {
        file = writePack(pack.name + ".amf", data);
    }
    const int number = m_index.addPack(pack, pack.name, file);
    for (const auto& [locale, resources] : locales)
        addResources(locale, resources, number);
}

// Adds the descriptions, because the program needs those of the compiled-in pack before it has read the index.
ValueMap Packer::withDescriptions(ValueMap resources) const {
    for (const auto& [id, content] : ValueMap(resources))
        if (!content.isText()) {
            ValueMap asset = content.map();
            asset.set("desc", m_index.description(id));
            resources.set(id, std::move(asset));
        }
    return resources;
}

void Packer::writeCompiledIn(const Value::Bytes& data) {
    std::string text = "// Made by the packer from the content.\n\n"
                       "#include \"resources/compiled_in_pack.h\"\n\n"
                       "std::span<const std::uint8_t> quintfell::compiledInPack() {\n"
                       "    static constexpr char DATA[] =";
    constexpr std::size_t BYTES_PER_LINE = 64;
    for (std::size_t i = 0; i < data.size(); ++i) {
        if (i % BYTES_PER_LINE == 0)
            text += i == 0 ? "\n        \"" : "\"\n        \"";
        text += '\\';
        for (const int shift : {6, 3, 0})
            text += static_cast<char>('0' + (data[i] >> shift & 7));
    }
    text += "\";\n    return {reinterpret_cast<const std::uint8_t*>(DATA), sizeof DATA - 1};\n}\n";
    writeIfChanged(m_work / "compiled_in_pack.cpp", {text.begin(), text.end()});
}

ValueMap Packer::writePack(const std::string& name, const Value::Bytes& data) {
    const std::filesystem::path path = m_client / "packs" / name;
    writeIfChanged(path, data);
    m_written.insert(path);
    return {{"filePath", "packs/" + name}, {"maxRevision", hashOf(data)}, {"fileSize", data.size()}};
}

void Packer::removeOldPacks() const {
    for (const auto& entry : std::filesystem::directory_iterator(m_client / "packs"))
        if (!m_written.contains(entry.path()))
            std::filesystem::remove(entry.path());
}

} // namespace quintfell
