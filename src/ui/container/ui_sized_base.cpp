#include "ui/container/ui_sized_base.h"

#include "ui/state/ui_globals_cache.h"

namespace quintfell {

UISizedBase::UISizedBase(const Archive& archive)
    : UILeafBase(archive, 0xFFFF00), cfg_extra{archive.getNumber("dw"), archive.getNumber("dh")} {}

void UISizedBase::followNamedSize(std::string name) {
    if (name.empty())
        return;
    IObservable& changed = UIGlobalsCache::instance().namedSizes().changed(name);
    const auto takeSize = [this, name = std::move(name)] {
        const UINamedSizes& sizes = UIGlobalsCache::instance().namedSizes();
        if (!sizes.have(name))
            return;
        const Size size = sizes.get(name);
        resize(enlarged(size.width, size.height));
    };
    m_sizeChanged = changed.addObserver(takeSize);
    takeSize();
}

void UISizedBase::close() {
    UILeafBase::close();
    m_sizeChanged.end();
}

} // namespace quintfell
