/*
 * Drives the canvas of the advanced trigger by mouse, key and action events, and checks the
 * condition drawn on it, its undo history and the mark for a modified document. The fixture opens
 * the demonstration, makes its first condition an advanced one and shows it; tests then reach the
 * boxes through the manager. A properties dialog blocks the key press that opens it, so its answer
 * must be arranged beforehand with answer() or during_dialog(). Several tests save and reopen the
 * file to see what is kept.
 */
#include "../controller/controller_test.h"

#include <advanced/breq_object_edits.h>
#include <advanced/breq_object_widget.h>
#include <condition/breq_object.h>
#include <condition/breq_trigger_object.h>
#include <dialog/breq_general_widget.h>
#include <dialog/breq_object_properties_dlg.h>
#include <dialog/breq_parameter_widget.h>
#include <kyo_flow.h>
#include <kyo_proj.h>
#include <mivq_action_enum.h>
#include <QApplication>
#include <QComboBox>
#include <QLineEdit>
#include <QScrollBar>
#include <QTest>
#include <QTimer>
#include <QtTest/qtestspontaneevent.h>
#include <QWheelEvent>

namespace {

// The first trigger condition of the demonstration, to be drawn.
class CANVAS : public CONTROLLER_TEST {
protected:
    // The condition must be advanced and its tab the current one before refresh(), which makes the
    // canvas take over what is shown.
    CANVAS() {
        open_demo();
        manager.set_advanced_trigger(0, MVR_LTYPE_ADVANCED);
        window.tab = {BREQ_WINDOW::TAB_ADVANCED, 0};
        canvas.resize(900, 700);
        canvas.show();
        refresh();
    }

    void refresh() { canvas.on_update(nullptr, BREQ_HINT_CANVAS); }
    // Looked up anew at each call, as opening a file or rebuilding the canvas may replace the
    // condition and its boxes.
    BREQ_TRIGGER_OBJECT* condition() { return manager.get_shown_condition(); }
    BREQ_OBJECT_ARRAY* objects() { return condition()->get_objects(); }
    BREQ_OBJECT* result() { return objects()->find_object_of_type(BREQ_OTYPE_RESULT); }

    // As the canvas prints it.
    std::string equation() {
        // The text comes in two passes, one for the selected boxes and one for the rest, with
        // blanks where the other pass has its text. Laid over one another, "Bus> " and "    5"
        // give "Bus>5".
        BREQ_OBJECT* input = result()->get_first_child();
        std::string text;
        for (const bool selected_pass : {false, true}) {
            const std::string part = input ? input->get_equation_text(selected_pass, 0).toStdString() : "";
            text.resize(part.size(), ' ');
            for (std::size_t i = 0; i < part.size(); ++i)
                if (part[i] != ' ') text[i] = part[i];
        }
        return text;
    }

    // No window manager gives the focus back after a dialog.
    void focus() {
        canvas.activateWindow();
        canvas.setFocus();
        // If the wait fails, this leaves just focus(), and the caller goes on.
        ASSERT_TRUE(QTest::qWaitFor([this] { return canvas.hasFocus(); }));
    }
    void click(BREQ_OBJECT* object) {
        focus();
        QTest::mouseClick(&canvas, Qt::LeftButton, {}, object->get_rect().center());
    }
    void press(Qt::Key key) {
        focus();
        QTest::keyClick(&canvas, key);
    }
    void trigger(MIVQ_ACTION_ENUM id) {
        focus();
        // Qt ignores trigger() on a disabled action, so a test that expects an effect also finds
        // out whether the action was enabled.
        manager.get_action(id)->trigger();
    }
    bool is_enabled(MIVQ_ACTION_ENUM id) {
        focus();
        return manager.get_action(id)->isEnabled();
    }

