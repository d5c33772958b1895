#pragma once

#include <QObject>
#include <string>
#include <tcl.h>

class QDialog;

// Cancels each dialog that a script opens where nobody can answer it. The command that opened it then fails.
class HOB_DIALOG_CANCELLER : public QObject {
public:
    explicit HOB_DIALOG_CANCELLER(QObject* parent);
    ~HOB_DIALOG_CANCELLER() override;

    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void cancel(QDialog* dialog);
    static int fail(ClientData canceller, Tcl_Interp* interp, int status);

    Tcl_AsyncHandler m_fail;
    std::string m_title; // of the cancelled dialog
};
