#pragma once

#include "mivq_action_enum.h"

#include <QIcon>

// The icon an action carries from the start; null for most.
QIcon mivq_get_action_icon(MIVQ_ACTION_ENUM id);
