/*
 * Checks the programming panel against a simulated chain, without a real cable. PANEL supplies the
 * names that the widget asks for and records what the widget stores and which state flags it
 * reports, while the JtagPanel fixture provides the chain and a design. The tests act on the
 * controls and then compare the status text, the stored names and the recorded states. The
 * configuration value for the chain is global to the process, so the fixture clears it again after
 * each test.
 */
#include <fstream>
#include <gtest/gtest.h>
#include <kep_dosk.h>
#include <kep_kepq.h>
#include <QAction>
#include <QApplication>
#include <QComboBox>
#include <QGridLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QTemporaryDir>
#include <QToolButton>
#include <zyl_cfg_ini.h>
#include <zyl_msg.h>

namespace {

// A panel that keeps its names itself, and what it was told.
class PANEL : public KEPQ_JTAG_WIDGET {
public:
    PANEL(const QString& chain, const QString& device, const QString& file)
        : KEPQ_JTAG_WIDGET(nullptr)
        , chain(chain)
        , device(device)
        , file(file) {
        // The action has to be in place before initialize. That call comes from this constructor
        // because it already uses the overrides: it reads the names and reports states, which a
        // base class constructor could not pass on to PANEL.
        visible.setCheckable(true);
        visible.setChecked(true);
        m_visible_action = &visible;
        initialize();
    }

    // The result is true when the name is empty. The design's name below is different: its getter
    // returns true in either case.
    bool get_jtag_chain_name(QString* name) override { return (*name = chain).isEmpty(); }
    bool get_jtag_device_name(QString* name) override { return (*name = device).isEmpty(); }
    bool get_sof_file_name(QString* name) override { return *name = file, true; }
    bool store_jtag_hardware(const QString& name, bool notify) override {
        return store(&chain, name, notify);
    }
    bool store_jtag_device(const QString& name, bool notify) override { return store(&device, name, notify); }
    // Has no notify argument, so each call counts in stored.
    bool store_sof_file_name(const QString& name) override { return store(&file, name, true); }
    void on_jtag_state_changed(int flags) override { states.append(flags); }
    MSG_I* create_ready_message() override { return make("ready"); }
    MSG_I* create_running_message() override { return make("running"); }
    MSG_I* create_looking_for_devices_message() override { return make("looking"); }
    MSG_I* create_programming_device_message() override { return make("programming"); }
    MSG_I* create_no_device_selected_message() override { return make("none selected"); }
    MSG_I* create_no_devices_detected_message() override { return make("none detected"); }
    MSG_I* create_selected_device_not_found_message() override { return make("not found"); }
    MSG_I* create_communication_error_message() override { return make("error"); }

    // The status line is recognised as the first read-only line edit among the children. Without
    // one the text is empty, which matches none of the expected texts.
    QString status() const {
        for (const auto* field : findChildren<QLineEdit*>())
            if (field->isReadOnly()) return field->text();
        return {};
    }
    // Finds a button by its exact tooltip, so a changed tooltip breaks the tests that use it. The
    // result is null if there is no match, and can_program relies on there being one.
    QToolButton* button(const char* tip) const {
        for (auto* button : findChildren<QToolButton*>())
            if (button->toolTip() == tip) return button;
        return nullptr;
    }
    bool can_program() const { return button("Program Device")->isEnabled(); }

    using KEPQ_JTAG_WIDGET::m_device_combo;
    using KEPQ_JTAG_WIDGET::m_hardware_combo;
    using KEPQ_JTAG_WIDGET::m_setup_button;
    using KEPQ_JTAG_WIDGET::m_sof_edit;
    QAction visible;
    QString chain, device, file;
    // Number of stores that came with notify set; the others change the name but are not counted.
    int stored = 0;
    // State flags in the order of the reports, including those made during construction. Tests
    // clear the list before the action they want to look at.
    QList<int> states;

private:
    bool store(QString* target, const QString& name, bool notify) {
        *target = name;
        // The bool adds 0 or 1.
        stored += notify;
        return !name.isEmpty();
    }
    static MSG_I* make(const char* text) {
        auto* message = new MSG_I;
        // Only the part before the slash shows up in the status line, so the tests compare with
        // "ready" and not with "ready/ID".
        message->fill_args((std::string(text) + "/ID").c_str());
        return message;
    }
};

// Two cables: one with two devices, one without.
class JtagPanel : public testing::Test {
protected:
    JtagPanel() {
        set_chain(
            "[hardware]\nname = Bench\n[device]\nname = @1\n[device]\nname = @2\n[hardware]\nname = Bare\n");
        // Two nodes, so that a programmed device can be told from one of the chain, which has
        // none.
        write("design.sof", "[node]\ninstance = 1\n[node]\ninstance = 2\n");
    }
    ~JtagPanel() override {
        // Runs before m_directory removes its contents, so the configuration does not keep the
        // path of a deleted chain.
        cfg_set_value("dosk_chain_file", "");
        kep_refresh_hardware();
    }

