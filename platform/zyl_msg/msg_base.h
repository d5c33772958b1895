#pragma once

#include <concepts>
#include <initializer_list>
#include <string>

class MSG_REPORT;

// A message's text and id.
class MSG_BASE {
public:
    virtual ~MSG_BASE() = default;
    MSG_BASE& operator=(const MSG_BASE&) = delete;

    // Sets the text from a message text, a slash and its symbolic id; the last slash and what follows are cut
    // off. "%N!s!" takes the Nth argument, counted from 1, as a text, "%N!d!" as a number. A null text is
    // empty; a missing argument is an internal error.
    template <class... A> void fill_args(const char* text, const A&... arguments) {
        fill(text, {argument_text(arguments)...});
    }

    void set_id(unsigned id);
    bool has_id() const { return m_has_id; }
    unsigned get_id() const { return m_id; }

    std::string get_msg_text() const { return m_text; }
    const char* get_msg_text_c_str() const { return m_text.c_str(); }
    // The kind, the id when there is one, and the text: "Error (268059): ...".
    std::string get_msg_text_with_prefix() const;

protected:
    explicit MSG_BASE(MSG_REPORT* report)
        : m_report(report) {}
    MSG_BASE(const MSG_BASE&) = default;

    virtual const char* get_kind_name() const = 0;
    // Null stands for the default report at the moment of use.
    MSG_REPORT* get_report() const { return m_report; }
    void set_text(std::string text) { m_text = std::move(text); }

private:
    static std::string argument_text(const char* text) { return text ? text : ""; }
    static std::string argument_text(const std::string& text) { return text; }
    static std::string argument_text(std::integral auto number) { return std::to_string(number); }
    void fill(const char* text, std::initializer_list<std::string> arguments);

    MSG_REPORT* m_report;
    std::string m_text;
    unsigned m_id = 0;
    bool m_has_id = false;
};
