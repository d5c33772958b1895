/*
 * Writes the captured samples as a text table and, if no file was named, shows the result.
 * write_list_view chooses the name and leaves the writing to write_data_table, which reports a
 * failure in a box itself and returns false, so callers need no message of their own.
 */
#include "controller/breq_messages.h"
#include "controller/breq_tx_manager.h"
#include "view/breq_data_table.h"
#include "view/breq_view.h"

#include <fstream>
#include <hob_frame_mgr.h>
#include <mivq_wait_cursor.h>
#include <mvr_data_held_log.h>
#include <mvr_data_session.h>
#include <mvr_tx_instance.h>
#include <mvr_tx_session.h>
#include <mvr_xml_lock.h>
#include <optional>
#include <QFileInfo>
#include <zyl_fio.h>

// Beside the session's file, named after it and the instance.
QString BREQ_VIEW::get_list_file() const {
    const MVR_TX_SESSION* session = m_manager->get_tx_session();
    QString name = session ? QString::fromUtf8(session->get_data_session()->get_name()) : QString();
    if (name.isEmpty() || name.endsWith('*')) name = "WendrakList"; // never saved
    if (name.endsWith(".wdk")) name.chop(4);
    QString instance;
    if (const MVR_TX_INSTANCE* current = m_manager->get_tx_instance())
        instance = QString::fromUtf8(current->get_name(false));
    // Slashes in an instance's name would be taken for directories: instance "a/b" of session
    // "top.wdk" gives "top_a_b.txt".
    return name + '_' + instance.replace('/', '_').replace('\\', '_') + ".txt";
}

bool BREQ_VIEW::write_data_table(const QString& file) {
    const MVR_DATA_HELD_LOG log(m_manager->get_data_log()); // a run fills it when its trigger has come
    // No run replaces the samples until the file is written, but none waits for a box.
    std::optional<MVR_XML_DOM_GUARD> guard(std::in_place);
    if (!log.get() || !log.get()->is_data_available(false)) {
        guard.reset();
        breq_msg_obreq_list_not_written(": there is no captured data")->prompt();
        return false;
    }
    const bool is_written = FIO_FILE_SYSTEM::replace(file.toStdString(), [this](const std::string& path) {
        const MIVQ_WAIT_CURSOR cursor;
        const BREQ_LIST_VIEW_MODE mode(m_manager);
        std::ofstream stream(path);
        BREQ_DATA_TABLE(this).write(stream);
        // Closing writes out what is still buffered, so an error at the very end, such as a full
        // disk, is seen by the test below.
        stream.close();
        return !stream.fail();
    });
    guard.reset();
    if (!is_written)
        breq_msg_obreq_list_not_written(breq_name_unwritten(file.toStdString()).c_str())->prompt();
    return is_written;
}

bool BREQ_VIEW::write_list_view(const QString& file) {
    const QString name = file.isEmpty() ? get_list_file() : file;
    if (!write_data_table(name)) return false;
    // A caller who named the file gets no window. Otherwise, if the file can't be shown, a box
    // tells where it lies.
    if (file.isEmpty() && !HOB_FRAME_MGR::show_text_file(name))
        breq_msg_obreq_successful_export(QFileInfo(name).absoluteFilePath().toUtf8())->prompt();
    return true;
}

void BREQ_VIEW::show_list_view() {
    write_list_view({});
}
