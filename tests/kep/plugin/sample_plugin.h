#pragma once

#include <filesystem>
#include <zyl_gen.h>
#include <zyl_thr.h>

extern const char SAMPLE_PLUGIN_FILE[];

// Lets the editor find the sample plug-in as long as this lives.
class SAMPLE_PLUGIN {
public:
    SAMPLE_PLUGIN()
        : m_link(gen_get_module_path() + "libkep_bre_sample" + thr_drl_suffix()) {
        std::filesystem::remove(m_link); // a test that did not end may have left it
        std::filesystem::create_symlink(SAMPLE_PLUGIN_FILE, m_link);
    }
    ~SAMPLE_PLUGIN() { std::filesystem::remove(m_link); }
    SAMPLE_PLUGIN(const SAMPLE_PLUGIN&) = delete;
    SAMPLE_PLUGIN& operator=(const SAMPLE_PLUGIN&) = delete;

private:
    const std::filesystem::path m_link;
};
