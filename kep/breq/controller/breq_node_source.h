#pragma once

#include <vector>

class BREQ_TX_MANAGER;

// A widget from which signals are dragged, with BREQ_NODE_FORMAT as the format of the drag. The data is
// empty: whoever takes the drop asks the widget that it comes from, which may be another window's.
class BREQ_NODE_SOURCE {
public:
    virtual BREQ_TX_MANAGER* get_tx_manager() const = 0;
    virtual std::vector<int> get_selected_nodes() const = 0; // rows of that controller's list

protected:
    ~BREQ_NODE_SOURCE() = default;
};

inline constexpr char BREQ_NODE_FORMAT[] = "BREQ_NODE_CLIPBOARD_FORMAT";
