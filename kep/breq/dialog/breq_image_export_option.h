#pragma once

#include "dialog/breq_dialog.h"

class QRadioButton;

// Asks what a picture of the waveforms is to show when the whole capture is too wide for it.
class BREQ_IMAGE_EXPORT_OPTION : public BREQ_DIALOG {
    Q_OBJECT

public:
    explicit BREQ_IMAGE_EXPORT_OPTION(QWidget* parent);

    bool is_fit_all() const; // everything, else what is visible now

private:
    QRadioButton* m_fit_all;
};
