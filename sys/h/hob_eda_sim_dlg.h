#pragma once

#include <mivq_dialog.h>

class QComboBox;

// Asks for the simulation language when the suite's default simulator is about to be used.
class HOB_EDA_SIM_DLG : public MIVQ_DIALOG {
    Q_OBJECT

public:
    explicit HOB_EDA_SIM_DLG(QWidget* parent);

public slots:
    // Writes simulator and language into the project's settings; the dialog is rejected when that fails.
    void accept() override;

private:
    void set_up_form();
    void fill_languages();

    QComboBox* m_sim_language_cbox = nullptr;
};
