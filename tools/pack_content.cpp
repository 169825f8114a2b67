// The packer, which converts the content to the files that the game reads. A step of every build.

#include "tools/packer/packer.h"

#include <cstdio>
#include <exception>

int main(int count, char** arguments) {
    if (count != 4) {
        std::fputs("pack_content CONTENT CLIENT WORK: reads the content folder, writes the game's files to CLIENT, and "
                   "keeps in WORK what the next run can use\n",
                   stderr);
        return 2;
    }
    try {
        quintfell::Packer(arguments[1], arguments[2], arguments[3]).run();
        return 0;
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "%s\n", fault.what());
        return 1;
    }
}
