#include "mivq_native_file_dlg.h"

#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QLabel>

MIVQ_NATIVE_FILE_DLG::MIVQ_NATIVE_FILE_DLG(QWidget* parent)
    : MIVQ_FILE_DLG(parent) {}

void MIVQ_NATIVE_FILE_DLG::set_special_mode(int mode) {
    delete m_extras;
    m_extras = nullptr;
    m_check_box = nullptr;
    m_open_as = nullptr;
    if (mode < ADD_TO_PROJECT_AND_OPEN_AS || mode > NEW_PROJECT) return;
    m_extras = new QWidget(this);
    auto* row = new QHBoxLayout(m_extras);
    row->setContentsMargins(0, 0, 0, 0);
    m_check_box = new QCheckBox(mode == NEW_PROJECT ? tr("Create new project based on this file")
                                                    : tr("Add file to current project"),
                                m_extras);
    row->addWidget(m_check_box);
    if (mode == ADD_TO_PROJECT_AND_OPEN_AS) {
        row->addStretch();
        row->addWidget(new QLabel(tr("Open as:"), m_extras));
        m_open_as = new QComboBox(m_extras);
        m_open_as->addItems({tr("Automatic"), tr("Text")});
        row->addWidget(m_open_as);
    }
    // Qt's own file dialog is laid out in a grid.
    if (auto* grid = qobject_cast<QGridLayout*>(layout()))
        grid->addWidget(m_extras, grid->rowCount(), 0, 1, -1);
}
