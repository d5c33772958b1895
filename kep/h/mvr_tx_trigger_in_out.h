#pragma once

#include "mvr_data_global_enum.h"

// Editor of an instance's trigger input; the trigger editor owns it.
// Getters give an empty text for what is not set.
class MVR_TX_TRIGGER_IN_INTERFACE {
public:
    virtual ~MVR_TX_TRIGGER_IN_INTERFACE() = default;

    virtual bool is_enabled() = 0;
    virtual bool set_enabled(bool on) = 0;
    virtual MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE get_source_selected() = 0;
    virtual const char* get_pin_name() = 0;
    virtual const char* get_node_name() = 0;
    virtual bool is_node_post_fitting() = 0;
    virtual bool is_node_valid() = 0;
    virtual const char* get_instance_name() = 0; // the instance whose trigger output drives this input
    virtual void set_source_selected(MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE type) = 0;
    virtual void set_pin_name(const char* name) = 0;
    virtual void set_node_name(const char* name) = 0;
    virtual void set_node_post_fitting(bool on) = 0;
    virtual void set_node_valid(bool on) = 0;
    virtual void set_instance_name(const char* name) = 0; // only while the source is an instance
    virtual MVR_DATA_TRIGGER_CONDITION get_condition() = 0;
    virtual void set_condition(MVR_DATA_TRIGGER_CONDITION condition) = 0;
};

// Editor of an instance's trigger output, which may have several targets at once.
class MVR_TX_TRIGGER_OUT_INTERFACE {
public:
    virtual ~MVR_TX_TRIGGER_OUT_INTERFACE() = default;

    virtual bool is_enabled() = 0;
    virtual bool set_enabled(bool on) = 0;
    virtual bool is_source_selected(MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE type) = 0;
    virtual const char* get_pin_name() = 0;
    virtual const char* get_instance_name() = 0; // for display: one name, or a text that stands for several
    virtual const char* get_instance_tooltip() = 0; // all names, one on each line; valid until the next call
    virtual int get_ruv_event_index() = 0;
    virtual void set_source_selected(MVR_DATA_TRIGGER_IN_OUT_SOURCE_TYPE type, bool selected) = 0;
    virtual void set_pin_name(const char* name) = 0;
    virtual void
    set_instance_name(const char* names) = 0; // comma-separated; only while the target is an instance
    virtual void set_ruv_event_index(int index) = 0;
    virtual MVR_DATA_TRIGGER_CONDITION get_condition() = 0;
    virtual void set_condition(MVR_DATA_TRIGGER_CONDITION condition) = 0;
};
