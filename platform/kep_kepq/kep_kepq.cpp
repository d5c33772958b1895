/*
 * Runs a panel in which the user picks JTAG hardware, a device on it and a programming file, and
 * loads the file into the device. The choices are kept outside the widgets, behind getters and
 * store functions; the combos only show the stored name if the list read last contains it. Reading
 * goes downwards, from hardware to devices to the status line, with a waiting message put up
 * first. The status text and the state of the program button are worked out anew by
 * update_status(). The constructor only builds the widgets, so initialize() has to follow it to
 * connect them and read the lists.
 */
#include <kep_dosk.h>
#include <kep_kepq.h>
#include <memory>
#include <mivq_actions.h>
#include <mivq_file_dlg.h>
#include <mivq_filter.h>
#include <mivq_glyph.h>
#include <mivq_icons.h>
#include <mivq_plain_tip.h>
#include <mivq_resources.h>
#include <mivq_wait_cursor.h>
#include <msg_failures.h>
#include <QComboBox>
#include <QFileInfo>
#include <QHBoxLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QSignalBlocker>
#include <QToolButton>
#include <zyl_msg.h>

// Tells show_status() to leave the field in the window's colour.
static constexpr int NO_BRUSH = 0;
// A chip with an arrow that leads into it.
static constexpr char PROGRAM_GLYPH[] = "R 3 8 10 6 S M 5 14 L 5 16 M 8 14 L 8 16 M 11 14 L 11 16 S "
                                        "C 1f5fbf M 8 0 L 8 7 S M 4.5 6 L 11.5 6 L 8 11 Z F";

// Gives UTF-8, which is also how fill() reads the names, so a name goes back to the library as it
// came. It is empty when nothing is selected.
static std::string get_choice(const QComboBox* combo) {
    return combo->currentText().toStdString();
}

KEPQ_JTAG_WIDGET::KEPQ_JTAG_WIDGET(QWidget* parent)
    : QFrame(parent)
    , m_hardware_combo(new QComboBox(this))
    , m_device_combo(new QComboBox(this))
    , m_sof_edit(new QLineEdit(this))
    , m_setup_button(new QPushButton(tr("Refresh"), this))
    , m_status(new QLineEdit(this))
    , m_close_button(new QToolButton(this))
    , m_scan_button(new QPushButton(tr("Scan Chain"), this))
    , m_browse_button(new QToolButton(this))
    , m_program_button(new QToolButton(this)) {
    setFrameStyle(QFrame::Panel | QFrame::Sunken);
    constexpr int DEVICE_NAME_LENGTH = 22;
    for (QComboBox* combo : {m_hardware_combo, m_device_combo}) {
        // The width follows this length and not the entries, so a list with long names doesn't
        // stretch the panel when it is filled.
        combo->setMinimumContentsLength(DEVICE_NAME_LENGTH);
        combo->setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
        combo->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
    }
    m_hardware_combo->setObjectName("m_hardware_combo"); // for scripts
    m_device_combo->setObjectName("m_device_combo");
    m_status->setReadOnly(true);
    m_status->setFocusPolicy(Qt::NoFocus);
    m_close_button->setAutoRaise(true);
    m_close_button->setFocusPolicy(Qt::NoFocus); // the space bar must not close a panel that just opened
    m_close_button->setIcon(mivq_get_icon(MIVQ_ICON_CLOSE));
    m_close_button->setToolTip(tr("Close"));
    m_setup_button->setToolTip(tr("Look for JTAG hardware again"));
    m_setup_button->adjustSize();
    m_scan_button->setToolTip(tr("Look for devices on the hardware again"));
    m_browse_button->setText("...");
    m_browse_button->setToolTip(tr("Choose a programming file"));
    m_program_button->setIcon(mivq_make_glyph_icon(PROGRAM_GLYPH));
    m_program_button->setToolTip(mivq_get_menu_text(MIVQ_SOF_PROGRAM_ACTION));
    // These buttons show an icon or dots, so a screen reader needs the tooltip as their name. The
    // tooltips must be set by now.
    for (QToolButton* button : {m_close_button, m_browse_button, m_program_button})
        button->setAccessibleName(button->toolTip());
    create_layout();
}

