/*
 * Checks what the view paints, what its tool tips say and what it remembers between refreshes,
 * instances and tabs. The painted texts are caught by a recorder in place of a screen, and tips
 * are fetched by sending help events to points computed from the view's own grid and axis. Changes
 * reach the view through the manager, the window's settings or a capture; many of them show only
 * after a refresh, whose hints also decide what is kept.
 */
#include "text_recorder.h"
#include "view_test.h"

#include <fstream>
#include <gmock/gmock.h>
#include <kyo_proj.h>
#include <mvr_tx_instance.h>
#include <QHelpEvent>
#include <QPainter>
#include <QScrollBar>
#include <QToolTip>
#include <view/breq_node.h>

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace {

class VIEW : public VIEW_TEST {
protected:
    // Paints one whole frame and returns its texts in the order in which they were drawn. The
    // painter has to end before the recorder is read.
    QStringList get_texts() {
        TEXT_RECORDER texts(view.size());
        QPainter painter(&texts);
        view.paint_frame(&painter, view.rect());
        painter.end();
        return texts.get_texts();
    }
    void set_light_format(MVR_DATA_GROUP_DISPLAY_TYPE format) {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.set_node_group_display_type(1, format);
    }
};

// light counts from 0 to 7, two samples each.
const std::vector<std::string> COUNTING = {"0011001100110011", "0000111100001111", "0000000011111111",
                                           "0110011000110011", "0000000000001100"};

} // namespace

TEST_F(VIEW, ShowsSignalsAndTheirConditionsOnTheSetupTab) {
    // light starts collapsed, so its members are missing here. The numbers are the nodes in use
    // for data and for the trigger, and the number of the condition.
    EXPECT_THAT(get_texts(), ElementsAre("   walk", "Lock mode:", "Node", "Data Enable", "Trigger Enable",
                                         "Trigger Conditions", "Type", "Alias", "Name", "5", "5", "1",
                                         "request", "light", "Xh", "walk"));
    view.toggle_node_expansion(1);
    EXPECT_THAT(get_texts(), Contains("light[1]"));
    // The view reads this list when it is refreshed, not when it paints.
    window.hidden_nodes = QStringList{"light[1]"};
    EXPECT_THAT(get_texts(), Contains("light[1]")) << "kept until the next refresh";
    refresh();
    EXPECT_THAT(get_texts(), Not(Contains("light[1]")));
}

TEST_F(VIEW, ShowsThatATriggerValueIsCut) {
    const QString name = "green for cars, red for pedestrians";
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.create_mnemonic_table(1, "lights", {name}, {"001"}, manager.get_nodes(-1));
        manager.set_trigger_value(name, 1, 0, -1);
    }
    refresh();
    // Exactly one text has "green" in it, and it isn't the whole name.
    EXPECT_THAT(get_texts().filter("green"), ElementsAre(Not(name)));
}

TEST_F(VIEW, ShowsTenOfTheTriggerLevelsThatAFileHas) {
    std::ifstream file(path("crossing.wdk"));
    std::string text{std::istreambuf_iterator<char>(file), {}};
    const std::size_t first = text.find("<level ");
    // Cuts out the first level with both its tags; 8 is the length of the closing one.
    const std::string level = text.substr(first, text.find("</level>") + 8 - first);
    // Twelve copies and the one that was there make 13 levels.
    for (int i = 0; i < 12; ++i)
        text.insert(first, level);
    // The stream is a temporary, so the file is written and closed before it is opened below.
    std::ofstream(path("levels.wdk")) << text;
    open("levels.wdk");
    ASSERT_EQ(manager.get_trigger_object()->get_trigger_level(), 13);
    refresh();
    // Wide enough that a missing "11" comes from the limit and not from the edge of the view.
    view.resize(2000, 300);
    const QStringList texts = get_texts();
    EXPECT_THAT(texts, Contains("10"));
    EXPECT_THAT(texts, Not(Contains("11")));
}

