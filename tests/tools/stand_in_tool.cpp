#include <hob_frame_info.h>
#include <hob_frame_wnd.h>
#include <QFile>
#include <QPlainTextEdit>

// A tool as the shell loads it by name: a window that edits a text. A file named "refused" cannot be opened.

namespace {

class STAND_IN_WND : public HOB_FRAME_WND {
public:
    STAND_IN_WND(HOB_FRAME_INFO* info, HOB_FW_STATE_ENUM state)
        : HOB_FRAME_WND(info, state)
        , m_text(new QPlainTextEdit) {
        setCentralWidget(m_text);
        connect(m_text, &QPlainTextEdit::textChanged, this, [this] {
            setWindowModified(true);
            emit modified();
        });
    }

    bool open_file(const QString& path) override {
        QFile file(path);
        if (path.contains("refused") || !file.open(QIODevice::ReadOnly)) return false;
        m_text->setPlainText(QString::fromUtf8(file.readAll()));
        return HOB_FRAME_WND::open_file(path);
    }

    bool save_file(const QString& path) override {
        QFile file(path);
        const QByteArray text = m_text->toPlainText().toUtf8();
        return file.open(QIODevice::WriteOnly) && file.write(text) == text.size() &&
               HOB_FRAME_WND::save_file(path);
    }

private:
    QPlainTextEdit* m_text;
};

} // namespace

// One library under the names of several tools.
#define STAND_IN_FOR(library)                                                                                \
    extern "C" HOB_FRAME_WND* library##_create_frame_wnd(HOB_FW_STATE_ENUM state, HOB_FRAME_INFO* info) {    \
        return new STAND_IN_WND(info, state);                                                                \
    }
STAND_IN_FOR(pov_tedq)  // text editor
STAND_IN_FOR(pov_rpeq)  // resource property editor
STAND_IN_FOR(hlz_hlzq)  // self help
STAND_IN_FOR(jiv_jivwq) // programmer
