#include "window/breq_wizard.h"

#include "advanced/breq_object_widget.h"
#include "advanced/breq_operator_widget.h"
#include "condition/breq_session_object.h"
#include "condition/breq_trigger_object.h"
#include "controller/breq_setting_texts.h"
#include "view/breq_view.h"

#include <mvr_data_instance.h>
#include <mvr_data_manager.h>
#include <mvr_data_session.h>
#include <mvr_data_signal_set.h>
#include <mvr_data_trigger.h>
#include <mvr_tx_session.h>
#include <mvr_tx_trigger.h>
#include <mvr_xml_lock.h>
#include <numeric>
#include <plv_advanced_trigger_factory.h>
#include <QTimer>
#include <QVBoxLayout>

BREQ_WIZARD::BREQ_WIZARD() = default;

BREQ_WIZARD::~BREQ_WIZARD() {
    destroy_frame();
    destroy_document();
}

// --- the session ---

void BREQ_WIZARD::create_session() {
    destroy_document();
    m_session = MVR_DATA_MANAGER::get_data_repository_manager()->create_session("kep_reserved_hdl_session");
    const MVR_XML_DOM_GUARD guard;
    m_signal_set = m_session->create_wendrak_instance(nullptr)->create_signal_set(nullptr, false);
    m_trigger = m_signal_set->create_trigger(nullptr, false);
}

bool BREQ_WIZARD::create_document() {
    if (!m_session || m_tx_session) return false;
    auto session = std::make_unique<MVR_TX_SESSION>(new BREQ_SESSION_OBJECT);
    if (!session->open_session(m_session)) return false;
    m_tx_session = std::move(session);
    m_signal_set = nullptr;
    m_trigger = nullptr;
    return m_manager.open_document(m_tx_session.get());
}

void BREQ_WIZARD::destroy_document() {
    m_manager.close_document();
    if (m_tx_session)
        m_tx_session->close_session();
    else if (m_session)
        MVR_DATA_MANAGER::get_data_repository_manager()->close_session(m_session);
    m_tx_session.reset();
    m_session = nullptr;
    m_signal_set = nullptr;
    m_trigger = nullptr;
}

bool BREQ_WIZARD::save_document(const char* path) {
    return m_tx_session && m_tx_session->save_session(path);
}

// --- the widgets ---

static QFrame* make_pane(QWidget* content) {
    auto* pane = new QFrame;
    pane->setFrameStyle(QFrame::Panel | QFrame::Sunken);
    auto* layout = new QVBoxLayout(pane);
    layout->setContentsMargins({});
    layout->addWidget(content);
    return pane;
}

void BREQ_WIZARD::create_frame(QWidget* parent) {
    if (!m_frame) {
        auto* view = new BREQ_VIEW(nullptr, &m_manager);
        m_canvas = new BREQ_OBJECT_WIDGET(nullptr, &m_manager, nullptr);
        QObject::connect(&m_manager, &BREQ_TX_MANAGER::updated, view, &BREQ_VIEW::on_update,
                         Qt::QueuedConnection);
        QObject::connect(&m_manager, &BREQ_TX_MANAGER::updated, m_canvas, &BREQ_OBJECT_WIDGET::on_update,
                         Qt::QueuedConnection);
        m_vertical_splitter = new QSplitter(Qt::Vertical);
        m_vertical_splitter->addWidget(make_pane(view));
        m_vertical_splitter->addWidget(new BREQ_OPERATOR_WIDGET(nullptr));
        m_horizontal_splitter = new QSplitter;
        m_horizontal_splitter->addWidget(m_vertical_splitter);
        m_horizontal_splitter->addWidget(make_pane(m_canvas));
        m_frame = new QStackedLayout(parent);
        m_frame->addWidget(m_horizontal_splitter);
    } else if (parent->layout() != m_frame) {
        parent->setLayout(m_frame);
    }
    m_canvas->on_update(nullptr, BREQ_HINT_CANVAS);
}

