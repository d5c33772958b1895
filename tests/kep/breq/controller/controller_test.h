#pragma once

#include <algorithm>
#include <controller/breq_tx_manager.h>
#include <controller/breq_window.h>
#include <cstdlib>
#include <deque>
#include <filesystem>
#include <functional>
#include <gtest/gtest.h>
#include <map>
#include <mivq_action_enum.h>
#include <mutex>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_tx_signal_set.h>
#include <mvr_tx_trigger.h>
#include <QAction>
#include <QFile>
#include <QRegularExpression>
#include <sstream>
#include <zyl_cfg_ini.h>
#include <zyl_msg.h>

extern const char KETTRIC_DEMO[];

// In place of the analyzer's window: shows what the test says.
class STAND_IN_WINDOW : public BREQ_WINDOW {
public:
    HOB_FRAME_WND* get_frame_wnd() override { return nullptr; }
    bool is_used_last() const override { return is_used; }
    QWidget* get_widget() override { return nullptr; }
    bool is_main_window() const override { return is_program; }
    TAB get_shown_tab(int) const override { return tab; }
    bool is_any_hierarchy_hidden() const override { return !hidden_nodes.isEmpty(); }
    bool is_hidden_by_hierarchy(const QString& name) const override { return hidden_nodes.contains(name); }
    void store_layout() override { ++layouts_stored; }
    bool is_marked_modified() const override { return is_modified; }
    void mark_modified(bool modified) override { is_modified = modified; }
    void add_to_view_menu(QAction* action) override { view_menu.append(action); }
    bool can_start_flow() const override { return has_flow; }
    bool save_modified() override {
        if (save) save();
        return can_save;
    }
    void start_compilation(const std::function<bool()>& prepare) override {
        compilations += can_compile && prepare();
    }
    bool choose_plugin_hierarchy(const QStringList& choices, QString* hierarchy) override {
        plugin_choices = choices;
        *hierarchy = choices.value(0);
        return accepts_plugin;
    }
    bool edit_plugin_options(BREQ_PLUGIN_STRUCT_LIST* tables) override {
        if (edit_options) edit_options(tables);
        return accepts_plugin;
    }

    bool is_used = true;
    bool is_program = false;
    TAB tab{TAB_SETUP};
    QStringList hidden_nodes;
    int layouts_stored = 0;
    bool is_modified = false;
    QList<QAction*> view_menu;
    bool has_flow = true;
    bool can_save = true;
    std::function<void()> save; // what the user does when he is asked; nothing means No
    bool can_compile = true;
    int compilations = 0;
    bool accepts_plugin = true;
    QStringList plugin_choices;
    std::function<void(BREQ_PLUGIN_STRUCT_LIST*)> edit_options;
};

// Remembers the messages, and answers questions: as the test said beforehand, else with Yes or OK.
// Acquisitions post theirs from their own threads.
class ANSWERING_DISPLAY : public MSG_DISPLAY {
public:
    ANSWERING_DISPLAY() { msg_set_default_report(&m_report); }
    ~ANSWERING_DISPLAY() override {
        retire();
        msg_set_default_report(nullptr);
    }

    // The ids of what was posted and asked since the last call.
    std::vector<unsigned> take_ids() {
        const std::lock_guard guard(m_mutex);
        return std::exchange(m_ids, {});
    }

    std::map<unsigned, MSG_PROMPT::MSG_VALUE> answers; // by id
    std::function<void()> during_question;
    std::string text; // of the last message, with its parts

private:
    void post_display(MSG_POST* message, unsigned) override {
        std::string lines = message->get_msg_text();
        for (const auto& part : message->get_msgs())
            lines += '\n' + part->get_msg_text();
        remember(message->get_id(), lines);
    }
    MSG_PROMPT::MSG_VALUE prompt_display(MSG_PROMPT* prompt) override {
        remember(prompt->get_id(), prompt->get_msg_text());
        if (during_question) std::exchange(during_question, nullptr)();
        const auto answer = answers.find(prompt->get_id());
        if (answer != answers.end()) return answer->second;
        const bool has_yes = std::ranges::count(prompt->get_values(), MSG_PROMPT::MSG_VALUE_YES) > 0;
        return has_yes ? MSG_PROMPT::MSG_VALUE_YES : MSG_PROMPT::MSG_VALUE_OK;
    }
    void internal_error_display(const char*) override {}

