#include "controller/breq_tx_manager.h"
#include "dialog/breq_image_export_option.h"
#include "view/breq_view.h"

#include <algorithm>
#include <QBuffer>
#include <QFileInfo>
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

bool BREQ_VIEW::export_image(const QString& file, bool* is_given_up) {
    constexpr int WIDEST = 32765, MOST_PIXELS = 100'000'000; // 400 MB
    QSize size = get_image_size();
    const int widest = std::clamp(MOST_PIXELS / size.height(), std::min(width(), WIDEST), WIDEST);
    bool is_whole = true;
    if (size.width() > widest) {
        const auto question = breq_run_dialog(new BREQ_IMAGE_EXPORT_OPTION(this));
        if (!question || !question->result()) {
            if (is_given_up) *is_given_up = true;
            return false;
        }
        is_whole = question->is_fit_all();
        size.setWidth(is_whole ? widest : width());
    }

    // Everything is in sight for the moment. A hidden widget is told of no resizing.
    const QRect frame = geometry();
    const PLACE place = get_place();
    PLACE image_place = place;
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
    set_place(place);
    setGeometry(frame);
    lay_out();

    const QByteArray format = QFileInfo(file).suffix().toLatin1();
    QBuffer contents; // Qt does not tell whether the end of a file was written
    return image.save(&contents, format) &&
           FIO_FILE_SYSTEM::replace(file.toStdString(), contents.data().toStdString());
}
