#include <nlohmann/json.hpp>

#include <gtest/gtest.h>

#include "engine/scene/Type.h"

using namespace Corvane::Engine;

namespace {

template <class Label>
class Crate {
public:
    static void Describe(Type<Crate>& type) { type.template Fields<&Crate::weight>(); }

protected:
    int weight = 0, height = 0;
};

class Barrel : public Crate<char[8]> {
public:
    static void Describe(Type<Barrel>& type) {
        type.Fields<&Barrel::rings, &Barrel::height>();
        type.Field("content", &Barrel::liquid);
        type.Fields<&Barrel::isOpen>();
    }

private:
    std::vector<int> rings;
    std::string liquid;
    bool isOpen = false;
};

template <class T>
std::string ReadAndWritten(const std::string& text) {
    T value;
    JsonReadContext context("test");
    Codec<T>::Read(*ParseJson(text), value, context);
    EXPECT_EQ(context.errors, std::vector<std::string>());
    Json json;
    Codec<T>::Write(value, json);
    return json.dump();
}

TEST(Type, FieldsKeepTheirNamesAndOrder) {
    const std::string barrel = R"({"rings":[1,2],"height":90,"content":"water","isOpen":true})";
    EXPECT_EQ(ReadAndWritten<Barrel>(barrel), barrel);
    EXPECT_EQ(ReadAndWritten<Crate<int>>(R"({"weight":3})"), R"({"weight":3})");
}

}  // namespace