void KEPQ_JTAG_WIDGET::create_layout() {
    static constexpr int MARGIN = 7, SPACING = 6;
    // Has no parent yet; addLayout() at the end puts it into the panel's layout, which takes it
    // over.
    auto* title = new QHBoxLayout;
    title->setContentsMargins(MARGIN, 0, 0, 0);
    title->setSpacing(SPACING);
    title->addWidget(new QLabel(tr("JTAG Chain Configuration:"), this));
    title->addWidget(m_status);
    title->addWidget(m_close_button);

    auto* line = new QFrame(this);
    line->setFrameStyle(QFrame::HLine | QFrame::Sunken);
    line->setLineWidth(0);
    line->setMidLineWidth(1);
    line->setMaximumHeight(1);

    auto* file_buttons = new QHBoxLayout;
    file_buttons->setSpacing(SPACING);
    file_buttons->addWidget(m_browse_button);
    file_buttons->addWidget(m_program_button);

    auto* grid = new QGridLayout;
    grid->setContentsMargins(MARGIN, SPACING / 2, MARGIN, SPACING / 2);
    grid->setHorizontalSpacing(SPACING);
    grid->setVerticalSpacing(SPACING / 2);
    const auto add_label = [&](const QString& text, int row, QWidget* field) {
        auto* label = new QLabel(text, this);
        // Ties the label to its field, for a mnemonic in the label's text and for screen readers.
        label->setBuddy(field);
        grid->addWidget(label, row, 0);
    };
    add_label(tr("Hardware:"), 0, m_hardware_combo);
    grid->addWidget(m_hardware_combo, 0, 1);
    grid->addWidget(m_setup_button, 0, 2);
    add_label(tr("Device:"), 1, m_device_combo);
    grid->addWidget(m_device_combo, 1, 1);
    grid->addWidget(m_scan_button, 1, 2);
    add_label(tr("File:"), 2, m_sof_edit);
    grid->addWidget(m_sof_edit, 2, 1);
    grid->addLayout(file_buttons, 2, 2, Qt::AlignLeft);

    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(0, 0, 0, 0);
    layout->setSpacing(0);
    layout->addLayout(title);
    layout->addWidget(line);
    layout->addLayout(grid);
    // Takes the spare height, so that the rows stay together at the top.
    layout->addStretch();
}

void KEPQ_JTAG_WIDGET::initialize() {
    // The action alone decides whether the panel is visible. The close button just unchecks it,
    // and the toggled signal hides the panel, so the action's check mark and the panel agree.
    // Without an action neither is connected.
    if (m_visible_action) {
        connect(m_visible_action, &QAction::toggled, this, &QWidget::setVisible);
        connect(m_close_button, &QToolButton::clicked, m_visible_action,
                [this] { m_visible_action->setChecked(false); });
    }
    // This signal comes for changes by the user and by code, while activated comes only from the
    // user. That is why reading hangs on the first and storing on the second. When the user picks
    // another entry this one comes first, so the devices are read before choose_hardware() stores
    // the name.
    connect(m_hardware_combo, &QComboBox::currentIndexChanged, this,
            [this] { look_for_devices([this] { fill_devices(); }); });
    connect(m_hardware_combo, &QComboBox::activated, this, &KEPQ_JTAG_WIDGET::choose_hardware);
    connect(m_setup_button, &QPushButton::clicked, this, [this] {
        look_for_devices([this] {
            // The error code isn't needed: fill_hardware() asks for the list again, and an empty
            // one shows in the placeholder and the status.
            kep_refresh_hardware();
            fill_hardware();
        });
    });
    connect(m_device_combo, &QComboBox::currentIndexChanged, this, &KEPQ_JTAG_WIDGET::update_status);
    connect(m_device_combo, &QComboBox::activated, this, &KEPQ_JTAG_WIDGET::choose_device);
    connect(m_scan_button, &QPushButton::clicked, this, [this] {
        look_for_devices([this] {
            // Here too the error is left to the next step, as fill_devices() asks for the same
            // hardware and sets m_unreadable.
            kep_refresh_device(get_choice(m_hardware_combo).c_str());
            fill_devices();
        });
    });
    // The status and the program button follow each keystroke, but the name is stored only when
    // the user presses Return or leaves the field.
    connect(m_sof_edit, &QLineEdit::textChanged, this, &KEPQ_JTAG_WIDGET::update_status);
    connect(m_sof_edit, &QLineEdit::editingFinished, this, &KEPQ_JTAG_WIDGET::store_file);
    connect(m_browse_button, &QToolButton::clicked, this, &KEPQ_JTAG_WIDGET::choose_file);
    connect(m_program_button, &QToolButton::clicked, this, [this] {
        store_file(); // the button leaves the focus, and what was typed, in the field
        on_program();
    });
    // The stored name goes into the field before the lists are read, so the first status already
    // counts it for the program button.
    QString file;
    get_sof_file_name(&file);
    m_sof_edit->setText(file);
    look_for_devices([this] { fill_hardware(); });
}

