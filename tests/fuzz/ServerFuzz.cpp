// Whatever the game server may send to a player who is in the hotel and opens menus, and reports that somebody opens. The first byte chooses
// between a report, plain bytes on one of the connection's ways, and a reply that the schemas allow, which the rest fills with odd values.
#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>

#include <algorithm>
#include <cstdint>
#include <cstdlib>

#include "bench/BenchGame.h"
#include "core/SceneManager.h"
#include "diag/StatusReport.h"
#include "lib/Log.h"
#include "lib/Workers.h"
#include "net/GameKbeManager.h"
#include "net/clientApp.h"

extern const unsigned char messageSchema[];  // schema.cpp, made by the build
extern const std::size_t messageSchemaSize;

namespace {
namespace pb = google::protobuf;

struct Choices {                              // from the input, 0 when it has ended
    const std::uint8_t *next, *end;
    unsigned Byte() { return next < end ? *next++ : 0; }
    // Up to 256 one byte is enough, above that two are taken. count must not be 0, as it divides.
    unsigned Below(unsigned count) { return count <= 256 ? Byte() % count : (Byte() << 8 | Byte()) % count; }
};

std::int64_t Number(Choices& choices) {
    constexpr std::int64_t most = 100'000'000, now = 1'800'000'000;
    // Half of the twelve choices end in default, so small numbers prevail. The largest result is
    // 1,802,972,100, which still fits the 32 bits to which Fill casts it.
    switch (choices.Below(12)) {
        case 0: return 0;
        case 1: return -1;
        case 2: return most;
        case 3: return -most;
        case 4: return choices.Below(65536);
        // In steps of 60, from 960,000 before now to 2,972,100 after it. The cast is needed:
        // unsigned, a choice under 16000 would wrap round.
        case 5: return now + (static_cast<int>(choices.Below(65536)) - 16000) * 60;
        default: return choices.Below(40);
    }
}
std::string Word(Choices& choices) {
    constexpr const char* words[] = {"", "#", "_", "##", "1#", "#1", "a", "1", "0", "-1", "1_1", "2_1", "5_12", "1_1#5", "1_1#-5", "1#1#1", "1#0#1#0#1#0#1#0", "17_1#1000000",
                                     "99999999999999999999", "1_99999", "{}", "[]", "{\"a\":1}", "1#2_3#4_5", "@name", "<size=400>", "<", "\xff\xfe", "猫", "1,2,3", "1|2|3",
                                     "0_6001#1_6002#2_6003", "nan", "1e99", "10_20_30_40", "1_1_1_1#2_2_2_2", "1#a#b#c#d#e#f#1", ";", "1;2;3", "1:2"};
    const std::string word = words[choices.Below(std::size(words))];
    // One time in four a second word is joined on, which gives lists that break off or double in
    // odd places.
    return choices.Below(4) ? word : word + words[choices.Below(std::size(words))];
}

void Fill(pb::Message& message, Choices& choices, int depth = 0) {
    // Message kinds may contain themselves, so nested messages beyond this depth are left out.
    constexpr int deepest = 5;
    const pb::Reflection& change = *message.GetReflection();
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
        const pb::FieldDescriptor* field = message.GetDescriptor()->field(i);
        // An ended input gives 0 and so skips the fields that follow: a short input makes a small
        // message, and the recursion runs dry.
        if (choices.Below(8) == 0) continue;
        // Reflection sets a single field with one method and appends to a repeated one with
        // another; set picks between them for each type of value.
        const auto set = [&](auto one, auto another, auto value) { field->is_repeated() ? (change.*another)(&message, field, value) : (change.*one)(&message, field, value); };
        for (unsigned left = field->is_repeated() ? choices.Below(5) : 1; left > 0; --left) {
            using Kind = pb::FieldDescriptor;
            switch (field->cpp_type()) {
                case Kind::CPPTYPE_INT32: set(&pb::Reflection::SetInt32, &pb::Reflection::AddInt32, static_cast<std::int32_t>(Number(choices))); break;
                case Kind::CPPTYPE_INT64: set(&pb::Reflection::SetInt64, &pb::Reflection::AddInt64, Number(choices)); break;
                case Kind::CPPTYPE_FLOAT: set(&pb::Reflection::SetFloat, &pb::Reflection::AddFloat, static_cast<float>(Number(choices))); break;
                case Kind::CPPTYPE_STRING: set(&pb::Reflection::SetString, &pb::Reflection::AddString, Word(choices)); break;
                case Kind::CPPTYPE_MESSAGE:
                    if (depth < deepest) Fill(*(field->is_repeated() ? change.AddMessage(&message, field) : change.MutableMessage(&message, field, nullptr)), choices, depth + 1);
                    break;
                default: break;
            }
        }
    }
}

