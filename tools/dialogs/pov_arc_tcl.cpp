// The older archiver. It is not available, and says so by archiving nothing.
extern "C" bool arc_drl_archive(void*) {
    return false;
}
