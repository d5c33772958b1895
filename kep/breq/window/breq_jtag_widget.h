#pragma once

#include <kep_kepq.h>

class BREQ_TX_MANAGER;

// The JTAG hardware and device that the session is for, and the programming files that it holds.
class BREQ_JTAG_WIDGET : public KEPQ_JTAG_WIDGET {
    Q_OBJECT

public:
    BREQ_JTAG_WIDGET(QWidget* parent, BREQ_TX_MANAGER* manager);

    bool is_file_list_shown() const;

signals:
    // The panel needs that much more height, or less.
    void height_changed(int by);

public slots:
    void on_update(QObject* sender, int hint);
    void on_sof_manager_toggle(); // shows and hides the list of programming files

private:
    BREQ_TX_MANAGER* m_manager;
};
