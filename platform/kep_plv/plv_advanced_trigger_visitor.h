/*
 * Defines the double dispatch by which operations run over a tree of condition and flow-program
 * nodes without the node classes knowing them. The base interface has one pure overload for each
 * node class, and the overload is picked by the static type of the pointer passed in. A second,
 * still abstract class closes the overloads for flow programs, so that a visitor of conditions
 * implements the remaining ones alone. The node classes are only declared ahead, because pointers
 * to them are all that is needed here.
 */
#pragma once

class PLV_FLOW_CONTROL_RESOURCE_CONDITION;
class PLV_FLOW_CONTROL_RESOURCE_FLAG;
class PLV_FLOW_CONTROL_RESOURCE_COUNTER;
class PLV_FLOW_CONTROL_RESOURCE_LIST;
class PLV_FLOW_CONTROL_ACTION_STORE;
class PLV_FLOW_CONTROL_ACTION_TRANSITION;
class PLV_FLOW_CONTROL_ACTION_TRIGGER;
class PLV_FLOW_CONTROL_ACTION_FLAG;
class PLV_FLOW_CONTROL_ACTION_COUNTER;
class PLV_FLOW_CONTROL_ACTION_LIST;
class PLV_FLOW_CONTROL_BRANCH;
class PLV_FLOW_CONTROL_CONDITION;
class PLV_FLOW_CONTROL_STATE_BODY;
class PLV_FLOW_CONTROL_STATE_MACHINE;
class PLV_ADVANCED_TRIGGER_EVENT_COUNTER;
class PLV_ADVANCED_TRIGGER_IMBPM;
class PLV_ADVANCED_TRIGGER_MBPM;
class PLV_ADVANCED_TRIGGER_CONCATENATE;
class PLV_ADVANCED_TRIGGER_INPUT_VARIABLE;
class PLV_ADVANCED_TRIGGER_INPUT_CONSTANT;
class PLV_ADVANCED_TRIGGER_INPUT_WIRE;
class PLV_ADVANCED_TRIGGER_OUTPUT;
class PLV_ADVANCED_TRIGGER_SHIFT;
class PLV_ADVANCED_TRIGGER_COMPARE_VARIABLE;
class PLV_ADVANCED_TRIGGER_COMPARE_CONSTANT;
class PLV_ADVANCED_TRIGGER_BITWISE;
class PLV_ADVANCED_TRIGGER_UNARY;
class PLV_ADVANCED_TRIGGER_LOGICAL;

