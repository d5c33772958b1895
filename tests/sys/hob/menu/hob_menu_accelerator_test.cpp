#include "../frame_test.h"

#include <map>
#include <QMenu>
#include <QMenuBar>

namespace {

// Two entries of one menu with the same letter: its key only selects, and opens neither.
void expect_single_letters(const QList<QAction*>& actions) {
    std::map<QString, QString> entries;
    for (const QAction* action : actions) {
        if (!action->isVisible()) continue;
        const QString text = action->text();
        const QString letter = QKeySequence::mnemonic(text).toString();
        if (!letter.isEmpty() && !entries.emplace(letter, text).second)
            ADD_FAILURE() << letter.toStdString() << ": " << entries[letter].toStdString() << " and "
                          << text.toStdString();
        if (action->menu()) expect_single_letters(action->menu()->actions());
    }
}

using HOB_MENU_ACCELERATOR_TEST = FRAME_TEST;

} // namespace

TEST_F(HOB_MENU_ACCELERATOR_TEST, EveryLetterLeadsToOneEntry) {
    expect_single_letters(main->menuBar()->actions());
}
