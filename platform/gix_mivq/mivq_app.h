#pragma once

#include <QApplication>
#include <QPointer>
#include <QWidget>

class HOB_CMDLINE;
class MIVQ_MAIN_WINDOW;

// Base of the suite's application object.
class MIVQ_APP : public QApplication {
    Q_OBJECT

public:
    MIVQ_APP(int& argc, char** argv);
    ~MIVQ_APP() override;

    // Prepares the framework; true when ready. The command line belongs to the override, the base takes null.
    virtual bool init_instance(int argc, char** argv, HOB_CMDLINE* cmdline);

    // Undoes init_instance(); may be called twice.
    virtual void exit_instance();

    // Null in the base.
    virtual MIVQ_MAIN_WINDOW* get_main_window();

    // The window that the user works in, also in the moment after a dialog of it was closed. Null at first.
    QWidget* get_window_in_use() const;

protected:
    bool event(QEvent* event) override;
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    QPointer<QWidget> m_window_in_use;
};

// The application, null without one or when it is of another class.
MIVQ_APP* mivq_get_app();