// Frames any reading of the lists: waiting message, notice that reading has begun, the reading
// itself, then the real status and a notice that it is over. The reading blocks the event loop, so
// without repaint() the message would not appear in time.
void KEPQ_JTAG_WIDGET::look_for_devices(const std::function<void()>& read) {
    show_message(&KEPQ_JTAG_WIDGET::create_looking_for_devices_message, MIVQ_BRUSH_WAITING);
    m_status->repaint(); // the device may take a while
    on_jtag_state_changed(STATE_CHANGED | STATE_READING);
    {
        // Its block ends before the status is updated and others are told, so the wait cursor
        // covers the reading alone.
        const MIVQ_WAIT_CURSOR wait;
        read();
    }
    update_status();
    on_jtag_state_changed(STATE_CHANGED);
}

// Replaces the entries and selects the stored one. With a count of 0 the names may be null, as
// they aren't touched.
static void fill(QComboBox* combo, int count, const char* const* names, const QString& selected) {
    // Otherwise clear() and setCurrentIndex() would emit currentIndexChanged, and for the hardware
    // combo that would start look_for_devices() from within itself.
    const QSignalBlocker blocker(combo);
    combo->clear();
    for (int i = 0; i < count; ++i)
        combo->addItem(QString::fromUtf8(names[i]));
    // A name that isn't in the list gives -1, which selects nothing and shows the placeholder.
    // With "B" stored and "A" and "C" found, the user must choose; the first entry is not taken
    // instead.
    combo->setCurrentIndex(combo->findText(selected));
}

void KEPQ_JTAG_WIDGET::fill_hardware() {
    QString selected;
    get_jtag_chain_name(&selected);
    int count = 0;
    const char* const* names = nullptr;
    // After an error the count is 0, and the panel shows the same as with no hardware.
    kep_get_hardware(&count, &names);
    m_hardware_combo->setPlaceholderText(count > 0 ? tr("Select hardware") : tr("No hardware found"));
    fill(m_hardware_combo, count, names, selected);
    // Has to be called here, since fill() holds back the signal that would otherwise do it.
    fill_devices();
}

void KEPQ_JTAG_WIDGET::fill_devices() {
    QString selected;
    get_jtag_device_name(&selected);
    int count = 0;
    const char* const* names = nullptr;
    // Without hardware there is nothing to ask, and m_unreadable becomes false. An unknown name
    // would give an error, and the status would wrongly speak of a communication error.
    const bool has_hardware = m_hardware_combo->currentIndex() >= 0;
    m_unreadable =
        has_hardware && kep_get_device(get_choice(m_hardware_combo).c_str(), &count, &names) != KEP_SUCCESS;
    m_device_combo->setPlaceholderText(count > 0 ? tr("Select a device") : QString());
    fill(m_device_combo, count, names, selected);
}