// One operation for each kind of node, reached through the node's accept(). A visitor calls accept() on the
// node's inputs itself.
class PLV_ADVANCED_TRIGGER_VISITOR {
public:
    // The result is an untyped pointer, so the visitor and whoever starts it must agree on the
    // real type and on who owns it; the compiler checks neither. Because the overloads are pure, a
    // new one added here keeps each concrete visitor from compiling until it handles that node.
    virtual void* visit(PLV_FLOW_CONTROL_RESOURCE_CONDITION* node) = 0;
    virtual void* visit(PLV_FLOW_CONTROL_RESOURCE_FLAG* node) = 0;
    virtual void* visit(PLV_FLOW_CONTROL_RESOURCE_COUNTER* node) = 0;
    virtual void* visit(PLV_FLOW_CONTROL_RESOURCE_LIST* node) = 0;
    virtual void* visit(PLV_FLOW_CONTROL_ACTION_STORE* node) = 0;
    virtual void* visit(PLV_FLOW_CONTROL_ACTION_TRANSITION* node) = 0;
    virtual void* visit(PLV_FLOW_CONTROL_ACTION_TRIGGER* node) = 0;
    virtual void* visit(PLV_FLOW_CONTROL_ACTION_FLAG* node) = 0;
    virtual void* visit(PLV_FLOW_CONTROL_ACTION_COUNTER* node) = 0;
    virtual void* visit(PLV_FLOW_CONTROL_ACTION_LIST* node) = 0;
    virtual void* visit(PLV_FLOW_CONTROL_BRANCH* node) = 0;
    virtual void* visit(PLV_FLOW_CONTROL_CONDITION* node) = 0;
    virtual void* visit(PLV_FLOW_CONTROL_STATE_BODY* node) = 0;
    virtual void* visit(PLV_FLOW_CONTROL_STATE_MACHINE* node) = 0;
    // From here on the overloads stay pure in PLV_CONDITION_VISITOR too, so its concrete
    // subclasses must supply them.
    virtual void* visit(PLV_ADVANCED_TRIGGER_EVENT_COUNTER* node) = 0;
    virtual void* visit(PLV_ADVANCED_TRIGGER_IMBPM* node) = 0;
    virtual void* visit(PLV_ADVANCED_TRIGGER_MBPM* node) = 0;
    virtual void* visit(PLV_ADVANCED_TRIGGER_CONCATENATE* node) = 0;
    virtual void* visit(PLV_ADVANCED_TRIGGER_INPUT_VARIABLE* node) = 0;
    virtual void* visit(PLV_ADVANCED_TRIGGER_INPUT_CONSTANT* node) = 0;
    virtual void* visit(PLV_ADVANCED_TRIGGER_INPUT_WIRE* node) = 0;
    virtual void* visit(PLV_ADVANCED_TRIGGER_OUTPUT* node) = 0;
    virtual void* visit(PLV_ADVANCED_TRIGGER_SHIFT* node) = 0;
    virtual void* visit(PLV_ADVANCED_TRIGGER_COMPARE_VARIABLE* node) = 0;
    virtual void* visit(PLV_ADVANCED_TRIGGER_COMPARE_CONSTANT* node) = 0;
    virtual void* visit(PLV_ADVANCED_TRIGGER_BITWISE* node) = 0;
    virtual void* visit(PLV_ADVANCED_TRIGGER_UNARY* node) = 0;
    virtual void* visit(PLV_ADVANCED_TRIGGER_LOGICAL* node) = 0;

protected:
    // Protected and not virtual: a visitor can't be deleted through a pointer to this interface,
    // only as its concrete type.
    ~PLV_ADVANCED_TRIGGER_VISITOR() = default;
};

// A visitor of conditions, in which the nodes of flow programs do not stand.
class PLV_CONDITION_VISITOR : public PLV_ADVANCED_TRIGGER_VISITOR {
protected:
    ~PLV_CONDITION_VISITOR() = default;
    // Must not return. The overloads below have a result type but no return statement, and running
    // off their end would be undefined behaviour.
    [[noreturn]] static void refuse();
    // The operations for conditions, too: whoever overrides them would hide those below otherwise.
    using PLV_ADVANCED_TRIGGER_VISITOR::visit;

private:
    // Final keeps subclasses from reopening these overloads. Private stops direct calls at compile
    // time, but access is checked on the static type, so a call through the base interface still
    // arrives here and ends in refuse().
    void* visit(PLV_FLOW_CONTROL_RESOURCE_CONDITION*) final { refuse(); }
    void* visit(PLV_FLOW_CONTROL_RESOURCE_FLAG*) final { refuse(); }
    void* visit(PLV_FLOW_CONTROL_RESOURCE_COUNTER*) final { refuse(); }
    void* visit(PLV_FLOW_CONTROL_RESOURCE_LIST*) final { refuse(); }
    void* visit(PLV_FLOW_CONTROL_ACTION_STORE*) final { refuse(); }
    void* visit(PLV_FLOW_CONTROL_ACTION_TRANSITION*) final { refuse(); }
    void* visit(PLV_FLOW_CONTROL_ACTION_TRIGGER*) final { refuse(); }
    void* visit(PLV_FLOW_CONTROL_ACTION_FLAG*) final { refuse(); }
    void* visit(PLV_FLOW_CONTROL_ACTION_COUNTER*) final { refuse(); }
    void* visit(PLV_FLOW_CONTROL_ACTION_LIST*) final { refuse(); }
    void* visit(PLV_FLOW_CONTROL_BRANCH*) final { refuse(); }
    void* visit(PLV_FLOW_CONTROL_CONDITION*) final { refuse(); }
    void* visit(PLV_FLOW_CONTROL_STATE_BODY*) final { refuse(); }
    void* visit(PLV_FLOW_CONTROL_STATE_MACHINE*) final { refuse(); }
};
