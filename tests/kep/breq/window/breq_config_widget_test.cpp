/*
 * Operates the configuration panel of a window with an open session, through its controls as a
 * user would and through the manager as other parts of the program do. Controls are found by the
 * texts they show, so a changed caption breaks the lookup. After a change through the manager, the
 * tests call settle() before they look at the panel. Most of what is checked is which controls can
 * be used, how changes become undo steps, and that panel and session agree.
 */
#include "panel_test.h"

#include <mivq_action_enum.h>
#include <QAbstractButton>
#include <QComboBox>
#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>
#include <QTest>
#include <window/breq_config_widget.h>

namespace {

class CONFIG_PANEL : public PANEL_TEST {
protected:
    void SetUp() override {
        PANEL_TEST::SetUp();
        panel = layout()->findChild<BREQ_CONFIG_WIDGET*>();
    }

    // The box that offers that choice.
    QComboBox* combo(const char* item) const {
        // The texts must match exactly, and the first box that has the item wins. Entries can come
        // and go with other settings, so a test that changes them keeps the pointer instead of
        // searching again.
        for (QComboBox* combo : panel->findChildren<QComboBox*>())
            if (combo->findText(item) >= 0) return combo;
        return nullptr;
    }
    template <class BUTTON> BUTTON* button(const char* text) const {
        // Buttons keep their caption in the property "text", group boxes in "title", so one search
        // serves both.
        for (BUTTON* button : panel->findChildren<BUTTON*>())
            if (button->property("text") == text || button->property("title") == text) return button;
        return nullptr;
    }
    QLineEdit* clock() const { return panel->findChild<QLineEdit*>(); }
    int count_undo_steps() {
        // Counting undoes the steps: afterwards the session is back at the oldest state that the
        // history reaches.
        int count = 0;
        for (; manager()->get_tx_instance()->is_undo_available(); ++count)
            manager()->on_edit_undo();
        return count;
    }
    // Which of the controls that only change conditions, and which others, can be used.
    std::string enabled() const {
        // One digit for each box, in the order of the list, 1 if it can be used: "100" means that
        // only the trigger position can be changed. All three texts must exist, since combo()
        // gives null otherwise.
        std::string text;
        for (const char* item : {"Pre trigger position", "Sequential", "64 K"})
            text += combo(item)->isEnabled() ? '1' : '0';
        return text;
    }

