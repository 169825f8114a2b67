#pragma once

#include "servermodel/agent.h"
#include "world/field/field_base.h"
#include "world/field/widget_base.h"

#include <concepts>
#include <functional>
#include <memory>

namespace quintfell {

class World;

// Makes the typed item of an agent. A type that is constructed from its item alone needs no function; for any other
// type a row without "make" doesn't compile.
template <class Typed>
class Maker {
public:
    template <std::constructible_from<ItemPtr> Made = Typed>
    Maker() : m_make([](ItemPtr item, World&) { return std::make_shared<Made>(std::move(item)); }) {}

    template <std::invocable<ItemPtr, World&> Make>
    Maker(Make make) : m_make(std::move(make)) {}

    std::shared_ptr<Typed> operator()(ItemPtr item, World& world) const { return m_make(std::move(item), world); }

private:
    std::function<std::shared_ptr<Typed>(ItemPtr, World&)> m_make;
};

// What the items of one class do to the world. Every step is optional.
template <class Typed>
struct AgentType {
    using Step = std::function<void(Typed&, World&)>;

    Maker<Typed> make;

    // Makes the item's widget. It is added to the field before the "add" step, and is updated and removed after the
    // steps with these names.
    std::function<std::unique_ptr<WidgetBase>(Typed&, World&)> widget;

    Step add;
    Step update;
    Step remove;
};

// For AgentType::widget: constructs the class from the typed item and the world.
template <class Widget>
constexpr auto widgetOfClass = [](auto& typed, World& world) { return std::make_unique<Widget>(typed, world); };

// The agent of one item. It carries out the steps of its AgentType. The world must outlive the agent.
template <class Typed>
class ItemAgent final : public IAgent {
public:
    ItemAgent(std::shared_ptr<const AgentType<Typed>> type, ItemPtr item, World& world)
        : m_type(std::move(type)), m_world(world), m_typed(m_type->make(std::move(item), world)) {}

    Typed& typed() const { return *m_typed; }
    const Item& item() const override { return m_typed->item(); }
    std::string debug_report() const override { return m_typed->debug_report(); }

    void addToWorld() override {
        if (m_type->widget) {
            std::unique_ptr<WidgetBase> widget = m_type->widget(*m_typed, m_world);
            m_widget = widget.get();
            m_widget->field().addWidget(std::move(widget));
        }
        take(m_type->add);
    }

    void updateWorld() override {
        m_typed->acknowledgeUpdate();
        take(m_type->update);
        if (m_widget)
            m_widget->update();
    }

    void removeFromWorld() override {
        take(m_type->remove);
        if (m_widget)
            m_widget->field().removeAndDisposeWidget(*m_widget);
    }

private:
    void take(const typename AgentType<Typed>::Step& step) {
        if (step)
            step(*m_typed, m_world);
    }

    std::shared_ptr<const AgentType<Typed>> m_type;
    World& m_world;
    std::shared_ptr<Typed> m_typed;
    Ref<WidgetBase> m_widget;
};

} // namespace quintfell
