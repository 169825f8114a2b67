/*
 * Gives controls their values and votes from the keys of the link's description and from shared
 * objects such as the sound system and the radio groups. Apart from UILinkError, the types are
 * tables of functions without state: in a pass, the function of the chosen word reads its keys
 * through the query, then pushes a value or votes. Where a table has a "watch", it runs once, when
 * the link is made. registerDataLinks makes the types known to the factory.
 */
#include "core/reports/status_code.h"
#include "core/text/concat.h"
#include "resources/res_pack_manager.h"
#include "sound/sound_system.h"
#include "ui/link/generic_links.h"
#include "ui/link/link_type.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/window/ui_dispatcher.h"

namespace quintfell {

namespace {

// Constants. In the row of a list their values come from the row's context.

void pushConstant(UIQuery& q) {
    // The first key found wins, so a description with both "string" and "int" gives the string.
    if (q.keys().hasKey("string"))
        q.push(q.text("string"));
    else if (q.keys().hasKey("int"))
        q.push(q.integer("int"));
    else if (q.keys().hasKey("number"))
        q.push(q.number("number"));
    else
        q.push(Value(Value::List())); // controls ignore a list, but would take an empty map for a new look
}

const LinkType<void> UILinkValue{
    .name = "link/value",
    .answer = pushConstant,
};

void pushElement(UIQuery& q) {
    if (const Value* element = entry(q.keys().getArray("values"), q.integer("index")))
        q.push(*element);
}

const LinkType<void> UILinkArray{
    .name = "link/array",
    .answer = pushElement,
};

// There is no word for "greater": swap the operands and use "less". With operands 2 and 3, "less"
// votes true and "eq" votes false. Equality is exact, without a tolerance, and an unknown
// operation votes false.
const LinkType<void> UILinkCompare{
    .name = "link/compare",
    .wordKey = "operation",
    .words{
        {"less", [](UIQuery& q) { q.vote(q.number("operand1") < q.number("operand2")); }},
        {"eq", [](UIQuery& q) { q.vote(q.number("operand1") == q.number("operand2")); }},
    },
    .answer = [](UIQuery& q) { q.vote(false); },
};

const LinkType<void> UILinkIf{
    .name = "link/if",
    .answer = [](UIQuery& q) { q.vote(q.boolean("value")); },
};

// Always true, because lists are scrolled by dragging on every device.
const LinkType<void> UILinkTouchScroll{
    .name = "link/touchscroll",
    .answer = [](UIQuery& q) { q.vote(true); },
};

void pushErrorText(const Archive& content, UIQuery& q) {
    // The word is also the key of the text, which lets one function serve "title", "desc" and
    // "image".
    q.push(content.getString(q.word()));
}

void pushErrorButton(const Archive& content, UIQuery& q) {
    q.push(ResPackManager::getHandler(content.getString("button")).asText());
}

const std::vector<UIWord<const Archive*, UIQuery>> ERROR_WORDS{
    {"title", pushErrorText},
    {"desc", pushErrorText},
    {"image", pushErrorText},
    {"button", pushErrorButton},
};

// The texts of the error screen for its status code.
class UILinkError {
public:
    explicit UILinkError(UIQuery& q)
        : m_run(findWord(ERROR_WORDS, q.word(), nullptr)),
          m_conf(ResPackManager::getHandler(UIOptions::ERROR_CONTENT).asArchive()) {}

