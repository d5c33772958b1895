/*
 * Gives a test a simulated chain made from text, and helpers that move bits through its nodes.
 * set_chain writes the text, names it in the configuration and refreshes the hardware; after that,
 * open opens the hub once and a node per call, and shift and scan work on that node. In bit
 * strings the lowest bit of a number stands at index 0.
 */
#pragma once

#include <gtest/gtest.h>
#include <kep_dosk.h>
#include <unistd.h>
#include <zyl_cfg_ini.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

// A chain of one hardware, "Bench : SIM0", and one device, "@1: ZK40", with the nodes that a test asks for.
class ChainTest : public testing::Test {
protected:
    ChainTest()
        : directory(std::filesystem::temp_directory_path() / ("dosk_" + std::to_string(::getpid()))) {
        std::filesystem::create_directories(directory);
    }
    // Nodes are closed before their hub, and the configuration lets go of the chain text before
    // the directory is removed.
    ~ChainTest() override {
        for (int node : nodes)
            kep_node_close(node);
        if (hub >= 0) kep_hub_close(hub);
        cfg_set_value("dosk_chain_file", "");
        kep_refresh_hardware();
        std::filesystem::remove_all(directory);
    }

    std::string write(const std::string& name, const std::string& text) {
        // The temporary stream closes at the end of this statement, so the text is complete before
        // a refresh reads it.
        std::ofstream(directory / name) << text;
        return directory / name;
    }

    void close() {
        for (int node : nodes)
            kep_node_close(node);
        nodes.clear();
        if (hub >= 0) kep_hub_close(hub);
        hub = -1;
    }

    void set_chain(const std::string& sections) {
        // Handles into the previous chain are closed before the refresh replaces it.
        close();
        std::string head = "[hardware]\nname = Bench : SIM0\n[device]\nname = @1: ZK40\n";
        cfg_set_value("dosk_chain_file", write("chain.txt", head + sections).c_str());
        kep_refresh_hardware();
    }

    // Opens the node at an index; the test closes it.
    int open(unsigned char index = 0) {
        int node = -1;
        EXPECT_TRUE(hub >= 0 || kep_hub_open("Bench : SIM0", "@1: ZK40", &hub) == 0);
        EXPECT_EQ(kep_node_open(hub, index, &node), 0);
        nodes.push_back(node);
        return node;
    }

    static unsigned shift(int node, unsigned instruction) {
        unsigned captured = 0xDEAD;
        EXPECT_EQ(kep_node_access_ir(node, instruction, &captured, 0), 0);
        return captured;
    }

    // Data scans as texts of '0' and '1', the first bit first.
    static std::string scan(int node, size_t count, const std::string& in = "") {
        // One buffer serves both directions, and its spare byte keeps it non-empty for a count of
        // 0. Character i becomes bit i % 8 of byte i / 8, so "1011" is sent as 0x0D.
        std::vector<unsigned char> bytes((count + 7) / 8 + 1);
        for (size_t i = 0; i < in.size(); ++i)
            bytes[i / 8] |= (in[i] == '1') << i % 8;
        EXPECT_EQ(kep_node_access_dr(node, static_cast<unsigned>(count), bytes.data(), bytes.data(), 0), 0);
        std::string out(count, '0');
        for (size_t i = 0; i < count; ++i)
            out[i] += bytes[i / 8] >> i % 8 & 1;
        return out;
    }

    static unsigned get_number(const std::string& bits, size_t start, size_t count) {
        unsigned number = 0;
        for (size_t i = 0; i < count; ++i)
            number |= static_cast<unsigned>(bits.at(start + i) == '1') << i;
        return number;
    }

    // The inverse of get_number: 18 in five bits is "01001".
    static std::string get_bits(unsigned number, unsigned count) {
        std::string bits;
        for (unsigned i = 0; i < count; ++i)
            bits += number >> i & 1 ? '1' : '0';
        return bits;
    }

    std::filesystem::path directory;
    int hub = -1;
    std::vector<int> nodes;
};
