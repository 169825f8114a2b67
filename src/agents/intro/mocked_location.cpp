/*
 * Turns a script into a list of commands up front and queues that list on one executor, so the
 * lambdas collected in the Plan run long after playScript() has returned. The steps share m_items,
 * the made-up items by name, and m_awaited, the single action that the script is waiting for. Item
 * changes are gathered in a ModelUpdateInfo and reach the world in one call. A wait step stores
 * its finish function in m_awaited, and the sequence moves on when handleAction() has matched an
 * action to it and calls that function.
 */
#include "agents/intro/mocked_location.h"

#include "core/events/events_queue.h"
#include "core/logger/logger.h"
#include "core/scripts/commands.h"
#include "core/text/concat.h"
#include "protocol/MsgItems.pb.h"
#include "resources/res_pack_manager.h"
#include "servermodel/action_args.h"
#include "servermodel/server_model.h"
#include "world/movie/movie_screen.h"
#include "world/raid/raid_field.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

struct MockedLocation::Plan {
    void add(std::function<void()> step, std::string details) {
        steps.push_back(std::make_shared<CmdCustom>(std::move(step), std::move(details)));
    }

    // Returns false if the callback has been planned already.
    bool addCallback() {
        // The exchange below leaves the member empty, so a second call ends here. A null callback
        // passed to playScript() ends here too.
        if (!callback)
            return false;
        add(std::exchange(callback, nullptr), "callback");
        return true;
    }

    std::function<void()> callback;
    // The screen that will be open at this point of the plan, not the one open now. "none" means
    // that there is nothing to leave.
    std::string screen = "none";
    Commands steps;
};

static std::optional<View::Screen> scriptedScreen(const std::string& name, std::string_view operation) {
    using enum View::Screen;
    for (const auto& [word, screen] : {std::pair{"boss", BOSS}, {"raid", RAID}, {"movie", MOVIE}})
        if (name == word)
            return screen;
    Logger::warning(concat("[MockedLocation][", operation, "] unexpected screen: ", name));
    return std::nullopt;
}

MockedLocation::MockedLocation(World& world, ServerModel& model)
    : m_world(world), m_model(model), m_mockers(world, *this) {}

// The steps

void MockedLocation::playScript(std::string_view resourceId, std::function<void()> callback) {
    // Empty after close(), which can't be undone, so later scripts are ignored.
    if (!m_executor)
        return;
    const IResHandler& script = ResPackManager::getHandler(resourceId);
    if (!script.available())
        return Logger::warning(concat("[MockedLocation] script is not available: ", resourceId));

    Plan plan{std::move(callback)};
    // Must come before the script's own steps and be undone by the last model step, or the home
    // and the made-up items would be in the world together.
    plan.add([this] { m_model.detach(); }, "detach");
    for (const Archive& command : script.asArchive().getDescs("commands"))
        addSteps(command, plan);
    // Leaves whatever screen the script ended on. It adds no step if the script opened none.
    changeScreen("none", plan);
    plan.add([this] { removeItems(); }, "clean up");
    plan.add([this] { m_model.reattach(); }, "reattach");
    // Adds nothing if an "invokeCallback" command has already taken the callback.
    plan.addCallback();
    m_executor->addCommand(std::make_shared<CmdSequential>(std::move(plan.steps)));
}

// One command may hold several keys. Their steps follow the order of the checks here, not the
// order in the script: a command with both "itemList" and "waitForAction" makes its items first,
// so the awaited target can be one of them.
void MockedLocation::addSteps(const Archive& command, Plan& plan) {
    if (command.hasKey("screen")) {
        const std::string name = command.getString("screen");
        // An unknown name adds no step for entering, but the old screen is still left below.
        if (const auto screen = scriptedScreen(name, "addEnterScreen"))
            plan.add([this, screen] { m_world.view().enter(*screen); }, "enter " + name);
        changeScreen(name, plan);
    }
    // Called while planning; only the returned command waits for its turn in the sequence.
    if (command.hasKey("playMovie"))
        plan.steps.push_back(m_world.view().movie().play(command.getString("playMovie")));
    if (command.hasKey("itemList"))
        plan.add([this, entry = command.getDesc("itemList")] { applyItemList(entry); }, "item list");
    if (command.hasKey("waitForAction")) {
        // The entry is captured by value because the step runs after this call has returned. The
        // step only stores what handleAction() needs.
        const auto wait = [this, entry = command.getDesc("waitForAction")](Finish finish) {
            m_awaited = {entry, std::move(finish)};
        };
        plan.steps.push_back(std::make_shared<CmdCustomScript>(wait, "wait for action"));
    }
    if (command.hasKey("invokeCallback") && !plan.addCallback())
        Logger::warning("[MockedLocation] callback invocation dup");
}

