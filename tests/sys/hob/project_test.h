#pragma once

#include "frame_test.h"

#include <kyo_proj.h>
#include <QDir>
#include <QTemporaryDir>
#include <yux_zeb.h>

// The project "design" with its revision "one", open in the main window. Its directory has a name that no
// command line and no script may take apart.
class PROJECT_TEST : public FRAME_TEST {
protected:
    void SetUp() override {
        FRAME_TEST::SetUp();
        ASSERT_TRUE(directory.mkpath("."));
        const std::string project = directory.filePath("design.kpf").toStdString();
        ASSERT_EQ(PROJ_PROJECT::create(project, "one", true), PROJ_SUCCESS);
        ASSERT_EQ(PROJ_PROJECT::open(project, "", false), PROJ_SUCCESS);
    }

    void TearDown() override {
        if (PROJ_PROJECT::get_current()) {
            EXPECT_TRUE(proj_dyn_impl_close_project());
        }
        QDir::setCurrent(m_old_directory);
        FRAME_TEST::TearDown();
    }

    // An assignment of the revision.
    static void set(ZEB_VARIABLE_TYPE_ENUM type, const char* value, const char* section = "") {
        ZEB_MANAGER* manager = ZEB_MANAGER::get_zeb_manager();
        ASSERT_TRUE(manager->write_lock(false));
        ZEB_MGR_INPUT_PARAMETERS request;
        request.set_variable_type(type);
        request.set_section_identifier(section);
        request.set_value_string(value);
        EXPECT_TRUE(manager->set_global_assignment(&request));
        EXPECT_TRUE(manager->write_unlock(true));
    }

private:
    const QTemporaryDir m_temporary;
    const QString m_old_directory = QDir::currentPath();

protected:
    const QDir directory{m_temporary.filePath("a [exec touch b]\"")};
};
