#pragma once

#include <QString>
#include <vector>

class MVR_DATA_MNEMONICS;
class MVR_DATA_MNEMONICS_TABLE;

struct BREQ_MNEMONIC_ENTRY {
    QString pattern; // a letter for each bit
    QString symbol;
};

// A mnemonic table while it is edited, apart from the session.
struct BREQ_MNEMONIC_SET {
    QString name;
    int width = 0;
    std::vector<BREQ_MNEMONIC_ENTRY> entries; // the first one that fits a value names it
    bool is_edited = false;                   // the session has it otherwise or not at all

    static BREQ_MNEMONIC_SET read(const MVR_DATA_MNEMONICS_TABLE& table);
    // Puts it in place of the session's table of that name.
    void write(MVR_DATA_MNEMONICS* tables) const;
};

// A typed text as a pattern of that width, with zeros in front; null when it is none, or too long.
QString breq_read_mnemonic_pattern(const QString& text, int width);
