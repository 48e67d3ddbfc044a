/*
 * Goes through the canvases in order and returns the object of the first receiver with the given
 * key, or null.
 */
#include "ui/widgets/CommonTutorialReciver.h"

#include "engine/ObjectTree.h"

GameObject* CommonTutorialReciver::Find(const std::string& key) {
    for (GameObject* canvas : ObjectTree::Canvases())
        for (const CommonTutorialReciver* one : canvas->GetInChildren<CommonTutorialReciver>(false))
            if (one->eventKey == key) return &one->Object();
    return nullptr;
}
