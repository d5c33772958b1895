/*
 * Gathers the settings of an export through setters, then hands them to an exporter that lives for
 * a single call, so they have to be set before the file is created.
 */
#include "value/breq_waveform_export_data.h"

#include <mvr_data_log.h>
#include <mvr_data_signal_set.h>

bool BREQ_WAVEFORM_EXPORT_DATA::set_filename(const char* name) {
    if (!name) return false;
    m_filename = name;
    return true;
}

bool BREQ_WAVEFORM_EXPORT_DATA::set_type(OGH_DATA_LOG_EXPORTER_OUTPUT_FORMAT format) {
    m_format = format;
    return true;
}

bool BREQ_WAVEFORM_EXPORT_DATA::set_clock_interval(double interval) {
    // Anything below 1 is kept as 0: 0.5 stores 0 and returns false, 1 is kept and returns true.
    m_clock_interval = interval < 1 ? 0 : interval;
    return m_clock_interval > 0;
}

bool BREQ_WAVEFORM_EXPORT_DATA::set_time_unit(BIG_TIME::TIME_UNIT unit) {
    m_time_unit = unit;
    return true;
}

MVR_DATA_SIGNAL_WIRE* BREQ_WAVEFORM_EXPORT_DATA::get_full_data_signal_by_index(MVR_DATA_LOG* log, int index) {
    const MVR_DATA_SIGNAL_SET* signals = log->get_signal_set();
    const bool has_wire = index >= 0 && index < signals->get_data_wire_width();
    return has_wire ? signals->get_data_wire_at(index) : nullptr;
}

bool BREQ_WAVEFORM_EXPORT_DATA::create_vector_database(MVR_DATA_LOG* log) const {
    if (!log) return false;
    OGH_DATA_LOG_EXPORTER exporter;
    // The file is written only once the database was built; a failure there skips the writing.
    return exporter.create_vector_database(log, m_format, m_clock_interval, m_signals) &&
           exporter.export_file(m_filename.c_str());
}
