/*
 * Checks how the captured table is cut into pages and how these reach a printer, a preview or a
 * file. The fixture captures 64 samples, allows two rows and 40 samples on a page, and draws pages
 * on a device that records their texts, so that a page can be compared as one line of words. The
 * last tests go through the view instead, where a progress dialog can cancel the printing.
 */
#include "text_recorder.h"
#include "view_test.h"

#include <gmock/gmock.h>
#include <QPainter>
#include <QPrinter>
#include <QPrintPreviewWidget>
#include <QProgressDialog>
#include <view/breq_printout.h>

using testing::ElementsAre;

namespace {

class BREQ_PRINTOUT_TEST : public VIEW_TEST {
protected:
    BREQ_PRINTOUT_TEST() {
        // The trigger at 8 makes the first sample -8, and the second page across begins at 40 - 8
        // = 32.
        capture(std::vector(5, std::string(64, '0')), 8);
        manager.set_page_fit_type(0);
        manager.set_row_pp(2);
        manager.set_column_pp(40);
        manager.set_show_alias(false);
        manager.set_show_type(true);
        manager.set_name_width(50);
    }

    // The texts of each page; of the ruler only where it begins.
    std::vector<std::string> print(bool has_whole_ruler = false) {
        const BREQ_PRINTOUT printout(&view);
        std::vector<std::string> pages;
        for (int page = 0; page < printout.get_page_count(); ++page) {
            TEXT_RECORDER recorder(QSize(800, 800));
            QPainter painter(&recorder);
            printout.draw_page(&painter, page);
            painter.end();
            std::string texts;
            bool has_number = false;
            for (const auto& [text, place] : recorder.texts) {
                // Only texts near the top that end in a digit count as numbers of the ruler. Those
                // with a unit such as ns at their end are all kept.
                const bool is_on_ruler = place.y() < 30 && text.back().isDigit();
                // The exchange tells whether a number came before, so the first one stays and
                // those after it are left out.
                if (is_on_ruler && std::exchange(has_number, true) && !has_whole_ruler) continue;
                texts += (texts.empty() ? "" : " ") + text.toStdString();
            }
            pages.push_back(texts);
        }
        return pages;
    }
};

} // namespace

TEST_F(BREQ_PRINTOUT_TEST, TilesTheTable) {
    const std::vector<std::string> pages = {
        "Row Type Name -8 0 I request 1 OO light 0h",
        "Row 32 0 1 0h",
        "Row Type Name -8 2 O walk",
        "Row 32 2",
    };
    EXPECT_EQ(print(), pages);
    // All tabs print what was captured, also signals that no drawn condition can use.
    view.select_node(0, true);
    view.on_trigger_disable();
    for (const BREQ_WINDOW::TAB_KIND tab :
         {BREQ_WINDOW::TAB_SETUP, BREQ_WINDOW::TAB_ADVANCED, BREQ_WINDOW::TAB_STATE_FLOW}) {
        show_tab(tab);
        EXPECT_EQ(print(), pages) << tab;
    }
    // Hidden rows take no paper.
    show_tab(BREQ_WINDOW::TAB_DATA);
    // Two rows are left, which need one page downwards and two across.
    window.hidden_nodes = QStringList{"walk"};
    refresh();
    EXPECT_EQ(print().size(), 2u);
}

TEST_F(BREQ_PRINTOUT_TEST, FitsOnAsManyPagesAsTheUserWants) {
    manager.set_page_fit_type(1);
    manager.set_pages_wide(1);
    manager.set_pages_tall(1);
    EXPECT_EQ(print().size(), 1u);
    manager.set_pages_wide(3);
    EXPECT_EQ(print().size(), 3u);
    // What nobody can mean.
    manager.set_pages_wide(0);
    manager.set_pages_tall(-1);
    EXPECT_EQ(print().size(), 1u);
    manager.set_page_fit_type(0);
    manager.set_row_pp(0);
    manager.set_column_pp(-3);
    manager.set_name_width(0);
    // Limits below 1 count as 1, which gives a page to each of the 64 samples in each of the 3
    // rows.
    EXPECT_EQ(BREQ_PRINTOUT(&view).get_page_count(), 64 * 3);
    print();
    manager.close_document();
    EXPECT_EQ(BREQ_PRINTOUT(&view).get_page_count(), 0);
}

TEST_F(BREQ_PRINTOUT_TEST, NumbersTheRulerAlsoWhereSamplesShareAPixel) {
    // 8192 samples on at most 800 pixels are more than ten for each pixel, so a number cannot rely
    // on its sample having a pixel of its own.
    capture(std::vector(5, std::string(8192, '0')));
    manager.set_page_fit_type(1);
    manager.set_pages_wide(1);
    manager.set_pages_tall(1);
    for (const int name_width : {10, 20, 30}) {
        manager.set_name_width(name_width);
        const std::string page = print(true).front();
        for (const char* number : {" 0 ", " 1024 ", " 2048 ", " 4096 ", " 7168 "})
            EXPECT_NE(page.find(number), page.npos) << number << page;
    }
}

