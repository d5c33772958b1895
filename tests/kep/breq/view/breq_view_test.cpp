#include "text_recorder.h"
#include "view_test.h"

#include <gmock/gmock.h>
#include <QPainter>

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace {

class VIEW : public VIEW_TEST {
protected:
    QStringList get_texts() {
        TEXT_RECORDER texts(view.size());
        QPainter painter(&texts);
        view.paint_frame(&painter, view.rect());
        painter.end();
        return texts.get_texts();
    }
    void set_light_format(MVR_DATA_GROUP_DISPLAY_TYPE format) {
        const BREQ_ACTION_GUARD guard(&manager);
        manager.set_node_group_display_type(1, format);
    }
};

// light counts from 0 to 7, two samples each.
const std::vector<std::string> COUNTING = {"0011001100110011", "0000111100001111", "0000000011111111",
                                           "0110011000110011", "0000000000001100"};

} // namespace

TEST_F(VIEW, ShowsSignalsAndTheirConditionsOnTheSetupTab) {
    EXPECT_THAT(get_texts(), ElementsAre("   walk", "Lock mode:", "Node", "Data Enable", "Trigger Enable",
                                         "Trigger Conditions", "Type", "Alias", "Name", "5", "5", "1",
                                         "request", "light", "Xh", "walk"));
    view.toggle_node_expansion(1);
    EXPECT_THAT(get_texts(), Contains("light[1]"));
    window.hidden_nodes = QStringList{"light[1]"};
    EXPECT_THAT(get_texts(), Contains("light[1]")) << "kept until the next refresh";
    refresh();
    EXPECT_THAT(get_texts(), Not(Contains("light[1]")));
}

TEST_F(VIEW, ShowsValuesInEveryRadixOnTheDataTab) {
    capture(COUNTING);
    const struct {
        MVR_DATA_GROUP_DISPLAY_TYPE format;
        QStringList values;
    } cases[] = {
        {MVR_GTYPE_HEX, {"0h", "1h", "2h", "3h", "4h", "5h", "6h", "7h"}},
        {MVR_GTYPE_BIN, {"000b", "001b", "010b", "011b", "100b", "101b", "110b", "111b"}},
        {MVR_GTYPE_SIGNED_DEC, {"0", "1", "2", "3", "-4", "-3", "-2", "-1"}},
        {MVR_GTYPE_MNEMONICS, {"0h", "1h", "2h", "3h", "4h", "5h", "6h", "7h"}}, // there is no table
        {MVR_GTYPE_BAR, {}},
    };
    for (const auto& row : cases) {
        set_light_format(row.format);
        QStringList texts = get_texts();
        const qsizetype first = texts.indexOf("light") + 1;
        EXPECT_EQ(texts.mid(first, texts.indexOf("walk", first) - first), row.values) << row.format;
    }
}

TEST_F(VIEW, TellsWhyThereIsNothingToSee) {
    show_tab(BREQ_WINDOW::TAB_DATA);
    EXPECT_THAT(get_texts(), Contains("No samples"));
    window.hidden_nodes = QStringList{"request", "light", "light[0]", "light[1]", "light[2]", "walk"};
    refresh();
    EXPECT_THAT(get_texts(), Contains("All nodes hidden"));
    manager.close_document();
    refresh();
    EXPECT_THAT(get_texts(), Contains("No nodes"));
}
