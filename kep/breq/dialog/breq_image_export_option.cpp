/*
 * Offers two radio buttons that exclude each other, with the one that keeps the spacing chosen at
 * the start.
 */
#include "dialog/breq_image_export_option.h"

#include <QRadioButton>
#include <QVBoxLayout>

BREQ_IMAGE_EXPORT_OPTION::BREQ_IMAGE_EXPORT_OPTION(QWidget* parent)
    : BREQ_DIALOG(parent, "Image Size Limit Reached") {
    auto* maintain_spacing = make<QRadioButton>(
        "maintain_spacing", "Maintain Spacing - only data in current view will be exported");
    // Kept as a member because is_fit_all() reads it; the other button is simply its opposite.
    m_fit_all = make<QRadioButton>("fit_all", "Fit all data - sample spacing not maintained");
    maintain_spacing->setChecked(true);
    auto* layout = new QVBoxLayout(this);
    layout->addWidget(maintain_spacing);
    layout->addWidget(m_fit_all);
    layout->addWidget(make_buttons(QDialogButtonBox::Ok | QDialogButtonBox::Help));
}

bool BREQ_IMAGE_EXPORT_OPTION::is_fit_all() const {
    return m_fit_all->isChecked();
}
