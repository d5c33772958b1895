#include "mivq_app.h"

#include "mivq_resources.h"

#include <QIcon>
#include <QPalette>
#include <QProxyStyle>

namespace {

class STYLE : public QProxyStyle {
public:
    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                  QStyleHintReturn* result) const override {
        // Without an icon theme they would be old pictures of Qt.
        if (hint == SH_DialogButtonBox_ButtonsHaveIcons) return 0;
        return QProxyStyle::styleHint(hint, option, widget, result);
    }
};

} // namespace

MIVQ_APP::MIVQ_APP(int& argc, char** argv)
    : QApplication(argc, argv) {
    connect(this, &QApplication::focusChanged, this, [this](const QWidget*, const QWidget* widget) {
        if (widget && widget->window()->windowType() == Qt::Window) m_window_in_use = widget->window();
    });
}

MIVQ_APP::~MIVQ_APP() = default;

bool MIVQ_APP::init_instance(int, char**, HOB_CMDLINE*) {
    setFont(*MIVQ_FONT(MIVQ_FONT_APPLICATION).get_font());
    // Icons and texts have colours for a light ground, which a dark desktop does not give.
    if (palette().window().color().lightness() < 128) {
        setPalette(QPalette(QColor(0xef, 0xef, 0xef)));
        QIcon::setThemeName(QIcon::themeName().remove("-dark", Qt::CaseInsensitive));
    }
    setStyle(new STYLE);
    return true;
}

void MIVQ_APP::exit_instance() {
    mivq_delete_gdi_manager();
}

MIVQ_MAIN_WINDOW* MIVQ_APP::get_main_window() {
    return nullptr;
}

QWidget* MIVQ_APP::get_window_in_use() const {
    return m_window_in_use && m_window_in_use->isVisible() ? m_window_in_use : nullptr;
}

MIVQ_APP* mivq_get_app() {
    return qobject_cast<MIVQ_APP*>(QCoreApplication::instance());
}
