/*
 * Builds the name filters of file dialogs by turning file types into extension patterns and
 * joining these behind a title.
 */
#include "mivq_filter.h"

QString mivq_get_filter_patterns(FIO_FILE_TYPE type) {
    QString patterns;
    for (FIO_EXTENSION_TYPE extension : FIO_EXTENSION_TYPE_INFO::get_extension_type_list(type))
        patterns += QStringLiteral(" *") + QString::fromStdString(fio_get_extension_string(extension));
    return patterns;
}

QString mivq_join_filter(const QString& name, const QString& patterns) {
    // Each pattern brings its own blank, so the first one is cut off: " *.a *.b" becomes "*.a
    // *.b".
    return QStringLiteral("%1 (%2)").arg(name, patterns.isEmpty() ? QStringLiteral("*") : patterns.mid(1));
}

QString mivq_create_filter(int type_flag, const QString& name, int editor_type) {
    const QString trait = QString::fromStdString(fio_get_file_type_trait_string(type_flag));
    if (name.isEmpty() && editor_type == FIO_EDITOR_TYPE_ANY) return trait;
    // The trait's text is cut at its first " (", so "Name (*.a)" gives "Name".
    const QString title = name.isEmpty() ? trait.section(QStringLiteral(" ("), 0, 0) : name;
    return mivq_create_filter(
        title, FIO_FILE_TYPE_INFO::get_file_type_list(FIO_EDITOR_TYPE_ANY, editor_type, type_flag));
}
