#pragma once

#include <QStringList>
#include <vector>

class BREQ_TX_MANAGER;

// What analyzer instances cost in the project's device. Each list has the texts for logic cells, memory bits,
// and blocks of small, medium and large memory.
struct BREQ_RESOURCE_USAGE {
    QStringList totals;
    std::vector<QStringList> instances;
};

// For the instances with these rows.
BREQ_RESOURCE_USAGE breq_get_resource_usage(const BREQ_TX_MANAGER* manager, const std::vector<int>& rows);