void KEPQ_JTAG_WIDGET::choose_hardware() {
    QString stored;
    get_jtag_chain_name(&stored);
    // The signal also comes when the user picks the entry that is already selected; then nothing
    // is stored and nobody is told.
    if (m_hardware_combo->currentText() == stored) return;
    store_jtag_hardware(m_hardware_combo->currentText(), true);
    update_status();
    on_jtag_state_changed(STATE_CHANGED);
}

void KEPQ_JTAG_WIDGET::choose_device() {
    QString stored;
    get_jtag_device_name(&stored);
    // Compares with the stored name, not with the former selection: a stored device that was
    // missing may have been replaced by another pick, and only a real difference is stored.
    if (m_device_combo->currentText() == stored) return;
    store_jtag_device(m_device_combo->currentText(), true);
    update_status();
    on_jtag_state_changed(STATE_CHANGED);
}

void KEPQ_JTAG_WIDGET::choose_file() {
    MIVQ_FILE_DLG dialog(this);
    dialog.setWindowTitle(tr("Select Programming File"));
    dialog.setFileMode(QFileDialog::ExistingFile);
    dialog.setNameFilters(
        {mivq_create_filter(tr("Programming Files"), {FIO_FILE_TYPE_PROGRAMMING}), tr("All Files (*)")});
    if (!m_sof_edit->text().isEmpty()) dialog.selectFile(mivq_get_typed_path(m_sof_edit->text()));
    // On cancel the field and the stored name stay as they are.
    if (dialog.exec() != QDialog::Accepted || dialog.selectedFiles().isEmpty()) return;
    m_sof_edit->setText(dialog.selectedFiles().constFirst());
    // setText() doesn't emit editingFinished, so the name must be stored by hand.
    store_file();
}

// Puts the typed path into its proper form, in the field as well, and stores it. This runs each
// time the field loses the focus, and again after Return, so both the field and the store are
// touched only when something differs.
void KEPQ_JTAG_WIDGET::store_file() {
    const QString file = mivq_get_typed_path(m_sof_edit->text());
    if (file != m_sof_edit->text()) m_sof_edit->setText(file);
    QString stored;
    get_sof_file_name(&stored);
    if (file != stored) store_sof_file_name(file);
}

void KEPQ_JTAG_WIDGET::enable_program_button() {
    m_program_button->setEnabled(!m_running && m_device_combo->currentIndex() >= 0 &&
                                 !m_sof_edit->text().isEmpty());
}

// Locks the controls while something runs. The program button isn't in the list because it also
// depends on the device and the file: update_status() sets it, and reads m_running, which must be
// set before.
void KEPQ_JTAG_WIDGET::set_running(bool running) {
    m_running = running;
    // The type is written out, as a list of pointers to different widget classes has none in
    // common to deduce.
    for (QWidget* control : std::initializer_list<QWidget*>{m_hardware_combo, m_setup_button, m_device_combo,
                                                            m_scan_button, m_sof_edit, m_browse_button})
        control->setEnabled(!running);
    update_status();
}

