#pragma once

#include <QSize>

class QWidget;

// Gives a window that size, or as much of it as its screen has room for, and brings it wholly into sight.
// Call it for a window that the desktop has placed and activated: only then the size of its frame is known.
void mivq_fit_window(QWidget* window, const QSize& size);
