/*
 * Asks for a new project's directory, name, top-level entity, family and device on one form and
 * creates the project when OK is pressed. accept() checks the names, asks about settings that
 * already exist, and then creates the files; a step that fails or is refused leaves the form open
 * for another try. create_project() closes the open project only after the new files have passed
 * their checks, and takes back what it made if a later step fails. The caller receives the path of
 * the project file only after success.
 */
#include <dev_table.h>
#include <fio_failure.h>
#include <hob_frame_wnd.h>
#include <kyo_proj.h>
#include <mivq_dialog.h>
#include <mivq_file_dlg.h>
#include <mivq_message_box.h>
#include <QComboBox>
#include <QDialogButtonBox>
#include <QDir>
#include <QFormLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <tool_functions.h>
#include <yux_zeb.h>
#include <zyl_ntfq.h>

// The new-project wizard: one page.

namespace {

// Not the folder of another project, which may be deleted with all that lies there.
QString get_proposed_directory() {
    const QDir current(QDir::currentPath());
    return current.entryList({"*.kpf"}, QDir::Files).isEmpty() ? current.path() : QDir::homePath();
}

class TAVQ_WIZARD : public MIVQ_DIALOG {
public:
    TAVQ_WIZARD(QWidget* parent, const QString& name, const QString& directory, const QString& file)
        : MIVQ_DIALOG(parent)
        , m_directory(
              new QLineEdit(QDir::cleanPath(directory.isEmpty() ? get_proposed_directory() : directory)))
        , m_name(new QLineEdit(name))
        , m_top_entity(new QLineEdit(name))
        , m_family(new QComboBox)
        , m_device(new QComboBox)
        , m_file(file) {
        setWindowTitle("New Project Wizard");
        setMinimumWidth(480);
        auto* browse = new QPushButton("...");
        auto* directory_row = new QHBoxLayout;
        directory_row->addWidget(m_directory);
        directory_row->addWidget(browse);
        auto* buttons = new QDialogButtonBox(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
        auto* form = new QFormLayout(this);
        auto* directory_label = new QLabel("&Working directory:");
        directory_label->setBuddy(m_directory);
        form->addRow(directory_label, directory_row);
        form->addRow("Project &name:", m_name);
        form->addRow("&Top-level entity:", m_top_entity);
        form->addRow("Device &family:", m_family);
        form->addRow("&Device:", m_device);
        form->addRow(buttons);
        // The tests find the fields by these object names.
        m_name->setObjectName("m_name");
        m_directory->setObjectName("m_directory");

        connect(browse, &QPushButton::clicked, this, &TAVQ_WIZARD::browse);
        // The entity has the project's name until the user gives it another one.
        connect(m_name, &QLineEdit::textChanged, this, [this](const QString& text) {
            // setText() clears the modified flag and only the user's editing sets it, so the
            // entity keeps following the name until it is edited.
            if (!m_top_entity->isModified()) m_top_entity->setText(text);
        });
        // Connected before the families are added: the first one added becomes the current one,
        // and that change has to fill the device list.
        connect(m_family, &QComboBox::currentIndexChanged, this, &TAVQ_WIZARD::list_devices);
        connect(buttons, &QDialogButtonBox::accepted, this, &QDialog::accept);
        connect(buttons, &QDialogButtonBox::rejected, this, &QDialog::reject);
        for (const DEV_FAMILY_RECORD& family : dev_get_families())
            m_family->addItem(family.name, family.family);
        // findData() gives -1 when the default family is not in the list, and the first entry is
        // taken then.
        m_family->setCurrentIndex(std::max(0, m_family->findData(DEV_FAMILY_DEFAULT)));
        m_name->setFocus();
    }

    void accept() override {
        QString error = check_names();
        // The order matters: nobody is asked about settings while the names are wrong, and nothing
        // is created before the answer. A refusal leaves the error empty, so the form stays open
        // without a message.
        if (error.isEmpty() && may_take_settings() && create_project(&error))
            MIVQ_DIALOG::accept();
        else if (!error.isEmpty())
            mivq_message_box(error, MSG_PROMPT_TYPE_OK);
    }

    FIO_PATH get_project_file() const {
        // "~/new" and "created" give new/created.kpf in the home directory. The path is built anew
        // from the fields at each call, so they must not change between the checks and the
        // creation.
        FIO_PATH path(
            (mivq_get_typed_path(m_directory->text()) + '/' + m_name->text() + ".kpf").toStdString());
        path.become_absolute();
        return path;
    }

private:
    void browse() {
        MIVQ_FILE_DLG dialog(this);
        dialog.setFileMode(QFileDialog::Directory);
        dialog.setOption(QFileDialog::ShowDirsOnly);
        dialog.setDirectory(mivq_get_typed_path(m_directory->text()));
        if (dialog.exec() == QDialog::Accepted) m_directory->setText(dialog.selectedFiles().constFirst());
    }

    void list_devices() {
        // Runs at each change of family, so the devices of the former one have to go first.
        m_device->clear();
        for (const DEV_PART_RECORD& part : dev_get_parts())
            if (part.family == m_family->currentData().toInt()) m_device->addItem(part.name);
    }

    // Empty when there is nothing for the user to change.
    QString check_names() const {
        const std::string name = m_name->text().toStdString();
        std::string character;
        if (name.empty()) return "Give the project a name.";
        if (PROJ_PROJECT::contains_illegal_characters(name, &character))
            return QString("A project's name may not hold the character %1").arg(character.c_str());
        // Checked last, as the path makes sense only with a name that is neither empty nor
        // illegal.
        const FIO_PATH file = get_project_file();
        if (FIO_FILE_SYSTEM::exists(file))
            return QString("There is already a project %1.").arg(file.fullpath().c_str());
        return {};
    }

    // Settings that lie there become the project's, which changes them for others that have them.
    bool may_take_settings() const {
        FIO_PATH settings = get_project_file();
        settings.extension(FIO_EXTENSION_TYPE_KSF);
        // Without such a file the question is skipped and the answer is yes.
        return !FIO_FILE_SYSTEM::exists(settings) ||
               mivq_message_box(QString("There are already settings %1, perhaps of another project. Use and "
                                        "change them for the new project?")
                                    .arg(settings.fullpath().c_str()),
                                MSG_PROMPT_TYPE_OK_CANCEL) == MSG_PROMPT::MSG_VALUE_OK;
    }

    // Without an error when the user keeps the open project or has been told.
    bool create_project(QString* error) {
        const FIO_PATH file = get_project_file();
        const std::string directory = file.full_directory();
        // Noted before the directory is created, since afterwards nothing would tell whether it
        // was there already. The same goes for the settings below.
        const bool has_directory = FIO_FILE_SYSTEM::exists(directory);
        if (!FIO_FILE_SYSTEM::create_directory(directory)) {
            *error = QString("Can't create the directory %1%2.")
                         .arg(directory.c_str(), fio_get_failure(directory).c_str());
            return false;
        }
        FIO_PATH settings = file;
        settings.extension(FIO_EXTENSION_TYPE_KSF);
        const bool has_settings = FIO_FILE_SYSTEM::exists(settings);
        PROJ_STATUS status = PROJ_PROJECT::create(file.fullpath(), file.base(), true);
        if (status == PROJ_SUCCESS) {
            // Its settings go through the one database, which holds one project. The open one stays until
            // they can be written.
            status = FIO_FILE_SYSTEM::can_replace(settings) ? PROJ_PROJECT::check_files(file, file.base())
                                                            : PROJ_ACCESS_DENIED;
            // Closing may be refused, for example because of a changed document. PROJ_NOT_OPENED
            // marks that case, and no error is reported for it at the end.
            if (status == PROJ_SUCCESS && PROJ_PROJECT::get_current() && !proj_dyn_impl_close_project())
                status = PROJ_NOT_OPENED;
            // If writing fails here, the status is still PROJ_SUCCESS, so the cleanup below runs
            // and the error is reported.
            if (status == PROJ_SUCCESS && write_settings(file)) return true;
            // The next try needs the place.
            FIO_FILE_SYSTEM::remove(file);
            // Only what this attempt made is removed. If locked.ksf lay there before, it stays and
            // only locked.kpf goes. The directory comes last, after the files in it.
            if (!has_settings) FIO_FILE_SYSTEM::remove(settings);
            if (!has_directory) FIO_FILE_SYSTEM::remove(directory);
        }
        if (status != PROJ_NOT_OPENED)
            *error = QString("Can't write the project %1%2.")
                         .arg(file.fullpath().c_str(), fio_get_failure(file).c_str());
        return false;
    }

    bool write_settings(const FIO_PATH& file) {
        ZEB_MANAGER* zeb_mgr = ZEB_MANAGER::get_zeb_manager();
        if (!zeb_mgr->open_project(file.full_directory().c_str(), file.base().c_str(), file.base().c_str()))
            return false;
        // Held while the assignments are made; release() further down tells whether they were
        // written.
        ZEB_WRITE_LOCK lock(zeb_mgr);
        const auto set = [zeb_mgr](ZEB_VARIABLE_TYPE_ENUM type, const std::string& value) {
            ZEB_MGR_INPUT_PARAMETERS request;
            request.set_variable_type(type);
            request.set_value_string(value.c_str());
            // An empty field makes no assignment, for example the device when the family has no
            // parts.
            if (!value.empty()) zeb_mgr->set_global_assignment(&request);
        };
        set(ZEB_VARIABLE_FAMILY, m_family->currentText().toStdString());
        set(ZEB_VARIABLE_DEVICE, m_device->currentText().toStdString());
        set(ZEB_VARIABLE_TOP_ENTITY, m_top_entity->text().toStdString());
        // Needs the project opened above as the current one, and comes before the release so that
        // the file is written with the rest.
        if (!m_file.isEmpty()) PROJ_PROJECT::get_current()->add_file(m_file.toStdString());
        const bool written = lock.release();
        // The project is closed in both cases; after success the caller gets its path instead.
        zeb_mgr->close_project(written);
        if (!written) ntfq_broadcast_notify(NTFQ_MSG_POST_NOTIFY_PROJECT_CLOSE, 1); // windows show it already
        return written;
    }

    QLineEdit* m_directory;
    QLineEdit* m_name;
    QLineEdit* m_top_entity;
    QComboBox* m_family;
    QComboBox* m_device;
    QString m_file; // becomes the project's first
};

} // namespace

extern "C" bool tavq_dyn_new_project_wizard(HOB_FRAME_WND* frame, std::string* project,
                                            const std::string& directory, const std::string& file) {
    TAVQ_WIZARD wizard(frame, QString::fromStdString(*project), QString::fromStdString(directory),
                       QString::fromStdString(file));
    // On entry the string holds the proposed name. It is left as it was when the wizard is
    // cancelled and becomes the full path of the project file otherwise.
    if (wizard.exec() != QDialog::Accepted) return false;
    *project = wizard.get_project_file().fullpath();
    return true;
}

static_assert(tool_matches(TAVQ_NEW_PROJECT_WIZARD, tavq_dyn_new_project_wizard));
