// While one lasts, an error on this thread is only a warning, and is remembered: for what came from outside and may be refused.
#pragma once

class Trial {
public:
    Trial() : outer_(now) { now = this; }
    ~Trial() { now = outer_; }
    Trial(const Trial&) = delete;
    Trial& operator=(const Trial&) = delete;
    bool Failed() const { return failed_; }
    static bool Takes() {  // an error; false: nobody tries anything
        if (now) now->failed_ = true;
        return now != nullptr;
    }

private:
    bool failed_ = false;
    Trial* outer_;
    static inline thread_local Trial* now = nullptr;
};
