#include "session_fixture.h"

#include <fstream>
#include <sstream>
#include <unistd.h>

class SESSION_FIXTURE::DISPLAY : public MSG_DISPLAY {
public:
    explicit DISPLAY(std::vector<std::string>* texts)
        : m_texts(texts)
        , m_report(this) {
        msg_set_default_report(&m_report);
    }
    ~DISPLAY() override {
        msg_set_default_report(nullptr);
        retire();
    }
    void post_display(MSG_POST* message, unsigned) override { m_texts->push_back(message->get_msg_text()); }
    MSG_PROMPT::MSG_VALUE prompt_display(MSG_PROMPT*) override { return {}; }
    void internal_error_display(const char* text) override { m_texts->push_back(text); }

private:
    std::vector<std::string>* m_texts;
    MSG_REPORT m_report;
};

SESSION_FIXTURE::SESSION_FIXTURE()
    : m_folder(std::filesystem::temp_directory_path() / ("session_test_" + std::to_string(getpid())))
    , m_display(std::make_unique<DISPLAY>(&m_messages)) {
    std::filesystem::remove_all(m_folder);
    std::filesystem::create_directories(m_folder);
}

SESSION_FIXTURE::~SESSION_FIXTURE() {
    for (MVR_DATA_SESSION* session : m_sessions)
        m_manager->close_independent_session(session);
    std::filesystem::remove_all(m_folder);
}

std::string SESSION_FIXTURE::write_file(const std::string& name, const std::string& text) const {
    std::ofstream(path(name), std::ios::binary) << text;
    return path(name);
}

std::string SESSION_FIXTURE::read_file(const std::string& name) const {
    std::ostringstream text;
    text << std::ifstream(path(name), std::ios::binary).rdbuf();
    return text.str();
}

MVR_DATA_SESSION* SESSION_FIXTURE::read(const std::string& text) {
    MVR_DATA_SESSION* session = m_manager->open_independent_session(write_file("read.wdk", text).c_str());
    if (session) m_sessions.push_back(session);
    return session;
}

std::string SESSION_FIXTURE::save(MVR_DATA_SESSION* session) {
    EXPECT_TRUE(session->save_as(path("saved.wdk").c_str(), true, true));
    return read_file("saved.wdk");
}
