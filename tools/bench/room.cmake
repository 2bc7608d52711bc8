# The protocol's figures compare with the ordinary library's compiled code for the same schemas. It is left out under the
# sanitizers, where nothing is measured: compiling it takes a minute.
if(SANITIZE)
    list(FILTER sources EXCLUDE REGEX MessageFigures)
else()
    find_package(Protobuf REQUIRED)
    set(schemas)
    foreach(name IN ITEMS communication analytics)
        set(schema ${CMAKE_SOURCE_DIR}/src/net/catalogue/${name}.proto)
        set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${schema})
        file(READ ${schema} text)
        string(REPLACE "package Kavrin" "package Library" text "${text}")
        file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/library/${name}.proto CONTENT "${text}" @ONLY)
        list(APPEND schemas ${CMAKE_BINARY_DIR}/library/${name}.proto)
    endforeach()
    protobuf_generate_cpp(compiled_sources compiled_headers ${schemas})
    list(APPEND sources ${compiled_sources} ${compiled_headers})
    set_property(SOURCE ${CMAKE_SOURCE_DIR}/tools/bench/MessageFigures.cpp PROPERTY INCLUDE_DIRECTORIES ${CMAKE_BINARY_DIR})
    list(APPEND libraries protobuf::libprotobuf)
endif()

# What the interface is compared with.
pkg_check_modules(IMGUI REQUIRED IMPORTED_TARGET imgui)
list(APPEND libraries PkgConfig::IMGUI)

# The figure of the start plays the game server, too.
list(APPEND libraries local_server)
add_dependencies(local_server texts)
