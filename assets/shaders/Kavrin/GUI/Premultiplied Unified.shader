// The same for pictures whose colours are multiplied by their alpha.
queue 3000
blend premultiplied
depth off
cull none
stencil test
keyword GUI_CLIP_OFF
keyword GUI_CLIP_ALPHA
keyword COLOR_OVER_ON
keyword USE_GRAYOUT_ON
keyword USE_MASK_ON
texture _MainTex
texture _MaskTex
value _Alpha 1
value _ClipSharpness 1000 1000 0 0
value HARDWARE_StencilRef 0

[vertex]
#include "InterfaceVertex.glsl"

[fragment]
#define PREMULTIPLIED
#include "InterfaceFragment.glsl"
