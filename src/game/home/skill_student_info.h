#pragma once

#include "core/collection/object_picker.h"
#include "servermodel/home/home_cat.h"

namespace quintfell {

// The cats that can learn skills, and the one that the skills window shows.
class SkillStudentInfo {
public:
    IObservable& changed() { return m_picker.changed(); }

    HomeCat* catOrNull() const { return m_picker.currentOrNull(); }
    int indexOfCat() const { return m_picker.indexOfCurrent(); }
    int catsNum() const { return m_picker.length(); }
    SwitchDirection lastSwitchDir() const { return m_picker.lastSwitchDir(); }

    void selectCat(HomeCat& cat);
    void selectNext() { m_picker.selectNextCyclic(); }
    void selectPrev() { m_picker.selectPrevCyclic(); }

private:
    friend class HomeGlobals;

    void updateCat(HomeCat& cat);
    void removeCat(HomeCat& cat) { m_picker.removeObject(cat); }

    ObjectPicker<HomeCat> m_picker;
};

} // namespace quintfell