    void remember(unsigned id, const std::string& new_text) {
        const std::lock_guard guard(m_mutex);
        m_ids.push_back(id);
        text = new_text;
    }

    std::mutex m_mutex;
    std::vector<unsigned> m_ids;
    MSG_REPORT m_report{this};
};

// The demonstration project without the names that its session has for the lights: tests bring their own.
inline void copy_demonstration(const std::string& folder) {
    std::filesystem::copy(KETTRIC_DEMO, folder, std::filesystem::copy_options::recursive);
    QFile session(QString::fromStdString(folder + "/crossing.wdk"));
    ASSERT_TRUE(session.open(QIODevice::ReadWrite));
    static const QRegularExpression names("<mnemonics>.*</mnemonics>| (mnemonics|radix)=\"\\w+\"",
                                          QRegularExpression::DotMatchesEverythingOption);
    const QByteArray text = QString::fromUtf8(session.readAll()).remove(names).toUtf8();
    session.resize(0);
    session.seek(0);
    session.write(text);
}

// A controller with a window, over a copy of the demonstration project. Its session has one instance,
// "crossing", with the rows "request", "light" of three bits, and "walk".
class CONTROLLER_TEST : public testing::Test {
protected:
    CONTROLLER_TEST() {
        std::string name = std::filesystem::temp_directory_path() / "breqXXXXXX";
        folder = std::string(mkdtemp(name.data())) + "/";
        copy_demonstration(folder);
        QObject::connect(&manager, &BREQ_TX_MANAGER::updated,
                         [this](QObject*, int hint) { m_hints.push_back(static_cast<unsigned>(hint)); });
    }
    ~CONTROLLER_TEST() override {
        manager.close_document();
        std::filesystem::remove_all(folder);
    }

    std::string path(const std::string& name) const { return folder + name; }
    void open_demo() { open("crossing.wdk"); }
    // With a node list for each tab.
    void open_demo_in_gen1() {
        cfg_set_value("use_mvr_tx_gen1", "on");
        open_demo();
        cfg_set_value("use_mvr_tx_gen1", "");
    }
    void open(const std::string& name) {
        ASSERT_TRUE(manager.open_document(path(name).c_str(), nullptr, nullptr));
        manager.update_modified_flag();
        take_hints();
    }

    // The actions of Undo and Redo do what the window has them do.
    void serve_undo() {
        QObject::connect(manager.get_action(MIVQ_UNDO_ACTION), &QAction::triggered, &manager,
                         &BREQ_TX_MANAGER::on_edit_undo);
        QObject::connect(manager.get_action(MIVQ_REDO_ACTION), &QAction::triggered, &manager,
                         &BREQ_TX_MANAGER::on_edit_redo);
    }

    // What `updated` told since the last call, without the news of the modified mark.
    std::vector<unsigned> take_hints() {
        std::vector<unsigned> hints;
        std::ranges::copy_if(std::exchange(m_hints, {}), std::back_inserter(hints),
                             [](unsigned hint) { return !(hint & BREQ_HINT_MODIFIED); });
        return hints;
    }

    // The rows of the list that is shown, members in parentheses after their group.
    std::string rows() const {
        std::ostringstream text;
        MVR_TX_SIGNAL_NODES* nodes = manager.get_nodes(-1);
        for (int row = 0; row < nodes->get_node_count(); ++row) {
            const MVR_DATA_NODE_DISPLAY_TYPE type = nodes->get_node_display_type(row);
            const bool is_member =
                type == MVR_DTYPE_GROUP_MEMBER_NODE || type == MVR_DTYPE_LAST_GROUP_MEMBER_NODE;
            if (row > 0 && !(is_member && text.str().back() == '(')) text << ' ';
            text << nodes->get_node_name(row);
            if (type == MVR_DTYPE_EXPAND_GROUP_NODE || type == MVR_DTYPE_COLLAPSE_GROUP_NODE) text << '(';
            if (type == MVR_DTYPE_LAST_GROUP_MEMBER_NODE) text << ')';
        }
        return text.str();
    }

    std::string folder; // with its last separator
    STAND_IN_WINDOW window;
    ANSWERING_DISPLAY messages;
    BREQ_TX_MANAGER manager{&window};

private:
    std::vector<unsigned> m_hints;
};
