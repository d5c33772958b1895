#pragma once

#include <mvr_data_global_enum.h>
#include <QString>
#include <QStringList>

// The texts under which the configuration panel shows and sets values; positions in the lists are the values.
const QStringList& breq_get_condition_texts();         // MVR_DATA_TRIGGER_CONDITION
const QStringList& breq_get_position_texts();          // MVR_DATA_TRIGGER_POSITION
const QStringList& breq_get_ram_type_texts();          // MVR_ORBESK_RAM_TYPE
const QStringList& breq_get_storage_qualifier_texts(); // MVR_DATA_STORAGE_QUALIFIER_TYPE

// The tab of a drawn condition; levels below 0 are the storage qualifier's.
QString breq_get_condition_title(int level);
inline constexpr char BREQ_FLOW_TITLE[] = "State-Based Trigger Flow";

// "512", "2 K". A text that is no number reads as 0.
QString breq_get_sample_depth_text(int depth);
int breq_read_sample_depth(const QString& text);

// The number of segments with its two trailing blanks, or with " K ". Reading ignores what follows the
// number.
QString breq_get_segments_text(int count);
int breq_read_segments(const QString& text);
