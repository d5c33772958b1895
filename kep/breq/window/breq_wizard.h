#pragma once

#include "controller/breq_tx_manager.h"

#include <QPointer>
#include <QSplitter>
#include <QStackedLayout>

class BREQ_OBJECT_WIDGET;
class BREQ_VIEW;
class MVR_DATA_SESSION;

// Sets up one analyzer instance without the analyzer's window, for other tools: a generator describes the
// instance, lets the user draw its conditions in a widget of its own, and gets them as hardware modules.
//
// First create_session() and what is to be initialized, then create_document(), which all else needs: without
// it edits and other operations answer false and queries tell nothing. The texts are those of the analyzer's
// configuration panel.
class BREQ_WIZARD {
public:
    BREQ_WIZARD();
    virtual ~BREQ_WIZARD();
    BREQ_WIZARD(const BREQ_WIZARD&) = delete;
    BREQ_WIZARD& operator=(const BREQ_WIZARD&) = delete;

    void create_session(); // in place of the one before
    bool create_document();
    void destroy_document(); // and the session
    bool save_document(const char* path);

    // Shows the node list, the library of operators and the canvas in the widget, which must have no layout.
    void create_frame(QWidget* parent);
    void resize_frame();
    void destroy_frame();

    // Edits in between are one undoable step.
    void begin_action() { m_manager.begin_action(0); }
    void end_action() { m_manager.end_action(); }

    // --- before create_document() ---

    bool initialize_data_nodes_allocated(int count);
    bool initialize_trigger_nodes_allocated(int count); // also makes the nodes
    bool initialize_sample_depth(int depth);
    bool initialize_segment_size(int size); // 0: not segmented
    bool initialize_ram_type(const QString& text);
    bool initialize_trigger_level(int count);
    bool initialize_trigger_in(bool on);
    bool initialize_trigger_out(bool on);
    // "NONE" or nothing makes the level a basic one. False when the expression does not compile.
    bool initialize_advanced_trigger_expression(int level, const QString& text);
    bool initialize_storage_qualifier_type(const QString& text); // "OFF" or "PORT"
    bool initialize_record_data_discontinuities(bool on);

    // --- queries ---

    bool get_trigger_level(int* count) const { return m_manager.get_trigger_level(count, -1); }
    bool get_trigger_level(QString* text) const { return m_manager.get_trigger_level(text, -1); }
    bool get_sample_depth(QString* text) const { return m_manager.get_sample_depth(text, -1); }
    int get_sample_depth() const;
    bool get_data_nodes_allocated(QString* text) const;
    int get_data_nodes_allocated() const { return m_manager.get_gallowin_data_nodes_allocated(-1); }
    bool get_trigger_nodes_allocated(QString* text) const;
    int get_trigger_nodes_allocated() const { return m_manager.get_gallowin_trigger_nodes_allocated(-1); }
    bool get_ram_type(QString* text) const { return m_manager.get_ram_type(text, -1); }
    bool get_all_ram_types(QStringList* texts) const;
    bool is_segmented_acquisition_enabled() const { return m_manager.is_segmented_acquisition_enabled(-1); }
    bool get_number_of_segments(QString* text) const { return m_manager.get_number_of_segments(text, -1); }
    int get_segment_size() const { return m_manager.is_empty() ? 0 : m_manager.get_segment_size(); }
    bool is_trigger_in_enabled() const { return m_manager.is_trigger_in_enabled(-1); }
    bool is_trigger_out_enabled() const { return m_manager.is_trigger_out_enabled(-1); }
    bool is_port_storage_qualifier_type() const;
    bool is_record_data_discontinuities_enabled() const;
    bool is_advanced_trigger(int level) const;
    bool is_advanced_trigger_complete(int level) const; // -1 asks for all levels

    // As of the last commit, which create_triggers() and save_document() make.
    bool get_trigger_expression(int level, QString* text) const;
    int get_pipeline_latency(int level) const;

    // --- edits ---

    bool set_trigger_level(int level); // whose condition the canvas shows
    bool set_trigger_level(const QString& count) { return edit(&BREQ_TX_MANAGER::set_trigger_level, count); }
    bool set_sample_depth(const QString& text) { return edit(&BREQ_TX_MANAGER::set_sample_depth, text); }
    bool set_number_of_segments(const QString& text);
    bool set_ram_type(const QString& text) { return edit(&BREQ_TX_MANAGER::set_ram_type, text); }
    bool set_storage_qualifier_type(const QString& text);
    bool toggle_segmented_acquisition();
    bool toggle_trigger_in();
    bool toggle_trigger_out();
    bool toggle_record_data_discontinuities();
    bool set_advanced_trigger(int level, bool advanced);
    bool set_data_nodes_allocated(const QString& text);
    bool set_trigger_nodes_allocated(const QString& text);

    bool insert_node(const QString& name);
    // The bits of a state machine as a group, whose row is the result; -1 for none.
    int insert_nodes(const QString& group, const QStringList& names, int tap, bool allow_duplicate_node_name);
    bool create_mnemonic_table(int node, const QString& name, const QStringList& symbols,
                               const QStringList& patterns);
    bool ungroup_node(int node);
    int delete_node(int first, int last); // the number of those deleted
    bool group_node(int first, int last);
    bool toggle_node(int node);

    // --- hardware ---

    // Writes the drawn condition of each level to `<path>/<name>_level_<number>.v`, and finds out how to
    // align the levels. False when a file cannot be written.
    bool create_triggers(const QString& name, const QString& path);
    void destroy_triggers();
    bool is_advanced_trigger_used() const { return m_is_advanced_trigger_used; }
    int get_delay(int level) const; // that makes the level as slow as the slowest one

private:
    bool has_level(int level) const;
    MVR_DATA_TRIGGER* get_data_trigger() const; // null without one
    template <class VALUE> bool edit(void (BREQ_TX_MANAGER::*set)(VALUE), const VALUE& value) {
        (m_manager.*set)(value);
        return !m_manager.is_empty();
    }
    template <class SET> bool initialize(const SET& set);
    template <class EDIT> int edit_nodes(const EDIT& edit); // 0 without an instance

    // Until create_document() the session is described through its own objects, afterwards only through the
    // controller: a commit may make new ones.
    MVR_DATA_SESSION* m_session = nullptr;
    MVR_DATA_SIGNAL_SET* m_signal_set = nullptr;
    MVR_DATA_TRIGGER* m_trigger = nullptr;
    std::unique_ptr<MVR_TX_SESSION> m_tx_session;
    BREQ_TX_MANAGER m_manager{nullptr};

    // They go with the widget that they lie in.
    QPointer<QStackedLayout> m_frame;
    QPointer<QSplitter> m_horizontal_splitter;
    QPointer<QSplitter> m_vertical_splitter;
    QPointer<BREQ_OBJECT_WIDGET> m_canvas;

    std::vector<int> m_delays; // by level
    bool m_is_advanced_trigger_used = false;
};
