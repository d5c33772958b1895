#include "widget/breq_segment_combo_box.h"

#include <QSignalBlocker>
#include <zyl_msg.h>

// A count of samples or segments; from 1024 on in units of that.
static QString get_count_text(int count) {
    return count < 1024 ? QString::number(count) : QStringLiteral("%1 K").arg(count / 1024);
}

void BREQ_SEGMENT_COMBO_BOX::sample_depth_changed(int index) {
    const QSignalBlocker blocker(this);
    clear();
    if (index <= 0) {
        addItem("0 segments");
        setEnabled(false);
        return;
    }
    MSG_CHECK(index <= 12, "BREQ");
    const int depth = 32 << index;
    for (int count = 2; count <= depth; count *= 2)
        addItem(QStringLiteral("%1  %2 sample segments")
                    .arg(get_count_text(count), get_count_text(depth / count)));
}
