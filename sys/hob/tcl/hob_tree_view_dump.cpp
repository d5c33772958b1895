/*
 * Turns the content of tree views into text and makes it the result of a Tcl command. The command
 * looks up the views by window title and object name, builds a TREE_DUMP for each and joins their
 * texts. TREE_DUMP looks through one proxy to the QStandardItemModel and walks its items
 * recursively, appending to a single string. Rows therefore follow the source model, whatever a
 * proxy sorts or filters; the proxy serves to ask the view what is expanded.
 */
#include "hob_auto_names.h"
#include "hob_command_support.h"
#include "hob_ui_commands.h"

#include <QAbstractProxyModel>
#include <QStandardItemModel>
#include <QTreeView>

namespace {

// The content of a tree view as text: a line for each item, indented by its depth.
class TREE_DUMP {
public:
    TREE_DUMP(const QTreeView& view, bool show_color)
        : m_view(view)
        , m_show_color(show_color)
        , m_proxy(qobject_cast<QAbstractProxyModel*>(view.model()))
        , m_model(qobject_cast<QStandardItemModel*>(m_proxy ? m_proxy->sourceModel() : view.model())) {}

    // Other models cannot be read.
    bool is_possible() const { return m_model != nullptr; }

    QString get_text() const {
        QString text;
        for (int row = 0; row < m_model->rowCount(); ++row)
            add_item(*m_model->invisibleRootItem(), row, 0, text);
        return text;
    }

private:
    // Writes the row's line, then recurses into the children, which Qt hangs on the item in column
    // 0. Without that item the first cell is empty and there is nothing to descend into, but the
    // other columns are still written.
    void add_item(const QStandardItem& parent, int row, int depth, QString& text) const {
        const QStandardItem* item = parent.child(row);
        text += QString(depth, '\t') + (item ? get_cell(*item) : QString());
        for (int column = 1; column < m_model->columnCount(); ++column)
            if (const QStandardItem* cell = parent.child(row, column)) text += '\t' + get_cell(*cell);
        text += '\n';
        for (int child = 0; item && child < item->rowCount(); ++child)
            add_item(*item, child, depth + 1, text);
    }

    // A checked leaf "A" gives "A (checkState: Checked) ", and with colors " color: #ff0000"
    // follows for a red icon. An item that isn't checkable gives its bare text, even when colors
    // are asked for.
    QString get_cell(const QStandardItem& item) const {
        constexpr int SHOWN_TEXT = Qt::UserRole + 1; // of items that paint themselves
        QString text = item.data(SHOWN_TEXT).toString();
        if (text.isEmpty()) text = item.text();
        if (!item.isCheckable()) return text;
        // Indexed by Qt::CheckState, whose values are 0, 1 and 2 in this order.
        static const char* const STATES[] = {"Unchecked", "Partially Checked", "Checked"};
        text += QString(" (checkState: ") + STATES[item.checkState()];
        if (item.hasChildren() && is_expanded(item)) text += ", Expanded";
        text += ") ";
        if (m_show_color && !item.hasChildren()) text += " color: " + get_color(item);
        return text;
    }

    bool is_expanded(const QStandardItem& item) const {
        // The view knows the indexes of the model it was given, so behind a proxy the source index
        // has to be mapped first.
        return m_view.isExpanded(m_proxy ? m_proxy->mapFromSource(item.index()) : item.index());
    }

    static QString get_color(const QStandardItem& item) {
        // One pixel stands for the whole icon. Without an icon the image is null, and the invalid
        // QColor is then named "#000000", the same as black.
        const QImage image = item.icon().pixmap(QSize(1, 1), QIcon::Normal, QIcon::Off).toImage();
        return (image.isNull() ? QColor() : QColor(image.pixel(0, 0))).name();
    }

    const QTreeView& m_view;
    const bool m_show_color;
    // Must stay declared before m_model, whose initializer reads it.
    const QAbstractProxyModel* m_proxy;
    const QStandardItemModel* m_model;
};

} // namespace

int hob_cmd_treeview_dump_content(Tcl_Interp* interp, const ZTCL_ARGS& args) {
    QString text;
    for (const QPointer<QTreeView>& view : hob_find_all_named<QTreeView>(args)) {
        const TREE_DUMP dump(*view, args.get_no_arg_option("show_color"_option));
        if (dump.is_possible()) text += dump.get_text();
    }
    hob_set_result(interp, text.toStdString());
    return TCL_OK;
}
