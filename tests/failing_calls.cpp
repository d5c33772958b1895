/*
 * Makes chosen file calls fail on demand, so that a test can see how a program copes with a full
 * or broken disk. Once preloaded, the wrappers take the place of the C library's functions, ask
 * fails() and then either report a failure or hand the call to the real function. The Tcl command
 * arms and disarms them through a few shared variables, with reason as the switch: 0 means that no
 * call fails.
 */
#include <atomic>
#include <cerrno>
#include <climits>
#include <cstdio>
#include <cstdlib>
#include <dirent.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <string>
#include <sys/sendfile.h>
#include <sys/stat.h>
#include <sys/uio.h>
#include <tcl.h>
#include <unistd.h>

// A program that preloads this library meets a disk that fails, as its script says:
//   load $env(LD_PRELOAD) Failing
//   fail_call NUMBER full|broken    the call of that number from now on below the current directory or
//                                   the home finds no room, and so do all later ones, or fails once
//   fail_call 0                     no call fails; the result says whether one did

namespace {

enum KIND { READS, WRITES };

// Atomic, as the wrapped calls may come from several threads.
std::atomic<int> calls_left = 0, reason = 0;
std::atomic<bool> has_failed = false;
std::string folders[2];

// A relative path counts as below the folders without a look at the current directory; a null path
// doesn't count.
bool is_below_folders(const char* path) {
    if (path && *path != '/') return true;
    for (const std::string& folder : folders)
        if (path && std::string_view(path).starts_with(folder)) return true;
    return false;
}

// The checks come before the countdown, so that reads on a full disk and paths elsewhere use up no
// number. With 2, the first call leaves 1 and passes, the second leaves 0 and fails; the third
// leaves -1, which fails for ENOSPC but passes for EIO.
bool fails(KIND kind, const char* path) {
    if (reason == 0 || (reason == ENOSPC && kind == READS) || !is_below_folders(path)) return false;
    const int left = --calls_left;
    if (left > 0 || (left < 0 && reason != ENOSPC)) return false;
    has_failed = true;
    errno = reason;
    return true;
}

// Finds the path behind a descriptor. Links of pipes and sockets don't begin with a slash and are
// left out here, or the other overload would take them for relative paths. readlink() writes no
// terminator, hence the zeroed array and the byte held back.
bool fails(KIND kind, int file) {
    if (reason == 0) return false;
    char path[PATH_MAX] = "";
    const std::string link = "/proc/self/fd/" + std::to_string(file);
    return ::readlink(link.c_str(), path, sizeof path - 1) > 0 && *path == '/' && fails(kind, path);
}

// Without O_CREAT an open makes no new file, so a full disk doesn't stop it, even if it is for
// writing.
KIND get_kind(int flags) {
    return (flags & O_CREAT) ? WRITES : READS;
}
KIND get_kind(const char* mode) {
    return *mode == 'r' ? READS : WRITES;
}

int fail_call(ClientData, Tcl_Interp* interp, int count, Tcl_Obj* const words[]) {
    int number = 0;
    if (count < 2 || Tcl_GetIntFromObj(interp, words[1], &number) != TCL_OK) return TCL_ERROR;
    // Switched off before folders and calls_left change, and on again as the last step, so that a
    // wrapper which sees 0 leaves before it reads them.
    reason = 0;
    Tcl_SetObjResult(interp, Tcl_NewBooleanObj(has_failed.exchange(false)));
    if (number == 0) return TCL_OK;
    char directory[PATH_MAX];
    folders[0] = ::getcwd(directory, sizeof directory);
    folders[1] = std::getenv("HOME");
    calls_left = number;
    reason = std::string(Tcl_GetString(words[2])) == "full" ? ENOSPC : EIO;
    return TCL_OK;
}

} // namespace

#define REAL(name) reinterpret_cast<decltype(&::name)>(::dlsym(RTLD_NEXT, #name))

// A call with its name, what it takes, how it is passed on, and what tells its failure.
#define CALL(result, name, parameters, arguments, failure, kind, place)                                      \
    result name parameters {                                                                                 \
        static const auto real = REAL(name);                                                                 \
        return fails(kind, place) ? failure : real arguments;                                                \
    }

// The caller passes a mode along with O_CREAT; fetching one that was not passed would be
// undefined.
#define OPEN(name)                                                                                           \
    int name(const char* path, int flags, ...) {                                                             \
        static const auto real = REAL(name);                                                                 \
        va_list rest;                                                                                        \
        va_start(rest, flags);                                                                               \
        const mode_t mode = flags & O_CREAT ? va_arg(rest, mode_t) : 0;                                      \
        va_end(rest);                                                                                        \
        return fails(get_kind(flags), path) ? -1 : real(path, flags, mode);                                  \
    }

extern "C" {

// A rename is judged by its new name and a sendfile by its destination.
OPEN(open)
OPEN(open64)
CALL(FILE*, fopen, (const char* path, const char* mode), (path, mode), nullptr, get_kind(mode), path)
CALL(FILE*, fopen64, (const char* path, const char* mode), (path, mode), nullptr, get_kind(mode), path)
CALL(ssize_t, read, (int file, void* data, size_t size), (file, data, size), -1, READS, file)
CALL(size_t, fread, (void* data, size_t size, size_t count, FILE* file), (data, size, count, file), 0, READS,
     ::fileno(file))
CALL(ssize_t, write, (int file, const void* data, size_t size), (file, data, size), -1, WRITES, file)
CALL(ssize_t, writev, (int file, const iovec* data, int count), (file, data, count), -1, WRITES, file)
CALL(ssize_t, sendfile, (int to, int from, off_t* at, size_t size), (to, from, at, size), -1, WRITES, to)
CALL(ssize_t, sendfile64, (int to, int from, off_t* at, size_t size), (to, from, at, size), -1, WRITES, to)
CALL(int, mkdir, (const char* path, mode_t mode), (path, mode), -1, WRITES, path)
CALL(int, rename, (const char* from, const char* to), (from, to), -1, WRITES, to)
CALL(DIR*, opendir, (const char* path), (path), nullptr, READS, path)
CALL(dirent*, readdir, (DIR * folder), (folder), nullptr, READS, ::dirfd(folder))
CALL(dirent64*, readdir64, (DIR * folder), (folder), nullptr, READS, ::dirfd(folder))

// What a test writes need not outlive a power cut.
int fsync(int file) {
    // Counts as a write, but is not passed on even when it succeeds.
    return fails(WRITES, file) ? -1 : 0;
}
int fdatasync(int file) {
    return fails(WRITES, file) ? -1 : 0;
}

// These close the file all the same.
int close(int file) {
    static const auto real = REAL(close);
    // Asked before the real call, as the descriptor's link is gone afterwards. errno is set again
    // below because the real call may change it.
    const bool is_bad = fails(WRITES, file);
    const int result = real(file);
    if (is_bad) errno = reason;
    return is_bad ? -1 : result;
}
int fclose(FILE* file) {
    static const auto real = REAL(fclose);
    // fileno() needs the stream, which the real call frees.
    const bool is_bad = fails(WRITES, ::fileno(file));
    const int result = real(file);
    if (is_bad) errno = reason;
    return is_bad ? EOF : result;
}

// Tcl's load command finds this by the name given to it: "Failing" plus "_Init".
int Failing_Init(Tcl_Interp* interp) {
    Tcl_CreateObjCommand(interp, "fail_call", fail_call, nullptr, nullptr);
    return TCL_OK;
}
}
