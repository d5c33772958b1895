/*
 * Describes one kind of tool window: its library, its file type and what it can do. The
 * constructor derives the file type from the class id, and the type's name and extension from
 * that. A running count yields names for untitled documents.
 */
#include "hob_frame_info.h"

#include <zyl_gen.h>
#include <zyl_thr.h>

HOB_FRAME_INFO::HOB_FRAME_INFO(const GUID& clsid, const std::string& server_name, bool can_do_file_open,
                               bool can_do_file_new, bool can_do_file_properties,
                               bool can_do_add_file_to_project, const std::string& untitled,
                               MIVQ_ICON_ENUM icon, unsigned locate_types, const std::string& locate_fn,
                               bool can_save, bool can_save_as, bool detachable, bool detached,
                               bool singleton, const std::string& app_name, const std::string& exe_name,
                               std::initializer_list<GUID> save_as_clsids)
    : m_untitled(untitled)
    , m_server_name(server_name)
    , m_app_name(app_name)
    , m_exe_name(exe_name)
    , m_icon(icon)
    , m_can_do_file_open(can_do_file_open)
    , m_can_do_file_new(can_do_file_new)
    , m_can_do_file_properties(can_do_file_properties)
    , m_can_do_add_file_to_project(can_do_add_file_to_project)
    , m_can_save(can_save)
    , m_can_save_as(can_save_as)
    , m_detachable(detachable)
    , m_detached(detached)
    , m_singleton(singleton)
    , m_locate_types(locate_types)
    , m_locate_fn(locate_fn)
    , m_file_type(fio_get_file_type(clsid))
    , m_clsid(clsid) {
    if (m_file_type != FIO_FILE_TYPE_NONE) {
        m_file_type_name = fio_get_file_type_name(m_file_type);
        m_untitled_extension = fio_get_extension_string(fio_get_default_extension_type(m_file_type));
    }
    // Null ids are skipped, so they add no type to the list.
    for (const GUID& save_as : save_as_clsids)
        if (save_as != FIO_CLSID_NULL) m_save_as_list.push_back(fio_get_file_type(save_as));
}

bool HOB_FRAME_INFO::is_installed() const {
    // For a server named abc and the suffix .so this looks for libabc.so in the program's
    // directory.
    return FIO_FILE_SYSTEM::exists(gen_get_module_path() + "lib" + m_server_name + thr_drl_suffix());
}

std::string HOB_FRAME_INFO::get_untitled() {
    std::string name;
    // Each try uses up a number. With the stem Text, the extension .txt, a count of 0 and an
    // existing Text1.txt, the result is Text2.txt and the count 2. Kinds without untitled
    // documents get an empty name.
    while (have_untitled() && (name.empty() || FIO_FILE_SYSTEM::exists(name)))
        name = m_untitled + std::to_string(++m_untitled_count) + m_untitled_extension;
    return name;
}

// Gives back the last number: from 3 the count returns to 2, and the next name tries 3 again.
void HOB_FRAME_INFO::reset_untitled_count() {
    if (m_untitled_count > 0) --m_untitled_count;
}
