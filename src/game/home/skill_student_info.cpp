#include "game/home/skill_student_info.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

namespace quintfell {

void SkillStudentInfo::selectCat(HomeCat& cat) {
    if (!m_picker.selectIfBelongs(cat))
        Logger::warning(concat("[SkillStudentInfo] failed to select cat: ", cat.debug_report()));
}

void SkillStudentInfo::updateCat(HomeCat& cat) {
    if (cat.isSkillable())
        m_picker.updateObject(cat);
    else
        removeCat(cat);
}

} // namespace quintfell
