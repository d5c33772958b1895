#pragma once

#include <cstdint>
#include <string>

// Names a kind of document and the tool window that shows it.
struct _GUID {
    std::uint32_t Data1;
    std::uint16_t Data2;
    std::uint16_t Data3;
    std::uint8_t Data4[8];

    bool operator==(const _GUID&) const = default;
};
using GUID = _GUID;
using CLSID = _GUID;

inline constexpr GUID FIO_CLSID_NULL = {};

// The text form of an id and back; false, with the id unchanged, for another text.
std::string fio_clsid_to_str(const GUID& clsid, int format = 0);
bool fio_str_to_clsid(const std::string& text, GUID* clsid);

constexpr GUID fio_document_clsid(std::uint32_t number) {
    return {number, 0x6E4B, 0x4D1A, {0xA7, 0x52, 0x3C, 0x90, 0x1F, 0xE8, 0x64, 0xB3}};
}

// Saved workspaces hold these values: a number, once given, stays.
inline constexpr GUID MIV_CLSID_PJM_PROJECT = fio_document_clsid(1);
inline constexpr GUID MIV_CLSID_BRE_DEFAULT_DOC = fio_document_clsid(2);
inline constexpr GUID MIV_CLSID_ACV_DEFAULT_DOC = fio_document_clsid(3);
inline constexpr GUID MIV_CLSID_ANALOG_WAVEFORM_VIEWER_DOC = fio_document_clsid(4);
inline constexpr GUID MIV_CLSID_ASSIGNMENT_EDITOR_DOC = fio_document_clsid(5);
inline constexpr GUID MIV_CLSID_BNL_DEFAULT_DOC = fio_document_clsid(6);
inline constexpr GUID MIV_CLSID_CHIP_PLANNER_DOC = fio_document_clsid(7);
inline constexpr GUID MIV_CLSID_DMR_DEFAULT_DOC = fio_document_clsid(8);
inline constexpr GUID MIV_CLSID_ECO_DEFAULT_DOC = fio_document_clsid(9);
inline constexpr GUID MIV_CLSID_ECUI_DEFAULT_DOC = fio_document_clsid(10);
inline constexpr GUID MIV_CLSID_EMIT_DEFAULT_DOC = fio_document_clsid(11);
inline constexpr GUID MIV_CLSID_ESLC_DEFAULT_DOC = fio_document_clsid(12);
inline constexpr GUID MIV_CLSID_FIDQ_DEFAULT_DOC = fio_document_clsid(13);
inline constexpr GUID MIV_CLSID_FITWQ_DEFAULT_DOC = fio_document_clsid(14);
inline constexpr GUID MIV_CLSID_FLOWG_DEFAULT_DOC = fio_document_clsid(15);
inline constexpr GUID MIV_CLSID_GED_BDF_DOC = fio_document_clsid(16);
inline constexpr GUID MIV_CLSID_GED_BSF_DOC = fio_document_clsid(17);
inline constexpr GUID MIV_CLSID_GED_GDF_DOC = fio_document_clsid(18);
inline constexpr GUID MIV_CLSID_GED_SYM_DOC = fio_document_clsid(19);
inline constexpr GUID MIV_CLSID_GPIM_DEFAULT_DOC = fio_document_clsid(20);
inline constexpr GUID MIV_CLSID_JIVTQ_DEFAULT_DOC = fio_document_clsid(21);
inline constexpr GUID MIV_CLSID_JIVW_CDF_DOC = fio_document_clsid(22);
inline constexpr GUID MIV_CLSID_NLV_STATE_MACHINE_VIEWER_DOC = fio_document_clsid(23);
inline constexpr GUID MIV_CLSID_NLV_TECHNOLOGY_MAP_VIEWER_POST_FIT_DOC = fio_document_clsid(24);
inline constexpr GUID MIV_CLSID_NLV_TECHNOLOGY_MAP_VIEWER_POST_MAP_DOC = fio_document_clsid(25);
inline constexpr GUID MIV_CLSID_NLV_VIEWER_DOC = fio_document_clsid(26);
inline constexpr GUID MIV_CLSID_PIN_PLANNER_DOC = fio_document_clsid(27);
inline constexpr GUID MIV_CLSID_PTWQ_DEFAULT_DOC = fio_document_clsid(28);
inline constexpr GUID MIV_CLSID_RED_DEFAULT_DOC = fio_document_clsid(29);
inline constexpr GUID MIV_CLSID_RESOURCE_PROPERTY_EDITOR_DOC = fio_document_clsid(30);
inline constexpr GUID MIV_CLSID_ROPQ_DEFAULT_DOC = fio_document_clsid(31);
inline constexpr GUID MIV_CLSID_RTL_VIEWER_DOC = fio_document_clsid(32);
inline constexpr GUID MIV_CLSID_SSCQ_DEFAULT_DOC = fio_document_clsid(33);
inline constexpr GUID MIV_CLSID_STATE_MACHINE_VIEWER_DOC = fio_document_clsid(34);
inline constexpr GUID MIV_CLSID_TAW_DEFAULT_DOC = fio_document_clsid(35);
inline constexpr GUID MIV_CLSID_TECHNOLOGY_MAP_VIEWER_POST_FIT_DOC = fio_document_clsid(36);
inline constexpr GUID MIV_CLSID_TECHNOLOGY_MAP_VIEWER_POST_MAP_DOC = fio_document_clsid(37);
inline constexpr GUID MIV_CLSID_TED_DEFAULT_DOC = fio_document_clsid(38);
inline constexpr GUID MIV_CLSID_TED_EDF_DOC = fio_document_clsid(39);
inline constexpr GUID MIV_CLSID_TED_TDF_DOC = fio_document_clsid(40);
inline constexpr GUID MIV_CLSID_TED_VERILOG_DOC = fio_document_clsid(41);
inline constexpr GUID MIV_CLSID_TED_VHD_DOC = fio_document_clsid(42);
inline constexpr GUID MIV_CLSID_WEDQ_DEFAULT_DOC = fio_document_clsid(43);
inline constexpr GUID MIV_CLSID_ZARQ_DEFAULT_DOC = fio_document_clsid(44);
inline constexpr GUID MIV_CLSID_ZEV_DEFAULT_DOC = fio_document_clsid(45);
inline constexpr GUID MIV_CLSID_CPFQ_DEFAULT_DOC = fio_document_clsid(46);
inline constexpr GUID MIV_CLSID_HELP_SHELL_DOC = fio_document_clsid(47);

