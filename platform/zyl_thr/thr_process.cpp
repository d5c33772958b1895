#include "thr_process.h"
#include <cstdint>
#include <spawn.h>
#include <sys/wait.h>
#include <system_error>
#include <thread>
#include <unistd.h>

namespace {

constexpr char BLANKS[] = " \t\r\n";

class FILE_ACTIONS {
public:
    FILE_ACTIONS() { posix_spawn_file_actions_init(&m_actions); }
    ~FILE_ACTIONS() { posix_spawn_file_actions_destroy(&m_actions); }
    FILE_ACTIONS(const FILE_ACTIONS&) = delete;
    FILE_ACTIONS& operator=(const FILE_ACTIONS&) = delete;
    posix_spawn_file_actions_t* get() { return &m_actions; }

private:
    posix_spawn_file_actions_t m_actions;
};

// Takes the exit status of a child when it ends, so that it does not stay in the process table.
void reap(pid_t pid) {
    try {
        std::thread([pid] { waitpid(pid, nullptr, 0); }).detach();
    } catch (const std::system_error&) {
    }
}

} // namespace

THR_PROCESS thr_process_create(const std::vector<std::string>& words, const std::string& directory) {
    if (words.empty() || words.front().empty()) return nullptr;
    std::vector<char*> arguments;
    for (const std::string& word : words)
        arguments.push_back(const_cast<char*>(word.c_str()));
    arguments.push_back(nullptr);

    FILE_ACTIONS actions;
    if (!directory.empty()) posix_spawn_file_actions_addchdir_np(actions.get(), directory.c_str());
    // Our open files, and the locks on them, are not the child's.
    posix_spawn_file_actions_addclosefrom_np(actions.get(), STDERR_FILENO + 1);

    pid_t pid = 0;
    if (posix_spawnp(&pid, arguments[0], actions.get(), nullptr, arguments.data(), environ) != 0)
        return nullptr;
    reap(pid);
    return reinterpret_cast<THR_PROCESS>(static_cast<std::intptr_t>(pid));
}

std::vector<std::string> thr_split_command(const std::string& line) {
    std::vector<std::string> words;
    bool in_word = false;
    bool in_quotes = false;
    for (std::size_t i = 0; i < line.size(); ++i) {
        char c = line[i];
        if (!in_quotes && std::string(BLANKS).find(c) != std::string::npos) {
            in_word = false;
            continue;
        }
        if (!in_word) words.emplace_back();
        in_word = true;
        if (c == '"') {
            in_quotes = !in_quotes;
            continue;
        }
        const bool escaped =
            in_quotes && c == '\\' && i + 1 < line.size() && (line[i + 1] == '"' || line[i + 1] == '\\');
        if (escaped) c = line[++i];
        words.back() += c;
    }
    return words;
}

std::string thr_quote_word(const std::string& word) {
    if (!word.empty() && word.find_first_of(std::string(BLANKS) + '"') == std::string::npos) return word;
    std::string quoted = "\"";
    for (char c : word) {
        if (c == '"' || c == '\\') quoted += '\\';
        quoted += c;
    }
    return quoted + '"';
}

std::string thr_join_command(const std::vector<std::string>& words) {
    std::string line;
    for (const std::string& word : words)
        line += (line.empty() ? "" : " ") + thr_quote_word(word);
    return line;
}
