#pragma once

#include <memory>
#include <string>
#include <vector>

// A condition of an `if`, as it was written. Branches share it.
struct PLV_FLOW_TERM {
    enum KIND { ALL, ANY, NOT, LEVEL, FLAG, COMPARE };

    KIND kind;
    // Operands of ALL, ANY and NOT.
    std::vector<std::shared_ptr<const PLV_FLOW_TERM>> operands;
    // Name of the level, flag or counter.
    std::string name;
    int comparison = 0;
    unsigned long long value = 0;
};

struct PLV_FLOW_ACTION {
    enum KIND { GOTO, TRIGGER, SEGMENT_TRIGGER, STORE, COUNTER, FLAG };

    KIND kind;
    // Number of the state, counter or flag.
    int target = 0;
    // Post-fill count (-1: none), start or stop, counter operation, set or reset.
    int argument = 0;
};

// Taken when all its conditions hold and no earlier branch applies.
struct PLV_FLOW_BRANCH {
    std::vector<std::shared_ptr<const PLV_FLOW_TERM>> conditions;
    std::vector<PLV_FLOW_ACTION> actions;
    bool has_goto = false;
};

struct PLV_FLOW_STATE {
    std::string name;
    std::vector<PLV_FLOW_BRANCH> branches;
};
