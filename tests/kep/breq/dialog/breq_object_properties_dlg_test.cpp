/*
 * Checks the properties dialog of condition boxes, mainly its parameter table and the one setting
 * field below it that edits the selected row. A test adds and selects boxes, calls open(), which
 * reads the selection, edits, and calls accept() to copy the result back to the boxes. settings()
 * gives the table as text, so one comparison covers all rows. The power-up trigger keeps values
 * apart from the normal ones, and locks limit what may be edited.
 */
#include "../condition/condition_fixture.h"

#include <controller/breq_messages.h>
#include <dialog/breq_general_widget.h>
#include <dialog/breq_object_properties_dlg.h>
#include <dialog/breq_parameter_widget.h>
#include <QCheckBox>
#include <QComboBox>
#include <QDialogButtonBox>
#include <QLineEdit>
#include <QPushButton>
#include <QTableWidget>
#include <QTest>

namespace {

class PROPERTIES : public CONDITION_FIXTURE {
protected:
    // Of the boxes that are selected.
    void open(bool is_new = false, BREQ_LOCK_MODE lock_mode = BREQ_LOCK_NONE, bool is_power_up = false) {
        dialog = std::make_unique<BREQ_OBJECT_PROPERTIES_DLG>(nullptr, objects, nullptr, is_new, lock_mode,
                                                              is_power_up);
    }
    // Stands in for the caller of the dialog: the properties that the dialog has set go to each
    // selected box, and others keep their values.
    void accept() {
        for (BREQ_OBJECT* object : objects.get_objects())
            if (object->is_selected()) object->get_properties().copy_set_properties(dialog->get_properties());
    }
    // Looked up on each call, since open() replaces the dialog and its widgets.
    QTableWidget* table() { return dialog->get_parameter_page()->findChild<QTableWidget*>(); }
    QComboBox* setting() { return dialog->get_parameter_page()->findChild<QComboBox*>(); }
    // One "value/when it can change" for each row, as in "2/Never ", with a space after each. An
    // empty value shows up as "/Never ".
    std::string settings() {
        std::string text;
        for (int row = 0; row < table()->rowCount(); ++row)
            text += table()->item(row, 1)->text().toStdString() + '/' +
                    table()->item(row, 2)->text().toStdString() + ' ';
        return text;
    }
    BREQ_OBJECT* select(BREQ_OBJECT* object) {
        object->set_selected(true);
        return object;
    }

