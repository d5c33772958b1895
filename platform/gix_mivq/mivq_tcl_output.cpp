/*
 * Puts a channel of its own on top of Tcl's standard output and hands what arrives there to a
 * function, passing nothing on to the channel below. The constructor stacks it and the destructor
 * takes it off again. The function must stay callable until the destructor is done, since the last
 * flush still calls it.
 */
#include "mivq_tcl_output.h"

namespace {

int close_channel(ClientData, Tcl_Interp*) {
    return 0;
}

void watch_channel(ClientData, int) {}

} // namespace

MIVQ_TCL_OUTPUT::MIVQ_TCL_OUTPUT(Tcl_Interp* interp, WRITE write)
    : m_interp(interp)
    , m_write(std::move(write)) {
    // Static, because Tcl keeps the pointer to the type as long as the channel exists.
    static const Tcl_ChannelType type = [] {
        Tcl_ChannelType result{};
        result.typeName = "console";
        result.version = TCL_CHANNEL_VERSION_5;
        result.closeProc = close_channel;
        result.outputProc = take_output;
        result.watchProc = watch_channel;
        return result;
    }();
    // Stacked, because "puts" remembers the channel that it wrote to before.
    if (Tcl_Channel output = Tcl_GetStdChannel(TCL_STDOUT))
        m_channel = Tcl_StackChannel(interp, &type, this, TCL_WRITABLE, output);
}

MIVQ_TCL_OUTPUT::~MIVQ_TCL_OUTPUT() {
    if (!m_channel) return;
    // Sends buffered text to the function while this object is still whole.
    Tcl_Flush(m_channel);
    Tcl_UnstackChannel(m_interp, m_channel);
}

int MIVQ_TCL_OUTPUT::take_output(ClientData output, const char* text, int length, int*) {
    static_cast<MIVQ_TCL_OUTPUT*>(output)->m_write(QByteArray(text, length));
    // Reports all bytes as taken, so that Tcl doesn't offer the rest again.
    return length;
}
