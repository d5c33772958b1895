#include <gtest/gtest.h>
#include <hob_item.h>
#include <hob_model.h>
#include <memory>
#include <QCoreApplication>
#include <zyl_msg_loc.h>

namespace {

class HOB_MODEL_TEST : public testing::Test {
protected:
    MSG_POST* add(MSG_POST_TYPE type, const char* text) {
        m_owned.push_back(std::make_unique<MSG_POST>(type));
        m_owned.back()->fill_args((std::string(text) + "/TEST").c_str());
        return m_owned.back().get();
    }

    QStringList get_texts() const {
        QStringList texts;
        for (int row = 0; row < model.rowCount(); ++row)
            texts += model.item(row, MSWQ_COL_MESSAGE)->text();
        return texts;
    }

    QStringList get_sorted(int column, bool ascending) {
        model.sort_by_column(column, ascending);
        return get_texts();
    }

    std::vector<std::unique_ptr<MSG_POST>> m_owned;
    HOB_MODEL model;
};

void set_location(MSG_POST* msg, const char* file, int line) {
    msg->add_location(std::make_unique<MSG_TEXT_LOCATION_SCHEMA>(file, line));
}

} // namespace

TEST_F(HOB_MODEL_TEST, RowShowsTheMessageAndItsSubMessages) {
    MSG_POST* msg = add(MSG_POST_TYPE_WARNING, "Careful");
    msg->set_id(4711);
    msg->set_source("Fitter");
    msg->set_source_id(3);
    set_location(msg, "top.v", 12);
    msg->add_msg(new MSG_POST(MSG_POST_TYPE_INFO));
    auto* hidden = new MSG_POST(MSG_POST_TYPE_INFO);
    hidden->set_hidden(true);
    msg->add_msg(hidden);
    model.append_msg(msg, true);

    const auto text = [this](int column) { return model.item(0, column)->text(); };
    EXPECT_EQ(text(MSWQ_COL_ID), "4711");
    EXPECT_EQ(text(MSWQ_COL_TIME), "");
    EXPECT_EQ(text(MSWQ_COL_SOURCE), "Fitter");
    EXPECT_EQ(text(MSWQ_COL_FILE), "top.v");
    EXPECT_EQ(text(MSWQ_COL_LINE), "12");
    EXPECT_EQ(text(MSWQ_COL_PARTITION), "3");
    EXPECT_EQ(text(MSWQ_COL_MESSAGE), "Careful");
    ASSERT_EQ(model.item(0)->rowCount(), 1);
    EXPECT_TRUE(model.get_prefixed_msg_text(model.item(0)->child(0)->index()).startsWith("\tInfo"));
    EXPECT_TRUE(model.get_prefixed_msg_text(model.index(0, 0)).endsWith("Careful\n"));
}

TEST_F(HOB_MODEL_TEST, FilteredMessagesAreKeptButNotCounted) {
    model.set_show_type(MSG_POST_TYPE_INFO, false);
    model.append_msg(add(MSG_POST_TYPE_INFO, "info"), true);
    MSG_POST* suppressed = add(MSG_POST_TYPE_WARNING, "suppressed");
    suppressed->set_suppressed(true);
    model.append_msg(suppressed, true);
    model.append_msg(add(MSG_POST_TYPE_ERROR, "error"), true);
    EXPECT_EQ(get_texts(), QStringList({"error"}));
    EXPECT_EQ(model.get_message_count(MSG_POST_TYPE_INFO), 0U);
    EXPECT_EQ(model.get_message_count(MSG_POST_TYPE_ERROR), 1U);
    EXPECT_TRUE(model.is_msgs_hidden());

    model.set_type_shown(MSG_POST_TYPE_INFO, true);
    QCoreApplication::processEvents();
    EXPECT_EQ(get_texts(), QStringList({"info", "error"}));
    EXPECT_FALSE(model.is_msgs_hidden());
    model.set_hide_suppressed(false);
    model.update_rule_changed();
    EXPECT_EQ(get_texts(), QStringList({"info", "suppressed", "error"}));
}

TEST_F(HOB_MODEL_TEST, OnlyFlaggedIgnoresTheTypeFilter) {
    model.set_show_type(MSG_POST_TYPE_INFO, false);
    model.show_only_flagged_messages(true);
    MSG_POST* flagged = add(MSG_POST_TYPE_INFO, "flagged");
    flagged->set_flagged(true);
    model.append_msg(flagged, true);
    model.append_msg(add(MSG_POST_TYPE_ERROR, "plain"), true);
    EXPECT_EQ(get_texts(), QStringList({"flagged"}));
    EXPECT_EQ(model.get_flag_count(), 1);
    EXPECT_EQ(model.get_message_count(MSG_POST_TYPE_INFO), 1U);
}

TEST_F(HOB_MODEL_TEST, CountsFollowTheViewsFilter) {
    for (const char* text : {"red", "green"})
        model.append_msg(add(MSG_POST_TYPE_ERROR, text), true);
    QSortFilterProxyModel filter;
    filter.setSourceModel(&model);
    filter.setFilterKeyColumn(MSWQ_COL_MESSAGE);
    filter.setFilterFixedString("red");
    model.set_filter_model(&filter);
    model.update_total_messages_count();
    EXPECT_EQ(model.get_message_count(MSG_POST_TYPE_ERROR), 1U);
    EXPECT_EQ(model.get_total_item(), 1);
    EXPECT_STREQ(model.get_msg(model.get_last_index())->get_msg_text_c_str(), "red");
}

TEST_F(HOB_MODEL_TEST, SortsByTypeAndExactlyBackwards) {
    for (const int type : {0, 1, 2, 3, 4, 5, 7})
        model.append_msg(add(static_cast<MSG_POST_TYPE>(type), std::to_string(type).c_str()), true);
    model.set_show_type(static_cast<MSG_POST_TYPE>(7), true);
    EXPECT_EQ(get_sorted(MSWQ_COL_TYPE, true), QStringList({"4", "1", "2", "5", "3", "0", "7"}));
    EXPECT_EQ(get_sorted(MSWQ_COL_TYPE, false), QStringList({"7", "0", "3", "5", "2", "1", "4"}));
}

TEST_F(HOB_MODEL_TEST, ColumnsWithoutAValueComeLast) {
    MSG_POST* none = add(MSG_POST_TYPE_INFO, "none");
    MSG_POST* b = add(MSG_POST_TYPE_INFO, "b");
    MSG_POST* a = add(MSG_POST_TYPE_INFO, "A");
    set_location(b, "b.v", 2);
    set_location(a, "A.v", 10);
    b->set_id(2);
    a->set_id(10);
    b->set_source("y");
    a->set_source("X");
    for (MSG_POST* msg : {none, b, a})
        model.append_msg(msg, true);
    EXPECT_EQ(get_sorted(MSWQ_COL_LINE, true), QStringList({"b", "A", "none"}));
    EXPECT_EQ(get_sorted(MSWQ_COL_ID, true), QStringList({"b", "A", "none"}));
    EXPECT_EQ(get_sorted(MSWQ_COL_FILE, true), QStringList({"A", "b", "none"}));
    EXPECT_EQ(get_sorted(MSWQ_COL_SOURCE, true), QStringList({"A", "b", "none"}));
    EXPECT_EQ(get_sorted(MSWQ_COL_TIME, false), QStringList({"A", "b", "none"}));
}
