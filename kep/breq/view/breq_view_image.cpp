#include "controller/breq_tx_manager.h"
#include "dialog/breq_image_export_option.h"
#include "view/breq_view.h"

#include <algorithm>
#include <mvr_xml_lock.h>
#include <optional>
#include <QBuffer>
#include <QFileInfo>
#include <QLayout>
#include <QPainter>

QSize BREQ_VIEW::get_image_size() const {
    constexpr int MARGIN = 19; // room for the scroll bar
    const BREQ_GRID grid = make_grid();
    int height = MARGIN;
    for (int row = 0; row < grid.get_row_count(); ++row)
        height += grid.get_row_height(row);
    double wave_width = 0;
    if (m_manager->is_data_mode()) {
        const double scale = make_axis(grid).get_pixels_per_sample();
        wave_width = get_sample_depth() * (scale > 0 ? scale : 1); // no waveform is in sight
    }
    return {grid.get_list_width() + 1 + static_cast<int>(wave_width), height};
}

// While one lives, the view is as on the Data tab, whichever is shown, and no run replaces the samples.
// Nothing that shows a window may stand inside. A hidden widget is told of no resizing.
class BREQ_VIEW::DATA_LOOK {
public:
    DATA_LOOK(BREQ_VIEW* view, const QSize& size)
        : m_view(view)
        , m_frame(view->geometry())
        , m_place(view->get_place())
        , m_placed_tab(view->m_placed_tab)
        , m_selection(view->m_selection) {
        enable_layout_around(false);
        if (!view->m_manager->is_data_mode()) view->m_selection.clear();
        m_mode.emplace(view->m_manager);
        view->setGeometry(QRect(QPoint(), size));
        view->lay_out();
    }
    ~DATA_LOOK() {
        m_mode.reset();
        m_view->m_selection = m_selection;
        m_view->set_place(m_place);
        m_view->m_placed_tab = m_placed_tab;
        m_view->setGeometry(m_frame);
        m_view->lay_out();
        enable_layout_around(true);
    }
    DATA_LOOK(const DATA_LOOK&) = delete;
    DATA_LOOK& operator=(const DATA_LOOK&) = delete;

private:
    // It would take back the size as soon as a scroll bar appears.
    void enable_layout_around(bool on) {
        const QWidget* parent = m_view->parentWidget();
        if (parent && parent->layout()) parent->layout()->setEnabled(on);
    }

    const MVR_XML_DOM_GUARD m_guard;
    BREQ_VIEW* m_view;
    const QRect m_frame;
    const PLACE m_place;
    const std::string m_placed_tab;
    const BREQ_SELECTION m_selection;
    std::optional<BREQ_LIST_VIEW_MODE> m_mode;
};

bool BREQ_VIEW::export_image(const QString& file, const QSize& shown, bool* is_given_up) {
    constexpr int WIDEST = 32765, MOST_PIXELS = 100'000'000; // 400 MB
    std::optional<DATA_LOOK> look(std::in_place, this, shown);
    QSize size = get_image_size();
    const int widest = std::clamp(MOST_PIXELS / size.height(), std::min(width(), WIDEST), WIDEST);
    bool is_whole = true;
    if (size.width() > widest) {
        look.reset();
        const auto question = breq_run_dialog(new BREQ_IMAGE_EXPORT_OPTION(this));
        if (!question || !question->result()) {
            if (is_given_up) *is_given_up = true;
            return false;
        }
        is_whole = question->is_fit_all();
        look.emplace(this, shown);
        size.setWidth(is_whole ? widest : width());
    }

    // Everything is in sight for the moment.
    PLACE image_place = get_place();
    image_place.vertical = 0;
    if (is_whole) {
        image_place.horizontal = 0;
        image_place.zoom.fit(get_sample_depth());
    }
    set_place(image_place);
    setGeometry(QRect(QPoint(), size));
    lay_out();
    QImage image(size, QImage::Format_RGB32);
    if (!image.isNull()) {
        QPainter painter(&image);
        paint_frame(&painter, image.rect());
    }
    look.reset();

    const QByteArray format = QFileInfo(file).suffix().toLatin1();
    QBuffer contents; // Qt does not tell whether the end of a file was written
    return image.save(&contents, format) &&
           FIO_FILE_SYSTEM::replace(file.toStdString(), contents.data().toStdString());
}
