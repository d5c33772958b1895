#pragma once

#include <QMap>
#include <QString>
#include <QStringList>

// Names of the actions on the suite's toolbars, and of those that users choose from by category. Unknown
// titles and categories have none.
QStringList hob_get_predefined_toolbar(const QString& title);
QStringList hob_get_toolbar_category(const QString& category);
QMap<QString, QStringList> hob_get_toolbar_categories();

inline constexpr char HOB_CUSTOM_TOOLBARS[] = "Custom";
