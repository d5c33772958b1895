#include "nebl_file.h"
#include <array>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <zlib.h>

// Sends what is written to zlib, which also writes plain files.
class NEBL_ZOFSTREAM::BUFFER : public std::streambuf {
public:
    ~BUFFER() override { close(); }

    bool open(const char* path, bool compress) {
        close();
        m_failed = false;
        m_file = gzopen(path, compress ? "wb" : "wbT");
        setp(m_data.data(), m_data.data() + m_data.size());
        return m_file != nullptr;
    }

    // False when anything written since open() did not reach the file.
    bool close() {
        if (!m_file) return true;
        const bool written = write_out();
        const bool closed = gzclose(m_file) == Z_OK;
        m_file = nullptr;
        setp(nullptr, nullptr);
        return written && closed;
    }

protected:
    int_type overflow(int_type c) override {
        if (!m_file || !write_out()) return traits_type::eof();
        if (!traits_type::eq_int_type(c, traits_type::eof())) sputc(traits_type::to_char_type(c));
        return traits_type::not_eof(c);
    }

    int sync() override { return m_file && write_out() ? 0 : -1; }

private:
    bool write_out() {
        const auto length = static_cast<unsigned>(pptr() - pbase());
        const bool written = length == 0 || gzwrite(m_file, pbase(), length) == static_cast<int>(length);
        m_failed = m_failed || !written;
        setp(m_data.data(), m_data.data() + m_data.size());
        return !m_failed;
    }

    gzFile m_file = nullptr;
    bool m_failed = false;
    std::array<char, 1 << 16> m_data;
};

NEBL_ZOFSTREAM::NEBL_ZOFSTREAM(std::nullptr_t, int)
    : std::ostream(nullptr)
    , m_buffer(std::make_unique<BUFFER>()) {
    rdbuf(m_buffer.get());
}

NEBL_ZOFSTREAM::~NEBL_ZOFSTREAM() = default;

void NEBL_ZOFSTREAM::open(const char* path, int, bool compress, const char* key, int, int, bool) {
    clear();
    if (key || !path || !m_buffer->open(path, compress)) setstate(failbit);
}

void NEBL_ZOFSTREAM::close() {
    if (!m_buffer->close()) setstate(badbit);
}

bool nebl_is_file_compressed(const char* path) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return false; // a pipe would be waited for
    std::ifstream file(path, std::ios::binary);
    return file.get() == 0x1f && file.get() == 0x8b;
}

namespace {

bool decompress(const char* from, const char* to) {
    gzFile source = gzopen(from, "rb");
    if (!source) return false;
    std::ofstream target(to, std::ios::binary);
    std::array<char, 1 << 16> data;
    int length = 0;
    while (target && (length = gzread(source, data.data(), data.size())) > 0)
        target.write(data.data(), length);
    target.close();
    // A file that was cut off shows only when it is closed.
    const bool complete = gzclose(source) == Z_OK;
    return length == 0 && complete && target.good();
}

} // namespace

int nebl_decrypt_and_decompress_file(const char* from, const char* to, const char* key, bool) {
    if (!key && decompress(from, to)) return 0;
    std::remove(to);
    return 1;
}
