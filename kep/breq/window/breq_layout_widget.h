#pragma once

#include "controller/breq_window.h"
#include "widget/breq_splitter.h"

#include <memory>
#include <QPointer>

class BREQ_FRAME_WND;
class BREQ_HIERARCHY_WIDGET;
class BREQ_INSTANCE_PAGE;
class BREQ_JTAG_WIDGET;
class BREQ_OBJECT_WIDGET;
class BREQ_TX_MANAGER;
class BREQ_VIEW;
class QTabWidget;

// Everything below the window's toolbars: the instance and JTAG panels above one tab for each instance. There
// is one view and one canvas; whichever tab is shown takes them in.
class BREQ_LAYOUT_WIDGET : public BREQ_SPLITTER {
    Q_OBJECT

public:
    explicit BREQ_LAYOUT_WIDGET(BREQ_FRAME_WND* frame);
    ~BREQ_LAYOUT_WIDGET() override;

    BREQ_TX_MANAGER* get_tx_manager() const { return m_manager; }
    BREQ_VIEW* get_view() const { return m_view.get(); }
    BREQ_OBJECT_WIDGET* get_canvas() const { return m_canvas.get(); }

    // Of a row, -1 for the current one; a power-up row shows what its instance does. Null while it has no tab
    // yet.
    QTabWidget* get_data_setup_tab_widget(int row) const;
    BREQ_WINDOW::TAB get_shown_tab(int row) const;
    BREQ_HIERARCHY_WIDGET* get_hierarchy_widget() const; // of the current instance
    QSize get_data_size() const; // that the view has on the Data tab, whichever is shown

    // Gives them the keyboard, which their tabs get while another one is shown.
    void focus_signals();

    // The layout travels with the session.
    void save_layout_to_session();
    void restore_layout_from_session();

public slots:
    void on_update(QObject* sender, int hint);

protected:
    bool event(QEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;

private:
    BREQ_INSTANCE_PAGE* get_page(int tab) const;
    BREQ_INSTANCE_PAGE* find_page(int row) const;
    void update_instance_tabs();
    bool show_current_instance(); // true when another one, or its other trigger, was shown before
    void show_active_tab();
    void show_captured_data(bool is_power_up);
    void announce(unsigned hint); // that there is something to refresh
    void announce_tab();          // to whom it matters what the current instance's tabs show

    void on_sel_change_instance_tab(int tab);
    void on_sel_change_data_setup_tab();
    void focus_signals_on_click(const QTabWidget* tabs);
    void load_sizes();
    void store_sizes(int group);
    void enlarge_window(); // to the stored size
    bool is_in_main_window() const;

    BREQ_FRAME_WND* m_frame;
    BREQ_TX_MANAGER* m_manager;
    std::unique_ptr<BREQ_VIEW> m_view;
    std::unique_ptr<BREQ_OBJECT_WIDGET> m_canvas;
    BREQ_JTAG_WIDGET* m_jtag_widget;
    QTabWidget* m_instance_tabs;
    QPointer<BREQ_INSTANCE_PAGE> m_shown_page;
    bool m_is_power_up_shown = false;
    bool m_is_size_due = false;               // the window has not got the session's size yet
    bool m_tab_changed_while_running = false; // by the user: captured data does not call the Data tab then
};
