"""Reads assets/models/footballer.glb without Blender's importer, as the game does, and measures it.

blender --background --python check.py
"""
import json
import math
import os
import struct
import sys

HERE = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, HERE)

import numpy as np
from mathutils import Quaternion, Vector

import saves

PATH = os.path.join(HERE, '../../../assets/models/footballer.glb')
MOST_TRIANGLES = 6000
NEAR = 0.35                 # a hand this near to the middle of the range counts as there
SHORTEST_STAY = 0.15
ARM_RADIUS = 0.5            # the game's colliders around the arms
PALM = 0.09                 # from the wrist
STEP = 1 / 60
ON_GROUND = 0.036           # height of the toe joint of a standing foot
LYING = 0.45                # hips below this: he does not stand

COMPONENTS = {5121: np.uint8, 5123: np.uint16, 5125: np.uint32, 5126: np.float32}
WIDTHS = {'SCALAR': 1, 'VEC2': 2, 'VEC3': 3, 'VEC4': 4, 'MAT4': 16}


class Model:
    """The file's nodes, meshes and animations."""

    def __init__(self, path):
        with open(path, 'rb') as file:
            data = file.read()
        text_length = struct.unpack_from('<I', data, 12)[0]
        self.tree = json.loads(data[20:20 + text_length])
        self.binary = data[28 + text_length:]
        self.nodes = self.tree['nodes']
        self.index = {node['name']: i for i, node in enumerate(self.nodes)}
        self.parent = {child: i for i, node in enumerate(self.nodes) for child in node.get('children', [])}
        self.joints = [self.nodes[i]['name'] for i in self.tree['skins'][0]['joints']]
        self.clips = {clip['name']: self._read_clip(clip) for clip in self.tree['animations']}

    def array(self, accessor):
        accessor = self.tree['accessors'][accessor]
        view = self.tree['bufferViews'][accessor['bufferView']]
        start = view.get('byteOffset', 0) + accessor.get('byteOffset', 0)
        width = WIDTHS[accessor['type']]
        count = accessor['count'] * width
        return np.frombuffer(self.binary, COMPONENTS[accessor['componentType']], count, start).reshape(-1, width)

    def _read_clip(self, clip):
        channels = {}
        for channel in clip['channels']:
            sampler = clip['samplers'][channel['sampler']]
            target = channel['target']
            times = self.array(sampler['input'])[:, 0]
            channels[target['node'], target['path']] = times, self.array(sampler['output'])
        return channels

    def length(self, clip):
        return max(times[-1] for times, _ in self.clips[clip].values())

    def pose(self, clip, time):
        """Place of every joint: x = his left, y = up, z = forward."""
        known = {}
        for name in self.joints:
            self._place(clip, time, self.index[name], known)
        return {name: known[self.index[name]] for name in self.joints}

    def _place(self, clip, time, node, known):
        if node in known:
            return known[node]
        way = Vector(self._value(clip, time, node, 'translation', (0, 0, 0)))
        x, y, z, w = self._value(clip, time, node, 'rotation', (0, 0, 0, 1))
        turn = Quaternion((w, x, y, z)).normalized()
        if node in self.parent:
            above, above_turn = self._place(clip, time, self.parent[node], known)
            way = above + above_turn @ way
            turn = above_turn @ turn
        known[node] = way, turn
        return known[node]

    def _value(self, clip, time, node, path, default):
        if (node, path) not in self.clips[clip]:
            return self.nodes[node].get(path, default)
        times, values = self.clips[clip][node, path]
        i = int(np.clip(np.searchsorted(times, time, 'right') - 1, 0, max(0, len(times) - 2)))
        if len(times) == 1:
            return values[0].tolist()
        share = np.clip((time - times[i]) / (times[i + 1] - times[i]), 0, 1)
        start, end = values[i], values[i + 1]
        if path == 'rotation' and np.dot(start, end) < 0:
            end = -end
        return (start * (1 - share) + end * share).tolist()


# ---------------------------------------------------------------- saves
def arm(pose, side):
    """Shoulder, elbow and palm, seen from in front of the goal."""
    shoulder, elbow = pose['upperarm' + side][0], pose['forearm' + side][0]
    wrist, turn = pose['hand' + side]
    rest = Vector((0.707 if side == '_L' else -0.707, -0.707, 0.07))
    palm = wrist + turn @ rest * PALM
    return [np.array((point.x, point.y)) for point in (shoulder, elbow, palm)]


def distance_to_line(point, start, end):
    way = end - start
    share = np.clip(np.dot(point - start, way) / max(np.dot(way, way), 1e-9), 0, 1)
    return np.linalg.norm(start + way * share - point)


