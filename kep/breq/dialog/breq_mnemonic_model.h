#pragma once

#include <QAbstractTableModel>

struct BREQ_MNEMONIC_ENTRY;
struct BREQ_MNEMONIC_SET;

// The entries of a mnemonic table, and below them a row whose editing makes a new one.
class BREQ_MNEMONIC_MODEL : public QAbstractTableModel {
    Q_OBJECT

public:
    enum COLUMN { PATTERN, SYMBOL, COLUMN_COUNT };

    using QAbstractTableModel::QAbstractTableModel;

    void show_set(BREQ_MNEMONIC_SET* set); // null shows nothing
    bool is_entry(const QModelIndex& index) const;
    // By pattern, behind equal ones. Gives its row.
    int add_entry(const BREQ_MNEMONIC_ENTRY& entry);
    void delete_entry(int row); // nothing for a row without entry

    int rowCount(const QModelIndex& parent = {}) const override;
    int columnCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;
    QVariant headerData(int section, Qt::Orientation orientation, int role) const override;
    Qt::ItemFlags flags(const QModelIndex& index) const override;
    bool setData(const QModelIndex& index, const QVariant& value, int role) override;

signals:
    void pattern_refused(const QString& text); // that was typed; the entry stays as it is

private:
    BREQ_MNEMONIC_SET* m_set = nullptr;
};
