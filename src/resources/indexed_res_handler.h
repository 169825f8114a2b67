#pragma once

#include "resources/res_handler.h"

#include <string>
#include <variant>
#include <vector>

namespace quintfell {

class ResPack;

// The data of a resource in a pack or a loose file: a page of pixels, a text, an asset {kind, data}, or a binary
// record, which may have been read already. The handle converts it to the content for its users.
using RawRes = std::variant<Value, Frame, std::shared_ptr<const ResContent>>;

// The handle of a resource, with the functions for the registry, the packs and the loose files. An unknown name has a
// handle too. It isn't available until a later index or a loose file contains the name.
class IndexedResHandler final : public IResHandler {
public:
    enum State {
        STATE_INITIAL = 0, // not requested yet, or the content was dropped
        STATE_ERROR = 1,
        STATE_LOADED = 2,
        STATE_FETCHING = 3,
        STATE_RAW_LOAD_TRY = 5, // a loose file is being loaded
    };

    // The place of the data.
    struct Source {
        std::string dataName; // for a picture on an atlas page, the name of the page
        std::string locale;
        std::vector<ResPack*> packs; // in the order of preference
    };

    explicit IndexedResHandler(std::string name) : m_name(std::move(name)) {}

    void acquire(Subscription& held, Listener listener, bool skipFirstCall = false) override;
    bool available() const override { return m_state == STATE_LOADED; }
    bool valid() const override { return m_state != STATE_ERROR && !hasNoSource(); }
    const Frame* frame() const override { return std::get_if<Frame>(&m_content); }
    std::shared_ptr<const ResContent> content() const override;
    bool isText() const override { return std::holds_alternative<std::string>(m_content); }
    std::string asText() const override;
    const Value& desc() const override { return m_desc; }
    Archive asArchive(const Archive& context = {}) const override { return Archive(m_desc, context); }
    std::string debug_referenceName() const override;
    std::string debug_buildStateReport() const override;
    std::string debug_resLinkInfo() const override;
    bool debug_isReferenced() const override { return isReferenced(); }
    bool debug_isPackAutoDisposed() const override;

    // Returns "Picture", "Sound", "Text", "Movie" for a vector drawing, "Meta" for other content, or "null" for none.
    std::string_view getTypeString() const;

    const std::string& name() const { return m_name; }

    // False if neither an index nor a loose file contains the name.
    bool isKnown() const { return !m_source.dataName.empty(); }
    bool isReferenced() const { return !m_listeners.empty(); }
    const Source& source() const { return m_source; }
    const std::vector<ResPack*>& packs() const { return m_source.packs; }

    // The pack from which the content was or will be taken.
    const ResPack* currentPack() const { return m_currentPack; }

    void setSource(Source source, Value desc = {});

    // Takes the content if its pack has loaded already. Doesn't call any listener.
    void checkIfLoaded();

    // Called when a pack of the resource has loaded or failed. Doesn't call any listener.
    void onFetchComplete(const ResPack& pack);

    // Drops the content if it came from this pack. It is loaded again for the next listener.
    void clearIfInPack(const ResPack& pack);

    // True if a loose file may replace the content now, because no pack would replace it later.
    bool takesLooseFiles() const { return available() || m_isLoose || packs().empty(); }
    void setRawLoadTry();
    void setStateError() { m_state = STATE_ERROR; }
    void setStateLoaded() { m_state = STATE_LOADED; }
    void setDesc(Value desc) { m_desc = std::move(desc); }

    // Sets the content of a resource that consists only of its description.
    void setDescAsRes(Value desc);
    void setRes(const RawRes& res);
    void fireUpdateEvent() { m_listeners.call(); }

private:
    using Content = std::variant<std::monostate, Frame, std::string, std::shared_ptr<const ResContent>>;

    bool isEmpty() const { return m_name.empty() && isKnown(); } // true for the handle of the empty name

    // True if the content must still be loaded, but no pack contains it for the player's locales.
    bool hasNoSource() const { return m_state == STATE_INITIAL && packs().empty(); }
    void fetch();
    void takeFrom(const ResPack& pack);
    Content typed(const Value& value) const;

    std::string m_name;
    Source m_source;
    Value m_desc;
    State m_state = STATE_ERROR;
    bool m_isLoose = false;
    const ResPack* m_currentPack = nullptr;
    Content m_content;
    Callbacks<> m_listeners;
};

} // namespace quintfell
