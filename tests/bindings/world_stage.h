#pragma once

#include "bindings/game_types.h"
#include "game/home/home_globals.h"
#include "protocol/MsgConfig.pb.h"
#include "servermodel/config/gamec.h"
#include "servermodel/users/user_dispatcher.h"
#include "tests/support/link_answers.h"
#include "tests/support/offline_environment.h"
#include "tests/support/test_items.h"
#include "tests/support/ui_stage.h"
#include "world/world.h"

namespace quintfell {

// A real world without agents or content, for testing links and actions. The test adds the items. The packed types 1
// and 2 have the styles "goods1" and "goods2".
class WorldStage : public UIStage, private IWorldOwner {
protected:
    using Lines = std::vector<std::string>;

    // Pairs of a link's keys, without its type, and its expected answer.
    using Answers = std::initializer_list<std::pair<const char*, const char*>>;

    explicit WorldStage(UIHost host = {}, const ValueMap& options = {}) : UIStage(std::move(host)), offline(options) {
        [[maybe_unused]] static const bool once = (registerGameTypes(TypeFactory::instance()), true);
        windows.reset();
        windows = std::make_unique<UIDispatcher>(world, stage, STAGE);
        configure("{}");
        log.take();
        sent.take();
    }

    ~WorldStage() override {
        world.close();
        windows->close();
    }

    void configure(std::string_view yaml) {
        const auto config = testMessage<MsgConfig::SharedConfig>(yaml);
        for (const int type : {1, 2}) {
            const std::string style = concat("goods", type);
            describe(style, concat("{name: name", type, ", description: about", type, ", icon40: small", type,
                                   ", icon56: icon", type, ", icon80: large", type, ", anchor: anchor", type,
                                   ", priority: ", type, "}"));
            auto& entry = *config->add_style_map();
            entry.set_packed_type(type);
            entry.set_style(style);
        }
        world.gamec().applySharedConfig(*config);
        home.applySharedConfig(*config);
    }

    // Checks the answers of links of this type. All have the key "showIfTrue", so they answer "show" for true and
    // "hide" for false.
    static void expectAnswers(std::string_view type, Answers answers) {
        for (const auto& [keys, answer] : answers)
            EXPECT_EQ(LinkAnswers(concat("{type: ", type, ", showIfTrue: true, ", keys, "}")).ask(), answer) << keys;
    }

    // Runs the actions. Returns the warnings and errors, and then the messages to the server.
    Lines run(std::string_view actions) {
        UIAction::executeActions(UIAction::createList(Archive(readYaml(concat("all: [", actions, "]"))), "all"));
        Lines lines = complaints();
        for (const std::string& message : sent.take())
            lines.push_back(message.substr(0, message.find(" debug_value")));
        return lines;
    }

    SentMessages sent;
    TestHome items;
    OfflineEnvironment offline; // without a web service, unless the options name one
    UserDispatcher users{7, {}, [](const Value::Bytes&) {}};
    World world{stage, STAGE, users, *this};
    HomeGlobals& home = world.homeGlobals();

private:
    Environment& environment() override { return offline.environment; }
    bool cheatsAllowed() const override { return false; }
    bool hasRaid() const override { return false; }
    void leaveRaid(RaidCloseReason) override {}
};

} // namespace quintfell
