"""Writes the mean of two tables of weights from one training: it reads strangers better than either, the last of which knows the samples too well.

mean.py FIRST SECOND OUTPUT
"""
import json, sys
import torch
from network import packed, unpack

first, second, output = sys.argv[1:]


def mean(a, b):
    if 'bias' not in a:
        return {name: mean(a[name], b[name]) for name in a}
    layers = []
    for saved in (a, b):
        outputs = len(saved['bias'])
        layer = torch.nn.Linear(len(saved['weights']) * 3 // 4 // outputs, outputs)
        unpack(layer, saved)
        layers.append(layer)
    for name in ('weight', 'bias'):
        getattr(layers[0], name).data.add_(getattr(layers[1], name).data).div_(2)
    return packed(layers[0])


with open(output, 'w') as file:
    json.dump(mean(json.load(open(first)), json.load(open(second))), file, separators=(',', ':'))