void BREQ_WIZARD::resize_frame() {
    constexpr int LIST_WIDTH = 211;
    constexpr int DELAY = 10; // milliseconds, until the canvas has its size
    if (!m_frame) return;
    const auto get_sum = [](const QSplitter* splitter) {
        const QList<int> sizes = splitter->sizes();
        return std::accumulate(sizes.begin(), sizes.end(), 0);
    };
    const int height = get_sum(m_vertical_splitter) / 2;
    m_vertical_splitter->setSizes({height, height});
    m_horizontal_splitter->setSizes({LIST_WIDTH, get_sum(m_horizontal_splitter) - LIST_WIDTH});
    m_horizontal_splitter->refresh();
    QTimer::singleShot(DELAY, m_canvas, &BREQ_OBJECT_WIDGET::on_edit_arrange_all_objects);
}

void BREQ_WIZARD::destroy_frame() {
    delete m_horizontal_splitter;
    delete m_frame;
}

// --- before the document is made ---

template <class SET> bool BREQ_WIZARD::initialize(const SET& set) {
    if (!m_trigger) return false;
    const MVR_XML_DOM_GUARD guard;
    set();
    return true;
}

bool BREQ_WIZARD::initialize_data_nodes_allocated(int count) {
    return initialize([&] { m_signal_set->set_gallowin_data_node_size(count); });
}

bool BREQ_WIZARD::initialize_trigger_nodes_allocated(int count) {
    return initialize([&] {
        m_signal_set->set_gallowin_trigger_node_size(count);
        for (int i = 0; i < count; ++i) {
            const std::string name = "acq_trigger_in[" + std::to_string(i) + "]";
            m_signal_set->append(m_signal_set->create_wire(name.c_str(), MVR_WTYPE_BOTH,
                                                           MVR_MTYPE_CLASSIC_TAP, true, nullptr, false),
                                 true);
        }
    });
}

bool BREQ_WIZARD::initialize_sample_depth(int depth) {
    return initialize([&] { m_signal_set->set_sample_depth(depth); });
}

bool BREQ_WIZARD::initialize_segment_size(int size) {
    return initialize([&] {
        m_trigger->set_segment_size(size, false);
        m_trigger->set_trigger_type(size != 0 ? MVR_TTYPE_SEGMENTED : MVR_TTYPE_CIRCULAR, false);
    });
}

bool BREQ_WIZARD::initialize_ram_type(const QString& text) {
    const QStringList& types = breq_get_ram_type_texts();
    int type = 0;
    if (text.compare(types.first(), Qt::CaseInsensitive) != 0)
        for (int i = 1; type == 0 && i < types.size(); ++i)
            if (types[i].contains(text, Qt::CaseInsensitive)) type = i;
    return initialize([&] { m_signal_set->set_orbesk_ram_type(static_cast<MVR_ORBESK_RAM_TYPE>(type)); });
}

bool BREQ_WIZARD::initialize_trigger_level(int count) {
    return initialize([&] {
        for (int i = 0; i < count; ++i)
            m_trigger->append_new_level(true);
    });
}

bool BREQ_WIZARD::initialize_trigger_in(bool on) {
    return initialize([&] { m_signal_set->enable_trigger_in(on); });
}

bool BREQ_WIZARD::initialize_trigger_out(bool on) {
    return initialize([&] { m_signal_set->enable_trigger_out(on); });
}

bool BREQ_WIZARD::initialize_advanced_trigger_expression(int level, const QString& text) {
    if (!m_trigger || level < 0 || level >= m_trigger->get_event_levels()) return false;
    const bool is_basic = text.isEmpty() || text == "NONE";
    const MVR_XML_DOM_GUARD guard;
    m_trigger->set_trigger_level_cond_expr_type(level, is_basic);
    return is_basic || m_trigger->set_advanced_trigger_expression(level, text.toUtf8(), false);
}

bool BREQ_WIZARD::initialize_storage_qualifier_type(const QString& text) {
    if (text != "OFF" && text != "PORT") return false;
    return initialize(
        [&] { m_trigger->set_storage_qualifier_type(text == "PORT" ? MVR_SQTYPE_PORT : MVR_SQTYPE_OFF); });
}

bool BREQ_WIZARD::initialize_record_data_discontinuities(bool on) {
    return initialize([&] { m_trigger->set_storage_qualifier_gap_record(on); });
}

// --- queries ---

bool BREQ_WIZARD::has_level(int level) const {
    int count = 0;
    get_trigger_level(&count);
    return level >= 0 && level < count;
}