    void write(const char* name, const char* text) { std::ofstream(path(name).toStdString()) << text; }
    void set_chain(const char* text) {
        write("chain.txt", text);
        cfg_set_value("dosk_chain_file", path("chain.txt").toStdString().c_str());
        kep_refresh_hardware();
    }
    QString path(const char* name) const { return m_directory.filePath(name); }
    // Chooses the next entry as a user does.
    static void press_down(QWidget* combo) {
        // A key press counts as the user's choice and gets stored, whereas setCurrentIndex changes
        // the entry without a store. The event is sent directly, so its effects are complete on
        // return.
        QKeyEvent press(QEvent::KeyPress, Qt::Key_Down, Qt::NoModifier);
        QApplication::sendEvent(combo, &press);
    }

private:
    QTemporaryDir m_directory;
};

constexpr int CHANGED = KEPQ_JTAG_WIDGET::STATE_CHANGED;
constexpr int READING = CHANGED | KEPQ_JTAG_WIDGET::STATE_READING;

} // namespace

TEST_F(JtagPanel, ShowsTheStoredNamesAndWhatIsWrong) {
    // Each row gives the stored names and then what the panel should show for them. A name that
    // the chain lacks leaves its box empty: "Bench" with "@3" shows the cable but no device, and
    // "Gone" shows neither, although "@1" exists on another cable.
    const struct {
        const char *chain, *device, *shown_hardware, *shown_device, *status;
    } cases[] = {
        {"", "", "", "", "none selected"},         {"Bench", "", "Bench", "", "none selected"},
        {"Bench", "@2", "Bench", "@2", "ready"},   {"Bench", "@3", "Bench", "", "not found"},
        {"Bare", "", "Bare", "", "none detected"}, {"Gone", "@1", "", "", "not found"},
    };
    for (const auto& test : cases) {
        PANEL panel(test.chain, test.device, path("design.sof"));
        EXPECT_EQ(panel.m_hardware_combo->currentText(), test.shown_hardware) << test.chain;
        EXPECT_EQ(panel.m_device_combo->currentText(), test.shown_device) << test.device;
        EXPECT_EQ(panel.status(), test.status) << test.chain << test.device;
        EXPECT_EQ(panel.can_program(), QString(test.status) == "ready");
        // Building a panel reports one reading phase and its end, and stores nothing, even if a
        // stored name was not found.
        EXPECT_EQ(panel.states, QList<int>({READING, CHANGED}));
        EXPECT_EQ(panel.stored, 0);
    }
    // With no hardware at all the status differs from the first row, where cables exist but none
    // is selected.
    set_chain("");
    EXPECT_EQ(PANEL("", "", "").status(), "none detected");
}

TEST_F(JtagPanel, StoresOnlyWhatTheUserChooses) {
    PANEL panel("Gone", "@1", "");
    panel.m_hardware_combo->setCurrentIndex(0); // as another session's panel does
    EXPECT_EQ(panel.m_device_combo->currentText(), "@1");
    EXPECT_EQ(panel.status(), "ready");
    EXPECT_EQ(panel.stored, 0);
    EXPECT_EQ(panel.chain, "Gone");

    panel.states.clear();
    press_down(panel.m_device_combo);
    EXPECT_EQ(panel.device, "@2");
    EXPECT_EQ(panel.stored, 1);
    EXPECT_EQ(panel.states, QList<int>({CHANGED}));
    // Moves from "Bench" to "Bare", which has no devices. As "@2" is still the stored device, the
    // status is "not found" and not "none detected".
    press_down(panel.m_hardware_combo);
    EXPECT_EQ(panel.chain, "Bare");
    EXPECT_EQ(panel.device, "@2"); // until another one is chosen
    EXPECT_EQ(panel.status(), "not found");
    EXPECT_EQ(panel.stored, 2);

    panel.m_sof_edit->setText("~/typed.sof");
    emit panel.m_sof_edit->editingFinished();
    emit panel.m_sof_edit->editingFinished(); // comes again when the field loses the focus
    EXPECT_EQ(panel.file, QDir::homePath() + "/typed.sof");
    // The second editingFinished brought the same text and stored nothing, so the count grows by
    // one only.
    EXPECT_EQ(panel.stored, 3);

    // New hardware is found on request.
    set_chain("[hardware]\nname = New\n[hardware]\nname = Bare\n[device]\nname = @2\n");
    // "Bare" now has an "@2", so both stored names are found again and the panel becomes ready
    // without another store.
    panel.m_setup_button->click();
    EXPECT_EQ(panel.m_hardware_combo->currentText(), "Bare");
    EXPECT_EQ(panel.status(), "ready");
    EXPECT_EQ(panel.stored, 3);
}

