#pragma once

#include <functional>
#include <QByteArray>
#include <tcl.h>

// While it lives, what Tcl commands write to the standard output goes to a function instead.
class MIVQ_TCL_OUTPUT {
public:
    using WRITE = std::function<void(const QByteArray& text)>;

    MIVQ_TCL_OUTPUT(Tcl_Interp* interp, WRITE write);
    ~MIVQ_TCL_OUTPUT();
    MIVQ_TCL_OUTPUT(const MIVQ_TCL_OUTPUT&) = delete;
    MIVQ_TCL_OUTPUT& operator=(const MIVQ_TCL_OUTPUT&) = delete;

private:
    static int take_output(ClientData output, const char* text, int length, int* error);

    Tcl_Interp* m_interp;
    WRITE m_write;
    // Null when the process has no standard output.
    Tcl_Channel m_channel = nullptr;
};
