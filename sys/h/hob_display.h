#pragma once

#include <memory>
#include <mivq_msg_display.h>
#include <QMap>
#include <vector>
#include <zyl_fio.h>

class HOB_MODEL;

// Keeps the messages posted to it for as long as it lives and feeds one tab of the message window.
class HOB_DISPLAY : public MIVQ_MSG_DISPLAY {
public:
    // True for the messages of processing, false for those of the system.
    explicit HOB_DISPLAY(bool processing);
    ~HOB_DISPLAY() override;

    // Any thread. Off the main thread the message is shown once the main thread's loop runs.
    void post_display(MSG_POST* msg, unsigned int flags) override;

    void clear_msg();
    // Writes all messages to a file; nothing when there are none.
    void save_msg(const FIO_PATH& path);
    // Deletes the messages and leaves nulls in the list.
    static void delete_msg_list(std::vector<MSG_POST*>* msgs);

    // 1 for the model of a processing display, 0 for that of a system display; null for the other key.
    HOB_MODEL* get_model(int key) const { return m_models.value(key); }
    const QMap<int, HOB_MODEL*>& get_models() const { return m_models; }
    const std::vector<MSG_POST*>& get_list() const { return m_msgs; }

    // True: standard error gets the messages, too, as the message window goes with the program.
    static bool m_on_standard_error;

private:
    std::vector<MSG_POST*> m_msgs; // owned, as are the models
    QMap<int, HOB_MODEL*> m_models;
};

// Appends the message to the models of keys 0 and 1.
void hob_append_msg(QMap<int, HOB_MODEL*>* models, MSG_POST* msg);
