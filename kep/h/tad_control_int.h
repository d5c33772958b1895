#pragma once

// Root of the callback interfaces of hardware control.
class TAD_CONTROL_INT {
public:
    TAD_CONTROL_INT() = default;
    TAD_CONTROL_INT(const TAD_CONTROL_INT&) = default;
    TAD_CONTROL_INT& operator=(const TAD_CONTROL_INT&) = default;
    virtual ~TAD_CONTROL_INT() = default;

    // Reserved: nothing calls it.
    virtual void node_interrupt_handler() = 0;
};