    // Calls `act` as soon as a properties dialog is open.
    void during_dialog(const std::function<void(BREQ_OBJECT_PROPERTIES_DLG*)>& act) {
        // The dialog runs its own event loop within the call that opens it, so code after that
        // call would come too late. A timer without an interval fires in that loop instead, and
        // waits until the active modal widget is a properties dialog. If none opens, it goes on
        // waiting for a later one.
        auto* timer = new QTimer(&canvas);
        QObject::connect(timer, &QTimer::timeout, [=] {
            auto* dialog = qobject_cast<BREQ_OBJECT_PROPERTIES_DLG*>(QApplication::activeModalWidget());
            if (!dialog) return;
            // Stopped before acting, or it could fire again if the action runs an event loop.
            timer->stop();
            timer->deleteLater();
            act(dialog);
        });
        timer->start();
    }
    // Answers the next properties dialog: with the type, null for Cancel, and a value of the first parameter.
    void answer(const char* type, const QString& value = {}) {
        during_dialog([=](BREQ_OBJECT_PROPERTIES_DLG* dialog) {
            if (!type) {
                dialog->reject();
                return;
            }
            auto* types = dialog->get_general_page()->findChild<QComboBox*>();
            types->setCurrentIndex(types->findText(type));
            // The parameter page has to follow the new type before its first box is looked up.
            dialog->get_parameter_page()->refresh_parameters();
            if (!value.isEmpty()) dialog->get_parameter_page()->findChild<QComboBox*>()->setEditText(value);
            dialog->accept();
        });
    }