TEST_F(BREQ_PRINTOUT_TEST, NumbersSamplesThroughAllSegments) {
    answer([](QDialog&) {});
    view.on_time_units();
    EXPECT_NE(print().front().find("ns"), std::string::npos);
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.set_segmented_acquisition_mode(true);
    }
    capture(std::vector(5, std::string(64, '0')), 0, std::string(64, '1'));
    EXPECT_EQ(print().front().find("ns"), std::string::npos) << "as cycles are missing between them";
}

TEST_F(BREQ_PRINTOUT_TEST, PostFittingNodesLookDifferent) {
    const auto draw = [this] {
        QImage image(800, 800, QImage::Format_RGB32);
        QPainter painter(&image);
        BREQ_PRINTOUT(&view).draw_page(&painter, 0);
        return image;
    };
    const QImage before = draw();
    {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.delete_node("request");
        manager.insert_node("request", MVR_MTYPE_PROBEONLY_TAP);
        // The new node is number 5, behind the bus, its three members and walk, and goes back to
        // the front.
        manager.move_before_node(5, 5, 0, false);
    }
    // The order has to be the same as before, or else the images would differ for another reason
    // than the look of the node.
    ASSERT_EQ(rows(), "request light(light[2] light[1] light[0]) walk");
    EXPECT_NE(draw().copy(100, 0, 200, 100), before.copy(100, 0, 200, 100));
}

TEST_F(BREQ_PRINTOUT_TEST, APreviewShowsThePagesThatItHas) {
    class PRINTER : public QPrinter {
    public:
        bool newPage() override {
            // This is called between two pages, so the progress dialog has to exist by then, and
            // the first call already cancels.
            if (canceled) canceled->findChild<QProgressDialog*>()->cancel();
            return QPrinter::newPage();
        }
        BREQ_VIEW* canceled = nullptr;
    } printer;
    QPrintPreviewWidget preview(&printer);
    QObject::connect(&preview, &QPrintPreviewWidget::paintRequested, &view, &BREQ_VIEW::on_print);
    preview.show();
    EXPECT_EQ(preview.pageCount(), 4);
    printer.canceled = &view; // while the second page is drawn
    preview.updatePreview();
    // The page that was begun when the cancel came is still there, but no further one.
    EXPECT_EQ(preview.pageCount(), 2);
    EXPECT_FALSE(preview.grab().isNull());

    // More than fits into memory; the last page says so.
    printer.canceled = nullptr;
    capture(std::vector(5, std::string(1000, '0')));
    manager.set_row_pp(799);
    manager.set_column_pp(200);
    preview.updatePreview();
    // 1000 samples at 200 a page are 5 pages across, and 799 rows a page leave one downwards.
    EXPECT_EQ(BREQ_PRINTOUT(&view).get_page_count(), 5);
    EXPECT_EQ(preview.pageCount(), 3);
}

TEST_F(BREQ_PRINTOUT_TEST, OnlyAWholeFileReplacesAnOlderOne) {
    QPrinter printer;
    printer.setOutputFormat(QPrinter::PdfFormat);
    const auto print = [&](const std::string& name) {
        printer.setOutputFileName(path(name).c_str());
        return view.print_to_file(&printer);
    };
    EXPECT_EQ(print("view.pdf"), true);
    EXPECT_GT(std::filesystem::file_size(path("view.pdf")), 1000u);
    EXPECT_EQ(print("no folder/view.pdf"), false);
    // This device can be opened, but each write to it fails as if the disk were full.
    std::filesystem::create_symlink("/dev/full", path("full.pdf"));
    EXPECT_EQ(print("full.pdf"), false);
    EXPECT_EQ(print("view.pdf"), true) << "a failure does not last";

    const auto size = std::filesystem::file_size(path("view.pdf"));
    capture(std::vector(5, std::string(100'000, '0')));
    manager.set_column_pp(1); // so many pages that the progress shows soon
    QTimer cancel;
    QObject::connect(&cancel, &QTimer::timeout, [this] { view.findChild<QProgressDialog*>()->cancel(); });
    // Started after the capture, as its handler needs the progress dialog. With an interval of 0
    // it fires whenever events are handled.
    cancel.start(0);
    // A cancelled run gives no value rather than false, and it must leave the file of the earlier
    // run as it was.
    EXPECT_EQ(print("view.pdf"), std::nullopt);
    EXPECT_EQ(std::filesystem::file_size(path("view.pdf")), size);
}
