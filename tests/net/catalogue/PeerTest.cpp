/*
 * Checks three serializers against Google's Protocol Buffers library with random messages. Each
 * test builds a Peer from a schema file; ForEachType then creates messages of the model's types,
 * lets a Filler fill them through reflection and hands them to the test. There the library writes
 * a message, Rewritten passes the bytes through the model, and the results are compared as bytes
 * or by meaning. The seeds are fixed, so a failure can be repeated.
 */
#include "Hex.h"
#include "net/catalogue/TypeModel.h"

#include <google/protobuf/compiler/parser.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/io/zero_copy_stream_impl.h>
#include <google/protobuf/util/message_differencer.h>

#include <fstream>
#include <gtest/gtest.h>
#include <random>

// Every message goes to an ordinary Protocol Buffers library and back. It takes the same schemas, at run time.

using namespace google::protobuf;
using Kavrin::Communication::AnalyticsSerializer;
using Kavrin::Communication::ChatSerializer;
using Kavrin::Communication::ProtoType;
using Kavrin::Communication::Serializer;
using Kavrin::Communication::TypeModel;

namespace {

// The path is relative, so the tests must run from the directory that holds src.
FileDescriptorProto ReadSchema(const std::string& name) {
    std::ifstream file("src/net/catalogue/" + name + ".proto");
    io::IstreamInputStream stream(&file);
    io::Tokenizer tokenizer(&stream, nullptr);
    FileDescriptorProto schema;
    if (!compiler::Parser().Parse(&tokenizer, &schema))
        throw std::runtime_error("The schema " + name + " can't be read");
    // The parser leaves the name of the file empty, but a descriptor pool files each schema under
    // its name.
    schema.set_name(name);
    return schema;
}

template <class Change>
void ForEachMessage(RepeatedPtrField<DescriptorProto>& messages, const Change& change) {
    for (DescriptorProto& message : messages) {
        change(message);
        ForEachMessage(*message.mutable_nested_type(), change);
    }
}

// Each peer has a pool of its own, so two versions of the same types can exist side by side. The
// factory uses the pool and must be destroyed first, hence the order of the fields; messages from
// Create must be gone before both.
struct Peer {
    // Copies the built schema back because the parser leaves a field's type open where it names a
    // message or an enumeration. PackedListsMeanTheSame relies on these types.
    explicit Peer(const FileDescriptorProto& schema) : factory(&pool) { pool.BuildFile(schema)->CopyTo(&this->schema); }

    std::unique_ptr<Message> Create(const ProtoType& type) {
        return std::unique_ptr<Message>(factory.GetPrototype(pool.FindMessageTypeByName(type.name))->New());
    }

    FileDescriptorProto schema; // with every type name resolved
    DescriptorPool pool;
    DynamicMessageFactory factory;
};

class Filler {
public:
    Filler(std::uint32_t seed, bool withDefaults) : random(seed), withDefaults(withDefaults) {}

    // Calls itself through Set. A message at depth 4 gets no message fields, which ends types that
    // contain themselves.
    void Fill(Message& message, int depth = 0) {
        const Descriptor& type = *message.GetDescriptor();
        for (int i = 0; i < type.field_count(); ++i) {
            const FieldDescriptor& field = *type.field(i);
            const int count = field.is_repeated() ? Below(4) : field.is_required() || Below(3) > 0;
            for (int element = 0; element < (depth > 3 && field.message_type() ? 0 : count); ++element)
                Set(message, field, depth);
        }
        // One message in four, nested ones included, also carries an unknown field numbered 1000
        // to 1099, which the model has to keep. The library writes it after the known fields.
        if (Below(4) == 0)
            message.GetReflection()->MutableUnknownFields(&message)->AddVarint(1000 + Below(100), random());
    }

private:
    int Below(int limit) { return int(random() % std::uint32_t(limit)); }

    template <class T>
    T Integer() {
        // 127 is the largest varint of one byte and 128 the smallest of two, while -1 in a signed
        // type takes ten bytes.
        const T values[] = {
            0,          1, T(-1), 2, T(127 + Below(2)), std::numeric_limits<T>::min(), std::numeric_limits<T>::max(),
            T(random())};
        return values[Below(8)];
    }
    template <class T>
    T Real() {
        // Negative zero compares equal to zero, so Set takes it for a default of 0. NaN differs
        // from everything, so it never passes for a default.
        const T values[] = {0,
                            T(-0.0),
                            2,
                            T(1.5),
                            std::numeric_limits<T>::infinity(),
                            std::numeric_limits<T>::quiet_NaN(),
                            T(random()) / 7};
        return values[Below(7)];
    }
    std::string Text() {
        const std::string values[] = {"", "a", "Überzahl 球 ⚽", std::string(std::size_t(Below(300)), 'x')};
        return values[Below(4)];
    }

