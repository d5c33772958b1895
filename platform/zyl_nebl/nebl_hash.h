#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The smallest prime not below 1.5 times `requested`. Never change it: the order of a map depends on it.
unsigned nebl_hash_50_percent_increase_size(unsigned requested);

inline std::uint32_t nebl_hash_text(std::string_view text) {
    std::uint32_t hash = 0;
    for (char c : text)
        hash ^= (hash << 5) + (hash >> 2) + static_cast<std::uint32_t>(static_cast<signed char>(c));
    return hash;
}

// Keys that the map owns.
struct NEBL_STL_STRING_OPS {
    static std::uint32_t hash(const std::string& key) { return nebl_hash_text(key); }
    static bool equal(const std::string& a, const std::string& b) { return a == b; }
};

// Keys that stay where they are; they must outlive their entry.
struct NEBL_C_STRING_OPS {
    static std::uint32_t hash(const char* key) { return nebl_hash_text(key); }
    static bool equal(const char* a, const char* b) { return std::strcmp(a, b) == 0; }
};

// An entry; next and previous are its neighbours in the same bucket.
template <class K, class V> struct NEBL_HASH_NODE {
    K key;
    V value;
    std::uint32_t hash;
    NEBL_HASH_NODE* next = nullptr;
    NEBL_HASH_NODE* previous = nullptr;
};

// A hash map whose order callers see: buckets ascending, in each the newest entry first.
template <class K, class V, class OPS> class NEBL_HASH {
public:
    using NODE = NEBL_HASH_NODE<K, V>;

    template <class N> class ITERATOR {
    public:
        using difference_type = std::ptrdiff_t;
        using value_type = N;

        ITERATOR() = default;
        ITERATOR(const NEBL_HASH* map, N* node)
            : m_map(map)
            , m_node(node) {}
        N& operator*() const { return *m_node; }
        N* operator->() const { return m_node; }
        ITERATOR& operator++() {
            m_node = m_node->next ? m_node->next : m_map->first_from(m_map->bucket_of(m_node->hash) + 1);
            return *this;
        }
        ITERATOR operator++(int) {
            ITERATOR before = *this;
            ++*this;
            return before;
        }
        bool operator==(const ITERATOR& other) const { return m_node == other.m_node; }

    private:
        const NEBL_HASH* m_map = nullptr;
        N* m_node = nullptr;
    };
    using iterator = ITERATOR<NODE>;
    using const_iterator = ITERATOR<const NODE>;

    explicit NEBL_HASH(unsigned buckets = 61)
        : m_heads(buckets ? buckets : 1) {}
    ~NEBL_HASH() { clear(); }
    NEBL_HASH(const NEBL_HASH&) = delete;
    NEBL_HASH& operator=(const NEBL_HASH&) = delete;

    // Null when there is no such key.
    NODE* find(const K& key) { return find(key, OPS::hash(key)); }
    const NODE* find(const K& key) const { return find(key, OPS::hash(key)); }

    // An existing key keeps its value; its node is returned.
    NODE* insert(const K& key, V value) {
        const std::uint32_t hash = OPS::hash(key);
        if (NODE* old = find(key, hash)) return old;
        NODE* node = new NODE{key, std::move(value), hash};
        link(node);
        ++m_size;
        reserve(m_size);
        return node;
    }

    // False when there is no such key.
    bool remove(const K& key) {
        NODE* node = find(key);
        if (!node) return false;
        (node->previous ? node->previous->next : m_heads[bucket_of(node->hash)]) = node->next;
        if (node->next) node->next->previous = node->previous;
        delete node;
        --m_size;
        return true;
    }

    // Makes room for n entries.
    void reserve(std::size_t n) {
        const std::size_t wanted = n / 4 * 5;
        if (wanted <= m_heads.size()) return;
        std::vector<NODE*> old(nebl_hash_50_percent_increase_size(static_cast<unsigned>(wanted)));
        old.swap(m_heads);
        for (NODE* node : old)
            while (node)
                link(std::exchange(node, node->next));
    }

    std::size_t size() const { return m_size; }
    bool empty() const { return m_size == 0; }
    std::size_t bucket_count() const { return m_heads.size(); }

    void clear() {
        for (NODE*& head : m_heads)
            while (head)
                delete std::exchange(head, head->next);
        m_size = 0;
    }

    iterator begin() { return {this, first_from(0)}; }
    iterator end() { return {}; }
    const_iterator begin() const { return {this, first_from(0)}; }
    const_iterator end() const { return {}; }

private:
    std::size_t bucket_of(std::uint32_t hash) const { return hash % m_heads.size(); }

    NODE* find(const K& key, std::uint32_t hash) const {
        NODE* node = m_heads[bucket_of(hash)];
        while (node && !(node->hash == hash && OPS::equal(node->key, key)))
            node = node->next;
        return node;
    }

    NODE* first_from(std::size_t bucket) const {
        while (bucket < m_heads.size() && !m_heads[bucket])
            ++bucket;
        return bucket < m_heads.size() ? m_heads[bucket] : nullptr;
    }

    // Puts the node at the head of its bucket.
    void link(NODE* node) {
        NODE*& head = m_heads[bucket_of(node->hash)];
        node->previous = nullptr;
        node->next = head;
        if (head) head->previous = node;
        head = node;
    }

    std::vector<NODE*> m_heads;
    std::size_t m_size = 0;
};
