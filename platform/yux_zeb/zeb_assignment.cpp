/*
 * Gives access to one stored assignment and changes its state. Changes are announced to the owning
 * settings through begin_change() before the member is altered, so the settings still see the old
 * state; default values have no settings and cannot be changed.
 */
#include "zeb_command.h"
#include "zeb_revision_settings.h"
#include <zeb_assignment.h>
#include <zyl_fio.h>

const char* ZEB_ASSIGNMENT::get_value(bool /*flag*/) const {
    if (!m_settings || m_value.empty() || zeb_get_value_type(m_type) != ZEB_VALUE_FILE)
        return m_value.c_str();
    FIO_PATH path = m_value;
    path.become_absolute(m_settings->get_directory());
    // Kept in a member so that the returned pointer outlives the call; the next call for a file
    // value overwrites it.
    m_full_value = path.fullpath();
    return m_full_value.c_str();
}

const std::map<ZEB_ARGUMENT_TYPE_ENUM, std::string>* ZEB_ASSIGNMENT::get_arguments() const {
    return m_arguments.empty() ? nullptr : &m_arguments;
}

const char* ZEB_ASSIGNMENT::get_argument_value(ZEB_ARGUMENT_TYPE_ENUM argument) const {
    const auto value = m_arguments.find(argument);
    return value != m_arguments.end() ? value->second.c_str() : nullptr;
}

void ZEB_ASSIGNMENT::set_ignore_status(bool ignored) {
    if (m_ignored == ignored || !m_settings) return;
    m_settings->begin_change(this);
    m_ignored = ignored;
}

void ZEB_ASSIGNMENT::get_variable_tcl_set_command(std::string* text, void*) const {
    *text = zeb_write_command(*this);
}

bool ZEB_ASSIGNMENT::remove_assignment() {
    if (m_removed || !m_settings) return false;
    m_settings->begin_change(this);
    m_removed = true;
    return true;
}