// Tools that go by two names.
inline constexpr GUID MIV_CLSID_RUI_DEFAULT_DOC = MIV_CLSID_RTL_VIEWER_DOC;
inline constexpr GUID MIV_CLSID_RUI_TECH_POST_MAP_VIEWER_DOC = MIV_CLSID_TECHNOLOGY_MAP_VIEWER_POST_MAP_DOC;
inline constexpr GUID MIV_CLSID_RUI_TECH_POST_FIT_VIEWER_DOC = MIV_CLSID_TECHNOLOGY_MAP_VIEWER_POST_FIT_DOC;
inline constexpr GUID MIV_CLSID_RSM_DEFAULT_DOC = MIV_CLSID_STATE_MACHINE_VIEWER_DOC;
inline constexpr GUID MIV_CLSID_NUI_DEFAULT_DOC = MIV_CLSID_NLV_VIEWER_DOC;
inline constexpr GUID MIV_CLSID_NUI_TECH_POST_MAP_VIEWER_DOC =
    MIV_CLSID_NLV_TECHNOLOGY_MAP_VIEWER_POST_MAP_DOC;
inline constexpr GUID MIV_CLSID_NUI_TECH_POST_FIT_VIEWER_DOC =
    MIV_CLSID_NLV_TECHNOLOGY_MAP_VIEWER_POST_FIT_DOC;
inline constexpr GUID MIV_CLSID_NSM_DEFAULT_DOC = MIV_CLSID_NLV_STATE_MACHINE_VIEWER_DOC;
inline constexpr GUID MIV_CLSID_AWVQ_DEFAULT_DOC = MIV_CLSID_ANALOG_WAVEFORM_VIEWER_DOC;
