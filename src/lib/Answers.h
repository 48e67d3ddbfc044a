// Who waits for an end: of a show, a level-up, a catch. Each is answered once, in the order in which they came.
//
// Give it in every ending: when the show is over, and from OnDisable, which comes when it is closed, covered or left. The second
// time nobody is there to hear it. One that asks again while it is answered waits for the next end.
#pragma once
#include <utility>

#include "lib/Signal.h"

template <class... Results>
class Answers {
public:
    void Add(const Owner& owner, std::function<void(Results...)> answer) { waiting_.Add(owner, std::move(answer)); }
    void Give(Results... results) { std::exchange(waiting_, {}).Raise(results...); }
    bool Owed() const { return !waiting_.Empty(); }

private:
    Signal<Results...> waiting_;
};
