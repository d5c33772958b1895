/*
 * Saves the view to image files, reads them back and compares them with what the view paints. The
 * fixture makes the view too low for its rows and zooms in, so parts are out of sight in both
 * directions. An export must leave size, zoom and scroll bars alone, which get_place records
 * before and after it. Where the export opens a dialog, its answer must be set up first.
 */
#include "view_test.h"

#include <QImage>
#include <QPainter>
#include <QScrollBar>
#include <QVBoxLayout>

namespace {

class BREQ_VIEW_IMAGE_TEST : public VIEW_TEST {
protected:
    BREQ_VIEW_IMAGE_TEST() {
        std::string alternating;
        for (int i = 0; i < 64; ++i)
            alternating += "01";
        capture(std::vector(5, alternating));
        view.resize(600, 80); // too low for all rows
        view.on_zoom_in();
    }

    // A failed export and a file that can't be read back both give a null image.
    QImage export_image(const std::string& name) {
        return view.export_image(path(name).c_str(), view.size()) ? QImage(path(name).c_str()) : QImage();
    }
    std::vector<int> get_place() {
        std::vector<int> place{view.width(), view.height(), view.make_axis(view.make_grid()).get_count()};
        for (const QScrollBar* bar : view.findChildren<QScrollBar*>())
            place.push_back(bar->value());
        return place;
    }
};

} // namespace

TEST_F(BREQ_VIEW_IMAGE_TEST, shows_what_is_out_of_sight) {
    for (QScrollBar* bar : view.findChildren<QScrollBar*>())
        bar->setValue(bar->maximum());
    const std::vector<int> place = get_place();
    const BREQ_GRID grid = view.make_grid();
    // The file holds all 128 samples (64 times "01") at the current scale: at 4 pixels per sample
    // that would be 512 pixels beside the list.
    const int waves = static_cast<int>(128 * view.make_axis(grid).get_pixels_per_sample());
    const QImage image = export_image("view.bmp");
    EXPECT_EQ(image.width(), grid.get_list_width() + 1 + waves);
    EXPECT_GT(image.height(), view.height());
    EXPECT_EQ(get_place(), place);
    // As the view looks when it is that large.
    view.resize(image.size());
    view.on_fit_in_window();
    QImage screen(image.size(), image.format());
    QPainter painter(&screen);
    view.paint_frame(&painter, screen.rect());
    EXPECT_EQ(image, screen);

    EXPECT_FALSE(export_image("view.jpg").isNull());
    EXPECT_TRUE(export_image("view.unknown").isNull());
    EXPECT_TRUE(export_image("no folder/view.bmp").isNull());
    // Opening /dev/full works but writing to it fails, so this gets past the point where the
    // missing folder fails.
    std::filesystem::create_symlink("/dev/full", path("full.jpg"));
    EXPECT_FALSE(view.export_image(path("full.jpg").c_str(), view.size()));
}

TEST_F(BREQ_VIEW_IMAGE_TEST, shows_the_captured_data_whatever_tab_is_shown) {
    for (QScrollBar* bar : view.findChildren<QScrollBar*>())
        bar->setValue(bar->maximum());
    const QImage image = export_image("view.bmp");
    // The layout below resizes the view, so the size that belongs to the reference image is kept.
    const QSize size = view.size();
    view.select_node(0, true);
    view.on_trigger_disable(); // drawn conditions have no use for it
    QWidget pane;              // beside the canvas
    (new QVBoxLayout(&pane))->addWidget(&view);
    pane.resize(300, 200);
    pane.show();
    for (const BREQ_WINDOW::TAB_KIND tab : {BREQ_WINDOW::TAB_ADVANCED, BREQ_WINDOW::TAB_STATE_FLOW}) {
        show_tab(tab);
        view.select_node(0, true);
        const std::vector<int> place = get_place();
        EXPECT_TRUE(view.export_image(path("view.bmp").c_str(), size));
        EXPECT_EQ(QImage(path("view.bmp").c_str()), image) << tab;
        EXPECT_EQ(get_place(), place);
        EXPECT_TRUE(view.get_selection().is_selected(0));
    }
    // A widget deletes its children, so the view must leave the pane before the pane goes out of
    // scope.
    view.setParent(nullptr);
}

TEST_F(BREQ_VIEW_IMAGE_TEST, asks_what_to_show_when_it_would_get_too_wide) {
    while (view.on_update_zoom_in())
        view.on_zoom_in();
    const std::vector<int> place = get_place();
    // The dialog ends without a choice, which must leave no file behind.
    answer([](QDialog&) {}, false);
    EXPECT_FALSE(view.export_image(path("view.bmp").c_str(), view.size()));
    EXPECT_FALSE(std::filesystem::exists(path("view.bmp")));
    answer([](QDialog& dialog) { click(dialog, "maintain_spacing"); });
    EXPECT_EQ(export_image("view.bmp").width(), view.width());
    answer([](QDialog& dialog) { click(dialog, "fit_all"); });
    EXPECT_EQ(export_image("view.bmp").width(), 32765);
    EXPECT_EQ(get_place(), place);
}

TEST_F(BREQ_VIEW_IMAGE_TEST, shows_one_capture_while_runs_replace_it) {
    // Lengths and levels both differ, so a picture mixed from two captures equals neither
    // reference.
    const std::vector<std::string> captures = {std::string(20, '0'), std::string(40, '1')};
    view.toggle_node_expansion(1);
    const int head = view.make_grid().get_row_height(0); // tells the second of the capture
    const auto export_rows = [&] {
        const QImage image = export_image("view.bmp");
        return image.copy(image.rect().adjusted(0, head, 0, 0));
    };
    std::vector<QImage> images;
    for (const std::string& levels : captures) {
        capture(std::vector(5, levels));
        view.on_fit_in_window();
        images.push_back(export_rows());
    }
    // The thread is joined at the end of the test, before images and captures are destroyed, as
    // they were declared earlier.
    const std::jthread runs = replace_samples(captures);
    for (int i = 0; i < 20; ++i)
        EXPECT_TRUE(std::ranges::count(images, export_rows()));
}