TEST_F(VIEW, ShowsValuesInEveryRadixOnTheDataTab) {
    capture(COUNTING);
    // One text is expected for each run of equal values, so 16 samples give eight. With three
    // bits, 100b is 4 or, signed, -4. Bars are drawn without any text.
    const struct {
        MVR_DATA_GROUP_DISPLAY_TYPE format;
        QStringList values;
    } cases[] = {
        {MVR_GTYPE_HEX, {"0h", "1h", "2h", "3h", "4h", "5h", "6h", "7h"}},
        {MVR_GTYPE_BIN, {"000b", "001b", "010b", "011b", "100b", "101b", "110b", "111b"}},
        {MVR_GTYPE_SIGNED_DEC, {"0", "1", "2", "3", "-4", "-3", "-2", "-1"}},
        {MVR_GTYPE_MNEMONICS, {"0h", "1h", "2h", "3h", "4h", "5h", "6h", "7h"}},         // there is no table
        {MVR_GTYPE_MNEMONICS_PLUG_IN, {"0h", "1h", "2h", "3h", "4h", "5h", "6h", "7h"}}, // nor a plug-in
        {MVR_GTYPE_BAR, {}},
    };
    for (const auto& row : cases) {
        set_light_format(row.format);
        QStringList texts = get_texts();
        // light is collapsed, so everything drawn between its name and that of walk belongs to its
        // wave.
        const qsizetype first = texts.indexOf("light") + 1;
        EXPECT_EQ(texts.mid(first, texts.indexOf("walk", first) - first), row.values) << row.format;
    }
}

TEST_F(VIEW, TellsWhyThereIsNothingToSee) {
    show_tab(BREQ_WINDOW::TAB_DATA);
    EXPECT_THAT(get_texts(), Contains("No samples"));
    // The bus and its members are hidden by name one by one.
    window.hidden_nodes = QStringList{"request", "light", "light[0]", "light[1]", "light[2]", "walk"};
    refresh();
    EXPECT_THAT(get_texts(), Contains("All nodes hidden"));
    // The hidden names are still set, but having no nodes at all is the reason that is told.
    manager.close_document();
    refresh();
    EXPECT_THAT(get_texts(), Contains("No nodes"));
}

TEST_F(VIEW, ExplainsItsCells) {
    // Asks for the tip at a point 10 pixels below the cell's top and, unless told otherwise, 10
    // from its left.
    const auto get_tip = [this](int row, int column, int x = 10) {
        const QPoint point = view.make_grid().get_cell(row, column).frame.topLeft() + QPoint(x, 10);
        QHelpEvent event(QEvent::ToolTip, point, view.mapToGlobal(point));
        QApplication::sendEvent(&view, &event);
        return QToolTip::text().toStdString();
    };
    struct TIP {
        int row;
        int column;
        const char* text;
        int x = 10;
    };
    const auto check = [&](const std::vector<TIP>& tips) {
        for (const TIP& tip : tips)
            EXPECT_EQ(get_tip(tip.row, tip.column, tip.x), tip.text) << tip.row << ' ' << tip.column;
    };
    // Rows 0 to 2 are the header, so the nodes start at 3.
    constexpr int REQUEST = 3, LIGHT = 4;
    {
        const BREQ_ACTION_GUARD guard(&manager);
        // Node 2 is light[2]: the bus is then only partly in the trigger, and the header counts 4
        // nodes instead of 5.
        BREQ_NODE(&manager, manager.get_nodes(-1), 2).set_trigger_enabled(false);
    }
    check({{REQUEST, BREQ_COLUMN_TYPE, "Input Pin"},
           {LIGHT, BREQ_COLUMN_TYPE, "Output Pin Bus"},
           {LIGHT, BREQ_COLUMN_ALIAS, "click to set alias"},
           {LIGHT, BREQ_COLUMN_DATA_ENABLE, "Data Capture Enabled"},
           {LIGHT, BREQ_COLUMN_TRIGGER_ENABLE, "Trigger Partially Enabled"},
           {REQUEST, BREQ_COLUMN_LEVEL_0, "Rising Edge"},
           {2, BREQ_COLUMN_TRIGGER_ENABLE, "Trigger Enable: 4 nodes used"},
           {2, BREQ_COLUMN_LEVEL_0, "Trigger Condition 1"}});
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.set_node_alias(0, "<b>go</b>");
        manager.set_node_alias(1, QString(130, 'w'));
    }
    // An alias is shown as it was typed, so its markup has to be escaped. A long one is broken
    // after 120 letters, which leaves 10 for the second line. The string behind c_str() lives
    // until this call ends, so check() mustn't keep the tips.
    check({{REQUEST, BREQ_COLUMN_ALIAS, "<p>&lt;b&gt;go&lt;/b&gt;</p>"},
           {LIGHT, BREQ_COLUMN_ALIAS, (std::string(120, 'w') + "\nwwwwwwwwww").c_str()}});
    // The trigger is at sample 2, so the first sample is numbered -2. Samples 8 to 11 are marked
    // invalid, and 5/8 of the width falls on about sample 10, hence "No Data" there.
    capture(COUNTING, 2, "11T1111100001111");
    const int end = view.make_grid().get_column_width(BREQ_COLUMN_WAVE) - 5;
    check({{LIGHT, BREQ_COLUMN_WAVE, "0h"},
           {LIGHT, BREQ_COLUMN_WAVE, "7h", end},
           {REQUEST, BREQ_COLUMN_WAVE, "1", end},
           {REQUEST, BREQ_COLUMN_WAVE, "No Data", end * 5 / 8},
           {0, BREQ_COLUMN_NAME, manager.get_log()},
           {0, BREQ_COLUMN_WAVE, "click to insert time bar", end},
           {2, BREQ_COLUMN_WAVE, "Sample -2"}});
}

