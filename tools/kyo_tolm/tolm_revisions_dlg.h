#pragma once

#include <mivq_dialog.h>
#include <zyl_ntfq.h>

class QListWidget;
class QPushButton;

// The open project's revisions: switch to one, create and delete them. Stays open beside the main window.
class TOLM_REVISIONS_DLG : public MIVQ_DIALOG, private NTFQ_NOTIFY_TARGET {
    Q_OBJECT

public:
    explicit TOLM_REVISIONS_DLG(QWidget* parent);

protected:
    void showEvent(QShowEvent* event) override;

private:
    bool on_ntfq_notify(int id, std::uint64_t data, bool ok) override;
    const NTFQ_MESSAGE_MAP* get_message_map() const override { return nullptr; }

    void refresh();
    void enable_buttons();
    QString get_selected() const;
    void make_current();
    void create_revision();
    QString add_revision(const std::string& name);
    void delete_revision();

    QListWidget* m_list;
    QPushButton* m_current;
    QPushButton* m_create;
    QPushButton* m_delete;
};
