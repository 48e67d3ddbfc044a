// Who waits for a show that a screen carries: answered at its end, or right after the show was covered, left or torn down. A second
// show before the first has ended answers both at its own end.
#pragma once
#include "lib/Answers.h"

class ShowAnswers : public Answers<> {
public:
    void GiveSoon();  // from OnDisable: when the tree is at rest again, whatever has become of the show by then
};
