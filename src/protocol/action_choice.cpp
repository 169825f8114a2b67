/*
 * Gives the values of ActionChoice their names as text, in one table that other code reaches
 * through the declaration in the header.
 */
#include "protocol/action_choice.h"

namespace quintfell {

// The twelve rows cover the values 0 to 11, each once. The strings aren't derived from the
// enumerators: a renamed enumerator keeps its old text until its row is changed, and a new value
// needs a row of its own.
const EnumNames<ActionChoice> ACTION_CHOICE_NAMES{"ActionChoice",
                                                  {
                                                      {ActionChoice::Default, "Default"},
                                                      {ActionChoice::Activate, "Activate"},
                                                      {ActionChoice::Collect, "Collect"},
                                                      {ActionChoice::SkipTimer, "SkipTimer"},
                                                      {ActionChoice::Steal, "Steal"},
                                                      {ActionChoice::Kill, "Kill"},
                                                      {ActionChoice::Cheat, "Cheat"},
                                                      {ActionChoice::BuyAndActivate, "BuyAndActivate"},
                                                      {ActionChoice::LearnSkill, "LearnSkill"},
                                                      {ActionChoice::UpgradeSkill, "UpgradeSkill"},
                                                      {ActionChoice::Upgrade, "Upgrade"},
                                                      {ActionChoice::MarkRead, "MarkRead"},
                                                  }};

} // namespace quintfell
