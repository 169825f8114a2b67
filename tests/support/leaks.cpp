// Memory that libraries of the device keep until the program ends is no leak of ours.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libfontconfig\n";
}

// The checks guess where libraries that are loaded late keep their data of a thread. Now and then they guess wrong, and
// the search for leaks crashes after all tests have passed. A fault ends the process through abort(), which the
// watchdog of the long stories hears.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0:abort_on_error=1";
}