    BREQ_CONFIG_WIDGET* panel = nullptr;
};

TEST_F(CONFIG_PANEL, EachChoiceIsOneStep) {
    QComboBox* depth = combo("64 K");
    EXPECT_EQ(depth->currentText(), "128");
    button<QAbstractButton>("Segmented:")->click();
    // This entry exists only while the depth is 128, which is 4 times 32. The pointer is kept
    // because the entries are replaced when the depth changes.
    QComboBox* count = combo("4  32 sample segments");
    ASSERT_TRUE(count);
    count->setCurrentText("4  32 sample segments");
    EXPECT_FALSE(combo("Continuous")->isEnabled());

    // As many samples in a segment as before.
    depth->setCurrentText("256");
    // 256 samples in segments of 32 make 8 segments.
    EXPECT_EQ(count->currentText(), "8  32 sample segments");
    depth->setCurrentText("0");
    EXPECT_EQ(count->currentText(), "0 segments");
    EXPECT_FALSE(combo("Pre trigger position")->isEnabled());
    settle();
    // The click, the segment count, the depth 256 and the depth 0 are one step each. The segment
    // counts that followed the depth must not add steps of their own.
    EXPECT_EQ(count_undo_steps(), 4);
    settle();
    EXPECT_EQ(depth->currentText(), "128");
    EXPECT_FALSE(window->isWindowModified());
}

TEST_F(CONFIG_PANEL, ExplainsEachField) {
    for (const QWidget* field : panel->findChildren<QWidget*>()) {
        // Only what the Tab key can reach counts as a field. Scroll areas can take the focus too,
        // but are containers.
        if (!(field->focusPolicy() & Qt::TabFocus) || qobject_cast<const QAbstractScrollArea*>(field))
            continue;
        EXPECT_FALSE(field->toolTip().isEmpty())
            << field->metaObject()->className() << ' ' << field->property("text").toString().toStdString();
    }
    const QComboBox* storage = combo("Transitional");
    for (int i = 0; i < storage->count(); ++i)
        EXPECT_FALSE(storage->itemData(i, Qt::ToolTipRole).toString().isEmpty()) << i;
}

TEST_F(CONFIG_PANEL, ATypedNameIsOneStep) {
    // Trigger out and its pin are switched on first, so that their name fields are not skipped as
    // disabled.
    manager()->enable_trigger_out(true);
    manager()->set_trigger_out_pin_selected(true);
    settle();
    for (QLineEdit* field : panel->findChildren<QLineEdit*>()) {
        if (!field->isEnabled() || field->isReadOnly()) continue;
        const QString former_text = field->text();
        field->selectAll();
        QTest::keyClicks(field, "name");
        QTest::keyClick(field, Qt::Key_Return);
        // Four letters and Return must make a single step, so one undo has to bring the whole
        // former text back.
        manager()->on_edit_undo();
        settle();
        EXPECT_EQ(field->text(), former_text);
    }
}

TEST_F(CONFIG_PANEL, AllowsWhatTheLockModeAllows) {
    EXPECT_EQ(enabled(), "111");
    manager()->set_lock_mode(BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, true);
    settle();
    EXPECT_EQ(enabled(), "100");
    manager()->enable_powerup_trigger(0, true);
    manager()->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_CONFIG);
    settle();
    EXPECT_EQ(enabled(), "000");
    manager()->set_lock_mode(BREQ_LOCK_NONE, true);
    settle();
    // The power-up trigger stays enabled after the lock is gone and by itself blocks the other two
    // boxes. Together with the lock, which allowed only the position, nothing was left.
    EXPECT_EQ(enabled(), "100");
}

TEST_F(CONFIG_PANEL, WhatNoPassWouldUseWaitsForTheEndOfTheRun) {
    const auto show = [this](int row) {
        manager()->set_instance(row);
        manager()->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT | BREQ_HINT_CONFIG);
        settle();
    };
    settle();
    trigger(MIVQ_WDK_REPEAT_ACTION);
    // While the run repeats, only the trigger position is blocked. Once the power-up trigger is
    // enabled as well, which blocks the other two, the result is "000".
    EXPECT_TRUE(wait_for([this] { return enabled() == "011"; })) << enabled();
    trigger(MIVQ_WDK_STOP_ACTION);
    ASSERT_TRUE(wait_for_end());
    EXPECT_EQ(enabled(), "111");

    trigger(MIVQ_WDK_REPEAT_ACTION);
    trigger(MIVQ_POWER_UP_ENABLE_ACTION);
    EXPECT_EQ(enabled(), "000");
    trigger(MIVQ_INSTANCE_ADD_ACTION);
    // The new instance brings a panel of its own, the last one found. The panel of the running
    // instance is kept for the checks after the run.
    BREQ_CONFIG_WIDGET* running = std::exchange(panel, layout()->findChildren<BREQ_CONFIG_WIDGET*>().last());
    ASSERT_NE(panel, running);
    EXPECT_EQ(enabled(), "111") << "of another instance";
    manager()->stop(0);
    ASSERT_TRUE(wait_for_end());
    panel = running;
    // One panel serves both rows: row 1 shows the power-up trigger and row 0 the main trigger, so
    // the usable boxes change with the selected row.
    show(1);
    EXPECT_EQ(enabled(), "100") << "of the power-up trigger";
    show(0);
    EXPECT_EQ(enabled(), "111");
}

TEST_F(CONFIG_PANEL, AGroupThatCameBackWhileLockedIsNotGreyLater) {
    manager()->enable_trigger_out(true);
    settle();
    manager()->on_edit_undo();
    settle();
    manager()->set_lock_mode(BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, true);
    settle();
    // The redo checks the group again while the lock is on. In Qt, a child that was disabled
    // itself stays disabled when its parent is enabled again, so a label treated that way here
    // would remain grey after the lock ends.
    manager()->on_edit_redo();
    settle();
    manager()->set_lock_mode(BREQ_LOCK_NONE, true);
    settle();
    for (const QLabel* label : button<QGroupBox>("Trigger out")->findChildren<QLabel*>())
        EXPECT_TRUE(label->isEnabled()) << label->text().toStdString();
}

