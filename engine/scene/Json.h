#pragma once

#include <functional>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

namespace Corvane::Engine {

/// A JSON value from content or a save. Members keep their order.
///
/// Headers only forward-declare this type, because every file that includes them would otherwise compile the JSON
/// library. Templates use the functions below. Source files that need more include <nlohmann/json.hpp>.
using Json = nlohmann::ordered_json;

std::shared_ptr<Json> NewJson();
/// Parses one of the game's own documents, which may contain comments. Returns nullptr and sets `problem` if it is
/// invalid.
std::shared_ptr<Json> ParseJson(std::string_view text, std::string* problem = nullptr);
/// Parses an untrusted document, such as a save. Returns nullptr if it is invalid, or nested so deeply that recursion
/// could overflow the stack.
std::shared_ptr<Json> ParseUntrustedJson(std::string_view text);

namespace Parts {

bool IsNull(const Json& json);
bool IsList(const Json& json);
bool IsObject(const Json& json);
size_t Count(const Json& list);
const Json& Item(const Json& list, size_t index);
void ForEachMember(const Json& object, const std::function<void(const std::string& name, const Json& value)>& visit);

/// Copies a JSON value to `value`. Returns false and changes nothing if the JSON value has another type.
bool Get(const Json& json, bool& value);
bool Get(const Json& json, double& value);
bool Get(const Json& json, std::string& value);
/// The result of reading an integer. The value itself is returned as raw bits, so that one function serves all integer
/// types.
enum class IntegerResult { No, Yes, OutOfRange };
IntegerResult Get(const Json& json, int64_t min, uint64_t max, uint64_t& bits);

void Put(Json& json, std::nullptr_t);
void Put(Json& json, bool value);
void Put(Json& json, int64_t value);
void Put(Json& json, uint64_t value);
void Put(Json& json, double value);
void Put(Json& json, std::string_view value);
void MakeList(Json& json);
void MakeObject(Json& json);
/// Adds an item to a list, or finds or adds a member of an object. Returns the value to fill in.
Json& Append(Json& list);
Json& GetOrAddMember(Json& object, const std::string& name);

std::string ToText(const Json& json);

}  // namespace Parts

}  // namespace Corvane::Engine