def check_save(model, clip):
    """When and how near the hands come to the middle of the range, how long they stay, and how many balls all
    over the range the arms would touch if these came as early or as late as they can."""
    save = clip.replace('Left', '').replace('Right', '')
    mirror = -1 if clip.endswith('Right') else 1
    times = np.arange(0, model.length(clip), STEP)
    arms = [[arm(model.pose(clip, time), side) for side in ('_L', '_R')] for time in times]
    middle = np.array(saves.centre(save)) * (mirror, 1)
    distances = np.array([min(np.linalg.norm(points[2] - middle) for points in both) for both in arms])
    latest = saves.LATEST[save]
    arrival, stay, nearest = _stay_near(times, distances, latest)
    early, late = _balls_touched(save, mirror, arms)
    good = arrival <= latest and stay >= SHORTEST_STAY
    print(f'{clip:19} {model.length(clip):.2f} s, hands there at {arrival:.2f} s (latest {latest:.2f}), '
          f'nearest {nearest:.2f} m, stay {stay:.2f} s, touches {early:3.0%} of early and {late:4.0%} of late balls'
          + ('' if good else '  LATE OR FAR'))
    return good


def _stay_near(times, distances, latest):
    """Start and length of the unbroken stay around the nearest moment before the latest ball."""
    best = int(np.argmin(np.where(times <= latest + STEP, distances, math.inf)))
    if distances[best] > NEAR:
        return math.inf, 0, distances[best]
    first = last = best
    while first > 0 and distances[first - 1] < NEAR:
        first -= 1
    while last < len(times) - 1 and distances[last + 1] < NEAR:
        last += 1
    return times[first], times[last] - times[first], distances[best]


def _balls_touched(save, mirror, arms):
    """Shares for the earliest and for the latest balls."""
    touched = []
    for sideways, up in saves.grid(save):
        frames = [min(round(time / STEP), len(arms) - 1) for time in saves.ball_times(sideways)]
        touched.append([_touches(np.array((sideways * mirror, up)), arms[frame]) for frame in frames])
    return np.mean(touched, axis=0)


def _touches(point, both):
    return any(distance_to_line(point, points[i], points[i + 1]) < ARM_RADIUS for points in both for i in (0, 1))


# ---------------------------------------------------------------- the rest
def check_meshes(model):
    good = True
    for mesh in model.tree['meshes']:
        parts = mesh['primitives']
        triangles = sum(len(model.array(part['indices'])) // 3 for part in parts)
        vertices = sum(len(model.array(part['attributes']['POSITION'])) for part in parts)
        weights = np.concatenate([model.array(part['attributes']['WEIGHTS_0']) for part in parts])
        off = abs(weights.sum(axis=1) - 1).max()
        slots = ', '.join(model.tree['materials'][part['material']]['name'] for part in parts)
        print(f"{mesh['name']:8} {triangles} triangles, {vertices} vertices, slots {slots}, weights off by {off:.0e}")
        good = good and triangles < MOST_TRIANGLES and off < 1e-3
    return good


def check_skeleton(model):
    """No joint is turned at rest, so that inverse binds are plain shifts."""
    turned = [name for name in model.joints if 'rotation' in model.nodes[model.index[name]]]
    binds = model.array(model.tree['skins'][0]['inverseBindMatrices']).reshape(-1, 4, 4)
    off = abs(binds[:, :3, :3] - np.eye(3)).max()
    print(f'{len(model.joints)} joints, turned at rest: {turned or "none"}, inverse binds off from shifts by {off:.0e}')
    return not turned and off < 1e-4


def check_motion(model, clip):
    """Lowest joint, fastest turn of a joint between frames, and how well a loop closes."""
    times = np.arange(0, model.length(clip) + 1e-4, 1 / 30)
    poses = [model.pose(clip, time) for time in times]
    lowest = min(pose[joint][0].y for pose in poses for joint in model.joints if joint != 'root')
    turns = []
    for i in range(len(poses) - 1):
        for joint in model.joints:
            angle = np.degrees(poses[i][joint][1].rotation_difference(poses[i + 1][joint][1]).angle)
            turns.append((min(angle, 360 - angle), joint, times[i]))
    turn, joint, time = max(turns)
    gap = max((poses[0][joint][0] - poses[-1][joint][0]).length for joint in model.joints)
    loop = ', loop gap %.4f m' % gap if clip.startswith(('idle', 'step')) else ''
    slide, slide_time = longest_slide(poses)
    print(f'{clip:19} {model.length(clip):.2f} s, lowest joint {lowest:.3f} m, '
          f'fastest turn {turn:.0f} degrees a frame ({joint} at {time:.2f} s), '
          f'a standing foot slides {slide:.3f} m a frame (at {slide_time:.2f} s){loop}')


def longest_slide(poses):
    """How far the ball of a foot moves between two frames while he stands on it."""
    longest = 0, 0
    for frame, (before, after) in enumerate(zip(poses, poses[1:])):
        for toe in ('toe_L', 'toe_R'):
            start, end = before[toe][0], after[toe][0]
            standing = start.y < ON_GROUND and end.y < ON_GROUND and after['hips'][0].y > LYING
            if standing:
                longest = max(longest, (math.hypot(end.x - start.x, end.z - start.z), frame / 30))
    return longest


def main():
    model = Model(PATH)
    results = [check_meshes(model), check_skeleton(model)]
    for clip in model.clips:
        if clip.replace('Left', '').replace('Right', '') in saves.RANGES:
            results.append(check_save(model, clip))
    for clip in model.clips:
        check_motion(model, clip)
    print('all good' if all(results) else 'SOMETHING IS WRONG, see above')


if __name__ == '__main__':
    main()
