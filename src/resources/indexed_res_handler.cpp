#include "resources/indexed_res_handler.h"

#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/serialization/deflate.h"
#include "core/text/concat.h"
#include "resources/content_reader.h"
#include "resources/file_content.h"
#include "resources/picture_file.h"
#include "resources/res_pack.h"
#include "resources/res_pack_data.h"
#include "resources/vector_clip.h"

#include <algorithm>

namespace quintfell {

static bool isAskedAgain(const ResPack* pack) {
    return pack->state() == ResPack::STATE_FETCHING || pack->isRetryDue();
}

static bool isCarried(const IndexedResHandler::Source& source) {
    return source.packs.size() == 1 && dynamic_cast<const ResPackStatic*>(source.packs.front());
}

// The index also lists the resources that are compiled into the program. They are on the screen by then, so they aren't
// decoded again.
void IndexedResHandler::setSource(Source source, Value desc) {
    const bool isSame = isCarried(m_source) && isCarried(source) && source.dataName == m_source.dataName &&
                        source.locale == m_source.locale && desc == m_desc;
    m_source = std::move(source);
    m_currentPack = isSame && m_currentPack ? packs().front() : nullptr;
    if (isSame)
        return;
    m_desc = std::move(desc);
    m_state = STATE_INITIAL;
}

void IndexedResHandler::acquire(Subscription& held, Listener listener, bool skipFirstCall) {
    if (m_state == STATE_INITIAL)
        checkIfLoaded();
    if (hasNoSource())
        Logger::warning("[ResHandler][fetch] trying fetch resource that has no packs or new in RawResManager");
    const bool triesAgain = m_state == STATE_ERROR && std::ranges::any_of(packs(), isAskedAgain);
    if ((m_state == STATE_INITIAL && valid()) || triesAgain) {
        held = m_listeners.add(std::move(listener));
        return fetch();
    }
    held = m_listeners.add(listener);
    const bool isSettled = available() || !valid();
    if (isSettled && !skipFirstCall)
        listener();
}

void IndexedResHandler::checkIfLoaded() {
    if (available())
        return;
    const auto pack = std::ranges::find(packs(), ResPack::STATE_LOADED, &ResPack::state);
    if (pack != packs().end())
        takeFrom(**pack);
}

void IndexedResHandler::fetch() {
    for (ResPack* pack : packs())
        if (pack->state() == ResPack::STATE_INITIAL || isAskedAgain(pack)) {
            m_state = STATE_FETCHING;
            m_currentPack = pack;
            return pack->fetchResource(*this);
        }
    m_currentPack = packs().front();
    packs().front()->addFetchCompleteListener(*this); // another handle may cause a new attempt
    m_state = STATE_ERROR;
    m_listeners.call();
}

void IndexedResHandler::onFetchComplete(const ResPack& pack) {
    if (pack.state() == ResPack::STATE_LOADED)
        takeFrom(pack);
    else if (!available())
        m_state = STATE_ERROR;
}

void IndexedResHandler::takeFrom(const ResPack& pack) {
    if (m_currentPack && m_currentPack != &pack)
        Logger::info(concat("[ResHandler][getResFromPack][pack changed for resource][", m_source.dataName, "]"));
    m_currentPack = &pack;
    m_isLoose = false;
    const RawRes res = pack.getResByName(m_source.dataName, m_source.locale);
    if (const Value* value = std::get_if<Value>(&res); !value || !value->isNone())
        return setRes(res);
    Logger::error(concat("[ResHandler][getResFromPack][Unknown source][", m_source.dataName, "]"));
    m_state = STATE_ERROR;
}

void IndexedResHandler::clearIfInPack(const ResPack& pack) {
    if (m_currentPack != &pack)
        return;
    m_content = {};
    m_state = STATE_INITIAL;
}

void IndexedResHandler::setRawLoadTry() {
    m_isLoose = true;
    m_currentPack = nullptr;
    m_content = {};
    m_state = STATE_RAW_LOAD_TRY;
}

void IndexedResHandler::setDescAsRes(Value desc) {
    m_desc = std::move(desc);
    m_content = {};
    if (m_desc.isText())
        m_content = typed(m_desc);
    m_state = STATE_LOADED;
}

void IndexedResHandler::setRes(const RawRes& res) {
    m_content = {};
    m_state = STATE_ERROR;
    try {
        if (const Frame* page = std::get_if<Frame>(&res))
            m_content = *page;
        else if (const auto* content = std::get_if<std::shared_ptr<const ResContent>>(&res))
            m_content = *content;
        else
            m_content = typed(std::get<Value>(res));
        m_state = STATE_LOADED;
    } catch (const DataError& fault) {
        Logger::error(concat("[ResHandler][", debug_referenceName(), "][", fault.what(), "]"));
    }
}

// Returns true for a resource that is compiled into the program, which is always valid. Returns false if a loose file
// has replaced it.
static bool isCarriedFile(const IndexedResHandler::Source& source, const Value& file) {
    return isCarried(source) &&
           std::get<Value>(source.packs.front()->getResByName(source.dataName, source.locale))["data"] == file;
}

IndexedResHandler::Content IndexedResHandler::typed(const Value& value) const {
    if (value.isText()) {
        std::string text = value.text();
        std::erase(text, '\r');
        return text;
    }
    const std::string& kind = value["kind"].text();
    const Value& data = value.isBytes() ? value : value["data"];
    if (value.isBytes() || kind == "binary")
        return readContent(m_source.dataName, inflate(data.bytes()));
    if (kind == "picture")
        return frameOfPictureFile(data, isCarriedFile(m_source, data) ? PictureDecoding::LATER : PictureDecoding::NOW);
    if (kind == "sound")
        return std::make_shared<SoundFile>(data);
    if (kind == "font")
        return std::make_shared<FontFile>(data);
    if (kind == "clip")
        return std::make_shared<VectorClip>(debug_referenceName(), data.bytes(), Archive(value).getNumber("scale", 1));
    throw DataError("Unknown res type][" + (kind.empty() ? value.toText() : kind));
}

std::shared_ptr<const ResContent> IndexedResHandler::content() const {
    const auto* content = std::get_if<std::shared_ptr<const ResContent>>(&m_content);
    return content ? *content : nullptr;
}

std::string IndexedResHandler::asText() const {
    if (const std::string* text = std::get_if<std::string>(&m_content))
        return *text;
    if (!isKnown())
        return {};
    if (!valid())
        return "<###>";
    Logger::error(concat("String expected from [", debug_referenceName(), "]"));
    return "<?\?\?>"; // the escapes prevent a warning about trigraphs
}

std::string_view IndexedResHandler::getTypeString() const {
    if (frame())
        return "Picture";
    if (isText())
        return "Text";
    if (res<SoundFile>())
        return "Sound";
    if (res<VectorClip>())
        return "Movie";
    return available() ? "Meta" : "null";
}

std::string IndexedResHandler::debug_referenceName() const {
    if (isEmpty())
        return "<empty>";
    if (!isKnown())
        return concat("<!", m_name, "!>");
    return m_name == m_source.dataName ? m_name : concat(m_name, "->", m_source.dataName);
}

std::string IndexedResHandler::debug_resLinkInfo() const {
    if (isEmpty())
        return " [ ResHandler <empty>: ]";
    if (!isKnown())
        return concat(" [ ResHandler <unknown>: ", debug_referenceName(), "]");
    return concat(" [ resId: ", debug_referenceName(), " ] [ refCount: ", m_listeners.size(),
                  " ][ pack: ", m_currentPack ? m_currentPack->name() : "unknown", " ]");
}

bool IndexedResHandler::debug_isPackAutoDisposed() const {
    return m_currentPack && m_currentPack->isAutoDisposed();
}

std::string IndexedResHandler::debug_buildStateReport() const {
    if (isEmpty())
        return "state: empty";
    return isKnown() ? concat("state: ", static_cast<int>(m_state)) : "state: unknown";
}

} // namespace quintfell