TEST_F(VIEW, TipsAgreeWithTheNumbersOfSegments) {
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.set_segmented_acquisition_mode(true);
        manager.set_number_of_segments("4");
    }
    // The calculation below depends on segments of 32 samples.
    ASSERT_EQ(manager.get_segment_size(), 32);
    capture(std::vector(5, std::string(128, '0')), 0, std::string(128, '1'));
    const BREQ_GRID grid = view.make_grid();
    // Five pixels above the end of the header lies the row of sample numbers. Sample 70 is in the
    // third segment: 70 - 2 * 32 = 6.
    const QPoint point(view.make_axis(grid).get_x(70) + 1, grid.get_header_height() - 5);
    QHelpEvent event(QEvent::ToolTip, point, view.mapToGlobal(point));
    QApplication::sendEvent(&view, &event);
    EXPECT_EQ(QToolTip::text(), "Sample 6");
}

TEST_F(VIEW, TipsNameSymbolsAndGaps) {
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.set_storage_qualifier_type("Transitional");
        manager.create_mnemonic_table(1, "lights", {"green"}, {"001"}, manager.get_nodes(-1));
    }
    capture(COUNTING, 0, "T11B111111111111");
    const BREQ_GRID grid = view.make_grid();
    const auto get_tip = [&](int row) {
        // Points at sample 2, where the wires of light read 001. The table calls this value green,
        // and the tip adds the number itself.
        const QPoint point(view.make_axis(grid).get_x(2) + 1,
                           grid.get_cell(row, BREQ_COLUMN_WAVE).frame.center().y());
        QHelpEvent event(QEvent::ToolTip, point, view.mapToGlobal(point));
        QApplication::sendEvent(&view, &event);
        return QToolTip::text().toStdString();
    };
    EXPECT_EQ(get_tip(1), "Gap 0");
    EXPECT_EQ(get_tip(4), "green (1h)");
}

TEST_F(VIEW, NoticesThatAProjectOpensAndCloses) {
    EXPECT_FALSE(view.is_project_open());
    // No refresh follows the opening or the closing, so the view has to look for the project
    // whenever it is asked.
    ASSERT_EQ(PROJ_PROJECT::open(path("crossing"), "", false), PROJ_SUCCESS);
    EXPECT_TRUE(view.is_project_open());
    EXPECT_TRUE(view.does_device_lack_resource());
    // Leaves no project open behind this test.
    proj_dyn_impl_close_project();
    EXPECT_FALSE(view.is_project_open());
}

TEST_F(VIEW, RowsAndColumnsHaveRoomForLargeFonts) {
    QFont font = view.font();
    font.setPixelSize(40);
    view.setFont(font);
    // The sizes are measured in an update, so the new font needs one before the grid is made.
    view.on_update(nullptr, BREQ_HINT_TRIGGER | BREQ_HINT_REFRESH | BREQ_HINT_SWITCHED);
    const BREQ_GRID grid = view.make_grid();
    for (const int row : {0, 1, 2, 3})
        EXPECT_GE(grid.get_row_height(row), view.fontMetrics().height()) << row;
    // The heading of a level has its number and its type side by side.
    EXPECT_GE(grid.get_column_width(BREQ_COLUMN_LEVEL_0), view.fontMetrics().horizontalAdvance("1Basic AND"));
}

