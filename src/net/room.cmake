# The messages are generated from their schemas: net/catalogue/Wallet.h and so on, in the build folder.
set(GENERATED_FOLDER ${CMAKE_BINARY_DIR}/generated)
set(generator ${CMAKE_SOURCE_DIR}/tools/generate_messages.py)
file(GLOB schemas CONFIGURE_DEPENDS ${folder}/catalogue/*.proto)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${generator} ${schemas})
execute_process(COMMAND python3 ${generator} ${folder}/catalogue ${GENERATED_FOLDER} COMMAND_ERROR_IS_FATAL ANY)
file(GLOB generated ${GENERATED_FOLDER}/net/catalogue/*.cpp)
list(APPEND sources ${generated})
