#pragma once

#include <memory>
#include <string>
#include <vector>

class MVR_BASIC_ELEMENT;

// One attribute value; nodes are numbered from the root in document order.
struct MVR_BASIC_MODIFIER {
    unsigned node_index;
    std::string name;
    std::string value;
};

// One recorded state: a whole copy, or the attributes that changed since the state before.
struct MVR_BASIC_UNDO_ELEMENT {
    std::unique_ptr<MVR_BASIC_ELEMENT> full_copy; // null when the modifiers say it all
    std::vector<MVR_BASIC_MODIFIER> modifiers;    // in the order of their nodes
};

// The undo history of one top-level element of a basic session. Save a snapshot before changing the tree.
// Undo and redo replace the live tree by a copy: ask for elements anew afterwards.
class MVR_BASIC_UNDO_BUFFER {
public:
    MVR_BASIC_UNDO_BUFFER();
    virtual ~MVR_BASIC_UNDO_BUFFER();
    MVR_BASIC_UNDO_BUFFER(const MVR_BASIC_UNDO_BUFFER&) = delete;
    MVR_BASIC_UNDO_BUFFER& operator=(const MVR_BASIC_UNDO_BUFFER&) = delete;

    // Ignores null; always false.
    bool set_root(MVR_BASIC_ELEMENT* root);
    MVR_BASIC_ELEMENT* get_root() const { return m_root; }

    // Records the live tree, or, after an undo, drops what could be redone. Always true.
    bool save_snapshot();

    // False at the ends of the history.
    bool undo();
    bool redo();
    bool is_undoable() const;
    bool is_redoable() const;

    // False when there was nothing to redo.
    bool clear_redo();

    // Marks a position in the history.
    void set_savepoint() { m_savepoint = m_position; }
    bool is_last_savepoint() const { return m_savepoint == m_position; }

private:
    void snap_differences();
    static unsigned recurse_differences(const MVR_BASIC_ELEMENT& older, const MVR_BASIC_ELEMENT& newer,
                                        MVR_BASIC_UNDO_ELEMENT* entry, unsigned index);
    static unsigned apply_differences(MVR_BASIC_ELEMENT* tree, const MVR_BASIC_UNDO_ELEMENT& entry,
                                      unsigned index);
    std::unique_ptr<MVR_BASIC_ELEMENT> get_copy_at(unsigned index) const;
    void show(unsigned index);

    std::vector<std::unique_ptr<MVR_BASIC_UNDO_ELEMENT>> m_entries; // the first one is a whole copy
    MVR_BASIC_ELEMENT* m_root = nullptr;
    std::unique_ptr<MVR_BASIC_ELEMENT> m_last_copy; // as of the last snapshot, undo or redo
    unsigned m_position = 0;                        // entries in effect
    unsigned m_savepoint = 0;
    bool m_recorded = false; // whether the live tree is in the history already
};
