/*
 * Shows the path, type, size and time of change of a file in a message, or a short notice when
 * there is no such file.
 */
#include <mivq_message_box.h>
#include <QDateTime>
#include <QFileInfo>
#include <QLocale>
#include <tool_functions.h>
#include <zyl_fio.h>

// Shows what is known of a file.
extern "C" void lirq_dyn_file_properties(HOB_FRAME_WND*, const QString& path) {
    const QFileInfo file(path);
    if (!file.exists()) {
        mivq_message_box("The document was not saved yet.", MSG_PROMPT_TYPE_OK);
        return;
    }
    const std::string type = fio_get_file_type_name(fio_get_file_type(path.toStdString()));
    // One call with all five strings fills the places in a single pass, so a %2 inside a path
    // stays as it is.
    const QString text =
        QString("%1\n\nType: %2\nSize: %3\nChanged: %4%5")
            .arg(file.absoluteFilePath(), QString::fromStdString(type.empty() ? "File" : type),
                 QLocale().formattedDataSize(file.size()),
                 QLocale().toString(file.lastModified(), QLocale::ShortFormat),
                 file.isWritable() ? "" : "\nRead-only");
    MSG_O_REMARK message;
    message.fill_args("%1!s!/OLIRQ_PROPERTIES", text.toStdString());
    message.prompt();
}

static_assert(tool_matches(LIRQ_FILE_PROPERTIES, lirq_dyn_file_properties));