    std::unique_ptr<BREQ_OBJECT_PROPERTIES_DLG> dialog;
};

TEST_F(PROPERTIES, looking_changes_nothing) {
    BREQ_OBJECT* comparison = select(add("Greater Than"));
    set(comparison, BREQ_IPROP_PIPELINE_LENGTH, 2);
    open();
    EXPECT_EQ(settings(), "Greater Than/Yes Unsigned Comparison/Never 2/Never ");
    // Selecting a row loads its value into the setting field, which must not count as an edit.
    for (int row = 0; row < 3; ++row)
        table()->selectRow(row);
    accept();
    EXPECT_EQ(comparison->get_int_property(BREQ_IPROP_COMPARISON), 5);
    EXPECT_EQ(comparison->get_int_property(BREQ_IPROP_PIPELINE_LENGTH), 2);
}

TEST_F(PROPERTIES, typing_begins_with_the_first_setting) {
    BREQ_OBJECT* value = select(add("Bus Value"));
    value->get_properties().set_string_property(BREQ_SPROP_BUS_VALUE, "12");
    open();
    // Rebuilding the rows must leave the setting field focused and its text selected, so that "7"
    // replaces "12" and is not added to it.
    dialog->get_parameter_page()->refresh_parameters(); // as after another radix
    ASSERT_EQ(dialog->focusWidget(), setting());
    QTest::keyClicks(dialog->focusWidget(), "7");
    accept();
    EXPECT_EQ(value->get_properties().get_string_property(BREQ_SPROP_BUS_VALUE), "7");
}

TEST_F(PROPERTIES, typing_on_a_row_changes_its_setting) {
    BREQ_OBJECT* shift = select(add("Right Shift"));
    set(shift, BREQ_IPROP_SHIFT_DISTANCE, 3);
    open(false, BREQ_LOCK_TRIGGER_CONDITIONS_ONLY); // the last row is locked
    // Row 0 can be changed and takes "12", without the leading space. Row 2 is locked, so the same
    // keys must change nothing and leave the focus in the table.
    for (const int row : {0, 2}) {
        table()->selectRow(row);
        table()->setFocus();
        for (const char key : {' ', '1', '2'})
            QTest::keyClick(dialog->focusWidget(), key);
    }
    EXPECT_EQ(settings(), "12/Always Right/Always Logical/Never ");
    EXPECT_EQ(dialog->focusWidget(), table());
}

TEST_F(PROPERTIES, the_table_shows_what_was_taken) {
    select(add("Equality"));
    open();
    // "Foo" is neither a choice nor a number, so each row has to go on showing the last value that
    // was taken.
    for (int row = 0; row < table()->rowCount(); ++row) {
        table()->selectRow(row);
        setting()->setEditText("Foo");
    }
    EXPECT_EQ(settings(), "Equality/Yes Unsigned Comparison/Never 0/Never ");
    // Leaves the second dialog with the bus value alone.
    objects.get_objects().front()->set_selected(false);
    select(add("Bus Value"));
    open();
    for (int row = 0; row < table()->rowCount(); ++row)
        if (table()->item(row, 0)->text().contains("Format")) {
            table()->selectRow(row);
            const QString former = table()->item(row, 1)->text();
            setting()->setEditText("Foo");
            EXPECT_EQ(table()->item(row, 1)->text(), former);
        }
}

TEST_F(PROPERTIES, takes_what_is_typed_whole_or_not_at_all) {
    BREQ_OBJECT* comparison = select(add("Less Than"));
    set(comparison, BREQ_IPROP_PIPELINE_LENGTH, 2);
    open();
    // The cases build on one another: "taken" is what the table shows after the typing, and a
    // refused text leaves the value from before. "1,000" must not be read as 1, and case does not
    // matter in names. An empty field is valid and means no value.
    const struct {
        int row;
        const char *typed, *taken;
        unsigned message = 0;
    } cases[] = {
        {0, "Greater Than", "Greater Than"}, // and not the longer one
        {0, "less THAN", "Less Than"},
        {0, "Foo", "Less Than", breq_msg_obreq_invalid_value.get_id()},
        {2, "1,000", "2", breq_msg_obreq_value_out_of_range.get_id()},
        {2, "12", "12"},
        {2, "-1", "12", breq_msg_obreq_value_out_of_range.get_id()},
        {2, "", ""},
    };
    for (const auto& c : cases) {
        // Makes selecting the same row again a real change, so that the field is loaded anew and
        // does not keep the text refused before.
        table()->clearSelection();
        table()->selectRow(c.row);
        setting()->lineEdit()->selectAll();
        QTest::keyClick(setting()->lineEdit(), Qt::Key_Delete);
        QTest::keyClicks(setting()->lineEdit(), c.typed);
        EXPECT_EQ(table()->item(c.row, 1)->text(), c.taken) << c.typed;
        // The table shows the last good value, but check() judges what stands in the field, so a
        // refused text still gives its message.
        const auto message = dialog->check();
        EXPECT_EQ(message ? message->get_id() : 0, c.message) << c.typed;
    }
}

TEST_F(PROPERTIES, what_is_entered_goes_to_all_boxes) {
    BREQ_OBJECT* a = select(add("Less Than"));
    BREQ_OBJECT* b = select(add("Equality"));
    set(b, BREQ_IPROP_PIPELINE_LENGTH, 7);
    // The power-up values differ from the normal ones, so that any mixing of the two would show
    // below.
    a->get_properties().set_int_property(BREQ_IPROP_COMPARISON, 1, BREQ_POWER_UP_COPY);
    b->get_properties().set_int_property(BREQ_IPROP_COMPARISON, 3, BREQ_POWER_UP_COPY);
    open();
    // Where the boxes differ the value is empty: the comparison is 0 and 2, the pipeline length 0
    // and 7.
    EXPECT_EQ(settings(), "/Yes Unsigned Comparison/Never /Never ");
    table()->selectRow(1);
    // Only this row is entered, so only this property may reach both boxes; the rows shown empty
    // must not overwrite what differs.
    setting()->setCurrentIndex(1);
    accept();
    for (const BREQ_OBJECT* object : {a, b})
        EXPECT_EQ(object->get_int_property(BREQ_IPROP_SIGNED_COMPARISON), 1);
    EXPECT_EQ(a->get_int_property(BREQ_IPROP_COMPARISON), 0);
    EXPECT_EQ(b->get_int_property(BREQ_IPROP_COMPARISON), 2);
    EXPECT_EQ(b->get_int_property(BREQ_IPROP_PIPELINE_LENGTH), 7);
    // The power-up trigger has values of its own.
    EXPECT_EQ(a->get_properties().get_int_entry(BREQ_IPROP_COMPARISON, BREQ_POWER_UP_COPY).value, 1);
    EXPECT_EQ(b->get_properties().get_int_entry(BREQ_IPROP_COMPARISON, BREQ_POWER_UP_COPY).value, 3);
}

TEST_F(PROPERTIES, the_check_box_says_what_the_device_can_change) {
    select(add("Less Than"));
    open();
    table()->selectRow(0);
    auto* configurable = dialog->get_parameter_page()->findChild<QCheckBox*>();
    EXPECT_TRUE(configurable->isChecked());
    configurable->click();
    EXPECT_EQ(settings(), "Less Than/No Unsigned Comparison/Never 0/Never ");
    configurable->click();
    EXPECT_EQ(settings(), "Less Than/Yes Unsigned Comparison/Never 0/Never ");
}

TEST_F(PROPERTIES, a_new_box_needs_a_type) {
    BREQ_OBJECT* object = select(objects.create());
    open(true);
    // OK stays disabled until the new box has a type.
    QPushButton* ok = dialog->findChild<QDialogButtonBox*>()->button(QDialogButtonBox::Ok);
    EXPECT_FALSE(ok->isEnabled());
    dialog->get_general_page()->findChild<QComboBox*>()->setCurrentIndex(0);
    EXPECT_TRUE(ok->isEnabled());
    accept();
    EXPECT_EQ(object->get_type(), BREQ_OTYPE_DETECTOR);
}

TEST_F(PROPERTIES, only_what_the_device_can_change_is_editable_in_a_locked_design) {
    BREQ_OBJECT* shift = select(add("Right Shift"));
    set(shift, BREQ_IPROP_SHIFT_DISTANCE, 3);
    set(shift, BREQ_IPROP_SHIFT_TYPE, 1);
    open(false, BREQ_LOCK_TRIGGER_CONDITIONS_ONLY);
    EXPECT_EQ(settings(), "3/Always Right/Always Rotate/Never ");
    EXPECT_FALSE(dialog->get_general_page()->findChild<QComboBox*>()->isEnabled());
    // Distance and direction are marked "Always" and stay editable under this lock; the type is
    // marked "Never" and does not.
    const bool expected[] = {true, true, false};
    for (int row = 0; row < 3; ++row) {
        table()->selectRow(row);
        EXPECT_EQ(setting()->isEnabled(), expected[row]);
    }
    // The reset has to pass over the locked row: "Rotate" stays, while distance and direction are
    // cleared.
    dialog->get_parameter_page()->on_reset_all_button();
    EXPECT_EQ(settings(), "/Always Left/Always Rotate/Never ");

    // Opened for the power-up trigger, the dialog shows that trigger's distance, which is empty,
    // and not the 3 of the box.
    open(false, BREQ_LOCK_NONE, true);
    EXPECT_EQ(settings(), "/Never Left/Never Rotate/Never ");
    EXPECT_TRUE(setting()->isEnabled());
    setting()->setEditText("5");
    accept();
    // The 5 goes to the power-up value alone. The reset in the first dialog was not accepted, so
    // the normal distance is still 3.
    EXPECT_EQ(shift->get_int_property(BREQ_IPROP_SHIFT_DISTANCE), 3);
    EXPECT_EQ(shift->get_properties().get_int_entry(BREQ_IPROP_SHIFT_DISTANCE, BREQ_POWER_UP_COPY).value, 5);
}

} // namespace
