/*
 * Asks for a simulation language and makes the default simulator, with that language, the
 * project's simulation tool. The constructor builds the form and then fills the box with the
 * formats that this simulator can write. On OK, accept() turns the choice into a language name and
 * a full tool name and stores both as global assignments under the write lock. If that fails, the
 * user is told and the dialog ends as if cancelled.
 */
#include "hob_eda_sim_dlg.h"

#include "hob_prj_ui_mgr.h"

#include <mivq_wait_cursor.h>
#include <QComboBox>
#include <QCoreApplication>
#include <QDialogButtonBox>
#include <QFrame>
#include <QHBoxLayout>
#include <QLabel>
#include <QVBoxLayout>
#include <yux_zeb.h>
#include <zeu_iwa.h>
#include <zyl_cfg_ini.h>
#include <zyl_msg.h>

namespace {

// Translations are looked up by this context and the exact English text. The context is the name
// of the form, not of the class, so tr() would not find them.
QString tr_form(const char* text) {
    return QCoreApplication::translate("m_eda_sim_dlg", text);
}

std::string get_default_simulator() {
    return UVA_UTIL::tool_enum_to_string(UVA_EDA_TOOL_DEFAULT_SIMULATOR, UVA_EDA_SIMULATION, true);
}

// Compares without regard to case. Whatever is neither of the two names counts as VHDL, also the
// empty text of a box without entries.
UVA_EDA_NETLIST_TYPE get_netlist_type(const QString& language) {
    for (const UVA_EDA_NETLIST_TYPE type : {UVA_EDA_NETLIST_VERILOG, UVA_EDA_NETLIST_SYSTEMVERILOG}) {
        const std::string name = IWA_TOOL_SETTINGS::get_eda_netlist_type_string(type);
        if (language.compare(QString::fromStdString(name), Qt::CaseInsensitive) == 0) return type;
    }
    return UVA_EDA_NETLIST_VHDL;
}

bool set_assignment(ZEB_MANAGER& zeb_mgr, ZEB_VARIABLE_TYPE_ENUM type, const char* section,
                    const std::string& value) {
    ZEB_MGR_INPUT_PARAMETERS request;
    request.set_variable_type(type);
    request.set_section_identifier(section);
    request.set_value_string(value.c_str());
    return zeb_mgr.set_global_assignment(&request);
}

// Makes the default simulator the project's. Whoever holds the lock already also writes the file.
bool store_simulator(ZEB_MANAGER& zeb_mgr, const std::string& full_name, const std::string& language) {
    const MIVQ_WAIT_CURSOR wait;
    ZEB_WRITE_LOCK lock(&zeb_mgr);
    if (!lock) return false;
    // The language is set only when the tool was accepted.
    const bool stored = set_assignment(zeb_mgr, ZEB_VARIABLE_SIMULATION_TOOL, "", full_name) &&
                        set_assignment(zeb_mgr, ZEB_VARIABLE_SIMULATION_LANGUAGE, "eda_simulation", language);
    // release() stands first so that it is called even when an assignment failed; the other way
    // round, && would skip it.
    return lock.release() && stored;
}

} // namespace

HOB_EDA_SIM_DLG::HOB_EDA_SIM_DLG(QWidget* parent)
    : MIVQ_DIALOG(parent) {
    // The form comes first, as it creates the box that fill_languages() fills.
    set_up_form();
    fill_languages();
}

void HOB_EDA_SIM_DLG::set_up_form() {
    // The width is fixed and the height is a minimum: if the layout needs 210 at a width of 448,
    // the dialog opens at 448 by 210.
    constexpr QSize SIZE(448, 180);
    setObjectName("m_eda_sim_dlg");
    setWindowTitle(tr_form("Select Simulation Language"));

    auto* text = new QLabel(
        tr_form("Kettric II software found you had Toolvane-Vandrel software installed, it will be used as "
                "your simulation tool for this project. Please select the simulation language and click OK "
                "to continue. \nNote, you can specify a different simulation tool and other settings in the "
                "Simulation page of the Settings dialog box."));
    text->setObjectName("label_1");
    text->setWordWrap(true);

    auto* line = new QFrame;
    line->setObjectName("line");
    line->setFrameShape(QFrame::HLine);
    line->setFrameShadow(QFrame::Sunken);

    auto* label = new QLabel(tr_form("Simulation Language:"));
    label->setObjectName("label");
    m_sim_language_cbox = new QComboBox;
    m_sim_language_cbox->setObjectName("m_sim_language_cbox");
    m_sim_language_cbox->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    label->setBuddy(m_sim_language_cbox);
    auto* language = new QHBoxLayout;
    language->setObjectName("horizontalLayout_2");
    language->addWidget(label);
    language->addWidget(m_sim_language_cbox);

    auto* buttons =
        new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel | QDialogButtonBox::Help);
    buttons->setObjectName("buttonBox");
    connect(buttons, &QDialogButtonBox::accepted, this, &HOB_EDA_SIM_DLG::accept);
    connect(buttons, &QDialogButtonBox::rejected, this, &HOB_EDA_SIM_DLG::reject);

    // The widgets above were made without a parent. Adding them to the layout of this dialog makes
    // them its children, which it deletes with itself.
    auto* form = new QVBoxLayout(this);
    form->addWidget(text);
    form->addWidget(line);
    form->addLayout(language);
    form->addWidget(buttons);
    // The text needs its height whatever the font.
    resize(SIZE.width(), std::max(SIZE.height(), form->totalHeightForWidth(SIZE.width())));
}

void HOB_EDA_SIM_DLG::fill_languages() {
    std::vector<std::string> formats;
    IWA_TOOL_SETTINGS("", "").get_output_formats(get_default_simulator(), &formats, UVA_EDA_SIMULATION, 0);
    for (const std::string& format : formats)
        if (!format.empty()) m_sim_language_cbox->addItem(QString::fromStdString(format));
    const QString preferred =
        QString::fromStdString(cfg_get_user_ini_value(CFG_USER_INI_SIMULATION_LANGUAGE));
    // The preferred language may be just the beginning of an entry: with the entries "VHDL" and
    // "Verilog HDL", "Veri" selects index 1. findText() gives -1 when nothing matches, and max()
    // makes that the first entry.
    m_sim_language_cbox->setCurrentIndex(
        std::max(0, m_sim_language_cbox->findText(preferred, Qt::MatchStartsWith)));
}

void HOB_EDA_SIM_DLG::accept() {
    ZEB_MANAGER* zeb_mgr = ZEB_MANAGER::get_zeb_manager();
    MSG_CHECK(zeb_mgr != NULL, "HOB");
    // The text of the box goes through the netlist type, so what is stored is the name that
    // belongs to the type and not the entry as shown.
    const std::string language =
        IWA_TOOL_SETTINGS::get_eda_netlist_type_string(get_netlist_type(m_sim_language_cbox->currentText()));
    const std::string full_name =
        IWA_TOOL_SETTINGS("", "").get_full_eda_tool_name(get_default_simulator(), language);
    // The dialog is accepted only after both assignments and the release of the lock succeeded, so
    // an accepted result means that the project has its simulator.
    if (store_simulator(*zeb_mgr, full_name, language)) {
        MIVQ_DIALOG::accept();
        return;
    }
    // No simulation starts for a project that did not get its simulator.
    HOB_PRJ_UI_MGR::tell_unsaved_settings();
    reject();
}
