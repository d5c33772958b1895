/*
 * Compares each text with the last one to tell whether a change continues the current step or
 * opens a new one.
 */
#include "advanced/breq_typing_step.h"

void BREQ_TYPING_STEP::begin(const QString& text) {
    m_text = text;
    end();
}

bool BREQ_TYPING_STEP::change(const QString& text, int line) {
    if (text == m_text) return false;
    const qsizetype growth = text.size() - m_text.size();
    // Taking out one letter right after typing one opens a new step; taking out the next continues
    // it.
    const bool is_letter = growth == 1 || (growth == -1 && m_growth == -1);
    if (!is_text_taken_out() && !(is_letter && line == m_line)) {
        static int last_number = 0;
        m_number = ++last_number;
        m_text_before = m_text;
    }
    m_text = text;
    m_line = line;
    m_growth = growth;
    return true;
}
