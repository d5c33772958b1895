#pragma once

// Base of the model objects (session, instance, signal set, trigger, log) that an acquisition worker may
// still use after they have left the session. Holding an object holds its parents too, so that all it stands
// on stays.
class MVR_DATA_HELD {
public:
    // Any thread. Each hold needs one release; the last one destroys what was retired meanwhile.
    void hold();
    void release();

    // Whether the object has left the session and lives on only for its holders.
    bool is_retired() const;
    // The same for the object or something that it belongs to.
    bool is_gone() const;

    // Destroys the object, at once or when its last holder releases it. The caller has already taken it out
    // of its parent's lists and its element out of the document, and forgets it now.
    static void retire(MVR_DATA_HELD* object);

protected:
    explicit MVR_DATA_HELD(MVR_DATA_HELD* parent = nullptr);
    virtual ~MVR_DATA_HELD();
    MVR_DATA_HELD(const MVR_DATA_HELD&) = delete;
    MVR_DATA_HELD& operator=(const MVR_DATA_HELD&) = delete;

    // The last holder has released the object, which stays in the session.
    virtual void all_holders_left() {}

    // For an object that is made first and then given to its parent. Whoever holds it now holds the parent
    // too.
    void set_held_parent(MVR_DATA_HELD* parent);

private:
    MVR_DATA_HELD* m_held_parent;
    int m_holds = 0; // of this object and of everything below it
    bool m_retired = false;
};
