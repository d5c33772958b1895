#pragma once

#include "msg_base.h"
#include <vector>

// Buttons of a plain message box.
enum MSG_PROMPT_TYPE {
    MSG_PROMPT_TYPE_OK_CANCEL = 0,
    MSG_PROMPT_TYPE_OK = 1,
};

// A message or question in a modal box.
class MSG_PROMPT : public MSG_BASE {
public:
    enum MSG_VALUE {
        MSG_VALUE_OK = 1,
        MSG_VALUE_CANCEL = 2,
        MSG_VALUE_YES = 6,
        MSG_VALUE_NO = 7,
    };

    // Shows the box through the first report there is: `report`, the message's own or the default one.
    // Returns the button; without boxes posts the text as an info line and returns get_safe_value(). The
    // script's command that led here fails with the text, but for a question that a user could answer.
    MSG_VALUE prompt(MSG_REPORT* report = nullptr);

    // The buttons, in order.
    const std::vector<MSG_VALUE>& get_values() const { return m_values; }
    // What holds when nobody is asked: the harmless answer, by default the one that changes nothing.
    MSG_VALUE get_safe_value() const { return m_safe_value; }
    void set_safe_value(MSG_VALUE value) { m_safe_value = value; }
    // Whether the work goes on after it, whatever the answer: no script's command fails then.
    virtual bool is_harmless() const { return false; }

protected:
    MSG_PROMPT(MSG_REPORT* report, std::vector<MSG_VALUE> values, MSG_VALUE safe_value)
        : MSG_BASE(report)
        , m_values(std::move(values))
        , m_safe_value(safe_value) {}

    const char* get_kind_name() const override;

private:
    std::vector<MSG_VALUE> m_values;
    MSG_VALUE m_safe_value;
};

class MSG_O : public MSG_PROMPT {
public:
    explicit MSG_O(MSG_REPORT* report = nullptr)
        : MSG_PROMPT(report, {MSG_VALUE_OK}, MSG_VALUE_OK) {}
};

// A message that the work goes on after.
class MSG_O_REMARK : public MSG_O {
    using MSG_O::MSG_O;
    bool is_harmless() const override { return true; }
};

// The Enter key answers it with Cancel, as an OK may lose something for good.
class MSG_OC : public MSG_PROMPT {
public:
    explicit MSG_OC(MSG_REPORT* report = nullptr)
        : MSG_PROMPT(report, {MSG_VALUE_CANCEL, MSG_VALUE_OK}, MSG_VALUE_CANCEL) {}
};

class MSG_YN : public MSG_PROMPT {
public:
    explicit MSG_YN(MSG_REPORT* report = nullptr)
        : MSG_PROMPT(report, {MSG_VALUE_YES, MSG_VALUE_NO}, MSG_VALUE_NO) {}
};

// A question that the work goes on after, whatever the answer.
class MSG_YN_OFFER : public MSG_YN {
    using MSG_YN::MSG_YN;
    bool is_harmless() const override { return true; }
};

class MSG_YNC : public MSG_PROMPT {
public:
    explicit MSG_YNC(MSG_REPORT* report = nullptr)
        : MSG_PROMPT(report, {MSG_VALUE_YES, MSG_VALUE_NO, MSG_VALUE_CANCEL}, MSG_VALUE_CANCEL) {}
};
