#pragma once

class LOX_ACTION_PT_INSTANCE;
class LOX_INSTANCE_NAME;

// Numbers of names. They stay the same for as long as the design is not compiled again.
class LOX_NAME_MGR {
public:
    static unsigned get_iname_id(const LOX_INSTANCE_NAME* name);
    // The name in the design that was lent or opened last; null when it has none of that number.
    static LOX_INSTANCE_NAME* get_iname(unsigned id);
    // Makes the design the one that get_iname looks in.
    static void use_design(LOX_ACTION_PT_INSTANCE* design);
};
