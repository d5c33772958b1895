#include "tcl_words.h"
#include <tcl.h>

std::string merge_tcl_words(const std::vector<std::string>& words) {
    std::vector<const char*> pointers;
    for (const std::string& word : words)
        pointers.push_back(word.c_str());
    char* merged = Tcl_Merge(static_cast<int>(pointers.size()), pointers.data());
    const std::string text = merged;
    Tcl_Free(merged);
    return text;
}

bool split_tcl_words(const char* list, std::vector<std::string>* words) {
    int count = 0;
    const char** elements = nullptr;
    if (Tcl_SplitList(nullptr, list, &count, &elements) != TCL_OK) return false;
    words->assign(elements, elements + count);
    Tcl_Free(reinterpret_cast<char*>(elements));
    return true;
}
