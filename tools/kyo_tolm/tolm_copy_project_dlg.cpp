#include <hob_frame_wnd.h>
#include <hob_prj_ui_mgr.h>
#include <kyo_proj.h>
#include <mivq_dialog.h>
#include <mivq_file_dlg.h>
#include <mivq_message_box.h>
#include <QCheckBox>
#include <QDialogButtonBox>
#include <QDir>
#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>
#include <tool_functions.h>

// Copies the open project's current revision into a project of its own.

namespace {

class COPY_PROJECT_DLG : public MIVQ_DIALOG {
public:
    COPY_PROJECT_DLG(QWidget* parent, PROJ_PROJECT* project)
        : MIVQ_DIALOG(parent)
        , m_directory(new QLineEdit)
        , m_name(new QLineEdit(QString::fromStdString(project->get_name())))
        , m_copy_source(new QCheckBox("Copy the &source files too"))
        , m_open(new QCheckBox("&Open the new project"))
        , m_revision(project->get_revision()) {
        setWindowTitle("Copy Project");
        setMinimumWidth(480);
        m_directory->setObjectName("m_directory");
        m_name->setObjectName("m_name");
        m_directory->setText(QString::fromStdString(project->get_directory()) + "copy");
        m_copy_source->setChecked(true);
        m_open->setChecked(true);
        m_open->setObjectName("m_open");
        auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
        auto* revision =
            new QLabel("Only the current revision is copied: " + QString::fromStdString(m_revision));
        revision->setTextFormat(Qt::PlainText);
        auto* form = new QFormLayout(this);
        form->addRow(revision);
        form->addRow("&Directory:", m_directory);
        form->addRow("Project &name:", m_name);
        form->addRow(m_copy_source);
        form->addRow(m_open);
        form->addRow(buttons);
        connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
        connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
    }

    void accept() override {
        const QDir target = get_directory();
        if (!target.isEmpty() &&
            mivq_message_box(
                QString("The directory %1 holds files already. Replace those that have the same name?")
                    .arg(target.path()),
                MSG_PROMPT_TYPE_OK_CANCEL) != MSG_PROMPT::MSG_VALUE_OK)
            return;
        // The copy takes what the files hold.
        if (HOB_FRAME_WND* main = hob_get_main_frame_wnd(); main && !main->save_all_windows(true)) return;
        const PROJ_STATUS status =
            PROJ_PROJECT::copy_project(target.path().toStdString(), get_name().toStdString(), m_revision,
                                       m_copy_source->isChecked(), nullptr);
        if (status == PROJ_SUCCESS)
            MIVQ_DIALOG::accept();
        else
            mivq_message_box(status == PROJ_ILLEGAL_PROJECT_NAME
                                 ? "A project can't have that name."
                                 : "Can't write the copy. Specify another directory.",
                             MSG_PROMPT_TYPE_OK);
    }

    // Empty when the user does not want it opened.
    std::string get_project_to_open() const {
        return m_open->isChecked() ? get_directory().filePath(get_name()).toStdString() : std::string();
    }

private:
    QDir get_directory() const { return QDir(mivq_get_typed_path(m_directory->text())).absolutePath(); }

    // Some type the project file's name.
    QString get_name() const {
        const QString name = m_name->text();
        return name.endsWith(".kpf", Qt::CaseInsensitive) ? name.chopped(4) : name;
    }

    QLineEdit* m_directory;
    QLineEdit* m_name;
    QCheckBox* m_copy_source;
    QCheckBox* m_open;
    std::string m_revision;
};

} // namespace

extern "C" void tolm_dyn_copy_project_dlg(HOB_FRAME_WND* frame) {
    PROJ_PROJECT* project = PROJ_PROJECT::get_current();
    if (!project) return;
    COPY_PROJECT_DLG dialog(frame, project);
    if (dialog.exec() != QDialog::Accepted) return;
    const std::string copy = dialog.get_project_to_open();
    if (!copy.empty()) HOB_PRJ_UI_MGR::get_prj_ui_mgr()->open_project(copy, "");
}

static_assert(tool_matches(TOLM_COPY_PROJECT_DLG, tolm_dyn_copy_project_dlg));
