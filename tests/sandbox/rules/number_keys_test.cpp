/*
 * Checks by example how `checkKeys` compares a YAML text of numbers with a pattern of allowed
 * keys, and how it words the faults that it finds.
 */
#include "core/serialization/yaml.h"
#include "sandbox/rules/number_keys.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace quintfell::rules {

static std::string faultsOf(const char* numbers) {
    try {
        // In the pattern `*` stands for any name, a key in parentheses may be absent, and `reward:
        // goods` allows only names listed under `goods`.
        checkKeys(readYaml(numbers), readYaml(R"(
            goods: {"*": {type}}
            boss: {restTime, (tags), levels: [{reward: goods}]})"));
        return "";
    } catch (const std::logic_error& error) {
        const std::string text = error.what();
        // Drops the heading up to the first colon. Without a colon, `npos + 1` is 0 and the whole
        // text is returned.
        return text.substr(text.find(':') + 1);
    }
}

TEST(NumberKeysTest, NamesWhatIsMissingAndWhatIsUnknown) {
    EXPECT_EQ(faultsOf("{goods: {fish: {type: fish}}, boss: {restTime: 5, levels: [{reward: {fish: 5}}]}}"), "");
    EXPECT_EQ(faultsOf("{goods: {fish: {typ: fish}}, boss: {restTme: 5, tags: [a], levels: [{reward: {fsh: 5}}]}}"),
              "\n  boss.levels.reward.fsh is unknown"
              "\n  boss.restTme is unknown"
              "\n  boss.restTime is missing"
              "\n  goods.fish.typ is unknown"
              "\n  goods.fish.type is missing");
}

} // namespace quintfell::rules
