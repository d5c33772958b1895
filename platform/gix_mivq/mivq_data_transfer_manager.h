#pragma once

#include "mivq_instance_name.h"

#include <QVariant>

class QMimeData;

// Reads and writes what the suite's tools exchange by drag and drop.
class MIVQ_DATA_TRANSFER_MANAGER {
public:
    // The one object of the process.
    static MIVQ_DATA_TRANSFER_MANAGER* get_instance();

    // The dragged design nodes as a MIVQ_INSTANCE_NAME_LIST; invalid when there are none or the data is
    // damaged.
    QVariant get_instance_name_list_transfer_data(const QMimeData* data) const;

    // Adds the nodes to `data` in the form read above.
    void set_instance_name_list_transfer_data(QMimeData* data, const MIVQ_INSTANCE_NAME_LIST& names) const;

private:
    MIVQ_DATA_TRANSFER_MANAGER() = default;
};
