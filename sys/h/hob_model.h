#pragma once

#include <functional>
#include <map>
#include <mivq_tree_filter_model.h>
#include <QBrush>
#include <QFont>
#include <QIcon>
#include <string>
#include <vector>
#include <zyl_msg.h>

class HOB_ITEM;

enum MSWQ_COL_ENUM : int {
    MSWQ_COL_TYPE = 0,
    MSWQ_COL_ID = 1,
    MSWQ_COL_FLAG = 2,
    MSWQ_COL_TIME = 3,
    MSWQ_COL_SOURCE = 4,
    MSWQ_COL_FILE = 5,
    MSWQ_COL_LINE = 6,
    MSWQ_COL_PARTITION = 7,
    MSWQ_COL_MESSAGE = 8,
    MSWQ_COL_COUNT = 9,
};

// The messages of one tab of the message window. They belong to the display; the model keeps all of them and
// shows those that pass its filters.
class HOB_MODEL : public MIVQ_TREE_FILTER_MODEL {
    Q_OBJECT

public:
    explicit HOB_MODEL(QObject* parent = nullptr);
    ~HOB_MODEL() override;

    // Without `add_to_list` only the row is made: the message is in the list already and is not counted
    // again.
    void append_msg(MSG_POST* msg, bool add_to_list);
    void insert_msg_list(const std::vector<MSG_POST*>& msgs, bool forward);
    void clear_msg();
    // Rebuilds the rows after a filter setting changed.
    void update_rule_changed();
    const std::vector<MSG_POST*>& get_list() const { return m_msgs; }

    void set_show_type(MSG_POST_TYPE type, bool show);
    bool get_show_type(MSG_POST_TYPE type) const;
    void set_hide_suppressed(bool hide) { m_hide_suppressed = hide; }
    void show_only_flagged_messages(bool only) { m_only_flagged = only; }
    void set_prev_cmp_msgs_hidden(bool hidden) { m_prev_cmp_msgs_hidden = hidden; }
    bool get_prev_cmp_msgs_hidden() const { return m_prev_cmp_msgs_hidden; }
    bool get_filter_search_status() const { return m_filter_search_status; }
    // Whether messages of the last run or of any type are hidden.
    bool is_msgs_hidden() const;

    unsigned get_message_count(MSG_POST_TYPE type) const;
    std::map<MSG_POST_TYPE, unsigned> get_total_messages_count() const { return m_counts; }
    void increment_message_count(MSG_POST_TYPE type, bool notify);
    void clear_total_messages_count();
    // Counts the rows that pass the view's filter.
    void update_total_messages_count();
    int get_flag_count() const { return m_flag_count; }
    void clear_flag_count() { m_flag_count = 0; }
    void increment_flag_count(bool notify);
    // Whether the message or one below it is flagged.
    bool is_flagged(const MSG_POST* msg) const;

    // Rows and indexes are those of the filter when there is one, unless a name says otherwise.
    MSG_POST* get_msg(const QModelIndex& index) const;
    MSG_POST* get_msg(int row) const;
    int get_row_count(const QModelIndex& parent = {}) const;
    QModelIndex get_index_on_row_col(int row, int column, const QModelIndex& parent = {}) const;
    QModelIndex get_index_from_source(int row) const;
    int get_total_item(const QModelIndex& parent = {}) const;
    QModelIndex get_last_index(const QModelIndex& parent = {}) const;

    // The message with its prefix as one line, indented by its depth.
    QString get_prefixed_msg_text(const HOB_ITEM* item) const;
    QString get_prefixed_msg_text(const QModelIndex& index) const;
    QString get_prefixed_msg_text_from_filter_index(const QModelIndex& index) const;
    static QString get_header_for_column(MSWQ_COL_ENUM column);

    // Append all messages in that order; the caller removes the old rows first.
    void sort_type(bool ascending);
    void sort_id(bool ascending);
    void sort_flag(bool ascending);
    void sort_time(bool ascending);
    void sort_source(bool ascending);
    void sort_file(bool ascending);
    void sort_line(bool ascending);
    void sort_partition(bool ascending);
    void sort_text(bool ascending);
    void emit_show_sort_indicator(int column, Qt::SortOrder order);

    // What the message window asks for: the rows in a new order, or a type shown or hidden. The second takes
    // effect when the event loop runs.
    void sort_by_column(int column, bool ascending) override;
    void set_type_shown(int type, bool shown) override;
    QString get_row_text(const QModelIndex& row) const override {
        return get_prefixed_msg_text_from_filter_index(row);
    }
    void show_location(const QModelIndex& row) override;

signals:
    void show_sort_indicator(int column, Qt::SortOrder order);
    void view_update_option_changed(QString text, bool, bool);
    void view_update_reset_filter();
    void view_update_reset_search();
    void view_update_tab_changed(int tab);
    void updated_message_count(MSG_POST_TYPE type, int count);
    void updated_flag_count(int count);
    void updated_total_messages_count();

public slots:
    // Relay what one view of the tab changed to the others.
    void view_option_changed(QString text, bool first, bool second);
    void view_reset_filter();
    void view_reset_search();
    void view_tab_changed(int tab);

private:
    using LESS = std::function<bool(const MSG_POST*, const MSG_POST*)>;

    QList<QStandardItem*> make_row(MSG_POST* msg) const;
    bool is_suppressed(const MSG_POST* msg) const;
    HOB_ITEM* get_item(const QModelIndex& index) const;
    QModelIndex map_from_source(const QModelIndex& index) const;
    void sort(bool ascending, const LESS& less);

    std::map<MSG_POST_TYPE, bool> m_shown_types;
    bool m_prev_cmp_msgs_hidden = false;
    bool m_hide_suppressed;
    bool m_only_flagged = false;
    bool m_update_pending = false;
    std::vector<MSG_POST*> m_msgs;
    bool m_filter_search_status = false;
    std::map<MSG_POST_TYPE, unsigned> m_counts;
    int m_flag_count = 0;
    std::map<int, QIcon> m_type_icons;
    QIcon m_flag_icon;
    QFont m_cell_font;
    std::map<int, QBrush> m_type_brushes;
};
