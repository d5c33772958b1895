#pragma once

#include <QString>

// What Undo takes back at once of a text that a user types: what he types in one line, the letters that he
// takes out again one by one, or what comes or goes at once. What takes the place of a whole text that was
// taken out belongs to the same step.
class BREQ_TYPING_STEP {
public:
    // The text was put there by others. What is typed next is another step, as it is after end().
    void begin(const QString& text);
    void end() { m_line = -1; }
    // The user changed the text in that line. False when it is still the same.
    bool change(const QString& text, int line);

    int get_number() const { return m_number; } // that no other step of any text has
    const QString& get_text_before() const { return m_text_before; }
    bool is_text_taken_out() const { return m_text.trimmed().isEmpty(); }

private:
    QString m_text;
    int m_number = 0;
    QString m_text_before;
    int m_line = -1;
    qsizetype m_growth = 0; // of the text, with the last change
};
