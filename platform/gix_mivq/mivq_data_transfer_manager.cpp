/*
 * Packs design node names into a private MIME format and unpacks them again: a 32-bit count, then
 * the entries one after the other. Both directions must keep the same layout, and the reader
 * checks it because dropped data can come from anywhere.
 */
#include "mivq_data_transfer_manager.h"

#include <QIODevice>
#include <QMimeData>

namespace {

const QString NAME_LIST_FORMAT = QStringLiteral("application/x-kettric_instance_name_list_data");

// An entry takes at least this many bytes: an empty name and six numbers.
constexpr qsizetype SMALLEST_ENTRY = 4 + 6 * 4;

} // namespace

MIVQ_DATA_TRANSFER_MANAGER* MIVQ_DATA_TRANSFER_MANAGER::get_instance() {
    static MIVQ_DATA_TRANSFER_MANAGER manager;
    return &manager;
}

QVariant MIVQ_DATA_TRANSFER_MANAGER::get_instance_name_list_transfer_data(const QMimeData* data) const {
    if (!data || !data->hasFormat(NAME_LIST_FORMAT)) return {};
    const QByteArray bytes = data->data(NAME_LIST_FORMAT);
    QDataStream stream(bytes);
    quint32 count = 0;
    stream >> count;
    // Checked before the list is allocated: 60 bytes have room for the count and two smallest
    // entries of 28, so a count of 3 is refused.
    if (count > bytes.size() / SMALLEST_ENTRY) return {};
    MIVQ_INSTANCE_NAME_LIST names(count);
    for (MIVQ_INSTANCE_NAME& name : names)
        stream >> name;
    // Entries that run past the end spoil the stream's status, and then the whole list is dropped.
    return stream.status() == QDataStream::Ok ? QVariant::fromValue(names) : QVariant();
}

void MIVQ_DATA_TRANSFER_MANAGER::set_instance_name_list_transfer_data(
    QMimeData* data, const MIVQ_INSTANCE_NAME_LIST& names) const {
    QByteArray bytes;
    QDataStream stream(&bytes, QIODevice::WriteOnly);
    stream << quint32(names.size());
    for (const MIVQ_INSTANCE_NAME& name : names)
        stream << name;
    data->setData(NAME_LIST_FORMAT, bytes);
}
