/*
 * Counts nested requests in one depth shared by objects and direct calls, so that only the
 * outermost begin and end touch Qt's stack of override cursors.
 */
#include "mivq_wait_cursor.h"

#include <QCursor>
#include <QGuiApplication>

namespace {
int depth = 0;
}

MIVQ_WAIT_CURSOR::MIVQ_WAIT_CURSOR(bool on)
    : m_on(on) {
    if (m_on) begin();
}

MIVQ_WAIT_CURSOR::~MIVQ_WAIT_CURSOR() {
    if (m_on) end();
}

void MIVQ_WAIT_CURSOR::begin() {
    if (depth++ == 0 && qGuiApp) QGuiApplication::setOverrideCursor(Qt::WaitCursor);
}

void MIVQ_WAIT_CURSOR::end() {
    if (depth == 0) return;
    if (--depth == 0 && qGuiApp) QGuiApplication::restoreOverrideCursor();
}