    void Set(Message& message, const FieldDescriptor& field, int depth) {
        const Reflection& reflection = *message.GetReflection();
        // Without withDefaults an optional value that equals the default stays unset: a 0 drawn
        // for an optional int32 with default 0 isn't in the payload, just as a model that drops
        // defaults would write it. List elements are added even then, or the list would change.
        const auto set = [&](auto add, auto assign, auto value, auto defaultValue) {
            if (field.is_repeated())
                (reflection.*add)(&message, &field, value);
            else if (withDefaults || field.is_required() || value != defaultValue)
                (reflection.*assign)(&message, &field, value);
        };
        switch (field.cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            return set(&Reflection::AddInt32, &Reflection::SetInt32, Integer<int32_t>(), field.default_value_int32());
        case FieldDescriptor::CPPTYPE_INT64:
            return set(&Reflection::AddInt64, &Reflection::SetInt64, Integer<int64_t>(), field.default_value_int64());
        case FieldDescriptor::CPPTYPE_UINT64:
            return set(&Reflection::AddUInt64, &Reflection::SetUInt64, Integer<uint64_t>(),
                       field.default_value_uint64());
        case FieldDescriptor::CPPTYPE_BOOL:
            return set(&Reflection::AddBool, &Reflection::SetBool, Below(2) == 1, field.default_value_bool());
        case FieldDescriptor::CPPTYPE_FLOAT:
            return set(&Reflection::AddFloat, &Reflection::SetFloat, Real<float>(), field.default_value_float());
        case FieldDescriptor::CPPTYPE_DOUBLE:
            return set(&Reflection::AddDouble, &Reflection::SetDouble, Real<double>(), field.default_value_double());
        case FieldDescriptor::CPPTYPE_ENUM: {
            const EnumDescriptor& type = *field.enum_type();
            return set(&Reflection::AddEnum, &Reflection::SetEnum, type.value(Below(type.value_count())),
                       field.default_value_enum());
        }
        // Goes past set, so withDefaults has no effect here. The added byte keeps the value from
        // being empty and makes it invalid UTF-8. SetString takes only singular fields, so the
        // schemas can't have lists of bytes.
        case FieldDescriptor::CPPTYPE_STRING:
            // Empty bytes are a value, an empty text is the default.
            if (field.type() == FieldDescriptor::TYPE_BYTES)
                return reflection.SetString(&message, &field, Text() + "\xFF");
            return set(&Reflection::AddString, &Reflection::SetString, Text(), std::string());
        case FieldDescriptor::CPPTYPE_MESSAGE:
            return Fill(field.is_repeated() ? *reflection.AddMessage(&message, &field)
                                            : *reflection.MutableMessage(&message, &field),
                        depth + 1);
        default:
            FAIL() << field.full_name() << " has a type that the game doesn't know";
        }
    }

    std::mt19937 random;
    bool withDefaults;
};

struct Schema {
    const char* name;
    std::shared_ptr<const TypeModel> model;
    // Whether the model writes a field that was set to its default. The tests that compare bytes
    // pass this as withDefaults, because otherwise the library would write defaults that the model
    // drops.
    bool writesWhatWasSet;
};

void PrintTo(const Schema& schema, std::ostream* out) { *out << schema.name; }

class PeerTest : public testing::TestWithParam<Schema> {
protected:
    static constexpr int Rounds = 20;

    // Calls check(type, message) for random messages of every type.
    template <class Check>
    void ForEachType(Peer& peer, bool withDefaults, const Check& check) {
        std::uint32_t seed = 0;
        for (const ProtoType* type : GetParam().model->KnownTypes()) {
            // Enumerations have no messages and use up no seeds. The first message type gets the
            // seeds 1 to 20, the next 21 to 40.
            for (int round = 0; round < (type->isEnumeration ? 0 : Rounds); ++round) {
                const std::unique_ptr<Message> message = peer.Create(*type);
                Filler(++seed, withDefaults).Fill(*message);
                check(*type, *message);
                // An ASSERT in check leaves only check, so this line is what stops at the first
                // bad message and prints its bytes.
                ASSERT_FALSE(HasFailure()) << type->name << " from " << ToHex(message->SerializeAsString());
            }
        }
    }

