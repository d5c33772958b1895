#pragma once

#include <memory>
#include <QObject>
#include <zyl_msg_loc.h>

// The selection that the suite's design viewers share, when the user wants them to.
class HOB_LOCATION_SELECTION_MODEL : public QObject {
    Q_OBJECT

public:
    ~HOB_LOCATION_SELECTION_MODEL() override;

    static HOB_LOCATION_SELECTION_MODEL* instance();

    // Reads the user's settings again.
    static void enable_selection_model();
    static bool is_selection_model_enabled();
    static bool is_pin_planner_synched();
    static bool is_chip_planner_synched();
    static bool is_tech_map_viewer_postmap_synched();
    static bool is_tech_map_viewer_postfit_synched();
    static bool is_animation_enabled();

    // Store the setting; nothing while the model is disabled.
    static void set_pin_planner_synchronization(bool on);
    static void set_chip_planner_synchronization(bool on);
    static void set_tech_map_viewer_postmap_synchronization(bool on);
    static void set_tech_map_viewer_postfit_synchronization(bool on);

    // The slot takes a MSG_GEN_LOCATION_SCHEMA*.
    static void connect(const QObject* receiver, const char* member);
    static void disconnect(const QObject* receiver, const char* member);

    // A copy that the caller owns; null before the first selection.
    MSG_GEN_LOCATION_SCHEMA* get_current_selection() const;

signals:
    void selection_updated(MSG_GEN_LOCATION_SCHEMA* schema);

public slots:
    // Keeps a copy and tells every viewer. The caller keeps the schema.
    void emit_selection_changed(MSG_GEN_LOCATION_SCHEMA* schema);

private:
    HOB_LOCATION_SELECTION_MODEL();

    std::unique_ptr<MSG_GEN_LOCATION_SCHEMA> m_selection;
};
