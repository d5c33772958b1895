#pragma once

#include <memory>
#include <mivq_dialog.h>
#include <QDialogButtonBox>
#include <QPointer>
#include <zyl_msg.h>

class QLineEdit;

// Base of the editor's questions to the user. Fields have object names, by which scripts and tests find them.
class BREQ_DIALOG : public MIVQ_DIALOG {
    Q_OBJECT

public:
    BREQ_DIALOG(QWidget* parent, const QString& title);

    // What accept() will tell instead of closing the dialog; null when it takes what was entered. Scripts ask
    // first, as nobody would answer the dialog that stays open.
    virtual std::unique_ptr<MSG_O> check() const { return nullptr; }

public slots:
    void accept() override;
    void help_button_clicked() override;

protected:
    // What is wrong with an input that the user can correct, as the dialog stays open.
    static void tell(const std::unique_ptr<MSG_O>& message);

    // A field of this dialog. The keyboard goes from one to the next in the order in which they are made.
    template <class WIDGET, class... ARGS> WIDGET* make(const char* name, const ARGS&... arguments) {
        auto* widget = new WIDGET(arguments..., this);
        widget->setObjectName(name);
        return widget;
    }
    // For a number with a decimal point, whatever the user's country writes. Anything can be typed: a field
    // that swallows a comma makes another number. check() refuses what is none.
    QLineEdit* make_number_field(const char* name);
    static constexpr QDialogButtonBox::StandardButtons STANDARD_BUTTONS =
        QDialogButtonBox::Ok | QDialogButtonBox::Cancel | QDialogButtonBox::Help;
    QDialogButtonBox* make_buttons(QDialogButtonBox::StandardButtons buttons = STANDARD_BUTTONS,
                                   Qt::Orientation orientation = Qt::Horizontal);
};

// Runs a dialog and gives it back; null when it went meanwhile, together with its parent.
template <class DIALOG> std::unique_ptr<DIALOG> breq_run_dialog(DIALOG* dialog) {
    const QPointer<DIALOG> running(dialog);
    dialog->exec();
    return std::unique_ptr<DIALOG>(running.data());
}
