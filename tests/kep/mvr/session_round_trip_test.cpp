// A session with everything a user can put into it: built through the model, saved, opened and saved again.

#include "mvr_data_instance.h"
#include "mvr_data_log.h"
#include "mvr_data_mnemonics.h"
#include "mvr_data_signal_set.h"
#include "mvr_data_signal_wire.h"
#include "mvr_data_trigger.h"
#include "mvr_xml.h"
#include "session/session_fixture.h"
#include "session/to_xml.h"

#include <regex>

namespace {

// Not ASCII, and what would end a section of the file early.
const std::string PROGRAM =
    "// wait for a]]>b \u00E9\nstate s:\n  if (go && n < 3) begin increment n; set f; end\n"
    "  else trigger;";
// check() compares the text read back with this one character by character, so quotes, operators
// and spacing have to survive.
constexpr const char* EXPRESSION = "'cs[0]' && 'wr' #1";
// The first operand is the last wire of build_signals(), its apostrophe escaped by a backslash
// because apostrophes enclose names here. The markup characters and the non-ASCII letter have to
// survive saving too.
constexpr const char* STORE_EXPRESSION = "'it\\'s <odd> & \u00E9' || 'wr'";

// build() fills a session, and check() holds the values that must be found in it, so a change in
// one needs the matching change in the other. The look_at() overloads expect no values: they only
// walk through a session that may be damaged and call what reads it.
class SESSION_ROUND_TRIP : public SESSION_FIXTURE {
protected:
    // For sessions that hold the instance and the set of build(), as neither lookup is tested for
    // null. Only a missing trigger comes back as null.
    static MVR_DATA_TRIGGER* get_trigger(MVR_DATA_SESSION* session) {
        return session->find_instance("inst")->find_signal_set("set")->find_trigger("t");
    }

