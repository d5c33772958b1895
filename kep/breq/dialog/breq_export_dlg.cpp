/*
 * Collects a file name, a format and a clock period, then writes the captured samples through the
 * picture callback or through a request to the vector exporter. The row of FORMATS picked in the
 * combo box decides which of the two, and has_period() tells from it and from the log whether a
 * period counts. accept() keeps a fixed order: check, question about overwriting, closing, test
 * for data, writing, message. Questions and the picture writer may outlast the dialog, so it is
 * tested again before its members are used.
 */
#include "dialog/breq_export_dlg.h"

#include "controller/breq_messages.h"
#include "value/breq_sample_time.h"
#include "value/breq_waveform_export_data.h"
#include "widget/breq_controls.h"
#include "widget/breq_line_widget.h"

#include <mivq_line_edit_browse_button.h>
#include <mivq_wait_cursor.h>
#include <mvr_data_signal_set.h>
#include <QComboBox>
#include <QFileInfo>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QPointer>

namespace {

// One entry of the format combo box. An index there is also the index into FORMATS, so the box is
// filled in the order of the table.
struct FORMAT {
    const char* text;
    const char* extension;
    std::optional<OGH_DATA_LOG_EXPORTER_OUTPUT_FORMAT> format; // none for pictures
};
constexpr FORMAT FORMATS[] = {
    {"Comma Separated Values - (*.csv)", ".csv", OGH_DATA_LOG_COMMA_SEPARATED},
    {"Table File - (*.tbl)", ".tbl", OGH_DATA_LOG_TABLE},
    {"Value Change Dump - (*.vcd)", ".vcd", OGH_DATA_LOG_VALUE_CHANGE_DUMP},
    {"BMP Image File - (*.bmp)", ".bmp", {}},
    {"JPEG Image File - (*.jpg)", ".jpg", {}},
};

// In the order of breq_get_period_units().
constexpr BIG_TIME::TIME_UNIT UNITS[] = {BIG_TIME::S,  BIG_TIME::MS, BIG_TIME::US,
                                         BIG_TIME::NS, BIG_TIME::PS, BIG_TIME::MHZ};

} // namespace

BREQ_EXPORT_DLG::BREQ_EXPORT_DLG(QWidget* parent, MVR_DATA_LOG* log, const QString& session_name,
                                 PICTURE_WRITER write_picture)
    : BREQ_DIALOG(parent, "Export")
    , m_log(log)
    , m_write_picture(std::move(write_picture))
    , m_file(make<MIVQ_LINE_EDIT_BROWSE_BUTTON>("file"))
    , m_format(make<QComboBox>("format"))
    , m_clock(make<QLineEdit>("clock"))
    , m_period(make_number_field("clock_period"))
    , m_unit(make<QComboBox>("time_unit")) {
    place_fields();
    m_file->set_save_mode();
    m_file->set_name_filters({"Export Types(*.csv *.tbl *.vcd *.bmp *.jpg)", "All Files(*)"});
    const QFileInfo session(QString(session_name).remove('*')); // the mark of an untitled session
    // completeBaseName() drops just the last suffix, so top.v1.abc proposes top.v1. The extension
    // of the format is added later by get_file_name().
    m_file->set_text(session.absolutePath() + '/' + session.completeBaseName());
    for (const FORMAT& format : FORMATS)
        m_format->addItem(format.text);
    m_clock->setText(QString::fromUtf8(log->get_signal_set()->get_clock_name()));
    m_clock->setReadOnly(true);
    m_clock->setPalette(breq_make_palette(QPalette::Base));
    m_unit->addItems(breq_get_period_units());
    // Comes after the units were added, because setCurrentText() can only pick an entry that the
    // list already has.
    set_sample_period(1, "s");
    const auto enable_period = [this] {
        m_period->setEnabled(has_period());
        m_unit->setEnabled(has_period());
    };
    connect(m_format, &QComboBox::currentIndexChanged, this, enable_period);
    // The signal comes only when the index changes, so the first state is set here.
    enable_period();
}

void BREQ_EXPORT_DLG::place_fields() {
    auto* layout = new QGridLayout(this);
    layout->addWidget(new QLabel("Specify settings for exporting Wendrak II waveform data"), 0, 0, 1, 3);
    layout->addWidget(new BREQ_LINE_WIDGET, 1, 0, 1, 3);
    layout->addWidget(new QLabel("File name: "), 2, 0);
    layout->addWidget(m_file, 2, 1, 1, 2);
    layout->addWidget(new QLabel("Export format: "), 3, 0);
    layout->addWidget(m_format, 3, 1, 1, 2);
    layout->addWidget(new QLabel("Clock signal: "), 4, 0);
    layout->addWidget(m_clock, 4, 1, 1, 2);
    layout->addWidget(new QLabel("Clock period: "), 5, 0);
    layout->addWidget(m_period, 5, 1);
    layout->addWidget(m_unit, 5, 2);
    layout->addWidget(make_buttons(), 6, 1, 1, 2);
}

// --- what was entered ---

static constexpr int SHORTEST = 1, LONGEST = 10000; // periods, in the unit beside them

