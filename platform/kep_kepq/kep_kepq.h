#pragma once

#include <functional>
#include <QFrame>
#include <QString>

class MSG_I;
class QAction;
class QComboBox;
class QLineEdit;
class QPushButton;
class QToolButton;

// The panel where the user picks the JTAG hardware and a device on it, and programs the device. Where the
// names are kept, and what the status line says, is up to the class that derives from it.
//
// That class may put more into the layout: a vertical box with the title row, a line, a grid and a stretch.
// The grid's rows are the hardware, the device and the programming file; the file's has a label, the field
// and a box with the buttons.
class KEPQ_JTAG_WIDGET : public QFrame {
    Q_OBJECT

public:
    enum CLIENT { KEPQ_BREQ };

    // What on_jtag_state_changed() is told. The end of reading has no flag of its own.
    enum STATE_FLAG : int {
        STATE_CHANGED = 0x1, // always set
        STATE_READING = 0x10,
        STATE_PROGRAMMING = 0x40,
        STATE_PROGRAMMED = 0x400, // also when it failed
    };

    explicit KEPQ_JTAG_WIDGET(QWidget* parent);

    // Looks for hardware and shows the names that are stored. Calls the operations below, so it belongs into
    // the derived class's constructor, after m_client and m_visible_action are set.
    void initialize();
    // Enables the button when there is a device and a file, and no acquisition runs.
    void enable_program_button();
    // Nothing can be chosen or programmed while an acquisition runs.
    void set_running(bool running);

public slots:
    // Programs the chosen device with the file that get_sof_file_name() gives.
    virtual void on_program();

protected:
    // These give what to show, and true for an empty name.
    virtual bool get_jtag_chain_name(QString* name) { return name->clear(), true; }
    virtual bool get_jtag_device_name(QString* name) { return name->clear(), true; }
    // These keep what the user chose.
    virtual bool store_sof_file_name(const QString&) { return false; }
    virtual bool get_sof_file_name(QString* name) { return name->clear(), false; }
    virtual bool store_jtag_hardware(const QString&, bool /*notify*/) { return false; }
    virtual bool store_jtag_device(const QString&, bool /*notify*/) { return false; }
    virtual void on_jtag_state_changed(int /*flags*/) {}
    // Why the device can't be programmed now; empty when it can.
    virtual QString find_obstacle() { return {}; }
    // New messages with the texts of the status line; null for none.
    virtual MSG_I* create_ready_message() { return nullptr; }
    virtual MSG_I* create_running_message() { return nullptr; }
    virtual MSG_I* create_looking_for_devices_message() { return nullptr; }
    virtual MSG_I* create_programming_device_message() { return nullptr; }
    virtual MSG_I* create_no_device_selected_message() { return nullptr; }
    virtual MSG_I* create_no_devices_detected_message() { return nullptr; }
    virtual MSG_I* create_selected_device_not_found_message() { return nullptr; }
    virtual MSG_I* create_communication_error_message() { return nullptr; }

    void store_file(); // whose name was typed

    CLIENT m_client = KEPQ_BREQ;
    QAction* m_visible_action = nullptr; // shows and hides the panel
    QComboBox* m_hardware_combo;
    QComboBox* m_device_combo;
    QLineEdit* m_sof_edit;
    QPushButton* m_setup_button;

private:
    using MESSAGE = MSG_I* (KEPQ_JTAG_WIDGET::*)();

    void create_layout();
    // Reads between the reports that it begins and that it ended.
    void look_for_devices(const std::function<void()>& read);
    // Both select the stored name, or nothing when it is not there.
    void fill_hardware();
    void fill_devices();
    // These store what the user did.
    void choose_hardware();
    void choose_device();
    void choose_file();
    void show_message(MESSAGE create, int brush);
    void show_status(const QString& text, int brush);
    void update_status();

    QLineEdit* m_status;
    QToolButton* m_close_button;
    QPushButton* m_scan_button;
    QToolButton* m_browse_button;
    QToolButton* m_program_button;
    bool m_running = false;
    bool m_unreadable = false; // whether the devices of the chosen hardware could not be read
};
