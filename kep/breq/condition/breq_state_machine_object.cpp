/*
 * Keeps a flow program in two forms, as names and texts of single states and as one unified text,
 * and converts between them. The unified text is a cache: changing a state's name or text or the
 * state count empties it, and the next request builds it again. Setting the unified text goes the
 * other way and splits it at its headers into states. Saving and loading use the unified form, and
 * a snapshot copies the whole object.
 */
#include "condition/breq_state_machine_object.h"

#include <algorithm>
#include <kep_plv.h>
#include <string_view>
#include <zyl_msg.h>

namespace {

constexpr std::string_view ATTRIBUTE = "state_machine_flow_expression";
const QString LINE_END = "\r\n";

// Grows the list as needed; the index must not be negative. Entries skipped on the way are empty
// and read as defaults: naming only the third state leaves the first two as "ST1" and "ST2".
template <class LIST> void store(LIST* list, int index, const typename LIST::value_type& value) {
    if (index >= std::ssize(*list)) list->resize(index + 1);
    (*list)[index] = value;
}

} // namespace

// ---- States

void BREQ_STATE_MACHINE_OBJECT::set_state_count(int count) {
    // The lists are not shortened, so going from 3 states to 1 and back to 3 brings the old names
    // and texts back.
    m_state_count = count;
    m_unified_text.clear();
}

QString BREQ_STATE_MACHINE_OBJECT::get_state_name(int state) const {
    // QStringList::value() gives an empty string past the end, so a state never named needs no
    // entry.
    const QString name = m_state_names.value(state);
    return name.isEmpty() ? "ST" + QString::number(state + 1) : name;
}

void BREQ_STATE_MACHINE_OBJECT::set_state_name(int state, const QString& name) {
    store(&m_state_names, state, name);
    m_unified_text.clear();
}

QString BREQ_STATE_MACHINE_OBJECT::get_state_text(int state) const {
    const QString text = m_state_texts.value(state);
    // A text of nothing but blanks counts as none; any other comes back untrimmed, which
    // find_line() has to allow for.
    return text.trimmed().isEmpty() ? "trigger;" : text;
}

void BREQ_STATE_MACHINE_OBJECT::set_state_text(int state, const QString& text) {
    store(&m_state_texts, state, text);
    m_unified_text.clear();
}

int BREQ_STATE_MACHINE_OBJECT::get_state_type(int state) const {
    return state >= 0 && state < std::ssize(m_state_types) ? m_state_types[state] : 0;
}

void BREQ_STATE_MACHINE_OBJECT::set_state_type(int state, int type) {
    // The type is not part of the unified text, so that text stays valid.
    store(&m_state_types, state, type);
}

// ---- The whole program

QString BREQ_STATE_MACHINE_OBJECT::get_unified_state_text() {
    if (!m_unified_text.isEmpty()) return m_unified_text;
    QStringList blocks;
    // A new program gives "state ST1:" and "trigger;" on two lines. Blocks are parted by an empty
    // line, and the blanks around each state's text are left out.
    for (int state = 0; state < m_state_count; ++state)
        blocks += "state " + get_state_name(state) + ':' + LINE_END + get_state_text(state).trimmed();
    m_unified_text = blocks.join(LINE_END + LINE_END);
    return m_unified_text;
}

void BREQ_STATE_MACHINE_OBJECT::set_unified_state_text(const QString& text) {
    // The positions in the headers refer to this UTF-8 string, not to the QString, so parts are
    // cut here and converted afterwards.
    const std::string program = text.toStdString();
    const std::vector<PLV_FLOW_HEADER> headers = plv_find_flow_headers(plv_tokenize_flow(program));
    const auto get_part = [&](std::size_t begin, std::size_t end) {
        return QString::fromStdString(program.substr(begin, end - begin)).trimmed();
    };
    m_state_texts.clear();
    // A text without headers still makes one state.
    m_state_count = std::max<int>(1, static_cast<int>(headers.size()));
    for (std::size_t state = 0; state < headers.size(); ++state) {
        const bool is_last = state + 1 == headers.size();
        store(&m_state_names, static_cast<int>(state), QString::fromStdString(headers[state].name));
        // The list was cleared above, so appending keeps each text at its state's index. A part
        // ends where the next header begins.
        m_state_texts += get_part(headers[state].end, is_last ? program.size() : headers[state + 1].begin);
    }
    // What stands before the first header, or without any, belongs to the first state.
    const QString beginning = get_part(0, headers.empty() ? program.size() : headers.front().begin);
    if (headers.empty())
        m_state_texts += beginning;
    else if (!beginning.isEmpty())
        m_state_texts.front().prepend(beginning + '\n');
    // Kept exactly as given, not as the states would build it. An empty text leaves the cache
    // empty, so the next request returns a built one with "trigger;".
    m_unified_text = text;
}