// Every reply that the client may get by itself, by its number.
const std::vector<std::pair<int, const pb::Message*>>& Replies() {
    // The replies point to prototypes owned by the factory, which builds on the pool. Both are
    // static and declared first, so they are destroyed last.
    static pb::DescriptorPool pool;
    static pb::DynamicMessageFactory factory(&pool);
    static const auto replies = [] {
        std::vector<std::pair<int, const pb::Message*>> all;
        pb::FileDescriptorSet files;
        files.ParseFromArray(messageSchema, static_cast<int>(messageSchemaSize));
        for (const auto& file : files.file()) {
            // Null when the file is not valid or imports one that has not been built before; its
            // messages are then passed over.
            const pb::FileDescriptor* known = pool.BuildFile(file);
            for (int i = 0; known && i < known->message_type_count(); ++i) {
                constexpr std::string_view start = "ProtocolType_";
                const std::string name = known->message_type(i)->name();
                // ProtocolType_1231 gives 1231, which ends in 1 and is kept; a name with another
                // start gives 0 and drops out.
                const int number = name.starts_with(start) ? std::atoi(name.c_str() + start.size()) : 0;
                if (number % 10 == 1 && number < 1'000'000) all.emplace_back(number, factory.GetPrototype(known->message_type(i)));
            }
        }
        return all;
    }();
    return replies;
}

void Receive(KbeFrameKind kind, const std::string& payload) {
    Guard("server", [&] { clientApp::GetInstance().link.Handle({kind, payload}); });
}
void ReceiveReply(Choices choices) {
    const auto& [number, kind] = Replies()[choices.Below(static_cast<unsigned>(Replies().size()))];
    const std::unique_ptr<pb::Message> reply(kind->New());
    Fill(*reply, choices);
    // Written after Fill, so that they replace its odd values. type is the number without its last
    // digit, 123 for 1231. A message without such a plain 32-bit field is left as it is.
    for (const auto& [name, value] : {std::pair("type", number / 10), {"key", 0}, {"state", 1}})
        if (const auto* field = reply->GetDescriptor()->FindFieldByName(name); field && field->cpp_type() == pb::FieldDescriptor::CPPTYPE_INT32 && !field->is_repeated())
            reply->GetReflection()->SetInt32(reply.get(), field, value);
    const Account* account = GameKbeManager::GetInstance().getAccount();
    const int alias = EntityDef::Instance().moduledefs.find("Account")->second.ClientMethod("onCommonEvent_Protobuf")->alias;
    // The number goes in front of the serialized reply, and both together are the one text
    // argument of the call.
    const std::string message = ByteWriter().Int(number).bytes + reply->SerializeAsString();
    if (account) Receive(KbeFrameKind::Call, ByteWriter().Int(account->id).Number(static_cast<std::uint16_t>(alias)).Text(message).bytes);
}
void OpenReport(const std::string& bytes) {
    // Refusing bad bytes with an exception is a proper answer; a crash still reaches the fuzzer.
    try {
        StatusReport::Unpack(bytes);
        SerdeBuffer entry{std::make_shared<std::vector<std::uint8_t>>(bytes.begin(), bytes.end())};
        LogData log;
        BinarySerdeSupport().De(log, entry);
    } catch (const std::exception&) {
    }
}

BenchGame* game = nullptr;                     // the last one goes with the process
// What came before has spoilt it sooner or later. Each menu has its turn.
void Play(int input) {
    constexpr int whole = 400, menu = 20;
    // Input 0 comes in here as well, so a game exists before anything else asks for it. One that
    // is quitting or has lost its hotel is replaced early.
    if (input % whole == 0 || App::Quitting() || !GameObject::FindInScenes("HotelMenu")) {
        delete game;
        game = new BenchGame("month");
        std::atexit(Workers::End);             // before the tables that a worker may still read
    }
    static const std::vector<std::string> menus = EveryMenu();
    // Input 0 opens the first menu and input 20 the second. The count goes on from game to game,
    // so menus beyond the twentieth get their turn too.
    if (input % menu == 0) Steps::Run("open " + menus[static_cast<std::size_t>(input / menu) % menus.size()]);
}
}  // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    Log::SetQuiet(true);
    return 0;
}
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    if (size == 0) return 0;
    static int input = 0;
    Play(input++);
    const std::string rest(reinterpret_cast<const char*>(data) + 1, size - 1);
    const std::uint16_t way = data[0] & 3;        // the alias of a method
    const Account* account = GameKbeManager::GetInstance().getAccount();
    // First bytes below 32 are reports and those from 64 up are replies. Between them the bit of
    // value 4 chooses properties, and without it way is the alias to call: 36 sends properties, 33
    // a call with alias 1.
    if (data[0] < 32) OpenReport(rest);
    else if (data[0] >= 64) ReceiveReply({data + 1, data + size});
    else if (data[0] & 4) Receive(KbeFrameKind::Properties, rest);
    else if (account) Receive(KbeFrameKind::Call, ByteWriter().Int(account->id).Number(way).Text(rest).bytes);
    // One frame passes, so that work the message has put off until then is done under this input
    // and not the next.
    App::Frame(0.05);
    return 0;
}
