#pragma once

#include <QDataStream>
#include <QList>
#include <QMetaType>
#include <QPair>
#include <QString>

// Name of a design node or bus as the node finder and drags hand it over.
class MIVQ_INSTANCE_NAME {
public:
    // Bits of the flags.
    enum FLAG : unsigned { OUTPUT_PIN = 0x8, POST_FITTING = 0x2000 };

    MIVQ_INSTANCE_NAME() = default;
    MIVQ_INSTANCE_NAME(const QString& name, int node_type, unsigned flags,
                       QPair<int, int> first_dimension = {}, QPair<int, int> second_dimension = {});

    // Full hierarchical name.
    QString get_name() const { return m_name; }

    // 0 a single node, 3 a kind that cannot be tapped, any other value a bus.
    int get_node_type() const { return m_node_type; }

    unsigned get_flags() const { return m_flags; }

    // Bounds of a bus; a bound below 1 in the second dimension means that there is none.
    QPair<int, int> get_first_dimension() const { return m_first_dimension; }
    QPair<int, int> get_second_dimension() const { return m_second_dimension; }

    bool operator==(const MIVQ_INSTANCE_NAME& other) const = default;

private:
    friend QDataStream& operator>>(QDataStream& stream, MIVQ_INSTANCE_NAME& name);

    QString m_name;
    int m_node_type = 0;
    unsigned m_flags = 0;
    QPair<int, int> m_first_dimension;
    QPair<int, int> m_second_dimension;
};

QDataStream& operator<<(QDataStream& stream, const MIVQ_INSTANCE_NAME& name);
QDataStream& operator>>(QDataStream& stream, MIVQ_INSTANCE_NAME& name);

using MIVQ_INSTANCE_NAME_LIST = QList<MIVQ_INSTANCE_NAME>;

Q_DECLARE_METATYPE(MIVQ_INSTANCE_NAME)
