/*
 * Holds the partitions of the active revision in memory and writes changed netlist types back to
 * their file. Each get_instance() call refreshes, which reads the file again only when its path,
 * time or size differs. A change goes through begin_modify, set_netlist_type and end_modify in
 * this order; the new types wait in m_changes and reach the partitions only at the end. Reading
 * the file again in between drops the waiting changes.
 */
#include <algorithm>
#include <sstream>
#include <utility>
#include <yux_fux.h>
#include <yux_zeb.h>
#include <zeb_text_lines.h>
#include <zyl_fio.h>

FUX_PARTITION_MANAGER* FUX_PARTITION_MANAGER::get_instance() {
    static FUX_PARTITION_MANAGER* const manager = new FUX_PARTITION_MANAGER; // partitions outlive the windows
    manager->refresh();
    return manager;
}

void FUX_PARTITION_MANAGER::refresh() {
    const ZEB_MANAGER* zeb = ZEB_MANAGER::get_zeb_manager();
    const std::string path = zeb->is_project_open() ? std::string(zeb->get_project_path()) +
                                                          zeb->get_active_revision_name() + ".parts"
                                                    : "";
    FIO_FILE_STATUS status;
    if (!path.empty()) FIO_FILE_SYSTEM::status(path, &status);
    // read() leaves at least one partition behind, so an empty list means that nothing has been
    // read yet.
    if (!m_partitions.empty() && path == m_path && status.modification_time == m_file_time &&
        status.size == m_file_size)
        return;
    m_path = path;
    m_file_time = status.modification_time;
    m_file_size = status.size;
    read();
}

void FUX_PARTITION_MANAGER::read() {
    m_info = {};
    m_lines.clear();
    m_partitions.clear();
    m_changes.reset();
    std::vector<std::string> lines;
    const bool exists = !m_path.empty() && FIO_FILE_SYSTEM::exists(m_path);
    // A missing file counts as readable, so that a first one can be written. One that exists but
    // can't be read blocks begin_modify, since write() would replace its content with the default
    // partition.
    m_readable = !exists || zeb_read_lines(m_path, &lines);
    for (const std::string& line : lines) {
        std::istringstream fields(line);
        std::string word;
        FUX_PARTITION partition;
        // "0 2 8 |" gives id 0, type 2, netlist type 8 and path "|"; getline lets a path contain
        // blanks. "mode 2" fails at the first number and is kept as text below, so that write()
        // puts it back.
        if (fields >> partition.m_id >> partition.m_type >> partition.m_netlist_type >> std::ws &&
            std::getline(fields, partition.m_path)) {
            // A deque that grows at its end leaves its elements where they are, so pointers from
            // earlier reads stay good.
            m_partitions.push_back(&m_all_partitions.emplace_back(partition));
            m_lines.push_back({"", m_partitions.back()});
            continue;
        }
        m_lines.push_back({line, nullptr});
        fields = std::istringstream(line);
        if (int mode = 0; fields >> word >> mode && word == "mode") m_info.m_mode = mode;
    }
    if (!m_partitions.empty()) return;
    m_partitions.push_back(&m_all_partitions.emplace_back());
    m_lines.push_back({"", m_partitions.back()});
}

bool FUX_PARTITION_MANAGER::write() {
    std::ostringstream text;
    for (const auto& [other, partition] : m_lines)
        if (partition)
            text << partition->m_id << " " << partition->m_type << " " << partition->m_netlist_type << " "
                 << partition->m_path << "\n";
        else
            text << other << "\n";
    if (!zeb_write_lines(m_path, text.str())) return false;
    // Without the new time and size the next refresh would take this write for a foreign change
    // and read the file again.
    FIO_FILE_STATUS status;
    FIO_FILE_SYSTEM::status(m_path, &status);
    m_file_time = status.modification_time;
    m_file_size = status.size;
    return true;
}

FUX_PARTITION* FUX_PARTITION_MANAGER::get_partition_by_short_hpath(const char* path) const {
    const auto has_path = [path](const FUX_PARTITION* partition) {
        return path && partition->m_path == path;
    };
    const auto found = std::ranges::find_if(m_partitions, has_path);
    return found == m_partitions.end() ? nullptr : *found;
}

bool FUX_PARTITION_MANAGER::begin_modify() {
    refresh();
    m_changes.reset(); // of somebody who gave up
    if (m_path.empty() || !m_readable) return false;
    m_changes.emplace();
    return true;
}

bool FUX_PARTITION_MANAGER::set_netlist_type(FUX_PARTITION* partition, int type) {
    // A partition of an earlier read still exists but has no line any more, so its change could
    // not be written.
    if (!m_changes || std::ranges::find(m_partitions, partition) == m_partitions.end()) return false;
    (*m_changes)[partition] = type;
    return true;
}

bool FUX_PARTITION_MANAGER::end_modify(bool /*flag*/) {
    if (!m_changes) return false;
    auto changes = *std::exchange(m_changes, std::nullopt);
    const auto swap = [&changes] {
        for (auto& [partition, type] : changes)
            std::swap(partition->m_netlist_type, type);
    };
    // Afterwards `changes` holds the old types: a partition of type 0 with a change to 8 now has
    // 8, and the map has 0. The second swap thus undoes the first when writing fails.
    swap();
    if (write()) return true;
    swap();
    return false;
}