    void build(MVR_DATA_SESSION* session);
    static void build_signals(MVR_DATA_SIGNAL_SET* signals);
    static void build_levels(MVR_DATA_TRIGGER* trigger);
    static void build_storage_qualifier(MVR_DATA_TRIGGER* trigger);
    static void build_flow_control(MVR_DATA_TRIGGER* trigger);
    static void build_logs(MVR_DATA_TRIGGER* trigger);
    static void check(MVR_DATA_SESSION* session);
    static void look_at(MVR_DATA_SIGNAL_VIEW_NODE node);
    static void look_at(MVR_DATA_TRIGGER* trigger);
    static void look_at(MVR_DATA_SESSION* session);
};

void SESSION_ROUND_TRIP::build(MVR_DATA_SESSION* session) {
    // The table has to know "GO" before build_levels() uses it as a condition. Its two characters
    // stand for the two signals of the bus "cs".
    session->get_mnemonics()->create_table("codes", 2)->add_entry("GO", "R1");
    MVR_DATA_INSTANCE* instance = session->create_wendrak_instance("inst");
    MVR_DATA_SIGNAL_SET* signals = instance->create_signal_set("set", false);
    // The signals come before the trigger, whose conditions refer to them by index or by bus name.
    build_signals(signals);
    MVR_DATA_TRIGGER* trigger = signals->create_trigger("t", false);
    trigger->set_power_up_mode(true);
    trigger->set_trigger_position(MVR_PTYPE_POST, true);
    build_levels(trigger);
    build_storage_qualifier(trigger);
    build_flow_control(trigger);
    build_logs(trigger);
    // The unnamed trigger is the global one, which look_at() visits beside the trigger "t".
    signals->create_trigger(nullptr, true);
}

void SESSION_ROUND_TRIP::build_signals(MVR_DATA_SIGNAL_SET* signals) {
    signals->set_clock("clk", MVR_DATA_SIGNAL_SET::NEGEDGE, MVR_MTYPE_CLASSIC_TAP);
    signals->set_sample_depth(64);
    signals->enable_trigger_in(true);
    signals->set_trigger_in_node("tin", MVR_MTYPE_CLASSIC_TAP);
    // The order of appending gives the wire indices that the conditions use: 0 for cs[1], 1 for
    // cs[0], 2 for wr and 3 for the odd name.
    for (const char* name : {"cs[1]", "cs[0]", "wr", "it's <odd> & \u00E9"})
        signals->append(
            signals->create_wire(name, MVR_WTYPE_BOTH, MVR_MTYPE_CLASSIC_TAP, true, nullptr, true), true);
    // The quotes in the alias have to be escaped in the file. The view below still finds the wire
    // by its own name, cs[1].
    signals->rename_signal_alias("cs[1]", "chip \"select\"");

    MVR_DATA_SIGNAL_VIEW* view = signals->get_setup_view();
    MVR_DATA_SIGNAL_VIEW_NODE bus = view->create_bus_node("cs");
    view->append_node(bus);
    bus.set_mnemonics_table("codes");
    // The order within the bus decides which character of a table entry belongs to which signal:
    // with "R1", cs[1] gets R and cs[0] gets 1.
    for (const char* name : {"cs[1]", "cs[0]"}) {
        MVR_DATA_SIGNAL_VIEW_NODE net = view->create_net_node(name);
        bus.append_child(net);
    }
}

void SESSION_ROUND_TRIP::build_levels(MVR_DATA_TRIGGER* trigger) {
    trigger->append_new_level(true);
    // Sets two conditions at once: "GO" is "R1" in the table, so check() finds a rising edge on
    // wire 0 and high on wire 1.
    trigger->set_trigger_condition("cs", 0, "GO", false, true);
    trigger->set_trigger_condition(3, 0, MVR_CTYPE_EITHER_EDGE, false, true);
    // The fourth argument chooses the second set of conditions, which get_condition() reads with
    // true as its last argument. Note the order: wire and level here, but level and wire in
    // get_condition().
    trigger->set_trigger_condition(2, 0, MVR_CTYPE_LOW, true, true);
    trigger->set_trigger_level_name(0, "go");
    trigger->append_new_level(true);
    trigger->set_trigger_level_enabled(1, false, true);
    trigger->set_trigger_level_cond_expr_type(1, false);
    // The two expressions of the level differ, so that mixing up the two sets on saving or reading
    // would show in check().
    EXPECT_TRUE(trigger->set_advanced_trigger_expression(1, EXPRESSION, false));
    EXPECT_TRUE(trigger->set_advanced_trigger_expression(1, "'wr'", true));
    MVR_DATA_TRIGGER_ADV_TREE_OBJ* tree = trigger->recreate_advanced_trigger_tree_root(1);
    const MVR_DATA_STRING_PAIR_VEC attributes{{"type", "and"}, {"label", "a<b"}};
    // The child is there to be found again by check(), and its label puts a markup character into
    // an attribute.
    tree->append_child().set_attributes(&attributes);
}

void SESSION_ROUND_TRIP::build_storage_qualifier(MVR_DATA_TRIGGER* trigger) {
    // The levels have to exist before the conditions and expressions below are set on them.
    trigger->create_storage_qualifier_levels(true);
    trigger->set_storage_qualifier_type(MVR_SQTYPE_START_STOP);
    trigger->set_storage_qualifier_condition(1, 1, MVR_CTYPE_HIGH, false, true);
    trigger->set_storage_qualifier_level_cond_expr_type(2, false);
    EXPECT_TRUE(trigger->set_storage_qualifier_advanced_condition_expression(2, STORE_EXPRESSION, false));
    EXPECT_TRUE(trigger->set_storage_qualifier_advanced_condition_expression(2, "'wr'", true));
    // One character for each of the four wires. Wire 2 is '0' in the first text and wire 3 is '0'
    // in the second, which are the two places where check() expects false.
    trigger->commit_storage_qualifier_transitional(u"0101", false);
    trigger->commit_storage_qualifier_transitional(u"1110", true);
}

void SESSION_ROUND_TRIP::build_flow_control(MVR_DATA_TRIGGER* trigger) {
    trigger->set_state_machine_flow_control_mode(true);
    trigger->set_state_machine_flow_control_expr(&PROGRAM);
    trigger->set_pwr_up_state_machine_flow_control_expr(&PROGRAM);
    // The program increments n and sets f, so both have to exist as resources under these names.
    trigger->append_flow_control_resource_counter("n", 4, 1);
    trigger->append_flow_control_resource_flag("f", 0);
    trigger->set_state_machine_flow_control_configurable_setting(2);
}

void SESSION_ROUND_TRIP::build_logs(MVR_DATA_TRIGGER* trigger) {
    MVR_DATA_LOG* log = trigger->create_log("log one", false);
    log->start_acquisition();
    // Twelve bits are three samples of four wires: 0101, 1100 and 0110. The second text has one
    // character per sample, with the T at sample 1, the trigger position. So check() finds a depth
    // of 3, a set bit for wire 1 in sample 0, and the trigger at sample 1.
    log->translate_bit_stream(u"010111000110", u"1T0", 3, 1, false);
    // The number of counters, and below that of flags, is set before a value is given to one of
    // them. Flag 0 gets no value, and check() expects it to be false.
    log->set_number_counters(1);
    log->set_counter_value(0, 7);
    log->set_number_flags(2);
    log->set_flag_value(1, true);
    log->write_to_dom();
    log->end_acquisition();
    log->end_post_acq_processing();
    // The unnamed log is the global one that check() asks for at its end.
    trigger->create_log(nullptr, true);
}

void SESSION_ROUND_TRIP::check(MVR_DATA_SESSION* session) {
    MVR_DATA_TRIGGER* trigger = get_trigger(session);
    // A failed ASSERT leaves check() alone, and the calling test goes on.
    ASSERT_NE(trigger, nullptr);
    EXPECT_EQ(trigger->get_condition(0, 0, false), MVR_CTYPE_RISING_EDGE); // stored under the alias
    EXPECT_EQ(trigger->get_condition(0, 1, false), MVR_CTYPE_HIGH);
    EXPECT_EQ(trigger->get_condition(0, 3, false), MVR_CTYPE_EITHER_EDGE);
    EXPECT_EQ(trigger->get_condition(0, 2, true), MVR_CTYPE_LOW);
    EXPECT_STREQ(trigger->get_advanced_trigger_expression(1, false), EXPRESSION);
    EXPECT_FALSE(trigger->is_trigger_level_enabled(1, true));
    EXPECT_TRUE(trigger->get_advanced_trigger_tree_root(1)->get_first_child().is_valid());
    EXPECT_EQ(trigger->get_storage_qualifier_condition(1, 1, false), MVR_CTYPE_HIGH);
    EXPECT_STREQ(trigger->get_storage_qualifier_advanced_condition_expression(2, false), STORE_EXPRESSION);
    EXPECT_FALSE(trigger->get_storage_qualifier_transitional(2, false));
    EXPECT_FALSE(trigger->get_storage_qualifier_transitional(3, true));
    std::string program;
    EXPECT_TRUE(trigger->get_state_machine_flow_control_expr(&program));
    EXPECT_EQ(program, PROGRAM);

    const MVR_DATA_LOG* log = trigger->find_log("log one");
    ASSERT_NE(log, nullptr);
    EXPECT_EQ(log->get_data_sample_depth(), 3);
    EXPECT_TRUE(log->get_bit(1, 0));
    EXPECT_TRUE(log->is_bit_trigger(1));
    EXPECT_EQ(log->get_counter_value(0), 7);
    EXPECT_FALSE(log->get_flag_value(0));
    EXPECT_TRUE(log->get_flag_value(1));
    EXPECT_NE(trigger->get_global_log(), nullptr);
}

// Visits the node, its later siblings and, by recursion, what is below them, until a null node
// ends each row. Results are dropped, as only the calls matter.
void SESSION_ROUND_TRIP::look_at(MVR_DATA_SIGNAL_VIEW_NODE node) {
    for (; !node.is_null(); node = node.get_next_sibling()) {
        node.get_data_wire(true);
        node.get_mnemonics_plugin();
        look_at(node.get_first_child());
    }
}

void SESSION_ROUND_TRIP::look_at(MVR_DATA_TRIGGER* trigger) {
    // A damaged file may have lost the trigger, and the callers pass on what they got.
    if (!trigger) return;
    trigger->get_crc_value(true); // compiles all conditions and programs
    trigger->get_trigger_out_latency_delay();
    trigger->finalize_storage_qualifier_conditions();
    trigger->to_string(true);
    if (MVR_DATA_LOG* log = trigger->get_last_log()) {
        // The buffer has to hold as many entries as the count passed to get_wire_bits().
        bool bits[100];
        log->get_wire_bits(1, 0, 100, bits);
        log->is_bit_trigger(1);
        // The copy is removed again, so the trigger keeps the logs it had. Copying reads the
        // samples in a further way.
        MVR_DATA_LOG* copy = trigger->create_log(nullptr, false);
        copy->copy_data(log);
        copy->remove();
    }
}

void SESSION_ROUND_TRIP::look_at(MVR_DATA_SESSION* session) {
    for (int i = 0; i < session->get_num_instances(); ++i) {
        const MVR_DATA_INSTANCE* instance = session->get_instance_at(i);
        for (MVR_DATA_SIGNAL_SET* signals :
             {instance->get_signal_set_at(0), instance->get_global_signal_set()}) {
            // Either set may be missing in a damaged file, while the others are still looked at.
            if (!signals) continue;
            look_at(signals->get_setup_view()->get_first_node());
            look_at(signals->get_trigger_at(0));
            look_at(signals->get_global_trigger());
        }
    }
    // Writing visits nodes that the calls above pass over; the text is dropped.
    to_xml(session->get_dom_doc());
}

} // namespace