TEST_F(VIEW, KeepsColumnWidthsWithTheSession) {
    const int width = view.make_grid().get_column_width(BREQ_COLUMN_NAME);
    // The new width is given as the position of the column's right edge, so the widths before it
    // are added to get 222.
    view.set_column_width(BREQ_COLUMN_NAME, view.make_grid().get_width_before(BREQ_COLUMN_NAME) + 222);
    const auto get_width = [this](int column) {
        // A second view on the same manager can know the width only from what the first one
        // stored.
        BREQ_VIEW other(nullptr, &manager, &host);
        other.on_update(nullptr, BREQ_HINT_TRIGGER | BREQ_HINT_REFRESH | BREQ_HINT_SWITCHED);
        return other.make_grid().get_column_width(column);
    };
    EXPECT_EQ(get_width(BREQ_COLUMN_NAME), 222);
    // Too small a width is raised, here from 1 to 10, and a column without a stored width gets its
    // default.
    const int fewer[] = {1, 55}; // of a program with fewer columns
    manager.get_tx_session()->set_global_data("column width", fewer, 2);
    EXPECT_EQ(get_width(BREQ_COLUMN_TYPE), 10);
    EXPECT_EQ(get_width(BREQ_COLUMN_ALIAS), 55);
    EXPECT_EQ(get_width(BREQ_COLUMN_NAME), width);
}

TEST_F(VIEW, GoesWithTheInstanceThatIsShown) {
    capture(COUNTING);
    view.select_node(0, true);
    view.on_zoom_in();
    // The capture has 16 samples, so 3 is a place for a time bar and 99 isn't.
    const int bars[] = {3, 99};
    manager.get_tx_instance()->set_position_data("timebars", bars, 2);
    refresh();
    // A plain refresh keeps the selection. The one with the switched hint below drops it and reads
    // the time bars of the instance.
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre(0));
    const auto get_count = [this] { return view.make_axis(view.make_grid()).get_count(); };
    view.on_fit_in_window();
    // Fitting shows all 16 samples, and zooming in once halves them to 8. This has to survive both
    // refreshes that follow.
    view.on_zoom_in();
    refresh(BREQ_HINT_TRIGGER | BREQ_HINT_REFRESH | BREQ_HINT_SWITCHED);
    EXPECT_THAT(view.get_selected_nodes(), ElementsAre());
    EXPECT_THAT(view.get_time_bars().get_samples(), ElementsAre(3)) << "the other is no sample";
    EXPECT_EQ(get_count(), 8);
    refresh(BREQ_HINT_TRIGGER | BREQ_HINT_REBUILD); // another capture was deleted
    EXPECT_EQ(get_count(), 8);
    manager.close_document();
    refresh();
    EXPECT_EQ(view.get_time_bars().get_count(), 0);
    EXPECT_EQ(get_count(), 0);
}

TEST_F(VIEW, KeepsThePlaceOfEachInstanceAndTab) {
    constexpr int SWITCHED = BREQ_HINT_TRIGGER | BREQ_HINT_REFRESH | BREQ_HINT_SWITCHED;
    MVR_TX_SESSION* session = manager.get_tx_session();
    // The new instance has to get number 1, which the guard and the calls below rely on.
    ASSERT_EQ(session->create_wendrak_instance("other"), 1);
    {
        const BREQ_ACTION_GUARD guard(&manager, 1);
        session->get_trigger_at(1, false)->append_node("walk", MVR_STYPE_REGISTER, MVR_MTYPE_CLASSIC_TAP,
                                                       false);
    }
    MVR_DATA_LOG* log = session->create_new_log(1);
    // 64 samples against the 16 of the first instance, so the counts tell whose place is shown.
    fill_log(log, {std::string(64, '0')}, "", 32);
    manager.set_view_log(1, log);
    capture(COUNTING);
    view.on_zoom_in();
    const auto get_count = [this] { return view.make_axis(view.make_grid()).get_count(); };
    ASSERT_EQ(get_count(), 8);
    // Goes to the other instance, seen whole, and back to the first one, still zoomed in.
    for (const int row : {1, 0}) {
        manager.set_instance(row);
        // At this moment the manager has changed instances but the view hasn't been told. Laying
        // out must not store the old place for the new instance.
        view.lay_out(); // as its tab does, before the hint comes
        refresh(SWITCHED);
        EXPECT_EQ(get_count(), row ? 64 : 8);
    }

    const auto get_first = [this] { return view.make_axis(view.make_grid()).get_first(); };
    // With 8 samples in sight, half of them lie before the center: 9 - 4 = 5.
    view.center_on_sample(9, true);
    ASSERT_EQ(get_first(), 5);
    window.tab = {BREQ_WINDOW::TAB_ADVANCED};
    // So small that the bars have a way to go. Moving them on the advanced tab must not move the
    // place on the data tab.
    view.resize(800, 80);
    for (QScrollBar* bar : view.findChildren<QScrollBar*>())
        bar->setValue(bar->maximum());
    window.tab = {BREQ_WINDOW::TAB_DATA};
    view.lay_out();
    EXPECT_EQ(get_first(), 5);
}