// In another unit where the period is too short or too long for its own.
void BREQ_EXPORT_DLG::set_sample_period(double period, const QString& unit) {
    // The given unit is tried first, so a period that fits keeps it. 20000 ns is above 10000,
    // 0.00002 s and 0.02 ms are below 1, so it is shown as 20 us. MHz is never offered as a
    // substitute, but stays when it was given.
    QStringList units = breq_get_period_units();
    units.removeOne("MHz");
    units.prepend(unit);
    const auto convert = [&](const QString& other) {
        return breq_round_near_whole(breq_convert_period(period, unit, other));
    };
    const auto fitting = std::ranges::find_if(
        units, [&](const QString& other) { return convert(other) >= SHORTEST && convert(other) <= LONGEST; });
    // When no unit fits, the period is shown in its own, and check() refuses it as long as a
    // period is needed.
    const QString& shown = fitting == units.end() ? unit : *fitting;
    m_period->setText(QString::number(convert(shown), 'g', 15));
    m_unit->setCurrentText(shown);
}

// Returns 0 for text that is no time and for numbers outside the limits, which check() takes as
// the sign of bad input. The limits apply to the number beside the unit: 0.5 with ms is refused,
// while 500 with us is taken.
double BREQ_EXPORT_DLG::get_sample_period() const {
    const std::optional<BREQ_TYPED_TIME> typed = breq_read_time(m_period->text(), get_period_unit());
    return typed && typed->time >= SHORTEST && typed->time <= LONGEST ? typed->time : 0;
}

QString BREQ_EXPORT_DLG::get_period_unit() const {
    return m_unit->currentText();
}

// A combo box without a choice has the index -1, which falls back to the first row.
static const FORMAT& get_format(const QComboBox* combo) {
    return FORMATS[std::max(combo->currentIndex(), 0)];
}

bool BREQ_EXPORT_DLG::is_picture() const {
    return !get_format(m_format).format;
}

bool BREQ_EXPORT_DLG::has_period() const {
    return !is_picture() && !m_log->has_storage_qualifier();
}

// Cuts the last part of the path where the chosen extension first occurs, then appends the
// extension. For .csv, out.csv comes back unchanged and out.tbl becomes out.tbl.csv: indexOf()
// gives -1 there, for which left() returns the whole path. Case counts in the comparison.
QString BREQ_EXPORT_DLG::get_file_name() const {
    const QString extension = get_format(m_format).extension;
    const QString path = m_file->text();
    // Folders may look as if they had an extension.
    const qsizetype end = path.indexOf(extension, path.lastIndexOf('/') + 1);
    return path.left(end) + extension;
}

BREQ_WAVEFORM_EXPORT_DATA BREQ_EXPORT_DLG::get_request() const {
    BREQ_WAVEFORM_EXPORT_DATA request;
    request.set_filename(get_file_name().toUtf8());
    // write_file() does not come here for pictures; the table format just gives other callers a
    // defined value.
    request.set_type(get_format(m_format).format.value_or(OGH_DATA_LOG_TABLE));
    // The interval is in picoseconds whatever unit was chosen, and the unit is passed on beside
    // it: 20 ns gives 20000 and NS.
    const double interval =
        has_period() ? breq_convert_period(get_sample_period(), get_period_unit(), "ps") : 0;
    request.set_clock_interval(breq_round_near_whole(interval));
    request.set_time_unit(UNITS[std::max(m_unit->currentIndex(), 0)]);
    request.set_signals(m_signals);
    return request;
}

std::unique_ptr<MSG_O> BREQ_EXPORT_DLG::check() const {
    if (has_period() && get_sample_period() == 0)
        return breq_msg_obreq_value_out_of_range(std::to_string(SHORTEST).c_str(),
                                                 std::to_string(LONGEST).c_str());
    // Looks at the text as typed, since get_file_name() would turn an empty name into a bare .csv.
    if (QFileInfo(m_file->text()).fileName().isEmpty()) return breq_msg_obreq_cannot_save("");
    return nullptr;
}

// --- the file ---

void BREQ_EXPORT_DLG::accept() {
    const QPointer dialog(this);
    // With bad input the question is skipped, and BREQ_DIALOG::accept() runs check() again to show
    // its message. The dialog is tested after the prompt, as it may be destroyed while the
    // question is open.
    if (!check() && QFileInfo::exists(get_file_name()) &&
        (breq_msg_ynbreq_overwrite_file(get_file_name().toUtf8())->prompt() != MSG_PROMPT::MSG_VALUE_YES ||
         !dialog))
        return;
    BREQ_DIALOG::accept();
    // The base accept() returns nothing, so only the result tells whether the dialog closed or
    // stayed open.
    if (result() != Accepted) return;
    if (!m_log->is_data_available(true)) {
        breq_msg_obreq_failed_export()->prompt();
        return;
    }
    const std::optional<bool> is_written = write_file(); // a picture may ask questions
    // Must come before get_file_name(), which reads the dialog's fields. Someone who gave up on a
    // picture gets no message.
    if (!dialog || !is_written) return;
    const std::string file = QFileInfo(get_file_name()).absoluteFilePath().toStdString();
    (*is_written ? breq_msg_obreq_successful_export(file.c_str())
                 : breq_msg_obreq_cannot_save(breq_name_unwritten(file).c_str()))
        ->prompt();
}

std::optional<bool> BREQ_EXPORT_DLG::write_file() const {
    if (is_picture()) return m_write_picture(get_file_name());
    // Stands behind the picture branch, so that no wait cursor is shown while the picture writer
    // asks its questions.
    const MIVQ_WAIT_CURSOR wait;
    return get_request().create_vector_database(m_log.get());
}
