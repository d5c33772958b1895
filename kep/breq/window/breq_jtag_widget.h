#pragma once

#include <kep_kepq.h>

class BREQ_TX_MANAGER;
class QPushButton;
class QStandardItem;
class QStandardItemModel;
class QToolButton;
class QTreeView;

// The JTAG hardware and device that the session is for, and the programming files that it holds ("SOF
// Manager"). Another list tells which instances each file has as they are now.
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

    void on_sof_manager_embed(); // the file that the panel names
    void on_sof_manager_attach();
    void on_sof_manager_delete();
    void on_sof_manager_rename();
    void on_sof_manager_extract();
    void on_sof_manager_program();
    void on_program() override;

protected:
    bool get_jtag_chain_name(QString* name) override;
    bool get_jtag_device_name(QString* name) override;
    bool store_sof_file_name(const QString& name) override;
    bool get_sof_file_name(QString* name) override;
    bool store_jtag_hardware(const QString& name, bool notify) override;
    bool store_jtag_device(const QString& name, bool notify) override;
    void on_jtag_state_changed(int flags) override;
    QString find_obstacle() override;
    MSG_I* create_ready_message() override;
    MSG_I* create_running_message() override;
    MSG_I* create_looking_for_devices_message() override;
    MSG_I* create_programming_device_message() override;
    MSG_I* create_no_device_selected_message() override;
    MSG_I* create_no_devices_detected_message() override;
    MSG_I* create_selected_device_not_found_message() override;
    MSG_I* create_communication_error_message() override;

private:
    void change_file_row();
    void create_file_list();
    void show_names();
    void show_files();
    int get_file_count() const;    // of the session; the list follows when events run
    int get_selected_file() const; // -1 unless it is one
    bool extract(int file, const QString& path);
    void on_sof_manager_update_actions();
    void on_sof_manager_item_renamed(QStandardItem* item);

    BREQ_TX_MANAGER* m_manager;
    QPushButton* m_toggle_button;
    QStandardItemModel* m_model;
    QTreeView* m_list;
    QString m_extracted_file; // is programmed in place of the session's
};
