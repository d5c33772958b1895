#pragma once

#include <string>
#include <vector>

using THR_PROCESS = void*;

// Starts a program, the first word, with the others as its arguments, and returns at once; no shell is
// involved. Null when it did not start; anything else needs no release. An empty directory means the current
// one.
THR_PROCESS thr_process_create(const std::vector<std::string>& words, const std::string& directory = "");

// Splits a command line that a user typed: blanks separate words, text in double quotes belongs to the word
// around it, \" and \\ within quotes stand for the one character, everything else stands for itself.
std::vector<std::string> thr_split_command(const std::string& line);

// Writes a path or name so that thr_split_command() gives it back as one unchanged word.
std::string thr_quote_word(const std::string& word);

// The words as one command line, from which thr_split_command() gets them back.
std::string thr_join_command(const std::vector<std::string>& words);