    // Our reader's and writer's work together.
    std::string Rewritten(const ProtoType& type, const std::string& payload) {
        return GetParam().model->Serialize(GetParam().model->Deserialize(type, payload));
    }
};

TEST_P(PeerTest, BothWriteTheSameBytes) {
    Peer peer(ReadSchema(GetParam().name));
    ForEachType(peer, GetParam().writesWhatWasSet, [&](const ProtoType& type, const Message& message) {
        const std::string payload = message.SerializeAsString();
        EXPECT_EQ(ToHex(Rewritten(type, payload)), ToHex(payload));
    });
}

TEST_P(PeerTest, DefaultsThatThePeerWritesMeanTheSame) {
    Peer peer(ReadSchema(GetParam().name));
    util::MessageDifferencer differencer;
    differencer.set_message_field_comparison(
        util::MessageDifferencer::EQUIVALENT); // left out or written as the default
    util::DefaultFieldComparator comparator;
    // Filler produces NaN, which isn't equal to itself, so intact messages would count as
    // different.
    comparator.set_treat_nan_as_equal(true);
    differencer.set_field_comparator(&comparator);
    ForEachType(peer, true, [&](const ProtoType& type, const Message& message) {
        const std::unique_ptr<Message> back = peer.Create(type);
        ASSERT_TRUE(back->ParseFromString(Rewritten(type, message.SerializeAsString())));
        EXPECT_TRUE(differencer.Compare(message, *back));
    });
}

// The packing peer reads the unpacked lists, as parsers take both forms, and writes them packed.
// The model must read that and write single elements again: 1 and 2 in field 1 arrive as 0A 02 01
// 02 and leave as 08 01 08 02.
TEST_P(PeerTest, PackedListsMeanTheSame) {
    Peer peer(ReadSchema(GetParam().name));
    FileDescriptorProto packedSchema = peer.schema;
    ForEachMessage(*packedSchema.mutable_message_type(), [](DescriptorProto& message) {
        for (FieldDescriptorProto& field : *message.mutable_field())
            if (field.label() == FieldDescriptorProto::LABEL_REPEATED &&
                field.type() != FieldDescriptorProto::TYPE_STRING && field.type() != FieldDescriptorProto::TYPE_MESSAGE)
                field.mutable_options()->set_packed(true);
    });
    Peer packing(packedSchema);
    ForEachType(peer, GetParam().writesWhatWasSet, [&](const ProtoType& type, const Message& message) {
        const std::unique_ptr<Message> packed = packing.Create(type);
        ASSERT_TRUE(packed->ParseFromString(message.SerializeAsString()));
        EXPECT_EQ(ToHex(Rewritten(type, packed->SerializeAsString())), ToHex(message.SerializeAsString()));
    });
}

// To the older peer the removed fields are unknown, and it writes them after those it knows. If it
// keeps 1 and 3 of four fields, it sends 1, 3, 2, 4, and the model must restore the order.
TEST_P(PeerTest, APeerWithAnOlderSchemaLosesNothing) {
    Peer peer(ReadSchema(GetParam().name));
    FileDescriptorProto olderSchema = peer.schema;
    ForEachMessage(*olderSchema.mutable_message_type(), [](DescriptorProto& message) {
        // Going backwards keeps the indices still to come from shifting. Of five fields 4, 2 and 0
        // go, while 1 and 3 stay.
        for (int i = message.field_size() - 1; i >= 0; i -= 2)
            message.mutable_field()->DeleteSubrange(i, 1);
    });
    Peer older(olderSchema);
    ForEachType(peer, GetParam().writesWhatWasSet, [&](const ProtoType& type, const Message& message) {
        const std::unique_ptr<Message> passedOn = older.Create(type);
        const std::string payload = message.SerializeAsString();
        ASSERT_TRUE(passedOn->ParsePartialFromString(Rewritten(type, payload)));
        EXPECT_EQ(ToHex(Rewritten(type, passedOn->SerializePartialAsString())), ToHex(payload));
    });
}

// The name selects the schema file and also ends the test's name, where only letters, digits and
// underscores may stand.
INSTANTIATE_TEST_SUITE_P(Schemas, PeerTest,
                         testing::Values(Schema{"communication", std::make_shared<Serializer>(), false},
                                         Schema{"chat", std::make_shared<ChatSerializer>(), true},
                                         Schema{"analytics", std::make_shared<AnalyticsSerializer>(), true}),
                         [](const auto& info) { return std::string(info.param.name); });

} // namespace
