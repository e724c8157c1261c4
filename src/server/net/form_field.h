#pragma once

#include <string>

namespace game::server {

// What a form says under this name; nothing without it. Releases of the HTTP library differ in
// where a request holds the parts of a form.
template <class Request>
std::string ReadFormField(const Request& request, const std::string& name) {
  if constexpr (requires { request.form; }) {
    if (request.form.has_file(name)) return request.form.get_file(name).content;
    if (request.form.has_field(name)) return request.form.get_field(name);
  } else {
    if (request.has_file(name)) return request.get_file_value(name).content;
  }
  return request.get_param_value(name);
}

}  // namespace game::server
