#pragma once

#include "fio_clsid.h"
#include <cstdint>
#include <string>
#include <vector>

// Three numberings: kinds of documents, single extensions, and flags of either.

enum FIO_FILE_TYPE : std::int32_t {
    FIO_FILE_TYPE_NONE = 0,
    FIO_FILE_TYPE_LINK = 1, // web or help page
    FIO_FILE_TYPE_TEXT = 2,
    FIO_FILE_TYPE_SETTINGS = 3, // of a revision
    FIO_FILE_TYPE_VHDL = 4,
    FIO_FILE_TYPE_VERILOG = 5,
    FIO_FILE_TYPE_SYSTEM_VERILOG = 6,
    FIO_FILE_TYPE_EDIF = 7,
    FIO_FILE_TYPE_TEXT_DESIGN = 8,
    FIO_FILE_TYPE_GRAPHIC_DESIGN = 9, // older block diagram
    FIO_FILE_TYPE_GRAPHIC_SYMBOL = 10,
    FIO_FILE_TYPE_TCL = 11,
    FIO_FILE_TYPE_DSP_MODEL = 12,
    FIO_FILE_TYPE_TIMING_CONSTRAINTS = 13,
    FIO_FILE_TYPE_REPORT = 14,
    FIO_FILE_TYPE_MESSAGES = 15,
    FIO_FILE_TYPE_NETLIST = 16,
    FIO_FILE_TYPE_SIMULATOR_SCRIPT = 17,
    FIO_FILE_TYPE_BLOCK_DIAGRAM = 18,
    FIO_FILE_TYPE_BLOCK_SYMBOL = 20,
    FIO_FILE_TYPE_MEMORY = 38,
    FIO_FILE_TYPE_HEX_MEMORY = 39,
    FIO_FILE_TYPE_PROGRAMMING = 40,
    FIO_FILE_TYPE_WAVEFORM = 41,
    FIO_FILE_TYPE_PROJECT = 63,
    FIO_FILE_TYPE_DEVICE_CHAIN = 68,
    FIO_FILE_TYPE_ANALYZER = 100, // logic analyzer session
    FIO_FILE_TYPE_ARCHIVE = 118,
    FIO_FILE_TYPE_STATE_MACHINE = 169,
    FIO_FILE_TYPE_NOT_RECENT = 179,  // of documents that are not entered in the recent files
    FIO_FILE_TYPE_PLAIN_FIRST = 201, // kinds of text that the suite only edits
    FIO_FILE_TYPE_PLAIN_LAST = 253,
};

enum FIO_EXTENSION_TYPE : std::int32_t {
    FIO_EXTENSION_TYPE_NONE = 0,
    FIO_EXTENSION_TYPE_TXT = 1,
    FIO_EXTENSION_TYPE_VHD = 2,
    FIO_EXTENSION_TYPE_VHDL = 3,
    FIO_EXTENSION_TYPE_V = 4,
    FIO_EXTENSION_TYPE_VERILOG = 5,
    FIO_EXTENSION_TYPE_SV = 6,
    FIO_EXTENSION_TYPE_EDF = 7,
    FIO_EXTENSION_TYPE_EDIF = 8,
    FIO_EXTENSION_TYPE_TDF = 9,
    FIO_EXTENSION_TYPE_GDF = 10,
    FIO_EXTENSION_TYPE_SYM = 11,
    FIO_EXTENSION_TYPE_SDC = 12,
    FIO_EXTENSION_TYPE_RPT = 13,
    FIO_EXTENSION_TYPE_NETLIST = 14,
    FIO_EXTENSION_TYPE_MDL = 15,
    FIO_EXTENSION_TYPE_BDF = 16,
    FIO_EXTENSION_TYPE_BSF = 17,
    FIO_EXTENSION_TYPE_MIF = 18,
    FIO_EXTENSION_TYPE_HEX = 19,
    FIO_EXTENSION_TYPE_SMF = 20,
    FIO_EXTENSION_TYPE_HTM = 21,
    FIO_EXTENSION_TYPE_HTML = 22,
    FIO_EXTENSION_TYPE_OLD_WAVEFORM = 25, // written as FIO_EXTENSION_TYPE_WAVEFORM
    FIO_EXTENSION_TYPE_WAVEFORM = 26,
    FIO_EXTENSION_TYPE_WDK = 50,
    FIO_EXTENSION_TYPE_TCL = 51,
    FIO_EXTENSION_TYPE_KPF = 71,
    FIO_EXTENSION_TYPE_KSF = 72,
    FIO_EXTENSION_TYPE_PIN = 73,
    FIO_EXTENSION_TYPE_DEVICE_CHAIN = 76,
    FIO_EXTENSION_TYPE_SOF = 77,
    FIO_EXTENSION_TYPE_POF = 78,
    FIO_EXTENSION_TYPE_PREVIOUS_MESSAGES = 121,
    FIO_EXTENSION_TYPE_KAR = 134,
    FIO_EXTENSION_TYPE_KARLOG = 135,
    FIO_EXTENSION_TYPE_SIMULATOR_SCRIPT = 192,
};

