#pragma once

#include <QMdiArea>

// MDI area whose view, tabs or sub-windows, follows the user's setting.
class MIVQ_MDI_AREA : public QMdiArea {
    Q_OBJECT

public:
    explicit MIVQ_MDI_AREA(QWidget* parent = nullptr);

    // Reads the setting and changes the view.
    void set_tabs();

    // Gives each tab its sub-window's title as tooltip.
    void update_tab_tooltips();

protected:
    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void spread_windows();
};
