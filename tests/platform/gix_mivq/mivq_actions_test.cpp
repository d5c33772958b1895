/*
 * Checks the table of actions against the functions that look up names, status tips and shortcuts,
 * and against the QAction objects they create. One test walks the whole table; the others compare
 * single actions with fixed texts and use the id 9999 to see what an unknown action gives.
 */
#include <gtest/gtest.h>
#include <mivq_action_table.h>
#include <mivq_actions.h>
#include <QAction>
#include <QSet>

TEST(MIVQ_ACTIONS, EveryActionIsFoundByNameAndHasItsOwnStatusTip) {
    QSet<QString> tips;
    QSet<int> ids;
    for (int i = 0; i < MIVQ_ACTION_COUNT; ++i) {
        const auto id = static_cast<MIVQ_ACTION_ENUM>(MIVQ_ACTION_TABLE[i].id);
        EXPECT_EQ(mivq_get_action_enum(MIVQ_ACTION_TABLE[i].name), id);
        EXPECT_FALSE(ids.contains(id)) << id;
        ids.insert(id);
        // Separators are exempt from having a tip, but only after their name and id were checked.
        if (id == MIVQ_SEPARATOR_ACTION) continue;
        const QString tip = mivq_get_statustip(id);
        EXPECT_FALSE(tip.isEmpty()) << id;
        EXPECT_FALSE(tips.contains(tip)) << tip.toStdString();
        tips.insert(tip);
    }
    EXPECT_EQ(mivq_get_action_enum("MIVQ_NO_SUCH_ACTION"), 0);
}

TEST(MIVQ_ACTIONS, TipsAreTheTextsWithoutAcceleratorsAndDots) {
    EXPECT_EQ(mivq_get_statustip(MIVQ_NEW_ACTION), "New");
    // An ampersand that belongs to the text stays, unlike one that marks an accelerator.
    EXPECT_EQ(mivq_get_statustip(MIVQ_START_MAP_ACTION), "Start Analysis & Synthesis");
    EXPECT_EQ(mivq_get_statustip(static_cast<MIVQ_ACTION_ENUM>(9999)), "");
}

TEST(MIVQ_ACTIONS, NewActionsCarryTextShortcutAndSwitch) {
    QObject parent;
    QAction* save = mivq_create_action(MIVQ_SAVE_ACTION, &parent);
    EXPECT_EQ(save->text(), "&Save");
    EXPECT_EQ(save->shortcut(), QKeySequence(QKeySequence::Save));
    EXPECT_TRUE(save->isEnabled());
    EXPECT_FALSE(save->isCheckable());
    EXPECT_FALSE(save->data().isValid());
    EXPECT_EQ(mivq_create_action(MIVQ_SAVE_ALL_ACTION, &parent)->shortcut(), QKeySequence("Ctrl+Shift+S"));
    EXPECT_STREQ(mivq_get_custom_shortcut(MIVQ_SAVE_ALL_ACTION), "Ctrl+Shift+S");
    // The standard shortcut of Save doesn't count as a custom one; the result is then an empty
    // string, not null.
    EXPECT_STREQ(mivq_get_custom_shortcut(MIVQ_SAVE_ACTION), "");
    EXPECT_TRUE(mivq_create_action(MIVQ_TCL_CONSOLE_ACTION, &parent)->isCheckable());
    EXPECT_NE(mivq_create_action(static_cast<MIVQ_ACTION_ENUM>(9999), &parent), nullptr);
}
