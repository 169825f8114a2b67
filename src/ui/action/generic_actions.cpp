/*
 * Carries out the actions that a layout names, on windows, signals, sound, the host and radio
 * groups. Apart from opening a window, each action is a constant table whose function receives a
 * query and reads the keys of the description when it runs, not when the action is created. The
 * radio actions share the groups held by UIGlobalsCache, and a saved choice goes through the
 * host's player store under a key made from the group's name.
 */
#include "ui/action/generic_actions.h"

#include "core/events/named_signals.h"
#include "core/logger/logger.h"
#include "core/reports/report_handlers.h"
#include "core/reports/status_code.h"
#include "core/text/concat.h"
#include "platform/store/local_storage.h"
#include "sound/sound_system.h"
#include "ui/action/action_type.h"
#include "ui/link/serialization_context_builder.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/window/ui_dispatcher.h"

#include <optional>

namespace quintfell {

namespace {

// Windows and signals

// The window gets the context of the action's layout only if the description has a "context".
class OpenWindow final : public UIAction {
public:
    // The builder is made once with the action, but build() is called at each run, so every
    // opening gets a newly built context.
    explicit OpenWindow(const Archive& archive) : UIAction(archive) {
        if (archive.hasKey("context"))
            m_context.emplace(archive, "context");
    }

