# The message classes, made by the Protocol Buffers compiler from the schema files in src/proto.
file(GLOB schemas CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/proto/*.proto)
set(made ${CMAKE_BINARY_DIR}/made)
file(MAKE_DIRECTORY ${made}/proto)
set(message_sources)
foreach(schema ${schemas})
  get_filename_component(stem ${schema} NAME_WE)
  add_custom_command(
    OUTPUT ${made}/proto/${stem}.pb.cc ${made}/proto/${stem}.pb.h
    COMMAND protobuf::protoc --proto_path=${CMAKE_SOURCE_DIR}/src --cpp_out=${made} proto/${stem}.proto
    DEPENDS ${schema}
    VERBATIM)
  list(APPEND message_sources ${made}/proto/${stem}.pb.cc)
endforeach()
if(message_sources)
  add_library(messages ${message_sources})
  set_target_properties(messages PROPERTIES UNITY_BUILD OFF)  # all of them use the same names
  target_include_directories(messages SYSTEM PUBLIC ${made})
  target_link_libraries(messages PUBLIC protobuf::libprotobuf)
else()
  add_library(messages INTERFACE)
endif()
