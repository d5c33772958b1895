#include "../frame_test.h"

#include <hob_model.h>
#include <QTemporaryDir>
#include <zyl_msg_loc.h>

using HOB_MODEL_LOCATION_TEST = FRAME_TEST;

TEST_F(HOB_MODEL_LOCATION_TEST, OpensTheFileThatAMessageNames) {
    install_tool("pov_tedq");
    const QTemporaryDir directory;
    const QString path = directory.filePath("top.v");
    ASSERT_TRUE(QFile(path).open(QIODevice::WriteOnly));
    MSG_E with_place, without_place;
    with_place.add_location(std::make_unique<MSG_TEXT_LOCATION_SCHEMA>(path.toUtf8().constData(), 3));
    HOB_MODEL model;
    model.append_msg(&with_place, true);
    model.append_msg(&without_place, true);

    model.show_location(model.index(1, 0));
    EXPECT_TRUE(main->get_mdi_area()->subWindowList().isEmpty());
    model.show_location(model.index(0, 0));
    EXPECT_TRUE(main->find_open_file(path, false));
    main->close_all_windows(FIO_CLSID_NULL);
    settle();
}
