#pragma once

#include <cstdint>
#include <QString>

class BREQ_OBJECT;
class MVR_DATA_MNEMONICS;
struct BREQ_EXPRESSION_ERROR;

// A name as the compiled expression has it.
QString breq_quote_name(QString name);

// The settings of boxes as the compiled expression has them. A problem goes to `error`, which may be null;
// then a value that can be compiled takes the place of the wrong one.

// A bus value as a decimal number of that many bits.
QString breq_get_bus_value(BREQ_OBJECT* value, int width, MVR_DATA_MNEMONICS* mnemonics,
                           BREQ_EXPRESSION_ERROR* error);

QString breq_get_counter_value(BREQ_OBJECT* counter,
                               BREQ_EXPRESSION_ERROR* error); // empty when none was given
int breq_get_counter_width(const BREQ_OBJECT* counter);

// As far as it makes a difference in a value of that width; -1 for an unknown one.
int breq_get_shift_distance(const BREQ_OBJECT* shift, int width);
// What a shift makes of a value of 1 to 64 bits.
std::uint64_t breq_shift_constant(std::uint64_t value, int width, const BREQ_OBJECT* shift);
