#pragma once

#include <memory>
#include <QFrame>
#include <zyl_bat.h>

class HOB_STATUS_DISPLAY_NTFQ_HANDLER;
class QLabel;
class QMovie;

// Progress, busy animation and elapsed time of the running flow, in the status bar of a frame window.
class HOB_STATUS_DISPLAY : public QFrame {
    Q_OBJECT

public:
    explicit HOB_STATUS_DISPLAY(QWidget* parent);
    ~HOB_STATUS_DISPLAY() override;

    void clear();

public slots:
    void on_status_updated(const BAT_STATUS_OBJECT& status);

private:
    friend class HOB_STATUS_DISPLAY_NTFQ_HANDLER;
    void start_animation();
    void stop_animation();

    std::unique_ptr<HOB_STATUS_DISPLAY_NTFQ_HANDLER> m_ntfq_handler;
    QLabel* m_percentage;
    std::unique_ptr<QMovie> m_movie;
    QLabel* m_animation;
    QLabel* m_elapsed_time;
};
