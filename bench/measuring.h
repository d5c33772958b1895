#pragma once

// What the measuring programs share.

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <fstream>
#include <functional>
#include <string>
#include <sys/wait.h>
#include <unistd.h>
#include <vector>

using FIGURES = std::vector<double>;

inline double measure(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

// Processor time of the calling thread alone, so that other work on the machine doesn't count.
inline double get_thread_seconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

inline double measure_thread(const std::function<void()>& work) {
    const double start = get_thread_seconds();
    work();
    return get_thread_seconds() - start;
}

// In a process of its own: what one measurement leaves behind must not help or hinder the next.
inline FIGURES run_apart(std::size_t count, const std::function<FIGURES()>& work) {
    FIGURES figures(count);
    int ends[2];
    if (pipe(ends) != 0) std::abort();
    const pid_t child = fork();
    if (child == 0) {
        const FIGURES result = work();
        const ssize_t size = static_cast<ssize_t>(count * sizeof(double));
        _exit(result.size() == count && write(ends[1], result.data(), size) == size ? 0 : 1);
    }
    close(ends[1]);
    const ssize_t size = read(ends[0], figures.data(), count * sizeof(double));
    close(ends[0]);
    int status = 0;
    waitpid(child, &status, 0);
    if (status != 0 || size != static_cast<ssize_t>(count * sizeof(double))) {
        std::fprintf(stderr, "a measurement failed\n");
        std::exit(2);
    }
    return figures;
}

// The machine has other work too: the quickest of several rounds tells most.
inline FIGURES get_quickest(std::size_t count, const std::function<FIGURES()>& work) {
    FIGURES quickest = run_apart(count, work);
    constexpr int ROUNDS = 3;
    for (int round = 1; round < ROUNDS; ++round) {
        const FIGURES figures = run_apart(count, work);
        for (std::size_t i = 0; i < count; ++i)
            quickest[i] = std::min(quickest[i], figures[i]);
    }
    return quickest;
}

// In bytes.
inline double read_memory(const char* kind) {
    std::ifstream file("/proc/self/status");
    for (std::string word; file >> word;) {
        double size = 0;
        if (word == kind && file >> size) return size * 1024;
    }
    return 0;
}
// That this process has now, and the most that it has had so far.
inline double get_memory() {
    return read_memory("VmRSS:");
}
inline double get_peak_memory() {
    return read_memory("VmHWM:");
}

// A line of the table; false when the figure is above its limit.
inline bool print(const char* what, double limit, const char* unit, double figure) {
    std::printf("| %-46s | %4.1f %-44s | %6.2f%s |\n", what, limit, unit, figure,
                figure > limit ? " !" : "  ");
    std::fflush(stdout);
    return figure <= limit;
}
