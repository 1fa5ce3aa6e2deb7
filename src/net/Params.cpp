/*
 * Turns a record into request parameters and writes them as query text, as text to sign and as
 * form fields. ParamsOf walks the record by its type information, and AddField chooses a single
 * value or a list for each field. Param and Signature sort pointers rather than the elements, so
 * FormFields still sees the order in which they were added. AddCommonParameters belongs at the
 * end, because its signature covers only what the set holds by then.
 */
#include "Params.h"
#include "Signature.h"
#include "engine/crypt/Encoding.h"
#include "engine/json/JsonText.h"
#include <algorithm>

namespace Orrery::Network {

std::string ParamText(bool value) { return value ? "True" : "False"; }
std::string ParamText(float value) { return Engine::JsonText::GeneralNumber(value); }
std::string ParamText(double value) { return Engine::JsonText::GeneralNumber(value); }

template<class Write> static std::string Join(const auto& list, std::string_view between, Write&& write) {
  std::string text;
  bool first = true;
  for (auto& item : list) {
    if (!std::exchange(first, false)) text += between;
    text += write(item);
  }
  return text;
}

// Only values are escaped, and only where the element asks for it; keys go in as they are, with
// the brackets of lists and maps.
std::string IParamElement::Param() const {
  return Join(
    ToList(), "&", [&](const FormField& field) { return field.first + "=" + (escape ? Engine::EscapeUrl(field.second) : field.second); });
}

// A single 5 gives 5, a list of 1 and 2 gives ["1","2"], and a map from a to 1 gives {"a":"1"}. An
// empty list still gives [].
std::string IParamElement::Signature() const {
  switch (shape) {
    case Shape::Single: return items[0].second;
    case Shape::List: return "[" + Join(items, ",", [](auto& item) { return '"' + item.second + '"'; }) + "]";
    case Shape::Map: return "{" + Join(items, ",", [](auto& item) { return '"' + item.first + "\":\"" + item.second + '"'; }) + "}";
  }
  return {};
}

// List items have no name, so ids with 3 and 4 becomes two fields, both called ids[]. An empty
// list or map yields no field at all.
std::vector<FormField> IParamElement::ToList() const {
  std::vector<FormField> fields;
  for (auto& [name, value] : items) fields.emplace_back(shape == Shape::Single ? key : key + "[" + name + "]", value);
  return fields;
}

void DefaultParam::UpdateParam(IParamElement element) {
  // Only the first element with the key is replaced, and it keeps its place in the form.
  auto found = std::ranges::find(elements, element.Key(), &IParamElement::Key);
  if (found == elements.end()) elements.push_back(std::move(element));
  else *found = std::move(element);
}

void DefaultParam::RemoveParam(std::string_view key) {
  auto found = std::ranges::find(elements, key, &IParamElement::Key);
  if (found != elements.end()) elements.erase(found);
}

void DefaultParam::Merge(const DefaultParam& other) {
  // The copy allows a set to be merged with itself, as a vector must not insert a range of its
  // own. Keys are not compared, so both sets' elements stay.
  auto added = other.elements;
  elements.insert(elements.end(), added.begin(), added.end());
}

template<class Less> static std::vector<const IParamElement*> Sorted(const std::vector<IParamElement>& elements, Less less) {
  std::vector<const IParamElement*> sorted;
  for (auto& element : elements) sorted.push_back(&element);
  // This sort is not stable by itself. The pointers lead into one vector, so the lower address is
  // the element added earlier, and that decides between equal keys.
  std::ranges::sort(sorted, [&](auto a, auto b) {
    if (less(a->Key(), b->Key())) return true;
    return a < b && !less(b->Key(), a->Key());  // equal keys stay in their order
  });
  return sorted;
}

std::string DefaultParam::Param() const {
  auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
  // Case is ignored here but not in Signature: the keys a, B, c stay in this order in the query,
  // while the signed text has B, a, c.
  auto alphabetical = [&](const std::string& a, const std::string& b) {
    return std::ranges::lexicographical_compare(a, b, {}, lower, lower);
  };
  return Join(Sorted(elements, alphabetical), "&", [](auto element) { return element->Param(); });
}

std::string DefaultParam::Signature() const {
  // Keys are ASCII: their bytes sort as their UTF-16 units do.
  return Join(Sorted(elements, std::less<>{}), "&", [](auto element) { return element->Key() + "=" + element->Signature(); });
}

std::vector<FormField> DefaultParam::FormFields() const {
  std::vector<FormField> fields;
  for (auto& element : elements)
    for (auto& field : element.ToList()) fields.push_back(field);
  return fields;
}

static std::string TextOf(const Engine::TypeInfo& type, const void* value) {
  switch (type.kind) {
    case Engine::Kind::Bool: return ParamText(type.GetInteger(value) != 0);
    case Engine::Kind::Float:
      // A four-byte field is narrowed back so that the float overload writes it: widened to
      // double, 0.1f is about 0.10000000149.
      return type.size == sizeof(float) ? ParamText(static_cast<float>(type.GetFloat(value))) : ParamText(type.GetFloat(value));
    case Engine::Kind::Enumeration: return ParamText(type.GetInteger(value));
    default: return Engine::WriteText(type, value);
  }
}

static void AddField(DefaultParam& set, std::string name, const Engine::TypeInfo& type, const void* value) {
  if (type.kind == Engine::Kind::Optional) {
    auto held = type.get(value);
    // An optional list that is empty is left out like one without a value. A plain empty list is
    // added: it sends no field, but its key is signed with [].
    bool isEmptyList = held && type.element().kind == Engine::Kind::List && type.element().count(held) == 0;
    if (held && !isEmptyList) AddField(set, std::move(name), type.element(), held);
  } else if (type.kind == Engine::Kind::List) {
    std::vector<std::string> items;
    type.Each(value, [&](const void*, const void* item) { items.push_back(TextOf(type.element(), item)); });
    set.AddParam(ListParam(std::move(name), items));
  } else set.AddParam(StringParam(std::move(name), TextOf(type, value)));
}

DefaultParam ParamsOf(const Engine::RecordInfo& record, const void* asked) {
  DefaultParam set;
  for (auto& field : record.fields) AddField(set, std::string(field.name), field.type(), field.In(asked));
  return set;
}

void AddCommonParameters(DefaultParam& set, std::string_view apiName, const CommonParameters& common, std::string_view signingKey) {
  set.AddParam(StringParam("ver", common.version, true));
  set.AddParam(StringParam("rev", common.rev));
  set.AddParam(StringParam("masterRev", common.masterRev));
  set.AddParam(StringParam("ts", common.ts));
  set.AddParam(StringParam("os", common.os));
  set.AddParam(StringParam("blt", common.build, true));
  set.AddParam(StringParam("device", common.device, true));
  set.AddParam(StringParam("platform", common.platform, true));
  set.AddParam(StringParam("osversion", common.osVersion, true));
  if (common.userId != -1) set.AddParam(StringParam("pid", common.userId));
  // The signature is made before sig is added, so it does not cover itself. For a set of b=2 and
  // a=1 the signed text would be the name, then ?a=1&b=2.
  set.AddParam(StringParam("sig", NetworkUtil::MakeSignature(signingKey, std::string(apiName) + "?" + set.Signature())));
}

}
