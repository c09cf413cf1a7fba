#pragma once

#include <functional>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

namespace Corvane::Engine {

/// A document of content or of saves, or a part of one. Members keep the order in which they were written.
///
/// Headers know it by name only: what they did with it would be compiled again in every file that includes them. What
/// templates need of a document stands below; a source file that does more with one includes <nlohmann/json.hpp>.
using Json = nlohmann::ordered_json;

/// An empty document.
std::shared_ptr<Json> NewJson();
/// A document that was written by us; comments are allowed. None if it is broken, and `problem` says why.
std::shared_ptr<Json> ParseJson(std::string_view text, std::string* problem = nullptr);
/// A document from outside. None if it is broken, or nested so deeply that walking through it could overflow the stack.
std::shared_ptr<Json> ParseSaved(std::string_view text);

namespace Parts {

bool IsNull(const Json& json);
bool IsList(const Json& json);
bool IsObject(const Json& json);
size_t Count(const Json& list);
const Json& Item(const Json& list, size_t index);
void EachMember(const Json& object, const std::function<void(const std::string& name, const Json& value)>& visit);

/// False, and nothing is written, if it is something else.
bool Get(const Json& json, bool& value);
bool Get(const Json& json, double& value);
bool Get(const Json& json, std::string& value);
/// A whole number, by its bits, so that one function serves all types of them.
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
/// A new item at the end of a list; a member of an object, new or known.
Json& Append(Json& list);
Json& Member(Json& object, const std::string& name);

std::string Text(const Json& json);

}  // namespace Parts

}  // namespace Corvane::Engine
