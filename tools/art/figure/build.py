"""blender --background --python build.py  ->  assets/models/footballer.glb and its textures"""
import os
import sys
import time

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, HERE)

import bpy
import clips
from body import make_body
from skeleton import JOINT, PARENT, make_armature
from moves import FRAMES_PER_SECOND
from textures import paint_all

ASSETS = os.path.join(HERE, '../../../assets')
ROUGHNESS = 0.85
MOVING_JOINTS = ('root', 'hips')        # all others only turn


def add_action(rig, name, move):
    """Writes a move as one action in its own track, which the exporter turns into one animation."""
    action = bpy.data.actions.new(name)
    action.id_root = 'OBJECT'
    rest = rig.data.bones['hips'].matrix_local.to_quaternion()       # the same for every bone
    frames = move.frames()
    start = frames[0].place['hips'].copy()
    for joint in JOINT:
        if joint != 'root':
            _write_rotation(action, joint, [_relative_turn(body, joint, rest) for body in frames])
        if joint in MOVING_JOINTS:
            places = [rest.inverted() @ _offset(body, joint, move.travels, start) for body in frames]
            _write_curves(action, joint, 'location', places)
    track = rig.animation_data.nla_tracks.new()
    track.name = name
    strip = track.strips.new(name, 0, action)
    strip.name = name


def _relative_turn(body, joint, rest):
    parent = PARENT[joint]
    return rest.inverted() @ body.rotation[parent].inverted() @ body.rotation[joint] @ rest


def _offset(body, joint, travels, start):
    """The root carries the way over the pitch, the hips the rest."""
    hips = body.place['hips']
    way = hips - start
    way.z = 0
    if not travels:
        way.zero()
    return way if joint == 'root' else hips - way - JOINT['hips']


def _write_rotation(action, joint, turns):
    for before, after in zip(turns, turns[1:]):
        if before.dot(after) < 0:
            after.negate()
    _write_curves(action, joint, 'rotation_quaternion', turns)


def _write_curves(action, joint, channel, rows):
    for index in range(len(rows[0])):
        curve = action.fcurves.new(f'pose.bones["{joint}"].{channel}', index=index, action_group=joint)
        curve.keyframe_points.add(len(rows))
        points = [number for frame, row in enumerate(rows) for number in (frame, row[index])]
        curve.keyframe_points.foreach_set('co', points)
        for point in curve.keyframe_points:
            point.interpolation = 'LINEAR'


def new_material(name):
    """Only a name for the game: the textures lie beside the file."""
    material = bpy.data.materials.new(name)
    material.use_nodes = True
    material.node_tree.nodes['Principled BSDF'].inputs['Roughness'].default_value = ROUGHNESS
    return material


def export(path):
    bpy.ops.export_scene.gltf(
        filepath=path, export_format='GLB', export_yup=True, export_apply=False,
        export_animations=True, export_nla_strips=True, export_force_sampling=True,
        export_frame_range=False, export_def_bones=False, export_optimize_animation_size=True,
        export_current_frame=False, export_skins=True, export_all_influences=False,
        export_normals=True, export_tangents=False, export_morph=False,
        export_materials='EXPORT', export_image_format='AUTO',
        export_lights=False, export_cameras=False)


def main():
    started = time.time()
    bpy.ops.wm.read_factory_settings(use_empty=True)
    bpy.context.scene.render.fps = FRAMES_PER_SECOND
    rig = make_armature()
    skin, hair = new_material('skin'), new_material('hair')
    keeper = make_body('keeper', True, 'swept', [new_material('kit_keeper'), skin, hair], rig)
    player = make_body('player', False, 'curly', [new_material('kit_player'), skin, hair], rig)
    print('bodies after %.1f s' % (time.time() - started))
    paint_all(keeper, player, os.path.join(ASSETS, 'textures/match'))
    rig.animation_data_create()
    print('textures after %.1f s' % (time.time() - started))
    for name, move in clips.all_clips().items():
        add_action(rig, name, move)
    print('moves after %.1f s' % (time.time() - started))
    path = os.path.join(ASSETS, 'models/footballer.glb')
    export(path)
    print('done after %.1f s, %d bytes' % (time.time() - started, os.path.getsize(path)))


if __name__ == '__main__':
    main()
