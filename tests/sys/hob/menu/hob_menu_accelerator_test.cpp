#include "../frame_test.h"

#include <map>
#include <QMenu>
#include <QMenuBar>

namespace {

// Two entries of one menu with the same letter: its key only selects, and opens neither. An entry without a
// text lacks its row in mivq_action_table.cpp.
void expect_texts_and_single_letters(const QList<QAction*>& actions) {
    std::map<QString, QString> entries;
    QString last;
    for (const QAction* action : actions) {
        if (!action->isVisible()) continue;
        const QString text = action->text();
        EXPECT_TRUE(action->isSeparator() || !text.isEmpty()) << "behind " << last.toStdString();
        last = text;
        const QString letter = QKeySequence::mnemonic(text).toString();
        if (!letter.isEmpty() && !entries.emplace(letter, text).second)
            ADD_FAILURE() << letter.toStdString() << ": " << entries[letter].toStdString() << " and "
                          << text.toStdString();
        if (action->menu()) expect_texts_and_single_letters(action->menu()->actions());
    }
}

using HOB_MENU_ACCELERATOR_TEST = FRAME_TEST;

} // namespace

TEST_F(HOB_MENU_ACCELERATOR_TEST, EveryLetterLeadsToOneEntry) {
    expect_texts_and_single_letters(main->menuBar()->actions());
}