BREQ_STATE_MACHINE_OBJECT::PLACE BREQ_STATE_MACHINE_OBJECT::find_line(int line) {
    const std::string program = get_unified_state_text().toStdString();
    const auto get_line = [&](std::size_t position) {
        return 1 + static_cast<int>(std::count(program.begin(), program.begin() + position, '\n'));
    };
    line = std::clamp(line, 0, get_line(program.size()));
    PLACE place;
    std::size_t begin = 0;
    int state = 0;
    for (const PLV_FLOW_HEADER& header : plv_find_flow_headers(plv_tokenize_flow(program))) {
        // A header on the wanted line itself still counts, so the line belongs to the state that
        // begins there.
        if (header.line > line) break;
        place.state = state++;
        begin = header.end;
    }
    // The state's text begins behind the blanks, of which it may have its own.
    const std::size_t text = std::min(program.find_first_not_of(" \t\r\n", begin), program.size());
    place.line = std::max(0, line - get_line(text) + 1);
    const QString own_text = get_state_text(place.state);
    const auto first = std::ranges::find_if_not(own_text, [](QChar c) { return c.isSpace(); });
    if (place.line > 0) place.line += static_cast<int>(std::count(own_text.begin(), first, '\n'));
    return place;
}

std::optional<BREQ_STATE_MACHINE_OBJECT::PLACE> BREQ_STATE_MACHINE_OBJECT::find_inner_header() const {
    for (int state = 0; state < m_state_count; ++state) {
        // Each text is searched alone, so the line found counts within that state. Such a header
        // would make set_unified_state_text() split the program into more states than there are
        // now.
        const std::vector<PLV_FLOW_HEADER> headers =
            plv_find_flow_headers(plv_tokenize_flow(get_state_text(state).toStdString()));
        if (!headers.empty()) return PLACE{state, headers.front().line};
    }
    return std::nullopt;
}

// ---- For the transaction layer

class BREQ_STATE_MACHINE_OBJECT::SNAPSHOT : public MVR_TX_TREE_SNAPSHOT {
public:
    // The program is not owned and must outlive the snapshot.
    explicit SNAPSHOT(BREQ_STATE_MACHINE_OBJECT* program)
        : m_program(program)
        , m_copy(*program) {}

    void restore() override { *m_program = m_copy; }
    // What was edited counts: the whole text or that of a state.
    bool is_current() const override {
        // Carriage returns are ignored, since a built text has them and a saved one does not. The
        // getter may fill its cache, so it is called on a copy of the const snapshot.
        if (!m_program->m_unified_text.isEmpty())
            return BREQ_STATE_MACHINE_OBJECT(m_copy).get_unified_state_text().remove('\r') ==
                   QString(m_program->m_unified_text).remove('\r');
        // The getters supply the defaults, so a state named "ST1" explicitly equals one never
        // named. Types are not compared.
        bool is_equal = m_program->m_state_count == m_copy.m_state_count;
        for (int state = 0; state < m_copy.m_state_count; ++state)
            is_equal = is_equal && m_program->get_state_name(state) == m_copy.get_state_name(state) &&
                       m_program->get_state_text(state) == m_copy.get_state_text(state);
        return is_equal;
    }

private:
    BREQ_STATE_MACHINE_OBJECT* m_program;
    const BREQ_STATE_MACHINE_OBJECT m_copy;
};

std::unique_ptr<MVR_TX_TREE_SNAPSHOT> BREQ_STATE_MACHINE_OBJECT::take_snapshot() {
    return std::make_unique<SNAPSHOT>(this);
}

void BREQ_STATE_MACHINE_OBJECT::write_attributes() {
    // Written with plain line feeds only; the built form has "\r\n".
    add_attribute(ATTRIBUTE.data(), get_unified_state_text().remove('\r').toUtf8().constData());
}

void BREQ_STATE_MACHINE_OBJECT::read_attribute(const char* name, const char* value) {
    // Comparing with a string_view compares the characters, not the pointers. Other attributes are
    // ignored.
    if (name == ATTRIBUTE) set_unified_state_text(QString::fromUtf8(value));
}

// No return follows in these functions, so they rely on MSG_INTERNAL_ERROR not coming back.
MVR_TX_TREE_OBJECT* BREQ_STATE_MACHINE_OBJECT::get_child_object(int) {
    MSG_INTERNAL_ERROR("get_child_object() should not be called on a BREQ_STATE_MACHINE_OBJECT", "BREQ");
}

int BREQ_STATE_MACHINE_OBJECT::get_child_count() {
    MSG_INTERNAL_ERROR("get_child_count() should not be called on a BREQ_STATE_MACHINE_OBJECT", "BREQ");
}

MVR_TX_TREE_OBJECT* BREQ_STATE_MACHINE_OBJECT::create_child_object(int) {
    MSG_INTERNAL_ERROR("create_child_object() should not be called on a BREQ_STATE_MACHINE_OBJECT", "BREQ");
}

bool BREQ_STATE_MACHINE_OBJECT::delete_child_object(MVR_TX_TREE_OBJECT*) {
    MSG_INTERNAL_ERROR("delete_child_object() should not be called on a BREQ_STATE_MACHINE_OBJECT", "BREQ");
}

bool BREQ_STATE_MACHINE_OBJECT::get_equation(std::string&, MVR_DATA_MNEMONICS*, MVR_TX_TRIGGER*, int, bool) {
    MSG_INTERNAL_ERROR("get_equation() should only be called on a BREQ_TRIGGER_OBJECT", "BREQ");
}

bool BREQ_STATE_MACHINE_OBJECT::duplicate_trigger(bool) {
    MSG_INTERNAL_ERROR("duplicate_trigger() should only be called on a BREQ_TRIGGER_OBJECT", "BREQ");
}

void BREQ_STATE_MACHINE_OBJECT::generate_tree(PLV_ADVANCED_TRIGGER_FACTORY*) {
    MSG_INTERNAL_ERROR("generate_tree() should not be called on a BREQ_STATE_MACHINE_OBJECT", "BREQ");
}
