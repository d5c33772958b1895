#pragma once

#include <istream>
#include <ostream>
#include <string>
#include <vector>

// The file layouts. The readers give false for malformed text.

bool mio_read_hex(std::istream& file, std::vector<std::string>* words, unsigned word_size);
bool mio_read_mif(std::istream& file, std::vector<std::string>* words, unsigned* word_size, int* data_radix);

// The writers take binary words, most significant bit first.
void mio_write_hex(std::ostream& file, const std::vector<std::string>& words);
void mio_write_mif(std::ostream& file, const std::vector<std::string>& words, unsigned word_size,
                   int address_radix);
void mio_write_vcd(std::ostream& file, const std::vector<std::string>& words, unsigned word_size);