    // Reads the status code again in every pass, while the word's function and the content were
    // looked up once in the constructor. The link watches no signal, so a new code alone doesn't
    // request an update.
    void answer(UIQuery& q) const {
        const int code = UIGlobalsCache::instance().statusCode();
        const std::string name = getName(static_cast<StatusCode>(code));
        if (m_conf.hasKey(name))
            m_run(m_conf.getDesc(name), q);
        else
            q.warn(concat("unexpected error: code=", code, " name=", name));
    }

private:
    UIWord<const Archive*, UIQuery>::Run m_run;
    Archive m_conf;
};

// The features that the web service offers.

void voteByAction(UIQuery& q, bool isAvailable) {
    const std::string action = q.text("action", "show");
    // At most one flag is true, for example {false, true, false, false} for "hide"; an unknown
    // action sets none. The flags are passed by position, so their order matters.
    q.vote({action == "show", action == "hide", action == "enable", action == "disable"}, isAvailable);
}

const LinkType<void> UILinkEnvironmentCaps{
    .name = "link/environmentcaps",
    .logName = "UILinkEnvironmentCaps",
    .wordKey = "feature",
    .words{
        {"socialRequests", [](UIQuery& q) { voteByAction(q, q.host().canSendSocialRequests()); }},
        {"share", [](UIQuery& q) { voteByAction(q, q.host().canShare()); }},
        {"remap", [](UIQuery& q) { voteByAction(q, q.host().canRemap()); }},
    },
};

// The player's switches. They count as off if there is no sound system or no game.

template <class Holder>
bool isOn(const Holder* holder, bool (Holder::*option)() const) {
    return holder && (holder->*option)();
}

bool isOnInGame(bool (UIContext::*option)() const) {
    return isOn(UIDispatcher::currentContext(), option);
}

bool isSoundMuted() {
    return isOn(SoundSystem::instance(), &SoundSystem::soundMute);
}

bool isMusicMuted() {
    return isOn(SoundSystem::instance(), &SoundSystem::musicMute);
}

// Runs once for each link, whatever its option is. A window manager or sound system that appears
// later isn't observed by links that already exist.
void watchOptions(UIQuery& q) {
    if (UIDispatcher* windows = UIDispatcher::instance())
        q.watch(windows->fullScreenSignal());
    if (SoundSystem* sound = SoundSystem::instance())
        q.watch(sound->changeSignal());
}

void showOption(UIQuery& q, bool on) {
    // An empty look isn't pushed, so a description may give a look for just one of the two states.
    if (const std::string look = q.text(on ? "reson" : "resoff"); !look.empty())
        q.push(look);
    q.vote({.showIfTrue = q.boolean("showIfEnable"), .hideIfTrue = q.boolean("hideIfEnable")}, on);
}

// The mute words are on while something is muted, so "anysound" is on if the sound, the music or
// both are muted. "logout" is on in every state, and a word outside the table counts as off.
const LinkType<void> UILinkGameOption{
    .name = "link/gameoption",
    .wordKey = "option",
    .watch = watchOptions,
    .words{
        {"anysound", [](UIQuery& q) { showOption(q, isSoundMuted() || isMusicMuted()); }},
        {"soundmute", [](UIQuery& q) { showOption(q, isSoundMuted()); }},
        {"musicmute", [](UIQuery& q) { showOption(q, isMusicMuted()); }},
        {"fullscreen", [](UIQuery& q) { showOption(q, isOnInGame(&UIContext::fullScreen)); }},
        {"cheats", [](UIQuery& q) { showOption(q, isOnInGame(&UIContext::cheatsAllowed)); }},
        {"logout", [](UIQuery& q) { showOption(q, true); }},
    },
    .answer = [](UIQuery& q) { showOption(q, false); },
};

// Radio groups, for example for tabs.

RadioGroup& linkedGroup(const UIQuery& q) {
    return UIGlobalsCache::instance().getRadioGroup(q.text("group"));
}

const LinkType<void> UILinkRadioGroup{
    .name = "link/radio",
    .logName = "UILinkRadioGroup",
    .watch = [](UIQuery& q) { q.watch(linkedGroup(q).changed()); },
    .words{
        {"isSelected", [](UIQuery& q) { q.voteWithVariant(linkedGroup(q).isActive(q.integer("index"))); }},
        {"isAnySelected", [](UIQuery& q) { q.voteWithVariant(linkedGroup(q).isInitialized()); }},
    },
};

} // namespace

void registerDataLinks(TypeFactory& factory) {
    // The factory functions of the LinkType tables keep a pointer to their table, so the tables
    // must be constants that outlive this call. LinkClass copies what its function needs, so a
    // temporary is enough for UILinkError.
    registerTables(factory, UILinkValue, UILinkArray, UILinkCompare, UILinkIf, UILinkTouchScroll, UILinkEnvironmentCaps,
                   UILinkGameOption, UILinkRadioGroup,
                   LinkClass<UILinkError>{"link/error", "UILinkError", "parameter", wordsOf(ERROR_WORDS)});
}

} // namespace quintfell
