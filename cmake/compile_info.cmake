# Writes the source file SOURCE, which defines the package's VERSION and the compile information with the TAG.
execute_process(COMMAND git rev-parse --short HEAD OUTPUT_VARIABLE revision OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
if(NOT revision)
    set(revision ${VERSION})
endif()
string(TIMESTAMP time "%d.%m.%Y %H:%M")
file(WRITE ${SOURCE} "namespace quintfell {
extern const char* const COMPILE_INFO_TEXT = R\"(Build Time: ${time}\nRev: ${revision}\nTag: ${TAG}\n)\";
extern const char* const PACKAGE_VERSION = \"${VERSION}\";
}
")
