#pragma once

#include <functional>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

namespace Corvane::Engine {

/// A JSON value. Objects keep the order of their members.
///
/// Headers only forward-declare this type, because the JSON library is slow to compile. Templates in headers use the
/// functions below. Source files that need more include <nlohmann/json.hpp>.
using Json = nlohmann::ordered_json;

std::shared_ptr<Json> NewJson();
/// Parses a document that ships with the game. Comments are allowed. Returns nullptr and sets `problem` if the document
/// is invalid.
std::shared_ptr<Json> ParseJson(std::string_view text, std::string* problem = nullptr);
/// Parses an untrusted document, such as a save. Returns nullptr if it is invalid or too deeply nested.
std::shared_ptr<Json> ParseUntrustedJson(std::string_view text);

namespace JsonAccess {

bool IsNull(const Json& json);
bool IsArray(const Json& json);
bool IsObject(const Json& json);
size_t ArraySize(const Json& list);
const Json& ArrayItem(const Json& list, size_t index);
void ForEachMember(const Json& object, const std::function<void(const std::string& name, const Json& value)>& visit);

/// Reads a JSON value into `value`. Returns false, and leaves `value` unchanged, if the types don't match.
bool Get(const Json& json, bool& value);
bool Get(const Json& json, double& value);
bool Get(const Json& json, std::string& value);
/// Whether a JSON value is an integer, and within the requested range.
enum class IntegerResult { NotAnInteger, Success, OutOfRange };
IntegerResult Get(const Json& json, int64_t min, uint64_t max, uint64_t& bits);

void Put(Json& json, std::nullptr_t);
void Put(Json& json, bool value);
void Put(Json& json, int64_t value);
void Put(Json& json, uint64_t value);
void Put(Json& json, double value);
void Put(Json& json, std::string_view value);
void MakeArray(Json& json);
void MakeObject(Json& json);
/// Appends an empty value to the list and returns it, so that the caller can fill it in.
Json& Append(Json& list);
Json& GetOrAddMember(Json& object, const std::string& name);

std::string ToText(const Json& json);

}  // namespace JsonAccess

}  // namespace Corvane::Engine
