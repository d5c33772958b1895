#include "mivq_app.h"

#include "mivq_resources.h"

#include <QAbstractSpinBox>
#include <QComboBox>
#include <QIcon>
#include <QPalette>
#include <QProxyStyle>

namespace {

// The same on all desktops: their own styles paint some of what is shown in other colours, or not at all.
class STYLE : public QProxyStyle {
public:
    STYLE()
        : QProxyStyle("Fusion") {}
    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                  QStyleHintReturn* result) const override {
        // Without an icon theme they would be old pictures of Qt.
        if (hint == SH_DialogButtonBox_ButtonsHaveIcons) return 0;
        return QProxyStyle::styleHint(hint, option, widget, result);
    }

    // The wheel scrolls what a box lies in. It neither changes the box nor gives it the keyboard.
    using QProxyStyle::polish;
    void polish(QWidget* widget) override {
        QProxyStyle::polish(widget);
        if (!qobject_cast<QComboBox*>(widget) && !qobject_cast<QAbstractSpinBox*>(widget)) return;
        if (widget->focusPolicy() == Qt::WheelFocus) widget->setFocusPolicy(Qt::StrongFocus);
        widget->installEventFilter(this);
    }
    bool eventFilter(QObject* object, QEvent* event) override {
        if (event->type() != QEvent::Wheel) return QProxyStyle::eventFilter(object, event);
        event->ignore();
        return true;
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

// Icons and texts have colours for a light ground, which a dark desktop does not give.
static void ensure_light_ground() {
    if (QApplication::palette().window().color().lightness() < 128)
        QApplication::setPalette(QPalette(QColor(0xef, 0xef, 0xef)));
}

bool MIVQ_APP::init_instance(int, char**, HOB_CMDLINE*) {
    setFont(*MIVQ_FONT(MIVQ_FONT_APPLICATION).get_font());
    ensure_light_ground();
    QIcon::setThemeName(QIcon::themeName().remove("-dark", Qt::CaseInsensitive));
    setStyle(new STYLE);
    installEventFilter(this);
    return true;
}

// KDE's plug-in would give the running program the desktop's style, which leaves traces when that goes again.
bool MIVQ_APP::eventFilter(QObject* object, QEvent* event) {
    return event->type() == QEvent::MetaCall && object->inherits("KHintsSettings");
}

bool MIVQ_APP::event(QEvent* event) {
    if (event->type() == QEvent::ApplicationPaletteChange) ensure_light_ground();
    return QApplication::event(event);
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
