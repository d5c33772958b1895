#include "hob_display.h"

#include "hob_model.h"

#include <mivq_msg_widget.h>
#include <zyl_cfg_ini.h>
#include <zyl_ztcl.h>

bool HOB_DISPLAY::m_on_standard_error = false;

HOB_DISPLAY::HOB_DISPLAY(bool processing) {
    const int key = processing ? MIVQ_MSG_WIDGET::PROCESSING_TAB : MIVQ_MSG_WIDGET::SYSTEM_TAB;
    m_models[key] = new HOB_MODEL(nullptr);
    MIVQ_MSG_WIDGET::set_tab_model(key, m_models[key]);
}

HOB_DISPLAY::~HOB_DISPLAY() {
    retire();
    for (const int key : m_models.keys())
        MIVQ_MSG_WIDGET::set_tab_model(key, nullptr);
    qDeleteAll(m_models);
    delete_msg_list(&m_msgs);
}

void HOB_DISPLAY::post_display(MSG_POST* msg, unsigned int flags) {
    auto copy = std::make_unique<MSG_POST>(*msg, true);
    if (!msg_is_main_thread()) {
        // The handle can be used once and stands for nothing else, so no script can pass an address.
        ztcl_post("msg_tcl_post_display_and_delete " + ztcl_ptr_to_string(copy.release()));
        return;
    }
    static const bool fast_debug = cfg_is_on("fast_debug_msg");
    if (fast_debug || m_on_standard_error) msg->fast_debug_output(0);
    if (fast_debug && msg->get_type() == MSG_POST_TYPE_DEBUG) return;
    MSG_POST* kept = copy.release();
    m_msgs.push_back(kept);
    hob_append_msg(&m_models, kept);
    MIVQ_MSG_DISPLAY::post_display(kept, flags);
}

void HOB_DISPLAY::clear_msg() {
    for (HOB_MODEL* model : std::as_const(m_models))
        model->clear_msg();
    delete_msg_list(&m_msgs);
    m_msgs.clear();
}

void HOB_DISPLAY::save_msg(const FIO_PATH& path) {
    if (m_msgs.empty() || path.fullpath().empty()) return;
    MSG_REPORT_FILE file;
    file.set_name(path.fullpath());
    file.reset();
    for (const MSG_POST* msg : m_msgs)
        file.write_message(*msg);
}

void HOB_DISPLAY::delete_msg_list(std::vector<MSG_POST*>* msgs) {
    if (!msgs) return;
    for (MSG_POST*& msg : *msgs) {
        delete msg;
        msg = nullptr;
    }
}

void hob_append_msg(QMap<int, HOB_MODEL*>* models, MSG_POST* msg) {
    if (!models) MSG_INTERNAL_ERROR("no models parameter", "HOB");
    if (!msg) MSG_INTERNAL_ERROR("no msg parameter", "HOB");
    for (const int key : {0, 1})
        if (HOB_MODEL* model = models->value(key)) model->append_msg(msg, true);
}
