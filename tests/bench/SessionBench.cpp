// The session's two roads, without waiting for a socket: the login snapshot from its bytes to the modules, and a request with its reply.
#include <benchmark/benchmark.h>

#include <chrono>

#include "bench/BenchGame.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "data/GameDataManager.h"
#include "net/GameKbeManager.h"
#include "net/PlayerDataManager.h"
#include "net/clientApp.h"
#include "protocol/Messages.h"

namespace {
// The game, logged in to the world on this machine. No frame goes by afterwards.
class Session {
public:
    Session() {                                   // on the start screen: no menu hears of it
        Manager<GameDataManager>().LoadAll();
        GameKbeManager::GetInstance().OnLogin(Json::object({{"result", 1}, {"userId", "bench"}}));
        Steps::Run("wait 2");
    }
    // What the server's `method` brings.
    void Receive(std::string_view method, const std::string& blob) const {
        const Account& account = *GameKbeManager::GetInstance().getAccount();
        const auto alias = static_cast<std::uint16_t>(account.definition->ClientMethod(method)->alias);
        account.link->Handle({KbeFrameKind::Call, ByteWriter().Int(account.id).Number(alias).Text(blob).bytes});
    }
    void Renew() const {  // as after a login
        GameKbeManager::GetInstance().OnClear();
        clientApp::GetInstance().link.Handle({KbeFrameKind::Entity, ByteWriter().Number(std::uint16_t{1}).Int(1).bytes});
    }

private:
    const BenchGame game_{"hour", "wait 0.1"};
};

// Lists of texts, as most of the player's state is, and of records with numbers.
std::vector<Json> Pages() {
    Json items = Json::array(), cats = Json::array(), eggs = Json::array(), steps = Json::array();
    for (int i = 0; i < 30000; ++i) items.push("1_" + std::to_string(i) + "#" + std::to_string(i * 7));
    for (int i = 0; i < 5000; ++i) cats.push(std::to_string(i) + "#猫咪" + std::to_string(i) + "#12#1#0#3#4#2500#17#1#20#301#0#55#2#a_b_c#5");
    for (int i = 0; i < 3000; ++i) eggs.push(Json::object({{"eggId", "7_" + std::to_string(i)}, {"roundStartTime", 1800000000 + i}, {"touchCount", i}}));
    for (int i = 0; i < 500; ++i) steps.push("main_" + std::to_string(i));
    return {Json::object({{"key", 1}, {"itemPlayerData", items}}), Json::object({{"catPlayerData", cats}}),
            Json::object({{"eggPlayerData", Json::object({{"onSpawnEggs", eggs}})}, {"storyPlayerData", Json::object({{"storyStep", steps}})}}), Json::object()};
}

double MillisecondsOf(const std::function<void()>& call) {
    const auto start = std::chrono::steady_clock::now();
    call();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

void Snapshot(benchmark::State& state) {  // the counter: against parsing the same JSON text once; at most 8, with all that the modules do
    const Session session;
    std::vector<std::string> blobs;
    Json whole = Json::object();
    int number = 0;
    for (const Json& data : Pages()) {
        const std::string name = Messages::NameOf(10000000 + ++number);
        blobs.push_back(MyProtoBufDataUtils::IMessageSerializeToSend(IMessage{name, Json::object({{"msgPD", std::to_string(number) + "#4#0"}, {"data", data}})}));
        const Json page = Messages::Instance().Decode(name, std::string_view(blobs.back()).substr(4));
        for (const auto& [key, value] : page["data"].members()) whole.set(key, value);
    }
    const std::string text = whole.dump();
    double reading = 0, parsing = 0;
    for (auto _ : state) {
        session.Renew();
        const double took = MillisecondsOf([&] {
            for (const std::string& blob : blobs) session.Receive("onLoadingEvent_Protobuf", blob);
        });
        reading += took;
        parsing += MillisecondsOf([&] { benchmark::DoNotOptimize(Json::parse(text)); });
        state.SetIterationTime(took / 1000);
    }
    if (GameKbeManager::GetInstance().getAccount()->State() != Account::OnloadingEventEnum::GetOver) state.SkipWithError("no snapshot");
    state.counters["text_KB"] = static_cast<double>(text.size()) / 1024;
    state.counters["ratio"] = reading / parsing;
}
BENCHMARK(Snapshot)->UseManualTime()->Unit(benchmark::kMillisecond);

void RequestAndReply(benchmark::State& state) {  // below 50 us
    const Session session;
    GameKbeManager& manager = GameKbeManager::GetInstance();
    Living listener;
    int heard = 0;
    QEventSystem::GetInstance().Register(2001, &listener, [&](int, const Json& reply) { heard += reply["number"].i32(); });
    for (auto _ : state) {
        const int key = manager.Keys().GetKey();
        manager.ReqCommonMsgWithKey(Json::object({{"type", 1}, {"currencyType", 0}, {"number", 5}}), &listener, [&](const Json&) { ++heard; });
        session.Receive("onCommonEvent_Protobuf",
                        MyProtoBufDataUtils::IMessageSerializeToSend(IMessage{Messages::NameOf(11), Json::object({{"type", 1}, {"key", key}, {"state", 1}, {"number", 5}})}));
    }
    if (heard != 6 * static_cast<int>(state.iterations())) state.SkipWithError("a reply was lost");
}
BENCHMARK(RequestAndReply)->Iterations(20000)->Unit(benchmark::kMicrosecond);
}  // namespace
