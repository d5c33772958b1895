// How long the program takes until its main window is up and a script runs, with and without a project.

#include "measuring.h"

#include <filesystem>

namespace {

// Starts the program with the words given and waits for its end.
void run_program(std::vector<std::string> words) {
    words.insert(words.begin(), KETTRIC);
    std::vector<char*> arguments;
    for (std::string& word : words)
        arguments.push_back(word.data());
    arguments.push_back(nullptr);
    const pid_t child = fork();
    if (child == 0) {
        execv(KETTRIC, arguments.data());
        _exit(1);
    }
    int status = 0;
    waitpid(child, &status, 0);
    if (status != 0) std::exit(1);
}

double get_seconds(const std::vector<std::string>& words) {
    return get_quickest(1, [&] { return FIGURES{measure([&] { run_program(words); })}; }).front();
}

} // namespace

int main() {
    char directory[] = "/tmp/start_bench_XXXXXX";
    if (!mkdtemp(directory)) return 1;
    std::filesystem::current_path(directory);
    setenv("XDG_CONFIG_HOME", directory, true); // the user's own settings stay as they are
    setenv("QT_QPA_PLATFORM", "offscreen", true);
    std::ofstream("empty.tcl").close();
    std::ofstream("new.tcl") << "project_new design -revision one";
    run_program({"-t", "new.tcl"});

    std::printf("| %-46s | %-49s | measured |\n|---|---|---|\n", "what", "no more than");
    bool good = print("start, run an empty script, end", 1, "s", get_seconds({"-t", "empty.tcl"}));
    good &= print("the same with a project", 1, "s", get_seconds({"design.kpf", "-t", "empty.tcl"}));
    std::filesystem::current_path("/");
    std::filesystem::remove_all(directory);
    return good ? 0 : 1;
}
