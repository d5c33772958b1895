#pragma once

#include <QObject>
#include <QTimer>

class QSessionManager;

// Has whatever would end the program while somebody works in it, such as a closed terminal or a logout, close
// the main window as Exit does. A signal first ends a script that runs in the window. Nobody can be asked
// while the program runs a script of its command line: then it ends as any program does.
class EXIT_REQUESTS : public QObject {
public:
    EXIT_REQUESTS();

private:
    void take_signals();
    void close_window();
    void commit_data(QSessionManager& session);

    QTimer m_next_try;
    bool m_is_asking = false;
};
