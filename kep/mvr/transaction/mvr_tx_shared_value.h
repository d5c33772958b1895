#pragma once

#include "mvr_tx_undo_manager.h"

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

// A value that edits of several instances set, each with an undo history of its own. The latest edit that is
// done counts: undo takes back one edit and leaves those of the others, in whatever order they are undone.
// The histories hold no pointer to the value, so either may go first.
template <class VALUE> class MVR_TX_SHARED_VALUE {
public:
    const VALUE& get() const { return (*find_latest())->value; }
    // Forgets all edits.
    void load(VALUE value) { m_edits = {std::make_shared<EDIT>(std::move(value))}; }
    // A step of the history given.
    void set(VALUE value, MVR_TX_UNDO_MANAGER* undo_manager) {
        auto edit = std::make_shared<EDIT>(std::move(value));
        // What was undone comes back above it.
        m_edits.insert(find_latest().base(), edit);
        undo_manager->add_atomic_action(std::make_unique<STEP>(std::move(edit)));
        drop_hidden_edits();
    }
    // In all edits, so that undo and redo know of it.
    template <class CHANGE> void change_all(CHANGE change) {
        for (const auto& edit : m_edits)
            change(edit->value);
    }

private:
    struct EDIT {
        explicit EDIT(VALUE new_value)
            : value(std::move(new_value)) {}
        VALUE value;
        bool is_done = true;
    };
    using EDITS = std::vector<std::shared_ptr<EDIT>>;

    class STEP : public MVR_TX_UNDO_ACTION_ATOMIC {
    public:
        explicit STEP(std::shared_ptr<EDIT> edit)
            : m_edit(std::move(edit)) {}
        bool undo() override { return set_done(false); }
        bool redo() override { return set_done(true); }

    private:
        bool set_done(bool on) {
            m_edit->is_done = on;
            return true;
        }
        std::shared_ptr<EDIT> m_edit;
    };

    typename EDITS::const_reverse_iterator find_latest() const {
        return std::find_if(m_edits.rbegin(), m_edits.rend(), [](const auto& edit) { return edit->is_done; });
    }
    // Below an edit that no history can undo any more nothing is ever seen again.
    void drop_hidden_edits() {
        const auto lasting = std::find_if(m_edits.rbegin(), m_edits.rend(), [](const auto& edit) {
            return edit->is_done && edit.use_count() == 1;
        });
        m_edits.erase(m_edits.begin(), std::prev(lasting.base()));
        std::erase_if(m_edits, [](const auto& edit) { return !edit->is_done && edit.use_count() == 1; });
    }

    EDITS m_edits; // oldest first; the first is always done
};
