#pragma once
// The parameters of a request as they are sent and signed: single values, lists and maps, each with the three forms in
// which it is needed. What a request takes is written down as a record beside its reply; ParamsOf makes them of it.
#include "engine/core/TypeInfo.h"
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace Orrery::Network {

using FormField = std::pair<std::string, std::string>;

// Integers in decimal, bools as "True" and "False", texts as they are, an optional without a value as nothing.
std::string ParamText(bool value);
std::string ParamText(float value);
std::string ParamText(double value);
inline std::string ParamText(std::string value) { return value; }
inline std::string ParamText(std::string_view value) { return std::string(value); }
inline std::string ParamText(const char* value) { return value; }
template<std::integral T> std::string ParamText(T value) { return std::to_string(value); }
template<class T> std::string ParamText(const std::optional<T>& value) { return value ? ParamText(*value) : std::string(); }

class IParamElement {
public:
  const std::string& Key() const { return key; }
  std::string Param() const;                 // in a URL
  std::string Signature() const;             // the value alone, as it is signed
  std::vector<FormField> ToList() const;     // in a posted form

protected:
  enum class Shape { Single, List, Map };
  IParamElement(std::string key, Shape shape, bool escape) : key(std::move(key)), shape(shape), escape(escape) {}
  std::string key;
  Shape shape;
  bool escape;                               // concerns the URL only
  std::vector<FormField> items;              // a map's keys with their values; else the values
};

class StringParam : public IParamElement {
public:
  template<class T> StringParam(std::string key, const T& value, bool escape = false)
    : IParamElement(std::move(key), Shape::Single, escape) {
    UpdateValue(value);
  }
  template<class T> void UpdateValue(const T& value) { items = {{{}, ParamText(value)}}; }
};

class ListParam : public IParamElement {
public:
  template<class List> ListParam(std::string key, const List& values) : IParamElement(std::move(key), Shape::List, false) {
    UpdateValue(values);
  }
  template<class List> void UpdateValue(const List& values) {
    items.clear();
    for (auto& value : values) items.push_back({{}, ParamText(value)});
  }
};

class DictParam : public IParamElement {
public:
  template<class Map> DictParam(std::string key, const Map& values) : IParamElement(std::move(key), Shape::Map, false) {
    for (auto& [name, value] : values) items.push_back({ParamText(name), ParamText(value)});
  }
};

class DefaultParam {
public:
  DefaultParam() = default;
  DefaultParam(std::initializer_list<IParamElement> elements) : elements(elements) {}
  explicit DefaultParam(std::vector<IParamElement> elements) : elements(std::move(elements)) {}

  void AddParam(IParamElement element) { elements.push_back(std::move(element)); }
  void UpdateParam(IParamElement element);   // in place of the one with its key, else at the end
  void RemoveParam(std::string_view key);
  void Merge(const DefaultParam& other);
  const std::vector<IParamElement>& ToList() const { return elements; }

  std::string Param() const;                 // the query text, keys in alphabetical order
  std::string Signature() const;             // keys in ordinal order
  std::vector<FormField> FormFields() const; // in the order in which they were added

private:
  std::vector<IParamElement> elements;
};
using IParam = DefaultParam;

DefaultParam ParamsOf(const Engine::RecordInfo& record, const void* asked);
template<class Takes> DefaultParam ParamsOf(const Takes& asked) { return ParamsOf(Engine::RecordOf<Takes>(), &asked); }

// What every request tells about the client.
struct CommonParameters {
  std::string version, os, build, device, platform, osVersion;
  int64_t rev = 0, masterRev = 0, ts = 0;
  int64_t userId = -1;                       // -1: no account yet
};

// Appends the common parameters and the signature over everything.
void AddCommonParameters(DefaultParam& set, std::string_view apiName, const CommonParameters& common, std::string_view signingKey);

}
