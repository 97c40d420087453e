# Turns the schema files into C++: sources for a target in ${PROTOCOL_GENERATED}, headers below
# ${PROTOCOL_GENERATED_ROOT}.
#
# The schema files are written for everyone who speaks the protocol. For C++ they are compiled from copies that differ in
# two ways, neither of which reaches the wire:
# - Paths and imports start at the source root. The runtime knows a file by its path and aborts on a second one with the
#   same, and two folders hold a "genericMessage.proto".
# - Packages follow the game's namespaces. Files without one would put their classes into the global namespace, where any
#   class of the game may collide with them: they get the namespace that their option names.

set(PROTOCOL_GENERATED_ROOT ${CMAKE_CURRENT_BINARY_DIR}/generated)
set(copies_root ${CMAKE_CURRENT_BINARY_DIR}/schemas)
set(copies)
set(outputs)
set(declarations)

foreach(folder core core/socket events level)
  file(GLOB schemas CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/*.proto)
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${schemas})
  foreach(schema ${schemas})
    get_filename_component(name ${schema} NAME_WE)
    file(READ ${schema} text)

    string(REGEX MATCHALL "import \"[^\"]+" imports "${text}")
    foreach(import ${imports})
      string(REPLACE "import \"" "" import "${import}")
      set(import_folder ${folder})
      if(NOT EXISTS ${CMAKE_CURRENT_SOURCE_DIR}/${folder}/${import})
        set(import_folder core)
      endif()
      string(REPLACE "\"${import}\"" "\"protocol/${import_folder}/${import}\"" text "${text}")
    endforeach()

    string(REPLACE "tessar.protobuf.messages" "Tessar.Protobuf.Messages" text "${text}")
    if(text MATCHES "option csharp_namespace = \"([^\"]+)\";")
      set(package ${CMAKE_MATCH_1})
      string(REPLACE "${CMAKE_MATCH_0}" "package ${package};" text "${text}")
      string(REGEX REPLACE " \\.([A-Z])" " .${package}.\\1" text "${text}")
    endif()

    file(CONFIGURE OUTPUT ${copies_root}/protocol/${folder}/${name}.proto CONTENT "${text}" @ONLY)
    list(APPEND copies ${copies_root}/protocol/${folder}/${name}.proto)
    list(APPEND outputs protocol/${folder}/${name}.pb.cc)

    string(REGEX MATCH "package ([^;]+);" match "${text}")
    string(REPLACE "." "::" namespace ${CMAKE_MATCH_1})
    string(REGEX MATCH "\n(message|enum) ([A-Za-z]+)" match "${text}")
    if(CMAKE_MATCH_1 STREQUAL "enum")
      string(APPEND declarations "namespace ${namespace} { enum ${CMAKE_MATCH_2} : int; }\n")
    else()
      string(APPEND declarations "namespace ${namespace} { class ${CMAKE_MATCH_2}; }\n")
    endif()
  endforeach()
endforeach()

file(CONFIGURE OUTPUT ${PROTOCOL_GENERATED_ROOT}/protocol/Messages.h @ONLY CONTENT
"// Names every message, for headers that need no more than that. To use one, include its own header:
// \"protocol/core/loginRequestMessage.pb.h\" for LoginRequestMessage.
#pragma once

${declarations}")

list(TRANSFORM outputs PREPEND ${PROTOCOL_GENERATED_ROOT}/ OUTPUT_VARIABLE PROTOCOL_GENERATED)
string(REPLACE ".pb.cc" ".pb.h" headers "${PROTOCOL_GENERATED}")
add_custom_command(
  OUTPUT ${PROTOCOL_GENERATED} ${headers}
  COMMAND protobuf::protoc -I${copies_root} --cpp_out=${PROTOCOL_GENERATED_ROOT} ${copies}
  DEPENDS ${copies}
  COMMENT "Generating the messages"
  VERBATIM)

# The headers take most of the time to compile, so a few units include all the sources, each of which has two statics of
# the same names. CMake's own unity builds name the build folder in the units: build folders could not share the results
# through the compiler cache.
set_source_files_properties(${PROTOCOL_GENERATED} PROPERTIES HEADER_FILE_ONLY TRUE)
set(sources_per_unit 20)
set(number 0)
while(outputs)
  set(unit "#include <google/protobuf/generated_message_reflection.h>\n")
  list(SUBLIST outputs 0 ${sources_per_unit} sources)
  list(REMOVE_ITEM outputs ${sources})
  foreach(source ${sources})
    math(EXPR number "${number} + 1")
    string(APPEND unit
      "#define schemas schemas${number}\n"
      "#define file_default_instances file_default_instances${number}\n"
      "#include \"${source}\"\n"
      "#undef schemas\n"
      "#undef file_default_instances\n")
  endforeach()
  file(CONFIGURE OUTPUT ${PROTOCOL_GENERATED_ROOT}/units/to${number}.cpp CONTENT "${unit}" @ONLY)
  list(APPEND PROTOCOL_GENERATED ${PROTOCOL_GENERATED_ROOT}/units/to${number}.cpp)
endwhile()