// Takes the file from the store and not from the field, so store_file() must come first, as it
// does when the button is clicked. The library is called in this thread, and the panel stands
// still until it returns.
void KEPQ_JTAG_WIDGET::on_program() {
    QString file;
    get_sof_file_name(&file);
    show_message(&KEPQ_JTAG_WIDGET::create_programming_device_message, MIVQ_BRUSH_WAITING);
    m_status->repaint(); // the device may take a while
    on_jtag_state_changed(STATE_CHANGED | STATE_PROGRAMMING);
    const QString obstacle = find_obstacle();
    // Stands for "not tried": with an obstacle the library isn't called, and the value keeps the
    // code below from taking that for success.
    int error = KEP_BUSY;
    if (obstacle.isEmpty()) {
        const MIVQ_WAIT_CURSOR wait;
        error = kep_program_device(get_choice(m_hardware_combo).c_str(), get_choice(m_device_combo).c_str(),
                                   file.toStdString().c_str());
    }
    // The obstacle is tested before the error codes, since the code is then only the initial one.
    // KEP_FAILED is put down to the file, and codes without a branch of their own to the
    // communication.
    if (error == KEP_SUCCESS)
        update_status();
    else if (!obstacle.isEmpty())
        show_status(obstacle, MIVQ_BRUSH_ERROR);
    else if (error == KEP_NO_HARDWARE || error == KEP_NO_DEVICE)
        show_message(&KEPQ_JTAG_WIDGET::create_selected_device_not_found_message, MIVQ_BRUSH_ERROR);
    else if (error == KEP_FAILED)
        show_status(tr("Can't load %1").arg(QFileInfo(file).fileName()), MIVQ_BRUSH_ERROR);
    else
        show_message(&KEPQ_JTAG_WIDGET::create_communication_error_message, MIVQ_BRUSH_ERROR);
    // Takes the reason from the status field, so it must come after the message is shown. A file
    // top.sof that can't be loaded gives "The device was not programmed: Can't load top.sof."
    if (error != KEP_SUCCESS)
        MSG_FAILURES::add("The device was not programmed: " + m_status->text().toStdString() + '.');
    // Sent after a failure too, so it tells listeners that the attempt is over, not that it
    // worked.
    on_jtag_state_changed(STATE_CHANGED | STATE_PROGRAMMED);
}

// The message that the given member function creates belongs to this function, which deletes it. A
// null one empties the status.
void KEPQ_JTAG_WIDGET::show_message(MESSAGE create, int brush) {
    const std::unique_ptr<MSG_I> message((this->*create)());
    show_status(message ? QString::fromStdString(message->get_msg_text()) : QString(), brush);
}

void KEPQ_JTAG_WIDGET::show_status(const QString& text, int brush) {
    // Starts from the panel's palette and not the field's, so the colour of the previous status
    // doesn't linger.
    QPalette colors = palette();
    colors.setBrush(QPalette::Base, colors.window());
    if (brush != NO_BRUSH) {
        colors.setBrush(QPalette::Base, *MIVQ_BRUSH(brush).get_brush());
        // Set together with the background, because the theme's own text colour may be a light
        // one.
        colors.setColor(QPalette::Text, Qt::black);
    }
    m_status->setPalette(colors);
    m_status->setText(text);
    // The field may be too narrow for the text; the tooltip has all of it.
    m_status->setToolTip(mivq_get_plain_tip(text));
    // setText() leaves the cursor at the end, which would scroll a long text to its tail.
    m_status->setCursorPosition(0);
}

// The first case that fits wins, so a running capture hides a communication error, and that hides
// a ready device. With nothing selected, a stored device name means that the device is missing
// from the list. With none stored, two cables of which none is picked ask for a selection, while a
// picked cable without devices reports that none were detected.
void KEPQ_JTAG_WIDGET::update_status() {
    // Done here so that whatever changes the status also sets the button; both rest on the same
    // selection and on m_running.
    enable_program_button();
    QString device;
    get_jtag_device_name(&device);
    if (m_running)
        show_message(&KEPQ_JTAG_WIDGET::create_running_message, MIVQ_BRUSH_IN_PROGRESS);
    else if (m_unreadable)
        show_message(&KEPQ_JTAG_WIDGET::create_communication_error_message, MIVQ_BRUSH_ERROR);
    else if (m_device_combo->currentIndex() >= 0)
        show_message(&KEPQ_JTAG_WIDGET::create_ready_message, NO_BRUSH);
    else if (!device.isEmpty())
        show_message(&KEPQ_JTAG_WIDGET::create_selected_device_not_found_message, MIVQ_BRUSH_WAITING);
    else if (m_device_combo->count() > 0 ||
             (m_hardware_combo->count() > 0 && m_hardware_combo->currentIndex() < 0))
        show_message(&KEPQ_JTAG_WIDGET::create_no_device_selected_message, MIVQ_BRUSH_WAITING);
    else
        show_message(&KEPQ_JTAG_WIDGET::create_no_devices_detected_message, MIVQ_BRUSH_WAITING);
}
