/*
 * Checks what an export request takes: a refused interval of 0 still replaces the 20000, whereas a
 * refused null name leaves the older one in place.
 */
#include "value/breq_waveform_export_data.h"

#include <gtest/gtest.h>

TEST(BREQ_WAVEFORM_EXPORT_DATA, refuses_what_it_cannot_export) {
    BREQ_WAVEFORM_EXPORT_DATA request;
    EXPECT_TRUE(request.set_clock_interval(20000));
    EXPECT_FALSE(request.set_clock_interval(0));
    EXPECT_EQ(request.get_clock_interval(), 0);
    EXPECT_TRUE(request.set_filename("a.csv"));
    EXPECT_FALSE(request.set_filename(nullptr));
    EXPECT_EQ(request.get_filename(), "a.csv");
    EXPECT_EQ(request.get_time_unit(), BIG_TIME::NS);
    EXPECT_FALSE(request.create_vector_database(nullptr));
}