// Three generations of copies are made, each read from the one before, so a value that changes a
// little with each saving would show in the bytes or in the checksum.
TEST_F(SESSION_ROUND_TRIP, same_bytes_and_checksum) {
    MVR_DATA_SESSION* session = m_manager->create_session(path("new.wdk").c_str());
    build(session);
    check(session);
    // The value as the session holds it, without asking for a new computation. Each pass compares
    // it with one computed from what was read.
    const std::uint32_t checksum = get_trigger(session)->get_crc_value(false);
    EXPECT_NE(checksum, 0u);
    ASSERT_TRUE(session->save_as(path("0.wdk").c_str(), true, false));
    // save_as() gives the session its new path, so it is closed under that path and not under the
    // one it was created with.
    EXPECT_TRUE(m_manager->close_session(path("0.wdk").c_str()));

    // The first opening writes the settings that were never made; from then on the file stays as it is.
    for (int pass = 0; pass < 3; ++pass) {
        // Pass 0 reads 0.wdk and writes 1.wdk, and so on up to 3.wdk.
        const std::string copy = std::to_string(pass + 1) + ".wdk";
        session = m_manager->open_session(path(std::to_string(pass) + ".wdk").c_str());
        ASSERT_NE(session, nullptr);
        check(session);
        EXPECT_EQ(get_trigger(session)->get_crc_value(true), checksum); // computed anew
        ASSERT_TRUE(session->save_as(path(copy).c_str(), true, false));
        EXPECT_TRUE(m_manager->close_session(path(copy).c_str()));
    }
    EXPECT_EQ(read_file("2.wdk"), read_file("1.wdk"));
    EXPECT_EQ(read_file("3.wdk"), read_file("1.wdk"));
}

