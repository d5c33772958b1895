#pragma once

#include "dialog/breq_dialog.h"

#include <functional>
#include <kep_ogh.h>
#include <mvr_data_held_log.h>
#include <optional>

class BREQ_WAVEFORM_EXPORT_DATA;
class MIVQ_LINE_EDIT_BROWSE_BUTTON;
class QComboBox;
class QLineEdit;

// Asks for a file and its format, then writes the captured samples there and tells how it went.
class BREQ_EXPORT_DLG : public BREQ_DIALOG {
    Q_OBJECT

public:
    // Draws the waveforms into a .bmp or .jpg file. Null when the user gave up.
    using PICTURE_WRITER = std::function<std::optional<bool>(const QString& file)>;

    // The capture stays readable until the file is written. The session's name proposes one for the file.
    BREQ_EXPORT_DLG(QWidget* parent, MVR_DATA_LOG* log, const QString& session_name,
                    PICTURE_WRITER write_picture);

    // What the file shows; all data wires when there are none.
    void set_signals(std::vector<OGH_EXPORTED_SIGNAL> exported) { m_signals = std::move(exported); }
    // A period and its unit are those of breq_sample_time.h.
    void set_sample_period(double period, const QString& unit);
    double get_sample_period() const;
    QString get_period_unit() const;

    QString get_file_name() const; // ends in the format's extension
    bool has_period() const;       // not for pictures, nor for samples without times
    BREQ_WAVEFORM_EXPORT_DATA get_request() const; // for other formats

    std::unique_ptr<MSG_O> check() const override;

public slots:
    void accept() override;

private:
    void place_fields();
    bool is_picture() const;
    std::optional<bool> write_file() const;

    const MVR_DATA_HELD_LOG m_log;
    const PICTURE_WRITER m_write_picture;
    std::vector<OGH_EXPORTED_SIGNAL> m_signals;
    MIVQ_LINE_EDIT_BROWSE_BUTTON* m_file;
    QComboBox* m_format;
    QLineEdit* m_clock;
    QLineEdit* m_period;
    QComboBox* m_unit;
};
