#pragma once

#include <initializer_list>
#include <mivq_icons.h>
#include <string>
#include <vector>
#include <zyl_fio.h>

class HOB_FRAME_WND;

// One row of the frame registry: a kind of tool window, the library that makes it and what the menus may do
// with it.
class HOB_FRAME_INFO {
public:
    HOB_FRAME_INFO(const GUID& clsid, const std::string& server_name, bool can_do_file_open,
                   bool can_do_file_new, bool can_do_file_properties, bool can_do_add_file_to_project,
                   const std::string& untitled, MIVQ_ICON_ENUM icon, unsigned locate_types,
                   const std::string& locate_fn, bool can_save, bool can_save_as, bool detachable,
                   bool detached, bool singleton, const std::string& app_name, const std::string& exe_name,
                   std::initializer_list<GUID> save_as_clsids = {});
    HOB_FRAME_INFO(const HOB_FRAME_INFO&) = delete;
    HOB_FRAME_INFO& operator=(const HOB_FRAME_INFO&) = delete;

    bool can_do_file_open() const { return m_can_do_file_open; }
    bool can_do_file_new() const { return m_can_do_file_new; }
    bool can_do_file_properties() const { return m_can_do_file_properties; }
    bool can_do_add_file_to_project() const { return m_can_do_add_file_to_project; }
    bool get_can_save() const { return m_can_save; }
    bool get_can_save_as() const { return m_can_save_as; }
    bool get_detachable() const { return m_detachable; }
    // Whether the tool's windows open detached unless the user chose otherwise.
    bool get_detached() const { return m_detached; }
    // Whether there is at most one window of the tool.
    bool get_singleton() const { return m_singleton; }

    GUID get_clsid() const { return m_clsid; }
    // 0 without a class id.
    FIO_FILE_TYPE get_file_type() const { return m_file_type; }
    std::string get_file_type_name() const { return m_file_type_name; }
    MIVQ_ICON_ENUM get_icon_enum() const { return m_icon; }
    // Mask of the object kinds that the tool can locate.
    unsigned get_locate_types() const { return m_locate_types; }
    // The Tcl command that does it, empty when the tool cannot locate.
    const std::string& get_locate_fn() const { return m_locate_fn; }
    const std::vector<FIO_FILE_TYPE>* get_save_as_list() const { return &m_save_as_list; }
    // Name of the library that makes the windows.
    std::string get_server_name() const { return m_server_name; }
    // Whether that library is part of this installation.
    bool is_installed() const;
    // The tool's title.
    std::string get_app_name() const { return m_app_name; }
    // The tool's short name.
    std::string get_exe_name() const { return m_exe_name; }

    // The open window of a singleton, or null.
    HOB_FRAME_WND* get_singleton_instance() const { return m_singleton_instance; }
    void set_singleton_instance(HOB_FRAME_WND* window) { m_singleton_instance = window; }

    bool have_untitled() const { return !m_untitled.empty(); }
    // The next name of an unsaved document, such as "wdk1.wdk"; empty when the tool has none.
    std::string get_untitled();
    // Takes the last number back.
    void reset_untitled_count();

private:
    std::string m_untitled;
    std::string m_untitled_extension;
    std::string m_file_type_name;
    std::string m_server_name;
    std::string m_app_name;
    std::string m_exe_name;
    MIVQ_ICON_ENUM m_icon;
    bool m_can_do_file_open : 1;
    bool m_can_do_file_new : 1;
    bool m_can_do_file_properties : 1;
    bool m_can_do_add_file_to_project : 1;
    bool m_can_save : 1;
    bool m_can_save_as : 1;
    bool m_detachable : 1;
    bool m_detached : 1;
    bool m_singleton : 1;
    unsigned m_locate_types;
    std::string m_locate_fn;
    HOB_FRAME_WND* m_singleton_instance = nullptr;
    FIO_FILE_TYPE m_file_type{};
    std::vector<FIO_FILE_TYPE> m_save_as_list;
    GUID m_clsid;
    unsigned m_untitled_count = 0;
};
