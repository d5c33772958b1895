#pragma once

#include <kep_ogh.h>
#include <string>
#include <zyl_big.h>

class MVR_DATA_LOG;
class MVR_DATA_SIGNAL_WIRE;

// What the user asked for when exporting captured data to a file, and its execution.
class BREQ_WAVEFORM_EXPORT_DATA {
public:
    bool set_filename(const char* name); // false for null
    std::string get_filename() const { return m_filename; }
    bool set_type(OGH_DATA_LOG_EXPORTER_OUTPUT_FORMAT format);
    // The length of a sample in picoseconds; below 1 it is false, and samples are numbered.
    bool set_clock_interval(double interval);
    double get_clock_interval() const { return m_clock_interval; }
    bool set_time_unit(BIG_TIME::TIME_UNIT unit); // in which the user gave the interval
    BIG_TIME::TIME_UNIT get_time_unit() const { return m_time_unit; }
    // All data wires when there are none.
    void set_signals(std::vector<OGH_EXPORTED_SIGNAL> exported) { m_signals = std::move(exported); }

    // Null when the log has no such data wire.
    static MVR_DATA_SIGNAL_WIRE* get_full_data_signal_by_index(MVR_DATA_LOG* log, int index);
    // Writes the file. False without a log and when it could not be written completely.
    bool create_vector_database(MVR_DATA_LOG* log) const;

private:
    std::string m_filename;
    OGH_DATA_LOG_EXPORTER_OUTPUT_FORMAT m_format = OGH_DATA_LOG_TABLE;
    double m_clock_interval = 0;
    BIG_TIME::TIME_UNIT m_time_unit = BIG_TIME::NS;
    std::vector<OGH_EXPORTED_SIGNAL> m_signals;
};
