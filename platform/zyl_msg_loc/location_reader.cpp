/*
 * Builds a location from Tcl words: the source file comes second, and each word after it is a list
 * that describes one object. read_object() splits such a list and picks a reader by its keyword;
 * the reader checks the number of words before NUMBERS walks through them. An object that comes
 * back null ends the reading with an error, and the schema built so far is freed.
 */
#include "location_keywords.h"
#include <charconv>
#include <memory>
#include <zyl_msg_loc.h>
#include <zyl_ztcl.h>

namespace {

using WORDS = std::vector<std::string>;

// Reads whole numbers from words of an object one after the other; `ok` turns false at the first bad one.
struct NUMBERS {
    const WORDS& words;
    std::size_t next;
    bool ok = true;

    template <class NUMBER = int> NUMBER read() {
        // Has no bounds check; the callers compare the word count first.
        const std::string& word = words[next++];
        NUMBER number = 0;
        const auto result = std::from_chars(word.data(), word.data() + word.size(), number);
        // The whole word has to be the number: "12" passes, but "12x" stops at the x, and an empty
        // word or a "-1" read as unsigned fails.
        ok = ok && result.ec == std::errc() && result.ptr == word.data() + word.size();
        return number;
    }
};

std::unique_ptr<MSG_GEN_LOC_OBJ> read_node(const WORDS& words) {
    if (words.size() != 3) return nullptr;
    NUMBERS numbers{words, 2};
    auto node = std::make_unique<MSG_GEN_LOC_NODE>();
    node->set_iname_id(numbers.read<unsigned>());
    return numbers.ok ? std::move(node) : nullptr;
}

std::unique_ptr<MSG_GEN_LOC_OBJ> read_text(const WORDS& words) {
    if (words.size() != 5) return nullptr;
    NUMBERS numbers{words, 2};
    auto text = std::make_unique<MSG_GEN_LOC_TEXT_LOCATION>();
    text->set_line(numbers.read());
    text->set_column(numbers.read());
    // Any number but 0 counts as true, and get_words() writes it back as 1.
    text->set_halt(numbers.read() != 0);
    return numbers.ok ? std::move(text) : nullptr;
}

std::unique_ptr<MSG_GEN_LOC_OBJ> read_block(const WORDS& words) {
    // Keyword, label, four edges and the instance name, which is words[6].
    if (words.size() != 7) return nullptr;
    NUMBERS numbers{words, 2};
    auto block = std::make_unique<MSG_GEN_LOC_DIAGRAM_BLOCK>();
    block->set_left(numbers.read());
    block->set_top(numbers.read());
    block->set_right(numbers.read());
    block->set_bottom(numbers.read());
    block->set_instance_name(words[6]);
    return numbers.ok ? std::move(block) : nullptr;
}

std::unique_ptr<MSG_GEN_LOC_OBJ> read_object(const char* text) {
    WORDS words;
    // An empty list has no words[0] to compare.
    if (ztcl_split_list(nullptr, text, &words) != TCL_OK || words.size() < 2) return nullptr;
    std::unique_ptr<MSG_GEN_LOC_OBJ> object;
    if (words[0] == NODE_KEYWORD) object = read_node(words);
    if (words[0] == TEXT_KEYWORD) object = read_text(words);
    if (words[0] == BLOCK_KEYWORD) object = read_block(words);
    if (object) object->set_label(words[1]);
    // Still null for an unknown keyword or when the reader refused the words.
    return object;
}

} // namespace

int MSG_LOCATION_SCHEMA::from_tcl_string(void*, Tcl_Interp* interp, int count, const char* words[]) {
    if (count < 2) {
        ztcl_error_msg(interp, "A location needs at least its source file.");
        return TCL_ERROR;
    }
    auto schema = std::make_unique<MSG_GEN_LOCATION_SCHEMA>(words[1]);
    for (int i = 2; i < count; ++i) {
        std::unique_ptr<MSG_GEN_LOC_OBJ> object = read_object(words[i]);
        if (!object) {
            ztcl_error_msg(interp, "Illegal object in a location: %s", words[i]);
            return TCL_ERROR;
        }
        schema->add_object(object.release());
    }
    // Whoever reads the handle gets the object.
    const std::string handle = ztcl_ptr_to_string<MSG_LOCATION_SCHEMA>(schema.release());
    ztcl_tcl_output(interp, handle.c_str(), false);
    return TCL_OK;
}
