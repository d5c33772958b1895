#pragma once

#include "view/breq_node.h"
#include "view/breq_time_units.h"

#include <iosfwd>
#include <string>
#include <unordered_map>

class BREQ_VIEW;

// The capture as a text: a legend that numbers the signals and buses, and a table with a column for each and
// a row for each sample. To be made and written in list view mode.
class BREQ_DATA_TABLE {
public:
    explicit BREQ_DATA_TABLE(const BREQ_VIEW* view);

    // Stops at the first failure of the stream.
    void write(std::ostream& stream);

private:
    struct CELL {
        std::string text;
        int width; // in characters
    };
    struct COLUMN {
        QString title; // in the legend
        std::vector<BREQ_WIRE> wires;
        BREQ_VALUE_FORMAT format; // of a bus
        bool is_connected = false;
        int width = 1;
        std::unordered_map<std::string, CELL> cells; // of a bus, by their values; only some are kept
    };

    void add_column(int node);
    std::vector<std::string> read_values(const COLUMN& column, int first) const;
    static CELL get_cell(COLUMN* column, const std::string& value);
    void measure(COLUMN* column, int longest) const;
    std::string get_label(int sample) const;
    void add_cells(COLUMN* column, int first, std::vector<std::string>* rows) const;

    const BREQ_VIEW* m_view;
    const BREQ_SAMPLES& m_samples;
    BREQ_TIME_UNITS m_units;
    int m_depth;
    int m_segment_size;
    int m_label_width = 10;        // of the samples' numbers or times
    std::vector<COLUMN> m_columns; // their numbers are the keys
};
