/*
 * Builds a dialog with one radio button for each row of a table and tells which tool was chosen.
 * The button group uses the target values as button ids, so get_target() returns the checked id
 * with no lookup. The layouts take the widgets in from top to bottom: label, line, choices and the
 * row of buttons.
 */
#include "hob_selection_dlg.h"

#include <QButtonGroup>
#include <QCoreApplication>
#include <QDialogButtonBox>
#include <QFrame>
#include <QLabel>
#include <QRadioButton>
#include <QVBoxLayout>

namespace {

struct TOOL {
    const char* object_name;
    const char* text;
    HOB_AUTO_VALUE_ENUM target;
};

// The order is that on the screen, and the first row is preselected. A further tool needs only a
// row here, with a target of its own, since the targets tell the buttons apart.
constexpr TOOL TOOLS[] = {
    {"m_assignment_editor_radio", "Assignment Editor", "assignment_editor"_value},
    {"m_chip_planner_radio", "Chip Planner", "chip_planner"_value},
    {"m_design_file_radio", "Design File", HOB_AUTO_AUTO_VALUE_INVALID},
    {"m_pin_planner_radio", "Pin Planner", "pin_planner"_value},
    {"m_rpe_radio", "Resource Property Editor", "resource_property_editor"_value},
    {"m_rtl_radio", "RTL Viewer", "rtl_viewer"_value},
    {"m_techmap_radio", "Technology Map Viewer", "technology_map_viewer"_value},
    {"m_awvq_radio", "Analog Waveform Viewer", "analog_waveform_viewer"_value},
};

QString translate(const char* text) {
    // The context is a fixed string, under which the translations have to be filed.
    return QCoreApplication::translate("hob_selection_dlg", text);
}

// Returns the widget with its own type, so it can be created, named and added in one expression.
// Layouts pass through it, too.
template <class WIDGET> WIDGET* named(WIDGET* widget, const char* name) {
    widget->setObjectName(name);
    return widget;
}

} // namespace

HOB_SELECTION_DLG::HOB_SELECTION_DLG(QWidget* parent)
    : MIVQ_DIALOG(parent, Qt::MSWindowsFixedSizeDialogHint | Qt::WindowTitleHint | Qt::WindowSystemMenuHint)
    , m_tools(new QButtonGroup(this)) {
    setObjectName("hob_selection_dlg");
    setWindowTitle(translate("Select Locate Target"));
    setSizePolicy(QSizePolicy::Minimum, QSizePolicy::Minimum);

    // Installed on the dialog, which thereby becomes the parent of the widgets that are created
    // without one and deletes them.
    auto* layout = named(new QVBoxLayout(this), "verticalLayout_2");
    layout->addWidget(named(new QLabel(translate("Select the tool for locate:")), "label"));
    auto* line = named(new QFrame, "line");
    line->setFrameStyle(QFrame::HLine | QFrame::Sunken);
    layout->addWidget(line);

    auto* choices = named(new QVBoxLayout, "verticalLayout");
    for (const TOOL& tool : TOOLS) {
        auto* radio = named(new QRadioButton(translate(tool.text), this), tool.object_name);
        // The group is empty only for the first button, so "Assignment Editor" starts checked and
        // the others don't. This has to stay ahead of addButton().
        radio->setChecked(m_tools->buttons().isEmpty());
        m_tools->addButton(radio, tool.target);
        choices->addWidget(radio);
    }
    choices->addItem(new QSpacerItem(20, 40, QSizePolicy::Minimum, QSizePolicy::Minimum));
    layout->addLayout(choices);

    auto* bottom = named(new QHBoxLayout, "horizontalLayout");
    bottom->addItem(new QSpacerItem(80, 20, QSizePolicy::Minimum, QSizePolicy::Minimum));
    auto* buttons =
        named(new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel | QDialogButtonBox::Help),
              "buttonBox");
    connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    connect(buttons, &QDialogButtonBox::helpRequested, this, &MIVQ_DIALOG::help_button_clicked);
    bottom->addWidget(buttons);
    layout->addLayout(bottom);
    resize(349, 290);
}

HOB_AUTO_VALUE_ENUM HOB_SELECTION_DLG::get_target() const {
    // The group is exclusive by default and starts with a checked button, so there is a choice
    // even if the user touches nothing.
    return m_tools->checkedId();
}
