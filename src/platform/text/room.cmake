# For the fonts of the device. Only programs are linked with it; nothing is compiled anew.
target_link_libraries(flags INTERFACE fontconfig)
