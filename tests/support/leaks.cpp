// Ignores memory that these libraries keep until the program ends.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig\n"
           "leak:libgallium\n" // the graphics driver
           "leak:libEGL_mesa\n"
           "leak:libdbus-1\n"; // after it has looked for a desktop's session in vain
}

// Switches off a guess of the address checker: where libraries that are loaded late keep their thread-local data. It is
// sometimes wrong, and then the search for leaks crashes after all tests have passed. Faults end the process through
// abort(), so that the watchdog of the long stories notices them.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0:abort_on_error=1";
}
