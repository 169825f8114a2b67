#include "core/lifetime/ref.h"

#include <cstdio>
#include <cstdlib>

namespace quintfell {

void stopAtEmptyRef() {
    std::fputs("[Ref] An empty reference was used: its object has ended, or it never had one.\n", stderr);
    std::abort();
}

} // namespace quintfell
