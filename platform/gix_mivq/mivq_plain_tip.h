#pragma once

#include <QString>

// For tooltips with names in them: shows the text as it is, in lines that fit on a screen. Qt takes a text
// that looks like markup for markup, and loads the pictures that it names.
QString mivq_get_plain_tip(const QString& text);
