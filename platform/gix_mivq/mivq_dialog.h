#pragma once

#include <QDialog>

// Base of the suite's dialogs.
class MIVQ_DIALOG : public QDialog {
    Q_OBJECT

public:
    explicit MIVQ_DIALOG(QWidget* parent = nullptr, Qt::WindowFlags flags = {});

public slots:
    int exec() override;
    // Enters What's This mode; dialogs with a help topic replace it.
    virtual void help_button_clicked();
};