MVR_DATA_TRIGGER* BREQ_WIZARD::get_data_trigger() const {
    const MVR_TX_TRIGGER* const trigger = m_manager.get_trigger_object();
    return trigger ? trigger->get_data_trigger() : m_trigger;
}

int BREQ_WIZARD::get_sample_depth() const {
    int depth = 0;
    m_manager.get_sample_depth(&depth, -1);
    return depth;
}

bool BREQ_WIZARD::get_data_nodes_allocated(QString* text) const {
    return m_manager.get_gallowin_data_nodes_allocated(text);
}

bool BREQ_WIZARD::get_trigger_nodes_allocated(QString* text) const {
    return m_manager.get_gallowin_trigger_nodes_allocated(text);
}

bool BREQ_WIZARD::get_all_ram_types(QStringList* texts) const {
    *texts = breq_get_ram_type_texts();
    return true;
}

bool BREQ_WIZARD::is_port_storage_qualifier_type() const {
    QString type;
    return m_manager.get_storage_qualifier_type(&type, -1) &&
           type == breq_get_storage_qualifier_texts()[MVR_SQTYPE_PORT];
}

bool BREQ_WIZARD::is_record_data_discontinuities_enabled() const {
    return m_manager.is_record_data_discontinuities_enabled(-1);
}

bool BREQ_WIZARD::is_advanced_trigger(int level) const {
    return has_level(level) && m_manager.is_advanced_trigger(level, -1);
}

bool BREQ_WIZARD::is_advanced_trigger_complete(int level) const {
    int count = 0;
    get_trigger_level(&count);
    for (int i = 0; i < count; ++i) {
        if ((level != -1 && level != i) || !is_advanced_trigger(i)) continue;
        BREQ_TRIGGER_OBJECT* const root = m_manager.get_condition_root(i, -1);
        std::string equation;
        if (!root || !root->get_equation(equation, nullptr, m_manager.get_trigger_object(), i + 1, false))
            return false;
    }
    return true;
}

bool BREQ_WIZARD::get_trigger_expression(int level, QString* text) const {
    MVR_DATA_TRIGGER* const trigger = get_data_trigger();
    *text = trigger ? trigger->get_advanced_trigger_expression(level, false) : nullptr;
    return !text->isEmpty();
}

int BREQ_WIZARD::get_pipeline_latency(int level) const {
    MVR_DATA_TRIGGER* const trigger = get_data_trigger();
    const PLV_ADVANCED_TRIGGER_FACTORY* const factory =
        trigger ? trigger->get_advanced_trigger_factory(level, false) : nullptr;
    return factory && factory->get_root() ? factory->get_root()->get_pipeline_latency() : 1;
}

// --- edits ---

bool BREQ_WIZARD::set_trigger_level(int level) {
    if (!has_level(level)) return false;
    m_manager.set_trigger_level(level);
    if (m_canvas) m_canvas->on_update(nullptr, BREQ_HINT_CANVAS);
    return true;
}

bool BREQ_WIZARD::set_number_of_segments(const QString& text) {
    return edit(&BREQ_TX_MANAGER::set_number_of_segments, text);
}

bool BREQ_WIZARD::set_storage_qualifier_type(const QString& text) {
    return edit(&BREQ_TX_MANAGER::set_storage_qualifier_type, text);
}

bool BREQ_WIZARD::toggle_segmented_acquisition() {
    return edit(&BREQ_TX_MANAGER::set_segmented_acquisition_mode, !is_segmented_acquisition_enabled());
}

bool BREQ_WIZARD::toggle_trigger_in() {
    return edit(&BREQ_TX_MANAGER::enable_trigger_in, !is_trigger_in_enabled());
}

bool BREQ_WIZARD::toggle_trigger_out() {
    return edit(&BREQ_TX_MANAGER::enable_trigger_out, !is_trigger_out_enabled());
}

bool BREQ_WIZARD::toggle_record_data_discontinuities() {
    return edit(&BREQ_TX_MANAGER::enable_data_discontinuities, !is_record_data_discontinuities_enabled());
}

bool BREQ_WIZARD::set_advanced_trigger(int level, bool advanced) {
    if (!has_level(level)) return false;
    m_manager.set_advanced_trigger(level, advanced ? MVR_LTYPE_ADVANCED : MVR_LTYPE_BASIC_AND);
    return true;
}

