#pragma once

#include <cstddef>
#include <memory>
#include <ostream>

// Writes a plain or a compressed file. A failure shows in the stream's state, one of the last bytes after
// close().
class NEBL_ZOFSTREAM : public std::ostream {
public:
    explicit NEBL_ZOFSTREAM(std::nullptr_t = nullptr, int mode = 2);
    ~NEBL_ZOFSTREAM() override;

    // Truncates the file. There is no encryption: a key other than null is refused.
    void open(const char* path, int mode, bool compress, const char* key = nullptr, int = 16, int = -1,
              bool = false);
    void close();

private:
    class BUFFER;
    std::unique_ptr<BUFFER> m_buffer;
};

// By the file's first bytes; false when it cannot be read.
bool nebl_is_file_compressed(const char* path);

// Writes the plain form of a compressed file; 0 on success. After a failure `to` does not exist.
int nebl_decrypt_and_decompress_file(const char* from, const char* to, const char* key, bool = false);