TEST_F(CONFIG_PANEL, KeepsWhatIsBeingTyped) {
    window->activateWindow();
    clock()->setFocus();
    clock()->setText("");
    clock()->insert("other_clock");
    // An unrelated change makes the panel show the session again while the new clock is not yet
    // taken over. The trigger group has to follow, the focused field must keep its text.
    manager()->enable_trigger_in(true);
    settle();
    EXPECT_EQ(clock()->text(), "other_clock");
    EXPECT_TRUE(button<QGroupBox>("Trigger in")->isChecked());
    // Emitted by hand in place of Return or a change of focus. From here on the session knows the
    // name.
    emit clock()->editingFinished();
    QString name;
    manager()->get_clock(&name, -1);
    EXPECT_EQ(name, "other_clock");
    clock()->clear();
    emit clock()->editingFinished(); // an instance has a clock
    EXPECT_EQ(clock()->text(), "other_clock");

    // Appended to the name that was just put back. No editingFinished follows, so saving itself
    // has to take over the pending text; otherwise the file would get the former clock.
    clock()->insert("_2");
    EXPECT_TRUE(window->save_file(path("other.wdk"))); // by a key, which leaves the focus where it is
    manager()->get_clock(&name, -1);
    EXPECT_EQ(name, "other_clock_2");
    EXPECT_FALSE(window->isWindowModified());
}

TEST_F(CONFIG_PANEL, LinksInstances) {
    manager()->add_instance();
    // Relies on add_instance() making the new instance the current one.
    manager()->rename_instance_set("second", manager()->get_instance());
    manager()->add_instance();
    manager()->rename_instance_set("third", manager()->get_instance());
    // Both instances wait for the first one, so its list of targets has two matches and cannot
    // show a single choice.
    for (const int row : {1, 2}) {
        manager()->set_instance(row);
        manager()->enable_trigger_in(true);
        manager()->set_trigger_in_source(MVR_TRIG_IO_TYPE_INSTANCE);
        manager()->set_trigger_in_instance("crossing");
    }
    manager()->set_instance(0);
    manager()->update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_LAYOUT | BREQ_HINT_CONFIG);
    settle();
    QList<QComboBox*> lists;
    for (QComboBox* combo : panel->findChildren<QComboBox*>())
        if (combo->findText("second") >= 0) lists.append(combo);
    ASSERT_EQ(lists.size(), 2);
    EXPECT_EQ(lists[1]->toolTip(), "second\nthird");
    EXPECT_EQ(lists[1]->currentIndex(), -1);
    EXPECT_FALSE(lists[1]->currentText().isEmpty());
    // Entry 1 is "third", which becomes the only target.
    lists[1]->setCurrentIndex(1);
    QString name;
    manager()->get_trigger_out_instance(&name, 0);
    EXPECT_EQ(name, "third");

    // Without the one that it waited for, it waits for the one that the panel shows.
    manager()->remove_instance(0);
    manager()->set_instance(1);
    manager()->enable_trigger_in(true);
    manager()->get_trigger_in_instance_name(&name, 1);
    EXPECT_EQ(name, "second");
}

TEST_F(CONFIG_PANEL, ScriptsSetTheCurrentInstance) {
    manager()->add_instance();
    manager()->update_all_views(nullptr, BREQ_HINT_REBUILD | BREQ_HINT_LAYOUT);
    settle();
    for (const int row : {0, 1}) {
        layout()->findChild<QTabWidget*>()->setCurrentIndex(row);
        settle();
        // The search starts at the layout and takes the first box of that name, although there are
        // two instances. It must therefore find the one of the selected tab, and the object name
        // must stay as it is.
        layout()->findChild<QComboBox*>("m_position")->setCurrentText("Center trigger position");
        QString position;
        manager()->get_trigger_position(&position, row);
        EXPECT_EQ(position, "Center trigger position") << row;
    }
}

} // namespace