// Leaves the old screen only after the new one was entered, so that the home never shows in between.
void MockedLocation::changeScreen(const std::string& name, Plan& plan) {
    // For a script that goes to "raid" and then to "movie", the plan is: enter raid, enter movie,
    // leave raid, and at the end leave movie.
    const std::string before = std::exchange(plan.screen, name);
    if (before == "none")
        return;
    if (const auto screen = scriptedScreen(before, "addLeaveScreen"))
        plan.add([this, screen] { m_world.view().leave(*screen); }, "leave " + before);
}

// The items

void MockedLocation::applyItemList(const Archive& entry) {
    // The numbers in these notifications mean something only to m_notifications, so the update
    // carries the handler that is bound to it.
    ModelUpdateInfo update{.notificationHandler = m_notificationHandler};
    updateItems(entry, update);
    // Each callback looks into m_items when it runs, not now, so it also finds the items that this
    // same entry has just made.
    for (const Archive& told : entry.getDescs("notifications"))
        update.notifications.push_back(
            m_notifications.buildNotify([this, told] { showMockedNotification(told, m_items, m_world); }));
    m_world.applyModelUpdate(update);
}

void MockedLocation::updateItems(const Archive& entry, ModelUpdateInfo& update) {
    for (const Archive& item : entry.getDescs("update")) {
        if (const std::string name = item.getString("name"); !name.empty())
            updateItem(name, item, update);
        else
            Logger::warning("[MockedLocation] no item name specified for update");
    }
}

void MockedLocation::updateItem(const std::string& name, const Archive& entry, ModelUpdateInfo& update) {
    // Keeps the precondition of create() and update(). An entry without a kind changes nothing and
    // isn't logged.
    if (!ItemMockers::namesAKind(entry))
        return;
    if (const auto known = m_items.find(name); known != m_items.end()) {
        m_mockers.update(known->second, entry);
        update.updatedAgents.push_back(known->second.agent);
    } else {
        // Ids count down from -1, so the first item gets -1 and the second -2. They never reach 0,
        // which handleAction() uses for a missing receiver. The counter isn't reset between
        // scripts.
        m_items[name] = m_mockers.create(m_nextItemId--, entry);
        update.newAgents.push_back(m_items[name].agent);
    }
}

// The name found here is already in m_items, so this only updates and never creates. An unknown id
// changes nothing.
void MockedLocation::updateItemById(std::int32_t id, const Archive& entry, ModelUpdateInfo& update) {
    for (const auto& [name, item] : m_items)
        if (item.record->id() == id)
            return updateItem(name, entry, update);
}

void MockedLocation::removeItems() {
    ModelUpdateInfo update;
    // The map is emptied at once, so a later script that uses the same names gets new items
    // instead of updating deleted ones.
    for (const auto& [name, item] : std::exchange(m_items, {}))
        update.deletedAgents.push_back(item.agent);
    m_world.applyModelUpdate(update);
}

// The player's actions

// Answers later, because a server's answer never comes within the call either.
void MockedLocation::applyAction(const ActionArgs& args) {
    // The arguments are copied because the caller's reference may be gone by the time the event
    // runs.
    EventsQueue::instance().callLater(whileAlive(*this, [this, args] { handleAction(args); }));
}

void MockedLocation::handleAction(const ActionArgs& action) {
    // close() may have been called between the action and this event.
    if (!m_executor)
        return;
    if (!isAwaited(action)) // otherwise a theft or an attack would wait for its outcome forever
        return m_world.view().raidField().cancelWaitingActions();

    // Cleared before finish() is called, because finishing may start the next step, and that may
    // already wait for another action. Clearing afterwards would lose it.
    const auto [entry, finish] = *std::exchange(m_awaited, std::nullopt);
    ModelUpdateInfo update;
    updateItemById(action.receiverId.value_or(0), entry.getDesc("forReceiver"), update);
    for (const std::int32_t id : action.args)
        updateItemById(id, entry.getDesc("forArgs"), update);
    // Puts the action's own number into the entry, so the values in its "update" list can depend
    // on it.
    updateItems(entry.with("^arg1", action.arg1.value_or(0)), update);
    m_world.applyModelUpdate(update);
    // Comes after the update, so the next step finds the world with the outcome already applied.
    finish();
}

// Logs the reason when it returns false.
bool MockedLocation::isAwaited(const ActionArgs& action) const {
    const auto refuse = [](std::string_view why) {
        Logger::warning(concat("[MockedLocation] ", why));
        return false;
    };
    if (!m_awaited)
        return refuse("no action desc found");
    // The script knows its target by name, the action by id, so the name is resolved through
    // m_items at the time of the action.
    const std::string name = m_awaited->entry.getString("target");
    const auto target = m_items.find(name);
    if (target == m_items.end())
        return refuse("target not found: " + name);
    return target->second.record->id() == action.itemId || refuse("unexpected action target");
}

} // namespace quintfell
