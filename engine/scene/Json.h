#pragma once

#include <functional>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

namespace Corvane::Engine {

/// A document of content or of a save, or a part of one. Members keep their order.
///
/// Headers only know this type by name. Otherwise every file that includes them would compile the JSON library. The
/// functions below are for templates. Source files that need more include <nlohmann/json.hpp>.
using Json = nlohmann::ordered_json;

std::shared_ptr<Json> NewJson();
/// Parses one of our own documents, which may have comments. Returns nullptr if it is invalid; `problem` says why.
std::shared_ptr<Json> ParseJson(std::string_view text, std::string* problem = nullptr);
/// Parses a document from outside. Returns nullptr if it is invalid, or nested so deeply that recursion could overflow
/// the stack.
std::shared_ptr<Json> ParseSaved(std::string_view text);

namespace Parts {

bool IsNull(const Json& json);
bool IsList(const Json& json);
bool IsObject(const Json& json);
size_t Count(const Json& list);
const Json& Item(const Json& list, size_t index);
void EachMember(const Json& object, const std::function<void(const std::string& name, const Json& value)>& visit);

/// These return false and change nothing if the type is wrong.
bool Get(const Json& json, bool& value);
bool Get(const Json& json, double& value);
bool Get(const Json& json, std::string& value);
/// Get() returns an integer as raw bits, so that one function serves all integer types.
enum class Whole { No, Yes, OutOfRange };
Whole Get(const Json& json, int64_t least, uint64_t greatest, uint64_t& bits);

void Put(Json& json, std::nullptr_t);
void Put(Json& json, bool value);
void Put(Json& json, int64_t value);
void Put(Json& json, uint64_t value);
void Put(Json& json, double value);
void Put(Json& json, std::string_view value);
void MakeList(Json& json);
void MakeObject(Json& json);
/// Append() adds an item. Member() adds a member unless it exists.
Json& Append(Json& list);
Json& Member(Json& object, const std::string& name);

std::string Text(const Json& json);

}  // namespace Parts

}  // namespace Corvane::Engine
