#pragma once

#include <string>

// Something that goes on after the command that started it: a flow, or the run of a tool. It lives until that
// has ended, and scripts wait for it.
class HOB_PROCESS {
public:
    HOB_PROCESS();
    ~HOB_PROCESS();
    HOB_PROCESS(const HOB_PROCESS&) = delete;
    HOB_PROCESS& operator=(const HOB_PROCESS&) = delete;

    // Keeps the reason, a sentence, for the script that started the process. A user has seen it.
    void fail(const std::string& reason) const;

    static bool is_any_running();
    static bool is_any_of_script_running();
    // Lets events run until the processes of scripts have ended, or all when this one has started none. False
    // when the program ends or the script is interrupted.
    static bool wait();
    // Whether a script waits and none of its commands runs meanwhile: what happens now is the user's.
    static bool is_user_acting();
    // The reasons since the last call, one in each line.
    static std::string take_failures();

private:
    const bool m_is_of_script;
};
