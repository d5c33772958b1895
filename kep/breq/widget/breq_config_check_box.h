#pragma once

#include <plv_constants.h>
#include <QCheckBox>

// Tells which part of a flow program may change while the device runs.
class BREQ_CONFIG_CHECK_BOX : public QCheckBox {
    Q_OBJECT

public:
    BREQ_CONFIG_CHECK_BOX(const QString& text, PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option)
        : QCheckBox(text) {
        connect(this, &QCheckBox::toggled, this,
                [this, option](bool checked) { emit toggled(option, checked); });
    }

signals:
    void toggled(PLV_FLOW_CONTROL_RUNTIME_CONFIG_OPTION option, bool checked);
};
