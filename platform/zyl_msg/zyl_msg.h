#pragma once

// Messages, questions, internal errors and debug traces. May be called from any thread.

#include "msg_base.h"
#include "msg_display.h"
#include "msg_error.h"
#include "msg_index.h"
#include "msg_location_schema.h"
#include "msg_post.h"
#include "msg_prompt.h"
#include "msg_report.h"
#include "msg_report_file.h"
