#pragma once

#include "controller/breq_obstacle.h"

#include <mivq_resources.h>
#include <optional>
#include <QBrush>
#include <QString>
#include <QStringList>

class BREQ_TX_MANAGER;

// What the instance panel says of the session or of an acquisition.
struct BREQ_STATUS {
    // The text of a message of the catalogue, whose help explains it.
    template <class MESSAGE>
    BREQ_STATUS(const MESSAGE& message, const QBrush& background)
        : text(QString::fromStdString(message.get_text()))
        , message_id(message.get_id())
        , background(background) {}

    template <class MESSAGE>
    BREQ_STATUS(const MESSAGE& message, MIVQ_BRUSH_RESOURCE background)
        : BREQ_STATUS(message, *MIVQ_BRUSH(background).get_brush()) {}

    QString text;
    unsigned message_id;
    QBrush background;
};

// "Not running".
BREQ_STATUS breq_get_idle_status();
// What is to be done before a run; "Ready to acquire" when that is nothing.
BREQ_STATUS breq_get_obstacle_status(BREQ_OBSTACLE obstacle);
// What a TAD_NODE_STATUS means. "Not running" for one that has been told in a message.
BREQ_STATUS breq_get_failure_status(unsigned error);

// Puts the reports of one acquisition into words. It knows the trigger from when the acquisition started: the
// user may show another one meanwhile.
class BREQ_ACQ_REPORT {
public:
    BREQ_ACQ_REPORT(const BREQ_TX_MANAGER* manager, int row);

    // Takes a BREQ_ACQ_STATUS, perhaps with BREQ_ACQ_POWER_UP. Nothing for a report after which the former
    // status still holds.
    std::optional<BREQ_STATUS> get_status(unsigned status, unsigned parameter) const;

private:
    BREQ_STATUS get_progress(int progress, bool is_power_up) const;

    bool m_has_trigger_in;
    QStringList m_state_names;
};
