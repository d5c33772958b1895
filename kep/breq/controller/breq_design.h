#pragma once

#include <QString>
#include <yux_dbmui.h>

// The compiled design of the open project, lent for a scope; none before the first compilation. Nothing that
// runs the event loop may stand inside, as closing the project takes the design away.
class BREQ_DESIGN {
public:
    // As it was before synthesis, or after fitting.
    explicit BREQ_DESIGN(bool pre_synthesis)
        : m_design(get_manager()->get_lox_cmp_action_pt_instance(
              REQUESTER,
              pre_synthesis ? LOX_ACTION_PT_INSTANCE::PRE_SYNTHESIS : LOX_ACTION_PT_INSTANCE::POST_FITTING,
              false, nullptr)) {}
    ~BREQ_DESIGN() { get_manager()->unget_lox_cmp_action_pt_instance(&m_design, REQUESTER); }
    BREQ_DESIGN(const BREQ_DESIGN&) = delete;
    BREQ_DESIGN& operator=(const BREQ_DESIGN&) = delete;

    explicit operator bool() const { return m_design != nullptr; }
    const LOX_ACTION_PT_INSTANCE* operator->() const { return m_design; }
    const LOX_ACTION_PT_INSTANCE& operator*() const { return *m_design; }
    LOX_INSTANCE_NAME* get_root() const { return m_design->get_m_rooted_at(); } // never null
    // What a user typed, pasted or dropped as the name that sessions have: below the root, with the entities.
    // The top-level entity may stand for the root.
    QString get_short_name(const QString& typed, const QString& top_entity) const;

private:
    static constexpr char REQUESTER[] = "breq_tx_manager";
    static DBMUI_MANAGER* get_manager() { return DBMUI_MANAGER::get_dbmui_manager(0); }

    LOX_ACTION_PT_INSTANCE* m_design;
};

// "x[-3]" is bit -3 of x. Without a bus it is no bit.
struct BREQ_BIT_NAME {
    explicit BREQ_BIT_NAME(const QString& name);
    QString bus;
    int index = 0;
};
