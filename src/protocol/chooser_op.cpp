/*
 * Pairs the three values of ChooserOp with their names as text; a value added to the enum needs a
 * row here too.
 */
#include "protocol/chooser_op.h"

namespace quintfell {

const EnumNames<ChooserOp> CHOOSER_OP_NAMES{"ChooserOp",
                                            {
                                                {ChooserOp::Absolute, "Absolute"},
                                                {ChooserOp::ByTarget, "ByTarget"},
                                                {ChooserOp::ByLinkedType, "ByLinkedType"},
                                            }};

} // namespace quintfell