TEST_F(JtagPanel, ProgramsTheDeviceAndAlwaysTellsTheEnd) {
    const QList<int> expected = {CHANGED | KEPQ_JTAG_WIDGET::STATE_PROGRAMMING,
                                 CHANGED | KEPQ_JTAG_WIDGET::STATE_PROGRAMMED};
    PANEL panel("Bench", "@2", "");
    EXPECT_FALSE(panel.can_program());
    // Only the text is set, without editingFinished, so the click has to work with a name that was
    // not yet confirmed.
    panel.m_sof_edit->setText(path("design.sof")); // still has the focus when the button is pressed
    panel.states.clear();
    panel.button("Program Device")->click();
    EXPECT_EQ(panel.states, expected);
    EXPECT_EQ(panel.status(), "ready");
    int hub = -1;
    unsigned char nodes = 0;
    // Opens the device apart from the panel: the two nodes can only come from the design, as the
    // chain defines "@2" without any.
    ASSERT_EQ(kep_hub_open("Bench", "@2", &hub), 0);
    kep_hub_get_number_of_nodes(hub, &nodes);
    kep_hub_close(hub);
    EXPECT_EQ(nodes, 2);

    // Changes the stored name behind the panel's back; the status then names this one, so
    // on_program asks for the name again instead of using the edit field.
    panel.file = path("missing.sof");
    panel.states.clear();
    panel.on_program();
    // A failed load reports the same two states as a successful one, so whoever waits for the end
    // gets it; only the status tells them apart.
    EXPECT_EQ(panel.states, expected);
    EXPECT_EQ(panel.status(), "Can't load missing.sof");
    panel.m_sof_edit->setText(path("other.sof"));
    // Editing the name takes the load error away again.
    EXPECT_EQ(panel.status(), "ready");
    panel.m_device_combo->setCurrentIndex(-1);
    panel.states.clear();
    // Called directly, so it runs without a chosen device, and the end is still reported.
    panel.on_program();
    EXPECT_EQ(panel.states, expected);
    EXPECT_EQ(panel.status(), "not found");
}

TEST_F(JtagPanel, LeavesTheDeviceToARunningAcquisition) {
    PANEL panel("Bench", "@1", path("design.sof"));
    const QList<QWidget*> controls = {panel.m_hardware_combo, panel.m_device_combo, panel.m_sof_edit,
                                      panel.m_setup_button, panel.button("Program Device")};
    for (const bool running : {true, false}) {
        panel.set_running(running);
        // Must not bring the button back while an acquisition runs, though device and design would
        // allow it.
        panel.enable_program_button();
        EXPECT_EQ(panel.status(), running ? "running" : "ready");
        for (const QWidget* control : controls)
            EXPECT_EQ(control->isEnabled(), !running);
    }
}

TEST_F(JtagPanel, CanBeClosedAndHasRoomForMore) {
    PANEL panel("", "", "");
    panel.button("Close")->click();
    EXPECT_FALSE(panel.visible.isChecked());
    EXPECT_TRUE(panel.isHidden());
    panel.visible.setChecked(true);
    EXPECT_FALSE(panel.isHidden());

    // Derived panels take these out and put them elsewhere.
    const auto* layout = qobject_cast<QVBoxLayout*>(panel.layout());
    // These are assertions because the lines after them dereference what was found.
    ASSERT_TRUE(layout);
    ASSERT_EQ(layout->count(), 4);
    const auto* grid = qobject_cast<QGridLayout*>(layout->itemAt(2)->layout());
    ASSERT_TRUE(grid && layout->itemAt(3)->spacerItem());
    EXPECT_TRUE(qobject_cast<QLabel*>(grid->itemAtPosition(2, 0)->widget()));
    EXPECT_EQ(grid->itemAtPosition(2, 1)->widget(), panel.m_sof_edit);
    EXPECT_TRUE(qobject_cast<QHBoxLayout*>(grid->itemAtPosition(2, 2)->layout()));
}