// Which kind of editor a file type opens in.
enum FIO_EDITOR_TYPE : std::int32_t {
    FIO_EDITOR_TYPE_ANY = -1,
    FIO_EDITOR_TYPE_NONE = 0,
    FIO_EDITOR_TYPE_SETTINGS = 2, // edited through the suite's dialogs
    FIO_EDITOR_TYPE_MEMORY = 4,
    FIO_EDITOR_TYPE_TEXT = 8,
    FIO_EDITOR_TYPE_GRAPHIC = 16,
    FIO_EDITOR_TYPE_ANALYZER = 32,
    FIO_EDITOR_TYPE_PROGRAMMING = 64,
};

// Groups of file types, each one filter of a file dialog.
enum FIO_FILE_TYPE_FLAG : std::int32_t {
    FIO_FILE_TYPE_FLAG_ALL = -1,
    FIO_FILE_TYPE_FLAG_SOURCE = 2,
    FIO_FILE_TYPE_FLAG_DESIGN = 4,
    FIO_FILE_TYPE_FLAG_REPORT = 16,
    FIO_FILE_TYPE_FLAG_MESSAGES = 32,
    FIO_FILE_TYPE_FLAG_SCRIPT = 64,
    FIO_FILE_TYPE_FLAG_ANALYZER = 0x200,
    FIO_FILE_TYPE_FLAG_SIMULATION = 0x400,
    FIO_FILE_TYPE_FLAG_CONSTRAINTS = 0x800,
    FIO_FILE_TYPE_FLAG_SETTINGS = 0x4000,
    FIO_FILE_TYPE_FLAG_DEVICE_CHAIN = 0x8000,
    FIO_FILE_TYPE_FLAG_MODEL = 0x20000,
};

enum FIO_EXTENSION_TYPE_FLAG : std::uint32_t {
    FIO_EXTENSION_TYPE_FLAG_DEFAULT = 2,
    FIO_EXTENSION_TYPE_FLAG_ARCHIVED = 4,
    FIO_EXTENSION_TYPE_FLAG_CORE_VARIATION = 8,
    FIO_EXTENSION_TYPE_FLAG_ALL = 0xFFFFFFFF,
};

// The kind of a document, 0 when unknown. A name is matched by its longest known extension, ignoring case.
FIO_FILE_TYPE fio_get_file_type(const std::string& path);
FIO_FILE_TYPE fio_get_file_type(const char* path);
FIO_FILE_TYPE fio_get_file_type(const GUID& clsid);
FIO_FILE_TYPE fio_get_file_type(FIO_EXTENSION_TYPE type);
// The class of its documents; null for a type that has no window.
GUID fio_get_clsid(FIO_FILE_TYPE type);

// 0 when unknown.
FIO_EXTENSION_TYPE fio_get_extension_type(const std::string& path);
FIO_EXTENSION_TYPE fio_get_default_extension_type(FIO_FILE_TYPE type);

// The extension with its dot; empty when unknown.
std::string fio_get_extension_string(FIO_EXTENSION_TYPE type);

// Extensions with any bit of the flag, in table order.
void fio_get_list_of_extensions_valid_for_trait(unsigned flag, std::vector<FIO_EXTENSION_TYPE>* types);

// The display name; empty when unknown.
std::string fio_get_file_type_name(FIO_FILE_TYPE type);

// Filter texts of a file dialog, "Name (*.a *.b)": of a file type; of a type flag (-1: all files).
std::string fio_get_file_type_filter(FIO_FILE_TYPE type, bool = true);
std::string fio_get_file_type_trait_string(int flag);

// A FIO_EDITOR_TYPE; 0 for an unknown type.
int fio_get_editor_type(FIO_FILE_TYPE type);

class FIO_FILE_TYPE_INFO {
public:
    static FIO_FILE_TYPE get_file_type(const std::string& path) { return fio_get_file_type(path); }
    static bool is_design_file(FIO_FILE_TYPE type);

    // Types of that editor type with any bit of the flag, in table order; -1 takes any.
    static std::vector<FIO_FILE_TYPE> get_file_type_list(int any, int editor_type, int flag);
};

class FIO_EXTENSION_TYPE_INFO {
public:
    static std::string get_extension_string(FIO_EXTENSION_TYPE type) {
        return fio_get_extension_string(type);
    }
    static std::vector<FIO_EXTENSION_TYPE> get_extension_type_list(FIO_FILE_TYPE type);
};
