#pragma once

#include <string>
#include <tcl.h>
#include <vector>
#include <yux_zeb.h>
#include <ztcl_collection.h>

// Assignments that a script walks through, as they were when they were found.
class HOB_ASSIGNMENT_COLLECTION_ITER : public ZTCL_TCL_COLLECTION_ITER {
public:
    // What a loop shows of each: its id, which get_assignment_info takes, or a list of its fields.
    enum ELEMENT { IDS, FIELDS };

    HOB_ASSIGNMENT_COLLECTION_ITER(std::vector<ZEB_ASSIGNMENT*> assignments, ELEMENT element)
        : m_assignments(std::move(assignments))
        , m_element(element) {}

    std::uintptr_t current() override;
    void first() override { m_cursor = 0; }
    bool next() override;
    bool is_done() override { return m_cursor == m_assignments.size(); }
    bool is_valid() override { return !is_done(); }
    std::size_t count() override { return m_assignments.size(); }
    std::string current_string() override;

    // The last one after a loop has run to its end; null when there are none.
    const ZEB_ASSIGNMENT* get_current_assignment() const;

private:
    const std::vector<ZEB_ASSIGNMENT*> m_assignments;
    const ELEMENT m_element;
    std::size_t m_cursor = 0;
};

// Makes a collection of them the command's result.
void hob_output_assignments(Tcl_Interp* interp, const std::vector<ZEB_ASSIGNMENT*>& found,
                            HOB_ASSIGNMENT_COLLECTION_ITER::ELEMENT element);
