/*
 * Keeps a copy of the search options and runs breq_find_next() on it as often as the user asks,
 * while the dialog stays open. Two tables pair each check box with the bit that it stands for; the
 * constructor sets the boxes from the bits, and find_next() gathers the bits from the boxes.
 * Widgets are made in keyboard order, then placed, and their signals are connected last.
 * update_controls() keeps the All box and the Find Next button in step with the rest.
 */
#include "dialog/breq_find_dlg.h"

#include "controller/breq_messages.h"

#include <algorithm>
#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QGroupBox>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QRegularExpression>

namespace {

struct BOX {
    const char* name;
    const char* text;
    int bit;
};
constexpr BOX OPTIONS[] = {{"match_case", "Match case", YAV_FIND_MATCH_CASE},
                           {"whole_words", "Find whole words only", YAV_FIND_WHOLE_WORDS},
                           {"regular_expressions", "Use regular expressions", YAV_FIND_REGULAR_EXPRESSION}};
constexpr BOX FIND_IN[] = {{"node_names", "Node names", YAV_FIND_NODE_NAMES},
                           {"bus_names", "Bus names", YAV_FIND_BUS_NAMES},
                           {"other_names", "Other names", YAV_FIND_OTHER_NAMES},
                           {"object_aliases", "Object aliases", YAV_FIND_OBJECT_ALIASES},
                           {"object_types", "Object types", YAV_FIND_OBJECT_TYPES}};

} // namespace

BREQ_FIND_DLG::BREQ_FIND_DLG(QWidget* parent, SEARCHED searched, const BREQ_FIND_OPTIONS& options,
                             BREQ_FIND_SOURCE source)
    : BREQ_DIALOG(parent, "Find")
    , m_source(std::move(source))
    , m_options(options)
    , m_text(make<QLineEdit>("text")) {
    const auto add_box = [this](const BOX& box, int bits, BOXES* boxes) {
        auto* widget = make<QCheckBox>(box.name, box.text);
        widget->setChecked(bits & box.bit);
        boxes->emplace_back(widget, box.bit);
    };
    for (const BOX& box : OPTIONS)
        add_box(box, options.options, &m_option_boxes);
    m_direction = make<QComboBox>("direction");
    m_direction->addItem("Up", YAV_FIND_UP);
    m_direction->addItem("Down", YAV_FIND_DOWN);
    m_direction->addItem("All", YAV_FIND_ALL);
    m_direction->setCurrentIndex(m_direction->findData(options.direction));
    // A node list offers only two kinds of names. The bits of the other kinds get no box there, so
    // they drop out of the options with the first search.
    for (const BOX& box : FIND_IN)
        if (searched == DRAWN_CONDITION || box.bit == YAV_FIND_NODE_NAMES || box.bit == YAV_FIND_BUS_NAMES)
            add_box(box, options.find_in, &m_find_in_boxes);
    m_all = make<QCheckBox>("all", "All");
    place_fields();
    m_text->setText(options.text);
    m_text->selectAll();
    // Needs the Find Next button, which place_fields() creates.
    update_controls();

    connect(m_text, &QLineEdit::textChanged, this, &BREQ_FIND_DLG::update_controls);
    for (const auto& [box, bit] : m_find_in_boxes)
        connect(box, &QCheckBox::toggled, this, &BREQ_FIND_DLG::update_controls);
    // Listens to clicked, which setChecked() does not set off: update_controls() changes this box
    // too, and that must not spread to the others. It may clear the box halfway through the loop,
    // but the value that was clicked is kept in the argument.
    connect(m_all, &QCheckBox::clicked, this, [this](bool on) {
        for (const auto& [box, bit] : m_find_in_boxes)
            box->setChecked(on);
    });
}

void BREQ_FIND_DLG::place_fields() {
    auto* layout = new QGridLayout(this);
    layout->addWidget(new QLabel("Find what:"), 0, 0);
    layout->addWidget(m_text, 0, 1, 1, 2);
    int row = 0;
    for (const auto& [box, bit] : m_option_boxes)
        layout->addWidget(box, ++row, 0, 1, 2);
    layout->addWidget(new QLabel("Search:"), 1, 2);
    layout->addWidget(m_direction, 2, 2);

    // In two columns, from top to bottom.
    auto* find_in = make<QGroupBox>("find_in", "Find in");
    auto* grid = new QGridLayout(find_in);
    constexpr int ROWS = 3;
    int place = 0;
    for (const auto& [box, bit] : m_find_in_boxes) {
        // The remainder is the row and the quotient the column, so place 3 opens the second
        // column. With five boxes, All comes to place 5, which is row 2 of column 1; with two
        // boxes it stands right below them.
        grid->addWidget(box, place % ROWS, place / ROWS);
        ++place;
    }
    grid->addWidget(m_all, place % ROWS, place / ROWS);
    layout->addWidget(find_in, 4, 0, 1, 3);

    QDialogButtonBox* buttons = make_buttons(QDialogButtonBox::Cancel | QDialogButtonBox::Help, Qt::Vertical);
    // The action role sets off neither accept() nor reject(), so a search leaves the dialog open.
    m_find_next = buttons->addButton("Find Next", QDialogButtonBox::ActionRole);
    m_find_next->setObjectName("find_next");
    // The Return key in the text field starts a search.
    m_find_next->setDefault(true);
    connect(m_find_next, &QPushButton::clicked, this, &BREQ_FIND_DLG::find_next);
    layout->addWidget(buttons, 0, 3, 5, 1);
}

int BREQ_FIND_DLG::get_bits(const BOXES& boxes) {
    int bits = 0;
    for (const auto& [box, bit] : boxes)
        if (box->isChecked()) bits |= bit;
    return bits;
}

void BREQ_FIND_DLG::update_controls() {
    const auto is_checked = [](const auto& box) { return box.first->isChecked(); };
    // The All box follows the others: it is checked exactly when each of them is.
    m_all->setChecked(std::ranges::all_of(m_find_in_boxes, is_checked));
    // Without a text or a kind of name to look in, there is nothing to search for.
    m_find_next->setEnabled(!m_text->text().isEmpty() && std::ranges::any_of(m_find_in_boxes, is_checked));
}

void BREQ_FIND_DLG::find_next() {
    // Comes before any change to the options, so a refused expression leaves those of the last
    // search intact and does not count as the first search.
    if (get_bits(m_option_boxes) & YAV_FIND_REGULAR_EXPRESSION) {
        const QRegularExpression expression(m_text->text());
        if (!expression.isValid()) {
            tell(breq_msg_obreq_invalid_regular_expression(expression.errorString().toUtf8()));
            return;
        }
    }
    // Drops only the match that came with the options given to the dialog. Later searches go on
    // from the one that breq_find_next() stored, even if the text or the direction was changed in
    // between.
    if (!m_has_searched) m_options.match.reset();
    m_has_searched = true;
    m_options.text = m_text->text();
    m_options.options = get_bits(m_option_boxes);
    m_options.find_in = get_bits(m_find_in_boxes);
    m_options.direction = static_cast<YAV_FIND_DIRECTION>(m_direction->currentData().toInt());
    breq_find_next(m_source, &m_options);
}
