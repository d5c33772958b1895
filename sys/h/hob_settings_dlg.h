#pragma once

#include <QDialog>

// What a frame window needs of the settings dialog, which another library makes.
class HOB_SETTINGS_DLG : public QDialog {
public:
    using QDialog::QDialog;

    virtual void show_page(int page) = 0;
    // Takes the project's settings over again.
    virtual void refresh() = 0;
};
