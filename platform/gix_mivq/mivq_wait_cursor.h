#pragma once

// Shows the wait cursor while the object lives; objects nest.
class MIVQ_WAIT_CURSOR {
public:
    // Without `on` the object does nothing.
    explicit MIVQ_WAIT_CURSOR(bool on = true);
    ~MIVQ_WAIT_CURSOR();
    MIVQ_WAIT_CURSOR(const MIVQ_WAIT_CURSOR&) = delete;
    MIVQ_WAIT_CURSOR& operator=(const MIVQ_WAIT_CURSOR&) = delete;

    static void begin();
    // Does nothing when nothing began.
    static void end();

private:
    bool m_on;
};
