#pragma once

#include <initializer_list>
#include <QString>
#include <zyl_fio.h>

// Name filter "Name (*.a *.b)" over the file types with that type flag and editor type (-1 = any). An empty
// name takes the flag's own title.
QString mivq_create_filter(int type_flag, const QString& name = {}, int editor_type = -1);

// "Name (*.a *.b)" of extension patterns collected so far, every file without any.
QString mivq_join_filter(const QString& name, const QString& patterns);

// Extension patterns of one file type, each with a blank in front.
QString mivq_get_filter_patterns(FIO_FILE_TYPE type);

// Name filter over a range of FIO_FILE_TYPE.
template <class RANGE> QString mivq_create_filter(const QString& name, const RANGE& types) {
    QString patterns;
    for (FIO_FILE_TYPE type : types)
        patterns += mivq_get_filter_patterns(type);
    return mivq_join_filter(name, patterns);
}

inline QString mivq_create_filter(const QString& name, std::initializer_list<FIO_FILE_TYPE> types) {
    return mivq_create_filter<std::initializer_list<FIO_FILE_TYPE>>(name, types);
}