bool BREQ_WIZARD::set_data_nodes_allocated(const QString& text) {
    return m_manager.set_gallowin_data_nodes_allocated(text);
}

bool BREQ_WIZARD::set_trigger_nodes_allocated(const QString& text) {
    return m_manager.set_gallowin_trigger_nodes_allocated(text);
}

bool BREQ_WIZARD::create_mnemonic_table(int node, const QString& name, const QStringList& symbols,
                                        const QStringList& patterns) {
    if (m_manager.is_empty() || symbols.size() != patterns.size()) return false;
    m_manager.create_mnemonic_table(node, name, symbols, patterns);
    return true;
}

// --- the node list ---

template <class EDIT> int BREQ_WIZARD::edit_nodes(const EDIT& edit) {
    if (m_manager.is_empty()) return 0;
    int result = 0;
    {
        const BREQ_ACTION_GUARD guard(&m_manager);
        result = edit();
    }
    m_manager.update_all_views(nullptr, BREQ_HINT_REFRESH | BREQ_HINT_TRIGGER);
    return result;
}

bool BREQ_WIZARD::insert_node(const QString& name) {
    return edit_nodes(
        [&] { return m_manager.insert_node(name, MVR_STYPE_INPUT_PIN, MVR_MTYPE_CLASSIC_TAP, false); });
}

int BREQ_WIZARD::insert_nodes(const QString& group, const QStringList& names, int tap,
                              bool allow_duplicate_node_name) {
    if (m_manager.is_empty()) return -1;
    const MVR_DATA_WIRE_TAP_MODE mode = tap > 0 ? MVR_MTYPE_PROBEONLY_TAP : MVR_MTYPE_CLASSIC_TAP;
    return edit_nodes([&] { return m_manager.insert_nodes(group, names, mode, allow_duplicate_node_name); });
}

bool BREQ_WIZARD::ungroup_node(int node) {
    return edit_nodes([&] { return m_manager.ungroup_node(node); });
}

int BREQ_WIZARD::delete_node(int first, int last) {
    return edit_nodes([&] { return m_manager.delete_node(first, last); });
}

bool BREQ_WIZARD::group_node(int first, int last) {
    return edit_nodes([&] { return m_manager.group_node(first, last); });
}

bool BREQ_WIZARD::toggle_node(int node) {
    return edit_nodes([&] { return m_manager.toggle_node(node); });
}

// --- hardware ---

bool BREQ_WIZARD::create_triggers(const QString& name, const QString& path) {
    destroy_triggers();
    if (!m_tx_session || !m_tx_session->commit_session()) return false;
    MVR_DATA_TRIGGER* const trigger = get_data_trigger();
    if (!trigger) return false;
    trigger->finalize_triggers();
    std::vector<PLV_ADVANCED_TRIGGER_BASE*> roots; // null for basic levels
    for (int level = 0; has_level(level); ++level) {
        const bool is_basic = trigger->is_trigger_level_basic_condition(level);
        m_is_advanced_trigger_used |= !is_basic;
        const PLV_ADVANCED_TRIGGER_FACTORY* const factory =
            is_basic ? nullptr : trigger->get_advanced_trigger_factory(level, false);
        roots.push_back(factory ? factory->get_root() : nullptr);
    }
    const int count = static_cast<int>(roots.size());
    m_delays.resize(roots.size());
    PLV_ADVANCED_TRIGGER_UTILITY::set_coordinated_latency_delay(roots.data(), m_delays.data(), count);
    bool is_written = true;
    for (int level = 0; level < count; ++level)
        if (roots[level])
            is_written &= PLV_ADVANCED_TRIGGER_UTILITY::create_advanced_trigger_hdl(
                (name + "_level_" + QString::number(level + 1)).toUtf8(), roots[level], false, true, false,
                path.toUtf8());
    return is_written;
}

void BREQ_WIZARD::destroy_triggers() {
    m_delays.clear();
    m_is_advanced_trigger_used = false;
}

int BREQ_WIZARD::get_delay(int level) const {
    return level >= 0 && level < std::ssize(m_delays) ? m_delays[static_cast<std::size_t>(level)] : 0;
}
