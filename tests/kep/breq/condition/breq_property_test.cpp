/*
 * Follows the properties of a drawn box through the forms they take: typed values, text for
 * display and the name=value attributes that get stored. The tests take their boxes from the
 * fixture's condition, and write() flattens the attributes of a box into one string, so that a
 * comparison also notices an attribute too many. Two copies of the properties, normal and
 * power-up, run through the later tests; a view or an explicit argument selects the copy that a
 * call works on.
 */
#include "condition_fixture.h"

#include <mvr_data_string_pair_vec.h>

namespace {

class BREQ_PROPERTY_TEST : public CONDITION_FIXTURE {
protected:
    // Joins the attributes in the order in which get_attributes() delivers them, so the expected
    // strings depend on that order too. A box without attributes gives "".
    static std::string write(BREQ_OBJECT* object) {
        MVR_DATA_STRING_PAIR_VEC attributes;
        object->get_attributes(&attributes);
        std::string text;
        for (const auto& [name, value] : attributes)
            text += (text.empty() ? "" : " ") + name + "=" + value;
        return text;
    }
};

TEST_F(BREQ_PROPERTY_TEST, attributes_come_back_as_they_were_written) {
    // An empty third column means that the value leaves no attribute behind: "Hex" is not a known
    // format name, "12abc" is not a number as a whole, and an empty number counts as not set.
    struct {
        const char* name;
        const char* value;
        const char* written;
    } const cases[] = {
        {"display_format", "Hexadecimal", "display_format=Hexadecimal"},
        {"powerup_display_format", "Octal", "powerup_display_format=Octal"},
        {"display_format", "Hex", ""},
        {"display_format", "Decimal", ""}, // the default
        {"type", "Edge & Level Detector", "type=Edge & Level Detector"},
        {"alias", "Gr\xc3\xb6\xc3\x9f\x65", "alias=Gr\xc3\xb6\xc3\x9f\x65"},
        {"powerup_pattern", "R", "powerup_pattern=R"},
        {"shift_distance", "7", "shift_distance=7"},
        {"shift_distance", "12abc", ""},
        {"counter_value", "", ""},
        {"top", "-40", "top=-40"},
        {"left", "2147483647", "left=16777216"}, // the right edge must be a number, too
        {"color", "red", ""},
    };
    for (const auto& c : cases) {
        // A new box for each row, first shown to write nothing, so that whatever is written later
        // comes from the one attribute read here.
        BREQ_OBJECT* object = objects.create();
        EXPECT_EQ(write(object), "");
        object->read_attribute(c.name, c.value);
        EXPECT_EQ(write(object), c.written) << c.name << " " << c.value;
    }
}

TEST_F(BREQ_PROPERTY_TEST, an_empty_number_shows_empty_again) {
    BREQ_PROPERTY& properties = objects.create()->get_properties();
    // Starts with a text that differs from the expected one, which proves that the getter
    // overwrites it even when the number is not set.
    QString text = "?";
    EXPECT_TRUE(properties.get_property_display_text(BREQ_IPROP_SHIFT_DISTANCE, &text));
    EXPECT_EQ(text, "");
    properties.set_property_from_display_text(BREQ_IPROP_SHIFT_DISTANCE, "3");
    properties.get_property_display_text(BREQ_IPROP_SHIFT_DISTANCE, &text);
    EXPECT_EQ(text, "3");
    properties.set_property_from_display_text(BREQ_IPROP_SHIFT_DISTANCE, "");
    properties.get_property_display_text(BREQ_IPROP_SHIFT_DISTANCE, &text);
    EXPECT_EQ(text, "");
}

TEST_F(BREQ_PROPERTY_TEST, only_what_the_device_can_change_has_a_power_up_value) {
    TEST_VIEW view;
    objects.set_view(&view);
    BREQ_OBJECT* object = value("10", BREQ_BUS_VALUE_HEX);
    BREQ_PROPERTY& properties = object->get_properties();

    // From here on, calls without a copy argument work on the power-up copy. It has no bus value
    // yet, hence "", while the type is the same as before.
    view.is_power_up = true;
    EXPECT_EQ(properties.get_string_property(BREQ_SPROP_BUS_VALUE), "");
    EXPECT_EQ(object->get_type(), BREQ_OTYPE_BUS_VALUE);
    properties.set_string_property(BREQ_SPROP_BUS_VALUE, "77");
    // The radix was set to hexadecimal before the view changed, so only the normal copy has it and
    // the power-up value shows without the "h".
    EXPECT_EQ(object->get_bus_value_text(), "77"); // in decimal

    // A fixed value is the same for both, and so is its radix.
    properties.set_parameter_configurable(false);
    // The view still says power-up, yet the normal value 10h is shown. The power-up value is not
    // erased, as the next check with an explicit copy finds 77.
    EXPECT_EQ(object->get_bus_value_text(), "10h");
    EXPECT_EQ(properties.get_string_property(BREQ_SPROP_BUS_VALUE, BREQ_POWER_UP_COPY), "77");

    EXPECT_EQ(properties.get_string_configurable_text(BREQ_SPROP_PATTERN), "Always");
    EXPECT_EQ(properties.get_int_configurable_text(BREQ_IPROP_DISPLAY_FORMAT), "Always");
    EXPECT_EQ(properties.get_int_configurable_text(BREQ_IPROP_BIT_ORDER), "Never");
    EXPECT_EQ(properties.get_string_configurable_text(BREQ_SPROP_BUS_VALUE), "No");
    // The view is a local of this test, while the object array belongs to the fixture and outlives
    // it, so the pointer must be taken back first.
    objects.set_view(nullptr);
}

TEST_F(BREQ_PROPERTY_TEST, merged_boxes_keep_what_they_do_not_share) {
    BREQ_OBJECT* rising = add(BREQ_OTYPE_DETECTOR);
    BREQ_OBJECT* falling = add(BREQ_OTYPE_DETECTOR);
    for (BREQ_OBJECT* detector : {rising, falling}) {
        BREQ_PROPERTY& properties = detector->get_properties();
        properties.set_string_property(BREQ_SPROP_PATTERN, "1", BREQ_NORMAL_COPY);
        properties.set_string_property(BREQ_SPROP_PATTERN, detector == rising ? "R" : "F",
                                       BREQ_POWER_UP_COPY);
    }
    // The merged set starts from one box and is narrowed by both. The normal pattern "1" is shared
    // and survives; the power-up patterns "R" and "F" differ, so copying the set back leaves them
    // as they are in their boxes. Only the new pipeline length arrives in both.
    BREQ_PROPERTY merged(rising);
    merged.intersect(rising->get_properties());
    merged.intersect(falling->get_properties());
    EXPECT_EQ(merged.get_string_property(BREQ_SPROP_PATTERN), "1");
    EXPECT_TRUE(merged.has_string_property(BREQ_SPROP_PATTERN));
    merged.set_int_property(BREQ_IPROP_PIPELINE_LENGTH, 2);
    for (BREQ_OBJECT* detector : {rising, falling})
        detector->get_properties().copy_set_properties(merged);
    EXPECT_EQ(write(rising),
              "powerup_pattern=R pattern=1 expanded=1 type=Edge & Level Detector pipeline_length=2");
    EXPECT_EQ(write(falling),
              "powerup_pattern=F pattern=1 expanded=1 type=Edge & Level Detector pipeline_length=2");

    // A box of another type leaves no common type, which reads as BREQ_OTYPE_UNKNOWN, and the
    // pattern is no longer a property of the merged set.
    merged.intersect(add("Logical And")->get_properties());
    EXPECT_EQ(merged.get_int_property(BREQ_IPROP_TYPE), BREQ_OTYPE_UNKNOWN);
    EXPECT_FALSE(merged.has_string_property(BREQ_SPROP_PATTERN));
    int type = -1;
    EXPECT_FALSE(merged.get_int_property_if_valid(BREQ_IPROP_TYPE, &type));
}

} // namespace
