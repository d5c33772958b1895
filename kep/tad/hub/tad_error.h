#pragma once

struct MVR_DATA_INSTANCE_INFO;

// Tells the user of an error code of the hub library and gives the TAD_NODE_STATUS that it means.
unsigned tad_map_error(int code);

// Looks behind the device's hub for the node and stores its version in `info`. False when it is not there.
bool tad_infer_version(const char* hardware_name, const char* device_name, MVR_DATA_INSTANCE_INFO* info);