// Scripts write the sections as plain text, and formatters put texts and sections on lines of their own.
TEST_F(SESSION_ROUND_TRIP, rewritten_by_other_tools) {
    MVR_DATA_SESSION session;
    build(&session);
    const std::uint32_t checksum = get_trigger(&session)->get_crc_value(true);
    const std::string text = save(&session);
    // The lazy repetition ends a section at the first "]]>", and [^] matches line breaks too,
    // which the programs contain. The second pattern takes text that follows a tag directly and
    // leaves the white space between tags alone.
    const std::regex section("<!\\[CDATA\\[([^]*?)\\]\\]>"), leading_text(">([^<\\s][^<]*)<");
    std::string plain;
    // Marks the end of what has been copied into the plain text so far.
    auto at = text.cbegin();
    for (std::sregex_iterator match(text.begin(), text.end(), section), end; match != end; ++match) {
        // Copies the text before the section as it is, then the content of the section without its
        // marks. There, "n < 3" becomes "n &lt; 3", since the parser would now take the character
        // for a tag.
        plain.append(at, (*match)[0].first);
        for (const char c : match->str(1))
            plain += c == '<' ? "&lt;" : c == '>' ? "&gt;" : c == '&' ? "&amp;" : std::string(1, c);
        at = (*match)[0].second;
    }
    plain.append(at, text.cend());
    // Three forms are read: sections as plain text, the same with each text on a line of its own,
    // and the original with its sections on lines of their own. The added white space must change
    // neither values nor checksum.
    for (const std::string& rewritten : {plain, std::regex_replace(plain, leading_text, ">\n    $1\n  <"),
                                         std::regex_replace(text, section, "\n    $&\n  ")}) {
        MVR_DATA_SESSION* read_session = read(rewritten);
        ASSERT_NE(read_session, nullptr) << rewritten;
        check(read_session);
        EXPECT_EQ(get_trigger(read_session)->get_crc_value(true), checksum);
    }
}

// Wherever a file is cut or damaged, it may be refused or read in part, but nothing else.
TEST_F(SESSION_ROUND_TRIP, damaged_anywhere) {
    MVR_DATA_SESSION session;
    build(&session);
    session.reset_active_tree();
    session.add_active_branch(get_trigger(&session)->get_log_at(0));
    const std::string text = save(&session);
    const auto open = [&](const std::string& damaged) {
        // A null session is a refusal, which is allowed. One that opens has to withstand look_at()
        // and is closed before the next text overwrites the file.
        MVR_DATA_SESSION* read = m_manager->open_independent_session(write_file("d.wdk", damaged).c_str());
        if (!read) return;
        look_at(read);
        m_manager->close_independent_session(read);
    };
    // Three texts for each place: the file cut there, one character replaced, and a stretch
    // removed. At i = 42 the stretch is 3 characters long; it begins with the replaced one, so
    // what remains is all from the original.
    for (std::size_t i = 0; i < text.size(); i += 3) {
        open(text.substr(0, i));
        std::string changed = text;
        changed[i] = "9-x \"<"[i % 6];
        open(changed);
        changed.erase(i, 1 + i % 40);
        open(changed);
    }
}
