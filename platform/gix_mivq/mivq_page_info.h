#pragma once

#include <QList>
#include <vector>

// One page of the preferences dialog with the pages below it, which it owns.
struct MIVQ_PAGE_INFO {
    explicit MIVQ_PAGE_INFO(int id = 0)
        : page_id(id) {}
    virtual ~MIVQ_PAGE_INFO() { qDeleteAll(children); }
    MIVQ_PAGE_INFO(const MIVQ_PAGE_INFO&) = delete;
    MIVQ_PAGE_INFO& operator=(const MIVQ_PAGE_INFO&) = delete;

    int page_id;
    QList<MIVQ_PAGE_INFO*> children;
};
