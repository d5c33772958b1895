/*
 * Checks that Return in the text field and the toolbar's last action both start a search, but not
 * while the field is empty.
 */
#include "frame_test.h"

#include <hob_menu.h>
#include <hob_search_toolbar.h>
#include <QLineEdit>

using HOB_SEARCH_TOOLBAR_TEST = FRAME_TEST;

TEST_F(HOB_SEARCH_TOOLBAR_TEST, KeyAndButtonSearchForTheText) {
    auto* bar = main->get_menu()->get_search_toolbar();
    auto* text = bar->findChild<QLineEdit*>();
    const auto search = {std::function<void()>([&] { emit text->returnPressed(); }),
                         std::function<void()>([&] { bar->actions().last()->trigger(); })};
    for (const auto& start : search)
        start(); // there is nothing to search for
    EXPECT_EQ(asked, 0);
    text->setText("pin");
    for (const auto& start : search) {
        // answer() replies to one question only, so it is set anew before each start.
        answer(true); // the installation has no browser library
        start();
    }
    EXPECT_EQ(asked, 2);
}
