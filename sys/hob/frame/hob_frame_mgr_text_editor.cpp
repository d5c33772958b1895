/*
 * Decides whether text files go to an editor of the user's, builds its command and starts it. An
 * empty program name means the built-in editor. The launch takes the program from
 * get_compatible_pte and the options from get_compatible_command_line, splits them into words and
 * fills in the placeholders. show_text_file tries the built-in editor first, then the user's, then
 * the desktop.
 */
#include "hob_app.h"
#include "hob_debug.h"
#include "hob_frame_mgr.h"
#include "hob_path.h"
#include "hob_prj_ui_mgr.h"

#include <gix_cfgq.h>
#include <kyo_proj.h>
#include <QDesktopServices>
#include <QFileInfo>
#include <QUrl>
#include <zyl_cfg_ini.h>
#include <zyl_thr.h>

// The user's own text editor. A variable of the user's ini file wins over the stored setting.

namespace {

QString get_ini_value(int variable) {
    return QString::fromStdString(cfg_get_user_ini_value(variable)).trimmed();
}

// The value of a placeholder's letter; null for any other letter.
const std::string* find_value(char letter, const std::string& file, const std::string& line,
                              const std::string& directory) {
    switch (letter) {
    case 'f':
        return &file;
    case 'l':
        return &line;
    case 'p':
        return &directory;
    default:
        return nullptr;
    }
}

// The words of the options with their placeholders filled in. What is put in is never read again, so that a
// name may hold blanks, quotes and percent signs.
std::vector<std::string> get_words(const QString& options, const std::string& file, const std::string& line) {
    // Without an open project, %p becomes empty.
    PROJ_PROJECT* project = PROJ_PROJECT::get_current();
    const std::string directory = project ? project->get_directory() : std::string();
    if (options.isEmpty()) return {file};
    std::vector<std::string> words = thr_split_command(options.toStdString());
    for (std::string& word : words) {
        std::string filled;
        for (std::size_t i = 0; i < word.size(); ++i) {
            // A percent sign at the end of a word or before another letter stays as it is. In %%f
            // the first sign is kept and %f is then replaced, which gives a percent sign followed
            // by the file name.
            const std::string* value = word[i] == '%' && i + 1 < word.size()
                                           ? find_value(word[i + 1], file, line, directory)
                                           : nullptr;
            // Steps over the letter, which belongs to the placeholder.
            if (value) ++i;
            filled += value ? *value : std::string(1, word[i]);
        }
        word = filled;
    }
    return words;
}

} // namespace

QString HOB_FRAME_MGR::get_compatible_pte() const {
    if (cfg_does_ini_variable_have_value(CFG_USER_INI_USE_EXTERNAL_EDITOR)) {
        // Once the ini variable has a value, the stored setting is no longer asked: switched off
        // there means no external editor, even if the setting has one.
        if (!cfg_user_ini_is_on(CFG_USER_INI_USE_EXTERNAL_EDITOR, false)) return {};
        return cfg_does_ini_variable_have_value(CFG_USER_INI_EXTERNAL_EDITOR_COMMAND)
                   ? HOB_PATH::get_executable_path(get_ini_value(CFG_USER_INI_EXTERNAL_EDITOR_COMMAND))
                   : get_ini_value(CFG_USER_INI_EXTERNAL_EDITOR_PATH);
    }
    const CFGQ_REGISTRY_KEY key(CFGQ_KEY_WINDOWS);
    return key.value(CFGQ_HOB_USE_ETE, false).toBool() ? key.value(CFGQ_HOB_ETE).toString().trimmed()
                                                       : QString();
}

// The full command comes before the options, and both before the stored setting. Only the full
// command contains the program itself, which the launch has to take into account.
QString HOB_FRAME_MGR::get_compatible_command_line() const {
    for (int variable : {CFG_USER_INI_EXTERNAL_EDITOR_COMMAND, CFG_USER_INI_EXTERNAL_EDITOR_OPTIONS})
        if (cfg_does_ini_variable_have_value(variable)) return get_ini_value(variable);
    return CFGQ_REGISTRY_KEY(CFGQ_KEY_WINDOWS).value(CFGQ_HOB_ETE_CLO).toString().trimmed();
}

bool HOB_FRAME_MGR::use_external_text_editor(const HOB_FRAME_INFO* info) const {
    return info && use_external_text_editor(info->get_file_type());
}

// Asks only whether an editor is named, not whether it exists; the launch finds that out.
bool HOB_FRAME_MGR::use_external_text_editor(FIO_FILE_TYPE type) const {
    return fio_get_editor_type(type) == FIO_EDITOR_TYPE_TEXT && !get_compatible_pte().isEmpty();
}

// The result holds the arguments without adding the program. With empty options it is just the
// file.
QString HOB_FRAME_MGR::generate_executable_syntax(const QString& options, const QString& file,
                                                  const QString& line) const {
    return QString::fromStdString(
        thr_join_command(get_words(options, file.toStdString(), line.toStdString())));
}

bool HOB_FRAME_MGR::launch_external_text_editor(const std::string& text, bool text_is_arguments) const {
    const QString program = get_compatible_pte();
    std::vector<std::string> words;
    if (!program.isEmpty() && QFileInfo::exists(program)) {
        words =
            text_is_arguments ? thr_split_command(text) : get_words(get_compatible_command_line(), text, "0");
        // The full command line of the ini file names the program itself.
        if (!cfg_does_ini_variable_have_value(CFG_USER_INI_EXTERNAL_EDITOR_COMMAND))
            words.insert(words.begin(), program.toStdString());
    }
    // Serves the debug output only; the process gets the separate words. Without words, just the
    // program's name is printed.
    const std::string command_line = words.empty() ? program.toStdString() : thr_join_command(words);
    const bool started = !words.empty() && thr_process_create(words);
    hob_debug_printf(started ? "Launching External Text Editor %s"
                             : "External Text Editor %s could not be launched.",
                     command_line.c_str());
    return started;
}

bool HOB_FRAME_MGR::show_text_file(const QString& file) {
    if (hob_get_app() && HOB_PRJ_UI_MGR::get_prj_ui_mgr()) {
        HOB_FRAME_MGR* frame_mgr = get_frame_mgr();
        const HOB_FRAME_INFO* editor = frame_mgr->get_frame_info(FIO_FILE_TYPE_TEXT);
        // Loading serves as the test of whether the built-in editor can be used; if it can't, the
        // external one gets its turn.
        if (editor && thr_drl_load(editor->get_server_name().c_str())) {
            frame_mgr->open_file(file, true, true, true);
            return true;
        }
        if (frame_mgr->launch_external_text_editor(file.toStdString(), false)) return true;
    }
    // The path is made absolute because a file URL has no current directory to start from.
    return QDesktopServices::openUrl(QUrl::fromLocalFile(QFileInfo(file).absoluteFilePath()));
}
