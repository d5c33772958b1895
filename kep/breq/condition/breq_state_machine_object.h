#pragma once

#include <mvr_tx_tree_object.h>
#include <optional>
#include <QString>
#include <QStringList>
#include <vector>

// The flow program of a state-based trigger: the statements of each state, and the whole as one text, in
// which each state has a header ("state ST1:"). Either form can be edited.
class BREQ_STATE_MACHINE_OBJECT : public MVR_TX_TREE_OBJECT {
public:
    // A place in the program, for messages.
    struct PLACE {
        int state = 0;
        int line = 0; // of the state's own text, from 1; 0 is its header
    };

    int get_state_count() const { return m_state_count; }
    void set_state_count(int count);
    QString get_state_name(int state) const; // "ST1" for the first one, until it gets another
    void set_state_name(int state, const QString& name);
    QString get_state_text(int state) const; // "trigger;" until it gets another
    void set_state_text(int state, const QString& text);
    int get_state_type(int state) const;
    void set_state_type(int state, int type);

    // A text that was set comes back unchanged until a state changes.
    QString get_unified_state_text();
    void set_unified_state_text(const QString& text);
    // The place of a line of the whole text, counted from 1. Lines past the end belong to the last state.
    PLACE find_line(int line);
    // A header that stands in the text of a state, which it divides.
    std::optional<PLACE> find_inner_header() const;

    void write_attributes() override;
    void read_attribute(const char* name, const char* value) override;

    // A program has no children and is no condition: these are internal errors.
    MVR_TX_TREE_OBJECT* get_child_object(int index) override;
    int get_child_count() override;
    MVR_TX_TREE_OBJECT* create_child_object(int kind) override;
    bool delete_child_object(MVR_TX_TREE_OBJECT* child) override;
    bool get_equation(std::string& equation, MVR_DATA_MNEMONICS* mnemonics, MVR_TX_TRIGGER* trigger,
                      int level_number, bool power_up_view) override;
    bool duplicate_trigger(bool to_power_up) override;
    void generate_tree(PLV_ADVANCED_TRIGGER_FACTORY* factory) override;
    std::unique_ptr<MVR_TX_TREE_SNAPSHOT> take_snapshot() override;

private:
    class SNAPSHOT;

    int m_state_count = 1;
    QStringList m_state_names;
    QStringList m_state_texts;
    std::vector<int> m_state_types;
    QString m_unified_text; // empty: put together on demand
};
