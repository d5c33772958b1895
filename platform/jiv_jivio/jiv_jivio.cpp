#include <cstdio>
#include <jiv_jivio.h>
#include <kep_dosk_image.h>

// Empty for a node that no session can ask for.
static std::string get_key(const KEP_IMAGE_SECTION& node) {
    const auto info = node.get_node_info();
    const auto checksum = node.get_hexadecimal("checksum");
    if (node.get_kind() != "analyzer" || !info || !checksum) return "";
    const unsigned word = info->instance_id | unsigned{info->manufacturer_id} << 8 |
                          unsigned{info->node_id} << 19 | unsigned{info->version} << 27;
    char key[18];
    std::snprintf(key, sizeof(key), "%08X,%08X", word, *checksum);
    return key;
}

int jivio_export_kep_data(const char* path, int* count, const char** text) {
    static std::string keys;
    keys.clear();
    *count = 0;
    const auto image = KEP_IMAGE::read(path ? path : "");
    if (image) {
        for (const KEP_IMAGE_SECTION& node : image->get_nodes()) {
            const std::string key = get_key(node);
            if (key.empty()) continue;
            keys += (*count > 0 ? " " : "") + key;
            ++*count;
        }
    }
    *text = keys.c_str();
    return image ? 0 : 1;
}
