#pragma once

#include "resources/res_handler.h"

#include <string>
#include <variant>
#include <vector>

namespace quintfell {

class ResPack;

// What a pack or a loose file holds of a resource: a page of pixels, a text, an asset {kind, data}, or a record of a
// binary kind, packed or read already. The handle makes of it what its users get.
using RawRes = std::variant<Value, Frame, std::shared_ptr<const ResContent>>;

// The one handle of a name, with the side that the registry, the packs and the overlay of loose files see. A name that
// no index knows has one too: it can't be had, until a loose file brings it.
class IndexedResHandler final : public IResHandler {
public:
    enum State {
        STATE_INITIAL = 0, // nobody asked yet, or the content was dropped
        STATE_ERROR = 1,
        STATE_LOADED = 2,
        STATE_FETCHING = 3,
        STATE_RAW_LOAD_TRY = 5, // a loose file is on its way
    };

    // Where the data lies.
    struct Source {
        std::string dataName; // a picture on an atlas page has the page's
        std::string locale;
        std::vector<ResPack*> packs; // in order of preference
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

    // "Picture", "Sound", "Text", "Movie" for a drawing that moves, "Meta" for all else, "null" without content.
    std::string_view getTypeString() const;

    const std::string& name() const { return m_name; }

    // False for a name that nothing has brought yet.
    bool isKnown() const { return !m_source.dataName.empty(); }
    bool isReferenced() const { return !m_listeners.empty(); }
    const Source& source() const { return m_source; }
    const std::vector<ResPack*>& packs() const { return m_source.packs; }

    // The pack that the content came from, or will come from.
    const ResPack* currentPack() const { return m_currentPack; }

    void setSource(Source source, Value desc = {});

    // Takes the content from a pack that has loaded already. Calls no listener.
    void checkIfLoaded();

    // The pack that the handle waited for has loaded or failed. Calls no listener.
    void onFetchComplete(const ResPack& pack);

    // The pack gives up what it holds. The next listener brings it back.
    void clearIfInPack(const ResPack& pack);

    // No pack would bring other content later.
    bool takesLooseFiles() const { return available() || m_isLoose || packs().empty(); }
    void setRawLoadTry();
    void setStateError() { m_state = STATE_ERROR; }
    void setStateLoaded() { m_state = STATE_LOADED; }
    void setDesc(Value desc) { m_desc = std::move(desc); }

    // A resource that is nothing but its description.
    void setDescAsRes(Value desc);
    void setRes(const RawRes& res);
    void fireUpdateEvent() { m_listeners.call(); }

private:
    using Content = std::variant<std::monostate, Frame, std::string, std::shared_ptr<const ResContent>>;

    bool isEmpty() const { return m_name.empty() && isKnown(); } // the handle of no name at all

    // No pack holds it for the player's locales.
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
