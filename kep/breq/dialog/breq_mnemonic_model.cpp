/*
 * Shows a set that belongs to the caller as two columns, and edits it in place with is_edited set.
 * The last row has no entry behind it; is_entry() tells it from the others. Typing there goes from
 * setData() to add_entry(), which sorts the entry in, whereas a changed pattern of an existing
 * entry keeps its row.
 */
#include "dialog/breq_mnemonic_model.h"

#include "dialog/breq_mnemonic_set.h"
#include "value/breq_trigger_value.h"

#include <algorithm>

namespace {

const QString NEW_ENTRY = "<<new>>";
// Unlike the text above, this one is stored in the entry as its symbol.
const QString NO_SYMBOL = "<enter symbol>";

} // namespace

void BREQ_MNEMONIC_MODEL::show_set(BREQ_MNEMONIC_SET* set) {
    beginResetModel();
    m_set = set;
    endResetModel();
}

bool BREQ_MNEMONIC_MODEL::is_entry(const QModelIndex& index) const {
    // Without a set there are no rows and thus no valid index, so m_set is not touched then.
    return index.isValid() && index.row() < std::ssize(m_set->entries);
}

int BREQ_MNEMONIC_MODEL::add_entry(const BREQ_MNEMONIC_ENTRY& entry) {
    std::vector<BREQ_MNEMONIC_ENTRY>& entries = m_set->entries;
    m_set->is_edited = true;
    // The row of new entries becomes this one and moves to its place, so that who edits it goes with it.
    const int last = static_cast<int>(entries.size());
    // The views are told of a new row below the old last one, and dataChanged then turns that old
    // row into the entry. The entry passed in must not be an element of this set, as push_back may
    // move them.
    beginInsertRows({}, last + 1, last + 1);
    entries.push_back(entry);
    endInsertRows();
    emit dataChanged(index(last, PATTERN), index(last, SYMBOL));
    const auto is_behind = [&](const BREQ_MNEMONIC_ENTRY& other) { return other.pattern > entry.pattern; };
    // With 00, 10 and 11 present, a new 01 is stored at row 3, the first greater pattern is at row
    // 1, and the rotation gives 00, 01, 10, 11.
    const auto place = std::find_if(entries.begin(), entries.end(), is_behind);
    if (place == entries.end()) return last;
    const int row = static_cast<int>(place - entries.begin());
    beginMoveRows({}, last, last, {}, row);
    std::rotate(place, entries.end() - 1, entries.end());
    endMoveRows();
    return row;
}

void BREQ_MNEMONIC_MODEL::delete_entry(int row) {
    if (!is_entry(index(row, PATTERN))) return;
    beginRemoveRows({}, row, row);
    m_set->entries.erase(m_set->entries.begin() + row);
    m_set->is_edited = true;
    endRemoveRows();
}

int BREQ_MNEMONIC_MODEL::rowCount(const QModelIndex& parent) const {
    return m_set && !parent.isValid() ? static_cast<int>(m_set->entries.size()) + 1 : 0;
}

int BREQ_MNEMONIC_MODEL::columnCount(const QModelIndex& parent) const {
    return parent.isValid() ? 0 : COLUMN_COUNT;
}

QVariant BREQ_MNEMONIC_MODEL::data(const QModelIndex& index, int role) const {
    if (role != Qt::DisplayRole && role != Qt::EditRole) return {};
    if (!is_entry(index)) return NEW_ENTRY;
    const BREQ_MNEMONIC_ENTRY& entry = m_set->entries[static_cast<std::size_t>(index.row())];
    return index.column() == PATTERN ? entry.pattern : entry.symbol;
}

QVariant BREQ_MNEMONIC_MODEL::headerData(int section, Qt::Orientation orientation, int role) const {
    if (orientation != Qt::Horizontal || role != Qt::DisplayRole) return {};
    return section == PATTERN ? "Pattern" : "Mnemonic";
}

Qt::ItemFlags BREQ_MNEMONIC_MODEL::flags(const QModelIndex& index) const {
    return QAbstractTableModel::flags(index) | Qt::ItemIsEditable;
}

bool BREQ_MNEMONIC_MODEL::setData(const QModelIndex& index, const QVariant& value, int role) {
    // An editor on the last row opens with the text for new entries, so leaving it unchanged must
    // not add one.
    if (role != Qt::EditRole || value == data(index, role)) return false;
    const QString text = breq_drop_line_end(value.toString());
    const QString pattern = breq_read_mnemonic_pattern(text, m_set->width);
    const QString symbol = text.isEmpty() ? NO_SYMBOL : text;
    if (index.column() == PATTERN && pattern.isNull()) {
        emit pattern_refused(text);
        return false;
    }
    if (!is_entry(index)) {
        add_entry(index.column() == PATTERN ? BREQ_MNEMONIC_ENTRY{pattern, NO_SYMBOL}
                                            : BREQ_MNEMONIC_ENTRY{QString(m_set->width, 'X'), symbol});
        return true;
    }
    BREQ_MNEMONIC_ENTRY& entry = m_set->entries[static_cast<std::size_t>(index.row())];
    (index.column() == PATTERN ? entry.pattern : entry.symbol) = index.column() == PATTERN ? pattern : symbol;
    m_set->is_edited = true;
    emit dataChanged(index, index);
    return true;
}
