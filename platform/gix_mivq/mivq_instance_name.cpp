/*
 * Stores an instance name in a QDataStream and reads it back. Both operators have to keep the same
 * order and widths: name, type, flags, then the lower index pair before the second.
 */
#include "mivq_instance_name.h"

MIVQ_INSTANCE_NAME::MIVQ_INSTANCE_NAME(const QString& name, int node_type, unsigned flags,
                                       QPair<int, int> first_dimension, QPair<int, int> second_dimension)
    : m_name(name)
    , m_node_type(node_type)
    , m_flags(flags)
    , m_first_dimension(first_dimension)
    , m_second_dimension(second_dimension) {}

QDataStream& operator<<(QDataStream& stream, const MIVQ_INSTANCE_NAME& name) {
    // The casts fix each number at 32 bits, whatever the width of int on the platform.
    return stream << name.get_name() << qint32(name.get_node_type()) << quint32(name.get_flags())
                  << qint32(name.get_first_dimension().first) << qint32(name.get_first_dimension().second)
                  << qint32(name.get_second_dimension().first) << qint32(name.get_second_dimension().second);
}

QDataStream& operator>>(QDataStream& stream, MIVQ_INSTANCE_NAME& name) {
    qint32 type = 0, bounds[4] = {};
    quint32 flags = 0;
    // Numbers go through locals of the widths written above. If the stream ends early they become
    // 0, and just the stream's status tells.
    stream >> name.m_name >> type >> flags >> bounds[0] >> bounds[1] >> bounds[2] >> bounds[3];
    name.m_node_type = type;
    name.m_flags = flags;
    name.m_first_dimension = {bounds[0], bounds[1]};
    name.m_second_dimension = {bounds[2], bounds[3]};
    return stream;
}