    // A member of this class and not of the base, so it is destroyed before the manager to which
    // it points.
    BREQ_OBJECT_WIDGET canvas{nullptr, &manager, nullptr};
};

TEST_F(CANVAS, draws_a_condition_by_keys_and_keeps_it_in_the_file) {
    ASSERT_TRUE(result());
    EXPECT_FALSE(is_enabled(MIVQ_UNDO_ACTION));
    click(result());
    answer("Comparison Operator", "Greater Than");
    // Appends an input to the selected box and selects it. So the bus needs no click on the
    // comparison first, whereas the value, which comes after the bus, does.
    press(Qt::Key_A);
    answer("Bus");
    press(Qt::Key_A);
    click(result()->get_first_child());
    answer("Bus Value", "5");
    press(Qt::Key_A);
    EXPECT_EQ(equation(), "Bus>5");
    EXPECT_TRUE(window.is_modified);

    trigger(MIVQ_UNDO_ACTION);
    EXPECT_EQ(equation(), "Bus>");
    trigger(MIVQ_REDO_ACTION);
    EXPECT_EQ(equation(), "Bus>5");

    ASSERT_TRUE(manager.save_document(path("drawn.wdk").c_str()));
    // The file keeps the boxes but not their history, so nothing can be undone after opening.
    open("drawn.wdk");
    refresh();
    EXPECT_EQ(equation(), "Bus>5");
    EXPECT_FALSE(is_enabled(MIVQ_UNDO_ACTION));
    EXPECT_FALSE(window.is_modified);
}

TEST_F(CANVAS, properties_that_stay_as_they_are_are_no_edit) {
    click(result());
    answer("Bus Value", "5");
    press(Qt::Key_A);
    ASSERT_TRUE(manager.save_document(path("drawn.wdk").c_str()));
    const int position = condition()->get_history()->get_position();
    // Accepting the dialog unchanged must leave the document unmodified and the history where it
    // was; changing 5 to 6 adds one step. The bool counts as 0 or 1 in the sum below.
    for (const bool is_changed : {false, true}) {
        click(result()->get_first_child());
        during_dialog([=](BREQ_OBJECT_PROPERTIES_DLG* dialog) {
            if (is_changed) dialog->get_parameter_page()->findChild<QComboBox*>()->setEditText("6");
            dialog->accept();
        });
        trigger(MIVQ_CANVAS_PROPERTIES_ACTION);
        EXPECT_EQ(window.is_modified, is_changed);
        EXPECT_EQ(condition()->get_history()->get_position(), position + is_changed);
    }
}

// As the signal shows its values: "green" is one of the lights.
TEST_F(CANVAS, a_value_begins_with_the_radix_of_the_bus_that_it_is_compared_with) {
    manager.create_mnemonic_table(1, "lights", {"red", "green"}, {"100", "001"});
    click(result());
    answer("Comparison Operator", "Equality");
    press(Qt::Key_A);
    BREQ_OBJECT* comparison = result()->get_first_child();
    // The first operand is the bus, named "light" below, whose table the second one is to use.
    for (const int type : {BREQ_OTYPE_BUS, BREQ_OTYPE_BUS_VALUE}) {
        BREQ_OBJECT* input = objects()->create();
        input->set_type(type);
        comparison->attach_child(input, false);
    }
    comparison->get_first_child()->get_properties().set_string_property(BREQ_SPROP_BUS_NAME, "light");
    comparison->set_expanded(true);
    objects()->arrange();
    BREQ_OBJECT* value = comparison->get_children().back();
    const int position = condition()->get_history()->get_position();
    // Accepted empty, the dialog gives no value, so neither a table nor a step in the history may
    // come of it.
    for (const char* typed : {"", "green"}) {
        click(value);
        during_dialog([=](BREQ_OBJECT_PROPERTIES_DLG* dialog) {
            auto* setting = dialog->get_parameter_page()->findChild<QComboBox*>();
            EXPECT_GE(setting->findData("green"), 0);
            setting->setEditText(typed);
            dialog->accept();
        });
        trigger(MIVQ_CANVAS_PROPERTIES_ACTION);
        const bool is_given = *typed;
        EXPECT_EQ(value->get_properties().get_string_property(BREQ_SPROP_MNEMONIC_TABLE),
                  is_given ? "lights" : "");
        EXPECT_EQ(condition()->get_history()->get_position(), position + is_given);
    }
    EXPECT_EQ(equation(), "light=green");

    // There is no light "1", also where the table is gone, or no value was given before.
    const auto type = [&](const char* text) {
        click(value);
        during_dialog([=](BREQ_OBJECT_PROPERTIES_DLG* dialog) {
            dialog->get_parameter_page()->findChild<QComboBox*>()->setEditText(text);
            dialog->accept();
        });
        trigger(MIVQ_CANVAS_PROPERTIES_ACTION);
    };
    // The former value is a symbol of a known table, one of a table that doesn't exist, or
    // nothing. In these three cases "1" is no symbol, so no table is set and the value counts as
    // hexadecimal.
    for (const auto& [former, table] : {std::pair("green", "lights"), {"green", "gone"}, {"", ""}}) {
        value->get_properties().set_string_property(BREQ_SPROP_BUS_VALUE, former);
        value->get_properties().set_string_property(BREQ_SPROP_MNEMONIC_TABLE, table);
        type("1");
        EXPECT_EQ(value->get_properties().get_string_property(BREQ_SPROP_MNEMONIC_TABLE), "") << former;
        EXPECT_EQ(value->get_properties().get_int_property(BREQ_IPROP_DISPLAY_FORMAT), BREQ_BUS_VALUE_HEX);
    }
    // As boxes show them.
    const std::tuple<const char*, const char*, int> marked[] = {{"5h", "5", BREQ_BUS_VALUE_HEX},
                                                                {"7o", "7", BREQ_BUS_VALUE_OCTAL},
                                                                {"101b", "101", BREQ_BUS_VALUE_BINARY},
                                                                {"-2", "-2", BREQ_BUS_VALUE_DECIMAL}};
    // A suffix gives the radix and isn't stored with the digits, while "-2" is taken as decimal.
    // The box puts both together again: "7o" is kept as "7" in octal and shown as "7o".
    for (const auto& [typed, digits, format] : marked) {
        type(typed);
        EXPECT_EQ(value->get_bus_value_text(), typed);
        EXPECT_EQ(value->get_properties().get_string_property(BREQ_SPROP_BUS_VALUE), digits);
        EXPECT_EQ(value->get_properties().get_int_property(BREQ_IPROP_DISPLAY_FORMAT), format);
    }
    // A symbol of several tables is that of the bus, also from a spreadsheet.
    manager.create_mnemonic_table(2, "signals", {"green"}, {"1"});
    // "green" is in both tables now, and the one that the bus uses decides. The line break must
    // not become part of the symbol.
    type("green\n");
    EXPECT_EQ(value->get_properties().get_string_property(BREQ_SPROP_MNEMONIC_TABLE), "lights");
}

// Or a bus that shows -64 would be above 100.
TEST_F(CANVAS, a_comparison_takes_the_sign_of_its_first_bus) {
    const auto is_signed = [](const BREQ_OBJECT* comparison) {
        return comparison->get_int_property(BREQ_IPROP_SIGNED_COMPARISON) == 1;
    };
    const auto add_bus = [&](int width) {
        BREQ_OBJECT* bus = objects()->create({100, 100});
        bus->set_type(BREQ_OTYPE_BUS);
        bus->get_properties().set_string_property(BREQ_SPROP_BUS_NAME, "light");
        for (int bit = 0; bit < width; ++bit) {
            BREQ_OBJECT* node = objects()->create();
            node->set_type(BREQ_OTYPE_NODE);
            node->set_name(QString("light[%1]").arg(bit));
            bus->attach_child(node, false);
        }
        return bus;
    };
    const auto paste_onto = [&](BREQ_OBJECT* object) {
        click(object);
        canvas.on_edit_paste();
    };
    // Looks for the row of "light", which must be in the list for the loop to end.
    int group = 0;
    while (std::string_view(manager.get_nodes(-1)->get_node_name(group)) != "light")
        ++group;
    // Signed decimal and signed line set the flag, unsigned decimal and bar clear it. Hexadecimal
    // and sign-magnitude leave it as it was, and so does a bus with 2 of the 3 bits.
    struct {
        MVR_DATA_GROUP_DISPLAY_TYPE radix;
        int width;
        bool was_signed, is_signed;
    } const cases[] = {
        {MVR_GTYPE_SIGNED_DEC, 3, false, true},   {MVR_GTYPE_LINE_SIGNED, 3, false, true},
        {MVR_GTYPE_UNSIGNED_DEC, 3, true, false}, {MVR_GTYPE_BAR, 3, true, false},
        {MVR_GTYPE_HEX, 3, true, true},           {MVR_GTYPE_SIGN_MAGNITUDE_DEC, 3, false, false},
        {MVR_GTYPE_SIGNED_DEC, 2, false, false}, // only some of its bits
    };
    for (const auto& c : cases) {
        {
            const BREQ_ACTION_GUARD guard(&manager);
            manager.set_node_group_display_type(group, c.radix);
        }
        BREQ_OBJECT* bus = add_bus(c.width);
        breq_select_only(objects(), bus);
        canvas.on_edit_copy();
        breq_delete_selected(objects());
        click(result());
        answer("Comparison Operator");
        press(Qt::Key_A);
        BREQ_OBJECT* comparison = result()->get_first_child();
        comparison->get_properties().set_int_property(BREQ_IPROP_SIGNED_COMPARISON, c.was_signed);
        paste_onto(comparison);
        ASSERT_EQ(comparison->get_children().size(), 1u);
        EXPECT_EQ(is_signed(comparison), c.is_signed) << c.radix << " " << c.width;

        // The next one changes nothing, nor does a copy.
        comparison->get_properties().set_int_property(BREQ_IPROP_SIGNED_COMPARISON, !c.is_signed);
        // The flag was just set to the opposite, so a second bus or a copy that touched it would
        // show.
        if (c.width == 3) paste_onto(comparison);
        EXPECT_EQ(is_signed(comparison), !c.is_signed) << c.radix;
        canvas.on_edit_select_all();
        canvas.on_edit_copy();
        canvas.on_edit_paste();
        for (const BREQ_OBJECT* object : objects()->get_objects())
            EXPECT_TRUE(object->get_type() != BREQ_OTYPE_COMPARISON || is_signed(object) != c.is_signed);
        // Clears the canvas for the next case. Result stays, as the next click needs it.
        canvas.on_edit_select_all();
        canvas.on_edit_delete();
    }

    // One that is inserted behind the bus begins with its sign.
    breq_select_only(objects(), add_bus(3));
    // The last case has left the group in signed decimal, and this bus has all 3 bits.
    answer("Comparison Operator");
    press(Qt::Key_I);
    EXPECT_TRUE(is_signed(objects()->find_object_of_type(BREQ_OTYPE_COMPARISON)));
}

// Before the value is linked with a bus, nothing proposes its radix.
TEST_F(CANVAS, a_typed_symbol_brings_its_mnemonic_table) {
    manager.create_mnemonic_table(1, "lights", {"red", "green"}, {"100", "001"});
    manager.create_mnemonic_table(2, "signals", {"red", "stop"}, {"01", "10"});
    // "red" is in both tables, so neither may be chosen.
    const std::pair<const char*, const char*> cases[] = {
        {"green", "lights"}, {"stop", "signals"}, {"red", ""}};
    for (const auto& [typed, table] : cases) {
        click(result());
        answer("Bus Value", typed);
        press(Qt::Key_A);
        const BREQ_PROPERTY& properties = result()->get_first_child()->get_properties();
        EXPECT_EQ(properties.get_string_property(BREQ_SPROP_BUS_VALUE), typed);
        EXPECT_EQ(properties.get_string_property(BREQ_SPROP_MNEMONIC_TABLE), table) << typed;
        // Takes the value away again; properties refers to it and must not be used after this.
        trigger(MIVQ_UNDO_ACTION);
    }
}

TEST_F(CANVAS, an_undo_after_a_save_counts_as_an_edit) {
    click(result());
    answer("Bit Value");
    press(Qt::Key_A);
    ASSERT_TRUE(manager.save_document(path("drawn.wdk").c_str()));
    EXPECT_FALSE(window.is_modified);
    // What counts is whether the history stands where it was at the save: undoing departs from the
    // saved state, and redoing comes back to it.
    trigger(MIVQ_UNDO_ACTION);
    EXPECT_TRUE(window.is_modified);
    trigger(MIVQ_REDO_ACTION);
    EXPECT_FALSE(window.is_modified);
}

TEST_F(CANVAS, an_undo_leads_back_to_what_was_compiled) {
    EXPECT_EQ(PROJ_PROJECT::open(path("crossing"), "", false), PROJ_SUCCESS);
    const auto needs_compilation = [this] {
        bool is_full = false, is_incremental = false;
        manager.get_tx_session()->check_instance_compilation_type_at(0, &is_full, &is_incremental);
        return is_full || is_incremental;
    };
    click(result());
    answer("Bit Value");
    press(Qt::Key_A);
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    FLOW_ARGUMENTS arguments;
    arguments.flow = FSTR_FLOW_FULL_COMPILATION;
    EXPECT_EQ(flow_execute(&arguments), GEN_EXE_RETURN_CODE_SUCCESSFUL);
    click(result()->get_first_child());
    press(Qt::Key_Delete);
    EXPECT_TRUE(needs_compilation());
    // Saved without the box, the file differs from what was compiled. The undo then restores the
    // compiled condition, and that, not the last save, decides whether to compile again.
    ASSERT_TRUE(manager.save_document(path("crossing.wdk").c_str()));
    trigger(MIVQ_UNDO_ACTION);
    EXPECT_FALSE(needs_compilation());
    proj_dyn_impl_close_project();
}

TEST_F(CANVAS, a_cancelled_insertion_leaves_no_trace) {
    click(result());
    answer("Logical Operator");
    press(Qt::Key_A);
    // Leaves something to redo, which a cancelled insertion must not wipe out.
    trigger(MIVQ_UNDO_ACTION);
    for (const Qt::Key key : {Qt::Key_A, Qt::Key_I}) {
        click(result());
        answer(nullptr);
        press(key);
        EXPECT_EQ(objects()->get_count(), 1);
        EXPECT_FALSE(is_enabled(MIVQ_UNDO_ACTION));
        EXPECT_TRUE(is_enabled(MIVQ_REDO_ACTION));
    }
    answer(nullptr);
    // A double click on the empty canvas asks for a new box too.
    QTest::mouseDClick(&canvas, Qt::LeftButton, {}, {100, 100});
    EXPECT_EQ(objects()->get_count(), 1);
}

TEST_F(CANVAS, an_insertion_ends_when_its_condition_goes_out_of_sight) {
    ASSERT_TRUE(manager.save_document(path("drawn.wdk").c_str()));
    click(result());
    // The dialog is not answered here. The update has to end it, or the key press below would not
    // return.
    during_dialog(
        [this](auto*) { canvas.on_update(nullptr, static_cast<int>(BREQ_HINT_CANVAS | BREQ_HINT_REBUILD)); });
    press(Qt::Key_A);
    EXPECT_EQ(objects()->get_count(), 1);
    EXPECT_FALSE(window.is_modified);
}

TEST_F(CANVAS, an_inserted_comparison_gets_a_bus_for_each_signal) {
    for (const char* name : {"request", "walk"}) {
        BREQ_OBJECT* node = objects()->create({100, *name == 'w' ? 200 : 100});
        node->set_type(BREQ_OTYPE_NODE);
        node->set_name(name);
        node->set_selected(true);
    }
    // Both selected signals become operands of the new comparison, which takes buses, so each one
    // is wrapped in its own.
    answer("Comparison Operator");
    press(Qt::Key_I);
    const BREQ_OBJECT* comparison = objects()->find_object_of_type(BREQ_OTYPE_COMPARISON);
    ASSERT_EQ(comparison->get_children().size(), 2u);
    for (const BREQ_OBJECT* bus : comparison->get_children())
        EXPECT_EQ(bus->get_type(), BREQ_OTYPE_BUS);
    EXPECT_EQ(comparison->get_first_child()->get_first_child()->get_name(), "request");
}

// As long as nothing is drawn, Result follows the size of the canvas, and the same size brings
// back the same place.
TEST_F(CANVAS, the_result_of_a_new_condition_is_in_the_middle) {
    const QPoint place = result()->get_position();
    canvas.resize(1200, 500);
    EXPECT_NE(result()->get_position(), place);
    canvas.resize(900, 700);
    EXPECT_EQ(result()->get_position(), place);
}

// The undo must lead to the place for 1200 by 500, not to the one from before the resize.
TEST_F(CANVAS, undoing_everything_leaves_the_result_in_the_middle) {
    canvas.resize(1200, 500);
    const QPoint place = result()->get_position();
    click(result());
    answer("Bit Value");
    press(Qt::Key_A);
    trigger(MIVQ_UNDO_ACTION);
    EXPECT_EQ(result()->get_position(), place);
}

TEST_F(CANVAS, a_condition_is_shown_again_at_its_scale) {
    ASSERT_TRUE(manager.save_document(path("drawn.wdk").c_str()));
    canvas.set_zoom(20);
    ASSERT_TRUE(manager.save_document(path("drawn.wdk").c_str()));
    open("drawn.wdk");
    // A second canvas has no scale of its own yet, so the 20 has to come from the document.
    BREQ_OBJECT_WIDGET other(nullptr, &manager, nullptr);
    other.on_update(nullptr, BREQ_HINT_CANVAS);
    EXPECT_EQ(other.get_zoom(), 20);
}

TEST_F(CANVAS, names_are_no_markup) {
    result()->set_alias("x");
    BREQ_OBJECT* node = objects()->create({100, 100});
    node->set_type(BREQ_OTYPE_NODE);
    // Qt shows a tool tip that looks like markup as rich text and would try to load the image, so
    // the name has to be escaped.
    node->set_name("<img src='/dev/zero'>");
    QTest::mouseMove(&canvas, {5, 5}); // the mouse may rest on the box already
    QTest::mouseMove(&canvas, node->get_rect().center());
    EXPECT_TRUE(canvas.toolTip().contains("&lt;img")) << canvas.toolTip().toStdString();
}

TEST_F(CANVAS, looking_at_a_hidden_mistake_is_no_edit) {
    click(result());
    answer("Logical Operator");
    press(Qt::Key_A);
    result()->set_expanded(false);
    // Makes the closed state the recorded one. Painting opens the box to show the mistake in it,
    // and this must not become a step of its own.
    condition()->get_history()->record();
    const int position = condition()->get_history()->get_position();
    canvas.grab();
    // Lets run what the painting may have put off.
    QCoreApplication::processEvents();
    EXPECT_TRUE(result()->is_expanded());
    EXPECT_EQ(condition()->get_history()->get_position(), position);
}

TEST_F(CANVAS, what_may_be_edited_follows_the_lock_mode_and_the_power_up_trigger) {
    click(result());
    answer("Logical Operator");
    press(Qt::Key_A);
    click(result()->get_first_child());
    const MIVQ_ACTION_ENUM structure[] = {MIVQ_CUT_ACTION, MIVQ_DELETE_ACTION, MIVQ_CANVAS_DETACH_ACTION,
                                          MIVQ_CANVAS_APPEND_ACTION};
    for (const MIVQ_ACTION_ENUM id : structure)
        EXPECT_TRUE(is_enabled(id)) << id;
    manager.set_lock_mode(BREQ_LOCK_TRIGGER_CONDITIONS_ONLY, true);
    canvas.on_update(nullptr, 0);
    for (const MIVQ_ACTION_ENUM id : structure)
        EXPECT_FALSE(is_enabled(id)) << id;
    for (const MIVQ_ACTION_ENUM id :
         {MIVQ_COPY_ACTION, MIVQ_CANVAS_RENAME_ACTION, MIVQ_CANVAS_PROPERTIES_ACTION})
        EXPECT_TRUE(is_enabled(id)) << id;
    // Keys and double clicks must respect the lock as the actions do: Result and the operator
    // remain, and nothing is added.
    press(Qt::Key_Delete);
    QTest::mouseDClick(&canvas, Qt::LeftButton, {}, {100, 100});
    EXPECT_EQ(objects()->get_count(), 2);
}

TEST_F(CANVAS, a_link_whose_release_is_lost_is_an_edit_all_the_same) {
    click(result());
    answer("Logical Operator");
    press(Qt::Key_A);
    const auto pull_off = [this] {
        const QPoint output = result()->get_first_child()->get_output_port_rect().center();
        QTest::mousePress(&canvas, Qt::LeftButton, {}, output);
        // Built by hand to say that the left button is still down; no release follows it.
        QMouseEvent move(QEvent::MouseMove, QPointF(20, 40), canvas.mapToGlobal(QPointF(20, 40)),
                         Qt::NoButton, Qt::LeftButton, {});
        QApplication::sendEvent(&canvas, &move);
        EXPECT_FALSE(result()->get_first_child());
    };
    pull_off();
    // The next press ends the pulling that had no release, and records it, so that a single undo
    // restores the link.
    QTest::mouseClick(&canvas, Qt::LeftButton, {}, {20, 40});
    trigger(MIVQ_UNDO_ACTION);
    ASSERT_TRUE(result()->get_first_child());

    // A new box may be asked for meanwhile, and refused.
    pull_off();
    answer(nullptr);
    press(Qt::Key_I);
    QTest::mouseClick(&canvas, Qt::LeftButton, {}, {20, 40});
    EXPECT_FALSE(result()->get_first_child());
    trigger(MIVQ_UNDO_ACTION);
    ASSERT_TRUE(result()->get_first_child());

    // The box may be deleted meanwhile.
    pull_off();
    press(Qt::Key_Delete);
    QTest::mouseClick(&canvas, Qt::LeftButton, {}, {20, 40});
    EXPECT_EQ(objects()->get_count(), 1);
    // One undo brings back both the box and its link, so the pulling and the deletion make one
    // step.
    trigger(MIVQ_UNDO_ACTION);
    ASSERT_TRUE(result()->get_first_child());

    // It has not happened when the condition goes out of sight meanwhile.
    pull_off();
    // The rebuild discards the pulling, so the link is back without an undo.
    canvas.on_update(nullptr, static_cast<int>(BREQ_HINT_CANVAS | BREQ_HINT_REBUILD));
    EXPECT_TRUE(result()->get_first_child());
}

TEST_F(CANVAS, an_alias_is_typed_into_the_box) {
    click(result());
    press(Qt::Key_F2);
    QWidget* edit = canvas.findChild<QLineEdit*>();
    ASSERT_TRUE(edit);
    QTest::keyClicks(edit, "sta");
    QWheelEvent turn({}, edit->mapToGlobal(QPointF()), {}, {0, 120}, Qt::NoButton, {}, Qt::NoScrollPhase,
                     false);
    // Qt offers a spontaneous wheel event to the parent if the editor doesn't take it, so the
    // canvas may see it as from a real mouse.
    QSpontaneKeyEvent::setSpontaneous(&turn); // as those of the user are
    qApp->notify(edit, &turn);
    QTest::keyClicks(edit, "rt");
    EXPECT_EQ(result()->get_alias(), "") << "the wheel doesn't end it";
    QTest::keyClick(edit, Qt::Key_Return);
    EXPECT_EQ(result()->get_alias(), "start");
    trigger(MIVQ_UNDO_ACTION);
    EXPECT_EQ(result()->get_alias(), "");

    // It counts as soon as something else is done, but for Escape, and takes the place of the former one.
    const struct {
        const char* typed;
        bool is_cancelled;
        const char* alias;
    } cases[] = {{"x", false, "x"}, {"y", true, "x"}, {"y", false, "y"}};
    // The cases build on each other: Escape drops "y" and leaves the "x" of the first case, which
    // the third one replaces.
    for (const auto& c : cases) {
        click(result());
        press(Qt::Key_F2);
        // The editor just opened has the focus, whereas a search among the children might find an
        // earlier one.
        edit = QApplication::focusWidget();
        QTest::keyClicks(edit, c.typed);
        if (c.is_cancelled) QTest::keyClick(edit, Qt::Key_Escape);
        QTest::mouseClick(&canvas, Qt::LeftButton, {}, {20, 60});
        EXPECT_EQ(result()->get_alias(), c.alias);
    }
}

TEST_F(CANVAS, zoom_and_scroll_bars_move_the_boxes) {
    const QPoint place = result()->get_position();
    const auto bars = canvas.findChildren<QScrollBar*>();
    for (QScrollBar* bar : bars)
        bar->setValue(bar->value() + 7);
    EXPECT_EQ(result()->get_position(), place - QPoint(7, 7));
    // The larger of the two angles decides the direction: 120, one notch of a usual wheel, moves
    // the boxes by 30, and the 5 is ignored.
    for (const QPoint turn : {QPoint(120, 5), QPoint(5, 120)}) {
        QWheelEvent event({}, {}, {}, turn, Qt::NoButton, {}, Qt::NoScrollPhase, false);
        const QPoint former = result()->get_position();
        QApplication::sendEvent(&canvas, &event);
        EXPECT_EQ(result()->get_position() - former, turn.x() > turn.y() ? QPoint(30, 0) : QPoint(0, 30));
    }
    // Zooming in lowers the number down to 1, where the action is switched off and further calls
    // change nothing.
    for (int i = 0; i < 12; ++i)
        trigger(MIVQ_ZOOM_IN_ACTION);
    EXPECT_EQ(canvas.get_zoom(), 1);
    EXPECT_FALSE(is_enabled(MIVQ_ZOOM_IN_ACTION));
    trigger(MIVQ_FIT_IN_WINDOW_ACTION);
    EXPECT_EQ(canvas.get_zoom(), 10);
    EXPECT_EQ(manager.get_int_state(-1, "advanced trigger zoom level", 0), 10);
}

TEST_F(CANVAS, forgets_boxes_that_are_gone) {
    click(result());
    press(Qt::Key_F2);
    // The alias editor is still open, and the canvas was showing boxes of the document now closed.
    // The painting that follows must do without them and leave no editor; the click and the key
    // then find no condition. No answer is arranged, so a dialog would block here.
    manager.close_document();
    canvas.grab();
    EXPECT_FALSE(canvas.findChild<QLineEdit*>());
    QTest::mouseClick(&canvas, Qt::LeftButton, {}, {100, 100});
    press(Qt::Key_I);
    open_demo();
    refresh();
    canvas.grab();
}

} // namespace