    void execute() const override {
        if (UIDispatcher* windows = UIDispatcher::instance())
            windows->openWindow(keys().getString("id"), {}, m_context ? m_context->build() : Archive());
    }

private:
    std::optional<SerializationContextBuilder> m_context;
};

// The table has no words, so "run" is called whatever the key "action" holds, even if it is
// missing and reads "none".
const ActionType<void> CloseWindow{
    .name = "action/closewindow",
    .run = [](const UIQuery& q) { q.windows().closeTopWindow(); },
};

// Builds the signal's name from a fixed part and the data of the "suffixLinks". With the signal
// "open" and the texts "shop" and "2", it dispatches "openshop2". Data that isn't a string is
// skipped, and if nothing has contributed a name, no signal is sent.
void dispatchWithSuffix(const ContextQuery& q) {
    std::string name = q.text("signal");
    const UIControlState suffix = UILink::getListState(q.keys(), "suffixLinks");
    for (const UIData& data : suffix.data())
        if (const auto* text = std::get_if<std::string>(&data))
            name += *text;
    if (!name.empty())
        q.context().signals().dispatch(name);
}

const ActionType<void, ContextQuery> DispatchSignal{
    .name = "action/signal",
    .logName = "DispatchSignal",
    .run = dispatchWithSuffix,
};

// The player's switches

const ActionType<SoundSystem*> SwitchSoundMute{
    .name = "action/switchsound",
    .subject = [](const UIQuery&) { return SoundSystem::instance(); },
    .run = [](SoundSystem& sound, const UIQuery&) { sound.switchSoundMute(); },
};

// If instance() returns null, the action does nothing and logs nothing, because the table has no
// "missing".
const ActionType<SoundSystem*> SwitchMusicMute{
    .name = "action/switchmusic",
    .subject = [](const UIQuery&) { return SoundSystem::instance(); },
    .run = [](SoundSystem& sound, const UIQuery&) { sound.switchMusicMute(); },
};

const ActionType<void, ContextQuery> ToggleFullScreen{
    .name = "action/fullscreen",
    .logName = "ToggleFullScreen",
    .run = [](const ContextQuery& q) { q.context().toggleFullScreen(); },
};

// The ways out of the error screen

void reloadIfPossible(const UIQuery& q) {
    if (q.host().canReloadGame())
        q.host().reloadGame();
    else
        Logger::warning("[ReloadGame][action not available]");
}

const ActionType<void> ReloadGame{
    .name = "action/reload",
    .run = reloadIfPossible,
};

// Chooses the way out by the status code in the cache at the time of the tap. Several codes share
// the new logon, and a value that matches no case does nothing.
void answerStatus(const UIQuery& q) {
    switch (static_cast<StatusCode>(UIGlobalsCache::instance().statusCode())) {
    case StatusCode::E_OK:
    case StatusCode::E_ERROR:
    case StatusCode::E_MAINTENANCE:
    case StatusCode::E_INVALID_TOKEN:
    case StatusCode::E_LOGON_ERROR:
    case StatusCode::E_FACEBOOK:
        return q.host().relogon();
    case StatusCode::E_NEED_UPDATE:
        return q.host().showAppStore();
    case StatusCode::E_EXCEPTION:
        return q.host().crashApp();
    }
}

const ActionType<void> ErrorAction{
    .name = "action/error",
    .run = answerStatus,
};

// Radio groups. The local store keeps a choice as a text, so that the order of the choices can change later.

RadioGroup* namedGroup(const UIQuery& q) {
    // The address of a reference is never null, so the radio tables need no "missing".
    return &UIGlobalsCache::instance().getRadioGroup(q.text("group"));
}

// Saving and loading must build the same key: the group "tabs" is stored under "radio_group/tabs".
std::string keyOfChoice(const UIQuery& q) {
    return "radio_group/" + q.text("group");
}

// Selects b if a is selected, and a in every other case. With a=1 and b=2, 1 becomes 2, while 2 or
// 5 becomes 1. A group without a choice counts as b, so its first toggle selects a.
void toggleChoice(RadioGroup& group, const UIQuery& q) {
    const int a = q.integer("a");
    const int b = q.integer("b");
    group.select(group.getValueOrElse(b) == a ? b : a);
}

// The index of the choice picks its text from "saveAs". A group without a choice asks for index
// -1. If entry() returns null, the store keeps its previous text.
void saveChoice(RadioGroup& group, const UIQuery& q) {
    if (const Value* text = entry(q.keys().getArray("saveAs"), group.getValueOrElse(-1)))
        q.host().playerInfo().set(keyOfChoice(q), text->toText());
}

// Reads the store with a default that differs from the text, so that a missing entry is never taken for a choice.
void loadChoice(RadioGroup& group, const UIQuery& q) {
    // With "loadAs" holding "easy" and "hard" and "hard" in the store, index 0 fails and index 1
    // is selected. The position in "loadAs" becomes the choice, so its order must fit the indices
    // of the group. If a text occurs twice, the first one wins.
    const Value::List& texts = q.keys().getArray("loadAs");
    for (int i = 0; i < std::ssize(texts); ++i) {
        const std::string text = texts[i].toText();
        if (q.host().playerInfo().getString(keyOfChoice(q), "not " + text) == text)
            return group.select(i);
    }
    // The default is only for a group that has no choice yet. A choice made earlier stays if the
    // store has no matching text.
    if (!group.isInitialized())
        group.select(q.integer("default"));
}

const ActionType<RadioGroup*> RadioGroupChoice{
    .name = "action/radio",
    .subject = namedGroup,
    .run = [](RadioGroup& group, const UIQuery& q) { group.select(q.integer("index")); },
};

const ActionType<RadioGroup*> RadioGroupReset{
    .name = "action/radioreset",
    .subject = namedGroup,
    .run = [](RadioGroup& group, const UIQuery&) { group.reset(); },
};

const ActionType<RadioGroup*> ToggleRadioGroup{
    .name = "action/toggleradio",
    .subject = namedGroup,
    .run = toggleChoice,
};

const ActionType<RadioGroup*> SaveRadioGroupChoice{
    .name = "action/saveradio",
    .subject = namedGroup,
    .run = saveChoice,
};

const ActionType<RadioGroup*> LoadRadioGroupChoice{
    .name = "action/loadradio",
    .subject = namedGroup,
    .run = loadChoice,
};

// Input fields, the console and analytics

void emptyInputs(const UIQuery& q) {
    for (const Value& name : q.keys().getArray("inputs"))
        UIGlobalsCache::instance().setInputTextValue(name.toText(), "");
}

const ActionType<void> ResetTextInputs{
    .name = "action/resettextinputs",
    .run = emptyInputs,
};

// The value of "action" is itself the command, since this table lists no words and sends each one
// here.
void postWordAsCommand(const UIQuery& q) {
    if (!q.host().postConsoleCommand(q.word()))
        q.warn(concat("failed to parse: ", q.word()));
}

const ActionType<void> ConsoleAction{
    .name = "action/console",
    .logName = "ConsoleCommand",
    .run = postWordAsCommand,
};

const ActionType<void> ActionReportEvent{
    .name = "action/gmaevent",
    .run = [](const UIQuery& q) { GameAnalyticsHandler::sendEvent(AnalyticsEvent::custom(q.word())); },
};

} // namespace

// A new table must be listed here too, or the factory won't know its name. The creators keep a
// pointer to their table, which is why the tables are constants at namespace scope and not local
// variables.
void registerGenericActions(TypeFactory& factory) {
    factory.add<OpenWindow>("action/openwindow");
    registerTables(factory, CloseWindow, DispatchSignal, SwitchSoundMute, SwitchMusicMute, ToggleFullScreen, ReloadGame,
                   ErrorAction, RadioGroupChoice, RadioGroupReset, ToggleRadioGroup, SaveRadioGroupChoice,
                   LoadRadioGroupChoice, ResetTextInputs, ConsoleAction, ActionReportEvent);
}

} // namespace quintfell
