#pragma once

#include "dosk_bits.h"
#include "kep_dosk_image.h"

#include <condition_variable>
#include <memory>
#include <mutex>

class DOSK_CLOCK;

// The model of one node behind the hub: an instruction register, and a data register that is a stream of
// bits. An instruction starts the stream anew, each data scan goes on in it.
class DOSK_NODE {
public:
    // Makes the node that a section describes, null when a value is out of range. The nodes of a device
    // share the clock.
    static std::shared_ptr<DOSK_NODE> create(const KEP_IMAGE_SECTION& section,
                                             const std::shared_ptr<DOSK_CLOCK>& clock);
    virtual ~DOSK_NODE();

    const KEP_NODE_INFO& get_info() const { return m_info; }

    // The design starts: all nodes of the device are there.
    virtual void power_up() {}

    // These give error codes and may be called from any thread. The owner of a lock is a node handle.
    int lock(int owner, unsigned timeout_ms);
    int unlock(int owner);
    int shift_instruction(unsigned instruction, unsigned* captured);
    int shift_data(unsigned bits, const unsigned char* in, unsigned char* out);

    // The device was configured anew: every further access fails.
    void retire();

protected:
    explicit DOSK_NODE(const KEP_IMAGE_SECTION& section);

    // Acts on an instruction and gives what its shift captures.
    virtual unsigned handle_instruction(unsigned instruction) = 0;
    // Called before a data scan of that length.
    virtual void prepare_scan(unsigned bits);
    // Whether the present instruction wants the bits that are shifted in.
    virtual bool takes_data() const { return false; }
    virtual void handle_data(const DOSK_BITS& data);
    // Whether the bits shifted in come out again.
    virtual bool is_bypass() const { return false; }

    void set_stream(DOSK_BITS stream);
    void set_stream(std::shared_ptr<const DOSK_BITS> stream);
    // The bits that the latest scan shifted out.
    unsigned short get_last_scan_checksum() const;

    // Makes a section's mistake known to create().
    template <class VALUE> VALUE check(std::optional<VALUE> value) {
        m_is_valid = m_is_valid && value;
        return value.value_or(VALUE());
    }
    // The node's name, packed as the name of memories and probes is read.
    static void append_name(DOSK_BITS& stream, const std::string& name);

private:
    int begin_access();

    bool m_is_valid = true; // before whatever check() reads
    KEP_NODE_INFO m_info;

    std::mutex m_mutex;
    std::condition_variable m_unlocked;
    int m_owner = -1;
    bool m_is_retired = false;
    int m_fault_code = 0;
    unsigned m_fault_count = 0;

    std::shared_ptr<const DOSK_BITS> m_stream;
    size_t m_position = 0;
    size_t m_last_scan_size = 0;
};
