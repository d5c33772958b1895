#pragma once

#include "hob_auto_names.h"

#include <mivq_dialog.h>

class QButtonGroup;

// Asks in which tool to locate.
class HOB_SELECTION_DLG : public MIVQ_DIALOG {
    Q_OBJECT

public:
    explicit HOB_SELECTION_DLG(QWidget* parent);

    // The chosen target of "locate"; HOB_AUTO_AUTO_VALUE_INVALID for the design file, which the caller finds.
    HOB_AUTO_VALUE_ENUM get_target() const;

private:
    QButtonGroup* m_tools; // by target
};
