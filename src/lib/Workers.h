// A few threads that stay, for what needn't hold up a frame: starting one for each picture would.
#pragma once
#include <functional>
#include <future>
#include <memory>

namespace Workers {
void Do(std::function<void()> work);
void End();  // by main, last: what hasn't begun is dropped, and what is under way still finds the program's tables

template <class Work>
std::future<std::invoke_result_t<Work>> Begin(Work work) {
    const auto task = std::make_shared<std::packaged_task<std::invoke_result_t<Work>()>>(std::move(work));
    Do([task] { (*task)(); });
    return task->get_future();
}
}  // namespace Workers
