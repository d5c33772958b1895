#pragma once

#include "condition/breq_bus_widths.h"

#include <climits>
#include <optional>
#include <QSet>
#include <QString>
#include <unordered_map>
#include <vector>

class BREQ_OBJECT;
class MVR_DATA_MNEMONICS;
class MVR_TX_TRIGGER;
struct BREQ_EXPRESSION_ERROR;

// Writes a tree of boxes as the expression that the compiler takes, and checks it on the way.
//
// The order of inputs that can be exchanged must not depend on where they were drawn, or the design would
// have to be compiled again for nothing. They are sorted by their shapes: their expressions without what can
// change on the running device.
class BREQ_EXPRESSION_BUILDER {
public:
    // Mnemonics and trigger may be null; names are not checked then.
    BREQ_EXPRESSION_BUILDER(MVR_DATA_MNEMONICS* mnemonics, MVR_TX_TRIGGER* trigger, int level, bool power_up)
        : m_mnemonics(mnemonics)
        , m_trigger(trigger)
        , m_level(level)
        , m_power_up(power_up) {}

    // `error` gets the problem that was found last.
    QString build(BREQ_OBJECT* object, BREQ_EXPRESSION_ERROR* error);

private:
    void append(BREQ_OBJECT* object);
    void append_input(BREQ_OBJECT* input);
    void append_body(BREQ_OBJECT* object, bool is_opened);
    void append_inputs(const std::vector<BREQ_OBJECT*>& inputs, const QString& separator);
    void append_comparison(BREQ_OBJECT* object);
    void append_detector(BREQ_OBJECT* object);
    void append_bus(BREQ_OBJECT* object);
    void append_bit_value(const BREQ_OBJECT* object);
    void append_bus_value(BREQ_OBJECT* object);
    void append_incremental_condition(BREQ_OBJECT* object);
    void append_shift(BREQ_OBJECT* object);
    bool append_shifted_constant(BREQ_OBJECT* shift);
    void append_counter(BREQ_OBJECT* object);

    void check_inputs(BREQ_OBJECT* object);
    void check_pattern(BREQ_OBJECT* detector, const QString& pattern, int width);
    bool is_node_known(const BREQ_OBJECT* node);
    void report(int code, BREQ_OBJECT* object);
    // The storage qualifier has inputs of its own.
    bool is_storage_qualifier(const BREQ_OBJECT* object) const;
    const QSet<QString>& get_inputs(bool of_storage_qualifier);

    const QString& get_shape(BREQ_OBJECT* object);
    std::vector<BREQ_OBJECT*> get_sorted_children(const BREQ_OBJECT* object, int limit = INT_MAX);

    MVR_DATA_MNEMONICS* m_mnemonics;
    MVR_TX_TRIGGER* m_trigger;
    int m_level;
    bool m_power_up;

    QString m_text;
    BREQ_EXPRESSION_ERROR* m_error = nullptr; // null while a shape is written
    BREQ_BUS_WIDTHS m_widths;
    std::unordered_map<const BREQ_OBJECT*, QString> m_shapes;
    std::optional<QSet<QString>> m_inputs[2]; // filled on demand
};
